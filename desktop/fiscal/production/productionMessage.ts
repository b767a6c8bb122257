/*
 * Signs the production request for a ledger entry, sends it and turns the verified answer into a
 * receipt. `prepare` comes first and keeps the entry beside the signed request. `send` passes
 * `verifyResponse` to the exchange as the handler of the answer, which takes the receipt's invoice
 * data from that same entry and not from the current draft.
 */
import { rootCertificates } from "node:tls";
import { isDeviceNumber } from "../../../page/sales/invoiceRules/fiscalRegisters";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import type { FiscalCredentials } from "../certificates/openPkcs12";
import { isValidAt, pinOf } from "../certificates/x509";
import { defaultFiscalSettings, type FiscalHost, fiscalSettings } from "../fiscalSettings";
import type { FiscalLedgerEntry } from "../ledger/ledgerFiles";
import { isPaymentMethod } from "../ledger/normalizeDraft";
import { exchange } from "../message/exchange";
import { type PreparedRequest, signedRequest } from "../message/signedRequest";
import { verifiedAnswer } from "../message/verifiedAnswer";
import { productionTrust } from "./productionTrust";

/** `retry` marks the request as a subsequent delivery. */
export function prepare(
  credentials: FiscalCredentials,
  entry: FiscalLedgerEntry,
  now: Date,
  retry = false,
  namespace = defaultFiscalSettings().namespace,
): PreparedRequest<FiscalLedgerEntry> {
  // Checked before anything is signed: the certificate must belong to the issuer of the entry, and
  // an entry from another environment is refused.
  if (
    entry.environment !== "PRODUCTION" ||
    credentials.oib !== entry.issuerOib ||
    !isDeviceNumber(entry.device) ||
    !isPaymentMethod(entry.payment)
  ) {
    throw new Error("Neispravni produkcijski podaci.");
  }
  // The repeat flag goes only into a copy for signing; the entry returned as `invoice` stays
  // without it.
  const signed = signedRequest(credentials, { ...entry, isRepeat: retry }, now, namespace);
  return { ...signed, invoice: entry };
}

/** `expected` are the pins of the certificates with which the tax authority signs its answers. */
export function verifyResponse(
  body: string,
  prepared: PreparedRequest<FiscalLedgerEntry>,
  expected: string | readonly string[] = defaultFiscalSettings().production.signerPins,
  namespace = defaultFiscalSettings().namespace,
): FiscalReceipt {
  const confirmation = verifiedAnswer(body, prepared, namespace, (signer) => {
    // Both conditions must hold, and validity is judged at the time of reading the answer. `flat`
    // lets a caller give one pin or a list: "a" becomes ["a"], while ["a", "b"] stays as it is.
    if (![expected].flat().includes(pinOf(signer)) || !isValidAt(signer, new Date())) {
      throw new Error("Potpisnik odgovora Porezne nije važeći produkcijski certifikat.");
    }
  });
  const { invoice } = prepared;
  // `confirmation` is spread last, so its fields win over equal names from the entry. Without VAT
  // data the receipt has no `vat` key at all.
  return {
    environment: "PRODUCTION",
    number: invoice.number,
    documentId: invoice.documentId,
    amountCents: invoice.totalCents,
    ...(invoice.vat && { vat: { ...invoice.vat } }),
    issuedAt: invoice.issuedAt,
    issueDate: invoice.issueDate,
    premise: invoice.premise,
    device: invoice.device,
    operatorOib: invoice.operatorOib,
    payment: invoice.payment,
    ...confirmation,
  };
}

export async function send(
  prepared: PreparedRequest<FiscalLedgerEntry>,
  folder: string,
  host: FiscalHost,
): Promise<FiscalReceipt> {
  const { namespace, soapAction, idleSeconds, production } = fiscalSettings(host);
  // Can first try to fetch missing intermediates, so this wait comes before the request goes out.
  const { root, intermediates } = await productionTrust(host);
  const service = {
    endpoint: production.endpoint,
    soapAction,
    // The server sends no intermediate.
    authorities: [...rootCertificates, ...[root, ...intermediates].map(String)],
    idleSeconds,
    timeoutMessage: "Porezna nije odgovorila. Ponovi slanje istog računa; broj i ZKI ostaju isti.",
  };
  // The pins and the namespace come from this host's settings and take the place of the defaults.
  return exchange(prepared.request, folder, service, (body) =>
    verifyResponse(body, prepared, production.signerPins, namespace),
  );
}

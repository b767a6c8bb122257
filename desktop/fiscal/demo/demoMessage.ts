/*
 * Turns a ledger entry into a signed request, sends it, and turns the verified answer into a
 * receipt. `prepare` needs the issuer's credentials and makes no connection; `send` needs only its
 * result, so the private key is no longer used by then. The answer goes through `verifyResponse`,
 * which accepts only a signer with the test service's name and a DEMO chain.
 */
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import type { FiscalCredentials } from "../certificates/openPkcs12";
import { commonName } from "../certificates/x509";
import { defaultFiscalSettings, type FiscalHost, fiscalSettings } from "../fiscalSettings";
import { exchange } from "../message/exchange";
import { type PreparedRequest, signedRequest } from "../message/signedRequest";
import { verifiedAnswer } from "../message/verifiedAnswer";
import { type DemoLedgerEntry, demoRegister } from "./demoLedger";
import { hasDemoChain, trustedCAs } from "./demoTrust";

export function prepare(
  credentials: FiscalCredentials,
  entry: DemoLedgerEntry,
  now: Date,
  namespace = defaultFiscalSettings().namespace,
): PreparedRequest<DemoLedgerEntry> {
  // The entry was read from or written to disk before this, so its environment and register are
  // compared again before anything is signed. The credentials must carry the same OIB as the
  // issuer of the entry.
  if (
    entry.environment !== "TEST" ||
    entry.premise !== demoRegister.premise ||
    entry.device !== demoRegister.device ||
    credentials.oib !== entry.issuerOib
  ) {
    throw new Error("Neispravni DEMO podaci.");
  }
  // The issuer also stands as the operator, since a DEMO draft has none. `isRepeat` stays false
  // even when an entry is sent again.
  const fields = {
    ...entry,
    sequence: entry.number,
    payment: "T",
    operatorOib: entry.issuerOib,
    isRepeat: false,
    note: "Veltrano DEMO — nije produkcijski račun",
  };
  return { ...signedRequest(credentials, fields, now, namespace), invoice: entry };
}

/** `expected` are the authorities of `trustedCAs`. */
export function verifyResponse(
  body: string,
  prepared: PreparedRequest<DemoLedgerEntry>,
  expected: readonly string[],
  namespace = defaultFiscalSettings().namespace,
): FiscalReceipt {
  const confirmation = verifiedAnswer(body, prepared, namespace, (signer) => {
    // A signer without a common name gives an empty text here and is refused too.
    if (commonName(signer, "subject").toLowerCase() !== "fiskalcistest") {
      throw new Error("Nepoznat potpisnik odgovora.");
    }
    if (!hasDemoChain(signer, expected)) {
      throw new Error("Potpisnik odgovora nema važeći DEMO certifikat.");
    }
  });
  // The invoice data come from the prepared entry, not from the answer. Number 2 is shown as
  // "2/VTDEMO/1".
  const { number, premise, device, sourceNumber, totalCents, vat, issuedAt } = prepared.invoice;
  return {
    environment: "TEST",
    number: `${number}/${premise}/${device}`,
    sourceNumber,
    amountCents: totalCents,
    ...(vat && { vat: { ...vat } }),
    issuedAt,
    ...confirmation,
  };
}

export async function send(
  prepared: PreparedRequest<DemoLedgerEntry>,
  folder: string,
  host: FiscalHost,
): Promise<FiscalReceipt> {
  const { namespace, soapAction, idleSeconds, demo } = fiscalSettings(host);
  // One list goes both to `exchange` and to the check of the signer. Its order must stay as it is,
  // because `hasDemoChain` goes by position.
  const authorities = await trustedCAs(host);
  const timeoutMessage = "Testni servis nije odgovorio. Ponovi slanje istog DEMO dokumenta.";
  const service = { endpoint: demo.endpoint, soapAction, authorities, idleSeconds, timeoutMessage };
  return exchange(prepared.request, folder, service, (body) =>
    verifyResponse(body, prepared, authorities, namespace),
  );
}

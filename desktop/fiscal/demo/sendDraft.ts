/*
 * Carries out one DEMO send: opens the certificate, reserves a number, signs, stores the request
 * and sends it. A draft that already has a receipt gets that one back without a new request. If
 * sending fails, the ledger entry stays, and the next attempt signs a new request under the same
 * number.
 */
import { readFileSync, statSync } from "node:fs";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import { type FiscalCredentials, maxPkcs12Bytes, openPkcs12 } from "../certificates/openPkcs12";
import { hasDemoIssuer, isValidAt, nameValues } from "../certificates/x509";
import { writeDurably } from "../durableFiles";
import { type FiscalHost, fiscalSettings } from "../fiscalSettings";
import { receiptFile, requestFile } from "../ledger/ledgerFiles";
import { readJson, reserve } from "./demoLedger";
import { prepare, send } from "./demoMessage";
import { hasDemoChain, trustedCAs } from "./demoTrust";
import type { DemoFiscalDraft } from "./normalizeDraft";

/** The certificate is opened for this one send; neither it nor its password is stored. */
export async function sendDraft(
  directory: string,
  draft: DemoFiscalDraft,
  file: string,
  password: string,
  host: FiscalHost,
): Promise<FiscalReceipt> {
  // This comes before `reserve`, so a wrong password or an unsuitable certificate uses up no
  // number.
  const credentials = await certificate(file, password, draft.issuerOib, host);
  const { folder, invoice } = reserve(directory, draft, new Date());
  const receipt = readJson<FiscalReceipt>(receiptFile(folder));
  if (receipt) return receipt;
  const prepared = prepare(credentials, invoice, new Date(), fiscalSettings(host).namespace);
  // The request is signed by now, so the credentials needn't hold the key while the service is
  // awaited.
  credentials.privateKey = null;
  // The request is on the disk before it leaves, so a crash during the send still leaves a record
  // of it.
  writeDurably(requestFile(folder), prepared.request);
  return send(prepared, folder, host);
}

/** Opens a P12 file; throws unless it is this issuer's valid DEMO certificate. */
export async function certificate(
  file: string,
  password: string,
  expectedOib: string,
  host: FiscalHost,
): Promise<FiscalCredentials> {
  // A file that doesn't exist gives undefined instead of an exception. The size is checked before
  // the file is read into memory.
  const size = statSync(file, { throwIfNoEntry: false })?.size;
  if (!/\.(p12|pfx)$/i.test(file) || size === undefined || size > maxPkcs12Bytes) {
    throw new Error("Odaberi DEMO certifikat u P12/PFX datoteci.");
  }
  const { privateKey, certificate: own } = openPkcs12(readFileSync(file), password);
  // This goes only by the issuer's name and gives a production certificate its own message. The
  // proof is the chain below.
  if (!hasDemoIssuer(own)) {
    throw new Error(
      "Dopušten je isključivo DEMO certifikat. Produkcijski certifikat se ne koristi.",
    );
  }
  if (!isValidAt(own, new Date())) throw new Error("DEMO certifikat nije važeći.");
  // The OIB can be part of a longer value, as in "HR" followed by the OIB.
  if (!nameValues(own, "subject").some((value) => value.includes(expectedOib))) {
    throw new Error("OIB izdavatelja ne odgovara DEMO certifikatu.");
  }
  // Comes last because it may have to download the authorities; the checks above need only the
  // file.
  if (!hasDemoChain(own, await trustedCAs(host))) {
    throw new Error("DEMO certifikat nema potvrđen lanac povjerenja.");
  }
  return { privateKey, certPem: own.toString(), oib: expectedOib };
}

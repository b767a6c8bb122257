/*
 * Keeps one encrypted file for each OIB, holding the P12 file together with its password. Saving
 * inspects the certificate first and then encrypts and writes it; reading decrypts the file,
 * compares the OIB and runs the same `inspect` with the current time. Both need the host's secret
 * storage and stop at once when it is not available.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { readRecord, readText } from "../../readRequest";
import { replaceWithBackup } from "../durableFiles";
import type { FiscalHost } from "../fiscalSettings";
import { type CertificateMetadata, type InspectedCredentials, inspect } from "./inspect";

export const certificatePath = (oib: string, { shell }: FiscalHost): string =>
  join(shell.folders.program, "Fiskalizacija", "certificates", `${oib}.dpapi`);

/** Stores the file together with its password, encrypted for this user of this computer. */
export async function saveCertificate(
  bytes: Uint8Array,
  password: string,
  oib: string,
  host: FiscalHost,
): Promise<CertificateMetadata> {
  const { secrets } = host.shell;
  if (!(await secrets.isAvailable())) throw new Error("Windows zaštita lozinke nije dostupna.");
  // Throws before anything is written, so a refused file leaves the stored certificate in place.
  const { metadata } = await inspect(bytes, password, oib, new Date(), host);
  const p12 = Buffer.from(bytes).toString("base64");
  // The OIB is encrypted along with the rest, so that a file moved to another business's path is
  // noticed on reading.
  const encrypted = await secrets.encrypt(JSON.stringify({ version: 1, oib, p12, password }));
  // The earlier certificate remains beside the new one as a `.bak` copy.
  replaceWithBackup(certificatePath(oib, host), encrypted);
  return metadata;
}

/** Repeats every check, so that an expired certificate is never used. */
export async function readCertificate(
  oib: string,
  host: FiscalHost,
): Promise<InspectedCredentials> {
  const { secrets } = host.shell;
  if (!(await secrets.isAvailable())) throw new Error("Windows zaštita certifikata nije dostupna.");
  const path = certificatePath(oib, host);
  if (!existsSync(path)) throw new Error("U postavkama učitaj produkcijski certifikat.");
  let stored: Record<string, unknown>;
  try {
    stored = readRecord(JSON.parse(await secrets.decrypt(readFileSync(path))));
  } catch {
    // No `cause`: the parser's error would quote the decrypted text.
    throw new Error(
      "Spremljeni certifikat nije moguće otključati na ovom Windows korisničkom računu. Učitaj ga ponovno.",
    );
  }
  // Another version of the stored format is refused with the same message.
  if (stored.version !== 1 || stored.oib !== oib)
    throw new Error("Certifikat pripada drugom OIB-u.");
  const bytes = Buffer.from(readText(stored.p12), "base64");
  return inspect(bytes, readText(stored.password), oib, new Date(), host);
}

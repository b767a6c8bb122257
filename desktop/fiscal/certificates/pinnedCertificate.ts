/*
 * Loads a public certificate from a local folder and accepts it only by the hash of its DER bytes,
 * so the source of the file doesn't matter. A missing file is downloaded, compared with its pin
 * and stored; after that it is read back from disk and compared again, like a file that was there
 * before.
 */
import { X509Certificate } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { writeWhole } from "../../files";
import type { TrustFile } from "../fiscalSettings";
import { pinOf } from "./x509";

/** Reads a trust file, after fetching it when it is missing. Throws unless it has its pin. */
export async function pinnedCertificate(
  folder: string,
  trustFile: TrustFile,
  mismatchMessage: string,
): Promise<X509Certificate> {
  const path = join(folder, trustFile.file);
  if (!existsSync(path)) await fetchTrustFile(folder, trustFile);
  const certificate = readCertificateFile(path);
  // A file that can't be parsed and one with another pin end in the same error. Neither is
  // downloaded again, because the file exists; it has to be removed or replaced first.
  if (!certificate || pinOf(certificate) !== trustFile.pin) throw new Error(mismatchMessage);
  return certificate;
}

/** Keeps the download only when it has its pin. */
export async function fetchTrustFile(folder: string, trustFile: TrustFile): Promise<void> {
  try {
    const response = await fetch(trustFile.address, { signal: AbortSignal.timeout(10_000) });
    const certificate = new X509Certificate(Buffer.from(await response.arrayBuffer()));
    if (pinOf(certificate) !== trustFile.pin) throw new Error("Otisak certifikata nije očekivani.");
    // `raw` is the DER form, the same bytes that the pin covers, even when the server sent PEM.
    writeWhole(join(folder, trustFile.file), certificate.raw);
  } catch (cause) {
    // A timeout, an answer that is no certificate, a wrong pin and a failed write all give the
    // same advice; `cause` keeps the difference.
    throw new Error(missingFileAdvice(folder, trustFile), { cause });
  }
}

export function missingFileAdvice(folder: string, { file, address }: TrustFile): string {
  const source = address ? `s adrese ${address}` : "od FINA-e";
  return `Datoteku ${file} nije moguće dohvatiti. Preuzmi je ${source} i spremi u mapu ${folder}.`;
}

/** DER or PEM; null for anything else. */
export function readCertificateFile(path: string): X509Certificate | null {
  try {
    return new X509Certificate(readFileSync(path));
  } catch {
    return null;
  }
}

import { X509Certificate } from "node:crypto";
import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import {
  fetchTrustFile,
  missingFileAdvice,
  pinnedCertificate,
  readCertificateFile,
} from "../certificates/pinnedCertificate";
import { isSignedBy } from "../certificates/x509";
import { type FiscalHost, fiscalSettings, type TrustFile } from "../fiscalSettings";

export interface ProductionTrust {
  root: X509Certificate;
  /** The authorities in the trust folder that descend from the root. */
  intermediates: X509Certificate[];
  /** One sentence for each expected intermediate that is missing. */
  advice: string[];
}

const trustFolder = ({ shell }: FiscalHost) => join(shell.folders.program, "fiscal-production-ca");

/** The PEM text of FINA's root, checked against its pin. */
export async function rootCertificate(host: FiscalHost): Promise<string> {
  const { root } = fiscalSettings(host).production;
  const message = "FINA korijenski certifikat nije ispravan.";
  return (await pinnedCertificate(trustFolder(host), root, message)).toString();
}

export async function productionTrust(host: FiscalHost): Promise<ProductionTrust> {
  const root = new X509Certificate(await rootCertificate(host));
  const folder = trustFolder(host);
  const missing = () =>
    fiscalSettings(host).production.intermediates.filter(
      ({ file }) => !existsSync(join(folder, file)),
    );
  await Promise.all(missing().map((trustFile) => fetchOptional(folder, trustFile)));
  const candidates = readdirSync(folder)
    .flatMap((name) => readCertificateFile(join(folder, name)) ?? [])
    .filter(({ ca, subject, issuer }) => ca && subject !== issuer);
  return {
    root,
    intermediates: descendants(root, candidates),
    advice: missing().map((trustFile) => missingFileAdvice(folder, trustFile)),
  };
}

function descendants(authority: X509Certificate, candidates: X509Certificate[]): X509Certificate[] {
  const children = candidates.filter((candidate) => isSignedBy(candidate, authority));
  const others = candidates.filter((candidate) => !children.includes(candidate));
  return children.flatMap((child) => [child, ...descendants(child, others)]);
}

const retryAfterMs = 10 * 60_000;
const lastAttemptMs = new Map<string, number>();

/** Most workshops need only one intermediate, so a failure must not delay each of their invoices. */
async function fetchOptional(folder: string, trustFile: TrustFile): Promise<void> {
  const path = join(folder, trustFile.file);
  if (Date.now() - (lastAttemptMs.get(path) ?? 0) < retryAfterMs) return;
  lastAttemptMs.set(path, Date.now());
  await fetchTrustFile(folder, trustFile).catch(() => {}); // a chain that needs it gives the advice
}

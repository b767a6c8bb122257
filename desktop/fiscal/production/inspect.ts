/*
 * Decides whether a P12 file may sign for one business in production, and returns its key with a
 * description of the certificate. Size and OIB are checked before the file is opened, and the
 * certificate's own properties before its chain. `chainOf` merely puts a chain together by names,
 * so its result means nothing until `verifyChain` has accepted it.
 */
import type { X509Certificate } from "node:crypto";
import { hasOibForm } from "../../../page/sales/invoiceRules/validOib";
import { type FiscalCredentials, maxPkcs12Bytes, openPkcs12 } from "../certificates/openPkcs12";
import {
  commonName,
  hasDemoIssuer,
  isValidAt,
  nameValues,
  verifyChain,
} from "../certificates/x509";
import type { FiscalHost } from "../fiscalSettings";
import { type ProductionTrust, productionTrust } from "./productionTrust";

export interface CertificateMetadata {
  oib: string;
  /** Common names. */
  subject: string;
  issuer: string;
  /** ISO 8601. */
  validFrom: string;
  validTo: string;
  fingerprint: string;
  environment: "PRODUCTION";
}

export interface InspectedCredentials extends FiscalCredentials {
  metadata: CertificateMetadata;
}

/**
 * Compared as whole values: for the OIB 12345678901 a subject value `VATHR-12345678901` matches
 * and `A 12345678901` does not. The empty prefix admits the bare number.
 */
const oibPrefixes = ["", "HR", "VATHR-", "OIB:", "OIB"];
/**
 * Counts the certificates below the root: with eight in the chain the root can still be added as
 * the ninth, but a ninth below it ends the search.
 */
const longestChain = 8;

/** Opens a P12 file; throws unless it is this business's valid production certificate from FINA. */
export async function inspect(
  bytes: Uint8Array,
  password: string,
  expectedOib: string,
  now: Date,
  host: FiscalHost,
): Promise<InspectedCredentials> {
  if (bytes.length === 0 || bytes.length > maxPkcs12Bytes) {
    throw new Error("Odaberi ispravnu P12/PFX datoteku.");
  }
  if (!hasOibForm(expectedOib)) {
    throw new Error("Prije učitavanja certifikata upiši OIB obrta u postavkama.");
  }
  const { privateKey, certificate, certificates } = openPkcs12(bytes, password);
  // Comes before the chain is checked, so that a DEMO file gets its own message instead of one
  // about a broken chain.
  if (hasDemoIssuer(certificate)) {
    throw new Error("Odabran je DEMO certifikat. Potreban je stvarni produkcijski certifikat.");
  }
  if (!isValidAt(certificate, now)) {
    throw new Error("Certifikat nije važeći. Provjeri datum računala i rok valjanosti.");
  }
  const subjectValues = nameValues(certificate, "subject");
  if (!oibPrefixes.some((prefix) => subjectValues.includes(prefix + expectedOib))) {
    throw new Error("OIB certifikata ne odgovara OIB-u obrta.");
  }
  // Comes last because `productionTrust` may have to fetch files, which a certificate refused
  // above does not need.
  if (!verifyChain(chainOf(certificate, certificates, await productionTrust(host)), now)) {
    throw new Error("Certifikat nema potvrđen produkcijski FINA lanac povjerenja.");
  }
  return {
    privateKey,
    certPem: certificate.toString(),
    oib: expectedOib,
    metadata: {
      oib: expectedOib,
      subject: commonName(certificate, "subject"),
      issuer: commonName(certificate, "issuer"),
      validFrom: new Date(certificate.validFrom).toISOString(),
      validTo: new Date(certificate.validTo).toISOString(),
      fingerprint: certificate.fingerprint256,
      environment: "PRODUCTION",
    },
  };
}

/** Follows the issuers' names up to the root. No signature is checked here. */
function chainOf(
  certificate: X509Certificate,
  inFile: readonly X509Certificate[],
  { root, intermediates, advice }: ProductionTrust,
): X509Certificate[] {
  // The first match wins, so a certificate from the file goes before one of the same name from the
  // trust folder.
  const candidates = [...inFile, ...intermediates];
  const chain = [certificate];
  while (chain.length <= longestChain) {
    const current = chain[chain.length - 1];
    // The root is taken from `productionTrust` even when the file brings one of the same name.
    if (current.issuer === root.subject) return [...chain, root];
    const parent = candidates.find(
      (candidate) => candidate !== current && candidate.subject === current.issuer,
    );
    if (!parent) {
      throw new Error(["Nedostaje međucertifikat FINA-e u P12/PFX datoteci.", ...advice].join(" "));
    }
    // Certificates that name each other as issuers would go round for ever: after A and B, finding
    // A again ends the search.
    if (chain.includes(parent)) break;
    chain.push(parent);
  }
  throw new Error("Neispravan lanac certifikata.");
}

/*
 * Supplies the DEMO authorities as PEM texts and checks certificates against those that may sign.
 * The two functions share a rule of order: the signing authorities occupy the first two places of
 * the list.
 */
import { X509Certificate } from "node:crypto";
import { join } from "node:path";
import { pinnedCertificate } from "../certificates/pinnedCertificate";
import { verifyChain } from "../certificates/x509";
import { type FiscalHost, fiscalSettings } from "../fiscalSettings";

/** PEM texts: first the two authorities that sign DEMO certificates, then those for TLS only. */
export async function trustedCAs(host: FiscalHost): Promise<string[]> {
  const { signingAuthorities, tlsAuthorities } = fiscalSettings(host).demo;
  const folder = join(host.shell.folders.program, "fiscal-demo-ca");
  // A TLS authority without a pin is left out because it could never match, and one failure
  // rejects the whole list.
  const trustFiles = [...signingAuthorities, ...tlsAuthorities.filter(({ pin }) => pin !== "")];
  const certificates = await Promise.all(
    trustFiles.map((trustFile) =>
      pinnedCertificate(folder, trustFile, "Javni DEMO CA certifikat nije ispravan."),
    ),
  );
  return certificates.map(String);
}

/** `authorities` are those of `trustedCAs`. */
export function hasDemoChain(
  certificate: X509Certificate,
  authorities: readonly string[],
): boolean {
  // Either authority may be the direct issuer. `verifyChain` also requires the authority itself to
  // be valid now.
  return authorities
    .slice(0, 2)
    .some((authority) => verifyChain([certificate, new X509Certificate(authority)], new Date()));
}

import type { X509Certificate } from "node:crypto";
import forge from "node-forge";
import { sha256 } from "../sha256";

export const pinOf = (certificate: X509Certificate): string => sha256(certificate.raw);

export const isValidAt = ({ validFrom, validTo }: X509Certificate, now: Date): boolean =>
  new Date(validFrom) <= now && now <= new Date(validTo);

type NameOwner = "subject" | "issuer";

/** Unlike the texts `subject` and `issuer`, these values are not escaped. */
const nameAttributes = (certificate: X509Certificate, owner: NameOwner) =>
  ({ ...certificate.toLegacyObject()[owner] }) as Record<string, string | string[] | undefined>;

export const nameValues = (certificate: X509Certificate, owner: NameOwner): string[] =>
  Object.values(nameAttributes(certificate, owner)).flatMap((value) => value ?? []);

export const commonName = (certificate: X509Certificate, owner: NameOwner): string =>
  [nameAttributes(certificate, owner).CN ?? ""].flat()[0];

export const hasDemoIssuer = (certificate: X509Certificate): boolean =>
  /demo|test/i.test(nameValues(certificate, "issuer").join(" "));

export const isSignedBy = (certificate: X509Certificate, authority: X509Certificate): boolean =>
  authority.ca && certificate.checkIssued(authority) && certificate.verify(authority.publicKey);

/** The chain begins with the certificate in question and ends with one that the caller trusts. */
export function verifyChain(chain: readonly X509Certificate[], now: Date): boolean {
  return (
    chain.every((certificate) => isValidAt(certificate, now)) &&
    chain
      .slice(1)
      .every((authority, below) => isSignedBy(chain[below], authority) && allows(authority, below))
  );
}

/** An authority can limit the number of authorities below it. Node doesn't read that limit. */
function allows(authority: X509Certificate, authoritiesBelow: number): boolean {
  if (authority.publicKey.asymmetricKeyType !== "rsa") return true; // forge reads no others
  const constraints: { pathLenConstraint?: number } | undefined = forge.pki
    .certificateFromPem(authority.toString())
    .getExtension("basicConstraints");
  return authoritiesBelow <= (constraints?.pathLenConstraint ?? Number.POSITIVE_INFINITY);
}

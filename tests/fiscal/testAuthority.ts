import { generateKeyPairSync, randomBytes, X509Certificate } from "node:crypto";
import forge from "node-forge";
import { pinOf } from "../../desktop/fiscal/certificates/x509";

/** Certificates for tests. Every key is made anew in each run. */

export interface TestCertificate {
  /** PEM texts. */
  cert: string;
  key: string;
  pin: string;
}

interface CertificateOptions {
  /** Absent: self-signed. */
  issuer?: TestCertificate;
  /** The organisation in the subject. */
  organization?: string;
  /** Makes it an authority that may have this many further authorities below it. */
  authoritiesBelow?: number;
  /** Negative: expired. */
  validDays?: number;
}

const dayMs = 86_400_000;

/** Each is also good for a TLS server at 127.0.0.1. */
export function makeCertificate(
  commonName: string,
  { issuer, organization = "Proba", authoritiesBelow, validDays = 900 }: CertificateOptions = {},
): TestCertificate {
  const { privateKey } = generateKeyPairSync("rsa", { modulusLength: 2048 });
  const key = String(privateKey.export({ type: "pkcs1", format: "pem" }));
  const ownKey = forge.pki.privateKeyFromPem(key);
  const certificate = forge.pki.createCertificate();
  certificate.publicKey = forge.pki.setRsaPublicKey(ownKey.n, ownKey.e);
  certificate.serialNumber = `01${randomBytes(8).toString("hex")}`;
  certificate.validity.notBefore = new Date(Date.now() - 30 * dayMs);
  certificate.validity.notAfter = new Date(Date.now() + validDays * dayMs);
  const subject = [
    { shortName: "O", value: organization },
    { shortName: "CN", value: commonName },
  ];
  // The library's types give this member the wrong enumeration.
  const valueTagClass = forge.asn1.Type.UTF8 as number;
  certificate.setSubject(subject.map((attribute) => ({ ...attribute, valueTagClass })));
  const parent = issuer ? forge.pki.certificateFromPem(issuer.cert) : certificate;
  certificate.setIssuer(parent.subject.attributes);
  certificate.setExtensions([
    authoritiesBelow === undefined
      ? { name: "subjectAltName", altNames: [{ type: 7, ip: "127.0.0.1" }] }
      : { name: "basicConstraints", cA: true, pathLenConstraint: authoritiesBelow },
  ]);
  certificate.sign(forge.pki.privateKeyFromPem(issuer?.key ?? key), forge.md.sha256.create());
  const cert = forge.pki.certificateToPem(certificate);
  return { cert, key, pin: pinOf(new X509Certificate(cert)) };
}

export interface TestAuthority {
  root: TestCertificate;
  intermediate: TestCertificate;
}

/** Built like FINA's: a root, and an intermediate that issues all other certificates. */
export function makeAuthority(name: string): TestAuthority {
  const root = makeCertificate(`${name} Root CA`, { authoritiesBelow: 3 });
  const intermediate = makeCertificate(`${name} CA`, { issuer: root, authoritiesBelow: 0 });
  return { root, intermediate };
}

export const p12Password = "tajna-lozinka-č";

/** A P12 file with the password `p12Password`. */
export function makeP12({ cert, key }: TestCertificate, ...chain: TestCertificate[]): Buffer {
  const file = forge.pkcs12.toPkcs12Asn1(
    forge.pki.privateKeyFromPem(key),
    [cert, ...chain.map((authority) => authority.cert)].map((pem) =>
      forge.pki.certificateFromPem(pem),
    ),
    p12Password,
    { algorithm: "3des" },
  );
  return Buffer.from(forge.asn1.toDer(file).getBytes(), "binary");
}

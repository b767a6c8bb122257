import { randomBytes, sign, verify, X509Certificate } from "node:crypto";
import forge from "node-forge";

/** An opened certificate. The caller sets `privateKey` to null as soon as it has signed. */
export interface FiscalCredentials {
  privateKey: string | null;
  certPem: string;
  oib: string;
}

export const maxPkcs12Bytes = 10_000_000;

interface Pkcs12Content {
  /** PEM text. */
  privateKey: string;
  /** The one that belongs to the key. */
  certificate: X509Certificate;
  certificates: X509Certificate[];
}

export function openPkcs12(bytes: Uint8Array, password: string): Pkcs12Content {
  const bags = readBags(bytes, password);
  const { pkcs8ShroudedKeyBag, keyBag, certBag } = forge.pki.oids;
  const ofType = (bagType: string) => bags.filter(({ type }) => type === bagType);

  const key = [...ofType(pkcs8ShroudedKeyBag), ...ofType(keyBag)].find((bag) => bag.key)?.key;
  if (!key) throw new Error("Certifikat nema privatni ključ.");
  const privateKey = forge.pki.privateKeyToPem(key);

  const certificates = ofType(certBag).flatMap(({ cert }) =>
    cert ? [new X509Certificate(forge.pki.certificateToPem(cert))] : [],
  );
  const challenge = randomBytes(32);
  const signature = sign("sha256", challenge, privateKey);
  const certificate = certificates.find(({ publicKey }) =>
    verify("sha256", challenge, publicKey, signature),
  );
  if (!certificate) throw new Error("Privatni ključ ne odgovara certifikatu.");
  return { privateKey, certificate, certificates };
}

function readBags(bytes: Uint8Array, password: string): forge.pkcs12.Bag[] {
  try {
    const file = forge.asn1.fromDer(Buffer.from(bytes).toString("binary"));
    const content = withUtf8Passwords(() => forge.pkcs12.pkcs12FromAsn1(file, password));
    return content.safeContents.flatMap(({ safeBags }) => safeBags);
  } catch (cause) {
    throw new Error("Certifikat nije moguće otvoriti. Provjeri lozinku i datoteku.", { cause });
  }
}

/**
 * A file's checksum and its old-style ciphers take the password as UTF-16, new-style ones (PBES2) as
 * UTF-8. Forge passes one text to all, so a password with "č" fails; it has no option for this.
 */
function withUtf8Passwords<Result>(read: () => Result): Result {
  type GetCipher = (oid: string, parameters: unknown, password: string) => unknown;
  const { pbe } = forge.pki as unknown as { pbe: { getCipherForPBES2: GetCipher } };
  const original = pbe.getCipherForPBES2;
  pbe.getCipherForPBES2 = (oid, parameters, password) =>
    original(oid, parameters, forge.util.encodeUtf8(password));
  try {
    return read();
  } finally {
    pbe.getCipherForPBES2 = original;
  }
}

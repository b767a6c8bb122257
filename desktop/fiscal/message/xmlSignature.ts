import { DOMParser, type Document, type Element, onErrorStopParsing } from "@xmldom/xmldom";
import { SignedXml } from "xml-crypto";

export const signatureNamespace = "http://www.w3.org/2000/09/xmldsig#";

/** Such a text is refused unparsed: entities can name files or grow without end. */
export const declaresEntities = (text: string): boolean => /<!(DOCTYPE|ENTITY)/i.test(text);

/** Null for a text that is not XML, such as a proxy's error page. */
export function parseXml(text: string): Document | null {
  try {
    return new DOMParser({ onError: onErrorStopParsing }).parseFromString(text, "text/xml");
  } catch {
    return null;
  }
}

export const elementsIn = (
  parent: Document | Element | null,
  namespace: string,
  name: string,
): Element[] => [...(parent?.getElementsByTagNameNS(namespace, name) ?? [])];

/** Appends an enveloped signature to the root element, which must have an `Id`. */
export function signXml(xml: string, privateKey: string, certPem: string): string {
  const exclusive = "http://www.w3.org/2001/10/xml-exc-c14n#";
  const signer = new SignedXml({
    privateKey,
    publicCert: certPem,
    canonicalizationAlgorithm: exclusive,
    signatureAlgorithm: "http://www.w3.org/2001/04/xmldsig-more#rsa-sha256",
  });
  signer.addReference({
    xpath: "/*",
    transforms: [`${signatureNamespace}enveloped-signature`, exclusive],
    digestAlgorithm: "http://www.w3.org/2001/04/xmlenc#sha256",
  });
  signer.computeSignature(xml);
  return signer.getSignedXml();
}

/**
 * The texts that a signature in `xml` covers; null when it is not this certificate's valid signature.
 * Give the whole document as it arrived: the tax authority signs the envelope's namespaces too.
 */
export function signedContents(xml: string, signature: Element, certPem: string): string[] | null {
  const verifier = new SignedXml({ publicCert: certPem, getCertFromKeyInfo: () => null });
  try {
    verifier.loadSignature(signature as unknown as Node);
    return verifier.checkSignature(xml) ? verifier.getSignedReferences() : null;
  } catch {
    return null;
  }
}

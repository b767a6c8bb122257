/*
 * Turns the raw text of an answer into the closing members of a receipt, or throws. `signedAnswer`
 * finds the one answer and its one signature, lets the caller judge the signer, and hands back a
 * tree parsed from the signed text. Only from that tree does `verifiedAnswer` read the message id,
 * the errors and the JIR, in that order.
 */
import { X509Certificate } from "node:crypto";
import type { Element } from "@xmldom/xmldom";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import type { PreparedRequest } from "./signedRequest";
import {
  declaresEntities,
  elementsIn,
  parseXml,
  signatureNamespace,
  signedContents,
} from "./xmlSignature";

/** The members that end a receipt of either environment. */
type Confirmation = Pick<
  FiscalReceipt,
  "jir" | "zki" | "tlsVerified" | "responseSignatureVerified" | "fingerprint" | "checkedAt"
>;

/** Throws unless the text is the tax authority's signed acceptance of this very request. */
export function verifiedAnswer(
  body: string,
  { messageId, zki, invoice }: PreparedRequest<{ fingerprint: string }>,
  namespace: string,
  checkSigner: (signer: X509Certificate) => void,
): Confirmation {
  const answer = signedAnswer(body, namespace, checkSigner);
  const texts = (name: string) =>
    elementsIn(answer, namespace, name).map(({ textContent }) => textContent ?? "");

  const otherRequest = "Odgovor ne pripada poslanom zahtjevu.";
  // Compared before the errors are read, so that a refusal of another request is not shown as the
  // refusal of this one.
  if (single(texts("IdPoruke"), otherRequest) !== messageId) throw new Error(otherRequest);
  const errors = texts("Greska");
  if (errors.length > 0) throw new Error(`Porezna: ${errors.join(" | ")}`);
  const noJir = "Odgovor nema ispravan JIR.";
  const jir = single(texts("Jir"), noJir);
  if (!/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(jir)) throw new Error(noJir);
  // `zki` and `fingerprint` come from the request, not from the answer. `tlsVerified` rests on the
  // caller, who must have received the body over a checked TLS connection.
  return {
    jir,
    zki,
    tlsVerified: true,
    responseSignatureVerified: true,
    fingerprint: invoice.fingerprint,
    checkedAt: new Date().toISOString(),
  };
}

/** Parsed anew from the signed text, so that nothing that was wrapped around it can be read. */
function signedAnswer(
  body: string,
  namespace: string,
  checkSigner: (signer: X509Certificate) => void,
): Element {
  if (declaresEntities(body)) throw new Error("Nedopušten XML odgovor.");
  // A body that is not XML parses to null, yields no elements and ends with this message too.
  const received = single(
    elementsIn(parseXml(body), namespace, "RacunOdgovor"),
    "Nije primljen jednoznačan odgovor za račun.",
  );
  const signature = single(
    elementsIn(received, signatureNamespace, "Signature"),
    "Odgovor nema jednoznačan potpis.",
  );
  const signer = signerOf(signature);
  // Refuses by throwing. The signature alone proves only that the holder of the enclosed
  // certificate made it, not who that is.
  checkSigner(signer);

  const contents = signedContents(body, signature, signer.toString());
  if (contents === null) throw new Error("Potpis odgovora nije valjan.");
  const root = parseXml(single(contents, "Neočekivan broj potpisanih referenci."))?.documentElement;
  // A valid signature may cover some other element of the body, so the signed text itself must
  // have the answer as its root.
  if (root?.localName !== "RacunOdgovor" || root.namespaceURI !== namespace) {
    throw new Error("Potpis nije vezan uz odgovor za račun.");
  }
  return root;
}

function signerOf(signature: Element): X509Certificate {
  const message = "Odgovor nema jednoznačan certifikat.";
  const { textContent } = single(
    elementsIn(signature, signatureNamespace, "X509Certificate"),
    message,
  );
  try {
    return new X509Certificate(Buffer.from(textContent ?? "", "base64"));
  } catch (cause) {
    throw new Error(message, { cause });
  }
}

/**
 * Several matches are refused like none, so a duplicate element can never decide which value is
 * read.
 */
function single<Item>(items: readonly Item[], message: string): Item {
  if (items.length !== 1) throw new Error(message);
  return items[0];
}

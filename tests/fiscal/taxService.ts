/*
 * Runs an HTTPS service that reads a signed invoice request, checks it, and answers with a signed
 * JIR or a signed error code. Each request uses up one planned mishap, which decides where the
 * exchange breaks: before the request is accepted or after it. Accepted requests are recorded even
 * when their answer is lost, so a test can compare what the service took with what the program
 * knows.
 */
import { createHash, randomUUID, sign, X509Certificate } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { createServer } from "node:https";
import { text as readBody } from "node:stream/consumers";
import { SignedXml } from "xml-crypto";
import { pinOf } from "../../desktop/fiscal/certificates/x509";
import { defaultFiscalSettings } from "../../desktop/fiscal/fiscalSettings";
import { localDate } from "../../desktop/fiscal/localDate";
import {
  elementsIn,
  parseXml,
  signatureNamespace,
  signedContents,
} from "../../desktop/fiscal/message/xmlSignature";
import { listen } from "./listen";
import { makeCertificate, type TestAuthority, type TestCertificate } from "./testAuthority";

/** A stand-in for the tax authority's service. It checks and signs as the real one does. */

export const mishaps = [
  "silent",
  "dropBefore",
  "dropAfter",
  "dropMidway",
  "soapFault",
  "refusal",
  "forgedSigner",
  "forgedJir",
  "replay",
  "endless",
] as const;
/**
 * Derived from the list above, so a new mishap needs its name there and its branch in `answer`.
 */
export type Mishap = (typeof mishaps)[number];

interface AcceptedRequest {
  /** "1/POS1/1" */
  number: string;
  issuedAt: string;
  amount: string;
  zki: string;
  jir: string;
  isRepeat: boolean;
  request: string;
}

export interface TaxService {
  endpoint: string;
  signer: TestCertificate;
  /** The failures planned for the next requests, one entry for each. */
  next: Mishap[];
  /** Every answer waits for this. */
  delay: Promise<unknown>;
  /** Also those whose answer was lost. */
  accepted: AcceptedRequest[];
  close(): void;
}

const { namespace, soapAction } = defaultFiscalSettings();

/** `business` is the one taxpayer whose ZKI the service recomputes, as an inspector can. */
export async function startTaxService(
  { intermediate }: TestAuthority,
  signerName: string,
  business: TestCertificate,
): Promise<TaxService> {
  const signer = makeCertificate(signerName, { issuer: intermediate });
  // The last signed success. It is set before the drops below, so a replay can deliver an answer
  // that the program never received, with the old message id and JIR.
  let lastAnswer = "";

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<unknown> {
    const body = await readBody(request);
    // With "dropBefore" and "refusal" planned, the first request is cut off, the second refused
    // and the third served normally.
    const mishap = service.next.shift();
    // No answer at all: the connection stays open until the client gives up or the service closes.
    if (mishap === "silent") return;
    if (mishap === "dropBefore") return response.destroy();
    if (mishap === "replay") return response.end(lastAnswer);
    if (mishap === "soapFault" || request.headers.soapaction !== `"${soapAction}"`) {
      return response.writeHead(500).end(envelope("<soap:Fault/>"));
    }
    const messageId = field(body, "IdPoruke");
    // A planned refusal skips the checks and uses the same code as a wrong ZKI. Like a real error,
    // it leaves nothing in `accepted`.
    const error = mishap === "refusal" ? "s013" : errorIn(body, intermediate, business);
    if (error) return response.end(signedAnswer(messageId, errorsXml(error), signer));

    const accepted = acceptedRequest(body);
    // Recorded before the wait, so a test that holds `delay` can already see the request here.
    service.accepted.push(accepted);
    await service.delay;
    // The forged signer has the right name but is self-signed, so the name alone does not give it
    // away.
    const usedSigner = mishap === "forgedSigner" ? makeCertificate(signerName) : signer;
    lastAnswer = signedAnswer(messageId, `<tns:Jir>${accepted.jir}</tns:Jir>`, usedSigner);
    if (mishap === "dropAfter") return response.destroy();
    if (mishap === "dropMidway") return response.write("<soap:", () => response.destroy());
    // Over two million spaces and no end, so a client that waits for the whole body needs a limit
    // of its own.
    if (mishap === "endless") return response.write(" ".repeat(2_100_000));
    const jir = mishap === "forgedJir" ? randomUUID() : accepted.jir;
    // The JIR is exchanged after signing, so a forged one no longer fits the signed digest.
    // Otherwise both values are the same and the answer stays as it was.
    return response.end(lastAnswer.replace(accepted.jir, jir));
  }

  // Like the real servers, it sends no intermediate certificate.
  const server = await listen(
    createServer(signer, (request, response) => {
      // An exception, for instance from an unreadable certificate, also cuts the connection.
      answer(request, response).catch(() => response.destroy());
    }),
  );
  const service: TaxService = {
    endpoint: `https://${server.host}/FiskalizacijaService`,
    signer,
    next: [],
    delay: Promise.resolve(),
    accepted: [],
    close: server.close,
  };
  return service;
}

/**
 * Returns the text of the first such element, or an empty string if there is none. The closing
 * bracket in the pattern keeps "Oib" from matching a longer name that starts the same way.
 */
const field = (xml: string, name: string) =>
  new RegExp(`<tns:${name}>([^<]*)<`).exec(xml)?.[1] ?? "";

/**
 * The order counts for both uses: "1", "POS1" and "1" become "1/POS1/1" in the list and "1POS11"
 * in the ZKI text.
 */
const numberParts = (request: string) =>
  ["BrOznRac", "OznPosPr", "OznNapUr"].map((name) => field(request, name));

/**
 * A repeated request also gets a new JIR, so the same number can be in the list with different
 * JIRs.
 */
const acceptedRequest = (request: string): AcceptedRequest => ({
  number: numberParts(request).join("/"),
  issuedAt: field(request, "DatVrijeme"),
  amount: field(request, "IznosUkupno"),
  zki: field(request, "ZastKod"),
  jir: randomUUID(),
  isRepeat: field(request, "NakDost") === "true",
  request,
});

/** The code of the first failed check. */
function errorIn(
  request: string,
  issuer: TestCertificate,
  business: TestCertificate,
): string | null {
  // A request without a signature leaves both values undefined and ends as "s001".
  const [signature] = elementsIn(parseXml(request), signatureNamespace, "Signature");
  const [encoded] = elementsIn(signature ?? null, signatureNamespace, "X509Certificate");
  if (!encoded) return "s001";
  const certificate = new X509Certificate(Buffer.from(encoded.textContent ?? "", "base64"));
  if (!certificate.verify(new X509Certificate(issuer.cert).publicKey)) return "s002";
  if (signedContents(request, signature, certificate.toString()) === null) return "s004";
  const oib = field(request, "Oib");
  if (!certificate.subject.includes(oib)) return "s005";

  // Whole cents make the sums exact: 19.99 times 100 is slightly below 1999 in floating point, and
  // rounding mends that.
  const cents = (name: string) => Math.round(Number(field(request, name)) * 100);
  const isInVatSystem = field(request, "USustPdv") === "true";
  // For example, 80.00 and 20.00 must give 100.00: 8000 + 2000 = 10000. `field` reads the first
  // rate only, so this fits requests with a single rate.
  if (isInVatSystem && cents("Osnovica") + cents("Iznos") !== cents("IznosUkupno")) return "v166";
  // The ZKI can be recomputed only with the private key, and the service has that of `business`
  // alone. Other certificates pass without this check.
  if (pinOf(certificate) !== business.pin) return null;
  const { issuedAt, amount, zki } = acceptedRequest(request);
  // The parts are joined without separators, and the date has a space where the request has a "T".
  // Any other order or format gives a different ZKI.
  const zkiText = [oib, issuedAt.replace("T", " "), ...numberParts(request), amount].join("");
  // This kind of RSA signature is the same each time for the same key and text, which makes the
  // comparison possible.
  const zkiSignature = sign("sha256", Buffer.from(zkiText), business.key);
  return createHash("md5").update(zkiSignature).digest("hex") === zki ? null : "s013";
}

const errorsXml = (code: string) =>
  `<tns:Greske><tns:Greska><tns:SifraGreske>${code}</tns:SifraGreske><tns:PorukaGreske>Ra&#269;un sadr&#382;i gre&#353;ke.</tns:PorukaGreske></tns:Greska></tns:Greske>`;

const envelope = (body: string) =>
  `<?xml version="1.0" encoding="UTF-8"?>\n<soap:Envelope xmlns:soap="http://schemas.xmlsoap.org/soap/envelope/" xmlns:xsd="http://www.w3.org/2001/XMLSchema"><soap:Body>${body}</soap:Body></soap:Envelope>`;

/** Signed inside its envelope, with inclusive canonicalisation. */
export function signedAnswer(messageId: string, content: string, signer: TestCertificate): string {
  // Inclusive canonicalisation takes in the namespaces declared on the envelope, so the answer
  // must be signed in place: signed alone, it would have another digest.
  const inclusive = "http://www.w3.org/TR/2001/REC-xml-c14n-20010315";
  const header = `<tns:Zaglavlje><tns:IdPoruke>${messageId}</tns:IdPoruke><tns:DatumVrijeme>${localDate(new Date())}</tns:DatumVrijeme></tns:Zaglavlje>`;
  const answer = `<tns:RacunOdgovor Id="G${randomUUID()}" xmlns:tns="${namespace}">${header}${content}</tns:RacunOdgovor>`;
  const xpath = "//*[local-name()='RacunOdgovor']";
  const xml = new SignedXml({
    privateKey: signer.key,
    publicCert: signer.cert,
    canonicalizationAlgorithm: inclusive,
    signatureAlgorithm: "http://www.w3.org/2001/04/xmldsig-more#rsa-sha256",
  });
  xml.addReference({
    xpath,
    transforms: [`${signatureNamespace}enveloped-signature`, inclusive],
    digestAlgorithm: "http://www.w3.org/2001/04/xmlenc#sha256",
  });
  // The signature becomes the last child of the answer it signs. The enveloped-signature transform
  // leaves it out of the digest.
  xml.computeSignature(envelope(answer), { location: { reference: xpath, action: "append" } });
  return xml.getSignedXml();
}

/*
 * Builds the signed SOAP request that reports one invoice. `signedRequest` derives the ZKI from
 * the invoice's fields, puts it into the XML beside a fresh message id, signs that XML, verifies
 * its own signature and only then adds the envelope. The returned `messageId` and `zki` belong to
 * this one text: `verifiedAnswer` compares the id with the answer and copies the ZKI into the
 * receipt. No state is kept between calls.
 */
import { createHash, randomUUID, sign } from "node:crypto";
import { euroText } from "../../../page/sales/invoiceRules/invoiceMoney";
import type { InvoiceVat } from "../../../page/sales/salesRecords";
import { escapeHtml } from "../../../page/shell/escapeHtml";
import type { FiscalCredentials } from "../certificates/openPkcs12";
import { localDate } from "../localDate";
import { elementsIn, parseXml, signatureNamespace, signedContents, signXml } from "./xmlSignature";

export interface PreparedRequest<Entry> {
  /** The whole SOAP text. */
  request: string;
  /**
   * Added by the caller; `signedRequest` returns the other three members.
   */
  invoice: Entry;
  zki: string;
  messageId: string;
}

/** The invoice's fields in the request. */
interface RequestFields {
  issuerOib: string;
  inVatSystem: boolean;
  /**
   * Goes into the XML as it stands, but into the ZKI with its `T` turned into a space.
   */
  issuedAt: string;
  sequenceMode?: "P" | "N";
  sequence: number | string;
  premise: string;
  device: string;
  vat?: InvoiceVat;
  /**
   * Text rather than cents, so that the ZKI and `IznosUkupno` are made from the same characters.
   */
  amount: string;
  payment: string;
  operatorOib: string;
  /** The invoice may have reached the tax authority before. */
  isRepeat: boolean;
  note?: string;
}

/**
 * Children are inserted as raw XML, so a plain value has to pass through `element`, which escapes
 * it.
 */
const group = (name: string, ...children: string[]) =>
  `<tns:${name}>${children.join("")}</tns:${name}>`;

export const element = (name: string, value: string | number | boolean): string =>
  group(name, escapeHtml(value));

export function signedRequest(
  { privateKey, certPem }: FiscalCredentials,
  fields: RequestFields,
  now: Date,
  namespace: string,
): Omit<PreparedRequest<never>, "invoice"> {
  if (privateKey === null) throw new Error("Certifikat nema privatni ključ.");
  const messageId = randomUUID();
  const zki = protectiveCode(fields, privateKey);
  const unsigned = [
    `<tns:RacunZahtjev xmlns:tns="${escapeHtml(namespace)}" Id="RacunZahtjev">`,
    group("Zaglavlje", element("IdPoruke", messageId), element("DatumVrijeme", localDate(now))),
    invoiceXml(fields, zki),
    "</tns:RacunZahtjev>",
  ].join("");

  const signed = signXml(unsigned, privateKey, certPem);
  const [signature] = elementsIn(parseXml(signed), signatureNamespace, "Signature");
  // Checking against `certPem` also catches a private key that does not belong to the certificate.
  if (!signature || signedContents(signed, signature, certPem) === null) {
    throw new Error("Lokalna provjera potpisa zahtjeva nije prošla.");
  }
  const request = [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<soap:Envelope xmlns:soap="http://schemas.xmlsoap.org/soap/envelope/">',
    `<soap:Body>${signed}</soap:Body>`,
    "</soap:Envelope>",
  ].join("");
  return { request, zki, messageId };
}

/** The ZKI. This kind of signature has no random part, so every repeat gives the same code. */
export function protectiveCode(
  {
    issuerOib,
    issuedAt,
    sequence,
    premise,
    device,
    amount,
  }: Pick<RequestFields, "issuerOib" | "issuedAt" | "sequence" | "premise" | "device" | "amount">,
  privateKey: string,
): string {
  // Joined without separators, so the order is part of the code: sequence 7, premise `P1`, device
  // `2` and amount `12.50` end the text as `7P1212.50`.
  const text = [issuerOib, issuedAt.replace("T", " "), sequence, premise, device, amount].join("");
  const signature = sign("sha256", Buffer.from(text), privateKey);
  return createHash("md5").update(signature).digest("hex");
}

/**
 * Without VAT or a note the whole element is left out, not sent empty.
 */
function invoiceXml(fields: RequestFields, zki: string): string {
  return group(
    "Racun",
    element("Oib", fields.issuerOib),
    element("USustPdv", fields.inVatSystem),
    element("DatVrijeme", fields.issuedAt),
    element("OznSlijed", fields.sequenceMode ?? "P"),
    group(
      "BrRac",
      element("BrOznRac", fields.sequence),
      element("OznPosPr", fields.premise),
      element("OznNapUr", fields.device),
    ),
    fields.vat ? vatXml(fields.vat) : "",
    element("IznosUkupno", fields.amount),
    element("NacinPlac", fields.payment),
    element("OibOper", fields.operatorOib),
    element("ZastKod", zki),
    element("NakDost", fields.isRepeat),
    fields.note ? element("SpecNamj", fields.note) : "",
  );
}

/**
 * One rate for the whole invoice; a rate of 25 is written as `25.00`.
 */
function vatXml({ rate, netCents, vatCents }: InvoiceVat): string {
  const tax = [
    element("Stopa", rate.toFixed(2)),
    element("Osnovica", euroText(netCents)),
    element("Iznos", euroText(vatCents)),
  ];
  return group("Pdv", group("Porez", ...tax));
}

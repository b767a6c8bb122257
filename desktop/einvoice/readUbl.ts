import type { Element } from "@xmldom/xmldom";
import { readCents } from "../../page/sales/invoiceRules/invoiceMoney";
import { hasOibForm } from "../../page/sales/invoiceRules/validOib";
import { declaresEntities, parseXml } from "../fiscal/message/xmlSignature";
import { decodeXml } from "./decodeXml";

/** The data kept from a UBL 2.1 document. A credit note's amounts are negative. */
export interface UblInvoiceData {
  number: string;
  /** As written; nothing has checked that it is a date. */
  issueDate: string;
  supplier: string;
  /** Empty for a party without one, such as a foreign company. */
  supplierOib: string;
  buyer: string;
  buyerOib: string;
  currency: string;
  totalCents: number;
  netCents?: number;
  vatCents?: number;
  type: "Invoice" | "CreditNote";
}

const schemas = "urn:oasis:names:specification:ubl:schema:xsd:";
const namespaces = {
  cbc: `${schemas}CommonBasicComponents-2`,
  cac: `${schemas}CommonAggregateComponents-2`,
};
type Step = `${keyof typeof namespaces}:${string}`;

/** An amount in euro, with a decimal comma or point, as cents. */
export function amounts(text: string): number {
  const cents = readCents(text);
  if (cents === null) throw new Error("Upiši ukupan iznos s najviše dvije decimale.");
  if (!Number.isSafeInteger(cents)) throw new Error("Iznos računa je izvan raspona.");
  return cents;
}

/** The cents of an amount in a document of this type: a credit note may be written with either sign. */
export function signedAmount(text: string, type: UblInvoiceData["type"]): number {
  const cents = amounts(text);
  return type === "CreditNote" && cents > 0 ? -cents : cents;
}

export function readUbl(bytes: Uint8Array): UblInvoiceData {
  const text = decodeXml(bytes);
  if (declaresEntities(text)) {
    throw new Error("XML s deklaracijom entiteta nije podržan.");
  }
  const root = parseXml(text)?.documentElement;
  const type = root?.localName;
  if (
    (type !== "Invoice" && type !== "CreditNote") ||
    root?.namespaceURI !== `${schemas}${type}-2`
  ) {
    throw new Error("Datoteka nije UBL račun ili odobrenje.");
  }

  const supplier = find(root, "cac:AccountingSupplierParty", "cac:Party");
  const buyer = find(root, "cac:AccountingCustomerParty", "cac:Party");
  const currency = textAt(root, "cbc:DocumentCurrencyCode");
  const totals = find(root, "cac:LegalMonetaryTotal");
  const net = textAt(totals, "cbc:TaxExclusiveAmount");
  // A document may state its VAT a second time, in the currency of the seller's books.
  const vat = children(root, "cac:TaxTotal")
    .map((taxTotal) => find(taxTotal, "cbc:TaxAmount"))
    .find((amount) => amount?.getAttribute("currencyID") === currency);
  return {
    number: textAt(root, "cbc:ID"),
    issueDate: textAt(root, "cbc:IssueDate"),
    supplier: nameOf(supplier),
    supplierOib: oibOf(supplier),
    buyer: nameOf(buyer),
    buyerOib: oibOf(buyer),
    currency,
    totalCents: signedAmount(textAt(totals, "cbc:TaxInclusiveAmount"), type),
    ...(net !== "" && { netCents: signedAmount(net, type) }),
    ...(vat && { vatCents: signedAmount(textAt(vat), type) }),
    type,
  };
}

/** Each line's text, price and KPD code. */
export function readUblLines(bytes: Uint8Array): { name: string; cents: number; kpd: string }[] {
  const root = parseXml(decodeXml(bytes))?.documentElement ?? undefined;
  return children(root, "cac:InvoiceLine").map((line) => {
    const item = find(line, "cac:Item");
    return {
      name: `${textAt(item, "cbc:Name")}\n${textAt(item, "cbc:Description")}`.trim(),
      cents: amounts(textAt(line, "cbc:LineExtensionAmount")),
      kpd: textAt(item, "cac:CommodityClassification", "cbc:ItemClassificationCode"),
    };
  });
}

const nameOf = (party: Element | undefined) =>
  textAt(party, "cac:PartyLegalEntity", "cbc:RegistrationName") ||
  textAt(party, "cac:PartyName", "cbc:Name");

function oibOf(party: Element | undefined): string {
  const ids = [
    textAt(party, "cac:PartyTaxScheme", "cbc:CompanyID"),
    textAt(party, "cbc:EndpointID"),
  ];
  return ids.map((id) => id.replace(/^HR/i, "")).find((id) => hasOibForm(id)) ?? "";
}

/** Direct children only: an extension may hold elements of the same names with other amounts. */
function children(parent: Element | undefined, step: Step): Element[] {
  const [prefix, name] = step.split(":") as [keyof typeof namespaces, string];
  return [...(parent?.childNodes ?? [])].filter(
    (node): node is Element => node.namespaceURI === namespaces[prefix] && node.localName === name,
  );
}

const find = (start: Element | undefined, ...path: Step[]) =>
  path.reduce((parent, step): Element | undefined => children(parent, step)[0], start);

const textAt = (start: Element | undefined, ...path: Step[]) =>
  find(start, ...path)?.textContent?.trim() ?? "";

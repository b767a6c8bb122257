/*
 * Turns an invoice into the text of a UBL document. `buildVatInvoiceXml` first checks the KPD
 * codes, metadata and dates, then calculates the VAT once and lists the elements; the checks of
 * payment, process mark and characters throw while that list is built. Elements are arrays of text
 * lines: `cbc` makes one entry with a text, `cac` wraps and indents others, and an empty array
 * stands for an element that is left out. Nothing is stored or sent here.
 */
import { checkInvoiceDates } from "../../page/sales/invoiceRules/invoiceDates";
import { calculateInvoiceVat, euroText } from "../../page/sales/invoiceRules/invoiceMoney";
import {
  type EInvoiceDraft,
  type EInvoiceDraftLine,
  prepareMicroInvoice,
} from "../../page/sales/invoiceRules/prepareMicroInvoice";
import { validOib } from "../../page/sales/invoiceRules/validOib";
import type { InvoiceVat } from "../../page/sales/salesRecords";
import { escapeHtml } from "../../page/shell/escapeHtml";
import type { PaymentMethod } from "../../page/shell/settingsRecords";
import type { SourceInvoice } from "../fiscal/invoiceAmounts";
import { cardSuffixOf, checkKpdCodes, paymentMethodOf } from "./eInvoiceChecks";

/**
 * All four texts must be filled in, for the supplier as well as the buyer. There is no country,
 * because `party` writes HR for both.
 */
export interface InvoiceParty {
  name: string;
  street: string;
  city: string;
  zip: string;
}

export interface InvoiceMetadata {
  supplier: InvoiceParty;
  /** An empty `vatId` is written as "HR" and the buyer's OIB. */
  buyer: InvoiceParty & { vatId: string };
  operator: { name: string; oib: string };
  dueDate: string;
  /** HH:MM:SS in Zagreb. */
  issueTime: string;
  /** The buyer's mark of the process P99. */
  processMark?: string;
  /** The workshop's KPD table, if it has loaded one. */
  kpdCodes?: ReadonlySet<string>;
}

/** The official rules allow 200 characters with "P99:". */
const longestProcessMark = 196;

const schemas = "urn:oasis:names:specification:ubl:schema:xsd";
const croatianRules =
  "urn:cen.eu:en16931:2017#compliant#urn:mfin.gov.hr:cius-2025:1.0#conformant#urn:mfin.gov.hr:ext-2025:1.0";

/** Codes of UN/EDIFACT list 4461. */
const paymentMeansCodes = { T: "30", G: "10", K: "48" } satisfies Record<PaymentMethod, string>;
const oibScheme = { schemeID: "9934" };
const piece = { unitCode: "H87" };

/**
 * A UBL 2.1 invoice of an issuer in the VAT system. The schema fixes the order of the elements. Throws
 * for an invoice that the tax authority's business rules would refuse.
 */
export function buildVatInvoiceXml(invoice: SourceInvoice, metadata: InvoiceMetadata): string {
  // The comparison with `true` also refuses an invoice whose business record or VAT flag is
  // missing.
  if (invoice.business?.inVatSystem !== true) {
    throw new Error("eRačun s PDV-om izdaje samo izdavatelj u sustavu PDV-a.");
  }
  const draft = prepareMicroInvoice(invoice);
  checkKpdCodes(draft, metadata.kpdCodes);
  checkMetadata(metadata, draft);
  // The due date of the metadata replaces one that the invoice may carry, so the date that is
  // checked is the one written below.
  checkInvoiceDates({ ...invoice, dueDate: metadata.dueDate });
  // The totals and the rate on each line come from this one result and so can't differ in their
  // rate.
  const vat = calculateInvoiceVat(invoice.lines ?? [], invoice.business);
  const { supplier, buyer, operator } = metadata;
  const { serviceDate } = invoice;

  const content = [
    cbc("CustomizationID", croatianRules),
    cbc("ProfileID", processOf(draft, metadata)),
    cbc("ID", draft.number),
    cbc("IssueDate", draft.issueDate),
    cbc("IssueTime", metadata.issueTime),
    cbc("DueDate", metadata.dueDate),
    cbc("InvoiceTypeCode", draft.documentCode),
    cbc("DocumentCurrencyCode", draft.currency),
    cac(
      "AccountingSupplierParty",
      party(supplier, draft.issuerOib),
      cac("SellerContact", cbc("ID", operator.oib), cbc("Name", operator.name)),
    ),
    cac("AccountingCustomerParty", party(buyer, draft.customerOib)),
    serviceDate ? cac("Delivery", cbc("ActualDeliveryDate", serviceDate)) : [],
    paymentMeans(invoice, draft),
    totals(vat),
    ...draft.lines.map((line, index) => invoiceLine(line, index + 1, vat)),
  ];
  const namespaces = attributeText({
    xmlns: `${schemas}:Invoice-2`,
    "xmlns:cac": `${schemas}:CommonAggregateComponents-2`,
    "xmlns:cbc": `${schemas}:CommonBasicComponents-2`,
  });
  const root = [`<Invoice${namespaces}>`, ...indented(content), "</Invoice>"];
  return `<?xml version="1.0" encoding="UTF-8"?>\n${root.join("\n")}\n`;
}

function checkMetadata(metadata: InvoiceMetadata, { customerOib }: EInvoiceDraft): void {
  const { supplier, buyer, operator, issueTime } = metadata;
  const isWhole = ({ name, street, city, zip }: InvoiceParty) =>
    [name, street, city, zip].every((text) => text.trim() !== "");
  if (!isWhole(supplier)) {
    throw new Error("U profilu kod posrednika upiši naziv, ulicu, mjesto i poštanski broj.");
  }
  if (!isWhole(buyer)) throw new Error("Upiši naziv, ulicu, mjesto i poštanski broj kupca.");
  // With another valid number the official copy would name another buyer and never be accepted.
  if (!["", `HR${customerOib}`].includes(buyer.vatId.trim())) {
    throw new Error(`Kupčev PDV ID mora biti „HR” i njegov OIB: HR${customerOib}.`);
  }
  if (!validOib(operator.oib)) throw new Error("Upiši ispravan OIB operatera.");
  if (!operator.name.trim()) throw new Error("Upiši oznaku operatera.");
  // Two digits are needed in each place: "14:07:09" passes, "14:07" and an empty text don't.
  if (!/^\d\d:\d\d:\d\d$/.test(issueTime)) throw new Error("Računu nedostaje vrijeme izdavanja.");
}

/**
 * Codes other than P99 are returned unchanged. P99 needs a mark, which is trimmed before it is
 * measured and appended: " ABC " gives "P99:ABC".
 */
function processOf({ processCode }: EInvoiceDraft, { processMark = "" }: InvoiceMetadata): string {
  if (processCode !== "P99") return processCode;
  const mark = processMark.trim();
  if (!mark) throw new Error("Za proces P99 upiši kupčevu oznaku procesa.");
  if (mark.length > longestProcessMark) {
    throw new Error(`Skrati kupčevu oznaku procesa na najviše ${longestProcessMark} znakova.`);
  }
  return `P99:${mark}`;
}

/**
 * The endpoint and the VAT id are both built from `oib`. The `vatId` that was entered for a buyer
 * is only compared in `checkMetadata`, never written.
 */
function party({ name, street, city, zip }: InvoiceParty, oib: string): XmlLines {
  return cac(
    "Party",
    cbc("EndpointID", oib, oibScheme),
    cac(
      "PostalAddress",
      cbc("StreetName", street),
      cbc("CityName", city),
      cbc("PostalZone", zip),
      cac("Country", cbc("IdentificationCode", "HR")),
    ),
    cac("PartyTaxScheme", cbc("CompanyID", `HR${oib}`), vatScheme()),
    cac("PartyLegalEntity", cbc("RegistrationName", name)),
  );
}

function paymentMeans(invoice: SourceInvoice, draft: EInvoiceDraft): XmlLines {
  const method = paymentMethodOf(invoice, draft);
  // A function, because `cardSuffixOf` throws without four digits and must run only when there is
  // a suffix to write. A card payment without a suffix gets no CardAccount.
  const card = () => [cbc("PrimaryAccountNumberID", cardSuffixOf(invoice)), cbc("NetworkID", "NA")];
  return cac(
    "PaymentMeans",
    cbc("PaymentMeansCode", paymentMeansCodes[method]),
    method === "K" && invoice.cardSuffix ? cac("CardAccount", ...card()) : [],
    method === "T" ? cac("PayeeFinancialAccount", cbc("ID", draft.iban)) : [],
  );
}

/**
 * Returns two sibling components as one list of lines. A single subtotal is enough because one
 * rate covers the whole invoice: at 25 per cent, 123,457 net cents and 30,864 of VAT make 154,321
 * payable.
 */
function totals({ netCents, vatCents, totalCents, rate }: InvoiceVat): XmlLines {
  const subtotal = cac(
    "TaxSubtotal",
    amount("TaxableAmount", netCents),
    amount("TaxAmount", vatCents),
    cac("TaxCategory", cbc("ID", "S"), cbc("Percent", `${rate}`), vatScheme()),
  );
  return [
    ...cac("TaxTotal", amount("TaxAmount", vatCents), subtotal),
    ...cac(
      "LegalMonetaryTotal",
      amount("LineExtensionAmount", netCents),
      amount("TaxExclusiveAmount", netCents),
      amount("TaxInclusiveAmount", totalCents),
      amount("PayableAmount", totalCents),
    ),
  ];
}

/**
 * A line is one piece, so its amount equals its unit price. The first line of the name becomes
 * Name and the rest Description; consecutive line breaks count as one, so "Kuhinja\n\nKorpus"
 * gives "Kuhinja" and "Korpus".
 */
function invoiceLine(line: EInvoiceDraftLine, place: number, { rate }: InvoiceVat): XmlLines {
  const [name, ...details] = line.name.split(/[\r\n]+/);
  return cac(
    "InvoiceLine",
    cbc("ID", `${place}`),
    cbc("InvoicedQuantity", "1", piece),
    amount("LineExtensionAmount", line.unitPriceCents),
    cac(
      "Item",
      details.length > 0 ? cbc("Description", details.join("\n")) : [],
      cbc("Name", name),
      cac("CommodityClassification", cbc("ItemClassificationCode", line.kpd, { listID: "CG" })),
      cac(
        "ClassifiedTaxCategory",
        cbc("ID", "S"),
        cbc("Name", `HR:PDV${rate}`),
        cbc("Percent", `${rate}`),
        vatScheme(),
      ),
    ),
    cac("Price", amount("PriceAmount", line.unitPriceCents), cbc("BaseQuantity", "1", piece)),
  );
}

const vatScheme = () => cac("TaxScheme", cbc("ID", "VAT"));

const amount = (name: string, cents: number) => cbc(name, euroText(cents), { currencyID: "EUR" });

type XmlLines = string[];

/**
 * Each level of nesting adds two spaces. A text with line breaks is a single entry, so its later
 * lines aren't indented and the text itself stays unchanged.
 */
const indented = (children: XmlLines[]) => children.flat().map((line) => `  ${line}`);

/**
 * Values are inserted without escaping, so pass only constants such as the scheme ids above, not
 * text that a user has entered.
 */
const attributeText = (attributes: Record<string, string>) =>
  Object.entries(attributes)
    .map(([name, value]) => ` ${name}="${value}"`)
    .join("");

/** An aggregate component: an element that contains others. */
function cac(name: string, ...children: XmlLines[]): XmlLines {
  return [`<cac:${name}>`, ...indented(children), `</cac:${name}>`];
}

/**
 * What XML 1.0 doesn't allow: control characters except tab and line breaks, lone surrogates,
 * U+FFFE and U+FFFF. The `u` flag makes a surrogate pair count as one character, so an emoji
 * passes.
 */
const notXmlCharacters = /[^\t\n\r -\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu;

/** A basic component: an element with a text. */
function cbc(name: string, text: string, attributes: Record<string, string> = {}): XmlLines {
  // The mark shows the user where the character is: "Or\vmar" is reported as "Or□mar". A □ in the
  // text itself is allowed and changes nothing.
  const marked = text.replace(notXmlCharacters, "□");
  if (marked !== text) {
    throw new Error(`Tekst „${marked}” sadrži nevidljivi znak (□). Upiši ga ponovno.`);
  }
  // An empty text would still produce an element, so the caller has to leave out an optional one.
  return [`<cbc:${name}${attributeText(attributes)}>${escapeHtml(text.trim())}</cbc:${name}>`];
}

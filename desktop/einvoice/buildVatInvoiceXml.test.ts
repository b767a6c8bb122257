/*
 * Builds invoices from one sample and checks the XML in three ways: read back with `readUbl`,
 * matched against patterns, and validated by xmllint against the UBL schema. `write` merges
 * changes to the invoice and to the metadata into complete defaults, so a case lists only what
 * differs.
 */
import { expect, test } from "vitest";
import { sampleDetails, sampleEInvoice, vatBusiness } from "../../tests/einvoice/sampleEInvoice";
import { officialFile, runTool } from "../../tests/fiscal/officialFiles";
import { oibs, sampleLine } from "../../tests/samples/sampleDocuments";
import type { SourceInvoice } from "../fiscal/invoiceAmounts";
import { buildVatInvoiceXml, type InvoiceMetadata } from "./buildVatInvoiceXml";
import { readUbl } from "./readUbl";

/**
 * The ampersand shows that a name is escaped in the XML and comes back unchanged when read.
 */
const buyer = { ...sampleDetails.buyer, name: "Drvo & sin d.o.o." };
const supplier = { name: "Stolarija", street: "Ozaljska 48", city: "Zagreb", zip: "10000" };

const write = (invoice: SourceInvoice = {}, metadata: Partial<InvoiceMetadata> = {}) =>
  buildVatInvoiceXml(sampleEInvoice({ number: "12/POS1/1", ...invoice }), {
    ...sampleDetails,
    supplier,
    buyer,
    issueTime: "14:07:09",
    ...metadata,
  });

// The net amount is 1,234.57 €.
test.for([
  [
    25,
    30_864,
    { paymentMethod: "T", serviceDate: "2026-03-05" },
    /Code>30<.*>HR1210010051863000160</s,
  ],
  [13, 16_049, { paymentMethod: "G", iban: "" }, /Code>10<\S+\s+<\/cac:PaymentMeans>/],
  [5, 6173, { paymentMethod: "K", cardSuffix: "0042" }, /Code>48<.*NumberID>0042<.*>NA</s],
] as const)("an invoice at %i per cent is read back and passes the schema", (row, context) => {
  // The expected VAT is rounded to whole cents: of 123,457 net cents, 25 per cent is 30,864.25 and
  // gives 30,864, 13 per cent is 16,049.41 and gives 16,049, and 5 per cent is 6,172.85 and gives
  // 6,173.
  const [defaultVatRate, vatCents, payment, paymentMeans] = row;
  const xml = write({ ...payment, business: { ...vatBusiness, defaultVatRate } });
  expect(readUbl(Buffer.from(xml))).toMatchObject({
    number: "12/POS1/1",
    supplierOib: oibs.issuer,
    buyer: "Drvo & sin d.o.o.",
    buyerOib: oibs.buyer,
    netCents: 123_457,
    vatCents,
    totalCents: 123_457 + vatCents,
  });
  // At 25 per cent this is 123,457 + 30,864 = 154,321 cents, written as 1543.21.
  const totalText = ((123_457 + vatCents) / 100).toFixed(2);
  expect(xml).toContain(`PayableAmount currencyID="EUR">${totalText}<`);
  expect(xml).toContain(`DueDate>${sampleDetails.dueDate}<`);
  // Method T must show the IBAN, and K the card's last digits with their leading zeros. For G the
  // element ends right after the code, which is why that row can do without an IBAN.
  expect(xml).toMatch(paymentMeans);
  expect(xml).toContain(`>HR:PDV${defaultVatRate}<`);
  expect(xml).not.toMatch(/<[^/?][^>]*>\s*<\//); // an empty element
  const schema = officialFile(context, "einvoice/xsd/maindoc/UBL-Invoice-2.1.xsd");
  runTool(context, ["xmllint", "--nonet", "--noout", "--schema", schema, "-"], xml);
});

test("lines, the buyer's VAT id and the process have the forms that the official rules ask for", () => {
  const xml = write({ processCode: "P99" }, { processMark: "ABC" });
  expect(xml).toMatch(/Description>Korpus: W1000\nFronta: &lt;hrast&gt;<\S+\s+<cbc:Name>Kuhinja</);
  expect(xml).toContain('listID="CG">31.00.99<');
  expect(xml).toContain(`CompanyID>HR${oibs.buyer}<`);
  expect(xml).toContain("ProfileID>P99:ABC<");
});

// Each row holds changes to the invoice, changes to the metadata and a part of the expected
// message. The mark of 197 characters is one over the limit. The two VAT ids fail for different
// reasons: one lacks "HR", the other has a number that isn't the buyer's OIB.
test.each<[SourceInvoice, Partial<InvoiceMetadata>, string]>([
  [{ processCode: "P99" }, {}, "kupčevu oznaku procesa"],
  [{ processCode: "P99" }, { processMark: "a".repeat(197) }, "na najviše 196 znakova"],
  [{}, { kpdCodes: new Set(["31.00.20"]) }, "KPD oznaka 31.00.99 ne postoji"],
  [{ lines: [sampleLine({ kpd: "" })] }, {}, "šesteroznamenkastu KPD"],
  [{ iban: "" }, {}, "upiši IBAN"],
  [{}, { buyer: { ...buyer, vatId: oibs.buyer } }, "PDV ID"],
  [{}, { buyer: { ...buyer, vatId: "HR98765432100" } }, "PDV ID"],
  [{}, { operator: { name: "Ivan", oib: "12345678901" } }, "OIB operatera"],
  [{}, { operator: { name: " ", oib: oibs.issuer } }, "oznaku operatera"],
  [{}, { buyer: { ...buyer, street: " " } }, "broj kupca"],
  [{}, { supplier: { ...supplier, zip: "" } }, "U profilu kod posrednika"],
  [{}, { dueDate: "" }, "datum dospijeća"],
  [{}, { dueDate: "0027-01-31" }, "datum dospijeća"],
  [{ serviceDate: "0026-12-12" }, {}, "datum usluge"],
  [{}, { issueTime: "" }, "vrijeme izdavanja"],
  [{ number: "12 /POS1/1" }, {}, "Broj računa"],
  [{ lines: [sampleLine({ name: "Or\vmar" })] }, {}, "„Or□mar” sadrži nevidljivi znak"],
  [{ business: { inVatSystem: false } }, {}, "u sustavu PDV-a"],
])("%j %j is refused", (invoice, metadata, message) => {
  expect(() => write(invoice, metadata)).toThrow(message);
});

/**
 * Writes an e-invoice as UBL XML from sample values, over which a test lays its own. The type is
 * taken apart from the other fields because it names the root element and its namespace, while the
 * others become texts and attributes inside.
 */
const schemas = "urn:oasis:names:specification:ubl:schema:xsd:";

/**
 * The sums agree: 100.00 net and 25.00 VAT make 125.00. A test that changes one of them changes
 * the others too, unless the mismatch is its subject.
 */
const sample = {
  type: "Invoice",
  number: "77/P1/1",
  issueDate: "2026-03-07",
  supplier: "Drvo d.o.o.",
  supplierId: "HR11111111119",
  buyer: "Stolarija Hrast",
  buyerId: "HR12345678903",
  net: "100.00",
  vat: "25.00",
  vatCurrency: "EUR",
  total: "125.00",
};

/** A supplier's e-invoice with no more than the program reads of it. */
export function sampleUbl(change: Partial<typeof sample> = {}): Buffer {
  const { type, ...fields } = { ...sample, ...change };
  const party = (name: string, id: string) => `<cac:Party>
      <cbc:EndpointID>00000000001</cbc:EndpointID>
      <cac:PartyName><cbc:Name>${name}</cbc:Name></cac:PartyName>
      <cac:PartyTaxScheme><cbc:CompanyID>${id}</cbc:CompanyID></cac:PartyTaxScheme>
    </cac:Party>`;
  // Values go in as they are, so a text with an ampersand must come already escaped. `vatCurrency`
  // changes the tax amount alone; the document's currency stays EUR.
  return Buffer.from(`<?xml version="1.0" encoding="UTF-8"?>
<${type} xmlns="${schemas}${type}-2" xmlns:cac="${schemas}CommonAggregateComponents-2" xmlns:cbc="${schemas}CommonBasicComponents-2">
  <cbc:ID>${fields.number}</cbc:ID>
  <cbc:IssueDate>${fields.issueDate}</cbc:IssueDate>
  <cbc:DocumentCurrencyCode>EUR</cbc:DocumentCurrencyCode>
  <cac:AccountingSupplierParty>${party(fields.supplier, fields.supplierId)}</cac:AccountingSupplierParty>
  <cac:AccountingCustomerParty>${party(fields.buyer, fields.buyerId)}</cac:AccountingCustomerParty>
  <cac:TaxTotal><cbc:TaxAmount currencyID="${fields.vatCurrency}">${fields.vat}</cbc:TaxAmount></cac:TaxTotal>
  <cac:LegalMonetaryTotal>
    <cbc:TaxExclusiveAmount>${fields.net}</cbc:TaxExclusiveAmount>
    <cbc:TaxInclusiveAmount>${fields.total}</cbc:TaxInclusiveAmount>
  </cac:LegalMonetaryTotal>
</${type}>`);
}

/*
 * Checks the invoice while it is open for editing: how a stored record becomes one and is read
 * back, how an offer joins it, and which of the issuer's data follow the settings. The later tests
 * check the texts derived from it, from the total and the paid line to the proof for the buyer.
 * `open` gives a record the shared defaults; tests about changed settings pass their own profile.
 */
import { expect, test } from "vitest";
import {
  invoiceDefaults,
  oibs,
  sampleBusiness,
  sampleInvoice,
  sampleLine,
  sampleOffer,
} from "../../../tests/samples/sampleDocuments";
import type { BusinessProfile } from "../../shell/settingsRecords";
import { currentIssuer } from "../currentIssuer";
import type { FiscalReceipt, InvoiceFields, InvoiceRecord, IssuedEInvoice } from "../salesRecords";
import {
  checkPrintable,
  invoiceTotal,
  isProven,
  issueDetails,
  paidLine,
  receiptCheckUrl,
  receiptProof,
} from "./invoiceTexts";
import { invoiceFields, openInvoice, withOffer } from "./openInvoice";

const open = (record: Partial<InvoiceRecord>) => openInvoice(record, invoiceDefaults);
const inVat = { ...sampleBusiness, inVatSystem: true };
/**
 * It has no `vat`, which `hasVat` takes as a receipt without VAT even if the business is in the
 * system. The day comes first in `issuedAt`, the form that `receiptCheckUrl` requires.
 */
const receipt: FiscalReceipt = {
  environment: "PRODUCTION",
  number: "1/POS1/1",
  issuedAt: "07.03.2025T14:05:09",
  amountCents: 15_431,
  jir: "a-1",
  zki: "b2",
};

// The paid amount is text while the invoice is open, so 10_005 cents must survive the way into the
// field and back.
test("an invoice is read back as it was stored, which a repeated issue depends on", () => {
  const stored = sampleInvoice({
    customerOib: oibs.buyer,
    paymentMethod: "K",
    cardSuffix: "1234",
    paymentStatus: "paid",
    paymentDate: "2025-03-08",
    paidCents: 10_005,
    status: "e-invoice-pending",
    eInvoiceProvider: "eposlovanje",
  });
  expect(invoiceFields(open(stored), [])).toEqual(stored);
});

// Neither an empty invoice nor one with just a project's line counts as having an offer already.
// If the offer's empty OIB didn't win, Ana Horvat's invoice would keep the OIB of the company
// chosen before.
test("the first offer replaces a customer chosen before, its empty values too", () => {
  const chosen = {
    customerName: "Drvo d.o.o.",
    customerOib: oibs.other,
    customerAddress: "Ilica 1",
  };
  for (const lines of [[], [sampleLine({ projectId: "wardrobe" })]]) {
    const { typed } = withOffer(open({ ...chosen, lines }), sampleOffer(), [], sampleBusiness);
    expect(typed).toMatchObject({
      customerName: "Ana Horvat",
      customerOib: "",
      customerAddress: "",
    });
  }
});

// The offer's old account and address give way because its OIB is that of the settings' profile,
// which is then taken whole, with its VAT status and rate.
test("an offer's issuer comes with today's profile; another issuer's offer can't follow", () => {
  const offer = sampleOffer({ business: { ...sampleBusiness, iban: "HR0", address: "Stara 1" } });
  const invoice = withOffer(open({}), offer, [], { ...inVat, defaultVatRate: 13 });
  expect(invoiceFields(invoice, [])).toMatchObject({
    business: { ...inVat, defaultVatRate: 13 },
    iban: inVat.iban,
    name: "P-2025-0703/0",
    offerIds: ["offer"],
  });
  // The invoice already belongs to the first offer's issuer, so an offer with another OIB must
  // throw instead of mixing two issuers on one paper.
  const foreign = sampleOffer({ business: { oib: oibs.other } });
  expect(() => withOffer(invoice, foreign, [], inVat)).toThrow("različitih izdavatelja");
});

// A missing or mistyped OIB doesn't by itself make another issuer. A wrong OIB together with a
// different name does keep its own data, as a later table shows.
test.each<[string, BusinessProfile]>([
  ["from before the settings were filled in", {}],
  ["with an OIB that was mistyped in the settings", { ...sampleBusiness, oib: "12345678901" }],
])("an offer %s is invoiced with today's business", (_name, business) => {
  const invoice = withOffer(open({ business: inVat }), sampleOffer({ business }), [], inVat);
  expect(invoiceFields(invoice, [])).toMatchObject({ business: inVat, issuerOib: oibs.issuer });
  const draft = openInvoice({ business, issuerOib: business.oib }, invoiceDefaults);
  expect(draft).toMatchObject({ business: sampleBusiness, typed: { issuerOib: oibs.issuer } });
  // `toBe` demands the settings' profile itself, not a merged copy.
  expect(currentIssuer(business, inVat)).toBe(inVat);
});

/**
 * The key is absent rather than false, because false is a chosen status of its own.
 */
const { inVatSystem: _, ...withoutStatus } = sampleBusiness;

// A status once chosen stays on a draft, even when it is false and the settings now say true. An
// unsent invoice follows the settings only on its own issue date, so a date one day earlier turns
// the result. A pending invoice keeps even a missing status.
test.each<[string, boolean, Partial<InvoiceRecord>]>([
  ["a draft without one", true, { business: withoutStatus }],
  ["a draft", false, {}],
  ["today's unsent invoice", true, { status: "pending", isUnsent: true }],
  ["an earlier one", false, { status: "pending", isUnsent: true, issueDate: "2025-03-06" }],
  ["a pending invoice", false, { status: "pending", business: withoutStatus }],
])("%s takes the VAT status that was chosen since: %s", (_name, takesIt, change) => {
  const record = { ...sampleInvoice(), ...change };
  const { business } = openInvoice(record, { ...invoiceDefaults, business: inVat });
  expect(business.inVatSystem === true).toBe(takesIt);
});

// `isUnsent` outweighs the pending status: such an invoice can still be corrected, while one that
// is only pending must be repeated with the data it had.
test.each<[string, boolean, Partial<InvoiceFields>]>([
  ["a draft", true, {}],
  ["another issuer's draft", false, { business: { ...sampleBusiness, oib: oibs.other } }],
  ["one whose OIB is mistyped", false, { business: { ...sampleBusiness, name: "A", oib: "1" } }],
  // The old account may be what the portal refused.
  ["an unsent invoice", true, { isUnsent: true, status: "e-invoice-pending" }],
  ["a pending invoice", false, { status: "e-invoice-pending" }],
])("%s takes today's account and address: %s", (_name, takesThem, change) => {
  const today = { iban: "HR99", address: "Nova 7" };
  const settings = { ...sampleBusiness, ...today };
  const invoice = openInvoice(sampleInvoice(change), { ...invoiceDefaults, business: settings });
  const { iban, business } = invoiceFields(invoice, []);
  const { address } = business;
  // The account is read from the invoice and the address from its business, and both must come
  // from the same source: both new or both old.
  expect({ iban, address }).toEqual(
    takesThem ? today : { iban: sampleBusiness.iban, address: sampleBusiness.address },
  );
});

/**
 * These amounts are deliberately far from what the sample's lines give, so the printed total
 * reveals its source.
 */
const hostVat = { netCents: 200, vatCents: 50, totalCents: 250 };

// The lines sum to 100,00, and VAT at 25 % makes 125,00. Stored amounts replace that calculation
// with 2,50. For the receipt without VAT the plain sum is printed, although the business is in the
// system.
test.each<[string, Partial<InvoiceRecord>, string]>([
  ["a draft", {}, "125,00"],
  ["a pending e-invoice", { status: "e-invoice-pending" }, "125,00"],
  ["an issued e-invoice", { eInvoice: {} as IssuedEInvoice, ...hostVat }, "2,50"],
  ["a receipt with VAT", { fiscalization: { ...receipt, vat: { ...hostVat, rate: 25 } } }, "2,50"],
  ["a receipt without VAT", { fiscalization: receipt }, "100,00"],
])("in the VAT system, the total of %s", (_state, change, total) => {
  const invoice = open({ ...sampleInvoice({ business: inVat }), ...change });
  expect(invoiceTotal(invoice).total).toBe(`Ukupno: ${total}\u00a0€`);
});

// `Number` would read "1e3" as 1000, so the refusal has to come from checking the text.
test("a price that issuing would refuse gives no total", () => {
  for (const unitPrice of ["-5", "1e3"]) {
    expect(() => invoiceTotal(open({ lines: [sampleLine({ unitPrice })] }))).toThrow("decimale");
  }
});

// The total is 125_050 cents. "1250.5" reaches it exactly and counts as paid in full, while
// "1.250,49" is one cent short. The dot is a decimal sign in the first and separates thousands in
// the second. An empty amount counts as full payment and prints no sum.
test.each([
  ["1250.5", "PLAĆENO · 07.03.2025. · 1.250,50\u00a0€"],
  ["1.250,49", "Uplaćeno · 07.03.2025. · 1.250,49\u00a0€"],
  ["", "PLAĆENO · 07.03.2025."],
])("of 1.250,50 €, the paid amount %j is written as %j", (paidAmount, line) => {
  const lines = [sampleLine({ unitPrice: "1250,50" })];
  const invoice = open(sampleInvoice({ lines, paymentStatus: "paid", paymentDate: "2025-03-07" }));
  invoice.typed.paidAmount = paidAmount;
  expect(paidLine(invoice)).toBe(line);
});

// The address turns the day-first moment into 20250307_1405, without seconds, and gives the amount
// in cents.
test("a receipt has its check address, and the note on VAT only without VAT", () => {
  expect(receiptCheckUrl("/rn", receipt)).toBe("/rn?jir=a-1&datv=20250307_1405&izn=15431");
  const detailsOf = (record: Partial<InvoiceRecord>) => issueDetails(open(record)).join();
  expect(detailsOf({ fiscalization: receipt })).toMatch("07.03.2025 14:05:09");
  expect(detailsOf({ fiscalization: receipt })).toMatch("članka 90.");
  expect(detailsOf({ eInvoice: {} as IssuedEInvoice })).toMatch("članka 90.");
  // The receipt's `vat` alone removes the note; the business on this invoice is still outside the
  // VAT system.
  const taxed = { ...receipt, vat: { ...hostVat, rate: 25 } };
  expect(detailsOf({ fiscalization: taxed })).not.toMatch("članka 90.");
});

// Without a ZKI there is no proof, so printing is refused. With one, the address carries `zki` in
// place of `jir`, and its amount, 10000, is the sum of the lines because no receipt exists yet.
test("a receipt that waits for its answer is printed with its ZKI, which an earlier version lacks", () => {
  const { issuedAt, zki } = receipt;
  const reservation = { number: "1/POS1/1", issuedAt, premise: "POS1", device: "1" };
  const pending = { ...sampleInvoice(), status: "pending" } as const;
  const earlier = open({ ...pending, fiscalReservation: reservation });
  expect(() => checkPrintable(earlier)).toThrow("čeka potvrdu fiskalizacije");

  const invoice = open({ ...pending, fiscalReservation: { ...reservation, zki } });
  checkPrintable(invoice);
  expect(receiptCheckUrl("/rn", receiptProof(invoice)!)).toBe(
    "/rn?zki=b2&datv=20250307_1405&izn=10000",
  );
  // Comparing the whole list also shows that no JIR line appears. The operator comes from the
  // typed issuer OIB until a receipt names one.
  expect(issueDetails(invoice)).toEqual([
    "Datum i vrijeme: 07.03.2025 14:05:09",
    `Operater: ${oibs.issuer}`,
    "Plaćanje: Transakcijski račun",
    "PDV nije obračunan temeljem članka 90. stavka 1. Zakona o PDV-u.",
    "ZKI: b2",
  ]);
});

// The DEMO receipt has a JIR and a ZKI too, but `receiptProof` doesn't look at
// `demoFiscalization`. For an e-invoice its mere presence is enough, hence the empty object.
test.each<[string, boolean, Partial<InvoiceRecord>]>([
  ["a draft", false, {}],
  ["a DEMO", false, { demoFiscalization: receipt }],
  ["a pending e-invoice", false, { status: "e-invoice-pending" }],
  ["an issued e-invoice", true, { eInvoice: {} as IssuedEInvoice }],
  ["a receipt", true, { fiscalization: receipt }],
])("%s can be taken for an invoice: %s", (_name, proven, change) => {
  expect(isProven(open({ ...sampleInvoice(), ...change }))).toBe(proven);
});

/*
 * Tests the rules an invoice must pass before it is issued: OIB, prices, VAT, registers and dates,
 * each called directly with plain values. The last tests send whole sample invoices through
 * prepareMicroInvoice, which applies such rules together and builds the e-invoice draft. Refusals
 * are matched by a fragment of the Croatian message, so rewording a message can break a test
 * although the rule still holds.
 */
import { expect, test } from "vitest";
import { oibs, sampleInvoice, sampleLine } from "../../../tests/samples/sampleDocuments";
import type { FiscalReceipt, InvoiceFields, IssuedEInvoice } from "../salesRecords";
import { businessFiscalRegisters, validateFiscalRegisters } from "./fiscalRegisters";
import { checkInvoiceDates, checkTypedDueDate } from "./invoiceDates";
import { calculateInvoiceVat, invoiceMoney } from "./invoiceMoney";
import { prepareMicroInvoice } from "./prepareMicroInvoice";
import { validOib } from "./validOib";

test("an OIB has eleven digits, the last of which checks the others", () => {
  expect(Object.values(oibs).every(validOib)).toBe(true);
  // The last text is a valid OIB with a blank before it: the check doesn't trim, so callers have
  // to.
  expect(["12345678901", "1234567890", " 12345678903", undefined].some(validOib)).toBe(false);
});

// The fifth price is exactly the upper limit, which is still accepted. In the last two, points
// group thousands and the comma starts the cents.
test.each([
  ["12,5", 1250],
  [" 7 ", 700],
  ["0", 0],
  ["1.15", 115],
  ["10000000000", 1e12],
  ["4.250,00", 425_000],
  ["1.004.250,5", 100_425_050],
])("the price %j is %i cents", (text, cents) => {
  expect(invoiceMoney(text)).toBe(cents);
});

test("a price with a sign, an exponent, unclear groups or a third decimal is refused", () => {
  // "4.250" is refused because it could mean 4250 or a price with three decimals.
  for (const text of [
    "4.250",
    "12,345",
    "42.50,00",
    "1.2.3",
    "1,2,3",
    "-5",
    "1e3",
    "1 000",
    "",
    undefined,
  ]) {
    expect(() => invoiceMoney(text), text).toThrow("najviše dvije decimale");
  }
  // One cent above the limit gives the range message, not the one about decimals.
  expect(() => invoiceMoney("10000000000.01")).toThrow("izvan dopuštenog raspona");
});

// Half a cent rounds up: 2 cents at 25 per cent give (50 + 50) / 100 = 1, while 9 cents at 5 per
// cent give 95 / 100, cut to 0. An undefined rate counts as 25.
test.each([
  [["0,01"], undefined, 0],
  [["0,02"], 25, 1],
  [["100,00", "23,45"], 25, 3086],
  [["0,01", "0,01", "0,01"], 25, 1], // on the sum: line by line it would be 0
  [["0,09"], 5, 0],
  [["0,10"], 5, 1],
  [["0,04"], 13, 1],
])("VAT on %j at %s per cent is %i cents", (prices, defaultVatRate, vatCents) => {
  const lines = prices.map((unitPrice) => ({ unitPrice }));
  const vat = calculateInvoiceVat(lines, { defaultVatRate });
  expect(vat).toMatchObject({ vatCents, totalCents: vat.netCents + vatCents });
});

test("VAT needs a legal rate and a sum within range", () => {
  expect(() => calculateInvoiceVat([], { defaultVatRate: 10 })).toThrow("stopu PDV-a");
  // Each price is within the limit by itself; only their sum exceeds it, by one cent.
  const lines = [{ unitPrice: "10000000000" }, { unitPrice: "0,01" }];
  expect(() => calculateInvoiceVat(lines)).toThrow("ukupni iznos");
});

const register = { name: "Radionica", premise: "POS1", device: "1" };

// Each change is laid over a copy of the first register, so the empty one is an exact duplicate.
// Premise marks that differ only in case count as different, and the carried year and number are
// valid only together.
test.each([
  [{ premise: "pos1" }, null],
  [{ device: "2", carryYear: "2025", lastIssuedNumber: "41" }, null],
  [{}, "već su upisani"],
  [{ device: "01" }, "broj naplatnog uređaja"],
  [{ premise: "POS 2" }, "službenu oznaku prostora"],
  [{ device: "2", carryYear: "2025" }, "nastavak numeracije"],
  [{ device: "2", lastIssuedNumber: "41" }, "nastavak numeracije"],
])("a second register with %j is refused with: %s", (change, refusal) => {
  const validate = () => validateFiscalRegisters([register, { ...register, ...change }]);
  if (refusal) expect(validate).toThrow(refusal);
  else expect(validate()).toHaveLength(2);
});

// An empty list is still a list, so the old premise is ignored then. A premise without a device
// gets device "1".
test("only a profile without a list gets a register from its premise", () => {
  const derived = [{ name: "P2", premise: "P2", device: "1" }];
  expect(businessFiscalRegisters({ fiscalPremise: "P2" })).toEqual(derived);
  expect(businessFiscalRegisters({ fiscalPremise: "P2", fiscalRegisters: [] })).toEqual([]);
  expect(businessFiscalRegisters({ name: "Stolarija" })).toEqual([]);
});

// A payment may lie at most one year after the year of issue, hence 2027 here, while the other
// dates may go up to 2099.
test.each<[Partial<InvoiceFields> & { dueDate?: string }, string | null]>([
  [{ issueDate: "2026-12-31", serviceDate: "2000-01-01", paymentDate: "2027-12-31" }, null],
  [{ issueDate: "0026-12-12" }, "Upiši datum izdavanja iz razdoblja od 2000. do 2099. godine."],
  [{ dueDate: "2100-01-01" }, "datum dospijeća"],
  [{ dueDate: "2026-12-30" }, "prije datuma izdavanja"],
  [{ dueDate: "2026-12-30", paymentStatus: "paid" }, null],
  [{ serviceDate: "1999-12-31" }, "datum usluge"],
  [{ serviceDate: "2026-02-30" }, "datum usluge"],
  [{ paymentDate: "0026-12-12" }, "datum uplate"],
  [{ paymentDate: "2028-01-01" }, "Upiši datum uplate iz razdoblja od 2000. do 2027. godine."],
])("the dates %j of an invoice of 2026 are refused with: %s", (change, refusal) => {
  const dates = { issueDate: "2026-12-31", ...change };
  // The order matters for the messages: 2026-12-30 passes the first check, which looks only at the
  // range of years, and is refused by the second for preceding the day of issue. A paid invoice
  // skips that second check.
  const check = () => {
    checkInvoiceDates(dates);
    checkTypedDueDate(dates.dueDate ?? dates.issueDate, dates);
  };
  if (refusal) expect(check).toThrow(refusal);
  else check();
});

/**
 * The blanks around the buyer's OIB must be gone from the draft, or its validation would fail.
 */
const prepare = (change: Partial<InvoiceFields>) =>
  prepareMicroInvoice(sampleInvoice({ customerOib: ` ${oibs.buyer} `, ...change }));

test("an e-invoice draft is normalised, its members in the order of the fingerprint", () => {
  const delivery = { kind: "delivery", lineId: "d", offerId: "o", name: " Dostava " } as const;
  const lines = [sampleLine({ kpd: "310020" }), { ...delivery, unitPrice: "7,5", kpd: "49.4119" }];
  // Comparing the serialised text, not the object, makes the order of members part of the test.
  // The total is 10000 + 750 cents.
  expect(JSON.stringify(prepare({ iban: "hr12 1001 0051 8630 0016 0", lines }))).toBe(
    '{"version":1,"issuerOib":"12345678903","customerOib":"98765432106","number":"R-2025-0001",' +
      '"issueDate":"2025-03-07","processCode":"P1","documentCode":"380","currency":"EUR",' +
      '"iban":"HR1210010051863000160","lines":[{"kind":"project","projectId":"kitchen","offerId":"",' +
      '"name":"Kuhinja","quantity":1,"unit":"kom","unitPriceCents":10000,"kpd":"31.00.20"},' +
      '{"kind":"delivery","lineId":"d","offerId":"o","name":"Dostava","quantity":1,"unit":"kom",' +
      '"unitPriceCents":750,"kpd":"49.41.19"}],"totalCents":10750}',
  );
});

// The first row has both an e-invoice and a fiscal receipt, which fixes which refusal wins. The
// IBAN has the right form but wrong check digits, and the repeated project is refused although its
// offer differs, since a project's key leaves the offer out.
test.each<[string, Partial<InvoiceFields>]>([
  ["već je izdan", { eInvoice: {} as IssuedEInvoice, fiscalization: {} as FiscalReceipt }],
  ["već je fiskaliziran", { fiscalization: {} as FiscalReceipt }],
  ["DEMO dokument", { demoFiscalization: {} as FiscalReceipt }],
  ["ispravan OIB", { customerOib: "12345678901" }],
  ["tri dijela", { number: "1/1" }],
  ["tri dijela", { number: "1//1/1" }],
  ["datum izdavanja", { issueDate: "2025-02-30" }],
  ["Provjeri IBAN", { iban: "HR1310010051863000160" }],
  ["Odaberi proces", { processCode: "P4" }],
  ["od 1 do 100", { lines: Array(101).fill(sampleLine()) }],
  ["Ista stavka", { lines: [sampleLine(), sampleLine({ offerId: "another" })] }],
  ["nema oznaku", { lines: [sampleLine({ kind: "delivery" })] }],
  ["naziv svake stavke", { lines: [sampleLine({ name: " " })] }],
  [
    "Skrati opis stavke 2 na najviše 500 znakova.",
    { lines: [sampleLine(), sampleLine({ projectId: "b", name: "a".repeat(501) })] },
  ],
  ["KPD oznaku", { lines: [sampleLine({ kpd: "01 11 11" })] }],
])("an e-invoice is refused: %s", (refusal, change) => {
  expect(() => prepare(change)).toThrow(refusal);
});

/*
 * Checks how issued invoices and stored rows become the receipts of one year, how stored books are
 * validated, and how a year's receipts lead to the lump-sum tax. The builders keep each case down
 * to the fields it is about: invoices start from a shared sample, and tax cases from one base year
 * whose tax is exactly paid. Amounts are whole cents, so 100_000 is 1,000 €.
 */
import { expect, test } from "vitest";
import { oibs, sampleInvoice } from "../../../tests/samples/sampleDocuments";
import type { FiscalReceipt, InvoiceRecord } from "../salesRecords";
import { type Receipt, readBooks, type WorkPeriod } from "./accountingRecords";
import { lumpSumTax } from "./lumpSumTax";
import { misdatedReceipts, receiptSums, receiptsOf, receiptsOfYear } from "./receipts";

/**
 * The change is spread last and so overrides the defaults; an undefined fiscalization makes the
 * invoice a draft.
 */
const issued = (id: string, change: Partial<InvoiceRecord> = {}): InvoiceRecord => ({
  ...sampleInvoice(),
  id,
  number: id,
  issueDate: "2025-12-20",
  fiscalization: { amountCents: 100_000 } as FiscalReceipt,
  ...change,
});
/**
 * The default equals the fiscalised amount above, so nothing stays owed; a smaller one leaves a
 * second row without a day.
 */
const paid = (paymentDate: string, paidCents = 100_000) =>
  ({ paymentStatus: "paid", paymentDate, paidCents }) as const;
const briefly = (receipts: Receipt[]) =>
  receipts.map(({ document, date, amountCents }) => [document, date, amountCents]);

test("issued invoices count in the year of their payment; drafts and other issuers never", () => {
  const receipts = receiptsOf(
    oibs.issuer,
    [],
    [
      issued("10/P/1", { ...paid("2026-01-05"), paymentMethod: "G" }),
      issued("9/P/1", paid("2026-01-05", 40_000)),
      issued("8/P/1", paid("2025-12-31")),
      issued("draft", { ...paid("2026-01-05"), fiscalization: undefined }),
      issued("other", { ...paid("2026-01-05"), issuerOib: oibs.other }),
    ],
  );
  // Both payments fall on one day, so the document number decides. It is compared as a number: 9
  // comes before 10, though not as text.
  const ofYear = receiptsOfYear(receipts, 2026);
  expect(briefly(ofYear)).toEqual([
    ["9/P/1", "2026-01-05", 40_000],
    ["10/P/1", "2026-01-05", 100_000],
  ]);
  expect(receiptSums(ofYear)).toEqual({
    cashCents: 100_000,
    cashlessCents: 40_000,
    totalCents: 140_000,
  });
  expect(briefly(receipts.filter(({ date }) => !date))).toEqual([["9/P/1", "", 60_000]]);
});

test.each([
  [oibs.issuer, 1],
  [oibs.other, 0],
  ["12345678901", 1], // mistyped in the settings, and corrected since
])("of a receipt that was added under the OIB %s, the book has %i", (oib, count) => {
  const receipt = { id: "a", oib, date: "2026-01-05", document: "1", description: "" };
  const stored = [{ ...receipt, isCash: true, amountCents: 100 }];
  expect(receiptsOf(oibs.issuer, stored, [])).toHaveLength(count);
});

// Seen from 2026-12-26, the last day of the next year still passes and the day after it does not.
// An empty day is not misdated.
test("a payment in a year that no book will have is named", () => {
  const days = ["", "2026-12-31", "2027-12-31", "0026-12-12", "2028-01-01"];
  const invoices = days.map((day) => issued(`of ${day}`, paid(day)));
  const misdated = misdatedReceipts(receiptsOf(oibs.issuer, [], invoices), "2026-12-26");
  expect(misdated.map(({ document }) => document)).toEqual(["of 0026-12-12", "of 2028-01-01"]);
});

test("an invoice is never counted twice, and its rest waits until it is paid or removed", () => {
  const receipts = (...stored: Receipt[]) =>
    receiptsOf(oibs.issuer, stored, [issued("1", paid("2026-01-05", 40_000))]);
  // The marked payment takes the invoice's id, here 1. The rest gets 1/1, numbered by the one row
  // known by then.
  const [marked, rest] = receipts();
  const corrected = { ...marked, date: "2026-01-07" };
  const instalment = { ...rest, date: "2026-02-01", amountCents: 50_000 };
  // The corrected row keeps the invoice's id, so the payment is not derived again. The stored rows
  // cover 90,000 cents, and the remaining 10,000 get the id 1/2.
  const all = receipts(corrected, instalment);
  expect(briefly(all)).toEqual([
    ["1", "2026-01-07", 40_000],
    ["1", "2026-02-01", 50_000],
    ["1", "", 10_000],
  ]);
  expect(new Set(all.map(({ id }) => id)).size).toBe(3);
  // The removed row still counts towards the 100,000 cents, so no new rest is derived before it is
  // filtered out.
  expect(receipts(corrected, instalment, { ...all[2], isRemoved: true })).toEqual(all.slice(0, 2));
});

test("books with a damaged receipt are refused", () => {
  const [receipt] = receiptsOf(oibs.issuer, [], [issued("1")]);
  const read = (change: object) => () =>
    readBooks({
      version: 1,
      receipts: [{ ...receipt, ...change }],
      profiles: {},
      prepared: {},
      offered: {},
    });
  expect(read({})).not.toThrow();
  expect(read({ amountCents: "1000" })).toThrow("neispravan zapis");
});

const period = (from: string, to: string): WorkPeriod => ({
  from: `2026-${from}`,
  to: `2026-${to}`,
});
/**
 * Receipts sit exactly on the first limit of 11,300 €: the income is 1,695 €, and 12 % of it is
 * the 203.40 € already paid. The empty second period is dropped.
 */
const base = {
  year: 2026,
  receiptsCents: 1_130_000,
  periods: [period("01-01", "12-31"), { from: "", to: "" }],
  taxPaidCents: 20_340,
  isInAssistedArea: false,
};

/**
 * The remaining fields serve as both tax year and trade, for they hold the periods, the tax paid
 * and the assisted-area flag.
 */
function taxWith(change: Partial<typeof base>) {
  const { year, receiptsCents, ...more } = { ...base, ...change };
  return lumpSumTax(year, receiptsCents, more, more);
}

// Months, then income, tax, reduction, tax due and balance in cents.
for (const [change, expected] of [
  [{}, [12, 169_500, 20_340, 0, 20_340, 0]],
  [{ receiptsCents: 1_130_001 }, [12, 229_500, 27_540, 0, 27_540, 7_200]],
  [{ receiptsCents: 6_000_000 }, [12, 900_000, 108_000, 0, 108_000, 87_660]],
  [{ isInAssistedArea: true }, [12, 169_500, 20_340, 15_255, 5_085, -15_255]],
  // April to October: 11,300 € in 7 months is 19,371 € a year.
  [{ periods: [period("03-15", "10-10")] }, [7, 174_125, 20_895, 0, 20_895, 555]],
  // January, February and December: 45,200 € a year.
  [
    { periods: [period("12-20", "12-31"), period("01-01", "02-03")] },
    [3, 187_500, 22_500, 0, 22_500, 2_160],
  ],
] satisfies [Partial<typeof base>, number[]][]) {
  test(`lump-sum tax for ${JSON.stringify(change)}`, () => {
    const { months, amounts } = taxWith(change);
    // Object.values follows the order in which lumpSumTax writes the amounts, so reordering that
    // literal breaks these rows.
    expect([months, ...Object.values(amounts!)]).toEqual(expected);
  });
}

test.each([
  [{ year: 2027 }, "2027. godinu nisu poznati"],
  [{ receiptsCents: 6_000_001 }, "prelaze najviši razred"],
])("no bracket is guessed for %o", (change, reason) => {
  const { amounts, remark } = taxWith(change);
  expect([amounts, remark]).toEqual([undefined, expect.stringContaining(reason)]);
});

// Both days of a period count, so two periods that share 1 June overlap.
test.each([
  [[], "prvi pa zadnji dan"],
  [[{ from: "2026-05-01", to: "" }], "prvi pa zadnji dan"],
  [[period("01-01", "06-01"), period("06-01", "12-31")], "preklapati"],
])("the periods %j are refused", (periods, message) => {
  expect(() => taxWith({ periods })).toThrow(message);
});

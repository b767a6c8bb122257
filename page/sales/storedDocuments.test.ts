/*
 * Tests how offers and invoices are numbered, merged and saved. Each merge gives the page's copy
 * and the host's copy a telling name, so the names left in the result show which copy won and
 * whether the other was appended. The saves pass in the id and time of a first save, which shows
 * whether a stored document was found or a new one begun. Refusals are matched by a part of their
 * message.
 */
import { expect, test } from "vitest";
import { oibs, sampleInvoice, sampleOffer } from "../../tests/samples/sampleDocuments";
import type { FiscalReceipt, InvoiceRecord, OfferFields } from "./salesRecords";
import {
  invoiceToSave,
  mergeInvoices,
  mergeOffers,
  nextInvoiceNumber,
  offerToSave,
} from "./storedDocuments";

// The count only sets where the search starts. With 0003 and 0004 stored it begins at 3, finds
// both taken and ends at 5. Numbers of another form or year still count, and padding to four
// digits doesn't cut the 10000th.
for (const [numbers, next] of [
  [[], "R-2025-0001"],
  [["R-2024-0001"], "R-2025-0002"],
  [["R-2025-0002"], "R-2025-0003"], // the first one was deleted
  [["R-2025-0003", "R-2025-0004"], "R-2025-0005"],
  [Array(9999).fill("1/POS/1"), "R-2025-10000"],
] as const) {
  test(`after ${numbers.length} invoices comes ${next}`, () => {
    const invoices = numbers.map((number) => ({ number }));
    expect(nextInvoiceNumber(invoices, 2025)).toBe(next);
  });
}

/**
 * Merging and saving only ask whether a receipt is there, so an empty object is enough to mark an
 * invoice as issued.
 */
const fiscalization = {} as FiscalReceipt;
/**
 * Both copies start from this, so a row of the table lists only what differs.
 */
const draft = { id: "a", number: "1/POS1/1", issueDate: "2025-03-07", issuerOib: oibs.issuer };

// The refusal counts because of the stages: a pending copy has stage 2 and an unsent one 1, so the
// backup loses. One refusal adds 2, and 3 beats 2.
test.each<[string, Partial<InvoiceRecord>, Partial<InvoiceRecord>, string[]]>([
  ["its issued self replaces a draft", { number: "R-2025-0001" }, { fiscalization }, ["host"]],
  ["so does its pending self", {}, { status: "pending" }, ["host"]],
  ["a draft's file replaces nothing", {}, {}, ["page"]],
  ["an issued invoice is never replaced", { fiscalization }, { status: "pending" }, ["page"]],
  [
    "a backup's unsent self replaces no sent one",
    { status: "e-invoice-pending" },
    { status: "e-invoice-pending", isUnsent: true },
    ["page"],
  ],
  [
    "one that was refused since replaces it",
    { status: "e-invoice-pending" },
    { status: "e-invoice-pending", isUnsent: true, refusals: 1 },
    ["host"],
  ],
  ["the same number replaces a draft", {}, { id: "b", fiscalization }, ["host"]],
  [
    "but no draft of another invoice",
    { fiscalDraftId: "a" },
    { id: "b", fiscalDraftId: "b", fiscalization },
    ["page", "host"],
  ],
  ["nor an issued invoice", { fiscalization }, { id: "b", fiscalization }, ["page", "host"]],
  ["nor another year's", {}, { id: "b", issueDate: "2026-01-02", fiscalization }, ["page", "host"]],
  ["nor another issuer's", {}, { id: "b", issuerOib: oibs.other }, ["page", "host"]],
])("merging invoices: %s", (_name, local, host, origins) => {
  const merged = mergeInvoices(
    [{ ...draft, ...local, name: "page" }],
    [{ ...draft, ...host, name: "host" }],
  );
  expect(merged.map(({ name }) => name)).toEqual(origins);
});

test("merging offers adds those with a new id and a new number", () => {
  // The first host offer shares its number with the page's, the second its id; either match is
  // enough to leave it out.
  const host = [{ id: "b" }, { number: "P-2" }, { id: "c", number: "P-3" }].map(sampleOffer);
  expect(mergeOffers([sampleOffer()], host).map(({ id }) => id)).toEqual(["offer", "c"]);
});

test("a document keeps the time of its first save, and can't take another's number", () => {
  const [again, another] = ["a", "b"].map((id) => ({ id, createdAt: "now" }));
  const invoice = sampleInvoice();
  const invoices = [{ ...invoice, id: "a", createdAt: "first" }];
  expect(invoiceToSave({ ...invoice, lines: [] }, invoices, again)).toEqual({
    ...invoices[0],
    lines: [],
  });
  expect(() => invoiceToSave(invoice, invoices, another)).toThrow("Broj računa već postoji.");

  const offer = { number: "P-1", lines: invoice.lines, projectIds: ["kitchen"] } as OfferFields;
  const offers = [{ ...offer, id: "a", createdAt: "first" }];
  // The id "b" is on offer in each of these saves, so an "a" in the result proves that the stored
  // offer was recognised.
  const saved = (number: string, editingId?: string) =>
    offerToSave({ ...offer, number }, offers, another, editingId);
  expect(saved("P-1", "a")).toMatchObject({ id: "a", name: "Kuhinja", createdAt: "first" });
  expect(saved("P-2", "a")).toMatchObject({ id: "b", createdAt: "now" }); // "a" was its template
  expect(saved("P/1", "a")).toMatchObject({ id: "a", number: "P/1" }); // corrected
  expect(() => saved("P-1")).toThrow("Broj ponude već postoji.");
});

test.each([
  ["DEMO potvrda", { demoFiscalization: fiscalization }, {}],
  ["Upiši broj računa.", { number: "" }, {}],
  ["u međuvremenu izdan", {}, { fiscalization }],
])("an invoice is not saved: %s", (refusal, typed, stored) => {
  // The stored invoice has the same id, so its number is no duplicate and the last case gets as
  // far as the check for issued invoices.
  const save = () =>
    invoiceToSave(sampleInvoice(typed), [{ ...draft, ...stored }], { id: "a", createdAt: "" });
  expect(save).toThrow(refusal);
});

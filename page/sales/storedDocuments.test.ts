import { expect, test } from "vitest";
import {
  nextInvoiceNumber,
  selectedRecord,
  storeDocument,
  storedRecordOptionsHtml,
} from "./storedDocuments";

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

test("an issued invoice replaces the stored one", () => {
  const invoices = [{ id: "a" }, { id: "b" }];
  storeDocument(invoices, { id: "a", number: "1" } as { id: string });
  storeDocument(invoices, { id: "c" });
  expect(invoices).toEqual([{ id: "a", number: "1" }, { id: "b" }, { id: "c" }]);
});

test("customers are chosen by value, and their names stay text", () => {
  const customers = [
    { id: '"><b', name: "A & <B>" },
    { name: "", number: "7" },
  ];
  expect(storedRecordOptionsHtml(customers, "kupaca")).toBe(
    '<option value="&quot;&gt;&lt;b">A &amp; &lt;B&gt;</option><option value="1">7</option>',
  );
  expect(storedRecordOptionsHtml([], "kupaca")).toContain("Nema spremljenih kupaca");
  expect(selectedRecord(customers, "1")).toBe(customers[1]);
  expect(selectedRecord(customers, "")).toBeNull();
});

/*
 * Checks how a price that the user entered is told from the article's built-in and earlier ones.
 */
import { expect, test, vi } from "vitest";
import { hasUserPrice, isAddedRow } from "./userPrices";

vi.mock("../../../data/earlierPrices.json", () => ({
  default: { "okovi::Blum": { "09320M500": [11.5] } },
}));

// Blum codes are compared in capitals and without points, so "0932.0m500" is the article
// 09320M500.
test.each([
  ["0932.0m500", "12,80", false],
  ["09320M500", "11.50", false], // an earlier version brought it
  ["09320M500", "12.9", true],
  ["09320M500", "", false],
  ["09320M501", "12.80", true],
])("a row %s at %s has the user's price: %s", (Šifra, price, expected) => {
  const row = { Šifra, "Cijena EUR": price };
  expect(hasUserPrice("okovi::Blum", row)).toBe(expected);
  expect(isAddedRow("okovi::Blum", row)).toBe(Šifra === "09320M501");
});

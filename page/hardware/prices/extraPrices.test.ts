/*
 * Checks prices from the built-in rows first, then from a replaced source. That source is module
 * state which no test here restores, so the built-in test must run before the others.
 */
import { expect, test } from "vitest";
import { extraPriceByCode, setExtraPriceRowsSource } from "./extraPrices";

test("without a workshop's table the program's own prices count", () => {
  expect(extraPriceByCode("VT-OGLEDALO")).toBe(60);
  expect(extraPriceByCode("nepoznato")).toBeNull();
});

// A price of 0 is valid and differs from null, which stands for an empty, unreadable or negative
// cell.
for (const [code, cell, price] of [
  ["VT-OGLEDALO", "5,70", 5.7],
  [" vt-ogledalo ", "75", 75], // this row keeps the built-in one out, so it must be found
  ["VT-OGLEDALO", "0", 0],
  ["VT-OGLEDALO", "", null],
  ["VT-OGLEDALO", "abc", null],
  ["VT-OGLEDALO", "-1", null],
] as const) {
  test(`a mirror in row "${code}" at "${cell}" costs ${price}`, () => {
    setExtraPriceRowsSource(() => [{ Šifra: code, "Cijena EUR": cell }]);
    expect(extraPriceByCode("VT-OGLEDALO")).toBe(price);
  });
}

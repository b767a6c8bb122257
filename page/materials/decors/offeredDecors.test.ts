/*
 * Checks which materials count as wood and which sheet a decor is cut from, using the real decor
 * library and supplier tables. The last test adds rows to the supplier tables, so the tests before
 * it look up stock without those additions.
 */
import { expect, test } from "vitest";
import { saveSupplierRows, supplierRows } from "../database/supplierDatabase";
import { isWoodMaterial } from "../isWoodMaterial";
import { detectBoardSupplier, lookupBoardStock } from "../stockSheet";
import { decorLibrary } from "./decorLibrary";

const supplierOf = (corpusMaterial: string) =>
  detectBoardSupplier(
    { id: "1", type: "cabinet", x: 0, z: 0, width: 600, height: 720, depth: 560, corpusMaterial },
    { name: "", selected: null, items: [] },
  );

test("woods are told from plain decors, stones and hardboard", () => {
  const woods = ["H1145 ST10", "R20095 NW", "NETT FRONT · Mocha trešnja", "CONTY · RPF697FS45"];
  const others = ["W960 ST7", "F206 ST9", "NETT FRONT · Mat kashmir", "Bijeli lesonit", "Bordo"];
  // Filtering keeps the order, so one comparison proves that woods pass and others fail. "CONTY ·
  // RPF697FS45" matches neither wood pattern itself and depends on its library record's name or
  // category; "Bordo" stays out because "bor" must end a word.
  expect([...woods, ...others].filter((decor) => isWoodMaterial(`${decor} 18 mm`))).toEqual(woods);
});

test("the back of a carcass without a supplier is Elgrad's white hardboard", () => {
  expect(supplierOf("F204 ST9")).toBeNull();
  const stock = lookupBoardStock("Bijeli lesonit 3 mm", null);
  expect(stock).toEqual(lookupBoardStock("Bijeli lesonit 3 mm", "Elgrad"));
  expect(stock).toMatchObject({ sheetWidth: 2800, unitPrice: expect.any(Number) });
});

test("a Conty decor that comes in one sheet has its row, without a price", () => {
  const row = supplierRows("iverali::Conty").find(({ Dekor }) => Dekor === "200 FS02");
  expect(row?.["Cijena EUR"] ?? "").toBe("");
  expect(lookupBoardStock("200 FS02 18 mm", null)).toMatchObject({
    sheetWidth: 2800,
    sheetHeight: 2070,
  });
});

test("every offered decor has an 18 mm sheet, or names the row that gives it one", () => {
  for (const { code } of decorLibrary) {
    // A function, because the lookup has to run again once the missing row is saved.
    const stockOf = () => lookupBoardStock(`${code} 18 mm`, supplierOf(code));
    const { missingRow } = stockOf();
    if (missingRow) {
      const group = `iverali::${missingRow.supplier}`;
      const sizes = { "Debljina mm": "18", "Dužina mm": "2440", "Širina mm": "1220" };
      // The group's present rows are passed along with the new one.
      saveSupplierRows(group, [
        ...supplierRows(group),
        { Šifra: missingRow.code, ...sizes, Jedinica: "m²" },
      ]);
    }
    expect(stockOf().sheetWidth, code).toBeGreaterThan(0);
  }
});

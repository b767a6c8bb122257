/*
 * Checks how a material text, a supplier and table rows lead to one sheet size, from the catalogue
 * formats up to lookupBoardStock, and how the white back panel and the printed label are chosen.
 * Many cases read the built-in catalogues and tables, so a changed entry there can change an
 * expected number. Other rows are spread from a small base row with a few columns replaced.
 * Conflicting or unknown sizes are expected to give null, not a guess.
 */
import { expect, test } from "vitest";
import { boardMaterialLabel } from "./boardMaterialLabel";
import { supplierRows } from "./database/supplierDatabase";
import type { SupplierRow } from "./database/supplierRow";
import { lookupBoardStock, resolveSheetFormat, resolveWhiteBackPanelStock } from "./stockSheet";
import {
  catalogFormatOfRow,
  fillMissingSheetFormats,
  uniqueCatalogFormat,
  vendorFormatCandidates,
} from "./vendorFormats";
import { isWhiteBackPanelMaterial } from "./whiteBackPanel";

// The key may drop the leading F, use an underscore or be in lower case: 121_fs15 finds the same
// sheet as F121 FS15. A thickness without an entry, such as 19 mm, gives null.
test.each([
  ["F121 FS15", 18, null, [2800, 2070]],
  ["121_fs15", 25, null, [2800, 2070]],
  ["F121 FS15", 19, null, null],
  ["R20027 RU", 18, null, null], // its grades have different sheets
  ["R20027 RU", 18, "P3", [2655, 2100]], // stored with the short side first
  ["R20027 RU", 18, "P2", null],
  ["OE180_100AL", 10, null, null], // two strips of one thickness
] as const)("Conty sells %s of %d mm, grade %s, as %j", (key, thickness, grade, format) => {
  const records = vendorFormatCandidates(key, "Conty", thickness);
  expect(uniqueCatalogFormat(records, thickness, grade)).toEqual(format);
  expect(vendorFormatCandidates(key, "Elgrad", thickness)).toEqual([]);
});

test("the grade in a row's code wins over the one in its name", () => {
  const row = { Šifra: "R20027 RU", Naziv: "Iveral P3", "Debljina mm": "18,0" };
  expect(catalogFormatOfRow(row, "Conty")).toEqual([2655, 2100]);
  // The code now says P2 while the name still says P3. P2 has no single format at 18 mm, so null
  // shows that the code's grade was taken; the name's would give 2655 × 2100.
  const other = { ...row, Šifra: "Moja P2", Dekor: "R20027 RU" };
  expect(catalogFormatOfRow(other, "Conty")).toBeNull();
});

const board = { Šifra: "A", Dekor: "F121 FS15", "Debljina mm": "18", Jedinica: "m²" };

// A given side is completed only if it matches one side of the catalogue sheet, and it keeps its
// column: length 2070 gets width 2800. Rows sold by the piece or with an ABS code get no size.
test.each([
  [{}, ["2800", "2070"]],
  [{ "Dužina mm": "2070" }, ["2070", "2800"]],
  [{ "Dužina mm": "2500" }, ["2500", undefined]],
  [{ "Dužina mm": "?" }, ["?", undefined]],
  [{ Jedinica: "kom" }, [undefined, undefined]],
  [{ Šifra: "ABS F121" }, [undefined, undefined]],
])("missing sheet sizes of a row with %j", (change, sizes) => {
  const [row] = fillMissingSheetFormats([{ ...board, ...change } as SupplierRow], "Conty").rows;
  expect([row["Dužina mm"], row["Širina mm"]]).toEqual(sizes);
});

test("rows of one decor with different sheets give no sheet", () => {
  const rows = [{ ...board, "Dužina mm": "2070", "Širina mm": "2800" }, board];
  const material = "CONTY · F121 FS15 18 mm";
  expect(resolveSheetFormat(material, null, rows)).toMatchObject({ sheetWidth: 2800 });
  const other = { ...board, "Dužina mm": "2500", "Širina mm": "1250" };
  expect(resolveSheetFormat(material, null, [...rows, other])).toBeNull();
  const builtIn = { ...board, Šifra: "Falco LOVE iveral 271 FS02 | 18 mm", Dekor: "271 FS02" };
  // An added row that states its own size outranks the built-in one, so 2500 wins here instead of
  // causing a conflict.
  const own = { ...other, Dekor: "271 FS02" };
  expect(resolveSheetFormat("CONTY · 271 FS02 18 mm", null, [builtIn, own])).toMatchObject({
    sheetWidth: 2500,
  });
});

test("a row that was added for its price alone leaves the sheet as it is", () => {
  const built = {
    Šifra: "Falco LOVE iveral 103 FS01 | 18 mm",
    Dekor: "103 FS01",
    "Debljina mm": "18",
  };
  const rows = [{ ...built, Jedinica: "m²", "Dužina mm": "2800", "Širina mm": "2070" }];
  // "Moja" is matched through the decor column, "103 FS01" directly as a code. Code matches are
  // taken before decor matches, so this second row would hide the built-in sheet if it were kept
  // without a format.
  for (const Šifra of ["Moja", "103 FS01"]) {
    const own = {
      Šifra,
      Dekor: "103 FS01",
      "Debljina mm": "18",
      Jedinica: "m²",
      "Cijena EUR": "9",
    };
    const sheet = resolveSheetFormat("CONTY · 103 FS01 18 mm", null, [...rows, own]);
    expect(sheet, Šifra).toMatchObject({ sheetWidth: 2800 });
  }
});

test.each([
  ["Bijeli lesonit 3 mm", true],
  ["Lesomal 3mm MDF BIJELI (2850x2070) W10250", true],
  ["HDF 3 mm BIJELI obostrani", false],
  ["HDF 4 mm BIJELI 2800 x 2070 mm", false],
  ["HDF bijeli", false],
])("%s is a white back panel: %s", (text, expected) => {
  expect(isWhiteBackPanelMaterial(text)).toBe(expected);
});

test("the user's row changes the white back panel", () => {
  const back = (rows: SupplierRow[]) =>
    resolveWhiteBackPanelStock("Bijeli lesonit 3 mm", "Conty", rows);
  expect(back([])).toMatchObject({ sheetWidth: 2850, unitPrice: 5.4, stockCode: "LE_BIJELI" });
  const own = { Šifra: "le_bijeli", "Debljina mm": "3", "Dužina mm": "2070", "Širina mm": "2800" };
  expect(back([{ ...own, "Cijena EUR": "6" }])).toEqual({
    sheetWidth: 2800,
    sheetHeight: 2070,
    supplier: "Conty",
    unitPrice: 6,
    stockCode: "le_bijeli",
    whiteBack: true,
  });
});

// The supplier's own row names no size, so 2850 is assumed and an added sheet may differ by up to
// 100 mm per side. 2800 is 50 off and sets the price; 1400 × 2070 is read as 2070 × 1400, 780 off,
// and leaves 5.4.
test.each([
  ["2800", "2070", 7.77],
  ["1400", "2070", 5.4],
])("Conty's white back, beside an added sheet of %s × %s", (length, width, price) => {
  const added = {
    Šifra: "HDF3",
    Naziv: "Lesonit bijeli",
    "Debljina mm": "3",
    "Cijena EUR": "7,77",
  };
  const rows = [...supplierRows("iverali::Conty"), { ...added, ...ofSize(length, width) }];
  const stock = resolveWhiteBackPanelStock("Bijeli lesonit 3 mm", "Conty", rows);
  expect(stock).toMatchObject({ unitPrice: price, sheetWidth: 2850 });
});

const ofIverpan = supplierRows("iverali::Iverpan").find(({ Šifra }) => Šifra === "21H0000101");
const back = { ...ofIverpan, "Cijena EUR": "3,95" };
const other = { Šifra: "A", Naziv: "Lesonit bijeli", "Debljina mm": "3", "Cijena EUR": "7,20" };
/**
 * The test above calls this inside its callback, which runs after the whole file is evaluated. The
 * table below calls it at once, so it must stay above that table.
 */
const ofSize = (length: string, width: string) => ({ "Dužina mm": length, "Širina mm": width });
// An added row changes the price only if it may be the same sheet, turned or without a size. In
// the last case both rows qualify, and the one with the supplier's stock code beats the one listed
// first.
test.each([
  ["a smaller sheet", "Iverpan", [back, { ...other, ...ofSize("1400", "2070") }], 3.95],
  ["an equal sheet", "Iverpan", [back, { ...other, ...ofSize("2070", "2800") }], 7.2],
  ["a sheet without a size", "Iverpan", [back, other], 7.2],
  ["a sheet sold by the piece", "Iverpan", [back, { ...other, Jedinica: "kom" }], 3.95],
  // The cost report shows this code, although no built-in row has it.
  ["another sheet", "Elgrad", [other, { Šifra: "HDF bijeli", "Cijena EUR": "3,95" }], 3.95],
])("beside %s, the white back of %s keeps its sheet", (_, supplier, rows, price) => {
  const stock = resolveWhiteBackPanelStock("Bijeli lesonit 3 mm", supplier, rows);
  expect(stock).toMatchObject({ unitPrice: price, sheetWidth: 2800, sheetHeight: 2070 });
});

test.each([
  ["W960 ST7 18 mm", null, [2800, 2070, "Elgrad"]],
  ["U702 PM 18 mm", "Conty", [2800, 2070, "Elgrad"]], // EGGER's boards come from Elgrad
  ["Staklo 4 mm", null, [null, null, "format nije upisan u katalog za ovu debljinu"]],
  ["Bijeli lesonit 3 mm", "Elgrad", [2800, 2070, "Elgrad"]],
  ["103 FS01 18 mm", null, [2800, 2070, "Conty"]],
  ["IVERPAN · 21251101PE 19 mm", null, [2800, 2070, "Iverpan"]],
  ["103 FS01 19 mm", null, [null, null, "format nije upisan ili nije jednoznačan za ovu debljinu"]],
])("%s of %s is cut from %j", (material, supplier, [width, height, seller]) => {
  const stock = lookupBoardStock(material, supplier);
  expect([stock.sheetWidth, stock.sheetHeight, stock.supplier]).toEqual([width, height, seller]);
});

test.each([
  ["W960 ST7 18 mm", "W960 ST7 18mm - Egger"],
  ["Egger W960 ST7", "W960 ST7 18mm - Egger"],
  ["103 FS01 25 mm", "103 FS01 25mm - Falco"],
  ["Bijeli lesonit 3 mm", "Bijeli lesonit 3mm"],
  ["", ""],
])("documents name %j as %j", (material, label) => {
  // A text without a thickness is labelled as 18 mm.
  expect(boardMaterialLabel(material)).toBe(label);
});

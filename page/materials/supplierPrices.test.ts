/*
 * Checks that the text of a board or tape leads to exactly one supplier article with its price, or
 * to none. Small hand-made tables isolate the rules for duplicates, added rows, widths and
 * thicknesses, while other cases run against the built-in table, alone or with added rows behind
 * it. Each supplier's lookup settles ties in its own way, so the same rows can give different
 * prices, as the melamine cases show. The last test reads fixed list prices, which change with
 * those lists.
 */
import { expect, test } from "vitest";
import { supplierRows } from "./database/supplierDatabase";
import type { SupplierRow } from "./database/supplierRow";
import { elgradBoardPrice, elgradTapePrice, elgradWorktopPrice } from "./elgradPrices";
import {
  lookupContyBoardPrice,
  lookupContyEdgeTape,
  lookupElgradArticle,
  lookupIverpanBoardByArea,
  lookupIverpanBoardByLength,
  lookupIverpanEdgeTape,
} from "./supplierPrices";

/**
 * The columns in `more` come last and override the defaults, so an expected price of 10 below
 * belongs to a row that set none.
 */
const row = (Šifra: string, Dekor: string, mm: string, more: SupplierRow = {}): SupplierRow => ({
  Šifra,
  Dekor,
  "Debljina mm": mm,
  Jedinica: "m²",
  "Cijena EUR": "10",
  ...more,
});
const tape = (Šifra: string, mm: string, width: string, price = "1"): SupplierRow =>
  row(Šifra, "103 FS01", mm, { "Širina mm": width, Jedinica: "m", "Cijena EUR": price });

/**
 * An added row beats a built-in one only if it has a price: 271 FS02 costs 21 rather than 20, but
 * M105 FS70 keeps 23 because row G has none. U18148 SD has no decor in its added row and is found
 * by its code.
 */
const conty = [
  row("A", "103 FS01", "18", { "Cijena EUR": "18,40" }),
  row("B", "R20027 RU", "18"),
  row("C", "R20027 RU", "18"), // another grade of the same decor
  row("D", "200 FS02", "18", { "Cijena EUR": "" }),
  row("E", "200 FS08", "18", { "Cijena EUR": "0" }),
  // built-in rows beside the workshop's own
  row("Falco LOVE iveral 271 FS02 | 18 mm", "271 FS02", "18", { "Cijena EUR": "20" }),
  row("F", "271 FS02", "18", { "Cijena EUR": "21" }),
  row("Pfleiderer iveral U18148 SD | 18 mm P2", "U18148 SD", "18", { "Cijena EUR": "" }),
  row("U18148 SD", "", "18", { "Cijena EUR": "22" }),
  row("Falco Mirror gloss MDF M105 FS70 | 18 mm S/S", "M105 FS70", "18", { "Cijena EUR": "23" }),
  row("G", "M105 FS70", "18", { "Cijena EUR": "" }),
  row("I", "F345_FS15", "18", { "Cijena EUR": "34" }),
  // a code that the table has twice: the later row counts, unless it has no price
  row("H", "300 FS01", "18", { "Cijena EUR": "30" }),
  row("h ", "300 FS01", "18", { "Cijena EUR": "31 €", Jedinica: "M2" }),
  row("H", "300 FS01", "18", { "Cijena EUR": "na upit" }),
];

// Undefined means that no single article was found, null that the article has no price. A stated 0
// is a price and must not turn into null. Without "mm" the text is not read as a board.
test.each([
  ["103 FS01 18 mm", 18.4],
  ["conty·103_fs01 18 MM", 18.4],
  ["103 FS01 18", undefined],
  ["103 FS01 19 mm", undefined],
  ["R20027 RU 18 mm", undefined], // two rows fit: no guess
  ["200 FS02 18 mm", null],
  ["200 FS08 18 mm", 0],
  ["271 FS02 18 mm", 21],
  ["U18148 SD 18 mm", 22],
  ["M105 FS70 18 mm", 23],
  ["300 FS01 18 mm", 31],
  ["CONTY · F345_FS15 18 mm", 34],
])("Conty board %s costs %s", (material, price) => {
  expect(lookupContyBoardPrice(material, conty)?.unitPrice).toBe(price);
});

/**
 * The row without a width can't be matched to a board, so it is passed over and does not make the
 * 1 mm tape ambiguous.
 */
const tapes = [
  tape("ABS 0,8", "0.8", "23", "0.6"),
  tape("ABS 1 23", "1", "23", "0.7"),
  tape("ABS 1 28", "1", "28", "0.9"),
  tape("ABS 1 22–23", "1", ""),
  tape("ABS 2 42", "2", "42", "1.8"),
  tape("ABS 2 44", "2", "44", "1.9"),
];

// The board's thickness sets the widths allowed: 23 up to 18 mm, 28 up to 25 mm, and 42 to 44 up
// to 38 mm, where the narrowest wins. At 40 mm none is left. A decor in the tape's text replaces
// the board's. Melamine falls back to the nearest thickness: 0.8 is 0.4 away from 0.4, while 1 is
// 0.6 away.
test.each([
  ["103 FS01 18 mm", "ABS 1", { supplierCode: "ABS 1 23", width: 23, unitPrice: 0.7 }],
  ["103 FS01 19 mm", "ABS 1", { supplierCode: "ABS 1 28" }],
  ["103 FS01 38 mm", "ABS 2", { supplierCode: "ABS 2 42" }],
  ["103 FS01 40 mm", "ABS 2", null],
  ["W960 ST7 18 mm", "ABS 1 103 FS01", { supplierCode: "ABS 1 23" }],
  [
    "103 FS01 18 mm",
    "MEL 0,4",
    { supplierCode: "ABS 0,8", thickness: 0.4, sourceThickness: 0.8, estimated: true },
  ],
])("Conty tape for %s, %s", (material, text, match) => {
  const found = lookupContyEdgeTape(material, text, tapes);
  if (match) expect(found).toMatchObject(match);
  else expect(found).toBeNull();
});

test("a new price for one grade of a decor is not one for the others", () => {
  const grade = (name: string) => `Pfleiderer iveral R20027 RU | 18 mm ${name}`;
  const grades = [row(grade("P2"), "R20027 RU", "18"), row(grade("P3"), "R20027 RU", "18")];
  // Both rows cost 10, yet nothing is returned: lookupContyBoardPrice needs a single row, and
  // equal prices don't settle it.
  expect(lookupContyBoardPrice("R20027 RU 18 mm", grades)).toBeNull();
});

test("a Conty tape that exists twice is not guessed", () => {
  const twice = [...tapes, tape("ABS 1 other", "1", "23")];
  expect(lookupContyEdgeTape("103 FS01 18 mm", "ABS 1", twice)).toBeNull();
});

test("Iverpan boards are found by decor and thickness, by article code, and in the user's rows", () => {
  const rows = supplierRows("iverali::Iverpan");
  const found = lookupIverpanBoardByArea("IVERPAN · 21251101PE 19 mm", rows);
  expect(found).toMatchObject({ unitPrice: 16.75, unit: "m²", formatMm: [2800, 2070] });
  // The corpus states this thickness with single precision.
  const mdf = lookupIverpanBoardByArea("IVERPAN · 23501570OM 19.2000007629395 mm", rows);
  expect(mdf?.unitPrice).toBe(97.51);
  // Another thickness or another supplier's prefix gives no match, even though the article code
  // exists.
  expect(lookupIverpanBoardByArea("21251101PE 18 mm", rows)).toBeNull();
  expect(lookupIverpanBoardByArea("CONTY · 21251101PE 19 mm", rows)).toBeNull();

  const worktop = row("Moja 1", "X", "38", {
    Jedinica: "m",
    "Dužina mm": "4100",
    "Širina mm": "600",
  });
  // The built-in catalogue doesn't list this code, so `wholeSheet` falls back to false.
  expect(lookupIverpanBoardByLength("moja 1 38 mm", [worktop])).toMatchObject({
    unit: "m",
    formatMm: [4100, 600],
    wholeSheet: false,
  });
  expect(lookupIverpanBoardByArea("moja 1 38 mm", [worktop])).toBeNull();
});

/** An article's rows, and those that the workshop added. */
const iverpan = (...added: SupplierRow[]) => [...supplierRows("iverali::Iverpan"), ...added];

test("a board that the workshop added counts before Iverpan's, on Iverpan's sheet", () => {
  const own = row("Moja", "21251101pe", "19", { "Dužina mm": "2070", "Širina mm": "2800" });
  const found = (rows: SupplierRow[]) =>
    lookupIverpanBoardByArea("IVERPAN · 21251101PE 19 mm", iverpan(...rows));
  // The added row names a sheet of 3050 × 1300, which can't be the article's 2800 × 2070, so its
  // price is left aside. Without a length, as in the next case, it may be the same sheet and its
  // 10 counts.
  expect(found([{ ...own, "Dužina mm": "3050", "Širina mm": "1300" }])).toMatchObject({
    supplierCode: "21251101PE",
    unitPrice: 16.75,
    formatMm: [2800, 2070],
  });
  expect(found([{ ...own, "Dužina mm": "" }])).toMatchObject({ unitPrice: 10 });
  expect(found([own])).toMatchObject({
    supplierCode: "Moja",
    unitPrice: 10,
    formatMm: [2800, 2070],
  });
  expect(found([{ ...own, "Cijena EUR": "" }])).toMatchObject({ unitPrice: 16.75 });
  expect(found([{ ...own, "Debljina mm": "18" }])).toMatchObject({ unitPrice: 16.75 });
  // two sheet sizes at one price, then at two
  expect(found([own, { ...own, Šifra: "Veća" }])).toMatchObject({ unitPrice: 10 });
  // Prices of 10 and 11 leave the price open. The match then has a null price and does not fall
  // back to the built-in 16.75.
  expect(found([own, { ...own, Šifra: "Veća", "Cijena EUR": "11" }])).toMatchObject({
    unitPrice: null,
  });
});

// The board is 19.2 mm thick, so widths 22 and 23 suit and "22/23" yields 22. A code such as 40012
// names no tape family and is accepted as either. Laser tapes and other decors are refused, and
// melamine takes the 1 mm tape's price as an estimate.
test.each([
  [{}, "ABS 1", { supplierCode: "ABS 1", unitPrice: 0.9, width: 22 }],
  [{ Šifra: "40012", Jedinica: "M" }, "ABS 1", { supplierCode: "40012" }],
  [{}, "ABS 2", null],
  [{ "Širina mm": "43" }, "ABS 1", null],
  [{ Naziv: "ABS Laser" }, "ABS 1", null],
  [{}, "ABS 1 103 FS01", null],
  [{ Dekor: "103 FS01" }, "ABS 1 103 FS01", { unitPrice: 0.9 }],
  [{}, "MEL 0,4", { unitPrice: 0.9, estimated: true, sourceThickness: 1 }],
] as [SupplierRow, string, object | null][])(
  "an Iverpan tape that the workshop added, with %j, for %s",
  (change, text, match) => {
    const own = { ...tape("ABS 1", "1", "22/23", "0,90 €"), Dekor: "1570 OM", ...change };
    const found = lookupIverpanEdgeTape("23501570OM 19.2 mm", text, iverpan(own));
    if (match) expect(found).toMatchObject(match);
    else expect(found).toBeNull();
  },
);

test("a laser tape is never chosen, a typed MEL tape is", () => {
  const rows = supplierRows("iverali::Iverpan");
  const board = "23501570OM 19.2 mm";
  expect(lookupIverpanEdgeTape(board, "ABS 1.2", rows)).toBeNull();
  const own = row("MEL 1570 OM", "1570 OM", "0,4", { "Širina mm": "22", Jedinica: "m" });
  // The table holds this row alone; the step from the article code to decor 1570 OM comes from the
  // built-in board catalogue. The exact thickness in an added row makes the price a real one, not
  // an estimate.
  expect(lookupIverpanEdgeTape(board, "MEL 0,4", [own])).toMatchObject({
    supplierCode: "MEL 1570 OM",
    unitPrice: 10,
    width: 22,
  });
  expect(lookupIverpanEdgeTape(board, "MEL 0,4 W960", [own])).toBeNull();
});

const melamine = { ...tape("K1", "0,4", "23", "0,30"), Naziv: "Melaminska traka" };
const abs = { ...tape("K2", "0,4", "23", "0,60"), Naziv: "ABS traka" };
/**
 * With empty names, the family has to be read from the code, where a digit directly follows MEL or
 * ABS.
 */
const codesAlone = [
  { ...melamine, Šifra: "MEL0,4x23", Naziv: "" },
  { ...abs, Šifra: "ABS0,4x23", Naziv: "" },
];
const elgradMelamine = {
  code: "103 FS01 0.4/23",
  decors: ["103 FS01"],
  unit: "m",
  thicknessesMm: [0.4],
  family: "MEL",
  suitsWidth: (width: number) => width === 23,
} as const;
// With 0.3 mm melamine beside 0.4 mm ABS, lookupContyEdgeTape goes by the nearest thickness and
// takes 0.6, while lookupIverpanEdgeTape puts melamine first and takes 0.3. lookupElgradArticle
// accepts neither, since it wants both the family and a listed thickness. A width of 43 is no use
// for an 18 mm board in any of them.
test.each([
  ["both tapes", [melamine, abs], 0.3, 0.3, 0.3],
  ["both, named by their codes", codesAlone, 0.3, 0.3, 0.3],
  ["ABS alone", [abs], 0.6, 0.6, undefined],
  ["thinner melamine", [{ ...melamine, "Debljina mm": "0,3" }, abs], 0.6, 0.3, undefined],
  ["wider melamine", [{ ...melamine, "Širina mm": "43" }, abs], 0.6, 0.6, undefined],
])("melamine with %s in the table", (_, rows, ofConty, ofIverpan, ofElgrad) => {
  // `as const` makes this a tuple of two, which TypeScript needs to spread it into the first two
  // parameters.
  const wanted = ["103 FS01 18 mm", "MEL 0,4"] as const;
  expect(lookupContyEdgeTape(...wanted, rows)?.unitPrice).toBe(ofConty);
  expect(lookupIverpanEdgeTape(...wanted, rows)?.unitPrice).toBe(ofIverpan);
  expect(lookupElgradArticle(elgradMelamine, rows)?.unitPrice).toBe(ofElgrad);
});

test("Elgrad's lists price the default kitchen", () => {
  expect(elgradBoardPrice("W960 ST7", 18)).toBe(21.62);
  expect(elgradBoardPrice("U702 PM", 18)).toBe(57.17);
  // The list is searched by exact spelling, so lower case finds nothing.
  expect(elgradBoardPrice("w960 st7", 18)).toBeNull();
  expect(elgradTapePrice("W960 ST7", "0.4/23")).toBe(0.39);
  expect(elgradTapePrice("W960 ST7", "2/23")).toBeNull();
  expect(elgradWorktopPrice("F206 ST9", 600)).toBe(47.62);
  expect(elgradWorktopPrice("3025", 600)).toBeNull();
  // Decor 3025 gets a price only once its thickness is given, whereas F206 ST9 needs none.
  expect(elgradWorktopPrice("3025", 600, 39)).toBe(38.25);
});

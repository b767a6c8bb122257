/*
 * Checks the cost lines of a layout with one piece: the board comes first, then sawing, then the
 * edge tape and its banding. The first groups of tests expect the listed prices. The last group
 * saves one row in the workshop's own table of Elgrad and checks when that row wins over the
 * listed price and when it is passed over.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { saveSupplierRows } from "../../materials/database/supplierDatabase";
import type { SupplierRow } from "../../materials/database/supplierRow";
import type { MaterialGroup } from "../../production/cutting/cuttingRecords";
import { boardCosts } from "./boardCosts";

/** The lines of one sheet with one piece of 2000 × 500, taped along one long edge. */
const costsOf = (group: Partial<MaterialGroup> & { material: string }, tape = "") =>
  boardCosts(
    layInStrips(group, [
      { first: 2000, second: 500, edgeTape: { ...noTapes, "Prva mjera 1": tape } },
    ]),
  );

/**
 * Untrimmed, 4100 mm long and 600 deep. The piece of 2000 mm fits into half the length, so 2.05 m
 * are bought.
 */
const worktop = {
  ...{ sheetWidth: 4100, sheetHeight: 600, trim: 0 },
  supplier: "tvornički format radne ploče",
};

// Just the fields named in a case are compared. The white hardboard carries a price of 54 from its
// layout, yet 5.4 is expected, so the line has to look the price up anew. Its kind ends in the
// supplier, which keeps equal boards of two suppliers on separate lines. A board without a listed
// price still gets its line, with null for the price.
for (const [what, group, board] of [
  [
    "Elgrad's board at Elgrad's price",
    { material: "W960 ST7 18 mm" },
    {
      kind: "material:W960 ST7 18 mm",
      unit: "m²",
      unitPrice: 21.62,
      supplierCode: "W960 ST7 18 mm",
    },
  ],
  [
    "a board that Elgrad doesn't list",
    { material: "W999 ST7 18 mm" },
    { unitPrice: null, supplierCode: "W999 ST7 18 mm" },
  ],
  [
    "raw hardboard by its kind",
    { material: "Lesonit sirovi 3 mm" },
    { unitPrice: 4.81, supplierCode: "HDF sirovi" },
  ],
  ["hardboard of no listed kind", { material: "HDF 3 mm" }, { unitPrice: null, supplierCode: "" }],
  [
    "white hardboard at today's price, and apart from other suppliers'",
    {
      ...{ material: "Bijeli lesonit 3 mm", supplier: "Conty", whiteBack: true as const },
      ...{ unitPrice: 54, stockCode: "11-0-2" },
    },
    {
      ...{ kind: "material:Bijeli lesonit 3 mm::Conty", unitPrice: 5.4 },
      ...{ supplier: "Conty", supplierCode: "Pfleiderer iveral U11102 SD | HDF 3 mm" },
    },
  ],
  [
    "a worktop by the metre, in half lengths",
    { ...worktop, material: "F206 ST9 38 mm" },
    { unit: "m", qty: 2.05, unitPrice: 47.62, supplier: "Elgrad" },
  ],
  [
    "Conty's board from the workshop's own table",
    { material: "CONTY · 103 FS01 18 mm", supplier: "Conty" },
    { supplier: "Conty", unitPrice: expect.any(Number) },
  ],
] as const)
  test(`boards: ${what}`, () => {
    expect(costsOf(group)[0]).toMatchObject(board);
  });

// Sawing is the second line. The board's lengths add up as 9.70 + 2.78 + 0.5 = 12.98 m. The
// worktop has no trim, so its two cuts across 600 mm make 1.2 m.
test("sawing is priced by the board's supplier, thickness and class", () => {
  // 9.70 m of trim, 2.78 m along the strip, 0.5 m across it
  expect(costsOf({ material: "W960 ST7 18 mm" })[1]).toMatchObject({
    ...{ label: "Usluga krojenja 18 mm", unit: "m", unitPrice: 0.98, supplierCode: "" },
    qty: expect.closeTo(12.98, 6),
  });
  // one cut for the piece, one to square the worktop
  expect(costsOf({ ...worktop, material: "F206 ST9 38 mm" })[1]).toMatchObject({
    ...{ label: "Usluga krojenja radne ploče", qty: 1.2, unitPrice: 6.7 },
  });
});

// The thickness in a tape's name isn't always the one in the article's code: "ABS 1" is looked up
// as 0.8 mm. A decor named after the tape replaces the board's. An unknown article has no price,
// but its banding is still charged, and a tape without a thickness is banded at the same price as
// the thin one.
for (const [tape, unitPrice, supplierCode, banding] of [
  ["ABS 1", 0.66, "W960 ST7 ABS 0.8/23", 1.28],
  ["MEL 0,4", 0.39, "W960 ST7 0.4/23", 0.83],
  ["ABS 2", 2.07, "W960 ST7 ABS 2/28", 1.51],
  // a tape in the decor of the fronts is not the carcass decor's article
  ["ABS 1 U702 ST9", 1.17, "U702 ST9 ABS 0.8/23", 1.28],
  ["ABS 1 U999", null, "U999 ABS 0.8/23", 1.28],
  ["ABS", null, "W960 ST7 ABS", 0.83],
] as const)
  test(`2 m of ${tape} on W960 ST7 cost ${unitPrice ?? "an unknown price"} a metre`, () => {
    // Skips the board and the sawing. The taped long edge of 2000 mm gives the quantity of 2.
    const [, , edge, service] = costsOf({ material: "W960 ST7 18 mm" }, tape);
    expect(edge).toMatchObject({ label: `W960 ST7 ${tape}`, qty: 2, unitPrice, supplierCode });
    expect(service).toMatchObject({ label: `Usluga kantiranja ${tape}`, unitPrice: banding });
  });

// Boards of 18 mm take a tape of 23 mm, while 25 and 38 mm both take 43 here. For 50 mm no width
// fits, so the code ends without a size and the price is null. F206 ST9 has a code with a width
// but no listed price.
for (const [material, tape, unitPrice, supplierCode] of [
  ["W960 ST7 38 mm", "ABS 1", 2.07, "W960 ST7 ABS 0.8/43"],
  ["W960 ST7 25 mm", "ABS 1", 2.07, "W960 ST7 ABS 0.8/43"], // none of 28 mm is listed
  ["F206 ST9 38 mm", "ABS 1", null, "F206 ST9 ABS 0.8/43"],
  ["W960 ST7 50 mm", "ABS 1", null, "W960 ST7 ABS"],
] as const)
  test(`${tape} on ${material} is as wide as the board needs`, () => {
    // Picked by kind and not by position. Matching against an array also checks its length, so
    // there has to be exactly one tape line.
    const tapes = costsOf({ ...worktop, material }, tape).filter(({ kind }) => /^edge:/.test(kind));
    expect(tapes).toMatchObject([{ unitPrice, supplierCode }]);
  });

/**
 * The price of 9,99 differs from the listed prices expected here, so 9.99 in a result shows that
 * the workshop's row was used. It is written with a decimal comma, as a user may type it.
 */
const ownRow = { Šifra: "Moja", Dekor: "W960 ST7", "Debljina mm": "18", "Cijena EUR": "9,99" };
const ownTape = { ...ownRow, "Debljina mm": "1", "Širina mm": "23", Jedinica: "m" };
/**
 * Has no length or width yet; the worktop cases add them from ofTop, and one then changes the
 * width.
 */
const ownTop = { ...ownRow, Dekor: "F206 ST9", "Debljina mm": "38", Jedinica: "m" };
/**
 * The layout's group for a worktop, and the size that its row in the table needs.
 */
const [top, ofTop] = [
  { ...worktop, material: "F206 ST9 38 mm" },
  { "Dužina mm": "4100", "Širina mm": "600" },
];
// The prices are those of the board and then of the tape, if the case has one. A row is passed
// over, and the listed price stays, when its thickness or width differs, its price is blank, or it
// names a laser tape. The thin tape shows that the kind counts too: a row coded ABS doesn't price
// MEL 0,4, which stays at 0.39. A worktop 920 mm deep isn't taken for one of 600, so 47.62 stays.
for (const [what, row, group, tape, prices] of [
  ["a board", ownRow, {}, "ABS 1", [9.99, 0.66]],
  [
    "a board by the report's code",
    { Šifra: "W960 ST7 18 mm", "Cijena EUR": "9,99" },
    {},
    "",
    [9.99],
  ],
  [
    "a decor that Elgrad doesn't list",
    { ...ownRow, Dekor: "K999 XX" },
    { material: "K999 XX 18 mm", supplier: "Elgrad" },
    "",
    [9.99],
  ],
  [
    "a board without a known supplier",
    { ...ownRow, Dekor: "F204 ST9" },
    { material: "F204 ST9 18 mm", supplier: "katalog dekora" },
    "ABS 1",
    [9.99, null],
  ],
  ["another thickness", { ...ownRow, "Debljina mm": "16" }, {}, "", [21.62]],
  ["a board without a price", { ...ownRow, "Cijena EUR": "" }, {}, "", [21.62]],
  ["a tape", ownTape, {}, "ABS 1", [21.62, 9.99]],
  [
    "a tape in the thickness that Elgrad sells",
    { ...ownTape, "Debljina mm": "0,8" },
    {},
    "ABS 1",
    [21.62, 9.99],
  ],
  ["a wider tape than needed", { ...ownTape, "Širina mm": "43" }, {}, "ABS 1", [21.62, 0.66]],
  ["a laser tape", { ...ownTape, Naziv: "ABS laser" }, {}, "ABS 1", [21.62, 0.66]],
  ["a tape in another decor", { ...ownTape, Dekor: "U999" }, {}, "ABS 1 U999", [21.62, 9.99]],
  ["a thin tape", { ...ownTape, "Debljina mm": "0.4" }, {}, "MEL 0,4", [21.62, 9.99]],
  [
    "a thin ABS tape",
    { ...ownTape, Šifra: "ABS W960 0,4x23", "Debljina mm": "0,4" },
    {},
    "MEL 0,4",
    [21.62, 0.39],
  ],
  ["a worktop", { ...ownTop, ...ofTop }, top, "", [9.99]],
  ["a deeper worktop", { ...ownTop, ...ofTop, "Širina mm": "920" }, top, "", [47.62]],
  [
    "hardboard",
    { ...ownRow, Dekor: "Lesonit sirovi", "Debljina mm": "3" },
    { material: "Lesonit sirovi 3 mm" },
    "",
    [9.99],
  ],
  [
    "white hardboard since its layout",
    { ...ownRow, Naziv: "Lesonit bijeli", "Debljina mm": "3" },
    { material: "Bijeli lesonit 3 mm", whiteBack: true, unitPrice: 5.25 },
    "",
    [9.99],
  ],
] as [string, SupplierRow, Partial<MaterialGroup>, string, (number | null)[]][])
  test(`${what} in the workshop's table of Elgrad`, () => {
    // Saved before the costs are made, since the prices are looked up while boardCosts runs. Each
    // case saves its own single row under the same key.
    saveSupplierRows("iverali::Elgrad", [row]);
    // A case without a material of its own uses the W960 ST7 board, whose listed price is 21.62.
    const costs = costsOf({ material: "W960 ST7 18 mm", ...group }, tape);
    // Leaves out sawing and banding, whose prices don't belong to the material or the tape.
    const found = costs.filter(({ kind }) => /^(material|edge):/.test(kind));
    expect(found.map(({ unitPrice }) => unitPrice)).toEqual(prices);
  });

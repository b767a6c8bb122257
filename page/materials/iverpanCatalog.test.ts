/*
 * Checks how price-list boards and tapes become supplier rows, from stock code, name and note to
 * the merge with the web shop's boards, and how running metres are billed. The cases vary two
 * shared records through spread copies, so no test changes another's input.
 */
import { expect, test } from "vitest";
import {
  type IverpanListBoard,
  iverpanBillableLength,
  iverpanBoardSku,
  iverpanCatalogSupplierRows,
  iverpanPriceNote,
  iverpanTapeSku,
  mergeBoardLists,
} from "./iverpanCatalog";

const listed: IverpanListBoard = {
  catalogCode: "2171",
  finish: "OF/MN",
  name: "IVERAL 19 mm BIJELI GLATKI 1101SM",
  formatMm: [2800, 2070],
  source: "Pločasti materijali.pdf",
  page: 3,
  kind: "board",
  core: "MDF",
  thicknessMm: 19,
  unit: "m²",
  mpc: 20,
  decorCode: "D1",
};
const tape = {
  catalogCode: "1570",
  finish: "OM",
  widths: [23],
  tapeThicknessMm: 1.2,
  laser: true,
  mpc: 1,
  decorCode: "D1",
  source: "Pločasti materijali.pdf",
  page: 2,
};

// An empty finish leaves two blanks before the bar. A catalogue code of eight or more letters and
// digits stands alone, which the slash in "1106PE/5853PE" prevents; a preferred code goes before
// both.
test.each([
  [{}, "2171 OF/MN | MDF 2800 × 2070 × 19 mm"],
  [
    {
      catalogCode: "1106PE/5853PE",
      finish: "",
      core: "Radna ploča",
      formatMm: [4100, 640],
      thicknessMm: 15,
    },
    "1106PE/5853PE  | Radna ploča 4100 × 640 × 15 mm",
  ],
  [{ catalogCode: "21H0000101" }, "21H0000101"],
  [{ preferredSku: "21251101PE" }, "21251101PE"],
])("stock code of a board with %j", (change, sku) => {
  expect(iverpanBoardSku({ ...listed, ...change })).toBe(sku);
});

test("stock codes of tapes have single blanks", () => {
  expect(iverpanTapeSku(tape)).toBe("ABS 1570 OM | 23 × 1.2 mm Laser");
  expect(
    iverpanTapeSku({
      ...tape,
      catalogCode: "AL06",
      finish: "",
      widths: [22],
      tapeThicknessMm: 1,
      laser: false,
    }),
  ).toBe("ABS AL06 | 22 × 1 mm");
});

test("notes say where a price comes from, and nothing of a price that is missing", () => {
  const place = "2026-08-04 · Pločasti materijali.pdf, str. 3";
  expect(iverpanPriceNote(listed)).toBe(`MPC = VPC × 1,25 · ${place}`);
  expect(iverpanPriceNote({ ...listed, mpc: null })).toBe(place);
});

// In the HDF name the first number before "mm" is 2070, part of the sheet size, so the 3 after the
// first word gets the unit instead. A name without a thickness stays as it is.
test.each([
  ["IVERAL 19 mm BIJELI GLATKI 1101SM", 8, "IVERAL 8 mm BIJELI GLATKI 1101SM"],
  ["MDF 19,2 mm ACAI OM", 19.2, "MDF 19.2 mm ACAI OM"],
  ["IVERAL 19mm ORAH ATLANTA*", 19, "IVERAL 19 mm ORAH ATLANTA*"],
  ["HDF 3 CRNI NK 2800 x 2070 mm", 3, "HDF 3 mm CRNI NK 2800 x 2070 mm"],
  ["RADNA PLOČA BIJELA", 38, "RADNA PLOČA BIJELA"],
])("the row of %s at %d mm is named %s", (name, thicknessMm, expected) => {
  const boards = mergeBoardLists([], [{ ...listed, name, thicknessMm }]);
  expect(iverpanCatalogSupplierRows(boards, [])[0].Naziv).toBe(expected);
});

test("the web shop's record covers the price list's, and of equal codes the first row stays", () => {
  const web = {
    decorCode: "D1",
    sku: "W1",
    name: "Ploča",
    manufacturer: "Kaindl",
    thicknessMm: 19,
    formatMm: [2800, 2070],
    unit: "m²",
    mpc: 30,
    url: "",
  };
  // 19.000001 is within 0.00001 of the web board's 19, so that record drops out. The D2 board
  // survives the merge but shares the code W1, so its row gives way to the web shop's; the
  // repeated tape also yields one row.
  const boards = mergeBoardLists(
    [web],
    [
      { ...listed, thicknessMm: 19.000001 },
      { ...listed, thicknessMm: 8 },
      { ...listed, decorCode: "D2", preferredSku: "W1" },
    ],
  );
  expect(boards).toHaveLength(3);
  const rows = iverpanCatalogSupplierRows(boards, [tape, tape]);
  expect(rows.map((row) => row["Cijena EUR"])).toEqual(["30", "20", "1"]);
});

const wall = { unit: "m", formatMm: [4100, 640] as const, wholeSheet: true };
const worktop = { unit: "m", formatMm: [4100, 600] as const, minimumAreaM2: 1.4 };
// Whole sheets round up: 4.2 m needs two lengths of 4.1 m, while exactly 4.1 m stays one. The
// worktop's minimum of 1.4 m² at 0.6 m width is about 2.33 m, which replaces 1.5 m but not 3 m.
test.each([
  [wall, 2.5, 4.1],
  [wall, 4.1, 4.1],
  [wall, 4.2, 8.2],
  [wall, 0, 0],
  [worktop, 1.5, 1.4 / 0.6],
  [worktop, 3, 3],
  [{ ...worktop, unit: "m²" }, 1, 1],
  [null, 1, 1],
])("%j bills %d m as %d m", (board, length, billed) => {
  // Zero metres of a whole-sheet board come out as -0, which `toBe(0)` would reject.
  expect(iverpanBillableLength(length, board)).toBeCloseTo(billed, 9);
});

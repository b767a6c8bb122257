/*
 * Checks the way from part lists to a filled workbook: counting the pieces that were laid out,
 * building the rows, writing them into the sheet's XML and setting the workbook to recalculate.
 * The row and layout tests share two sample parts, a side and a front, and the last test reads the
 * real order form from the assets folder.
 */
import { readFileSync } from "node:fs";
import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import { layInStrips } from "../../tests/samples/layInStrips";
import type { ElementPartList, PartLine } from "../elements/partListRecords";
import {
  cutListRows,
  cutListTemplates,
  fillCutListWorkbook,
  laidOutPartLists,
} from "./cutListWorkbook";
import { fillSheetRows } from "./fillSheetRows";

const side: PartLine = {
  ...{ group: "Korpus", name: "Bočna stranica", qty: 2, w: 560, h: 720 },
  ...{ material: "W960 ST7 18 mm", edges: "Prednja U702 1 mm; ostale W960 0,4 mm" },
};
const front: PartLine = {
  ...{ group: "Fronte", name: "Vrata", qty: 1, w: 298.5, h: 716.5 },
  ...{ material: "U702 ST9 18 mm", edges: "Sve strane U702 1 mm" },
};
const listOf = (code: string, ...parts: PartLine[]): ElementPartList => ({
  ...{ code, parts, hardware: [] },
});

test("a cell is replaced with its style kept, outside the range nothing is touched", () => {
  const sheet = [
    '<row r="2"><c r="A2" s="1"><v>9</v></c></row><row r="3"/>',
    '<row r="4" ht="15"><c r="A4" s="6" t="s"><v>1</v></c><c r="B4"/><c r="C4" s="7"/><c r="D4" s="8"><f>1+1</f></c></row>',
    '<row r="5"><c r="A5" s="6"><v>3</v></c></row></sheetData><cols/>',
  ].join("");
  // The first entry belongs to row 3 and the second to row 4. Row 5 gets none, so its old value is
  // cleared. D lies beyond the last column, so its formula survives. The text for B holds
  // characters that XML must escape, a control character that has to go, and "$&", which a plain
  // string replacement would expand.
  const rows = [{}, { A: 7, B: 'Polica <"$&"\u0001>', D: "skriveno" }];
  expect(fillSheetRows(sheet, rows, { firstRow: 3, lastRow: 5, lastColumn: "C" })).toBe(
    [
      '<row r="2"><c r="A2" s="1"><v>9</v></c></row><row r="3"/>',
      '<row r="4" ht="15"><c r="A4" s="6"><v>7</v></c>',
      '<c r="B4" t="inlineStr"><is><t xml:space="preserve">Polica &lt;&quot;$&amp;&quot;&gt;</t></is></c>',
      '<c r="C4" s="7"/><c r="D4" s="8"><f>1+1</f></c></row>',
      '<row r="5"><c r="A5" s="6"/></row></sheetData><cols/>',
    ].join(""),
  );
});

test("both lists give every part its decor, whole sizes along the grain, and tapes", () => {
  const lists = [listOf("D60", side), listOf("D30", front)];
  // The height comes first because the grain runs along it. The front's 298.5 × 716.5 is rounded
  // down to 298 × 716, as fronts are.
  expect(cutListRows("PW", lists, " Kuhinja ")).toEqual([
    {
      ...{ A: 1, B: "Kuhinja", D: "D60 · 1", E: "W960 ST7", F: 18, G: "Bočna stranica", H: 2 },
      ...{ I: 720, J: 560, K: 0, L: "D", M: "M", N: "M", O: "M", P: "W960 ST7 18 mm" },
    },
    {
      ...{ A: 2, B: "Kuhinja", D: "D30 · 2", E: "U702 ST9", F: 18, G: "Vrata", H: 1 },
      ...{ I: 716, J: 298, K: 0, L: "A", M: "A", N: "A", O: "A", P: "U702 ST9 18 mm" },
    },
  ]);
  expect(cutListRows("EXCEL", lists, "")[0]).toEqual({
    ...{ A: 1, B: "D60", C: "W960 ST7", D: 18, E: "Bočna stranica", F: 2, G: 720, H: 560 },
    ...{ J: "ABS 1 U702", K: "MEL ISTI", L: "MEL ISTI", M: "MEL ISTI" },
  });
  // Without a project name, the element codes stand in for it.
  expect(cutListRows("PW", lists, "")[0].B).toBe("D60, D30");
});

test("more parts than the template has rows are refused", () => {
  // The limit follows from the template's rows: 3 to 495 hold 493 parts, so 494 fail, while 6 to
  // 632 hold exactly 627.
  const parts = (count: number) => [listOf("D60", ...Array<PartLine>(count).fill(side))];
  expect(() => cutListRows("PW", parts(494), "")).toThrow(
    "PW predložak podržava najviše 493 redaka dijelova. Podijeli projekt, na primjer po prostorijama.",
  );
  expect(cutListRows("EXCEL", parts(627), "")).toHaveLength(627);
});

test("parts are listed as often as they lie on the sheets", () => {
  const shelf = { ...side, name: "Pomična polica", qty: 0 };
  const glass = { ...side, name: "Staklena polica", material: "Staklo 6 mm", notFromSheet: true };
  const lists = [listOf("D60", shelf, side, glass, front), listOf("D30", side)];
  // The shelf has no number; one side and the second element were left out.
  const layout = (...ids: string[]) => [
    layInStrips(
      { material: "W960 ST7 18 mm" },
      ids.map((id) => ({ id })),
    ),
  ];
  // Pieces are numbered among the parts with a quantity, so in the first list the side is 0, the
  // glass 1 and the front 2. The glass keeps its number but has no piece on a sheet, so it drops
  // out.
  const laidOut = laidOutPartLists(lists, layout("0-0", "0-2"));
  expect(laidOut.map(({ parts }) => parts.map(({ name, qty }) => [name, qty]))).toEqual([
    [
      ["Bočna stranica", 1],
      ["Vrata", 1],
    ],
  ]);
  // No list has the index 7, so one of two pieces finds its part and the count gives it away.
  expect(() => laidOutPartLists(lists, layout("0-0", "7-0"))).toThrow(
    "broj dijelova se ne podudara (1/2).",
  );
});

test("the order form's sums are worked out when it is opened", () => {
  const template = readFileSync(`assets/templates/${cutListTemplates.PW.file}`);
  const files = unzipSync(fillCutListWorkbook("PW", template, []));
  // The global match would also catch a second element. The settings are added to the one already
  // there, whose calcId stays.
  const settings = strFromU8(files["xl/workbook.xml"]).match(/<calcPr\b[^>]*>/g);
  expect(settings).toEqual([
    '<calcPr calcId="191029" calcMode="auto" fullCalcOnLoad="1" forceFullCalc="1"/>',
  ]);
});

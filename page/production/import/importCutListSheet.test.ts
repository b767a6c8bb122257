/*
 * Follows a cutting list from workbook bytes through its rows to the groups for the optimiser. One
 * test writes a real workbook from the template and reads it back; the others build small sheets
 * in memory, to reach odd cells, limits and refusals directly.
 */
import { readFileSync } from "node:fs";
import { utils } from "@e965/xlsx";
import { expect, test } from "vitest";
import {
  cutListRows,
  cutListTemplates,
  fillCutListWorkbook,
} from "../../partlists/cutListWorkbook";
import { importCutListSheet, readCutList } from "./importCutListSheet";
import { grainMaterials, importedGroups, mixedDecorNotes } from "./importedGroups";

/** Rows of decor, thickness, name, quantity and both sizes, from cell E7 on. */
function imported(...rows: (string | number | null)[][]) {
  // The first row given lands in sheet row 7, its six values in columns E to J.
  const sheet = utils.sheet_add_aoa({}, rows, { origin: "E7" });
  // Claims the largest range a sheet can have, so an import that walked the range instead of the
  // existing cells would stall here.
  sheet["!ref"] = "E7:XFD1048576";
  return importCutListSheet(utils.book_new(sheet, "Krojna lista"));
}

test("the program's own PW list comes back with its pieces and tape letters", () => {
  const side = { group: "Korpus", name: "Bok", qty: 2, w: 560, h: 720, edges: "—" };
  const edgeTapes = {
    ...{ "Prva mjera 1": "ABS 1mm U702", "Prva mjera 2": "" },
    ...{ "Druga mjera 1": "", "Druga mjera 2": "" },
  };
  // The height is written as the first measure: h 720 comes back as `first`, w 560 as `second`.
  const parts = [{ ...side, material: "W960 ST7 18 mm", edgeTapes }];
  const template = readFileSync(`assets/templates/${cutListTemplates.PW.file}`);
  const rows = cutListRows("PW", [{ code: "D60", parts, hardware: [] }], "Kuhinja");
  const bytes = fillCutListWorkbook("PW", template, rows);
  expect(readCutList(bytes)).toMatchObject([
    {
      ...{ id: "uvoz-3", qty: 2, first: 720, second: 560, material: "W960 ST7", thickness: 18 },
      edgeTape: { "Prva mjera 1": "D", "Prva mjera 2": "" },
    },
  ]);
  // One flipped bit in the middle of the file must lead to a refusal, not to a changed list.
  bytes[bytes.length >> 1] ^= 1;
  expect(() => readCutList(bytes)).toThrow("Radna knjiga je oštećena.");
});

test("rows count from the sheet's top, take decimal commas and need whole quantities", () => {
  // Row 7 has no name and becomes "Komad 5", since two header rows are subtracted. Rows 8 and 9
  // drop out for the quantity 1.5 and the empty size, yet row 10 keeps its own number.
  expect(
    imported(
      [" Hrast ", null, "", " 2,0 ", "720,5", 560],
      ["", 18, "Pola", "1,5", 720, 560],
      ["", 18, "Bez mjere", 1, 720, null],
      ["", "debela", "Pod", 1, 564, 560],
    ),
  ).toMatchObject([
    { id: "uvoz-7", name: "Komad 5", qty: 2, first: 720.5, material: "Hrast", thickness: 0 },
    { id: "uvoz-10", name: "Pod", thickness: null },
  ]);
});

test("a workbook without the sheet, without pieces or with too many is refused", () => {
  expect(() => importCutListSheet(utils.book_new({}, "List1"))).toThrow("Nedostaje list");
  expect(() => imported(["", 18, "Bok", 0, 720, 560])).toThrow("nisu pronađeni komadi");
  // Two such rows make exactly 10000 pieces, which is still allowed; the third row adds the one
  // too many.
  const many = ["", 18, "Bok", 5000, 720, 560];
  expect(imported(many, many)).toHaveLength(2);
  expect(() => imported(many, many, ["", 18, "Pod", 1, 1, 1])).toThrow(
    "Krojna lista ima više od 10000 komada.",
  );
});

test("rows are grouped by thickness and locked by group or decor, and decors that share boards are named", () => {
  const rows = imported(
    ["Bijela", 18, "Bok", 2, 720, 560],
    ["Bukva", 25, "Ploča", 1, 900, 600],
    ["Hrast", 18, "Vrata", 1, 716, 596],
    ["HDF", null, "Leđa", 1, 700, 580],
  );
  // "25" matches a group's name and locks all its pieces, while "Hrast" matches only a piece's own
  // decor, so its white neighbour may still turn.
  const groups = importedGroups(rows, { length: 1300, width: 4100 }, (name) =>
    /25|Hrast/.test(name),
  );
  expect(
    groups.map(({ material, parts }) => [material, parts.map((p) => p.allowRotation)]),
  ).toEqual([
    ["Uvezena krojna lista · 18 mm", [true, false]],
    ["Uvezena krojna lista · 25 mm", [false]],
    ["Uvezena krojna lista", [true]],
  ]);
  expect(grainMaterials(groups.slice(0, 1))).toEqual([groups[0].material, "Bijela", "Hrast"]);
  expect(groups[2]).toMatchObject({ sheetWidth: 1300, sheetHeight: 4100, thickness: null });
  expect(mixedDecorNotes(rows)).toEqual([
    "Različiti dekori kroje se iz istih ploča: Bijela, Hrast",
  ]);
  expect(importedGroups(rows, { length: 2800, width: Number.NaN }, () => false)).toEqual([]);
});

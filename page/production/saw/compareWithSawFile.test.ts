/*
 * Checks the comparison of a layout with a saw file, and the reader that the comparison depends
 * on. A small layout of one sheet and three pieces is compared with text from the program's own
 * probe writer and with lines put together by hand. The remaining tables feed the reader single
 * patterns and faulty files, and expect part numbers or an error message.
 */
import { expect, test } from "vitest";
import { compareWithSawFile } from "./compareWithSawFile";
import { sawComparison } from "./exports/sawComparison";
import { writeSawImportProbe } from "./exports/sawImportProbe";
import { parsePtnrPattern, readSawFile } from "./readSawFile";
import type { SawInterchange } from "./sawInterchange";

const side = { sheetId: "S001-001", name: "K1 · Bok", width: 720, height: 560 };
/**
 * Two of the pieces are the same part, once turned, so the layout counts two of `K1 · Bok` and one
 * of `K1 · Pod`. The cast allows the fields that these tests do not need to be left out.
 */
const layout = {
  sheets: [
    { sheetId: "S001-001", material: "W960 ST7 18 mm", stockWidth: 2800, stockHeight: 2070 },
  ],
  pieces: [side, { ...side, width: 560, height: 720 }, { ...side, name: "K1 · Pod", width: 564 }],
  unplaced: [],
} as unknown as SawInterchange;

/**
 * The sides are swapped against the sheet's 2800 x 2070, so a match shows that turning is ignored.
 */
const board = "BRD2,B1,2070,2800,1,0,18,Bijela";
const part = "PNL2,K1 · Bok,Bijela,720,560,2,0";
const file = (...lines: string[]) => lines.join("\r\n");

test("the program's own import probe shows no difference", () => {
  expect(compareWithSawFile(layout, readSawFile(writeSawImportProbe(layout)))).toMatchObject({
    ...{ partsMatch: true, sheetFormatsMatch: true, differences: [], patterns: [] },
    ...{ vtSheets: 1, vtPieces: 3, sawPieces: 3 },
  });
});

test("differences are sorted by character code; turned parts and boards match", () => {
  // Capital K comes before small a by character code, though not in the alphabet. Of the two PTN3
  // lines after one PTN2, the last is expected to count.
  const text = file(board, part, "PNL2,a,Bijela,10,5,2.5", "PTN2,1", "PTN3,9", "PTN3,12,1/");
  expect(compareWithSawFile(layout, readSawFile(text))).toMatchObject({
    differences: [
      { key: "K1 · Pod|560.000x564.000", vt: 1, saw: 0 },
      { key: "a|5.000x10.000", vt: 0, saw: 2.5 },
    ],
    mismatchedSheets: [],
    patterns: [{ number: 1, format: "PTN3", ptn3: "12,1/" }],
  });
});

test("another board format is reported after saving", () => {
  // A string pattern replaces the first occurrence only, so one number in the probe changes.
  const probe = writeSawImportProbe(layout).replace("2070", "2100");
  expect(sawComparison(probe).write(layout, { profile: "CAD4" }).warning).toBe(
    "SAW usporedba spremljena: svi komadi odgovaraju, format ploča se razlikuje. PTN3 nije dekodiran.",
  );
});

// Signed lengths, decimals and the repeat count after `*` are not part numbers, and a repeated
// part is named once.
test.each([
  ["1,2,+300,3*2", [1, 2, 3]],
  ["1.5,2", [2]],
  ["(4, - 120)!.75/11", [4, 11]],
])("PTNR pattern %s names the parts %j", (pattern, numbers) => {
  expect(parsePtnrPattern(pattern)).toEqual(numbers);
});

// In `)1(` the brackets are equal in number but in the wrong order. `PTNR,1,2` fails because the
// file has a single PNL2 part.
test.each([
  [[board, part, "PTNR,1"], "PTNR bez PTN2"],
  [[board], "SAW nema BRD2 i PNL2 podatke"],
  [[board, part, "PTN2,1"], "SAW ima PTN2 bez PTNR/PTN3 zapisa"],
  [[board, part, "PTN2,1", "PTNR,1,2"], "PTNR: oznaka komada izvan PNL2 raspona"],
  [[board, part, "PTN2,1", "PTNR,1;1"], "PTNR: nedopušten znak"],
  [[board, part, "PTN2,1", "PTNR,)1("], "PTNR: nezatvorene zagrade"],
  [[board, part, "PTN2,1", "PTNR,0,1"], "PTNR: nedostaju oznake komada"],
  [[board, "PNL2,Bok,Bijela,720,x,1"], "SAW ima neispravne dimenzije ili količine"],
])("a file of %j is refused", (lines, message) => {
  expect(() => readSawFile(file(...lines))).toThrow(message);
});

/*
 * Runs tables of sample texts through the readers of decor, tape, grain and thickness. The decor
 * samples depend on the real decor library, which `partText` loads, so a changed library entry can
 * change a result. Labels in the form that `edgeTapeLabel` writes are what `edgeBandCodeLetter`
 * reads, so their two tables should change together.
 */
import { expect, test } from "vitest";
import {
  edgeBandCodeLetter,
  edgeTapeLabel,
  extractDecorCode,
  materialThicknessMm,
  partGrainAxes,
  recogniseDecor,
  safeFileNamePart,
} from "./partText";

test.each([
  ["W960 ST7 18 mm", "W960 ST7"],
  ["U702 PM 18 mm", "U702"],
  ["h1180_st37", "H1180_ST37"],
  ["Bijeli lesonit 3 mm", ""],
])("decor code of %s is %j", (text, code) => {
  expect(extractDecorCode(text)).toBe(code);
  // Blank and underscore count as equal here, since a decor found in the library comes back in the
  // library's spelling.
  expect(recogniseDecor(text).replace(" ", "_")).toBe(code.replace(" ", "_"));
});

// The short code pattern alone would cut "U11026 HG" to "U1102" and find nothing in "271 FS02".
test.each([
  ["271 FS02 18 mm", "271 FS02"],
  ["CONTY · 271 FS02 18 mm", "271 FS02"],
  ["U11026 HG 18 mm", "U11026 HG"],
  ["NETT FRONT · Mat kashmir 18 mm", "NETT FRONT · Mat kashmir"],
  ["IVERPAN · 21251101PE 19 mm", "IVERPAN · 21251101PE"],
])("decor of %s is named whole", (text, code) => {
  expect(recogniseDecor(text)).toBe(code);
});

// Up to 0.5 mm a tape is "MEL" even where the note says ABS, so "ABS 0,45 mm" gives "MEL 0,45".
// The decor is added only when it differs from the board's; without a thickness there is no label.
test.each([
  ["ostale W960 0,4 mm", "W960 ST7 18 mm", "MEL 0,4"],
  ["Prednja duža ABS 1 mm u dekoru fronte", "W960 ST7 18 mm", "ABS 1"],
  ["ABS 2 mm U702", "W960 ST7 18 mm", "ABS 2 U702"],
  ["ABS 0,45 mm", "W960 ST7 18 mm", "MEL 0,45"],
  ["ABS u dekoru", "W960 ST7 18 mm", ""],
  ["ABS 1 mm W960 ST9", "W960 ST7 18 mm", "ABS 1"], // another surface of the same decor
  ["Prednja 271 FS02 1 mm", "W960 ST7 18 mm", "ABS 1 271 FS02"], // was taken for the carcass decor
  ["Prednja 271 FS02 1 mm", "271 FS02 18 mm", "ABS 1"],
  ["Prednja U11026 HG 1 mm", "U11027 HG 18 mm", "ABS 1 U11026 HG"], // both were "U1102"
  ["Prednja NETT FRONT · Mat kashmir 1 mm", "W960 ST7 18 mm", "ABS 1 NETT FRONT · Mat kashmir"],
])("tape %s on %s is %j", (tape, material, label) => {
  expect(edgeTapeLabel(tape, material)).toBe(label);
});

// The "mm" after a size is dropped before the rest is read as a decor; otherwise "ABS 12 mm" would
// give D.
test.each([
  ["ABS 1", "A"],
  ["ABS 12 mm", "A"],
  ["ABS 2 U702", "D"],
  ["ABS 1 271 FS02", "D"],
  ["MEL 0,4", "M"],
  ["MEL 0,4 W960", "E"],
  ["", ""],
])("letter of tape %j is %j", (label, letter) => {
  expect(edgeBandCodeLetter(label)).toBe(letter);
});

// "Polica" lies, so its width of 564 comes first. A stated grain outweighs the name, and a side
// panel stands, so its height comes first.
test("sizes run along the grain, which lies in shelves unless the part says otherwise", () => {
  const shelf = { name: "Polica", w: 564, h: 480 };
  expect(partGrainAxes(shelf)).toEqual({ first: 564, second: 480, firstAxis: "w" });
  expect(partGrainAxes({ ...shelf, grain: "Okomito" }).first).toBe(480);
  expect(partGrainAxes({ ...shelf, name: "Bočna stranica" }).first).toBe(480);
});

// The number counts only with a blank and "mm" behind it; a comma is read as a decimal point.
test.each([
  ["W960 ST7 18 mm", 18],
  ["MDF 19,2 mm", 19.2],
  ["RE01 19.8 mm", 19.8],
  ["W960 ST7 18", 0],
])("%s is %d mm thick", (material, thickness) => {
  expect(materialThicknessMm(material)).toBe(thickness);
});

test("file names keep Croatian letters", () => {
  // The blank, slash and blank form one run and become a single hyphen.
  expect(safeFileNamePart("GOLA D60 / šank")).toBe("GOLA-D60-šank");
});

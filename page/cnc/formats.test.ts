/*
 * Pins the exact text written for HOMAG, Biesse and Mach4 from small sample jobs. The program
 * tests go through `written`, which plans a job for one face, takes the first program and writes
 * it in the named format, so planning and writing are checked together. A change in field order,
 * rounding or line ends shows up as a failed match.
 */
import { expect, test } from "vitest";
import {
  groove,
  hole,
  type SampleOperation,
  sampleCncJob,
  slot,
} from "../../tests/samples/sampleCncJob";
import { planCncPrograms } from "./export/planCncPrograms";
import type { Face } from "./faces";
import { writeCncProgram } from "./formats";
import { formatCncNumber } from "./formats/cncProgram";

/** The first program of these operations, with "|" for each line end. */
function written(format: string, face: Face, ...operations: SampleOperation[]): string {
  // The plan's `programs` is a list, and entries after the first are ignored here. Swapping the
  // line ends for "|" also proves that lines end in CR LF, since a bare line feed would stay and
  // break the match.
  const [program] = planCncPrograms(sampleCncJob(face, ...operations), format).programs;
  return writeCncProgram(format, program).replaceAll("\r\n", "|");
}

// Turning a rounded -0.0001 into text drops the sign of a negative zero, so "0" is written.
test("numbers have at most three decimals and no negative zero", () => {
  expect([12.3, 20, 188.333333, -0.0001].map(formatCncNumber)).toEqual([
    "12.3",
    "20",
    "188.333",
    "0",
  ]);
});

test("an MPR program", () => {
  expect(written("homag", "X+", hole, groove)).toBe(
    '[H|VERSION="4.0"|OP="1"|[001|L="720"|KM="Duljina"|B="560"|KM="Sirina"|D="18"|KM="Debljina"|' +
      '<100 \\WerkStck\\|LA="L"|BR="B"|DI="D"|' +
      '<102 \\BohrVert\\|XA="9"|YA="65"|DU="8"|TI="13"|AN="1"|' +
      '<109 \\Nuten\\|XA="4"|YA="540"|XE="716"|YE="540"|NB="4"|RK="NOWRK"|EM="MOD0"|TI="11"|MN="GL"|OP="1"|EN="1"|!|',
  );
});

// Faces are named after the part's axes, programs use the machine's. The sample's 720 mm runs
// along the part's Y, so face Y- is the machine's X- edge: the drill starts at XA 0, travels XP,
// and CIX calls the edge side 4.
test.each([
  ["Y-", 'XA="0"|YA="65"|ZA="9"|BM="XP"', 4],
  ["Y+", 'XA="720"|YA="65"|ZA="9"|BM="XM"', 2],
  ["Z-", 'XA="65"|YA="0"|ZA="9"|BM="YP"', 1],
  ["Z+", 'XA="65"|YA="560"|ZA="9"|BM="YM"', 3],
] as const)("a drill enters the edge %s towards the board", (face, mpr, cixSide) => {
  expect(written("homag", face, hole)).toContain(`<103 \\BohrHoriz\\|${mpr}|DU="8"`);
  expect(written("biesse", face, hole)).toContain(`NAME=BG|PARAM,NAME=SIDE,VALUE=${cixSide}|`);
});

test("a CIX program numbers its paths", () => {
  // The slot reaches 28 mm to either side of Y 65, hence 37 to 93. Two equal slots show that the
  // second gets its own path number.
  const text = written("biesse", "X+", slot, slot);
  expect(text).toContain(
    "BEGIN ID CID3|REL= 5.0|END ID|BEGIN MAINDATA|LPX= 720|LPY= 560|LPZ= 18|END MAINDATA|" +
      'BEGIN MACRO|NAME=START_POINT|PARAM,NAME=ID,VALUE="VTL1001"|PARAM,NAME=X,VALUE=9|PARAM,NAME=Y,VALUE=37|PARAM,NAME=Z,VALUE=0|END MACRO|' +
      "BEGIN MACRO|NAME=LINE_EP|PARAM,NAME=XE,VALUE=9|PARAM,NAME=YE,VALUE=93|PARAM,NAME=ZS,VALUE=0|PARAM,NAME=ZE,VALUE=0|END MACRO|" +
      "BEGIN MACRO|NAME=ENDPATH|END MACRO|" +
      'BEGIN MACRO|NAME=ROUTG|PARAM,NAME=ID,VALUE="RVTL1001"|PARAM,NAME=GID,VALUE="VTL1001"|PARAM,NAME=Z,VALUE=0|PARAM,NAME=DP,VALUE=12.3|PARAM,NAME=DIA,VALUE=4|PARAM,NAME=THR,VALUE=NO|END MACRO|',
  );
  expect(text).toContain('"VTL1002"');
});

test("G-code announces a tool once and moves sideways only at the safe height", () => {
  // Expected twice after a single tool line, because both holes have the same diameter; the
  // groove's 4 mm brings a new one. G0 Z15 comes twice at the end: once to close the groove, once
  // to close the program.
  const drilling = "(BUSENJE FI8 DUBINA13)|G0 Z15|G0 X9 Y65|G0 Z3|G1 Z-13 F100|G0 Z15|";
  expect(written("mach4", "X+", hole, hole, groove)).toBe(
    "(Veltrano Mach4 - SIMULACIJA; NIJE ZA PROIZVODNJU)|" +
      "(Odabrana ploha prema gore; Z0 povrsina materijala; X0 Y0 donji lijevi kut)|(PL0CA 720 X 560 X 18 mm)|" +
      "(OBAVEZNO odabrati alat u simulatoru za pojedinu grupu promjera)|G21 G90 G17 G40 G49 G80|G0 Z15|" +
      `(ALAT PROMJER 8 mm - podesiti u simulatoru)|${drilling}${drilling}` +
      "(ALAT PROMJER 4 mm - podesiti u simulatoru)|(UTOR 4 mm, dubina 11 mm)|" +
      "G0 Z15|G0 X4 Y540|G0 Z3|G1 Z-11 F100|G1 X716 Y540 F180|G0 Z15|G0 Z15|M30|",
  );
});

/*
 * Writes a program as CIX text: an ID block, the panel's size, then macros for the steps in their
 * given order. A step with a cut path becomes four macros that define a path and route along it; a
 * step without one becomes a single BG drilling.
 */
import {
  type CncProgram,
  type CutPath,
  cutPath,
  edgeOf,
  formatCncNumber,
  type ProgramStep,
  programText,
} from "./cncProgram";

/** No machine's own file has confirmed these numbers; the export warns of that. */
const edgeSides = { "Y-": 1, "X+": 2, "Y+": 3, "X-": 4 };

/**
 * Strings are written as they are, so a value that needs quotes must bring its own. Numbers are
 * rounded to three decimals, and null is written as 0.
 */
const macro = (name: string, parameters: Record<string, string | number | null> = {}) => [
  "BEGIN MACRO",
  `NAME=${name}`,
  ...Object.entries(parameters).map(
    ([key, value]) =>
      `PARAM,NAME=${key},VALUE=${typeof value === "string" ? value : formatCncNumber(value)}`,
  ),
  "END MACRO",
];

/** Biesse CIX. */
export function writeCixProgram(program: CncProgram): string {
  const { length, width, thin } = program.plan;
  // Raised before use, so the first path is 1001. Drillings take no number.
  let pathNumber = 1000;
  return programText([
    "BEGIN ID CID3",
    "REL= 5.0",
    "END ID",
    "BEGIN MAINDATA",
    `LPX= ${formatCncNumber(length)}`,
    `LPY= ${formatCncNumber(width)}`,
    `LPZ= ${formatCncNumber(thin)}`,
    "END MAINDATA",
    ...program.operations.flatMap((step) => {
      const path = cutPath(step);
      return path ? routing(path, ++pathNumber) : drilling(step, program);
    }),
  ]);
}

/**
 * The path itself stays at Z 0, and the depth goes into ROUTG as DP. GID must repeat the path's
 * ID, because it ties the routing to its geometry.
 */
function routing({ kind, start, end, width, depth }: CutPath, number: number): string[] {
  const name = `${kind === "slot" ? "VTL" : "VTG"}${number}`;
  return [
    ...macro("START_POINT", { ID: `"${name}"`, X: start[0], Y: start[1], Z: 0 }),
    ...macro("LINE_EP", { XE: end[0], YE: end[1], ZS: 0, ZE: 0 }),
    ...macro("ENDPATH"),
    ...macro("ROUTG", {
      ID: `"R${name}"`,
      GID: `"${name}"`,
      Z: 0,
      DP: depth,
      DIA: width,
      THR: "NO",
    }),
  ];
}

/**
 * `loc.z` is used for an edge alone, where it gives the height of the hole.
 */
function drilling({ op, loc, broad }: ProgramStep, program: CncProgram): string[] {
  return macro("BG", {
    SIDE: broad ? 0 : edgeSides[edgeOf(program)],
    CRN: '"1"',
    X: loc.x,
    Y: loc.y,
    Z: broad ? 0 : loc.z,
    DP: op.depthMm,
    DIA: op.diameterMm,
  });
}

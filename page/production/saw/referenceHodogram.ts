/*
 * Recognises one stored layout and answers with its stored list of 15 cuts; for other layouts the
 * answer is null. Nothing is calculated from the input: sheet and pieces are only compared with
 * constants, and the cuts are numbered in table order.
 */
import type { SawPiece, SawSheet } from "./sawInterchange";

export interface ReferenceHodogram {
  reference: string;
  operations: {
    number: number;
    /**
     * The direction in which the cut runs, unlike `Cut.axis`, which names the axis it crosses: the
     * first "X" cut is 2440 long at y 1210.
     */
    axis: "X" | "Y";
    xMm: number;
    /**
     * Strip cuts count down from the far edge: 1220 − 10 = 1210, then 1210 − 582 − 4.8 = 623.2.
     */
    yMm: number;
    cutLengthMm: number;
    kerfMm: number;
    stage: string;
    detail: string;
  }[];
  cutCount: number;
  partsFound: number;
  readyForMachine: false;
  note: string;
}

/** The one sheet whose cuts were confirmed at the saw: x, y, width and height of its pieces. */
const referenceSheet = { stockWidth: 2440, stockHeight: 1220, kerf: 4.8, trim: 10 } as const;
/**
 * Neighbours are exactly one kerf apart: 10 + 867 + 4.8 = 881.8 along x, and 10 + 582 + 4.8 =
 * 596.8 along y.
 */
const referencePieces = [
  [10, 10, 867, 582],
  [881.8, 10, 867, 582],
  [1753.6, 10, 75, 474],
  [1833.4, 10, 585, 470],
  [10, 596.8, 867, 582],
  [881.8, 596.8, 867, 582],
  [1753.6, 596.8, 585, 470],
] as const;

/** Axis, x, y, length, stage and detail of the cuts, in the saw's own order. */
const referenceCuts = [
  ["X", 0, 1210, 2440, "odvajanje-strafova", ""],
  ["X", 0, 623.2, 2440, "odvajanje-strafova", ""],
  ["X", 0, 36.4, 2440, "odvajanje-strafova", ""],
  ["Y", 2430, 0, 582, "prvi-straf", "krajcanje"],
  ["Y", 1558.2, 0, 582, "prvi-straf", "867"],
  ["Y", 686.4, 0, 582, "prvi-straf", "867"],
  ["Y", 606.6, 0, 582, "prvi-straf", "75"],
  ["Y", 16.8, 0, 582, "prvi-straf", "585"],
  ["X", 0, 478.8, 75, "dorada-prvog-strafa", "75×474"],
  ["X", 0, 474.8, 585, "dorada-prvog-strafa", "470×585"],
  ["Y", 2430, 0, 582, "drugi-straf", "krajcanje"],
  ["Y", 1558.2, 0, 582, "drugi-straf", "867"],
  ["Y", 686.4, 0, 582, "drugi-straf", "867"],
  ["Y", 96.6, 0, 582, "drugi-straf", "585"],
  ["X", 0, 474.8, 585, "dorada-drugog-strafa", "470×585"],
] as const;

/**
 * Absorbs rounding in stored coordinates; a difference of 0.003 still counts as equal.
 */
const isNear = (a: number, b: number) => Math.abs(a - b) <= 0.003;

/** The confirmed sequence when the sheet is the reference layout, else null. */
export function matchReferenceHodogram(
  sheet: SawSheet,
  pieces: readonly SawPiece[],
): ReferenceHodogram | null {
  const isSameSheet = (["stockWidth", "stockHeight", "kerf", "trim"] as const).every((field) =>
    isNear(sheet[field], referenceSheet[field]),
  );
  // Order, names and ids of the pieces don't matter. The reference pieces lie far more than the
  // tolerance apart, so each needs a piece of its own, and the equal count rules out extras.
  const isSameLayout =
    pieces.length === referencePieces.length &&
    referencePieces.every(([x, y, width, height]) =>
      pieces.some(
        (piece) =>
          isNear(piece.x, x) &&
          isNear(piece.y, y) &&
          isNear(piece.width, width) &&
          isNear(piece.height, height),
      ),
    );
  if (!isSameSheet || !isSameLayout) return null;
  return {
    reference: "HOMAG 15 rezova, dva štrafa, 7 komada",
    operations: referenceCuts.map(([axis, xMm, yMm, cutLengthMm, stage, detail], index) => ({
      number: index + 1,
      axis,
      xMm,
      yMm,
      cutLengthMm,
      kerfMm: referenceSheet.kerf,
      stage,
      detail,
    })),
    cutCount: referenceCuts.length,
    partsFound: referencePieces.length,
    readyForMachine: false,
    note: "Korisnikov potvrđeni redoslijed fizičkih rezova; za SAW PTN3 još nije potvrđena odgovarajuća strojna sintaksa.",
  };
}

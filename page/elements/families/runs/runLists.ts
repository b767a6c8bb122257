/*
 * Turns laid out worktops, plinths and double bottoms into part lists, with one line for each
 * piece. When an item has no segments, its own width stands for a single piece, so each list has
 * at least one line. The lists read what the layout stored in the item and compute no positions.
 * `plinthPieces` also serves the drawing of the plinth, so names and lengths agree in both.
 */
import {
  type DiagonalCutParts,
  type DoubleBottomItem,
  defaultDecor,
  type PlinthItem,
  type RunSegment,
  type WorktopItem,
} from "../../../shell/project/projectRecord";
import { worktopSegments } from "../../../shell/project/worktopSegments";
import type { ElementPartList, PartLine } from "../../partListRecords";
import { doubleBottomThickness } from "./doubleBottomLayout";
import { plinthThickness } from "./plinthLayout";
import { worktopThickness } from "./worktopLayout";

/** Worktops, plinths and double bottoms: one line for each piece that their layout left. */

export function buildWorktop(item: WorktopItem): ElementPartList {
  const { width = 1000, depth = 600, material = "F206 ST9", diagonalCutParts: diagonal } = item;
  const thickness = worktopThickness(item);
  const segments = worktopSegments(item);
  const pieces = segments.length > 0 ? segments : [{ length: width, depth }];
  // Names and pieces are matched by index below. Both have one entry when there are no segments,
  // and otherwise one for each segment.
  const names = worktopNames(thickness, segments);
  // A flag that is not set counts as an open end: with neither set there are 2, with one set there
  // is 1.
  const openEnds = [item.leftAgainstWall, item.rightAgainstWall].filter((wall) => !wall).length;
  const edges =
    openEnds === 0
      ? "Rezani krajevi su uz zid · bez ABS-a"
      : `${openEnds} rezani kraj ${material} ABS 1 mm`;
  const line = (name: string, length: number, pieceDepth = depth): PartLine => ({
    group: "Radna ploča",
    name,
    qty: 1,
    w: length,
    h: pieceDepth,
    grain: "Vodoravno",
    material: `${material} ${thickness} mm`,
    edges: diagonal
      ? "Tvornički obrađen prednji rub · CNC obris · spoj sa stražnjim trokutom"
      : edges,
  });
  // A diagonal cut replaces the segments altogether: only its main piece and its patch are listed.
  return {
    code: `RP ${thickness}`,
    width,
    height: thickness,
    depth,
    parts: diagonal
      ? diagonalPieces(diagonal, thickness).map(({ name, length, depth }) =>
          line(name, length, depth),
        )
      : pieces.map((piece, index) => line(names[index], piece.length, piece.depth)),
    hardware: [],
  };
}

/** Names of the pieces over rows; of the one slab when there are none. */
export function worktopNames(thickness: number, pieces: readonly RunSegment[] = []): string[] {
  const name = `Radna ploča ${thickness} mm`;
  if (pieces.length === 0) return [name];
  let row = 0;
  return pieces.map(({ stockPieceIndex }) => {
    // A new row starts at a piece without a stock index or with index 1. Indexes 1, 2, none, 1
    // give row 1 part 1, row 1 part 2, row 2, and row 3 part 1.
    if (!stockPieceIndex || stockPieceIndex === 1) row += 1;
    return `${name} · krak ${row}${stockPieceIndex ? ` · dio ${stockPieceIndex}` : ""}`;
  });
}

function diagonalPieces({ main, patch }: DiagonalCutParts, thickness: number) {
  const name = `Radna ploča ${thickness} mm`;
  // The second line appears only when the cut has a patch; both take their sizes from the stored
  // cut.
  return [
    { name: `${name} · glavni komad (tvornički prednji rub)`, ...main },
    ...(patch ? [{ name: `${name} · dodatni trokut (CNC iz restla)`, ...patch }] : []),
  ];
}

export function buildPlinth(item: PlinthItem): ElementPartList {
  const { width = 600, height = 95, depth = plinthThickness, material = "U702 PM" } = item;
  return {
    code: "COKL",
    width,
    height,
    depth,
    parts: plinthPieces(item).map(({ name, length }) => ({
      group: "Cokl",
      name,
      qty: 1,
      w: length,
      h: height,
      material: `${material} ${plinthThickness} mm`,
      edges: `Gornja duža ${material} ABS 1 mm`,
    })),
    hardware: [],
  };
}

/** The pieces of an automatically laid out plinth; else one board of its own length. */
export function plinthPieces({ autoLayout, segments = [], width = 600 }: PlinthItem) {
  const name = "Cokl kuhinje";
  // Segments may remain in a plinth that was cut by hand, so the flag is asked first: with a width
  // of 2000 and an old segment of 600, the piece is 2000 long.
  if (autoLayout === false || segments.length === 0) return [{ name, length: width }];
  // Keep one piece for each segment, in the same order: the drawing takes its boards from here by
  // the segment's index.
  return segments.map(({ length, runIndex, stockPieceIndex }, index) => ({
    name: `${name} · krak ${runIndex ?? index + 1}${stockPieceIndex ? ` · dio ${stockPieceIndex}` : ""}`,
    length,
  }));
}

export const doubleBottomName = "Dodatni pod gornjih elemenata";

export function buildDoubleBottom(item: DoubleBottomItem): ElementPartList {
  const { width = 600, depth = 330, material = defaultDecor, segments = [] } = item;
  const thickness = doubleBottomThickness(item);
  // The list is never empty, so `pieces[0]` below exists. It gives the width and depth of the
  // whole item, even when there are several pieces.
  const pieces: readonly Pick<RunSegment, "length" | "depth" | "arms">[] =
    segments.length > 0 ? segments : [{ length: width, depth }];
  // A piece without a depth takes the item's own in its part line, and only a piece with two arms
  // gets the note on its five-sided shape.
  return {
    code: "DUPLI POD",
    width: pieces[0].length,
    height: thickness,
    depth: pieces[0].depth,
    parts: pieces.map((piece) => ({
      group: "Dupli pod",
      name: doubleBottomName,
      qty: 1,
      w: piece.length,
      h: piece.depth ?? depth,
      material: `${material} ${thickness} mm`,
      edges: `Prednja duža ${material} ABS 1 mm`,
      ...(piece.arms && {
        note: `Peterokut; krakovi ${piece.arms.left} i ${piece.arms.right} mm spojeni kosinom`,
      }),
    })),
    hardware: [],
  };
}

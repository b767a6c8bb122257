/*
 * Builds a finished cutting result by hand, without running the optimiser, for tests that need
 * known positions. Pieces are stacked in strips from the trimmed corner, and the same walk fills
 * both the placements and the tree of cuts. The caller must choose pieces that fit, as nothing is
 * ever reported as unplaced.
 */
import { noTapes } from "../../page/elements/parts/splitEdgeTapes";
import type {
  CutTreeNode,
  CuttingPiece,
  OptimizedGroup,
  Placement,
} from "../../page/production/cutting/cuttingRecords";

const kerf = 4;

/** One sheet with a strip for each piece, from its lower trimmed corner up, and all rests as nodes. */
export function layInStrips(
  group: Partial<OptimizedGroup> & { material: string },
  pieces: readonly Partial<CuttingPiece>[],
): OptimizedGroup {
  const { sheetWidth = 2800, sheetHeight = 2070, trim = 10, thickness = 18 } = group;
  // Defaults replace only undefined. A null size counts as 0 here, while the returned group keeps
  // the null.
  const [length, width] = [sheetWidth ?? 0, sheetHeight ?? 0];
  const cutTree: CutTreeNode[] = [];
  const add = (parent: number | null, cut: number, type: number, box: number[]) => {
    const [x, y, w, h] = box;
    // Boxes without area are left out, so a piece that fills its strip leaves no rest. Type -2
    // marks a box that is divided further, -1 a rest, and other values are the piece's index.
    if (w > 0 && h > 0) cutTree.push({ node: cutTree.length, parent, cut, type, x, y, w, h });
    return cutTree.length - 1;
  };
  const sheet = add(null, 0, -2, [0, 0, length, width]);
  const plate = add(sheet, 0, -2, [trim, trim, length - 2 * trim, width - 2 * trim]);

  let y = trim;
  const placements = pieces.map((piece, index): Placement => {
    const { first = 100, second = 100 } = piece;
    const strip = add(plate, 1, -2, [trim, y, length - 2 * trim, second]);
    add(strip, 2, index, [trim, y, first, second]);
    // The saw takes its kerf before the rest begins: a piece 100 long on the default sheet leaves
    // a rest from 114, 2676 long.
    const rest = trim + first + kerf;
    add(strip, 2, -1, [rest, y, length - trim - rest, second]);
    // Later spreads win: a piece may replace the defaults, but not its computed position and size.
    const placement = {
      ...{ id: `0-${index}`, name: `Dio ${index}`, qty: 1, copy: 1, edgeTape: noTapes },
      ...({ allowRotation: true, grain: "slobodno okretanje", rotated: false } as const),
      ...piece,
      ...{ first, second, x: trim, y, w: first, h: second },
    };
    y += second + kerf;
    return placement;
  });
  // After two default pieces y is 218, so the last rest is 2070 - 10 - 218 = 1842 high.
  add(plate, 1, -1, [trim, y, length - 2 * trim, width - trim - y]);

  const usedArea = placements.reduce((sum, { w, h }) => sum + w * h, 0);
  const usableArea = (length - 2 * trim) * (width - 2 * trim);
  // Percent of the trimmed sheet: two default pieces cover 20,000 of 5,699,000 mm², about 0.35.
  const utilization = (100 * usedArea) / usableArea;
  // Fields of the given group win over the first defaults, but its result is replaced by the one
  // built here.
  return {
    ...{ supplier: "Elgrad", thickness, parts: [...pieces] as CuttingPiece[] },
    ...group,
    ...{ sheetWidth, sheetHeight },
    result: {
      ...{ sheetWidth: length, sheetHeight: width, kerf, trim, unplaced: [] },
      ...{ strategy: "", certificate: "" },
      sheets: [
        {
          index: 1,
          width: length,
          height: width,
          placements,
          cutTree,
          usedArea,
          usableArea,
          utilization,
        },
      ],
    },
  };
}

import {
  detectBoardSupplier,
  lookupBoardStock,
  type StockSheet,
} from "../../../materials/stockSheet";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import type { Range } from "../../ranges";

/** Long boards are cut only where cabinets meet or end, and only when their sheet is too short. */

export const stockFitEpsilon = 1e-6;

/** The longest piece that a sheet gives for a cross size; 0 when that fits neither way. */
export function usableStockLength({
  cross,
  stock,
  spanIsFirst = true,
  allowRotation = true,
  trim = 10,
}: {
  cross: number;
  stock: Pick<StockSheet, "sheetWidth" | "sheetHeight">;
  /** The piece's length runs along the sheet's long side, as its grain does. */
  spanIsFirst?: boolean;
  allowRotation?: boolean;
  trim?: number;
}): number {
  const { sheetWidth, sheetHeight } = stock;
  if (!sheetWidth || !sheetHeight) return Number.POSITIVE_INFINITY;
  const long = sheetWidth - 2 * trim;
  const short = sheetHeight - 2 * trim;
  const [asWanted, turned] = spanIsFirst ? [long, short] : [short, long];
  const fits = (length: number) => cross <= (length === long ? short : long) + stockFitEpsilon;
  return Math.max(0, ...[asWanted, ...(allowRotation ? [turned] : [])].filter(fits));
}

/** The same for an element's material, such as "W960 ST7 18 mm". */
export function maxStockLength(
  item: ProjectItem,
  material: string,
  cross: number,
  spanIsFirst: boolean,
  { project, optimizerTrim, isGrainLocked }: ElementContext,
): number {
  return usableStockLength({
    cross,
    stock: lookupBoardStock(material, detectBoardSupplier(item, project)),
    spanIsFirst,
    allowRotation: !isGrainLocked(material),
    trim: optimizerTrim,
  });
}

/** Where two cabinets of a row meet. */
export function runJointPositions(spans: readonly Range[]): number[] {
  const sorted = spans.filter(({ min, max }) => max > min).toSorted((a, b) => a.min - b.min);
  const joints: number[] = [];
  for (let next = 1; next < sorted.length; next += 1) {
    const [end, start] = [sorted[next - 1].max, sorted[next].min];
    const joint = (end + start) / 2;
    const isCovered = sorted.some(({ min, max }) => min < joint - 0.01 && max > joint + 0.01);
    const isKnown = joints.some((known) => Math.abs(known - joint) <= 0.01);
    if (Math.abs(end - start) <= 2 && !isCovered && !isKnown) joints.push(joint);
  }
  return joints;
}

/** As few pieces as the joints allow. A span that cannot be cut so stays whole. */
export function splitSpanAtJoints({
  min = 0,
  max,
  joints = [],
  maxLength = Number.POSITIVE_INFINITY,
}: {
  min?: number;
  max: number;
  joints?: readonly number[];
  maxLength?: number;
}): (Range & { length: number })[] {
  const piece = (from: number, to: number) => ({ min: from, max: to, length: to - from });
  const reach = maxLength + stockFitEpsilon;
  const pieces = [];
  let start = min;
  while (maxLength > 0 && max - start > reach) {
    const from = start;
    const within = joints.filter(
      (joint) =>
        joint > from + stockFitEpsilon && joint < max - stockFitEpsilon && joint - from <= reach,
    );
    if (within.length === 0) return [piece(min, max)];
    start = Math.max(...within);
    pieces.push(piece(from, start));
  }
  return [...pieces, piece(start, max)];
}

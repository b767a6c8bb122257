/*
 * Packs dimensions greedily into rows, so that the line and label of one don't run into those of
 * another in the same row. The order of the candidates decides which rows fill first, and a new
 * row opens only when none has room.
 */
import type { Point3 } from "../../elements/geometry";
import { clamp } from "../../shell/arithmetic";
import type { DimensionCandidate } from "./dimensionCandidates";

interface DimensionEntry {
  /** The stretch of paper that line and label occupy. */
  low: number;
  high: number;
  dimension: DimensionCandidate;
  labelCenter: number;
}

export type DimensionRow = DimensionEntry[];

const clearance = 1.5;

/** Puts each candidate into the first row that has room. Labels stay within `range` where they fit. */
export function stackDimensionRows(
  candidates: readonly DimensionCandidate[],
  paperPosition: (point: Point3) => number,
  labelWidth: (candidate: DimensionCandidate) => number,
  range?: { min: number; max: number },
): DimensionRow[] {
  const rows: DimensionRow[] = [];
  for (const dimension of candidates) {
    const [p, q] = [dimension.a, dimension.b].map(paperPosition);
    const half = labelWidth(dimension) / 2;
    const middle = (p + q) / 2;
    const labelCenter =
      range && range.max - range.min >= 2 * half
        ? clamp(middle, range.min + half, range.max - half)
        : middle;
    // With ends at 10 and 50 and a centred label 20 wide, the entry takes 8.5 to 51.5. Both
    // neighbours bring their clearance, so they stay 3 apart.
    const low = Math.min(p, q, labelCenter - half) - clearance;
    const high = Math.max(p, q, labelCenter + half) + clearance;
    const entry = { low, high, dimension, labelCenter };
    const row = rows.find((row) => row.every((other) => high <= other.low || low >= other.high));
    if (row) row.push(entry);
    else rows.push([entry]);
  }
  return rows;
}

/*
 * Declares the record of saw cuts on one sheet, and a function that throws on every call, so
 * callers get neither a record nor null.
 */
import type { CutSheet } from "../production/cuttingRecords";

/** What the panel saw cuts on one sheet. */
export interface CutMetrics {
  metres: number;
  passes: number;
  longitudinalMetres: number;
  transverseMetres: number;
  byStage: Record<number, number>;
  estimated: true;
  trimMetres: number | null;
  trimPasses?: number;
}

export function measureSawCuts(
  _sheet: Pick<CutSheet, "cutTree">,
  _kerf: number | undefined = 4,
): CutMetrics | null {
  throw new Error("Mjerenje rezova još nije ugrađeno.");
}

/*
 * Describes one priced line of a cutting estimate, counted in metres of sawing and labelled with a
 * board thickness band.
 */
import type { OptimizedGroup } from "../production/cuttingRecords";

export interface CuttingEstimateLine {
  name: string;
  boardThicknessBand: string;
  /** Metres of saw passes. */
  qty: number;
  unit: "m reza";
  unitPrice: number;
  total: number;
}

export function cuttingEstimateLines(_groups: readonly OptimizedGroup[]): CuttingEstimateLine[] {
  throw new Error("Procjena krojenja još nije ugrađena.");
}

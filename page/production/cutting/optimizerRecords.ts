import type { CuttingEstimateLine } from "../../partlists/costs/cuttingRates";

/** The user's exclusions from cutting; they belong to the project. */
export interface OptimizerPrefs {
  disabledGroups: string[];
  disabledPieces: string[];
  /** The piece that each key of `disabledPieces` meant when it was stored; older projects have none. */
  pieceMeanings?: Record<string, PieceMeaning>;
}

/**
 * Piece keys count positions, so after a deletion a key can refer to another panel. An element's part
 * is known by element and name, an imported row by its name and sizes.
 */
export interface PieceMeaning {
  itemId?: string;
  name: string;
  first?: number;
  second?: number;
}

/** Board, tape and cutting quantities of the last layout, stored with the project. */
export interface CostBasis {
  materials: {
    material: string;
    supplier: string | null;
    sheets: number;
    sheetAreaM2: number;
    parts: number;
    unitPriceEurM2: number | null;
  }[];
  tapes: EdgeTapeTotal[];
  cuttingServiceEstimate: CuttingEstimateLine[];
  note: string;
}

export interface EdgeTapeTotal {
  /** The tape's text as it was met first. */
  name: string;
  family: "ABS" | "MEL";
  metres: number;
}

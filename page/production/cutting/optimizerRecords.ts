import type { CuttingEstimateLine } from "../../partlists/costs/cuttingRates";

/** What the user leaves out of cutting; it belongs to the project, and undo doesn't change it. */
export interface OptimizerPrefs {
  disabledGroups: string[];
  /** The `optimizerKey` of each copy that is left out. */
  excludedPieces: string[];
  /** Only in projects of earlier versions, until `convertExclusions` has read them. */
  disabledPieces?: string[];
  pieceMeanings?: Record<string, PieceMeaning>;
}

/** What a key of `disabledPieces` meant: an element's part, or a row of an imported list. */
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

import type { CuttingEstimateLine } from "../../partlists/costs/cuttingRates";

/** The user's choices for cutting. They belong to the project, and undo doesn't change them. */
export interface OptimizerPrefs {
  disabledGroups: string[];
  /** The `optimizerKey` of each copy that is left out. */
  excludedPieces: string[];
  /** By material, whether it keeps its grain: for those that were to be cut when the user last chose. */
  grainLocks?: Record<string, boolean>;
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

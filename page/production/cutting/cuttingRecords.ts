import type { EdgeSlot, EdgeTapeSlots } from "../../elements/partListRecords";
import type { StockSheet } from "../../materials/stockSheet";

/** One piece to cut, or `qty` equal ones. Sizes are whole millimetres. */
export interface CuttingPiece {
  /**
   * "<list>-<line>": the position of the part list among the project's lists, and of the part line
   * among that list's lines with a quantity. Both count from 0.
   */
  id: string;
  /** Code of the element and name of the part: "D3L 600 · Dno". */
  name: string;
  qty: number;
  /** Size along the grain. */
  first: number;
  second: number;
  /** False when the grain must run along the sheet's length. */
  allowRotation: boolean;
  grain: "smjer goda" | "slobodno okretanje";
  edgeTape: EdgeTapeSlots;
  /** Length of a taped edge where it differs from the piece's side. */
  edgeLengths?: Partial<Record<EdgeSlot, number>>;
  /** The piece's identity, independent of its position: the element's id and the part's name. */
  itemId?: string;
  partName?: string;
  /** The name by which the user left the part out, where it has since been renamed. */
  partKeyName?: string;
  /** Only on the pieces of an imported cutting list, whose groups may mix decors. */
  material?: string;
  thickness?: number | null;
  /** Number of a single copy, from 1. */
  copy?: number;
  /** Identifies this copy when the user leaves it out. */
  optimizerKey?: string;
}

/** The pieces that are cut from one sheet format of one material. */
export interface MaterialGroup extends StockSheet {
  material: string;
  thickness: number | null;
  parts: CuttingPiece[];
}

/**
 * A piece on its sheet. x runs along the sheet's length, y along its width, both from the corner that
 * drawings show at the top left; w and h are what the piece takes along them.
 */
export interface Placement extends CuttingPiece {
  x: number;
  y: number;
  w: number;
  h: number;
  rotated: boolean;
}

/** A rectangle that the saw makes out of its parent. */
export interface CutTreeNode {
  node: number;
  /** Null for the whole sheet. */
  parent: number | null;
  /** 0 for the sheet and its trimmed plate, 1 for the strips, 2 and more below them. */
  cut: number;
  /** Position of the piece in the list that was solved, −1 for a rest, −2 for what is cut further. */
  type: number;
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface CutSheet {
  /** From 1. */
  index: number;
  width: number;
  height: number;
  placements: Placement[];
  cutTree: CutTreeNode[];
  usedArea: number;
  usableArea: number;
  /** Percent of the usable area. */
  utilization: number;
}

export interface CuttingResult {
  sheetWidth: number;
  sheetHeight: number;
  kerf: number;
  trim: number;
  sheets: CutSheet[];
  /** Always empty: a result holds every piece. Saw files have a place for them. */
  unplaced: CuttingPiece[];
  strategy: string;
  /** The solver's own record of the cuts, in millimetres. */
  certificate: string;
}

export interface OptimizedGroup extends MaterialGroup {
  result: CuttingResult;
}

/** The layout of the last successful optimisation. */
export interface CuttingLayout {
  groups: readonly OptimizedGroup[];
  /** Identifies the pieces of this layout, to detect that the project has changed. */
  fingerprint: string;
  /** How many of the present pieces the user left out, singly or with their material. */
  piecesLeftOut: number;
  /** Materials of the project's other parts, such as glass. */
  notFromSheets: readonly string[];
  /** The pieces come from an imported cutting list, not from the project. */
  isImported?: boolean;
}

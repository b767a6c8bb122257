import type { StockSheet } from "../materials/stockSheet";
import type { EvaluatedPart } from "./families/custom/customRecords";

/** The edges of a piece: both that run along its grain, then both across it. */
export const edgeSlots = [
  "Prva mjera 1",
  "Prva mjera 2",
  "Druga mjera 1",
  "Druga mjera 2",
] as const;
export type EdgeSlot = (typeof edgeSlots)[number];

/** Tape text for each edge, empty without a tape. Projects store the tapes of changed parts so. */
export type EdgeTapeSlots = Record<EdgeSlot, string>;

/** One panel to cut, or `qty` equal ones. The order of the lines is an identity: part keys follow it. */
export interface PartLine {
  group: string;
  name: string;
  /** The name that the keys of stored changes are formed from, where the line has since been renamed. */
  keyName?: string;
  qty: number;
  /**
   * How many copies the keys of stored changes count, where that is not `qty`: older projects were
   * drawn after a list with more or fewer of them.
   */
  keyedQty?: number;
  /** Finished sizes, exact; `wholeCutSizes` rounds them for saw and price. */
  w: number;
  h: number;
  /** Decor and thickness, such as "W960 ST7 18 mm". */
  material: string;
  edges: string;
  grain?: "Vodoravno" | "Okomito";
  note?: string;
  thickness?: number;
  /** Of a board laid along a slope, whose `w` is a blank's length; see `slopedBlankLength`. */
  riseShare?: number;
  cncContour?: {
    type: "L_NOTCH";
    blankWidth: number;
    blankDepth: number;
    notchWidth: number;
    notchDepth: number;
  };
  edgeTapes?: EdgeTapeSlots;
  edgeLengths?: Partial<Record<EdgeSlot, number>>;
  /** Texts of a generator that already hold a real decor; the finished list has none. */
  finalTexts?: readonly ("material" | "edges")[];
  /** Glass and fir: never cut from sheets. */
  notFromSheet?: boolean;
  /** Curved in two directions: its flat blank must be confirmed before anything is laid out. */
  requiresBlankValidation?: boolean;
  blankValidationReason?: string;
  // Lines of custom elements describe their part further.
  constructionRole?: string;
  shape?: EvaluatedPart["shape"];
  piecewrightContour?: Pick<
    EvaluatedPart,
    "shape" | "first" | "second" | "thickness" | "radius" | "radiusHeight" | "cutAngle"
  >;
  requiresSecondaryMachining?: boolean;
  piecewrightPartId?: string;
  piecewrightAxes?: { w: "w" | "h" | "d"; h: "w" | "h" | "d" };
}

export type LineName = Pick<PartLine, "name" | "keyName">;

/** A part line repeated by its quantity: one entry for one drawn panel. */
export interface ExpandedPartLine extends PartLine {
  displayName: string;
}

/** One article to buy. */
export interface HardwareLine {
  supplier: string;
  code: string;
  blumCode?: string;
  name: string;
  /** The name under which users have stored its price, where the line has since been renamed. */
  keyName?: string;
  /** The key under which users have stored its price, where that isn't formed from its article. */
  priceKind?: string;
  qty: number;
  unit: string;
  /** "c": the price counts for 100 pieces. */
  priceUnit?: string;
  unitPrice?: number | null;
  /** An imported element brought its price, which counts before those of the price tables. */
  hasOwnPrice?: boolean;
  status?: string;
  manufacturer?: string;
  catalogName?: string;
  catalogSource?: string;
  catalogConfirmed?: boolean;
  doorSide?: "left" | "right";
  selectedSupport?: boolean;
  /**
   * Part of the names of the part lines that it moves: fronts or drawers. When the user removes some of
   * them, their share of the quantity isn't bought.
   */
  moves?: string;
  /** Nothing fits the element: the name gives the reason, and nothing is bought. */
  impossible?: boolean;
  priceSource?: string;
  priceConfirmed?: boolean;
}

/** The boards to cut and the hardware to buy for one element. */
export interface ElementPartList {
  code: string;
  width?: number;
  height?: number;
  depth?: number;
  parts: PartLine[];
  hardware: HardwareLine[];
  drawerLayout?: unknown;
  regularDrawerLayout?: boolean;
  drawerSystem?: string;
  legHeight?: number;
  totalHeight?: number;
  /** Id of the item that the list belongs to; set when a project's lists are gathered. */
  itemId?: string;
  optimizerSupplier?: string | null;
  /** A worktop's own sheet. */
  optimizerSheet?: StockSheet;
}

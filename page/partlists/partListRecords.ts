/** Tape text for each edge of a piece: both edges along `w`, then both along `h`. Empty: no tape. */
export type EdgeTapeSlots = [string, string, string, string];

/** One panel to cut, or `qty` equal ones. The order of the lines is an identity: part keys follow it. */
export interface PartLine {
  group: string;
  name: string;
  qty: number;
  /** Finished sizes, exact; `wholeCutSizes` rounds them for saw and price. */
  w: number;
  h: number;
  /** Decor and thickness, such as "W960 ST7 18 mm". */
  material: string;
  edges: string;
  grain?: "Vodoravno" | "Okomito";
  note?: string;
  thickness?: number;
  cncContour?: {
    type: "L_NOTCH";
    blankWidth: number;
    blankDepth: number;
    notchWidth: number;
    notchDepth: number;
  };
  edgeTapes?: EdgeTapeSlots;
  edgeLengths?: number[];
  dbsSourceId?: string;
  /** Glass and fir: never cut from sheets. */
  notFromSheet?: boolean;
  piecewrightAxes?: { w: "w" | "h" | "d"; h: "w" | "h" | "d" };
}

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
  qty: number;
  unit: string;
  /** "c": the price counts for 100 pieces. */
  priceUnit?: string;
  unitPrice?: number | null;
  status?: string;
  manufacturer?: string;
  catalogName?: string;
  catalogSource?: string;
  catalogConfirmed?: boolean;
  doorSide?: "left" | "right";
  selectedSupport?: boolean;
  // added by the price resolution
  supplierCode?: string;
  supplierCodeConfirmed?: boolean;
  priceSource?: string;
  priceConfirmed?: boolean;
  priceCheckedAt?: string;
  pricingState?: string;
}

/** What one element is cut and bought from. */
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
  optimizerSheet?: unknown;
}

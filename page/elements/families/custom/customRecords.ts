import type { ItemFields } from "../../../shell/project/projectRecord";

/** A point in a panel's face: x across its second size, y across its first. */
export type FacePoint = readonly [x: number, y: number];

/** A line or curve drawn across a panel. Its points run from -0.5 to 0.5 in both directions. */
export interface CutProfile {
  type: "line" | "curve";
  /** Start and end; a curve also has the point that it passes halfway. */
  points: FacePoint[];
  /** Which of the two pieces is kept. */
  side: 0 | 1;
  /** The outline of the uncut panel. */
  base: FacePoint[];
}

export const partShapes = [
  "rectangle",
  "circle",
  "semicircle",
  "arch",
  "angled",
  "curved",
  "cut",
  "profileDoor",
] as const;

/** The formulas that every part has, each with the one that counts when the file gives none. */
export const defaultFormulas = {
  first: "T",
  second: "T",
  thickness: "T",
  x: "0",
  y: "0",
  z: "0",
  rx: "0",
  ry: "0",
  rz: "0",
};
export type FormulaName = keyof typeof defaultFormulas;

export interface HardwareArticle {
  name: string;
  code: string;
  supplier: string;
  unit: string;
  qty: 1;
  unitPrice?: number;
}

/** A part's properties, apart from its formulas. */
interface PartTraits {
  id: string;
  name: string;
  role: string;
  autoName: boolean;
  kind: "panel" | "hardware";
  /** A decor code. */
  material: string;
  orientation: "side" | "horizontal" | "front";
  grain: "first" | "second" | "none";
  color: string;
  shape: (typeof partShapes)[number];
  hidden: boolean;
  /** "envelope": a curved panel's sizes are straight chords; "arc": they follow the bend. */
  curveDimensions: "envelope" | "arc";
  cutProfile?: CutProfile;
  /** The tapes of four edges; `shapeEdgeLengths` says which edges these are. */
  edges: string[];
  // Only hardware has the rest.
  asset?: string;
  components?: HardwareArticle[];
  code?: string;
  supplier?: string;
  unit?: string;
  unitPrice?: number | null;
}

export type ShapeFormulaName = "radius" | "radiusHeight" | "cutAngle" | "profileDepth";
export type ElementPart = PartTraits & Record<FormulaName | ShapeFormulaName, string>;

export interface ElementParameter {
  name: string;
  value: string | number;
}

/** A checked element file. Items and their copies share it, so it is replaced and never changed. */
export interface PiecewrightElement {
  format: "piecewright-vt-element";
  version: 1;
  id: string;
  name: string;
  parameters: ElementParameter[];
  parts: ElementPart[];
  /** GLB models as data URLs. */
  assets: Record<string, string>;
}

export type BoxAxis = "w" | "h" | "d";

/** A part with numbers in place of its formulas. */
export interface EvaluatedPart extends PartTraits, Record<FormulaName | "cutAngle", number> {
  axes: Record<"first" | "second" | "thickness", BoxAxis>;
  size: Record<BoxAxis, number>;
  // Curved panels. The radii are inner ones, 0 where the panel is straight; the angles are radians.
  radius?: number;
  radiusHeight?: number;
  developedFirst?: number;
  developedSecond?: number;
  arcAngle?: number;
  arcAngleHeight?: number;
  doubleCurved?: boolean;
  // Cut panels. `first` and `second` measure the kept piece; the contour is relative to `blank`.
  cutContour?: FacePoint[];
  blank?: { first: number; second: number };
  // Profile doors: the section seen from above, in millimetres.
  profileDepth?: number;
  doorOutline?: FacePoint[];
}

/** By upper-case name. */
export type ParameterValues = Record<string, number>;

export interface EvaluatedElement {
  name: string;
  values: ParameterValues;
  parts: EvaluatedPart[];
}

export interface CustomAssemblyItem extends ItemFields {
  type: "customAssembly";
  /** As stored: `evaluateAssembly` checks it before its first use. */
  piecewright: PiecewrightElement;
  /** The formulas that the user typed, by upper-case parameter name. */
  modelParameters?: Record<string, string>;
  /** The parts before the first edit in Fx; "Vrati dio" restores one from here. */
  piecewrightOriginalParts?: ElementPart[];
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    customAssembly: CustomAssemblyItem;
  }
}

/** The prefix is stored in projects. */
export const partKeyOf = ({ id }: { id: string }): string => `qz-${id}`;

/** The colour of a part that has none of its own; it doesn't tint a decor. */
export const defaultPartColor = "#ecece8";

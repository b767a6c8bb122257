import type { Axis, Point3 } from "../../elements/geometry";

/** The papers' data from the 3D models, as plain records in the room's coordinates. */

export type Segment = readonly [Point3, Point3];
export type Triangle = readonly [Point3, Point3, Point3];

export interface Bounds {
  min: Point3;
  max: Point3;
}

export interface ElementSizes {
  width: number;
  height: number;
  depth: number;
}

export type BaseColor = "grey" | "black";

/** Red, green and blue of a metal table base on paper. */
export const baseColors = {
  grey: [211, 214, 216],
  black: [37, 38, 41],
} as const satisfies Record<BaseColor, unknown>;

/** The edges of a drawing. The optional lists have one entry for each segment. */
export interface ViewSegments {
  segments: Segment[];
  bounds: Bounds;
  shelfEdges?: boolean[];
  fullBackEdges?: boolean[];
  segmentBaseColors?: (BaseColor | null)[];
}

/** A hung door, in the coordinates of its element's edges. */
export interface HungDoor {
  middle: Point3;
  /** The middles of its hinges' cups, the highest first. */
  cups: Point3[];
}

/** A board or leg that gets dimensions. */
export interface ConstructionPart {
  itemId: string;
  shape: "panel" | "cylinder" | "sphere";
  edges: Segment[];
  bounds: Bounds;
  /** The triangles that are square to each axis. A cylinder has them only for its own axis. */
  faces: Record<Axis, Triangle[]>;
  /** The axes on which its box is thinnest. */
  normalAxes: Axis[];
  /** The same number for all parts of one drawer. */
  drawer: number | null;
  /** Part of a drawer, but not its front. */
  drawerInternal: boolean;
}

/** Coordinates closer than this are equal. */
export const tolerance = 0.05;

export const isSame = (a: number, b: number): boolean => Math.abs(a - b) <= tolerance;

export function boundsOf(points: readonly Point3[]): Bounds {
  const corner = (pick: (a: number, b: number) => number, start: number) => {
    const along = (axis: Axis) => points.reduce((found, point) => pick(found, point[axis]), start);
    return { x: along("x"), y: along("y"), z: along("z") };
  };
  return { min: corner(Math.min, Infinity), max: corner(Math.max, -Infinity) };
}

export const sizeOn = ({ min, max }: Bounds, axis: Axis): number => max[axis] - min[axis];

/** Width, height and depth in whole millimetres: "600/820/578". */
export const sizesText = ({ width, height, depth }: ElementSizes): string =>
  [width, height, depth].map(Math.round).join("/");

import type { Intersection, Mesh, Vector3 } from "three";
import type { Axis } from "../../../elements/geometry";

export type SnapKind =
  | "vertex"
  | "midpoint"
  | "edge"
  | "face"
  | "perpendicular"
  | "outside"
  | "axis"
  | "guide"
  | "intersection";

/** An exact point of the model, found under the pointer. Distances are pixels. */
export interface SnapResult {
  kind: SnapKind;
  point: Vector3;
  mesh?: Mesh;
  distance?: number;
  /** Ends of the edge or line. */
  a?: Vector3;
  b?: Vector3;
  /** The intersection directly under the pointer. */
  hit?: Intersection;
  /** Of the hit face, in the room. */
  normal?: Vector3;
  /** The point lies on this axis through the start of a measurement. */
  axis?: Axis;
  // of snaps to lines
  priority?: 0 | 1 | 2;
  line?: SnapLine;
  guideId?: string;
  surfaceNormal?: Vector3 | null;
}

/** A line that is no edge of the model: a guide without ends, a measurement with them. */
export interface SnapLine {
  a: Vector3;
  b: Vector3;
  infinite?: boolean;
  guideId?: string;
  surfaceNormal?: Vector3 | null;
  /** Index among the finished measurements. */
  measurementIndex?: number;
}

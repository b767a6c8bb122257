import { type Axis, axes, dot, middleOn, type PlanPoint, type Point3 } from "../elements/geometry";
import { isBetween } from "./measures";

export type Sign = -1 | 1;

/**
 * One panel of an element's model with its doors shut, in the element's frame: x across the width,
 * y up, z from the front to the rear.
 */
export interface PartBox {
  /** The part key. */
  id: string;
  /** The name of the panel's own line in the part list. */
  name: string;
  /** The name that the panel's slot has in its template; it may be a neighbour's. */
  slotName: string | null;
  templateId: string | null;
  min: Point3;
  max: Point3;
  size: Point3;
  /** The box in the panel's own axes, which differ from the element's on turned doors. */
  own: { centre: Point3; size: Point3; axes: Record<Axis, Point3> };
  /** Its sizes before the user's changes; absent on panels without a line in the part list. */
  sizeBeforeChanges?: Point3;
  /** True for a board that isn't a plain rectangle; absent on the same panels. */
  isShaped?: boolean;
  /**
   * Where the two arms of an L-shaped or five-sided panel end: z along the panel's -x edge, x along
   * its +z edge. On an L this point is the corner of the notch.
   */
  armEnds?: PlanPoint;
  movesWith?: "door" | "flap" | "drawer";
  /** The end of its own x axis at which a door hangs; absent on everything else. */
  hingeEdge?: Sign;
  cncStructuralRole?: string;
  cncCorner90Door?: "left" | "right";
  cncDiagonalDoor?: boolean;
}

/** A side panel; its inner face looks along `normalSign` on x. */
export interface CarcassSide {
  part: PartBox;
  normalSign: Sign;
}

/** A point at a face of a part; the normal points out of the part. */
export interface FaceSpot {
  part: PartBox;
  position: Point3;
  normal: Point3;
}

/** Markers float this far above their face. */
export const markerOffset = 0.7;

export const opposite = (sign: Sign): Sign => (sign > 0 ? -1 : 1);

export const thirdAxis = (a: Axis, b: Axis): Axis => axes.find((axis) => axis !== a && axis !== b)!;

export const unitVector = (axis: Axis, sign: number): Point3 => ({
  x: 0,
  y: 0,
  z: 0,
  [axis]: sign,
});

export const isNamed = ({ name }: PartBox, pattern: RegExp): boolean =>
  pattern.test(name.toLowerCase());

export const sideName = /stranic|bočna|bocna/;

/** The coordinate of the face that looks along `sign`. */
export const faceAt = (box: PartBox, axis: Axis, sign: Sign): number =>
  (sign > 0 ? box.max : box.min)[axis];

export const innerFace = ({ part, normalSign }: CarcassSide): number =>
  faceAt(part, "x", normalSign);

/** The distance between a face of `box` and the face of `other` that looks back at it. */
export const gapTo = (box: PartBox, axis: Axis, sign: Sign, other: PartBox): number =>
  Math.abs(faceAt(box, axis, sign) - faceAt(other, axis, opposite(sign)));

export function commonRange(a: PartBox, b: PartBox, axis: Axis): [from: number, to: number] {
  return [Math.max(a.min[axis], b.min[axis]), Math.min(a.max[axis], b.max[axis])];
}

/** Negative for a gap. */
export function overlap(a: PartBox, b: PartBox, axis: Axis): number {
  const [from, to] = commonRange(a, b, axis);
  return to - from;
}

export function wholeRange(boxes: readonly PartBox[], axis: Axis): [from: number, to: number] {
  return [
    Math.min(...boxes.map(({ min }) => min[axis])),
    Math.max(...boxes.map(({ max }) => max[axis])),
  ];
}

/** True when the value lies in the box's range, at least `margin` from both ends. */
export const holds = (box: PartBox, axis: Axis, value: number, margin = 0): boolean =>
  isBetween(value, box.min[axis] + margin, box.max[axis] - margin);

/** True when the box is far thinner along this axis than along the other two. */
export const isFlatIn = ({ size }: PartBox, axis: Axis): boolean =>
  axes.every((other) => other === axis || size[axis] < 0.3 * size[other]);

/** Doors and drawer fronts are boards of this thickness. */
export const hasFrontThickness = ({ size }: PartBox): boolean => isBetween(size.z, 12, 30);

/** A spot at a face. Coordinates that `at` leaves out are those of the part's middle. */
export function onFace(
  part: PartBox,
  [axis, sign]: readonly [Axis, Sign],
  at: Partial<Point3>,
  offset = markerOffset,
): FaceSpot {
  const centre = { x: middleOn(part, "x"), y: middleOn(part, "y"), z: middleOn(part, "z") };
  const position = { ...centre, ...at, [axis]: faceAt(part, axis, sign) + sign * offset };
  return { part, position, normal: unitVector(axis, sign) };
}

/** A point of the part's own frame, measured from its centre, in the element's frame. */
export function fromOwnFrame({ own }: PartBox, local: Point3): Point3 {
  const along = (axis: Axis) =>
    axes.reduce((sum, from) => sum + local[from] * own.axes[from][axis], own.centre[axis]);
  return { x: along("x"), y: along("y"), z: along("z") };
}

export function toOwnFrame({ own }: PartBox, { x, y, z }: Point3): Point3 {
  const offset = { x: x - own.centre.x, y: y - own.centre.y, z: z - own.centre.z };
  return { x: dot(offset, own.axes.x), y: dot(offset, own.axes.y), z: dot(offset, own.axes.z) };
}

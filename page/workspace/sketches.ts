import type { PulledPanelItem } from "../elements/families/pulledPanel/pulledPanelRecord";
import { circleOutline, rectangleOutline } from "../elements/families/pulledPanel/pulledShape";
import { isPlanPoint, type PlanPoint, planDistance } from "../elements/geometry";
import { toDegrees } from "../shell/arithmetic";
import { asList } from "../shell/asList";
import type { ProjectRecord, WallItem } from "../shell/project/projectRecord";

/** A shape drawn on the floor: a line or rectangle from `a` to `b`, or a circle about `a`. */
export interface SketchShape {
  kind: "drawLine" | "drawRectangle" | "drawCircle";
  a: PlanPoint;
  b: PlanPoint;
  radius?: number;
  /** Only in older projects, which show such a shape as a solid. */
  height?: number;
}

const middle = (a: PlanPoint, b: PlanPoint) => ({ x: (a.x + b.x) / 2, z: (a.z + b.z) / 2 });
const radiusOf = ({ a, b, radius }: SketchShape) => radius ?? planDistance(a, b);

/** The sketches that can be drawn and picked. Unreadable ones stay in the project, unused. */
export function readSketches({ sketchShapes }: ProjectRecord): SketchShape[] {
  return asList(sketchShapes).filter((shape) => {
    if (!isPlanPoint(shape?.a) || !isPlanPoint(shape.b)) return false;
    if (shape.kind !== "drawCircle") return ["drawLine", "drawRectangle"].includes(shape.kind);
    return Number.isFinite(radiusOf(shape)) && radiusOf(shape) > 0;
  });
}

/** A closed shape ends with its first point. */
export function sketchOutline(shape: SketchShape): PlanPoint[] {
  const { kind, a, b } = shape;
  if (kind === "drawLine") return [a, b];
  const points =
    kind === "drawCircle" ? circleOutline(a, radiusOf(shape), 64) : rectangleOutline(a, b);
  return [...points, points[0]];
}

/** Of the rectangles and circles that contain the point, the one drawn last. */
export function closedSketchAt(
  shapes: readonly SketchShape[],
  point: PlanPoint,
): SketchShape | undefined {
  return shapes.findLast((shape) => {
    const { kind, a, b } = shape;
    if (kind === "drawCircle") return planDistance(a, point) <= radiusOf(shape);
    const isBetween = (axis: "x" | "z") => (point[axis] - a[axis]) * (point[axis] - b[axis]) <= 0;
    return kind === "drawRectangle" && isBetween("x") && isBetween("z");
  });
}

export function pullPanel(shape: SketchShape, thickness: number, id: string): PulledPanelItem {
  const { kind, a, b } = shape;
  const panel = { id, type: "pulledPanel", height: thickness, y: 0, rotation: 0 } as const;
  if (kind === "drawCircle") {
    const size = { width: 2 * radiusOf(shape), depth: 2 * radiusOf(shape) };
    return { ...panel, profile: "circle", name: "Okrugla ploča", ...size, x: a.x, z: a.z };
  }
  const size = { width: Math.abs(b.x - a.x), depth: Math.abs(b.z - a.z) };
  return { ...panel, profile: "rectangle", name: "Pravokutna ploča", ...size, ...middle(a, b) };
}

/** The place and length of a wall that runs from the first point to the second. */
export function wallBetween(a: PlanPoint, b: PlanPoint): Partial<WallItem> {
  const rotation = toDegrees(Math.atan2(a.z - b.z, b.x - a.x));
  return { width: Math.max(1, Math.round(planDistance(a, b))), ...middle(a, b), rotation };
}

/** The corner opposite `a`: the pointer gives the direction, the typed lengths run along x and z. */
export function oppositeCorner(
  a: PlanPoint,
  towards: PlanPoint,
  [alongX, alongZ]: readonly number[],
): PlanPoint {
  return {
    x: a.x + Math.sign(towards.x - a.x) * alongX,
    z: a.z + Math.sign(towards.z - a.z) * alongZ,
  };
}

/** Exactly `count` positive lengths, separated by ":"; null for any other text. */
export function readLengths(text: string, count: number): number[] | null {
  const lengths = text.split(":").map((piece) => {
    return /^\d+([.,]\d+)?$/.test(piece.trim()) ? Number(piece.replace(",", ".")) : 0;
  });
  const isValid = lengths.every((length) => Number.isFinite(length) && length > 0);
  return isValid && lengths.length === count ? lengths : null;
}

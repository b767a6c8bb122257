import type { Axis, Point3 } from "../../elements/geometry";
import { type ConstructionPart, isSame, type Triangle } from "../models/modelRecords";

export const otherAxes = {
  x: ["y", "z"],
  y: ["x", "z"],
  z: ["x", "y"],
} as const satisfies Record<Axis, unknown>;

/**
 * Where the line through `point` along the axis crosses faces of the part squarely, in the axis's
 * order. A panel gives two hits: its entry and its exit.
 */
export function axisRayHits({ faces }: ConstructionPart, axis: Axis, point: Point3): Point3[] {
  return faces[axis]
    .flatMap((triangle) => crossing(triangle, axis, point) ?? [])
    .sort((a, b) => a - b)
    .filter((place, index, places) => index === 0 || !isSame(place, places[index - 1]))
    .map((place) => ({ x: point.x, y: point.y, z: point.z, [axis]: place }));
}

/** A line through the middle of a box face runs exactly between its two triangles. */
const onEdge = -1e-9;

/** The coordinate at which the line meets the triangle, by barycentric weights; null when it misses. */
function crossing([a, b, c]: Triangle, axis: Axis, point: Point3): number | null {
  const [u, v] = otherAxes[axis];
  const area = (p: Point3, q: Point3, r: Point3) =>
    (q[u] - p[u]) * (r[v] - p[v]) - (q[v] - p[v]) * (r[u] - p[u]);
  const whole = area(a, b, c);
  const weightA = area(point, b, c) / whole;
  const weightB = area(a, point, c) / whole;
  const weightC = 1 - weightA - weightB;
  if (!(Math.min(weightA, weightB, weightC) >= onEdge)) return null;
  return weightA * a[axis] + weightB * b[axis] + weightC * c[axis];
}

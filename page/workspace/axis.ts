import { type Axis, axes, type Point3 } from "../elements/geometry";

const colors = { x: "#d62f2f", y: "#168cff", z: "#28a745" } satisfies Record<Axis, string>;

/** Of measurements, markers and guides. */
export const axisColor = (axis: Axis | null): string => (axis ? colors[axis] : "#59635f");

/** The axis along which a movement mainly runs; null for short and slanting ones. */
export function dominantAxis(vector: Point3, share = 0.82): Axis | null {
  const length = Math.hypot(vector.x, vector.y, vector.z);
  if (length <= 3) return null;
  const main = axes.reduce((best, axis) =>
    Math.abs(vector[axis]) > Math.abs(vector[best]) ? axis : best,
  );
  return Math.abs(vector[main]) >= share * length ? main : null;
}

import { dot, type Point3 } from "../../elements/geometry";
import type { Bounds } from "./modelRecords";

/** Maps a point of the room to the drawing plane, whose y points up. */
export type Projection = (point: Point3) => { x: number; y: number };

/** From the front, where x runs to the left, as in the 3D view. Depth recedes to the upper left. */
export const obliqueProjection =
  ({ min }: Bounds): Projection =>
  ({ x, y, z }) => ({ x: -x - 0.48 * (z - min.z), y: y + 0.27 * (z - min.z) });

/** The technical drawing looks at the furniture from the front and above; `direction` points to the eye. */
export function perspectiveViewBasis(): Record<"direction" | "right" | "up", Point3> {
  const direction = normalised({ x: 1, y: 0.7, z: -1 });
  const right = normalised(cross({ x: 0, y: 1, z: 0 }, direction));
  return { direction, right, up: cross(direction, right) };
}

export function perspectiveProjection(): Projection {
  const { right, up } = perspectiveViewBasis();
  return (point) => ({ x: dot(point, right), y: dot(point, up) });
}

const cross = (a: Point3, b: Point3): Point3 => ({
  x: a.y * b.z - a.z * b.y,
  y: a.z * b.x - a.x * b.z,
  z: a.x * b.y - a.y * b.x,
});

function normalised({ x, y, z }: Point3): Point3 {
  const length = Math.hypot(x, y, z);
  return { x: x / length, y: y / length, z: z / length };
}

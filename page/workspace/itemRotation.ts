import { type Axis, type PlanPoint, planAxes, planDelta } from "../elements/geometry";
import { sixDecimals, toDegrees, toRadians } from "../shell/arithmetic";

/** Degrees from which a direction is attracted. */
export const magnet = 6;

/** The stored form of an angle: 0 to 359, whole degrees, right angles within 6 degrees. */
function snapRotationDegrees(angle: number): number {
  const turn = ((angle % 360) + 360) % 360;
  const quarter = Math.round(turn / 90) * 90;
  return (Math.abs(turn - quarter) <= magnet ? quarter : Math.round(turn)) % 360;
}

/** Turns a place about the pivot, as an item with that change of its `rotation` turns. */
export function turnedAbout(pivot: PlanPoint, place: PlanPoint, degrees: number): PlanPoint {
  const { x, z } = planDelta(place, pivot);
  const axes = planAxes(degrees);
  return {
    x: pivot.x + axes.x.x * x + axes.z.x * z,
    z: pivot.z + axes.x.z * x + axes.z.z * z,
  };
}

export interface Placed {
  x: number;
  z: number;
  rotation: number;
}

/**
 * Turns an item about a pivot. The stored rotation is settled first and the place turned by exactly
 * that much, so that the pivot stays where it is. `applied` is the angle really turned.
 */
export function turnItem(
  start: Placed,
  pivot: PlanPoint,
  degrees: number,
): Placed & { applied: number } {
  const rotation = snapRotationDegrees(start.rotation + snapRotationDegrees(degrees));
  const applied = (((rotation - start.rotation) % 360) + 360) % 360;
  return { ...turnedExactly(start, pivot, applied), rotation, applied };
}

/** Turns an item about a pivot by exactly this angle, without snapping. */
export function turnedExactly(start: Placed, pivot: PlanPoint, degrees: number): Placed {
  const { x, z } = turnedAbout(pivot, start, degrees);
  const rotation = sixDecimals(start.rotation + degrees) % 360;
  return { x: Math.round(x), z: Math.round(z), rotation };
}

/** The angle about the vertical from one direction to another. */
export function angleBetween(from: PlanPoint, to: PlanPoint): number {
  const across = from.z * to.x - from.x * to.z;
  return toDegrees(Math.atan2(across, from.x * to.x + from.z * to.z));
}

/** Snaps a direction to an axis of the room when it is close to one. */
export function snapToRoomAxis(direction: PlanPoint): {
  direction: PlanPoint;
  axis: Extract<Axis, "x" | "z"> | null;
} {
  const angle = toDegrees(Math.atan2(direction.z, direction.x));
  const quarter = Math.round(angle / 90) * 90;
  if (Math.abs(angle - quarter) > magnet) return { direction, axis: null };
  const length = Math.hypot(direction.x, direction.z);
  const [cos, sin] = [Math.cos(toRadians(quarter)), Math.sin(toRadians(quarter))].map(Math.round);
  return { direction: { x: cos * length, z: sin * length }, axis: sin === 0 ? "x" : "z" };
}

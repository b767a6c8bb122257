import { type PlanPoint, planDot } from "./geometry";
import { type Range, rangeOf } from "./ranges";

/** A box seen from above: along two directions of the plan, measured from the room's origin. */
export interface PlanBox {
  /** To the left of someone who stands before it. */
  left: PlanPoint;
  back: PlanPoint;
  across: Range;
  deep: Range;
}

const cornersOf = ({ left, back, across, deep }: PlanBox): PlanPoint[] =>
  [
    [across.min, deep.min],
    [across.max, deep.min],
    [across.max, deep.max],
    [across.min, deep.max],
  ].map(([u, v]) => ({ x: left.x * u + back.x * v, z: left.z * u + back.z * v }));

/** Where a box lies along a direction. */
export const reachAlong = (box: PlanBox, direction: PlanPoint): Range =>
  rangeOf(...cornersOf(box).map((corner) => planDot(corner, direction)));

/** Where a box lies along a direction, as far as it is within a strip. Null for one beside the strip. */
export function reachWithin(
  box: PlanBox,
  direction: PlanPoint,
  strip: Range & { across: PlanPoint },
): Range | null {
  const corners = cornersOf(box).map((corner) => ({
    u: planDot(corner, direction),
    v: planDot(corner, strip.across),
  }));
  const places = corners.flatMap((corner, index) => {
    const last = corners.at(index - 1)!;
    const crossings = [strip.min, strip.max]
      .filter((v) => (corner.v - v) * (last.v - v) < 0)
      .map((v) => corner.u + ((last.u - corner.u) * (v - corner.v)) / (last.v - corner.v));
    const isInside = corner.v >= strip.min && corner.v <= strip.max;
    return isInside ? [corner.u, ...crossings] : crossings;
  });
  return places.length > 0 ? rangeOf(...places) : null;
}

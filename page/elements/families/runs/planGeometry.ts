import type { PlanPoint } from "../../geometry";

/**
 * Rows of furniture are laid out in a frame of their own: `u` runs along the row, `v` from front to
 * rear of an unrotated unit in that frame. Frames are turned by quarter turns.
 */
interface FramePoint {
  u: number;
  v: number;
}

export interface Range {
  min: number;
  max: number;
}

export interface FrameBox {
  u: Range;
  v: Range;
}

const cosines = [1, 0, -1, 0];
const sines = [0, 1, 0, -1];

/** 0 to 3; 45 degrees are rounded up to a quarter turn. */
export function quarterTurns(rotation = 0): number {
  return ((Math.round(rotation / 90) % 4) + 4) % 4;
}

export function intoFrame(turns: number, { x, z }: PlanPoint): FramePoint {
  const [cos, sin] = [cosines[turns], sines[turns]];
  return { u: cos * x - sin * z, v: sin * x + cos * z };
}

export function outOfFrame(turns: number, { u, v }: FramePoint): PlanPoint {
  const [cos, sin] = [cosines[turns], sines[turns]];
  return { x: cos * u + sin * v, z: cos * v - sin * u };
}

/** Converts a box from one frame to another; `origin` is the first frame's origin in the room. */
export function boxBetweenFrames(
  from: number,
  to: number,
  { u, v }: FrameBox,
  origin: PlanPoint = { x: 0, z: 0 },
): FrameBox {
  const [a, b] = [
    { u: u.min, v: v.min },
    { u: u.max, v: v.max },
  ].map((corner) => {
    const { x, z } = outOfFrame(from, corner);
    return intoFrame(to, { x: x + origin.x, z: z + origin.z });
  });
  return { u: rangeOf(a.u, b.u), v: rangeOf(a.v, b.v) };
}

export const rangeOf = (...values: readonly number[]): Range => ({
  min: Math.min(...values),
  max: Math.max(...values),
});

export const middleOf = ({ min, max }: Range): number => (min + max) / 2;

/** The overlap of two ranges; negative for a gap. */
export const overlapOf = (a: Range, b: Range): number =>
  Math.min(a.max, b.max) - Math.max(a.min, b.min);

import type { PlanPoint } from "../../geometry";
import type { Range } from "../../ranges";

/**
 * Rows of furniture are laid out in a frame of their own: `u` runs along the row, `v` from front to
 * rear of an unrotated unit in that frame. Frames are turned by quarter turns.
 */
export interface FramePoint {
  u: number;
  v: number;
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
  const { u: shiftU, v: shiftV } = intoFrame(to, origin);
  const turns = (from - to + 4) % 4;
  const [along, across] = turns % 2 === 0 ? [u, v] : [v, u];
  return {
    u: turns < 2 ? moved(along, shiftU) : mirrored(along, shiftU),
    v: turns % 3 === 0 ? moved(across, shiftV) : mirrored(across, shiftV),
  };
}

const moved = ({ min, max }: Range, by: number): Range => ({ min: by + min, max: by + max });
const mirrored = ({ min, max }: Range, by: number): Range => ({ min: by - max, max: by - min });

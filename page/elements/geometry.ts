/*
 * Vector helpers for points in space and in the floor plane, which is spanned by x and z. They
 * return new values and leave their arguments unchanged.
 */
import { toRadians } from "../shell/arithmetic";
import { isRecord } from "../shell/isRecord";

export interface Point3 {
  x: number;
  y: number;
  z: number;
}

export type Axis = keyof Point3;
export const axes = ["x", "y", "z"] as const;

/** A point in the floor plane. */
export interface PlanPoint {
  x: number;
  z: number;
}

export const point = (x: number, y: number, z: number): Point3 => ({ x, y, z });

/**
 * Rejects NaN, infinity and numbers held as text; further properties are allowed.
 */
export const isPlanPoint = (value: unknown): value is PlanPoint =>
  isRecord(value) && Number.isFinite(value.x) && Number.isFinite(value.z);

export const dot = (a: Point3, b: Point3): number => a.x * b.x + a.y * b.y + a.z * b.z;

/** The middle of a box along one axis. */
export const middleOn = ({ min, max }: { min: Point3; max: Point3 }, axis: Axis): number =>
  (min[axis] + max[axis]) / 2;

export const planDot = (a: PlanPoint, b: PlanPoint): number => a.x * b.x + a.z * b.z;
/**
 * The sign tells the turn: +x with +z gives 1, the reverse order -1.
 */
export const planCross = (a: PlanPoint, b: PlanPoint): number => a.x * b.z - a.z * b.x;
export const planLength = ({ x, z }: PlanPoint): number => Math.hypot(x, z);
export const planDistance = (a: PlanPoint, b: PlanPoint): number =>
  Math.hypot(a.x - b.x, a.z - b.z);

/**
 * Points from `b` to `a`.
 */
export const planDelta = (a: PlanPoint, b: PlanPoint): PlanPoint => ({
  x: a.x - b.x,
  z: a.z - b.z,
});

/**
 * `factor` is a distance only if `direction` has length 1.
 */
export const planAdvance = (from: PlanPoint, direction: PlanPoint, factor: number): PlanPoint => ({
  x: from.x + factor * direction.x,
  z: from.z + factor * direction.z,
});

/** The local +x and +z of an item turned by that many degrees. */
export function planAxes(rotation: number): { x: PlanPoint; z: PlanPoint } {
  // At 90 degrees local +x becomes (0, -1) and local +z becomes (1, 0), apart from rounding.
  const [cos, sin] = [Math.cos(toRadians(rotation)), Math.sin(toRadians(rotation))];
  return { x: { x: cos, z: -sin }, z: { x: sin, z: cos } };
}

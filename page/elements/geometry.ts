import { isRecord } from "../shell/isRecord";
export interface Point3 {
  x: number;
  y: number;
  z: number;
}

/** A point in the floor plane. */
export interface PlanPoint {
  x: number;
  z: number;
}

export const point = (x: number, y: number, z: number): Point3 => ({ x, y, z });

/** Stored places are free of the dust that turning and projecting leaves. */
export const sixDecimals = (value: number): number => Math.round(value * 1e6) / 1e6;

export const isPlanPoint = (value: unknown): value is PlanPoint =>
  isRecord(value) && Number.isFinite(value.x) && Number.isFinite(value.z);

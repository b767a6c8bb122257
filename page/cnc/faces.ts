import { isBetween, isPositive } from "./measures";

/**
 * Faces are named after a part's own axes. A local point is measured from the part's centre; a face
 * point (u, v) from its minimum edges, with u along the lower of the face's two axes.
 */
export const faces = ["X-", "X+", "Y-", "Y+", "Z-", "Z+"] as const;
export type Face = (typeof faces)[number];

export type AxisIndex = 0 | 1 | 2;
export type Uv = readonly [number, number];
export type Xyz = readonly [number, number, number];

interface FaceAxes {
  axis: AxisIndex;
  sign: -1 | 1;
  u: AxisIndex;
  v: AxisIndex;
}

export const faceAxes: Readonly<Record<Face, FaceAxes>> = {
  "X-": { axis: 0, sign: -1, u: 1, v: 2 },
  "X+": { axis: 0, sign: 1, u: 1, v: 2 },
  "Y-": { axis: 1, sign: -1, u: 0, v: 2 },
  "Y+": { axis: 1, sign: 1, u: 0, v: 2 },
  "Z-": { axis: 2, sign: -1, u: 0, v: 1 },
  "Z+": { axis: 2, sign: 1, u: 0, v: 1 },
};

/** The fields of a part that the face rules need. */
export interface SizedPart {
  id: string;
  manufacturingId?: string;
  dimensionsMm: Xyz;
}

export const isFace = (value: unknown): value is Face => faces.includes(value as Face);

const isNumberList = (value: unknown, length: number) =>
  Array.isArray(value) && value.length === length && value.every(Number.isFinite);
export const isUv = (value: unknown): value is Uv => isNumberList(value, 2);
export const isXyz = (value: unknown): value is Xyz => isNumberList(value, 3);
export const areSizes = (value: unknown): value is Xyz => isXyz(value) && value.every(isPositive);

export const partById = <Part extends SizedPart>(
  parts: readonly Part[],
  id: unknown,
): Part | undefined => parts.find((part) => part.id === id);

/** The sizes of the part that an operation names; null unless its part and face are both usable. */
export function partSizesOf(
  parts: readonly SizedPart[],
  { partId, face }: { partId: string; face: Face },
): Xyz | null {
  const sizes = partById(parts, partId)?.dimensionsMm;
  return isFace(face) && areSizes(sizes) ? sizes : null;
}

export const faceKey = ({ partId, face }: { partId: string | null; face: Face | null }): string =>
  `${partId}:${face}`;

/** The face in a file name: "Xplus", "Zminus". */
export const faceWord = (face: Face): string => face.replace("+", "plus").replace("-", "minus");

export function faceSize(sizes: Xyz, face: Face): Uv {
  const { u, v } = faceAxes[face];
  return [sizes[u], sizes[v]];
}

export const isOnFace = ([u, v]: Uv, [width, height]: Uv, tolerance = 0): boolean =>
  isBetween(u, -tolerance, width + tolerance) && isBetween(v, -tolerance, height + tolerance);

export const uvDistance = (a: Uv, b: Uv): number => Math.hypot(a[0] - b[0], a[1] - b[1]);

export function facePoint(sizes: Xyz, face: Face, local: Xyz): Uv {
  const { u, v } = faceAxes[face];
  return [local[u] + sizes[u] / 2, local[v] + sizes[v] / 2];
}

export function localPoint(sizes: Xyz, face: Face, uv: Uv): Xyz {
  const { u, v } = faceAxes[face];
  const local: [number, number, number] = [0, 0, 0];
  local[u] = uv[0] - sizes[u] / 2;
  local[v] = uv[1] - sizes[v] / 2;
  return ontoFace(sizes, face, local);
}

/** The local point moved onto the plane of the face. */
export function ontoFace(sizes: Xyz, face: Face, local: Xyz): Xyz {
  const { axis, sign } = faceAxes[face];
  const moved: [number, number, number] = [...local];
  moved[axis] = (sign * sizes[axis]) / 2;
  return moved;
}

/** The distance of a local point from the plane of the face, signed along the face's axis. */
export function planeOffset(sizes: Xyz, face: Face, local: Xyz): number {
  const { axis, sign } = faceAxes[face];
  return local[axis] - (sign * sizes[axis]) / 2;
}

/** The direction in which a tool enters the face. */
export function inwardDirection(face: Face): Xyz {
  const { axis, sign } = faceAxes[face];
  const direction: [number, number, number] = [0, 0, 0];
  direction[axis] = -sign;
  return direction;
}

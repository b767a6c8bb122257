import { isRecord } from "../../../shell/isRecord";
import { closestPointOnOutline, cornersBetween, polygonArea } from "../../cuts/splitOutline";
import type { PlanPoint } from "../../geometry";
import type { CutProfile, FacePoint } from "./customRecords";

const unitSquareOutline: FacePoint[] = [
  [-0.5, -0.5],
  [0.5, -0.5],
  [0.5, 0.5],
  [-0.5, 0.5],
];

// The shared outline functions work on plan points.
const asPlan = ([x, z]: FacePoint): PlanPoint => ({ x, z });
const asFace = ({ x, z }: PlanPoint): FacePoint => [x, z];
const distance = (a: FacePoint, b: FacePoint) => Math.hypot(a[0] - b[0], a[1] - b[1]);

export function checkCutProfile(profile: unknown): CutProfile {
  const { type, points, side, base = unitSquareOutline } = isRecord(profile) ? profile : {};
  if (
    (type !== "line" && type !== "curve") ||
    !Array.isArray(points) ||
    points.length !== (type === "line" ? 2 : 3)
  ) {
    throw new Error("Neispravan profil reza.");
  }
  const checked: CutProfile = {
    type,
    points: points.map(readPoint),
    side: side === 1 ? 1 : 0,
    base: Array.isArray(base) ? base.map(readPoint) : [],
  };
  if (checked.base.length < 3 || checked.base.length > 2048)
    throw new Error("Neispravan obris ploče.");

  const [start, end] = checked.points;
  const outline = checked.base.map(asPlan);
  const offOutline = (point: FacePoint) => closestPointOnOutline(outline, asPlan(point)).distance;
  if (distance(start, end) < 1e-6) throw new Error("Početak i kraj reza moraju biti različiti.");
  if (offOutline(start) > 1e-5 || offOutline(end) > 1e-5) {
    throw new Error("Početak i kraj reza postavi na rub ploče.");
  }
  if (
    cutCurvePoints(checked).some((point) => !isEnclosed(point, outline) && offOutline(point) > 1e-7)
  ) {
    throw new Error("Krivulja izlazi izvan ploče. Pomakni srednju točku.");
  }
  return checked;
}

function readPoint(point: unknown): FacePoint {
  const isOnPanel = (value: unknown) => typeof value === "number" && Math.abs(value) <= 0.50001;
  if (!Array.isArray(point) || point.length !== 2 || !point.every(isOnPanel)) {
    throw new Error("Točke reza moraju biti na ploči.");
  }
  return [point[0], point[1]];
}

/** The even-odd rule: a ray from an inner point crosses the outline an odd number of times. */
function isEnclosed([x, z]: FacePoint, outline: readonly PlanPoint[]): boolean {
  let isInside = false;
  let from = outline[outline.length - 1];
  for (const to of outline) {
    const spansRay = from.z > z !== to.z > z;
    if (spansRay && x < from.x + ((to.x - from.x) * (z - from.z)) / (to.z - from.z))
      isInside = !isInside;
    from = to;
  }
  return isInside;
}

/** A curve is the quadratic Bézier curve that passes its middle point halfway. */
export function cutCurvePoints({ type, points }: CutProfile, segments = 96): FacePoint[] {
  const [start, end, middle] = points;
  if (type === "line") return [start, end];
  return Array.from({ length: segments + 1 }, (_, step) => {
    const t = step / segments;
    const along = (axis: 0 | 1) => {
      const control = 2 * middle[axis] - (start[axis] + end[axis]) / 2;
      return (1 - t) ** 2 * start[axis] + 2 * (1 - t) * t * control + t ** 2 * end[axis];
    };
    return [along(0), along(1)];
  });
}

/** The outline of the piece that the cut keeps. */
export function cutProfileContour(profile: CutProfile): FacePoint[] {
  const curve = cutCurvePoints(profile);
  if (profile.side === 1) curve.reverse();
  const outline = profile.base.map(asPlan);
  const [start, end] = [curve[0], curve[curve.length - 1]].map((point) =>
    closestPointOnOutline(outline, asPlan(point)),
  );
  const path = [...curve, ...[...cornersBetween(outline, end, start), start.point].map(asFace)];
  const contour = path.filter(
    (point, index) => index === 0 || distance(point, path[index - 1]) > 1e-8,
  );
  if (distance(contour[0], contour[contour.length - 1]) <= 1e-8) contour.pop();
  if (polygonArea(contour.map(asPlan)) < 1e-7) throw new Error("Rez ne odvaja dio ploče.");
  return contour;
}

/** The section of a door that follows the drawn edge, in millimetres: x across its width, y along its depth. */
export function profileDoorOutline(
  profile: CutProfile,
  width: number,
  depth: number,
  thickness: number,
): FacePoint[] {
  const curve = cutCurvePoints(profile).map(([x, y]): FacePoint => [y * width, x * depth]);
  const offset = profile.side === 0 ? thickness : -thickness;
  const otherFace = curve.map((point, index): FacePoint => {
    const [before, after] = [curve[index - 1] ?? point, curve[index + 1] ?? point];
    const scale = offset / (distance(before, after) || 1);
    return [point[0] + scale * (after[1] - before[1]), point[1] - scale * (after[0] - before[0])];
  });
  let band = [...curve, ...otherFace.reverse()];
  for (const [axis, half] of [
    [0, width / 2],
    [1, depth / 2],
  ] as const) {
    band = clip(band, (point) => half + point[axis]);
    band = clip(band, (point) => half - point[axis]);
  }
  if (band.length < 3 || polygonArea(band.map(asPlan)) < 0.001) {
    throw new Error("Debljina vrata ne odgovara odabranom rubu.");
  }
  return band;
}

/** Keeps the part of a polygon on one side of a line; `inside` is a point's signed distance from it. */
function clip(polygon: readonly FacePoint[], inside: (point: FacePoint) => number): FacePoint[] {
  return polygon.flatMap((from, index) => {
    const to = polygon[(index + 1) % polygon.length];
    const [isFromKept, isToKept] = [from, to].map((point) => inside(point) >= -1e-8);
    const kept = isFromKept ? [from] : [];
    if (isFromKept === isToKept) return kept;
    const t = inside(from) / (inside(from) - inside(to));
    return [...kept, [from[0] + t * (to[0] - from[0]), from[1] + t * (to[1] - from[1])] as const];
  });
}

/** How far the points reach along x (0) or y (1). */
export function extentOf(points: readonly FacePoint[], axis: 0 | 1): number {
  const values = points.map((point) => point[axis]);
  return Math.max(...values) - Math.min(...values);
}

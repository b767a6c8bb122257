/*
 * Holds the end of a measurement on a line through its start that runs along an axis. With a lock
 * only that axis is tried; otherwise the axes compete by pixel distance, unless the snap already
 * lies on one or is an exact point. The pointer's ray goes into a shared raycaster that
 * `pointOnAxis` reads, so it must be aimed before the loop.
 */
import { type Camera, Raycaster, Vector3 } from "three";
import { type Axis, axes } from "../../../elements/geometry";
import { type ClientPoint, Screen, type ViewElement } from "../screen";
import { perpendicularFootOnFace, worldNormal } from "./snapPicker";
import type { SnapKind, SnapResult } from "./snapResult";

const units: Record<Axis, Vector3> = {
  x: new Vector3(1, 0, 0),
  y: new Vector3(0, 1, 0),
  z: new Vector3(0, 0, 1),
};
/** Points that the user aims at exactly win over the axis lines. */
const exactKinds: ReadonlySet<SnapKind> = new Set([
  "vertex",
  "midpoint",
  "edge",
  "guide",
  "intersection",
]);
const raycaster = new Raycaster();

/** Moves a snap onto one of the axis lines through the start of a measurement. */
export function applyAxisLock(
  event: ClientPoint,
  start: Vector3 | null,
  camera: Camera,
  element: ViewElement,
  snap: SnapResult | null,
  lock: Axis | null = null,
): SnapResult | null {
  if (!start) return snap;
  if (!lock && snap) {
    // From (0, 0, 0) to (500, 0, 0) only x differs, so the snap keeps its point and merely gains
    // the axis.
    const axis = snap.kind === "outside" ? null : onlyDifference(start, snap.point);
    if (axis) return { ...snap, axis };
    if (exactKinds.has(snap.kind)) return snap;
  }
  const screen = new Screen(camera, element, event);
  const startPixel = screen.project(start);
  screen.aim(raycaster.ray);
  let best: (SnapResult & { distance: number }) | null = null;
  for (const axis of lock ? [lock] : axes) {
    const point = pointOnAxis(axis, start, snap, lock !== null);
    const pixel = point && screen.project(point);
    if (!point || !pixel) continue;
    const distance = Math.hypot(pixel.x - screen.pointer.x, pixel.y - screen.pointer.y);
    if (!lock) {
      const fromStart = startPixel
        ? Math.hypot(pixel.x - startPixel.x, pixel.y - startPixel.y)
        : Number.POSITIVE_INFINITY;
      // Close to the start the axis lines run together on the screen, so a point within 8 pixels
      // of it would pick an axis by chance.
      if (distance > 12 || fromStart < 8) continue;
    }
    if (!best || distance < best.distance) best = { kind: "axis", axis, point, distance };
  }
  return best ?? snap;
}

/** The one coordinate in which two points differ. */
function onlyDifference(a: Vector3, b: Vector3): Axis | null {
  const different = axes.filter((axis) => Math.abs(a[axis] - b[axis]) > 0.000001);
  return different.length === 1 ? different[0] : null;
}

function pointOnAxis(
  axis: Axis,
  start: Vector3,
  snap: SnapResult | null,
  isLocked: boolean,
): Vector3 | null {
  const { origin, direction } = raycaster.ray;
  const unit = units[axis];
  const cosine = unit.dot(direction);
  const slant = 1 - cosine * cosine;
  let along: number;
  // The view runs straight along the axis, so the ray names no place on it; the snap's own
  // coordinate has to serve.
  if (slant < 0.000001) {
    if (!snap) return null;
    along = snap.point[axis] - start[axis];
  } else {
    const between = origin.clone().sub(start);
    // The place on the axis line nearest to the ray. With the start at 0, a ray from (0, 0, 800)
    // along (0.6, 0, -0.8) gives (0 + 0.6 * 640) / 0.64 = 600 on x.
    along = (between[axis] - cosine * between.dot(direction)) / slant;
  }
  if (!snap?.hit?.face) return start.clone().addScaledVector(unit, along);

  const normal = worldNormal(snap.hit);
  const inclination = normal[axis];
  const height = normal.dot(snap.hit.point.clone().sub(start));
  const isOffFace = Math.abs(height) > 0.001;
  if (Math.abs(inclination) > 0.000001) {
    // Goes on to where the axis line pierces the plane of the face: a height of 200 at an
    // inclination of 0.5 gives 400.
    if (isOffFace) along = height / inclination;
  } else if (isOffFace && !isLocked) return null;
  const point = start.clone().addScaledVector(unit, along);
  return isLocked || perpendicularFootOnFace(point, snap.hit) ? point : null;
}

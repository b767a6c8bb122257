/*
 * Finds the best place to snap to on a set of lines. A line offers its crossings with later lines,
 * its ends if it has any, and its point nearest to the pointer's ray; `offer` keeps the best of
 * them. The ray is aimed once into the shared raycaster, which must happen before `nearestToRay`
 * reads it.
 */
import { type Camera, Raycaster, type Vector3 } from "three";
import { clamp } from "../../../shell/arithmetic";
import { type ClientPoint, Screen, type ViewElement } from "../screen";
import type { SnapLine, SnapResult } from "./snapResult";

type LineSnap = SnapResult & Required<Pick<SnapResult, "distance" | "priority" | "line">>;

const raycaster = new Raycaster();

/** Snaps to guides and measurements: crossings first, then ends, then any point of a line. */
export function pickLineSnap(
  event: ClientPoint,
  camera: Camera,
  element: ViewElement,
  lines: readonly SnapLine[],
  radius = 12,
): LineSnap | null {
  const screen = new Screen(camera, element, event);
  screen.aim(raycaster.ray);
  let best: LineSnap | null = null;
  const offer = (
    kind: "intersection" | "vertex" | "guide",
    priority: 0 | 1 | 2,
    point: Vector3 | null,
    line: SnapLine,
  ) => {
    const distance = point && screen.distanceTo(point);
    if (!point || distance === null || distance > radius) return;
    // Priority decides before distance: a crossing 11 pixels away replaces a guide point 2 pixels
    // away, as 0 - 2 is negative. With equal priorities the difference is 0 and the distance
    // counts; on a tie the earlier offer stays.
    if (best && (priority - best.priority || distance - best.distance) >= 0) return;
    const { a, b, guideId, surfaceNormal } = line;
    best = { kind, point, distance, priority, line, a, b, guideId, surfaceNormal };
  };
  lines.forEach((line, index) => {
    // A line without length has no direction, and `nearestToRay` would divide by its length.
    if (line.a.distanceTo(line.b) < 1e-8) return;
    // Looking only at later lines tests each pair once.
    for (const later of lines.slice(index + 1)) {
      offer("intersection", 0, intersectLines3d(line, later), line);
    }
    if (!line.infinite) {
      offer("vertex", 1, line.a.clone(), line);
      offer("vertex", 1, line.b.clone(), line);
    }
    offer("guide", 2, nearestToRay(line), line);
  });
  return best;
}

function nearestToRay({ a, b, infinite }: SnapLine): Vector3 | null {
  const { origin, direction } = raycaster.ray;
  const line = b.clone().sub(a);
  const length = line.length();
  line.divideScalar(length);
  const cosine = line.dot(direction);
  const slant = 1 - cosine * cosine;
  // The ray runs along the line, so no single point of it is nearest.
  if (slant < 1e-8) return null;
  const between = origin.clone().sub(a);
  const along = (between.dot(line) - cosine * between.dot(direction)) / slant;
  const held = infinite ? along : clamp(along, 0, length);
  return a.clone().addScaledVector(line, held);
}

/** Where two lines meet in space; null for parallel ones and those that pass each other. */
export function intersectLines3d(first: SnapLine, second: SnapLine): Vector3 | null {
  const t = first.b.clone().sub(first.a);
  const r = second.b.clone().sub(second.a);
  const w = first.a.clone().sub(second.a);
  const [tt, rr, tr, tw, rw] = [t.dot(t), r.dot(r), t.dot(r), t.dot(w), r.dot(w)];
  const determinant = tt * rr - tr * tr;
  // The determinant is compared with the squared lengths, so the test for parallel lines depends
  // on their angle and not on their size.
  if (tt < 1e-12 || rr < 1e-12 || Math.abs(determinant) < tt * rr * 1e-10) return null;
  // Both results are fractions of their lines. For (0, 0, 0) to (100, 0, 0) and (50, -50, 0) to
  // (50, 50, 0) each is 0.5, and the lines meet at (50, 0, 0).
  const s = (tr * rw - rr * tw) / determinant;
  const u = (tt * rw - tr * tw) / determinant;
  const reaches = (line: SnapLine, at: number) => line.infinite || (at >= 0 && at <= 1);
  if (!reaches(first, s) || !reaches(second, u)) return null;
  const point = first.a.clone().addScaledVector(t, s);
  return point.distanceTo(second.a.clone().addScaledVector(r, u)) < 0.001 ? point : null;
}

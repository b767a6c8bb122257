/*
 * Computes outlines of pulled panels and of the contours marked or cut on them, in plan
 * coordinates around the panel's centre. A cut is first tested for readability, then either
 * replaces the outline or is added as a hole. Outlines are open lists whose last point joins the
 * first; only the line for a marked hole repeats its start.
 */
import { isRecord } from "../../../shell/isRecord";
import { isPlanPoint, type PlanPoint } from "../../geometry";
import type { HoleContour, PanelContour, PulledPanelItem } from "./pulledPanelRecord";

/**
 * a and b are opposite corners in either order; the points run around the edge without crossing.
 */
export const rectangleOutline = (a: PlanPoint, b: PlanPoint): PlanPoint[] => [
  a,
  { x: b.x, z: a.z },
  b,
  { x: a.x, z: b.z },
];

export const circleOutline = ({ x, z }: PlanPoint, radius: number, count = 128): PlanPoint[] =>
  Array.from({ length: count }, (_, index) => {
    const angleRad = (2 * Math.PI * index) / count;
    return { x: x + radius * Math.cos(angleRad), z: z + radius * Math.sin(angleRad) };
  });

/** The uncut outline of a pulled panel, about its middle. */
export function pulledPanelOutline({
  profile,
  width,
  depth,
}: Pick<PulledPanelItem, "profile" | "width" | "depth">): PlanPoint[] {
  // A circle takes its diameter from width and ignores depth.
  return profile === "circle"
    ? circleOutline({ x: 0, z: 0 }, width / 2)
    : rectangleOutline({ x: -width / 2, z: -depth / 2 }, { x: width / 2, z: depth / 2 });
}

const holeOutline = (hole: HoleContour): PlanPoint[] =>
  "radius" in hole ? circleOutline(hole.a, hole.radius) : rectangleOutline(hole.a, hole.b);

const isPath = (value: unknown, least: number) =>
  Array.isArray(value) && value.length >= least && value.every(isPlanPoint);

/** False for a contour that a damaged file left unreadable; the panel is then drawn without it. */
export function isContour(value: unknown): value is PanelContour {
  if (!isRecord(value)) return false;
  const { a, b, radius, path, regions } = value;
  // The path key decides the kind: a split needs a line of two points and two regions of at least
  // three.
  if ("path" in value) {
    return (
      isPath(path, 2) && Array.isArray(regions) && isPath(regions[0], 3) && isPath(regions[1], 3)
    );
  }
  if (!isPlanPoint(a)) return false;
  // Number.isFinite refuses numeric text, so a radius stored as "50" makes the contour unreadable.
  return "radius" in value ? Number.isFinite(radius) && Number(radius) > 0 : isPlanPoint(b);
}

/** True when the hole lies strictly inside the panel: one that touches the edge is refused. */
export function isHoleInside(
  { profile, width, depth }: PulledPanelItem,
  hole: HoleContour,
): boolean {
  // With radius 0 one test serves both kinds: a circle is judged by its centre plus radius, a
  // rectangle by its four corners. That is enough because both panel profiles are convex.
  const radius = "radius" in hole ? hole.radius : 0;
  const points = "radius" in hole ? [hole.a] : rectangleOutline(hole.a, hole.b);
  return points.every(({ x, z }) =>
    profile === "circle"
      ? Math.hypot(x, z) + radius < width / 2
      : Math.abs(x) + radius < width / 2 && Math.abs(z) + radius < depth / 2,
  );
}

/** The panel's shape after its cut. */
export function pulledShape(panel: PulledPanelItem): {
  outline: PlanPoint[];
  holes: PlanPoint[][];
} {
  const { cncCut } = panel;
  const blank = pulledPanelOutline(panel);
  if (!cncCut || !isContour(cncCut.contour)) return { outline: blank, holes: [] };
  const { contour } = cncCut;
  const keepsInside = cncCut.remove === "outside";
  // The smaller region comes first, so removing the inside keeps regions[1].
  if ("path" in contour) return { outline: contour.regions[keepsInside ? 0 : 1], holes: [] };
  const hole = holeOutline(contour);
  // Removing the outside leaves the hole's own outline as the panel.
  return keepsInside ? { outline: hole, holes: [] } : { outline: blank, holes: [hole] };
}

/** The line that shows a marked contour. */
export function contourPath(contour: PanelContour): PlanPoint[] {
  if ("path" in contour) return contour.path;
  const points = holeOutline(contour);
  // The first point is repeated so that the drawn line closes.
  return [...points, points[0]];
}

import { clamp } from "../../shell/arithmetic";
import { type PlanPoint, planAdvance, planCross, planDelta, planLength } from "../geometry";

/** A convex, counter-clockwise polygon, closed implicitly. A cut through a corner doubles that point. */
export type Outline = readonly PlanPoint[];

interface OutlinePoint {
  point: PlanPoint;
  /** Index of the edge's first point. */
  edge: number;
  /** 0 at the edge's first point, 1 at its last. */
  t: number;
  distance: number;
}

export interface OutlineSplit {
  /** The cut, with its ends moved onto the outline. */
  path: PlanPoint[];
  regions: [smaller: PlanPoint[], larger: PlanPoint[]];
}

export const tolerance = 1e-6;

export function outlineEdges(outline: Outline): { from: PlanPoint; direction: PlanPoint }[] {
  return outline.map((from, index) => ({
    from,
    direction: planDelta(outline[(index + 1) % outline.length], from),
  }));
}

export function polygonArea(outline: Outline): number {
  const doubled = outlineEdges(outline).reduce(
    (sum, { from, direction }) => sum + planCross(from, direction),
    0,
  );
  return Math.abs(doubled) / 2;
}

export function closestPointOnOutline(outline: Outline, target: PlanPoint): OutlinePoint {
  // A plain loop: element files bring outlines of thousands of points.
  let nearest = { edge: 0, t: 0, x: 0, z: 0, squared: Number.POSITIVE_INFINITY };
  for (let edge = 0; edge < outline.length; edge++) {
    const from = outline[edge];
    const to = outline[(edge + 1) % outline.length];
    const dx = to.x - from.x;
    const dz = to.z - from.z;
    const projection = (target.x - from.x) * dx + (target.z - from.z) * dz;
    const t = clamp(projection / (dx * dx + dz * dz || 1), 0, 1);
    const x = from.x + t * dx;
    const z = from.z + t * dz;
    const squared = (target.x - x) ** 2 + (target.z - z) ** 2;
    if (squared < nearest.squared) nearest = { edge, t, x, z, squared };
  }
  const { edge, t, x, z, squared } = nearest;
  return { point: { x, z }, edge, t, distance: Math.sqrt(squared) };
}

/** Where the endless line through two points enters and leaves the outline. */
export function lineCutEnds(
  outline: Outline,
  first: PlanPoint,
  second: PlanPoint,
): [PlanPoint, PlanPoint] {
  const line = planDelta(second, first);
  if (planLength(line) < tolerance) throw new Error("Odaberi dvije različite točke.");
  const crossings: number[] = [];
  for (const { from, direction } of outlineEdges(outline)) {
    const slant = planCross(line, direction);
    if (Math.abs(slant) < tolerance) continue;
    const offset = planDelta(from, first);
    const alongEdge = planCross(offset, line) / slant;
    if (alongEdge < -tolerance || alongEdge > 1 + tolerance) continue;
    const alongLine = planCross(offset, direction) / slant;
    // Both edges of a corner report the same crossing.
    const isKnown = crossings.some((known) => Math.abs(known - alongLine) <= tolerance);
    if (!isKnown) crossings.push(alongLine);
  }
  if (crossings.length !== 2) throw new Error("Crta mora presjeći ploču na dva mjesta.");
  return [
    planAdvance(first, line, Math.min(...crossings)),
    planAdvance(first, line, Math.max(...crossings)),
  ];
}

/** The two regions on either side of a cut; both run counter-clockwise like the outline. */
export function splitOutlineByPath(outline: Outline, points: readonly PlanPoint[]): OutlineSplit {
  const start = closestPointOnOutline(outline, points[0]);
  const end = closestPointOnOutline(outline, points[points.length - 1]);
  if (planLength(planDelta(start.point, end.point)) < tolerance) {
    throw new Error("Krajevi reza moraju biti različiti.");
  }
  const inner = points.slice(1, -1);
  const leavesOutline = outlineEdges(outline).some(({ from, direction }) =>
    inner.some((point) => planCross(direction, planDelta(point, from)) < -tolerance),
  );
  if (leavesOutline) throw new Error("Luk između rubnih točaka mora ostati unutar ploče.");

  const path = [start.point, ...inner, end.point];
  const [smaller, larger] = [
    [...path, ...cornersBetween(outline, end, start)],
    [...path.toReversed(), ...cornersBetween(outline, start, end)],
  ].sort((a, b) => polygonArea(a) - polygonArea(b));
  if (polygonArea(smaller) < tolerance) {
    throw new Error("Rez mora razdvojiti ploču na dvije površine.");
  }
  return { path, regions: [smaller, larger] };
}

/** The corners passed on the way forward along the outline: all of them when `to` lies just behind. */
export function cornersBetween(
  outline: Outline,
  from: OutlinePoint,
  to: OutlinePoint,
): PlanPoint[] {
  const { length } = outline;
  const isFullRound = to.edge === from.edge && to.t < from.t;
  const count = isFullRound ? length : (to.edge - from.edge + length) % length;
  return Array.from({ length: count }, (_, step) => outline[(from.edge + 1 + step) % length]);
}

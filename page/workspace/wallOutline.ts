/*
 * Turns the walls of a project into lines and points in space. Each wall becomes four footprint
 * edges, and every pair of edges is then tested for a crossing in plan, which adds junction points
 * and upright lines. The wider feature list is built on that outline by adding the upper and
 * upright edges of the walls. Nothing is kept between calls.
 */
import { type Point3, planAxes } from "../elements/geometry";
import { isWall } from "../elements/wallPlacement";
import type { ProjectItem, WallItem } from "../shell/project/projectRecord";

interface WallEdge {
  a: Point3;
  b: Point3;
  wallId: string;
  /** Of the face that the edge belongs to. */
  normal: Point3;
  bottom: number;
  top: number;
}

interface WallOutline {
  edges: WallEdge[];
  /** Footprint corners and junctions. */
  points: Point3[];
  /** Where two walls meet, from the floor up. */
  verticalEdges: WallEdge[];
}

const isNear = (a: Point3, b: Point3): boolean =>
  Math.hypot(a.x - b.x, a.y - b.y, a.z - b.z) <= 0.5;

/** Adds a point unless it is in the list already. */
export function addPoint(points: Point3[], point: Point3): void {
  // Points at most 0.5 apart count as one and the first stays, so the order of adding decides
  // which position survives.
  if (!points.some((known) => isNear(known, point))) points.push(point);
}

/** A wall's middle, directions and half sizes in plan. */
export function wallPlan(wall: WallItem) {
  const { x: along, z: across } = planAxes(wall.rotation ?? 0);
  return {
    centre: { x: wall.x, z: wall.z },
    along,
    across,
    halfLength: wall.width / 2,
    halfDepth: (wall.depth ?? 100) / 2,
  };
}

/** The footprints of all walls and where they cross. */
export function wallFootprintOutline(
  items: readonly ProjectItem[],
  withoutId: string | null = null,
): WallOutline {
  const outline: WallOutline = { edges: [], points: [], verticalEdges: [] };
  for (const wall of items) {
    if (!isWall(wall) || wall.id === withoutId) continue;
    const edges = footprintEdges(wall);
    // Start points are enough, because the four edges form a loop in which each corner starts one
    // edge.
    for (const { a } of edges) addPoint(outline.points, a);
    outline.edges.push(...edges);
  }
  const { edges } = outline;
  edges.forEach((first, index) => {
    // Starting after the current index tests each pair once and no edge against itself.
    for (const second of edges.slice(index + 1)) addCrossing(outline, first, second);
  });
  return outline;
}

export interface WallFeatures {
  edges: { a: Point3; b: Point3 }[];
  points: Point3[];
}

/** The edges and corners of all walls, and the upright lines where two of them meet. */
export function wallFeatureLines(items: readonly ProjectItem[], withoutId: string): WallFeatures {
  const outline = wallFootprintOutline(items, withoutId);
  const edges = outline.edges.flatMap(({ a, b, top }) => {
    const [upperA, upperB] = [a, b].map((point) => ({ ...point, y: top }));
    // Lower edge, upper edge and the upright at a. The upright at b comes from the next edge of
    // the loop, so a wall yields twelve lines.
    return [
      { a, b },
      { a: upperA, b: upperB },
      { a, b: upperA },
    ];
  });
  const points = [...outline.points];
  for (const { a } of edges) addPoint(points, a);
  return { edges: [...edges, ...outline.verticalEdges], points };
}

function footprintEdges(wall: WallItem): WallEdge[] {
  const { centre, along, across, halfLength, halfDepth } = wallPlan(wall);
  const bottom = wall.y ?? 0;
  const corner = (length: -1 | 1, depth: -1 | 1): Point3 => ({
    x: centre.x + along.x * length * halfLength + across.x * depth * halfDepth,
    y: bottom,
    z: centre.z + along.z * length * halfLength + across.z * depth * halfDepth,
  });
  const corners = [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)];
  // In the order of the edges: the first edge runs along the side at −across, the second closes
  // the end at +along, and so on. Reordering the corners means reordering these too.
  const normals = [
    { x: -across.x, y: 0, z: -across.z },
    { x: along.x, y: 0, z: along.z },
    { x: across.x, y: 0, z: across.z },
    { x: -along.x, y: 0, z: -along.z },
  ];
  return corners.map((a, index) => ({
    a,
    b: corners[(index + 1) % 4],
    wallId: wall.id,
    normal: normals[index],
    bottom,
    top: bottom + wall.height,
  }));
}

function addCrossing({ points, verticalEdges }: WallOutline, first: WallEdge, second: WallEdge) {
  const crossing = crossInPlan(first, second);
  if (!crossing) return;
  // Only the height that both walls share counts: walls from 0 to 2500 and from 100 to 2000 meet
  // in a line from 100 to 2000.
  const bottom = Math.max(first.bottom, second.bottom);
  const top = Math.min(first.top, second.top);
  const a = { ...crossing, y: bottom };
  addPoint(points, a);
  // Neighbouring edges of one wall meet at its own corner, which is no junction. Walls that hardly
  // overlap in height leave a point but no line.
  if (first.wallId === second.wallId || top - bottom <= 0.5) return;
  const b = { ...crossing, y: top };
  if (verticalEdges.some((edge) => isNear(edge.a, a) && isNear(edge.b, b))) return;
  verticalEdges.push({ ...first, a, b, bottom, top });
}

function crossInPlan({ a, b }: WallEdge, { a: c, b: d }: WallEdge) {
  const [rx, rz, sx, sz] = [b.x - a.x, b.z - a.z, d.x - c.x, d.z - c.z];
  const cross = rx * sz - rz * sx;
  // Parallel edges, also those on one line, and edges without length give no crossing.
  if (Math.abs(cross) < 1e-6) return null;
  // t and u are the shares along the first and second edge. From (0, 0) to (10, 0) and from (4,
  // −3) to (4, 3), cross is 60, t is 24 / 60 = 0.4 and u is 30 / 60 = 0.5, so they meet at (4, 0).
  const t = ((c.x - a.x) * sz - (c.z - a.z) * sx) / cross;
  const u = ((c.x - a.x) * rz - (c.z - a.z) * rx) / cross;
  if (t < 0 || t > 1 || u < 0 || u > 1) return null;
  return { x: a.x + t * rx, z: a.z + t * rz };
}

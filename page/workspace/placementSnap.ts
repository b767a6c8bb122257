import {
  type PlanPoint,
  type Point3,
  planAdvance,
  planDelta,
  planDot,
  planLength,
} from "../elements/geometry";
import { isWall } from "../elements/wallPlacement";
import type { CabinetItem, ProjectItem, WallItem } from "../shell/project/projectRecord";
import {
  type FootprintFrame,
  isCabinet,
  isSnappableItem,
  isStraightCabinet,
  isTallUnit,
  itemFootprintFrame,
  itemVerticalRange,
} from "./itemFootprint";
import { cabinetSideSnapPoints } from "./sideSnapPoints";
import { wallFootprintOutline, wallPlan } from "./wallOutline";

/** The targets to which an item can snap. Points that only the 3D models know come from there. */
export interface SnapSurroundings {
  items: readonly ProjectItem[];
  /** Free end of a blind corner's filler. */
  alignmentPointsOf(item: ProjectItem): readonly Point3[];
  /** The two lower front corners of a worktop or plinth. */
  frontCornersOf(item: ProjectItem): readonly Point3[];
}

/** Nearer than this, two faces touch. */
const contact = 0.5;

const moveOf = (direction: PlanPoint, distance: number): PlanPoint => ({
  x: direction.x * distance,
  z: direction.z * distance,
});

/** Whole millimetres, halves upwards. */
function moveBy(item: ProjectItem, { x, z }: PlanPoint): true {
  item.x = Math.round((item.x ?? 0) + x);
  item.z = Math.round((item.z ?? 0) + z);
  return true;
}

/**
 * Snaps a released item into place: against walls and tall units, or beside its neighbour with the
 * fronts in line. Changes `x` and `z`, and returns whether it did. `from` is the item before its drag.
 */
export function snapItem(
  item: ProjectItem,
  around: SnapSurroundings,
  from: ProjectItem = item,
): boolean {
  if (!isSnappableItem(item)) return false;
  const touched = touchedFaces(item, around);
  const byFace = snapToFaces(item, around, { from }) === "moved";
  pushOutOfWalls(item, around, from);
  const byWall = !byFace && snapToWalls(item, around, { touched });
  const isBeside = snapAlongsideCabinet(item, around);
  // One that left a deeper unit may now touch its row, further back than the others.
  if (isBeside) snapAlongsideCabinet(item, around, { widestGap: 1 });
  const besideNeighbour = isBeside || (isCabinet(item) && snapCabinetSides(item, around));
  if (byFace || besideNeighbour) return true;
  return snapToFrontCorners(item, around) || byWall;
}

interface Face {
  /** Towards the item, which can only touch the face from there. */
  normal: PlanPoint;
  /** Along the normal. */
  position: number;
  /** Middle and half length along the face. */
  middle: number;
  halfLength: number;
  isWall: boolean;
  /** A wall's face that the item may have been pushed through. */
  isPushed: boolean;
  targetId: string;
}

const alongFace = ({ x, z }: PlanPoint): PlanPoint => ({ x: -z, z: x });

type Footprint = Omit<FootprintFrame, "front">;

const halfExtent = ({ axisX, axisZ, hx, hz }: Footprint, direction: PlanPoint) =>
  hx * Math.abs(planDot(axisX, direction)) + hz * Math.abs(planDot(axisZ, direction));

const overlap = ([a, b]: readonly [number, number], [c, d]: readonly [number, number]) =>
  Math.min(b, d) - Math.max(a, c);

/** A unit that was pushed no further than this into a wall is set against it. */
const pushReach = 180;

/** The side of a wall, 1 or -1, from which the item was pushed into it, or else on which it stands. */
function sideOfWall(wall: Footprint, own: Footprint, from: Footprint) {
  const beside = ({ centre }: Footprint) => planDot(planDelta(centre, wall.centre), wall.axisZ);
  const start = Math.sign(beside(from)) || 1;
  const half = halfExtent(own, wall.axisZ);
  const depth = wall.hz + half - start * beside(own);
  // A deeper unit, too, while a part of it still shows before the wall.
  const reach = Math.max(pushReach, 2 * half + frontToCarcass);
  if (depth <= reach) return { side: start, isPushed: true };
  return { side: Math.sign(beside(own)) || 1, isPushed: false };
}

/** The faces of walls and the sides of tall units that are at the item's height and towards it. */
function facesFor(
  item: CabinetItem,
  { items }: SnapSurroundings,
  { targetId, from = item }: { targetId?: string; from?: ProjectItem } = {},
): Face[] {
  const own = itemFootprintFrame(item);
  const heights = itemVerticalRange(item);
  return items.flatMap((other): Face[] => {
    if (other.id === item.id || (targetId !== undefined && other.id !== targetId)) return [];
    if (overlap(itemVerticalRange(other), heights) < 10) return [];
    const face = (body: Footprint, across: PlanPoint, side: number, isPushed = false): Face => {
      const normal = moveOf(across, side);
      const along = alongFace(normal);
      return {
        normal,
        position: planDot(body.centre, normal) + halfExtent(body, normal),
        middle: planDot(body.centre, along),
        halfLength: halfExtent(body, along),
        isWall: isWall(other),
        isPushed,
        targetId: other.id,
      };
    };
    if (isWall(other)) {
      const wall = wallFrame(other);
      const start = isCabinet(from) ? itemFootprintFrame(from) : own;
      const { side, isPushed } = sideOfWall(wall, own, start);
      return [face(wall, wall.axisZ, side, isPushed)];
    }
    if (!isTallUnit(other)) return [];
    const tall = itemFootprintFrame(other);
    if (Math.abs(planDot(tall.axisX, own.axisX)) < 0.999) return [];
    const side = Math.sign(planDot(planDelta(own.centre, tall.centre), tall.axisX)) || 1;
    return [face(tall, tall.axisX, side)];
  });
}

/** The moves along their normals that bring the item to touch each face; positive ones out of it. */
function movesOntoFaces(item: CabinetItem, faces: readonly Face[]) {
  const frame = itemFootprintFrame(item);
  return faces.flatMap((face) => {
    const { normal, position, middle, halfLength } = face;
    const along = alongFace(normal);
    const beside =
      halfExtent(frame, along) + halfLength - Math.abs(planDot(frame.centre, along) - middle);
    if (beside < 20) return [];
    const nearSide = planDot(frame.centre, normal) - halfExtent(frame, normal);
    return [{ face, distance: position - nearSide, beside }];
  });
}

/** Directions in which the item already touches something. */
function touchedFaces(item: ProjectItem, around: SnapSurroundings): PlanPoint[] {
  if (!isStraightCabinet(item)) return [];
  return movesOntoFaces(item, facesFor(item, around))
    .filter(({ distance }) => Math.abs(distance) < contact)
    .map(({ face }) => face.normal);
}

/** Rotated walls have rounding errors in their position, which must not decide the order. */
const nearness = (distance: number) => Math.round(Math.abs(distance) * 1000);

const isParallel = (a: PlanPoint, b: PlanPoint) => Math.abs(planDot(a, b)) > 0.999;

/** Moves a straight cabinet flush to the nearest face; what it touches already stays touched. */
export function snapToFaces(
  item: ProjectItem,
  around: SnapSurroundings,
  { radius = 70, ...faces }: { radius?: number; targetId?: string; from?: ProjectItem } = {},
): "moved" | "touches" | null {
  if (!isStraightCabinet(item) && !(isCabinet(item) && radius === 0)) return null;
  const moves = movesOntoFaces(item, facesFor(item, around, faces));
  const touched = moves.filter(({ distance }) => Math.abs(distance) < contact);
  const [nearest] = moves
    .filter(
      ({ face, distance, beside }) =>
        distance >= -radius &&
        // What only reaches past a wall's end isn't pushed along that end.
        distance <= (face.isPushed ? Math.max(pushReach, beside) : radius) &&
        !touched.some((touching) => isParallel(touching.face.normal, face.normal)),
    )
    .sort(
      (a, b) =>
        nearness(a.distance) - nearness(b.distance) ||
        Number(b.face.isWall) - Number(a.face.isWall) ||
        (a.face.targetId < b.face.targetId ? -1 : a.face.targetId > b.face.targetId ? 1 : 0),
    );
  if (!nearest) return touched.length > 0 ? "touches" : null;
  moveBy(item, moveOf(nearest.face.normal, nearest.distance));
  return "moved";
}

/** Sets a cabinet before the wall, or the two walls, into which it was pushed. `from` is the item before its drag. */
export function pushOutOfWalls(
  item: ProjectItem,
  around: SnapSurroundings,
  from: ProjectItem,
): void {
  for (let wall = 0; wall < 2; wall++) snapToFaces(item, around, { radius: 0, from });
}

function itemSnapPoints(item: ProjectItem, { frontCornersOf }: SnapSurroundings) {
  if (isCabinet(item)) return cabinetSideSnapPoints(item);
  return isSnappableItem(item) ? frontCornersOf(item) : [];
}

/** The shortest move from one of the item's points to one of the targets, within the radius. */
function shortestMove(
  from: readonly PlanPoint[],
  targets: readonly PlanPoint[],
  radius: number,
): PlanPoint | null {
  let best: PlanPoint | null = null;
  for (const target of targets) {
    for (const point of from) {
      const move = planDelta(target, point);
      const length = planLength(move);
      if (length <= radius && (!best || length < planLength(best))) best = move;
    }
  }
  return best;
}

/** Snaps an item's front corners onto a wall's corner, else onto its face. */
function snapToWalls(
  item: ProjectItem,
  around: SnapSurroundings,
  { radius = 95, touched = [] }: { radius?: number; touched?: readonly PlanPoint[] } = {},
): boolean {
  if (!isSnappableItem(item)) return false;
  const points = itemSnapPoints(item, around);
  // Nothing is pulled off the wall that it touches, nor into it.
  const isFree = (move: PlanPoint) =>
    touched.every((normal) => Math.abs(planDot(move, normal)) < contact);
  const toCorner = shortestMove(points, wallFootprintOutline(around.items).points, radius);
  if (toCorner && isFree(toCorner)) return moveBy(item, toCorner);
  const walls = around.items
    .filter(isWall)
    .filter((wall) => !touched.some((normal) => isParallel(normal, wallPlan(wall).across)));
  const toFace = moveOntoWallFace(points, walls, radius);
  return toFace !== null && moveBy(item, toFace);
}

function moveOntoWallFace(
  points: readonly PlanPoint[],
  walls: readonly WallItem[],
  radius: number,
): PlanPoint | null {
  let best: { distance: number; normal: PlanPoint } | null = null;
  for (const wall of walls) {
    const { centre, along, across, halfLength, halfDepth } = wallPlan(wall);
    for (const point of points) {
      const fromMiddle = planDelta(point, centre);
      if (Math.abs(planDot(fromMiddle, along)) > halfLength + radius) continue;
      for (const face of [-halfDepth, halfDepth]) {
        const distance = face - planDot(fromMiddle, across);
        if (Math.abs(distance) > radius) continue;
        if (!best || Math.abs(distance) < Math.abs(best.distance)) {
          best = { distance, normal: across };
        }
      }
    }
  }
  return best && moveOf(best.normal, best.distance);
}

/** Sets a straight cabinet beside a parallel neighbour, with their fronts in line. */
export function snapAlongsideCabinet(
  item: ProjectItem,
  around: SnapSurroundings,
  {
    radius = 85,
    widestGap = Number.POSITIVE_INFINITY,
    targetId,
  }: { radius?: number; widestGap?: number; targetId?: string } = {},
): boolean {
  if (!isStraightCabinet(item)) return false;
  const own = itemFootprintFrame(item);
  const heights = itemVerticalRange(item);
  const moves: { move: PlanPoint; isFree: boolean; isInLine: boolean }[] = [];
  for (const other of around.items) {
    if (other.id === item.id || (targetId !== undefined && other.id !== targetId)) continue;
    if (!isStraightCabinet(other) || overlap(itemVerticalRange(other), heights) < 1) continue;
    const frame = itemFootprintFrame(other);
    // Turned by 180 degrees, the fronts look away from each other.
    if (planDot(frame.axisX, own.axisX) < 0.999999) continue;
    const between = planDelta(frame.centre, own.centre);
    const sideways = planDot(between, own.axisX);
    const touching = Math.sign(sideways || 1) * (own.hx + frame.hx);
    const forward = planDot(between, own.axisZ) - (frame.front - own.front);
    const gap = sideways - touching;
    const isInside = Math.abs(sideways) < Math.abs(touching);
    // One that stands less than half in its neighbour was meant to stand beside it.
    const reach = isInside ? Math.max(radius, own.hx) : radius;
    if (Math.abs(gap) > Math.min(reach, widestGap)) continue;
    const isNearLine = Math.abs(forward) <= radius;
    // Fronts that are far apart stay so, and the unit only leaves its neighbour, by the shorter way.
    // Places are whole millimetres: two that touch may share one.
    const sharedDepth = own.hz + frame.hz - Math.abs(planDot(between, own.axisZ));
    const mustLeave = isInside && Math.abs(gap) > 1 && Math.abs(gap) < sharedDepth;
    if (!isNearLine && !mustLeave) continue;
    const beside = planAdvance(moveOf(own.axisX, gap), own.axisZ, isNearLine ? forward : 0);
    const move = outsideWalls(item, beside, around);
    const isFree = isFreeAt(item, move, around);
    if (Math.abs(gap) > radius && !isFree) continue;
    // A wall may keep a deeper unit out of line.
    const isInLine = Math.abs(planDot(move, own.axisZ) - forward) < contact;
    moves.push({ move, isFree, isInLine });
  }
  // Leaving a wall unit above or a deeper neighbour is often shorter than joining the row.
  const [best] = moves.sort(
    (a, b) =>
      Number(b.isFree) - Number(a.isFree) ||
      Number(b.isInLine) - Number(a.isInLine) ||
      planLength(a.move) - planLength(b.move),
  );
  return best !== undefined && moveBy(item, best.move);
}

function isFreeAt(item: CabinetItem, { x, z }: PlanPoint, { items }: SnapSurroundings): boolean {
  const moved = { ...item, x: item.x + x, z: item.z + z };
  return !standsInside(moved, obstaclesFor(item, items));
}

/** Of a move that would push the item into a wall, only the part along that wall. */
function outsideWalls(item: ProjectItem, move: PlanPoint, { items }: SnapSurroundings): PlanPoint {
  if (!isCabinet(item)) return move;
  const heights = itemVerticalRange(item);
  const own = itemFootprintFrame(item);
  let allowed = move;
  for (const wall of items.filter(isWall)) {
    if (overlap(itemVerticalRange(wall), heights) < 10) continue;
    const { centre, along, across, halfLength, halfDepth } = wallPlan(wall);
    /** How far the item penetrates the wall. */
    const depthAt = ({ x, z }: PlanPoint) => {
      const from = planDelta({ x: own.centre.x + x, z: own.centre.z + z }, centre);
      const beside = halfExtent(own, along) + halfLength - Math.abs(planDot(from, along));
      const inside = halfExtent(own, across) + halfDepth - Math.abs(planDot(from, across));
      return beside > contact ? inside : 0;
    };
    // Places are whole millimetres, so a unit may already stand a little in a slanting wall that it touches.
    if (depthAt(allowed) <= 1 || depthAt({ x: 0, z: 0 }) > 2) continue;
    allowed = moveOf(along, planDot(allowed, along));
  }
  return allowed;
}

/** Between the corners of a front and those of the carcass behind it. */
export const frontToCarcass = 25;

/** A wall or cabinet in which no other cabinet can stand. */
export interface Obstacle {
  body: Footprint;
  heights: readonly [number, number];
}

export const obstaclesFor = (item: ProjectItem, items: readonly ProjectItem[]): Obstacle[] =>
  items.flatMap((other) => {
    if (other.id === item.id || !(isWall(other) || isCabinet(other))) return [];
    const body = isWall(other) ? wallFrame(other) : itemFootprintFrame(other);
    return [{ body, heights: itemVerticalRange(other) }];
  });

/**
 * Whether a cabinet stands inside an obstacle. A corner of its front that lies on one of a neighbour's
 * takes it a few millimetres into that neighbour, which doesn't count.
 */
export function standsInside(item: CabinetItem, obstacles: readonly Obstacle[]): boolean {
  const own = itemFootprintFrame(item);
  const range = itemVerticalRange(item);
  return obstacles.some(({ body, heights }) => {
    if (overlap(heights, range) <= frontToCarcass) return false;
    const between = planDelta(body.centre, own.centre);
    return [own.axisX, own.axisZ, body.axisX, body.axisZ].every(
      (axis) =>
        halfExtent(own, axis) + halfExtent(body, axis) - Math.abs(planDot(between, axis)) >
        frontToCarcass,
    );
  });
}

function wallFrame(wall: WallItem): Footprint {
  const { centre, along, across, halfLength, halfDepth } = wallPlan(wall);
  return { centre, axisX: along, axisZ: across, hx: halfLength, hz: halfDepth };
}

/** Snaps a cabinet's side onto the free end of a blind corner's filler. */
export function snapCabinetSides(
  item: ProjectItem,
  around: SnapSurroundings,
  { radius = 85, targetId }: { radius?: number; targetId?: string } = {},
): boolean {
  const ends = around.items
    .filter((other) => other.id !== item.id && isCabinet(other))
    .filter((other) => targetId === undefined || other.id === targetId)
    .flatMap((other) => around.alignmentPointsOf(other));
  const move = shortestMove(cabinetSideSnapPoints(item), ends, radius);
  return move !== null && moveBy(item, outsideWalls(item, move, around));
}

function snapToFrontCorners(item: ProjectItem, around: SnapSurroundings): boolean {
  const points = itemSnapPoints(item, around);
  let best: PlanPoint | null = null;
  for (const other of around.items) {
    if (other.id === item.id || !isSnappableItem(other)) continue;
    const radius = [item, other].some(isTallUnit) ? 140 : 85;
    const move = shortestMove(points, itemSnapPoints(other, around), radius);
    if (move && (!best || planLength(move) < planLength(best))) best = move;
  }
  if (!best) return false;
  const move = outsideWalls(item, best, around);
  // The same corners of two units meet where one stands in the other.
  if (isCabinet(item) && !isFreeAt(item, move, around)) return false;
  return moveBy(item, move);
}

/** A measure guide as far as placement goes: the stored ends, in plan. */
interface PlanLine {
  a: PlanPoint;
  b: PlanPoint;
}

/** Snaps the nearest of the item's reference points onto a guide. */
export function snapToGuides(
  item: ProjectItem,
  references: readonly PlanPoint[],
  guides: readonly PlanLine[],
  radius = 45,
): boolean {
  let best: { distance: number; normal: PlanPoint } | null = null;
  for (const { a, b } of guides) {
    const line = planDelta(b, a);
    const length = planLength(line);
    if (length === 0) continue;
    const direction = moveOf(line, 1 / length);
    const normal = alongFace(direction);
    for (const point of references) {
      const from = planDelta(point, a);
      const along = planDot(from, direction);
      const distance = planDot(from, normal);
      if (along < -100 || along > length + 100 || Math.abs(distance) > radius) continue;
      if (!best || Math.abs(distance) < Math.abs(best.distance)) best = { distance, normal };
    }
  }
  return best !== null && moveBy(item, moveOf(best.normal, -best.distance));
}

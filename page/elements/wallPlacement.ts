import { sixDecimals } from "../shell/arithmetic";
import type { ProjectItem, ProjectRecord, WallItem } from "../shell/project/projectRecord";
import { dishwasherRailSetback } from "./families/base/dishwasherPanels";
import {
  type PlanPoint,
  type Point3,
  planAdvance,
  planAxes,
  planCross,
  planDelta,
  planDot,
} from "./geometry";
import { type PlanBox, reachWithin } from "./planBox";
import { type Range, rangeAt, rangeOf } from "./ranges";
import { blindCornerModels, isRoomCorner, roomCornerModels } from "./units/cornerUnits";

/** Where elements can stand along one wall. Distances count along `t` from `origin`. */
interface WallFrame {
  /** End of the wall's inner face. */
  origin: PlanPoint;
  /** Along the wall. */
  t: PlanPoint;
  /** Into the room. */
  n: PlanPoint;
  start: number;
  end: number;
  wall: WallItem;
  /** They may cross this one, or meet it at less than a right angle. */
  otherWalls: readonly WallItem[];
}

export interface WallPlacement {
  frame: WallFrame;
  /** Degrees, from 0 to 360. */
  rotation: number;
  cornerSide?: "left" | "right";
  /** Between the element's rear and the wall's face. */
  gap: number;
  /** Kept free between the junction with another wall and the element. */
  cornerOffset: number;
  /** True for a corner unit on a wall that begins in a corner. */
  belongsInCorner: boolean;
}

const opposite = ({ x, z }: PlanPoint): PlanPoint => ({ x: -x, z: -z });

export const isWall = (item: ProjectItem): item is WallItem => item.type === "wall";

export function wallBox({ x, z, width, depth, rotation }: WallItem): PlanBox {
  const { x: left, z: back } = planAxes(rotation ?? 0);
  return {
    left,
    back,
    across: rangeAt(planDot({ x, z }, left), width),
    deep: rangeAt(planDot({ x, z }, back), depth || 100),
  };
}

export function roomCenter({ defaults, items }: ProjectRecord): PlanPoint {
  const wallDepth = defaults?.wallDepth || 100;
  if (defaults && defaults.roomLength > 0 && defaults.roomWidth > 0) {
    return {
      x: wallDepth / 2 + defaults.roomLength / 2,
      z: -wallDepth / 2 - defaults.roomWidth / 2,
    };
  }
  const walls = items.filter(isWall);
  if (walls.length === 0) return { x: 0, z: 0 };
  const mean = (axis: "x" | "z") => walls.reduce((sum, wall) => sum + wall[axis], 0) / walls.length;
  return { x: mean("x"), z: mean("z") };
}

function wallFrame(wall: WallItem, project: ProjectRecord): WallFrame {
  const { x: t, z } = planAxes(wall.rotation ?? 0);
  const middle = { x: wall.x, z: wall.z };
  const n = planDot(z, planDelta(roomCenter(project), middle)) < 0 ? opposite(z) : z;
  const face = planAdvance(middle, n, (wall.depth || 100) / 2);
  const origin = planAdvance(face, t, -wall.width / 2);
  const otherWalls = project.items.filter(isWall).filter(({ id }) => id !== wall.id);
  return { origin, t, n, start: 0, end: wall.width, wall, otherWalls };
}

/** `s`: distance of the crossing along `a`. Null for parallel walls and those that end before it. */
function intersectWallFrames(a: WallFrame, b: WallFrame): { s: number; point: PlanPoint } | null {
  const cross = planCross(a.t, b.t);
  if (Math.abs(cross) < 1e-6) return null;
  const between = planDelta(b.origin, a.origin);
  const s = planCross(between, b.t) / cross;
  const point = planAdvance(a.origin, a.t, s);
  const onB = planDot(planDelta(point, b.origin), b.t);
  const reaches = ({ start, end }: WallFrame, at: number) => at >= start - 2 && at <= end + 2;
  return reaches(a, s) && reaches(b, onB) ? { s, point } : null;
}

const projectedRange = (points: readonly PlanPoint[], origin: PlanPoint, axis: PlanPoint): Range =>
  rangeOf(...points.map((point) => planDot(planDelta(point, origin), axis)));

/** Turns an element to face into the room from a wall, and notes a wall that meets this one. */
export function orientOnWall(
  item: Pick<ProjectItem, "type" | "model">,
  wall: WallItem,
  project: ProjectRecord,
): WallPlacement {
  const frame = wallFrame(wall, project);
  const model = item.model ?? "";
  const adjacent = adjacentWall(frame, project);
  if (adjacent) frame.start = adjacent.s;

  const fillsCorner = isRoomCorner(item);
  const rotation = fillsCorner ? roomCornerRotation(frame, adjacent?.frame) : facingRotation(frame);
  const isBlindCorner = blindCornerModels.has(model);
  return {
    frame,
    rotation,
    ...(isBlindCorner && {
      cornerSide: planDot(planAxes(rotation).x, frame.t) > 0 ? "left" : "right",
    }),
    gap: rearGap(item),
    // Room corners stand as far from the second wall as from the first, or one arm's doors would lie
    // behind their neighbours'.
    cornerOffset: isBlindCorner ? 100 : roomCornerModels.has(model) ? 20 : 0,
    belongsInCorner: adjacent !== null && (fillsCorner || isBlindCorner),
  };
}

function rearGap({ type, model = "" }: Pick<ProjectItem, "type" | "model">): number {
  if (type === "cabinet" && model.includes("UPPER")) return 0;
  // A dishwasher's place ends at its rail; its front must stand in line with its neighbours'.
  return model.endsWith("DISHWASHER") ? 20 + dishwasherRailSetback : 20;
}

function adjacentWall(frame: WallFrame, project: ProjectRecord) {
  for (const other of project.items) {
    if (!isWall(other) || other.id === frame.wall.id) continue;
    const otherFrame = wallFrame(other, project);
    const crossing = intersectWallFrames(frame, otherFrame);
    if (crossing && Math.abs(crossing.s - frame.start) < (other.depth || 100) + 2) {
      return { frame: otherFrame, s: crossing.s };
    }
  }
  return null;
}

const normalized = (degrees: number) => ((degrees % 360) + 360) % 360;

function facingRotation({ wall, n }: WallFrame): number {
  const rotation = wall.rotation ?? 0;
  return normalized(planDot(planAxes(rotation).z, n) > 0 ? rotation + 180 : rotation);
}

/** Room-corner units have their backs at -z and +x: one towards each wall. */
function roomCornerRotation({ wall, n }: WallFrame, adjacent: WallFrame | undefined): number {
  const wallSide = opposite(n);
  const otherSide = adjacent && opposite(adjacent.n);
  let best = { rotation: 0, score: Number.NEGATIVE_INFINITY };
  for (const turn of [0, 90, 180, 270]) {
    const rotation = (wall.rotation ?? 0) + turn;
    const { x, z } = planAxes(rotation);
    const rear = opposite(z);
    const score = otherSide
      ? Math.max(
          planDot(x, wallSide) + planDot(rear, otherSide),
          planDot(rear, wallSide) + planDot(x, otherSide),
        )
      : Math.max(planDot(x, wallSide), planDot(rear, wallSide));
    if (score > best.score + 1e-6) best = { rotation, score };
  }
  return normalized(best.rotation);
}

const tolerance = 0.1;
/** Places in the plan are rounded, and a wall that only touches the new element is not in its way. */
const rounding = 0.001;

interface Obstacle {
  points: readonly Point3[];
  /** It is no cabinet. The row of cabinets may go on before it. */
  isApart?: boolean;
}

export interface NewElement {
  item: Pick<ProjectItem, "x" | "y" | "z">;
  orientation: WallPlacement;
  points: readonly Point3[];
  carcass?: readonly Point3[];
  obstacles?: readonly Obstacle[];
}

/** When the wall has no place, `elsewhere` may return one. Throws when there is none at all. */
export function placeAlongWall(
  element: NewElement,
  elsewhere: () => Point3 | null = () => null,
): Point3 {
  const place = freePlaceAlongWall(element) ?? elsewhere();
  if (place) return place;
  throw new Error("Na odabranom zidu nema dovoljno mjesta za novi element.");
}

/**
 * The position of a new element after the last cabinet along the wall, or beyond what stands in the way
 * there; else the first free stretch that is long enough, or null. At a wall without cabinets, other
 * furniture counts as their row. A corner unit takes its corner while that is free.
 * `points` are the corners of its closed body in the room, each obstacle's `points` those of another
 * element. `carcass` holds those without the decorative side panels, which reach behind the row.
 */
export function freePlaceAlongWall({
  item,
  orientation: { frame, gap, cornerOffset, belongsInCorner },
  points,
  carcass = points,
  obstacles = [],
}: NewElement): Point3 | null {
  const { origin, t, n, start, end, wall, otherWalls } = frame;
  const across = projectedRange(points, origin, n);
  const length = projectedRange(points, origin, t);
  // The copy of a hung element hangs as high.
  const lift = item.y ? 0 : (wall.y ?? 0);
  const outwards = Math.max(gap - projectedRange(carcass, origin, n).min, -across.min);

  const overlaps = (a: Range, b: Range) => a.max > b.min + tolerance && a.min < b.max - tolerance;
  const ownHeights = heightRange(points);
  const heights = { min: ownHeights.min + lift, max: ownHeights.max + lift };
  const band = { min: across.min + outwards, max: across.max + outwards };
  const isAtWall = (range: Range) => overlaps(range, { min: start, max: end });
  const furniture = obstacles
    .filter(
      ({ points }) =>
        overlaps(heightRange(points), heights) && overlaps(projectedRange(points, origin, n), band),
    )
    .map(({ points, isApart }) => ({ ...projectedRange(points, origin, t), isApart }))
    .filter(isAtWall);
  const face = planDot(origin, n);
  const strip = { across: n, min: face + band.min + rounding, max: face + band.max - rounding };
  const walls = otherWalls
    .filter(({ y = 0, height }) => overlaps({ min: y, max: y + height }, heights))
    .flatMap((other) => reachWithin(wallBox(other), t, strip) ?? [])
    .map(({ min, max }) => ({ min: min - planDot(origin, t), max: max - planDot(origin, t) }))
    .filter(isAtWall);
  const taken = [...furniture, ...walls];
  const width = length.max - length.min;
  const isFree = (from: number) =>
    from + width <= end + tolerance &&
    !taken.some((range) => overlaps(range, { min: from, max: from + width }));
  const first = start + cornerOffset;
  const places = [first, ...taken.map(({ max }) => Math.max(first, max))].sort((a, b) => a - b);
  const cabinets = furniture.filter(({ isApart }) => !isApart);
  const row = cabinets.length > 0 ? cabinets : furniture;
  const rowEnd = Math.max(first, ...row.map(({ max }) => max));
  const preferred = [...(belongsInCorner ? [first] : []), ...places.filter((at) => at >= rowEnd)];
  const position = [...preferred, ...places].find(isFree);
  if (position === undefined) return null;
  const sideways = position - length.min;
  return {
    x: sixDecimals((item.x ?? 0) + t.x * sideways + n.x * outwards),
    y: sixDecimals((item.y ?? 0) + lift),
    z: sixDecimals((item.z ?? 0) + t.z * sideways + n.z * outwards),
  };
}

const heightRange = (points: readonly Point3[]): Range => rangeOf(...points.map(({ y }) => y));

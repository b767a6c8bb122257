import { clamp, threeDecimals } from "../../../shell/arithmetic";
import type { CabinetItem, ProjectItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import {
  type PlanPoint,
  planAdvance,
  planAxes,
  planCross,
  planDelta,
  planDistance,
  planDot,
} from "../../geometry";
import { isRoomCorner } from "../../units/cornerUnits";
import { unmirrored } from "../../units/decorativeSidePanels";
import { isUpperUnit } from "../../units/upperUnits";
import { type FramePoint, intoFrame, outOfFrame, quarterTurns } from "./planGeometry";

/**
 * A copy of the room in which every row stands square, so that runs along slanting walls are laid out as
 * along straight ones. A row is turned about the corner in which it meets the next.
 */
export interface SquaredRoom extends ElementContext {
  turnOf(item: ProjectItem): PlanTurn;
}

/** Turns the floor by so many degrees, and brings one of its points to another place. */
export interface PlanTurn {
  angle: number;
  from: PlanPoint;
  to: PlanPoint;
}

const noTurn: PlanTurn = { angle: 0, from: { x: 0, z: 0 }, to: { x: 0, z: 0 } };

function turned({ angle, from, to }: PlanTurn, place: PlanPoint): PlanPoint {
  const { x, z } = planAxes(angle);
  const way = planDelta(place, from);
  return planAdvance(planAdvance(to, x, way.x), z, way.z);
}

const inverse = ({ angle, from, to }: PlanTurn): PlanTurn => ({
  angle: -angle,
  from: to,
  to: from,
});

/** A part of the squared room, with the turn that brought it there. */
interface Turned {
  turn: PlanTurn;
}

/** `turns` are the quarter turns of the row's frame. */
export interface RowFrame extends Turned {
  turns: number;
}

const skewBetween = (a: Turned, b: Turned) => Math.abs(a.turn.angle - b.turn.angle);

/** Walls that were drawn in one line are rarely exactly so. */
export const isStraight = (a: Turned, b: Turned): boolean => skewBetween(a, b) <= 1;

const widestSkew = 15;

/** Boards meet in corners that are more or less square. */
export const sharesCorner = (a: Turned, b: Turned): boolean => skewBetween(a, b) <= widestSkew;

/** Whether a unit's boards go on into those of a row, along it or around a corner. */
export const joinsRow = (row: RowFrame, { item, turn }: Turned & { item: ProjectItem }): boolean =>
  isRoomCorner(item) || quarterTurns(item.rotation) % 2 !== row.turns
    ? sharesCorner(row, { turn })
    : isStraight(row, { turn });

/** Where a piece of a row lies in the room. */
export function placeInRoom(
  { turns, turn }: RowFrame,
  middle: FramePoint,
): PlanPoint & { rotation: number } {
  const rotation = (90 * turns - turn.angle + 360) % 360;
  return { ...turned(inverse(turn), outOfFrame(turns, middle)), rotation };
}

/** The opposite of `placeInRoom`. */
export const placeInRow = ({ turns, turn }: RowFrame, place: PlanPoint): FramePoint =>
  intoFrame(turns, turned(turn, place));

/** An item that stands askew to a row, seen from there at its true angle. */
export function placeSeenFrom(
  row: RowFrame,
  { item, turn }: Turned & { item: ProjectItem },
): FramePoint & { rotation: number } {
  const { x = 0, z = 0, rotation = 0 } = item;
  const place = placeInRow(row, turned(inverse(turn), { x, z }));
  return { ...place, rotation: rotation - 90 * row.turns + row.turn.angle - turn.angle };
}

type PlacedItem = Extract<ProjectItem, PlanPoint>;

const standingTypes = [
  "cabinet",
  "appliance",
  "customAssembly",
  "slidingDoors",
  "roomdoor",
  "wall",
];
const stands = (item: ProjectItem): item is PlacedItem =>
  standingTypes.includes(item.type) && item.x !== undefined && item.z !== undefined;

/** Units as they are drawn: the side panel of a mirrored one stands at its other end. */
const asDrawn = (item: ProjectItem): ProjectItem =>
  item.type === "cabinet" && item.flipX && !isRoomCorner(item) ? unmirrored(item) : item;

export function squareRoom(plain: ElementContext): SquaredRoom {
  const drawn = { ...plain.project, items: plain.project.items.map(asDrawn) };
  const context = { ...plain, project: drawn };
  const standing = drawn.items.filter(stands);
  const cabinets = standing.filter((item): item is CabinetItem => item.type === "cabinet");
  if (standing.every(({ rotation }) => isSquare(rotation)) || cabinets.length === 0) {
    return { ...context, turnOf: () => noTurn };
  }
  const turns = turnRows(cabinets, standing);
  const copies = new Map<ProjectItem, PlanTurn>();
  const items = context.project.items.map((item) => {
    if (!stands(item)) return item;
    const turn = turns.get(item) ?? turnWithCabinet(item, turns);
    if (turn === noTurn) return item;
    const { x, z } = turned(turn, item);
    const copy = {
      ...item,
      x: threeDecimals(x),
      z: threeDecimals(z),
      rotation: 90 * Math.round(((item.rotation ?? 0) + turn.angle) / 90),
    };
    copies.set(copy, turn);
    return copy;
  });
  const project = { ...context.project, items };
  return { ...context, project, turnOf: (item) => copies.get(item) ?? noTurn };
}

/** The angle from the nearest quarter turn. */
const offSquare = (rotation = 0): number => rotation - 90 * Math.round(rotation / 90);
const isSquare = (rotation?: number): boolean => Math.abs(offSquare(rotation)) < 0.01;
const isWithinSkew = (angle: number): boolean => Math.abs(offSquare(angle)) <= widestSkew;
const angleBetween = (a: PlacedItem, b: PlacedItem) => (b.rotation ?? 0) - (a.rotation ?? 0);

/**
 * From the squarest cabinet on, each takes its turn from the nearest one before it. One that is square to no
 * wall and no other furniture, such as a unit that was turned by hand, comes last.
 */
function turnRows(
  cabinets: readonly CabinetItem[],
  standing: readonly PlacedItem[],
): Map<ProjectItem, PlanTurn> {
  const isAskew = (a: CabinetItem) =>
    !standing.some((b) => a !== b && isSquare(angleBetween(a, b)));
  const detours = new Map(cabinets.map((each) => [each, isAskew(each) ? 3 * farAway : 0]));
  const [first, ...others] = cabinets.toSorted(
    (a, b) =>
      detours.get(a)! - detours.get(b)! ||
      Math.abs(offSquare(a.rotation)) - Math.abs(offSquare(b.rotation)) ||
      a.x - b.x ||
      a.z - b.z,
  );
  const to = { x: Math.round(first.x), z: Math.round(first.z) };
  const turns = new Map<ProjectItem, PlanTurn>([
    [
      first,
      isSquare(first.rotation) ? noTurn : { angle: -offSquare(first.rotation), from: first, to },
    ],
  ]);
  const waiting = new Map(
    others.map((cabinet) => [cabinet, { beside: first, distance: Infinity }]),
  );
  let latest = first;
  while (waiting.size > 0) {
    const isInRow = rowWith(latest);
    for (const [cabinet, { distance }] of waiting) {
      if (distance === 0) continue;
      const nearer = isInRow(cabinet)
        ? 0
        : distanceBetween(latest, cabinet) + detours.get(cabinet)!;
      if (nearer < distance) waiting.set(cabinet, { beside: latest, distance: nearer });
    }
    const [next, { beside }] = [...waiting].reduce((a, b) =>
      b[1].distance < a[1].distance ? b : a,
    );
    turns.set(next, turnAtCorner(next, beside, turns.get(beside)!));
    waiting.delete(next);
    latest = next;
  }
  return turns;
}

/** Whether another cabinet stands in one line with this one. */
function rowWith(cabinet: CabinetItem): (other: CabinetItem) => boolean {
  const { z } = planAxes(cabinet.rotation ?? 0);
  return (other) => {
    const angle = angleBetween(cabinet, other);
    return (
      isSquare(angle) &&
      Math.round(angle / 90) % 2 === 0 &&
      Math.abs(planDot(planDelta(other, cabinet), z)) < (cabinet.depth + other.depth) / 2 - 1
    );
  };
}

/** More than the size of any room. */
const farAway = 1e6;

/**
 * Near are rows at a right angle, units that touch in one line, and a room's corner unit with any other. Rows
 * that face each other come after them, and what stands further askew comes last.
 */
function distanceBetween(a: CabinetItem, b: CabinetItem): number {
  const angle = angleBetween(a, b);
  const distance = planDistance(a, b);
  if (!isWithinSkew(angle)) return distance + 2 * farAway;
  const turns = Math.round(angle / 90);
  const isNear =
    turns % 2 !== 0 || isRoomCorner(a) || isRoomCorner(b) || (turns % 4 === 0 && touch(a, b));
  return distance + (isNear ? 0 : farAway);
}

/** Most cabinets are too far apart to be worth measuring. */
const touch = (a: CabinetItem, b: CabinetItem): boolean =>
  planDistance(a, b) < a.width + a.depth + b.width + b.depth &&
  planDistance(nearestPoint(a, b), nearestPoint(b, a)) < 100;

function turnAtCorner(cabinet: CabinetItem, beside: CabinetItem, turn: PlanTurn): PlanTurn {
  const angle = angleBetween(beside, cabinet);
  if (isSquare(angle)) return turn;
  const from = cornerBetween(beside, cabinet) ?? cabinet;
  return { angle: turn.angle - offSquare(angle), from, to: turned(turn, from) };
}

/** Where the walls behind two cabinets meet; null when they run side by side. */
function cornerBetween(a: CabinetItem, b: CabinetItem): PlanPoint | null {
  if (!isWithinSkew(angleBetween(a, b))) return null;
  for (const wall of wallsBehind(a)) {
    for (const other of wallsBehind(b)) {
      const cross = planCross(wall.along, other.along);
      if (Math.abs(cross) < Math.SQRT1_2) continue;
      const way = planCross(planDelta(other.at, wall.at), other.along) / cross;
      return planAdvance(wall.at, wall.along, way);
    }
  }
  return null;
}

function wallsBehind(cabinet: CabinetItem): { at: PlanPoint; along: PlanPoint }[] {
  const { x, z } = planAxes(cabinet.rotation ?? 0);
  // The bodies of wall units are 20 less deep than the units, and touch the wall.
  const gap = isUpperUnit(cabinet) ? -10 : 20;
  const [toSide, toRear] = [cabinet.width / 2 + gap, cabinet.depth / 2 + gap];
  return isRoomCorner(cabinet)
    ? [
        { at: planAdvance(cabinet, z, -toRear), along: x },
        { at: planAdvance(cabinet, x, toSide), along: z },
      ]
    : [{ at: planAdvance(cabinet, z, toRear), along: x }];
}

/** Walls, doors and appliances keep their place beside the nearest cabinet. */
function turnWithCabinet(item: PlacedItem, turns: ReadonlyMap<ProjectItem, PlanTurn>): PlanTurn {
  // A cabinet that is square to the item counts before a nearer one that is a little askew to it, and that
  // before any other.
  const otherAngle = 1000;
  const near = [...turns].map(([cabinet, turn]) => {
    const angle = angleBetween(cabinet as CabinetItem, item);
    const from = nearestPoint(item, cabinet as CabinetItem);
    const detour = isSquare(angle) ? 0 : isWithinSkew(angle) ? otherAngle : farAway;
    const distance = planDistance(from, cabinet as CabinetItem) + detour;
    return { angle, from, distance, turn };
  });
  const { angle, from, turn } = near.reduce((a, b) => (b.distance < a.distance ? b : a));
  return isSquare(angle)
    ? turn
    : { angle: turn.angle - offSquare(angle), from, to: turned(turn, from) };
}

/** The point of an item that is nearest to a place. */
function nearestPoint(item: PlacedItem, place: PlanPoint): PlanPoint {
  const { x, z } = planAxes(item.rotation ?? 0);
  const way = planDelta(place, item);
  const along = (axis: PlanPoint, size = 0) => clamp(planDot(way, axis), -size / 2, size / 2);
  return planAdvance(planAdvance(item, x, along(x, item.width)), z, along(z, item.depth));
}

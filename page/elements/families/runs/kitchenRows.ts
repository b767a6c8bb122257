import type { CabinetItem } from "../../../shell/project/projectRecord";
import { middleOf, overlapOf, type Range, rangeOf } from "../../ranges";
import { baseSize } from "../../units/baseUnit";
import { blindCornerModels, cornerSideSign, roomCornerModels } from "../../units/cornerUnits";
import { roomCorner } from "../corner/roomCorner";
import { carcassFront, type FloorItem, frontDepth, reachInRow } from "./floorItems";
import {
  boxBetweenFrames,
  type FrameBox,
  intoFrame,
  outOfFrame,
  quarterTurns,
} from "./planGeometry";
import { isStraight, joinsRow, type PlanTurn, type SquaredRoom, sharesCorner } from "./squaredRoom";

/**
 * Rows of base units, as worktops and plinths follow them. A row is the units in one line; its frame
 * is that of the room or, for rows along the room's z axis, turned by 90 degrees.
 */
export interface KitchenRow {
  /** Quarter turns of the row's frame: 0 or 1. */
  turns: number;
  /** How the row was squared up. */
  turn: PlanTurn;
  /** Which way the row faces in its frame: +v or -v. */
  facing: -1 | 1;
  along: Range;
  /** Front and rear of the carcasses that stand out furthest. */
  front: number;
  rear: number;
  units: readonly RowUnit[];
  /** Where other furniture stands in the row's depth: its run can't pass them. */
  obstacles: readonly Range[];
  /** The other runs along the same row. */
  siblings: readonly Range[];
}

/** A unit in the frame of a row. One in the room's corner stands in two rows, with one arm in each. */
export interface RowUnit {
  turns: number;
  turn: PlanTurn;
  carcass: Range;
  /** The carcass with the free space that belongs to a corner unit. */
  body: Range;
  /** The body with what a decorative side panel adds on either end. */
  along: Range;
  across: Range;
  /** Height of its upper face. */
  top: number;
  facing: -1 | 1;
  isArm: boolean;
  /** At a corner of the room the row of this unit goes through to the wall. */
  leadsCorner: boolean;
}

/** The distance between the units and the wall. */
export const wallGap = 20;
const blindCornerGap = 100;

/** Height of a unit's upper face. A bathroom base may hang on the wall. */
export function topOf(unit: CabinetItem): number {
  const { height, legHeight } = baseSize(unit);
  return (unit.y ?? 0) + legHeight + height;
}

/** `sideGrowth` returns the length that the unit's side at -x or +x adds to the row. */
export function rowUnits(
  item: CabinetItem,
  room: SquaredRoom,
  sideGrowth: (side: -1 | 1) => number,
): RowUnit[] {
  const turns = quarterTurns(item.rotation);
  const turn = room.turnOf(item);
  const top = topOf(item);
  const unit = (
    box: FrameBox,
    front: { u: number; v: number },
    rest: Partial<RowUnit>,
  ): RowUnit => {
    const rowTurns = (front.u === 0 ? turns : turns + 1) % 2;
    const { u, v } = boxBetweenFrames(turns, rowTurns, box, item);
    const facing = intoFrame(rowTurns, outOfFrame(turns, front)).v > 0 ? 1 : -1;
    return {
      turns: rowTurns,
      turn,
      carcass: u,
      body: u,
      along: u,
      across: v,
      top,
      facing,
      isArm: false,
      leadsCorner: false,
      ...rest,
    };
  };

  if (roomCornerModels.has(item.model ?? "")) {
    const { inner, leftSide, rightSide } = roomCorner(item);
    const rear = { x: inner.x + rightSide.size.x, z: inner.z - leftSide.size.z };
    const leftEnd = leftSide.centre.x - leftSide.size.x / 2;
    const rightEnd = rightSide.centre.z + rightSide.size.z / 2;
    const arms = (gap: number) => [
      unit(
        { u: { min: leftEnd, max: rear.x + gap }, v: { min: rear.z, max: inner.z } },
        { u: 0, v: 1 },
        { isArm: true, leadsCorner: true },
      ),
      unit(
        { u: { min: inner.x, max: rear.x }, v: { min: rear.z - gap, max: rightEnd } },
        { u: -1, v: 0 },
        { isArm: true },
      ),
    ];
    const carcasses = arms(0).map(({ carcass }) => carcass);
    return arms(wallGap).map((arm, index) => ({ ...arm, carcass: carcasses[index] }));
  }

  const isBlindCorner = blindCornerModels.has(item.model ?? "");
  const nominalWidth = item.nominalWidth || item.width + blindCornerGap;
  const blindSpace = isBlindCorner ? nominalWidth - item.width : 0;
  const blindSide = cornerSideSign(item);
  const body = {
    min: -item.width / 2 - (blindSide === -1 ? blindSpace : 0),
    max: item.width / 2 + (blindSide === 1 ? blindSpace : 0),
  };
  // A side panel at the blind end stands in the free space.
  const growthAt = (side: -1 | 1) =>
    blindSpace > 0 && side === blindSide ? Math.min(0, sideGrowth(side)) : sideGrowth(side);
  const along = { min: body.min - growthAt(-1), max: body.max + growthAt(1) };
  const v = { min: -carcassFront(item, room), max: item.depth / 2 };
  const front = { u: 0, v: -1 };
  const inRow = (u: Range) => unit({ u, v }, front, { leadsCorner: isBlindCorner });
  const carcass = { min: -item.width / 2, max: item.width / 2 };
  return [{ ...inRow(carcass), body: inRow(body).body, along: inRow(along).body }];
}

/** Units that stand back to back may touch, or be drawn a little into each other. */
const leastSharedDepth = 100;

/** Units stand in one line where their depths overlap, however far apart they are. */
export function rowsOf(units: readonly RowUnit[]): KitchenRow[] {
  const lines: RowUnit[][] = [];
  for (const unit of units) {
    const joined = lines.filter(
      (line) =>
        line[0].turns === unit.turns &&
        line.some(
          (other) =>
            overlapOf(other.across, unit.across) > leastSharedDepth &&
            (other.isArm || unit.isArm ? sharesCorner(other, unit) : isStraight(other, unit)),
        ),
    );
    if (joined.length === 0) lines.push([unit]);
    else {
      joined[0].push(...joined.slice(1).flat(), unit);
      for (const line of joined.slice(1)) lines.splice(lines.indexOf(line), 1);
    }
  }
  return lines.map(rowOf).sort((a, b) => a.turns - b.turns);
}

function rowOf(units: readonly RowUnit[]): KitchenRow {
  // A corner unit's arm is a poor measure of the row, so the straight units beside it take
  // precedence.
  const { turns, turn, facing } = units.find(({ isArm }) => !isArm) ?? units[0];
  const across = rangeOf(...units.flatMap(({ across: { min, max } }) => [min, max]));
  return {
    turns,
    turn,
    facing,
    along: rangeOf(...units.flatMap(({ along: { min, max } }) => [min, max])),
    front: facing === 1 ? across.max : across.min,
    rear: facing === 1 ? across.min : across.max,
    units,
    obstacles: [],
    siblings: [],
  };
}

/** A wider gap ends a run, unless something stands in it. */
const widestGap = 1000;
const narrowestDoorway = 500;

interface RowEnds {
  /** A run doesn't go on from one of these neighbours to the other. */
  isStep?(a: RowUnit, b: RowUnit): boolean;
  /** The run over this part of a row must end before this item. */
  isObstacle(floorItem: FloorItem, part: KitchenRow): boolean;
}

/** The parts of a row that get runs of their own. */
export function divideRow(
  row: KitchenRow,
  surroundings: readonly FloorItem[],
  { isStep = () => false, isObstacle }: RowEnds,
): KitchenRow[] {
  const inRow = itemsInRow(row, surroundings);
  const parts = groupNeighbours(row, inRow, isStep).flatMap((units) => {
    const part = rowOf(units);
    const obstacles = inRow.filter(({ floorItem }) => isObstacle(floorItem, part));
    return endAtObstacles(part, obstacles);
  });
  // A unit that stands askew in the row has a run of its own.
  const askew = inRow.filter(({ floorItem }) => !joinsRow(row, floorItem));
  return parts.map((part) => {
    const others = [...parts.filter((other) => other !== part), ...askew];
    return { ...part, siblings: others.map(({ along }) => along) };
  });
}

interface ItemInRow {
  floorItem: FloorItem;
  along: Range;
}

/** The plinth stands behind the carcass fronts. */
export const plinthLine = ({ front, facing }: KitchenRow): number => front - facing * 30;

/** What stands between the edge of the worktop and the wall, with the walls that reach the plinth. */
function itemsInRow(row: KitchenRow, surroundings: readonly FloorItem[]): ItemInRow[] {
  const depth = rangeOf(row.front + row.facing * frontDepth, row.rear - row.facing * wallGap);
  // What reaches in by no more than 1 only touches.
  const strip = { min: depth.min + 1, max: depth.max - 1 };
  return surroundings.flatMap((floorItem) => {
    const along = reachInRow(floorItem, row, "u", strip);
    const isInWay = along && (floorItem.item.type !== "wall" || endsRow(row, floorItem, along));
    return isInWay ? [{ floorItem, along }] : [];
  });
}

/** A wall across a corner only cuts off the boards that meet there; one between two units ends them. */
function endsRow(row: KitchenRow, wall: FloorItem, along: Range): boolean {
  const isBetweenUnits = [-1, 1].every((side) =>
    row.units.some(({ carcass }) => side * (middleOf(carcass) - middleOf(along)) > 0),
  );
  const reachesPlinth = reachInRow(wall, row, "u", rangeOf(plinthLine(row))) !== null;
  return reachesPlinth && (isBetweenUnits || sharesCorner(row, wall));
}

function groupNeighbours(
  row: KitchenRow,
  inRow: readonly ItemInRow[],
  isStep: (a: RowUnit, b: RowUnit) => boolean,
): RowUnit[][] {
  const rangesOf = (isMeant: (floorItem: FloorItem) => boolean) =>
    inRow.filter(({ floorItem }) => isMeant(floorItem)).map(({ along }) => along);
  const isDoor = ({ item }: FloorItem) => item.type === "roomdoor";
  const canFill = (floorItem: FloorItem) =>
    !["roomdoor", "wall"].includes(floorItem.item.type) && sharesCorner(row, floorItem);
  const highest = Math.max(...row.units.map(({ top }) => top));
  const isWide = ({ min, max }: Range) => max - min > widestGap;
  const isOpen = (gap: Range) =>
    gap.max - gap.min > narrowestDoorway &&
    (rangesOf(isDoor).some((door) => overlapOf(door, gap) > narrowestDoorway) ||
      // A hood over the gap doesn't fill it.
      withoutRanges(
        gap,
        rangesOf((floorItem) => canFill(floorItem) && floorItem.bottom < highest),
      ).some(isWide));
  const groups: RowUnit[][] = [];
  let end = 0;
  for (const unit of row.units.toSorted((a, b) => a.along.min - b.along.min)) {
    const group = groups.at(-1);
    const goesOn =
      group && !isOpen({ min: end, max: unit.along.min }) && !isStep(group.at(-1)!, unit);
    if (goesOn) group.push(unit);
    else groups.push([unit]);
    end = group ? Math.max(end, unit.along.max) : unit.along.max;
  }
  return groups;
}

/** The stretches between obstacles, each with the units that stand there. */
function endAtObstacles(row: KitchenRow, inRow: readonly ItemInRow[]): KitchenRow[] {
  const between = inRow.flatMap(({ floorItem, along }) => {
    // What stands before a unit, such as a tall unit on the next wall, doesn't end its run.
    const isInside = ({ carcass, across }: RowUnit) => {
      const middle = middleOf(carcass);
      const depth = reachInRow(floorItem, row, "v", rangeOf(middle));
      return depth !== null && holds(depth, middleOf(across)) && holds(along, middle);
    };
    // What reaches in askew leaves the row's units whole.
    const covered = joinsRow(row, floorItem)
      ? row.units.filter((unit) => !isInside(unit)).map(({ carcass }) => carcass)
      : row.units.map(({ body }) => body);
    return withoutRanges(along, covered).filter(({ min, max }) => max - min > 1);
  });
  const obstacles = inRow.map(({ along }) => along);
  return withoutRanges(row.along, between).flatMap((along) => {
    const units = row.units.filter(({ carcass }) => overlapOf(carcass, along) > 1);
    return units.length === 0 ? [] : [{ ...rowOf(units), along, obstacles }];
  });
}

const holds = ({ min, max }: Range, value: number) => min < value && value < max;

const withoutRanges = (span: Range, taken: readonly Range[]): Range[] =>
  taken.reduce<Range[]>(
    (pieces, range) =>
      pieces.flatMap((piece) =>
        overlapOf(piece, range) <= 0
          ? [piece]
          : [
              { min: piece.min, max: range.min },
              { min: range.max, max: piece.max },
            ].filter(({ min, max }) => max > min),
      ),
    [span],
  );

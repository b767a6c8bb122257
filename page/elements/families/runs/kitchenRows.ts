import type { CabinetItem } from "../../../shell/project/projectRecord";
import { blindCornerModels, cornerSideSign, roomCornerModels } from "../../units/cornerUnits";
import { roomCorner } from "../corner/roomCorner";
import {
  boxBetweenFrames,
  type FrameBox,
  intoFrame,
  outOfFrame,
  overlapOf,
  quarterTurns,
  type Range,
  rangeOf,
} from "./planGeometry";

/**
 * Rows of base units, as worktops and plinths follow them. A row is the units in one line; its frame
 * is that of the room or, for rows along the room's z axis, turned by 90 degrees.
 */
export interface KitchenRow {
  /** Quarter turns of the row's frame: 0 or 1. */
  turns: number;
  /** Which way the row faces in its frame: +v or -v. */
  facing: -1 | 1;
  along: Range;
  /** Front and rear of the carcasses that stand out furthest. */
  front: number;
  rear: number;
  units: readonly RowUnit[];
}

/** A unit in the frame of a row. One in the room's corner stands in two rows, with one arm in each. */
export interface RowUnit {
  turns: number;
  /** With the free space that belongs to a corner unit. */
  body: Range;
  /** The body with what a decorative side panel adds on either end. */
  along: Range;
  across: Range;
  facing: -1 | 1;
  isArm: boolean;
  /** At a corner of the room the row of this unit goes through to the wall. */
  leadsCorner: boolean;
}

/** The distance between the units and the wall. */
const wallGap = 20;
const blindCornerGap = 100;

/** `sideGrowth` returns the length that a side, with or without a decorative panel, adds to the row. */
export function rowUnits(item: CabinetItem, sideGrowth: (hasPanel: boolean) => number): RowUnit[] {
  const turns = quarterTurns(item.rotation);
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
      body: u,
      along: u,
      across: v,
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
    return [
      unit(
        { u: { min: leftEnd, max: rear.x + wallGap }, v: { min: rear.z, max: inner.z } },
        { u: 0, v: 1 },
        { isArm: true, leadsCorner: true },
      ),
      unit(
        { u: { min: inner.x, max: rear.x }, v: { min: rear.z - wallGap, max: rightEnd } },
        { u: -1, v: 0 },
        { isArm: true },
      ),
    ];
  }

  const isBlindCorner = blindCornerModels.has(item.model ?? "");
  const nominalWidth = item.nominalWidth || item.width + blindCornerGap;
  const blindSpace = isBlindCorner ? nominalWidth - item.width : 0;
  const blindSide = cornerSideSign(item);
  const body = {
    min: -item.width / 2 - (blindSide === -1 ? blindSpace : 0),
    max: item.width / 2 + (blindSide === 1 ? blindSpace : 0),
  };
  const { dbsSide } = item;
  const along = {
    min: body.min - sideGrowth(dbsSide === "right" || dbsSide === "both"),
    max: body.max + sideGrowth(dbsSide === "left" || dbsSide === "both"),
  };
  const v = { min: -item.depth / 2, max: item.depth / 2 };
  const front = { u: 0, v: -1 };
  const whole = unit({ u: body, v }, front, { leadsCorner: isBlindCorner });
  return [{ ...whole, along: unit({ u: along, v }, front, {}).body }];
}

/** Units stand in one line where their depths overlap, however far apart they are. */
export function rowsOf(units: readonly RowUnit[]): KitchenRow[] {
  const lines: RowUnit[][] = [];
  for (const unit of units) {
    const joined = lines.filter(
      ([first, ...rest]) =>
        first.turns === unit.turns &&
        [first, ...rest].some(({ across }) => overlapOf(across, unit.across) > 1),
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
  const { turns, facing } = units.find(({ isArm }) => !isArm) ?? units[0];
  const across = rangeOf(...units.flatMap(({ across: { min, max } }) => [min, max]));
  return {
    turns,
    facing,
    along: rangeOf(...units.flatMap(({ along: { min, max } }) => [min, max])),
    front: facing === 1 ? across.max : across.min,
    rear: facing === 1 ? across.min : across.max,
    units,
  };
}

/** One of two rows that meet at a right angle, seen along it. */
export interface CornerEnd {
  row: KitchenRow;
  /** Away from the corner. */
  outward: -1 | 1;
  /** Its end at the corner. */
  near: number;
  /** The wall behind the other row. */
  wall: number;
  /** It stands on both sides of the other row. */
  passes: boolean;
  /** Its own corner unit reaches the wall. */
  hasCornerUnit: boolean;
}

interface RowCorner {
  /** Goes on to the wall. */
  through: CornerEnd;
  other: CornerEnd;
}

/** Where a line across the other row lies along this one. */
export const lineAlong = (row: KitchenRow, v: number): number => (row.turns === 0 ? v : -v);

/** Rows that stop further before the crossing leave a way through. */
const widestJoint = 700;
const narrowestUnit = 150;

export function cornersOf(rows: readonly KitchenRow[]): RowCorner[] {
  const corners: RowCorner[] = [];
  for (const first of rows.filter(({ turns }) => turns === 0)) {
    for (const second of rows.filter(({ turns }) => turns === 1)) {
      const a = endAt(first, second);
      const b = endAt(second, first);
      if (!a || !b || (a.passes && b.passes)) continue;
      const secondLeads = b.passes || (!a.passes && b.hasCornerUnit && !a.hasCornerUnit);
      corners.push(secondLeads ? { through: b, other: a } : { through: a, other: b });
    }
  }
  return corners;
}

/** Null when the row stops far from the other one, or lies behind it. */
function endAt(row: KitchenRow, other: KitchenRow): CornerEnd | null {
  // The room lies where the other row faces.
  const outward = row.turns === 0 ? other.facing : (-other.facing as -1 | 1);
  const [near, far] =
    outward === 1 ? [row.along.min, row.along.max] : [row.along.max, row.along.min];
  const crossing = lineAlong(row, other.front);
  const wall = lineAlong(row, other.rear) - outward * wallGap;
  if (outward * (near - crossing) >= widestJoint || outward * (far - crossing) <= 0) return null;
  return {
    row,
    outward,
    near,
    wall,
    passes: outward * (wall - near) > narrowestUnit,
    hasCornerUnit: row.units.some(
      ({ leadsCorner, along }) => leadsCorner && (along.min === near || along.max === near),
    ),
  };
}

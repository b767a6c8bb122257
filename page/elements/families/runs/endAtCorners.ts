import { middleOf, overlapOf, type Range, rangeOf } from "../../ranges";
import { frontDepth } from "./floorItems";
import { type KitchenRow, wallGap } from "./kitchenRows";
import { placeInRoom, placeInRow, sharesCorner } from "./squaredRoom";

/** One of two rows that meet at a right angle, seen along it. */
export interface CornerEnd {
  row: KitchenRow;
  /** Away from the corner. */
  outward: -1 | 1;
  /** Its end at the corner. */
  near: number;
  /** Where its last unit ends there, without side panel and free space. */
  lastUnit: number;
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

interface CornerRules {
  /** Where the runs that meet in a corner end, unless there is an obstacle before that. */
  through(corner: RowCorner): number;
  other(corner: RowCorner): number;
  canMeet?(a: KitchenRow, b: KitchenRow): boolean;
  /** No board is shorter. */
  shortest: number;
  /** Where a board that lies over its units ends behind them. */
  rearEdge?(row: KitchenRow): number;
}

/**
 * Ends the runs that meet in corners, and returns the corners that the first run covers. Where it can't
 * get there, the second one keeps its length.
 */
export function endAtCorners(rows: readonly KitchenRow[], rules: CornerRules): RowCorner[] {
  const corners = cornersOf(rows, rules);
  let layout = layoutCorners(corners, rules);
  // A joint that leaves a stub or a bare strip lies the other way.
  for (const [index, { through, other }] of corners.entries()) {
    if (layout.faults === 0) break;
    if (through.passes) continue;
    const turned = layout.corners.with(index, { through: other, other: through });
    const otherWay = layoutCorners(turned, rules);
    if (otherWay.faults < layout.faults) layout = otherWay;
  }
  for (const [row, along] of layout.spans) row.along = along;
  return layout.corners.filter((_, index) => layout.joints[index].isCovered);
}

function layoutCorners(corners: readonly RowCorner[], rules: CornerRules) {
  const joints = corners.map((corner) => jointOf(corner, rules));
  const ends = joints.flatMap((joint) => joint.ends);
  const spans = new Map<KitchenRow, Range>();
  let faults = joints.filter(({ isBare }) => isBare).length;
  for (const { row, outward, ...wanted } of ends) {
    const end = commonEnd(ends.filter((each) => each.row === row && each.outward === outward));
    const { min, max } = spans.get(row) ?? row.along;
    spans.set(row, outward === 1 ? { min: end, max } : { min, max: end });
    // It goes on to another corner, through the run that it should meet here.
    if (wanted.isCovered && !wanted.isThrough && outward * (wanted.end - end) > 1) faults += 1;
  }
  for (const { min, max } of spans.values()) {
    if (max - min > 1 && max - min < rules.shortest) faults += 1;
  }
  return { corners, joints, spans, faults };
}

/** Where a corner ends one of its runs. */
interface RunEnd extends CornerEnd {
  end: number;
  isThrough: boolean;
  isCovered: boolean;
}

function jointOf(corner: RowCorner, { rearEdge, ...endOf }: CornerRules) {
  const { through, other } = corner;
  const wanted = endOf.other(corner);
  let end = reach(through, endOf.through(corner));
  const otherEnd = reach(other, wanted);
  const passed = (v: number) => through.outward * (lineAlong(through.row, v) - end);
  // A board over the corner must get to the rear of the units that stand there.
  const standsInCorner = rearEdge !== undefined && other.outward * (wanted - other.near) > 1;
  const isBlocked = standsInCorner && passed(other.row.rear) < -1;
  const isCovered = passed(other.row.front) > 1 && !isBlocked;
  if (isBlocked) {
    const stop = reach(through, endOf.other({ through: other, other: through }));
    end = furthest({ ...through, near: through.lastUnit }, stop);
  }
  const isBare =
    isCovered &&
    standsInCorner &&
    (other.outward * (lineAlong(other.row, rearEdge(through.row)) - other.lastUnit) > 1 ||
      jutsOut(other, wanted, through));
  const ends: RunEnd[] = [
    {
      ...other,
      end: isCovered ? otherEnd : furthest(other, otherEnd),
      isThrough: false,
      isCovered,
    },
    ...(through.passes ? [] : [{ ...through, end, isThrough: true, isCovered }]),
  ];
  return { ends, isCovered, isBare };
}

/** In an obtuse corner, the units of one row reach out askew from under the board of the other. */
function jutsOut({ row }: CornerEnd, end: number, through: CornerEnd): boolean {
  const frontCorner = placeInRoom(row, { u: end, v: row.front });
  const { v } = placeInRow(through.row, frontCorner);
  return through.row.facing * (v - lineAlong(row, end)) > frontDepth;
}

/**
 * A run may end at several corners. If it fills one, the others don't count; of those that it goes
 * through, the outer one does.
 */
function commonEnd(ends: readonly RunEnd[]): number {
  const [{ outward }] = ends;
  const filled = ends.filter(({ isCovered }) => isCovered);
  const [through, other] = [true, false].map((role) =>
    (filled.length > 0 ? filled : ends)
      .filter(({ isThrough }) => isThrough === role)
      .map(({ end }) => outward * end),
  );
  return outward * Math.min(...through, other.length > 0 ? Math.max(...other) : Infinity);
}

/** Whichever lies nearer to the corner: the row's own end or this one. */
export const furthest = ({ near, outward }: CornerEnd, end: number): number =>
  outward === 1 ? Math.min(near, end) : Math.max(near, end);

/** `end`, or the first obstacle on the way there. */
function reach({ row, near, outward }: CornerEnd, end: number): number {
  const way = rangeOf(near, end);
  const faces = [...row.obstacles, ...row.siblings]
    .filter((obstacle) => overlapOf(obstacle, way) > 0)
    .map(({ min, max }) => (outward === 1 ? Math.min(max, near) : Math.max(min, near)));
  return outward === 1 ? Math.max(end, ...faces) : Math.min(end, ...faces);
}

/** Where a line across the other row lies along this one. */
export const lineAlong = (row: KitchenRow, v: number): number => (row.turns === 0 ? v : -v);

/** Rows that stop further before the crossing leave a way through. */
const widestJoint = 700;
const narrowestUnit = 150;

function cornersOf(
  rows: readonly KitchenRow[],
  { canMeet = () => true }: CornerRules,
): RowCorner[] {
  const corners: RowCorner[] = [];
  // The order in which units were added must not decide which joint is turned first.
  const inOrder = rows.toSorted((a, b) => a.front - b.front || a.along.min - b.along.min);
  for (const first of inOrder.filter(({ turns }) => turns === 0)) {
    for (const second of inOrder.filter(({ turns }) => turns === 1)) {
      if (!sharesCorner(first, second) || !canMeet(first, second)) continue;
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
  const carcasses = row.units.map(({ carcass }) => carcass);
  const crossing = lineAlong(row, other.front);
  const wall = lineAlong(row, other.rear) - outward * wallGap;
  const gap = outward * (near - crossing);
  if (gap >= widestJoint || outward * (far - crossing) <= 0) return null;
  // Another run of its row stands between it and the corner.
  const isNearer = (sibling: Range) =>
    outward * (middleOf(sibling) - near) < 0 &&
    outward * ((outward === 1 ? sibling.max : sibling.min) - wall) > 0;
  if (gap > 0 && row.siblings.some(isNearer)) return null;
  return {
    row,
    outward,
    near,
    lastUnit:
      outward === 1
        ? Math.min(...carcasses.map(({ min }) => min))
        : Math.max(...carcasses.map(({ max }) => max)),
    wall,
    passes: outward * (wall - near) > narrowestUnit,
    hasCornerUnit: row.units.some(
      ({ leadsCorner, along: { min, max } }) =>
        leadsCorner && Math.abs((outward === 1 ? min : max) - near) <= wallGap,
    ),
  };
}

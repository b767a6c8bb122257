import { sixDecimals } from "../../../shell/arithmetic";
import {
  type CabinetItem,
  type DoubleBottomItem,
  defaultDecor,
  type RunSegment,
} from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { middleOf, overlapOf, type Range } from "../../ranges";
import { boardThickness } from "../../units/baseUnit";
import { isRoomCorner } from "../../units/cornerUnits";
import { isUpperUnit } from "../../units/upperUnits";
import { isDiagonalUpper, upperCornerCarcass } from "../corner/upperCornerCarcass";
import { boxBetweenFrames, type FrameBox, quarterTurns } from "./planGeometry";
import { isStraight, type PlanTurn, placeInRoom, sharesCorner, squareRoom } from "./squaredRoom";
import { maxStockLength, runJointPositions, splitSpanAtJoints } from "./stockLengths";

/** The board under one wall unit, or under one arm of a corner unit, in the frame of its row. */
interface DoubleBottomStrip extends FrameBox {
  turns: number;
  turn: PlanTurn;
  /** Lower face. */
  elevation: number;
  /** Under a diagonal unit the board ends behind its door. */
  arms?: RunSegment["arms"];
  /** Of two boards that cross, the one with the lower rank goes through. */
  rank: number;
}

export const doubleBottomThickness = ({ thickness }: DoubleBottomItem): number =>
  Math.max(1, Number(thickness) || 18);

/** Null without a wall unit above it. */
export function layoutDoubleBottom(
  item: DoubleBottomItem,
  context: ElementContext,
): Partial<DoubleBottomItem> | null {
  const room = squareRoom(context);
  const units = room.project.items.filter((unit): unit is CabinetItem => isUpperUnit(unit));
  if (units.length === 0) return null;
  const thickness = doubleBottomThickness(item);
  const strips = units.flatMap((unit) => stripsUnder(unit, thickness, room.turnOf(unit)));
  const { runs, warnings } = layoutDoubleBottomStrips(strips);

  const material = `${item.material || defaultDecor} ${thickness} mm`;
  const segments = runs.flatMap((run): RunSegment[] => {
    const depth = sixDecimals(lengthOf(run.v));
    const maxLength = maxStockLength(item, material, depth, true, context);
    const joints = runJointPositions(
      strips.filter((strip) => isInLine(strip, run)).map(({ u }) => u),
    );
    return splitSpanAtJoints({ ...run.u, joints, maxLength }).map((piece) => {
      const { rotation, ...place } = placeInRoom(run, { u: middleOf(piece), v: middleOf(run.v) });
      return {
        ...place,
        elevation: run.elevation,
        rotation,
        length: sixDecimals(piece.length),
        depth,
        ...(run.arms && { arms: run.arms }),
      };
    });
  });
  return {
    segments,
    layoutWarnings: warnings,
    height: thickness,
    width: Math.max(0, ...segments.map(({ length }) => length)),
    depth: Math.max(0, ...segments.map(({ depth = 0 }) => depth)),
  };
}

/** The distance from the front edge of the bodies to the board. */
const boardRecess = 27;
/** Behind the bottoms of a corner unit lie its back and the channel for it. */
const wallSpace = 20;

function stripsUnder(unit: CabinetItem, thickness: number, turn: PlanTurn): DoubleBottomStrip[] {
  const { model = "", elevation: height = 1400, y = 0 } = unit;
  const turns = quarterTurns(unit.rotation);
  // A handle-less unit hangs above its double bottom, the others stand on it.
  const elevation = height + y - (model.startsWith("GOLA_") ? thickness : 0);
  /** Converts a box from the unit's frame to that of a row with the given extra quarter turns. */
  const strip = (more: number, box: FrameBox): DoubleBottomStrip => {
    const rowTurns = (turns + more) % 4;
    const rank = isRoomCorner(unit) ? 2 * turns - more : 8 + turns;
    const place = boxBetweenFrames(turns, rowTurns, box, unit);
    return { turns: rowTurns, turn, elevation, rank, ...place };
  };

  const isDiagonal = isDiagonalUpper(unit);
  if (!isDiagonal && !model.endsWith("UPPER_CORNER_90")) {
    const { width = 600, depth = 350 } = unit;
    const rear = Math.max(100, depth - 20) / 2;
    const boardDepth = Math.max(30, 2 * rear - boardRecess);
    return [
      strip(0, {
        u: { min: -width / 2, max: width / 2 },
        v: { min: rear - boardDepth, max: rear },
      }),
    ];
  }
  // Its arms lie along the walls at -v and +u, in line with the units beside them, which face +v and -u.
  const { blank, arms } = upperCornerCarcass(unit);
  const wall = { u: blank.width / 2 + wallSpace, v: -blank.depth / 2 - wallSpace };
  const end = { u: -blank.width / 2 - boardThickness, v: blank.depth / 2 + boardThickness };
  const [left, right] = [arms.left, arms.right].map((arm) =>
    Math.max(30, arm + wallSpace - boardRecess),
  );
  if (isDiagonal) {
    const whole = { u: { min: end.u, max: wall.u }, v: { min: wall.v, max: end.v } };
    return [{ ...strip(0, whole), arms: { left, right } }];
  }
  const leftFront = wall.v + left;
  return [
    strip(2, { u: { min: end.u, max: wall.u }, v: { min: wall.v, max: leftFront } }),
    strip(1, { u: { min: wall.u - right, max: wall.u }, v: { min: leftFront, max: end.v } }),
  ];
}

const lengthOf = ({ min, max }: Range) => max - min;
const same = (a: number, b: number) => Math.abs(a - b) <= 0.2;

const isInLine = (a: DoubleBottomStrip, b: DoubleBottomStrip) =>
  a.turns === b.turns &&
  isStraight(a, b) &&
  same(a.elevation, b.elevation) &&
  same(a.v.min, b.v.min) &&
  same(a.v.max, b.v.max);

/** Joins neighbouring strips to runs, and ends a run where another one goes through. */
function layoutDoubleBottomStrips(strips: readonly DoubleBottomStrip[]): {
  runs: DoubleBottomStrip[];
  warnings: string[];
} {
  const lines: DoubleBottomStrip[][] = [];
  for (const strip of strips) {
    const line = lines.find(([first]) => isInLine(first, strip));
    if (line) line.push(strip);
    else lines.push([strip]);
  }
  const runs = lines.flatMap(joinStrips);
  const warnings: string[] = [];
  runs
    .toSorted((a, b) => a.rank - b.rank)
    .forEach((run, index, ranked) => {
      for (const later of ranked.slice(index + 1)) {
        if (!endWhereCrossed(later, run)) {
          warnings.push(
            "Kutni spoj zahtijeva ručnu provjeru: ploče se preklapaju izvan završnog ruba.",
          );
        }
      }
    });
  return { runs: runs.filter(({ u }) => lengthOf(u) > 1), warnings };
}

const widestGap = 2;

function joinStrips(strips: readonly DoubleBottomStrip[]): DoubleBottomStrip[] {
  const runs: DoubleBottomStrip[] = [];
  for (const strip of strips.toSorted((a, b) => a.u.min - b.u.min)) {
    const run = runs.at(-1);
    if (run && strip.u.min <= run.u.max + widestGap) {
      run.u.max = Math.max(run.u.max, strip.u.max);
      run.rank = Math.min(run.rank, strip.rank);
    } else runs.push({ ...strip, u: { ...strip.u } });
  }
  return runs;
}

/** False when the runs cross away from the later one's ends. */
function endWhereCrossed({ u, ...later }: DoubleBottomStrip, run: DoubleBottomStrip): boolean {
  const isCrossing =
    (later.turns + run.turns) % 2 === 1 &&
    sharesCorner(later, run) &&
    same(later.elevation, run.elevation);
  if (!isCrossing) return true;
  const crossing = boxBetweenFrames(run.turns, later.turns, run);
  if (overlapOf(crossing.u, u) <= 0.01 || overlapOf(crossing.v, later.v) <= 0.01) return true;
  if (crossing.u.min <= u.min + widestGap && crossing.u.max < u.max - widestGap) {
    u.min = crossing.u.max;
    return true;
  }
  if (crossing.u.max >= u.max - widestGap && crossing.u.min > u.min + widestGap) {
    u.max = crossing.u.min;
    return true;
  }
  return false;
}

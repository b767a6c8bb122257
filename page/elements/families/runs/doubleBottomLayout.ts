import {
  type CabinetItem,
  type DoubleBottomItem,
  defaultDecor,
  type RunSegment,
} from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { middleOf, overlapOf, type Range } from "../../ranges";
import { boardThickness } from "../../units/baseUnit";
import { isUpperUnit } from "../../units/upperUnits";
import { isDiagonalUpper, upperCornerCarcass } from "../corner/upperCornerCarcass";
import { boxBetweenFrames, type FrameBox, outOfFrame, quarterTurns } from "./planGeometry";
import { maxStockLength, runJointPositions, splitSpanAtJoints } from "./stockLengths";

/** The board under one wall unit, or under one arm of a corner unit, in the frame of its row. */
interface DoubleBottomStrip extends FrameBox {
  turns: number;
  /** Lower face. */
  elevation: number;
  /** Under a diagonal unit the board ends behind its door. */
  arms?: RunSegment["arms"];
}

export const doubleBottomThickness = ({ thickness }: DoubleBottomItem): number =>
  Math.max(1, Number(thickness) || 18);

/** Null without a wall unit above it. */
export function layoutDoubleBottom(
  item: DoubleBottomItem,
  context: ElementContext,
): Partial<DoubleBottomItem> | null {
  const units = context.project.items.filter((unit): unit is CabinetItem => isUpperUnit(unit));
  if (units.length === 0) return null;
  const thickness = doubleBottomThickness(item);
  const strips = units.flatMap((unit) => stripsUnder(unit, thickness));
  const { runs, warnings } = layoutDoubleBottomStrips(strips);

  const material = `${item.material || defaultDecor} ${thickness} mm`;
  const segments = runs.flatMap((run): RunSegment[] => {
    const depth = lengthOf(run.v);
    const maxLength = maxStockLength(item, material, depth, true, context);
    const joints = runJointPositions(
      strips.filter((strip) => isInLine(strip, run)).map(({ u }) => u),
    );
    return splitSpanAtJoints({ ...run.u, joints, maxLength }).map((piece) => ({
      ...outOfFrame(run.turns, { u: middleOf(piece), v: middleOf(run.v) }),
      elevation: run.elevation,
      rotation: 90 * run.turns,
      length: piece.length,
      depth,
      ...(run.arms && { arms: run.arms }),
    }));
  });
  return {
    segments,
    layoutWarnings: warnings,
    height: thickness,
    width: Math.max(0, ...segments.map(({ length }) => length)),
    depth: Math.max(0, ...runs.map(({ v }) => lengthOf(v))),
  };
}

/** The distance from the front edge of the bodies to the board. */
const boardRecess = 27;
/** Behind the bottoms of a corner unit lie its back and the channel for it. */
const wallSpace = 20;

function stripsUnder(unit: CabinetItem, thickness: number): DoubleBottomStrip[] {
  const { model = "", elevation: height = 1400, y = 0 } = unit;
  const turns = quarterTurns(unit.rotation);
  // A handle-less unit hangs above its double bottom, the others stand on it.
  const elevation = height + y - (model.startsWith("GOLA_") ? thickness : 0);
  /** Converts a box from the unit's frame to that of a row with the given extra quarter turns. */
  const strip = (more: number, box: FrameBox): DoubleBottomStrip => {
    const rowTurns = (turns + more) % 4;
    return { turns: rowTurns, elevation, ...boxBetweenFrames(turns, rowTurns, box, unit) };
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
const same = (a: number, b: number) => Math.abs(a - b) <= 0.01;

const isInLine = (a: DoubleBottomStrip, b: DoubleBottomStrip) =>
  a.turns === b.turns &&
  same(a.elevation, b.elevation) &&
  same(a.v.min, b.v.min) &&
  same(a.v.max, b.v.max);

/** Joins neighbouring strips to runs, and ends a run where an earlier one crosses it. */
function layoutDoubleBottomStrips(strips: readonly DoubleBottomStrip[]): {
  runs: DoubleBottomStrip[];
  warnings: string[];
} {
  const lines = new Map<string, DoubleBottomStrip[]>();
  for (const strip of strips) {
    const { turns, elevation, v } = strip;
    const key = [turns, elevation.toFixed(1), v.min.toFixed(1), v.max.toFixed(1)].join("|");
    lines.set(key, [...(lines.get(key) ?? []), strip]);
  }
  const runs = [...lines.values()].flatMap(joinStrips);
  const warnings: string[] = [];
  runs.forEach((run, index) => {
    for (const later of runs.slice(index + 1)) {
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
    if (run && strip.u.min <= run.u.max + widestGap) run.u.max = Math.max(run.u.max, strip.u.max);
    else runs.push({ ...strip, u: { ...strip.u } });
  }
  return runs;
}

/** False when the runs cross away from the later one's ends. */
function endWhereCrossed({ u, ...later }: DoubleBottomStrip, run: DoubleBottomStrip): boolean {
  const isCrossing = (later.turns + run.turns) % 2 === 1 && same(later.elevation, run.elevation);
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

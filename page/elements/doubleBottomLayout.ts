/*
 * Works out the boards that run beneath the wall units of a project. Each unit gives one strip, or
 * two for a corner unit, in a frame turned with it. Strips in one line are joined to runs, runs
 * are shortened where an earlier one crosses them, and what remains is split to stock length and
 * turned back into room coordinates. Crossings that can't be settled by shortening an end become
 * warnings.
 */
import {
  type CabinetItem,
  type DoubleBottomItem,
  defaultDecor,
  type RunSegment,
} from "../shell/projectRecord";
import type { ElementContext } from "./elementFamily";
import {
  boxBetweenFrames,
  type FrameBox,
  intoFrame,
  middleOf,
  outOfFrame,
  overlapOf,
  quarterTurns,
  type Range,
} from "./planGeometry";
import { maxStockLength, runJointPositions, splitSpanAtJoints } from "./stockLengths";
import { isUpperUnit } from "./upperUnits";

/** The board under one wall unit, or under one arm of a corner unit, in a frame turned like the unit. */
export interface DoubleBottomStrip {
  turns: number;
  /** Lower face. */
  elevation: number;
  along: Range;
  rear: number;
  depth: number;
}

/**
 * A missing, zero or unreadable thickness becomes 18, and a negative one becomes 1.
 */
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
    // The joints come from the strips' own ranges, which therefore have to survive the joining and
    // shortening of the runs unchanged.
    const joints = runJointPositions(
      strips.filter((strip) => isInLine(strip, run)).map(({ along }) => along),
    );
    const maxLength = maxStockLength(item, material, run.depth, true, context);
    return splitSpanAtJoints({ ...run.along, joints, maxLength }).map((piece) => ({
      ...outOfFrame(run.turns, { u: middleOf(piece), v: run.rear - run.depth / 2 }),
      elevation: run.elevation,
      rotation: 90 * run.turns,
      length: piece.length,
      depth: run.depth,
    }));
  });
  // The 0 in each maximum keeps an empty list from giving -Infinity.
  return {
    segments,
    layoutWarnings: warnings,
    height: thickness,
    width: Math.max(0, ...segments.map(({ length }) => length)),
    depth: Math.max(0, ...runs.map(({ depth }) => depth)),
  };
}

/** The board ends before the doors and before the wall unit's rear. */
const boardRecess = 27;

function stripsUnder(unit: CabinetItem, thickness: number): DoubleBottomStrip[] {
  const { model = "", width = 600, depth = 350, elevation: height = 1400, y = 0 } = unit;
  const turns = quarterTurns(unit.rotation);
  const { u, v } = intoFrame(turns, unit);
  // A handle-less unit hangs above its double bottom, the others stand on it.
  const elevation = height + y - (model.startsWith("GOLA_") ? thickness : 0);
  const around = (middle: number, length: number) => ({
    min: middle - length / 2,
    max: middle + length / 2,
  });
  if (!model.endsWith("UPPER_CORNER_90")) {
    // A depth of 350 gives a body of 330 and a board of 330 - 27 = 303.
    const bodyDepth = Math.max(100, depth - 20);
    return [
      {
        turns,
        elevation,
        along: around(u, width),
        rear: v + bodyDepth / 2,
        depth: Math.max(30, bodyDepth - boardRecess),
      },
    ];
  }
  const blankWidth = Math.max(200, (width || 650) - 38);
  const blankDepth = Math.max(200, (depth || 650) - 38);
  // A missing or zero arm size counts as 350, so the board is 323 deep; an arm never gets deeper
  // than the blank.
  const armDepth = (size: number | undefined, blank: number) =>
    Math.min(blank, Math.max(30, (size || 350) - boardRecess));
  const left = armDepth(unit.leftDepth, blankDepth);
  const right = armDepth(unit.rightDepth, blankWidth);
  // The right arm begins where the left one ends; its row is turned by one quarter more.
  const rightMiddle = { u: u + blankWidth / 2 - right / 2, v: v + left / 2 };
  // With width and depth 650 and default arms, the blank is 612 and both arms are 323 deep. The
  // left arm takes the full 612; the right one takes the other 612 - 323 = 289, so the two touch
  // without overlapping. In the frame turned once more, the right arm's position along its row is
  // the negated v, and its rear lies along u.
  return [
    {
      turns,
      elevation,
      along: around(u, blankWidth),
      rear: v - blankDepth / 2 + left,
      depth: left,
    },
    {
      turns: (turns + 1) % 4,
      elevation,
      along: around(-rightMiddle.v, blankDepth - left),
      rear: rightMiddle.u + right / 2,
      depth: right,
    },
  ];
}

const same = (a: number, b: number) => Math.abs(a - b) <= 0.01;

const isInLine = (a: DoubleBottomStrip, b: DoubleBottomStrip) =>
  a.turns === b.turns &&
  same(a.elevation, b.elevation) &&
  same(a.rear, b.rear) &&
  same(a.depth, b.depth);

/** Joins neighbouring strips to runs, and ends a run where an earlier one crosses it. */
export function layoutDoubleBottomStrips(strips: readonly DoubleBottomStrip[]): {
  runs: DoubleBottomStrip[];
  warnings: string[];
} {
  // The map keeps insertion order, so the order of the units decides which run counts as earlier
  // at a crossing.
  const lines = new Map<string, DoubleBottomStrip[]>();
  for (const strip of strips) {
    const { turns, elevation, rear, depth } = strip;
    const key = `${turns}|${elevation}|${rear.toFixed(1)}|${depth}`;
    lines.set(key, [...(lines.get(key) ?? []), strip]);
  }
  const runs = [...lines.values()].flatMap(joinStrips);
  const warnings: string[] = [];
  // Shortening changes the later run in place. By the time a run is compared with those after it,
  // all earlier runs have already shortened it.
  runs.forEach((run, index) => {
    for (const later of runs.slice(index + 1)) {
      if (!endWhereCrossed(later, run)) {
        warnings.push(
          "Kutni spoj zahtijeva ručnu provjeru: ploče se preklapaju izvan završnog ruba.",
        );
      }
    }
  });
  // Shortening can use up nearly a whole run, so runs no longer than 1 are dropped only at the
  // end.
  return { runs: runs.filter(({ along }) => along.max - along.min > 1), warnings };
}

const widestGap = 2;

/**
 * Sorting by start lets each strip be compared with the last run alone. Strips at 0–600 and
 * 602–1200 become one run of 0–1200, while a start at 603 opens a new one. The range is copied, so
 * that extending a run leaves the strips as they were.
 */
function joinStrips(strips: readonly DoubleBottomStrip[]): DoubleBottomStrip[] {
  const runs: DoubleBottomStrip[] = [];
  for (const strip of strips.toSorted((a, b) => a.along.min - b.along.min)) {
    const run = runs.at(-1);
    if (run && strip.along.min <= run.along.max + widestGap) {
      // The maximum matters for a strip that lies wholly inside the run, which must not shorten
      // it.
      run.along.max = Math.max(run.along.max, strip.along.max);
    } else runs.push({ ...strip, along: { ...strip.along } });
  }
  return runs;
}

const boxOf = ({ along, rear, depth }: DoubleBottomStrip): FrameBox => ({
  u: along,
  v: { min: rear - depth, max: rear },
});

/** False when the runs cross away from the later one's ends. */
function endWhereCrossed(later: DoubleBottomStrip, run: DoubleBottomStrip): boolean {
  // An odd sum of turns means that the runs are at right angles; parallel runs are left as they
  // are.
  const isCrossing = (later.turns + run.turns) % 2 === 1 && same(later.elevation, run.elevation);
  if (!isCrossing) return true;
  const crossing = boxBetweenFrames(run.turns, later.turns, boxOf(run));
  const own = boxOf(later);
  // Boards that merely touch, like the two arms of a corner unit, don't count as crossing.
  if (overlapOf(crossing.u, own.u) <= 0.01 || overlapOf(crossing.v, own.v) <= 0.01) return true;
  const { along } = later;
  // A later run of 0–1000 crossed at -50–323 now starts at 323. If the crossing reaches both ends,
  // neither branch applies and the result is false.
  if (crossing.u.min <= along.min + widestGap && crossing.u.max < along.max - widestGap) {
    along.min = crossing.u.max;
    return true;
  }
  if (crossing.u.max >= along.max - widestGap && crossing.u.min > along.min + widestGap) {
    along.max = crossing.u.min;
    return true;
  }
  return false;
}

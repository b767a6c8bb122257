import { sixDecimals } from "../../../shell/arithmetic";
import { formatNumber } from "../../../shell/numbers";
import type { ProjectItem, ProjectRecord } from "../../../shell/project/projectRecord";
import { type PlanPoint, planAdvance, planAxes, planDelta, planDot } from "../../geometry";
import { dbsShift, sidePanelReach } from "../../units/decorativeSidePanels";
import { cabinetsOf } from "../wardrobe/stackedUnits";
import {
  effectiveWardrobeTopThickness,
  isSloped,
  lowerWardrobeModels,
} from "../wardrobe/wardrobeHeights";
import type { WardrobeItem } from "../wardrobe/wardrobeItem";

/** Lower wardrobes that stand side by side with their fronts in line; x and z are its middle. */
export interface WardrobeRun extends PlanPoint {
  anchor: WardrobeItem;
  /** From -x to +x. */
  lowers: WardrobeItem[];
  /** The lower wardrobes, then the top units on them. */
  sourceIds: string[];
  width: number;
  height: number;
  depth: number;
  /** Where two wardrobes meet, from the run's end at -x. */
  joints: number[];
  apart?: WardrobeApart;
}

/** A wardrobe in line that stands too far from the run to belong to it, or in it. */
export interface WardrobeApart {
  item: WardrobeItem;
  gap: number;
  /** The nearest one of the run. */
  end: WardrobeItem;
}

/** A wider gap was not left by a wardrobe that became narrower. */
const widestGap = 600;
/** Of the doors' side panels and their ceiling. */
export const doorPanelThickness = 18;
/** The doors' upper rail is this far before the wardrobes. */
const railGap = 22;

type Turned = Pick<ProjectItem, "rotation">;

const isLower = ({ model = "" }: WardrobeItem) => lowerWardrobeModels.includes(model);
const isNear = (a: number, b: number) => Math.abs(a - b) <= 1;
/** True for elements that face the same way, as the wardrobes of a run do. */
export const isParallel = (a: Turned, b: Turned): boolean => {
  const turn = Math.abs((a.rotation ?? 0) - (b.rotation ?? 0)) % 360;
  return Math.min(turn, 360 - turn) < 0.01;
};

/**
 * Where a wardrobe stood before its DBS pushed it aside. It still belongs to its run, so that the refusal
 * of sliding doors can name the DBS as the reason.
 */
const placeWithoutDbs = (item: WardrobeItem) =>
  planAdvance(item, planAxes(item.rotation ?? 0).x, -dbsShift(item));
/** How far a top unit lies from the middle of a wardrobe, along the wardrobe and to its back. */
const offsetOn = (top: PlanPoint, lower: WardrobeItem) => {
  const { x, z } = planAxes(lower.rotation ?? 0);
  const offset = planDelta(top, lower);
  return { along: planDot(offset, x), back: planDot(offset, z) };
};
/** True for a top unit of any size that is over a part of the wardrobe, at any height. */
const isAbove = (top: WardrobeItem, lower: WardrobeItem) => {
  const { along, back } = offsetOn(top, lower);
  return (
    top.model === "WARDROBE_TOP" &&
    isParallel(top, lower) &&
    Math.abs(along) < (top.width + lower.width) / 2 - 1 &&
    Math.abs(back) < (top.depth + lower.depth) / 2 - 1
  );
};
/**
 * True for a top unit that doors before the wardrobe can cover: one as wide, over the middle of its depth or
 * not before its front.
 */
const fitsOn = (top: WardrobeItem, lower: WardrobeItem) => {
  const places = [
    offsetOn(top, lower),
    offsetOn(placeWithoutDbs(top), { ...lower, ...placeWithoutDbs(lower) }),
  ];
  const { back } = places[0];
  return (
    isNear(top.width, lower.width) &&
    places.some(({ along }) => isNear(along, 0)) &&
    (isNear(back, 0) || (top.depth - lower.depth) / 2 - back <= railGap)
  );
};
const heightWithTop = (item: WardrobeItem) => item.height + effectiveWardrobeTopThickness(item);

export const nameOf = ({ name }: WardrobeItem): string => name || "bez naziva";

/** The lower wardrobe with this id, or the one under the top unit with it. */
export function lowerWardrobeOf(
  project: ProjectRecord,
  id: string | undefined,
): WardrobeItem | undefined {
  const cabinets = cabinetsOf(project);
  const named = cabinets.find((item) => item.id === id);
  return (
    named && cabinets.find((lower) => isLower(lower) && (lower === named || isAbove(named, lower)))
  );
}

/**
 * The run ends at a sloped wardrobe. Throws when the anchor is sloped or no wardrobe, or when the run's
 * wardrobes have a DBS or differ in total height.
 */
export function findWardrobeRun(project: ProjectRecord, anchorId: string | undefined): WardrobeRun {
  const cabinets = cabinetsOf(project);
  const anchor = lowerWardrobeOf(project, anchorId);
  if (!anchor) throw new Error("Prvo označi donji ormar u nizu.");

  if (isSloped(anchor)) throw new Error("Klizna vrata ne mogu stajati ispred kosog ormara.");

  const axes = planAxes(anchor.rotation ?? 0);
  const startOf = (item: WardrobeItem) => planDot(item, axes.x) - item.width / 2;
  const all = cabinets.filter(
    (item) =>
      isLower(item) &&
      isParallel(item, anchor) &&
      isNear(item.y ?? 0, anchor.y ?? 0) &&
      isNear(item.depth, anchor.depth) &&
      isNear(planDot(item, axes.z), planDot(anchor, axes.z)),
  );
  const inLine = all.filter((item) => !isSloped(item));
  // Side by side, with a DBS between them, or pushed by one into the other.
  const follows = (a: WardrobeItem, b: WardrobeItem) => {
    const gap = startOf(b) - startOf(a) - a.width;
    const panelsBetween = sidePanelReach(a, 1) + sidePanelReach(b, -1);
    return [0, panelsBetween, dbsShift(b) - dbsShift(a)].some((expected) => isNear(gap, expected));
  };
  const members = new Set([anchor]);
  // The loop also visits the members that it adds.
  for (const member of members) {
    for (const item of inLine)
      if (follows(member, item) || follows(item, member)) members.add(item);
  }
  const lowers = [...members].sort((a, b) => startOf(a) - startOf(b));

  const stacks = lowers.map((lower) => stackOn(lower, cabinets));
  const covered = [...lowers, ...stacks.flatMap(({ tops }) => tops)];
  const withPanel = covered.find(({ dbsSide = "none" }) => dbsSide !== "none");
  if (withPanel) {
    throw new Error(
      `Klizna vrata imaju vlastite bočne ploče. Ukloni DBS s ormara „${nameOf(withPanel)}”.`,
    );
  }
  const [first, last] = [lowers[0], lowers.at(-1)!];
  const besideRun = (item: WardrobeItem) => {
    const before = startOf(first) - startOf(item) - item.width;
    const after = startOf(item) - startOf(last) - last.width;
    return before > after ? { item, gap: before, end: first } : { item, gap: after, end: last };
  };
  const touching = all.filter(isSloped).find((item) => isNear(besideRun(item).gap, 0));
  if (touching) {
    throw new Error(
      `Ormar „${nameOf(touching)}” stoji na mjestu bočne ploče kliznih vrata. Odmakni ga ${doorPanelThickness} mm.`,
    );
  }
  for (const { lower, inCeiling } of stacks) {
    const misfit = inCeiling.find((top) => !covered.includes(top));
    if (misfit) throw new Error(misfitText(misfit, lower));
  }
  const { height } = stacks[0];
  if (!stacks.every((stack) => isNear(stack.height, height))) {
    throw new Error("Za klizna vrata niz ormara mora imati jednaku ukupnu visinu.");
  }
  let width = 0;
  const ends = lowers.map((lower) => (width += lower.width));
  const shift = startOf(lowers[0]) + width / 2 - planDot(anchor, axes.x);
  const [apart] = inLine
    .filter((item) => !members.has(item))
    .map(besideRun)
    .filter(({ gap }) => gap <= widestGap)
    .sort((a, b) => a.gap - b.gap);
  return {
    apart,
    anchor,
    lowers,
    sourceIds: covered.map(({ id }) => id),
    width,
    height,
    depth: anchor.depth,
    joints: ends.slice(0, -1),
    x: sixDecimals(anchor.x + axes.x.x * shift),
    z: sixDecimals(anchor.z + axes.x.z * shift),
  };
}

/** The top units that stand on a wardrobe and on each other, and the height of them all. */
function stackOn(lower: WardrobeItem, cabinets: readonly WardrobeItem[]) {
  const baseOf = ({ y = 0, legHeight = 0 }: WardrobeItem) => y + legHeight - (lower.y ?? 0);
  const above = cabinets.filter((top) => isAbove(top, lower)).sort((a, b) => baseOf(a) - baseOf(b));
  const tops: WardrobeItem[] = [];
  let height = (lower.legHeight ?? 0) + heightWithTop(lower);
  for (const top of above) {
    if (!isNear(baseOf(top), height) || !fitsOn(top, lower)) continue;
    tops.push(top);
    height += heightWithTop(top);
  }
  const isInCeiling = (top: WardrobeItem) =>
    baseOf(top) < height + doorPanelThickness - 1 && baseOf(top) + heightWithTop(top) > height + 1;
  return { lower, tops, height, inCeiling: above.filter(isInCeiling) };
}

/** The doors' ceiling would lie in the top unit. */
function misfitText(top: WardrobeItem, lower: WardrobeItem): string {
  const [topName, lowerName] = [top, lower].map((item) => `„${nameOf(item)}”`);
  if (isNear(top.width, lower.width)) {
    return `Za klizna vrata nadogradnja mora stajati točno na ormaru i ne smije viriti ispred njega. Poravnaj ${topName} s ormarom ${lowerName}.`;
  }
  const [topWidth, lowerWidth] = [top, lower].map(({ width }) => formatNumber(width));
  return `Za klizna vrata nadogradnja mora biti široka kao ormar. ${topName} ima ${topWidth} mm, a ${lowerName} ${lowerWidth} mm.`;
}

import { axisProBackHeight } from "../../../hardware/catalogs/axisProArticles";
import { clamp, sum } from "../../../shell/arithmetic";
import { boardThickness } from "../baseUnit";

/** Front heights of drawer units, and the drawer that each front can carry. Bottom front first. */

export interface DrawerLayout {
  count: number;
  heights: number[];
  /** Gap above each front but the last. */
  gaps: number[];
  /** Drawer type behind each front, in the letters of its system. */
  types: string[];
}

export interface GolaDrawerLayout extends DrawerLayout {
  /** Middle of the C profile above the legs; null when one front fills the unit. */
  cCenter: number | null;
  notches: Notch[];
}

/** Height range cut into a side's front edge, from the carcass' lower edge. */
export interface Notch {
  lo: number;
  hi: number;
}

interface DrawerChoice {
  drawerSystem?: string;
  shallowDrawerType?: string;
  deepDrawerType?: string;
  fdsShallowType?: string;
  fdsDeepType?: string;
}

export const drawerSideHeights: Record<string, Record<string, number>> = {
  antaro: { N: 82.5, M: 98.5, K: 130.5, C: 192, D: 224 },
  fds: { N: 82.5, A: 98.5, B: 193, D: 224 },
  slim: { A: 110, "A+": 142, B: 193, C: 225 },
};

/** A front must be higher than the drawer's side by this much. */
const drawerSideHeightMargin = 25;
export const drawerFrontGap = 3;

const lProfileNotch = 48.7;
const cProfileHalfNotch = 33.2;

/** Notch for the L profile under the worktop. */
export function topNotch(height: number): Notch {
  return { lo: height - lProfileNotch, hi: height };
}

export function layoutDrawerFronts(
  model: string,
  height: number,
  choice: DrawerChoice,
): DrawerLayout {
  const three = model === "D3L";
  return fitFronts(three, height - (three ? 6 : 5), drawerFrontGap, choice);
}

export function layoutGolaDrawerFronts(
  model: string,
  height: number,
  choice: DrawerChoice,
): GolaDrawerLayout {
  const three = model === "GOLA_D3L";
  const layout = fitFronts(three, height - (three ? 34 : 33), 32, choice);
  const cCenter = layout.count > 1 ? layout.heights[0] + 17 : null;
  const notches = [topNotch(height)];
  if (cCenter !== null) {
    notches.push({ lo: cCenter - cProfileHalfNotch, hi: cCenter + cProfileHalfNotch });
  }
  return { ...layout, cCenter, notches };
}

/** As many fronts as fit with a drawer behind each; none when not even one does. */
function fitFronts(
  three: boolean,
  usable: number,
  firstGap: number,
  choice: DrawerChoice,
): DrawerLayout {
  const ratios = three ? [356, 176, 176] : [356, 356];
  const { system, shallow, deep } = drawerTypes(choice);
  const neededFront = (type: string) =>
    (drawerSideHeights[system][type] ?? 98.5) + drawerSideHeightMargin;

  for (let count = ratios.length; count > 0; count--) {
    const gaps = Array.from({ length: count - 1 }, (_, k) => (k === 0 ? firstGap : drawerFrontGap));
    const available = Math.max(0, usable - sum(gaps));
    const used = ratios.slice(0, count);
    const heights = used.map((ratio) => (available * ratio) / sum(used));
    const types = heights.map((height, k) => {
      const mayBeDeep = count > 1 && (k === 0 || !three);
      return mayBeDeep && height >= neededFront(deep) ? deep : shallow;
    });
    if (heights.every((height, k) => height >= neededFront(types[k]))) {
      return { count, heights, gaps, types };
    }
  }
  return { count: 0, heights: [], gaps: [], types: [] };
}

function drawerTypes(choice: DrawerChoice): { system: string; shallow: string; deep: string } {
  switch (choice.drawerSystem) {
    case "fds":
      return {
        system: "fds",
        shallow: choice.fdsShallowType ?? "A",
        deep: choice.fdsDeepType ?? "D",
      };
    case "slim":
      return { system: "slim", shallow: "A", deep: "C" };
    default:
      return {
        system: "antaro",
        shallow: choice.shallowDrawerType ?? "M",
        deep: choice.deepDrawerType ?? "D",
      };
  }
}

// Wardrobe drawers and pedestals

export interface DrawerFrontSpec {
  /** Front height. */
  front: number;
  /** Nominal drawer length. */
  depth: number;
  /** From the front's lower edge up to the board above the drawers. */
  headroom: number;
}

interface DrawerStackItem {
  model?: string;
  height?: number;
  legHeight?: number;
  drawerCount?: number;
  wardrobeDrawerFronts?: readonly number[];
  wardrobeDrawerDepths?: readonly number[];
  pedestalTopThickness?: number;
  pedestalLock?: string;
  pedestalCustomFronts?: boolean;
  pedestalFixedFronts?: readonly boolean[];
  drawerFrontRoundDown?: boolean;
}

/** The fixed front that carries a central lock. */
export const lockStripHeight = 70;

const smallestPedestalFront = drawerSideHeights.slim.A + drawerSideHeightMargin;

export function pedestalTopThicknessOf(item: DrawerStackItem): number {
  return clamp(item.pedestalTopThickness || 25, 10, 80);
}

export function pedestalBodyHeight(item: DrawerStackItem): number {
  const height = (item.height || 620) - (item.legHeight || 0) - pedestalTopThicknessOf(item);
  return Math.max(36, height);
}

export const chosenDrawerCount = ({ model, drawerCount }: DrawerStackItem): number =>
  clamp(Math.round(drawerCount || 2), 1, model === "WARDROBE_PEDESTAL" ? 6 : 8);

/** One entry for each drawer of a wardrobe drawer unit or pedestal; none for other items. */
export function drawerFrontLayout(item: DrawerStackItem): DrawerFrontSpec[] {
  const isPedestal = item.model === "WARDROBE_PEDESTAL";
  if (!isPedestal && item.model !== "WARDROBE_LOWER_DRAWERS") return [];
  const count = chosenDrawerCount(item);
  const fronts = isPedestal
    ? pedestalFronts(item, count)
    : Array.from({ length: count }, (_, k) =>
        clamp(item.wardrobeDrawerFronts?.[k] || 180, 80, 500),
      );
  // Above the lowest front's lower edge. A wardrobe's floor lies half behind the highest front.
  const ceiling = isPedestal
    ? pedestalBodyHeight(item) - 2 - boardThickness
    : sum(fronts) + drawerFrontGap * (fronts.length - 1) - boardThickness / 2;
  return fronts.map((front, k) => ({
    front,
    depth: clamp(item.wardrobeDrawerDepths?.[k] || 450, 300, 550),
    headroom: ceiling - sum(fronts.slice(0, k)) - drawerFrontGap * k,
  }));
}

function pedestalFronts(item: DrawerStackItem, wanted: number): number[] {
  const lockStrip = item.pedestalLock === "central" ? lockStripHeight : 0;
  const usable = Math.max(0, pedestalBodyHeight(item) - 5 - lockStrip);
  let count = wanted;
  while (count > 0 && (usable - drawerFrontGap * (count - 1)) / count < smallestPedestalFront) {
    count--;
  }
  if (count === 0) return [];

  const total = usable - drawerFrontGap * (count - 1);
  const wholeFronts = item.drawerFrontRoundDown === true;
  if (wholeFronts && item.pedestalCustomFronts && item.pedestalFixedFronts) {
    return fitFixedDrawerFronts({
      usable: total,
      count,
      minimum: smallestPedestalFront,
      fronts: item.wardrobeDrawerFronts,
      fixed: item.pedestalFixedFronts,
    });
  }
  const weights = Array.from({ length: count }, (_, k) =>
    item.pedestalCustomFronts ? Math.max(80, item.wardrobeDrawerFronts?.[k] || 170) : 1,
  );
  const spare = Math.max(0, total - smallestPedestalFront * count);
  return weights.map((weight) => {
    const front = smallestPedestalFront + (spare * weight) / sum(weights);
    return wholeFronts ? Math.floor(front) : front;
  });
}

/** Keeps the fronts the user has set and shares the rest; the last free front takes the remainder. */
export function fitFixedDrawerFronts({
  usable,
  count,
  minimum,
  fronts = [],
  fixed = [],
}: {
  usable: number;
  count: number;
  minimum: number;
  fronts?: readonly number[];
  fixed?: readonly boolean[];
}): number[] {
  let rest = Math.floor(usable);
  let free = 0;
  for (let k = 0; k < count; k++) {
    if (!fixed[k]) {
      free++;
      continue;
    }
    const front = fronts[k];
    if (!Number.isInteger(front) || front < minimum || front > 500) {
      throw new Error(`Visina fronte ${k + 1} mora biti cijeli broj od ${minimum} do 500 mm.`);
    }
    rest -= front;
  }
  if (rest < free * minimum || (free === 0 && rest !== 0)) {
    throw new Error("Unesene visine fronti ne stanu u raspoloživu visinu ladičara.");
  }
  return Array.from({ length: count }, (_, k) => {
    if (fixed[k]) return fronts[k];
    const front = Math.floor(rest / free);
    rest -= front;
    free--;
    return front;
  });
}

/** Height left for a door above the drawers of a wardrobe drawer unit. */
export function doorHeightAboveDrawers(item: DrawerStackItem): number {
  if (item.model === "WARDROBE_PEDESTAL") return 0;
  const drawers = sum(drawerFrontLayout(item).map(({ front }) => front + drawerFrontGap));
  return Math.max(0, (item.height ?? 0) - 4 - drawers);
}

/** The runners on sale for FDS Slim and AXIS PRO, shortest first. */
export const slimRunnerLengths: readonly number[] = [300, 350, 400, 450, 500, 550];

// Drawer classes by front height

type AxisProClass = "A" | "B" | "C" | "D";
type FdsSlimClass = "A" | "A+" | "B" | "C";

export function axisProClass(frontHeight: number): AxisProClass {
  if (frontHeight >= 230) return "D";
  if (frontHeight >= 198) return "C";
  return frontHeight >= 147 ? "B" : "A";
}

export function fdsSlimClass(frontHeight: number): FdsSlimClass {
  const fits = (type: FdsSlimClass) =>
    frontHeight >= drawerSideHeights.slim[type] + drawerSideHeightMargin;
  return (["C", "B", "A+"] as const).find(fits) ?? "A";
}

/** From the lower edge of a drawer's front up to the lower edge of its bottom and back. */
export const drawerLift = 27;

/**
 * The highest class that the front allows and whose back passes under the board above. `headroom` is
 * measured from the front's lower edge.
 */
export function highestDrawerClass(axis: boolean, frontHeight: number, headroom: number) {
  const ofHeight = (classHeight: number) => ({
    classHeight,
    type: axis ? axisProClass(classHeight) : fdsSlimClass(classHeight),
    drawerBackHeight: axis
      ? axisProBackHeight(axisProClass(classHeight))
      : fdsSlimBackHeight(fdsSlimClass(classHeight)),
  });
  let drawer = ofHeight(Math.floor(frontHeight));
  while (drawer.type !== "A" && drawerLift + drawer.drawerBackHeight > headroom) {
    drawer = ofHeight(drawer.classHeight - 1);
  }
  return drawer;
}

export function fdsSlimBackHeight(drawerClass: FdsSlimClass): number {
  return { A: 84, "A+": 116, B: 146, C: 210 }[drawerClass];
}

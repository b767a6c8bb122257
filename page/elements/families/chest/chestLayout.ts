import { chestLevelingLeg } from "../../../hardware/catalogs/furnitureLegCatalog";
import { clamp } from "../../../shell/arithmetic";
import { boardThickness } from "../../units/baseUnit";
import { golaRecessDepth } from "../../units/corpusB";
import { highestDrawerClass, slimRunnerLengths } from "../../units/drawers/drawerLayout";
import { golaSection } from "../../units/golaSection";
import { type ChestItem, isDoorChestOrGeberit } from "./chestItem";

/** The sizes of chests. Every function takes an item that went through `withChestPodThickness`. */

export interface ChestBodyLayout {
  width: number;
  height: number;
  depth: number;
  geberit: boolean;
  bathroom: boolean;
  hanging: boolean;
  /** Height of the carcass' lower edge: the legs and the bottom panel. */
  bodyBase: number;
  bodyHeight: number;
  bodyDepth: number;
  inside: number;
  /** The room behind the back for the hanger rail. */
  rearInset: number;
  sideHeight: number;
  sideBase: number;
  capWidth: number;
  capDepth: number;
  /** How far the top and the drawers stand back behind a GOLA profile. */
  frontInset: number;
  profiles: ChestProfile[];
}

interface ChestProfile {
  type: "L" | "C";
  /** Middle of its height. */
  y: number;
}

export interface DoorChestLayout extends ChestBodyLayout {
  flap: boolean;
  /** Clear height between bottom and top. */
  shelfHeight: number;
  maxShelves: number;
  shelfCount: number;
  shelfWidth: number;
  shelfDepth: number;
  frontWidth: number;
  frontHeight: number;
  /** The hinge side of each door: -1 at -x. */
  doorSides: readonly (-1 | 1)[];
}

type ChestDrawerSystem = "axis-pro-tipon" | "fds-slim" | "fds-slim-gola";

export interface DrawerChestLayout extends ChestBodyLayout {
  system: ChestDrawerSystem;
  axis: boolean;
  /** The most drawers that fit. */
  maximum: number;
  count: number;
  frontWidth: number;
  frontHeight: number;
  frontGap: number;
  /** Runner length; 0 when none fits. */
  nominal: number;
  /** The drawer's class in its system, and a typical front height of that class. */
  type: string;
  classHeight: number;
  drawerBottomWidth: number;
  drawerBackWidth: number;
  drawerBackHeight: number;
}

/** Width of the rails that replace a bathroom base's top and back. */
export const railSize = 100;
/** The gap between a front and the edge of the carcass. */
export const reveal = 2;

const smallestDrawerFront = 135;

export function chestBodyLayout(item: ChestItem): ChestBodyLayout {
  const { width, height, depth, model, chestPodThickness = 0 } = item;
  const geberit = model === "ORMARIC_GEBERITA";
  const bathroom = model === "KUPAONSKA_BAZA";
  const hanging = geberit || item.chestMount === "wall";
  const hasCaps = item.corpusConstruction === "B" && !bathroom;
  const bodyBase = hanging ? 0 : chestLevelingLeg.height + chestPodThickness;
  const bodyHeight = height - bodyBase;
  const bodyDepth = depth - boardThickness - reveal;
  const inside = width - 2 * boardThickness;
  const rearInset = hanging && !geberit ? 20 : 0;
  return {
    ...{ width, height, depth, geberit, bathroom, hanging },
    ...{ bodyBase, bodyHeight, bodyDepth, inside, rearInset },
    sideHeight: hasCaps ? bodyHeight - 2 * boardThickness : bodyHeight,
    sideBase: hasCaps ? bodyBase + boardThickness : bodyBase,
    capWidth: hasCaps ? width : inside,
    capDepth: bodyDepth - rearInset,
    frontInset: 0,
    profiles: [],
  };
}

export function doorChestLayout(item: ChestItem): DoorChestLayout {
  const body = chestBodyLayout(item);
  const isDouble = item.chestDoorMode === "double";
  const shelfHeight = body.bodyHeight - 2 * boardThickness;
  const maxShelves = clamp(Math.floor(shelfHeight / 36), 0, 20);
  return {
    ...body,
    flap: item.chestDoorMode === "flap",
    shelfHeight,
    maxShelves,
    shelfCount: body.geberit ? Math.min(maxShelves, item.shelfCount ?? 2) : 0,
    shelfWidth: body.inside - 1,
    shelfDepth: body.bodyDepth - 20,
    frontWidth: isDouble ? (body.width - 7) / 2 : body.width - 2 * reveal,
    frontHeight: body.bodyHeight - 2 * reveal,
    doorSides: isDouble ? [-1, 1] : [item.opening === "right" ? 1 : -1],
  };
}

export function drawerChestLayout(item: ChestItem): DrawerChestLayout {
  const body = chestBodyLayout(item);
  const system = drawerSystemOf(item);
  const axis = system === "axis-pro-tipon";
  const gola = system === "fds-slim-gola";
  const frontGap = gola ? 32 : 3;
  const frontInset = gola ? golaRecessDepth : 0;
  const topReveal = gola ? 34 : reveal;
  const usable = body.bodyHeight - reveal - topReveal;
  const maximum = hasRoomForRails(body, frontInset)
    ? Math.max(0, Math.floor((usable + frontGap) / (smallestDrawerFront + frontGap)))
    : 0;
  const count = Math.min(maximum, item.drawerCount || 1);
  const frontHeight = count > 0 ? (usable - frontGap * (count - 1)) / count : 0;
  const gapMiddles = Array.from(
    { length: count - 1 },
    (_, gap) => body.bodyBase + reveal + (gap + 1) * (frontHeight + frontGap) - frontGap / 2,
  );
  const profiles: ChestProfile[] = [
    { type: "L", y: body.height - golaSection("L").height / 2 },
    ...gapMiddles.map((y) => ({ type: "C" as const, y })),
  ];
  return {
    ...body,
    ...{ system, axis, maximum, count, frontHeight, frontGap, frontInset },
    ...highestDrawerClass(axis, frontHeight, frontHeight + topReveal - boardThickness),
    profiles: gola ? profiles : [],
    frontWidth: body.width - 2 * reveal,
    nominal: slimRunnerLengths.findLast((length) => length + frontInset <= runnerRoom(body)) ?? 0,
    drawerBottomWidth: body.inside - (axis ? 75 : 86),
    drawerBackWidth: body.inside - (axis ? 87 : 97),
  };
}

export function drawerSystemOf({ drawerSystem = "axis-pro-tipon" }: ChestItem): ChestDrawerSystem {
  return drawerSystem === "axis-pro-tipon" || drawerSystem === "fds-slim-gola"
    ? drawerSystem
    : "fds-slim";
}

const hasRoomForRails = ({ bathroom, bodyHeight, bodyDepth }: ChestBodyLayout, inset: number) =>
  !bathroom || (bodyHeight >= 2 * (railSize + boardThickness) && bodyDepth > 2 * railSize + inset);

/** A drawer keeps 10 mm from rails and from a back at the rear edge; a grooved back it may touch. */
function runnerRoom({ bathroom, hanging, bodyDepth, rearInset }: ChestBodyLayout): number {
  if (bathroom) return bodyDepth - boardThickness - 10;
  return hanging ? bodyDepth - rearInset - 1.5 : bodyDepth - 3 - 10;
}

/** The one test of a chest's sizes, for its form, its model and its part list. */
export function canBuildChest(item: ChestItem): boolean {
  if (isDoorChestOrGeberit(item)) {
    const { inside, capDepth, shelfHeight, geberit, shelfWidth, shelfDepth } =
      doorChestLayout(item);
    const holdsShelves = !geberit || (shelfWidth > 0 && shelfDepth > 0);
    return inside > 0 && capDepth > 0 && shelfHeight > 0 && holdsShelves;
  }
  const { count, nominal, drawerBackWidth } = drawerChestLayout(item);
  return count > 0 && nominal > 0 && drawerBackWidth > 0;
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { GolaProfile } from "../../elementDrawing";
import type { Shortage } from "../../elementFamily";
import { point } from "../../geometry";
import { noRoomForParts } from "../../parts/checkPartSizes";
import { boardThickness, frontCentreZ } from "../../units/baseUnit";
import { golaRecessDepth } from "../../units/corpusB";
import { drawerSideHeights } from "../../units/drawers/drawerLayout";
import { type HungFront, hungFlap } from "../../units/hungFronts";
import { leastShelfSpace, shelfLevels } from "../../units/shelfLevels";
import { hasOvenGola, hasVerticalGola } from "../../units/verticalGola";
import { heightShortage, highBack, highDoor, highFloor, highShelf, highSize } from "./highUnits";

export interface OvenDrawer {
  front: Board;
  line: string;
  /** High enough for a drawer with a railing. */
  deep: boolean;
}

/** Tall unit for an oven and a microwave, from the lower zone up. */
export interface OvenHousing {
  /** Bottom drawer first. */
  drawers: OvenDrawer[];
  /** In place of the drawers. */
  lowerDoor: HungFront | null;
  lowerBack: Board;
  /** Under the oven, above it and above the microwave. */
  floors: [Board, Board, Board];
  /** Without a microwave there is no third floor. */
  hasMicrowave: boolean;
  /** Too little may be left above the appliances for a door, a back and shelves. */
  hasTopZone: boolean;
  topDoor: HungFront;
  upperBack: Board;
  /** Defined even without shelves, because the part list still names its size. */
  shelf: Board;
  shelves: Board[];
  /** Horizontal profiles: L under the oven, C between the drawers. */
  profiles: GolaProfile[];
}

/** Height of the zone under the oven; any profile leaves no choice. */
export const ovenLowerZone = (item: CabinetItem): number =>
  hasOvenGola(item) || hasVerticalGola(item) ? 736 : item.lowerHeight || 716;

/**
 * Heights of the lower faces of the floors above the oven and above the microwave. Each opening starts
 * `floor` above the lower face of the board under it.
 */
function applianceTops(item: CabinetItem, floor = boardThickness) {
  const ovenTop = ovenLowerZone(item) + floor + (item.ovenOpening || 590);
  const microOpening = item.microOpening ?? 380;
  return { ovenTop, appliancesTop: ovenTop + (microOpening > 0 ? floor + microOpening : 0) };
}

/** The top door begins above the lower face of the highest floor, and ends below the unit's top. */
const topDoorGaps = 8;

/** The body that leaves room above the appliances for their floor, the shelves and the unit's top. */
export function leastOvenHeight(item: CabinetItem): number {
  const { appliancesTop } = applianceTops(item);
  const shelfSpace = leastShelfSpace(item.shelfCount ?? 0);
  return appliancesTop + Math.max(2 * boardThickness, topDoorGaps + shelfSpace);
}

export const ovenShortage = (item: CabinetItem): Shortage | null =>
  heightShortage(item, leastOvenHeight(item), item.shelfCount ? "te otvore i police" : "te otvore");

export function ovenHousing(item: CabinetItem): OvenHousing {
  const { width, height, depth, legHeight } = highSize(item);
  const gola = hasOvenGola(item);
  const lowerZone = ovenLowerZone(item);
  const shortage = ovenShortage(item);
  // Stored units may be too low for clear openings; their floors take their thickness from them.
  const { ovenTop, appliancesTop } = applianceTops(item, shortage ? 0 : boardThickness);
  const roomAbove = height - appliancesTop - 2 * boardThickness;
  if (roomAbove < 0) throw new Error(shortage?.refusal);
  const { microOpening = 380 } = item;
  if (microOpening > 0 && microOpening <= boardThickness) throw new Error(noRoomForParts);
  const topZone = height - appliancesTop - topDoorGaps;
  const hasTopZone = roomAbove > 0;

  const drawers = ovenDrawers(item, lowerZone);
  const top = legHeight + height;
  const topDoor =
    item.topDoorType === "flap"
      ? hungFlap(width - 4, topZone, point(0, top - 2, frontCentreZ(depth)))
      : highDoor(item, topZone, top - topZone - 2);
  const shelfAt = (y: number) => highShelf(item, legHeight + y);
  const profile = (kind: "L" | "C", y: number): GolaProfile => ({
    type: "golaProfile",
    profile: kind,
    length: width,
    y: legHeight + y,
    z: -depth / 2 - 2,
  });
  return {
    drawers,
    lowerDoor: drawers.length === 0 ? highDoor(item, 745, legHeight) : null,
    lowerBack: highBack(item, Math.max(20, lowerZone - 5), legHeight + lowerZone / 2),
    floors: [
      // The profile under the oven takes the front of the lowest floor.
      highFloor(item, legHeight + lowerZone, gola ? golaRecessDepth : 0),
      highFloor(item, legHeight + ovenTop),
      highFloor(item, legHeight + appliancesTop),
    ],
    hasMicrowave: microOpening > 0,
    hasTopZone,
    topDoor,
    upperBack: highBack(item, Math.max(0, topZone - 18), top - topZone / 2),
    shelf: shelfAt(0),
    shelves: shelfLevels(appliancesTop, topZone, item.shelfCount ?? 0).map(shelfAt),
    profiles: gola
      ? [
          profile("L", lowerZone - 24.35 + boardThickness),
          ...(drawers.length > 1 ? [profile("C", drawers[0].front.size.y + 16)] : []),
        ]
      : [],
  };
}

/** A shallow drawer, with its runner, ends this far above the lower edge of its front. */
const leastDrawerFront = 128;

function ovenDrawers(item: CabinetItem, lowerZone: number): OvenDrawer[] {
  const { width, depth, legHeight } = highSize(item);
  const { heights, gaps } = ovenFronts(item, lowerZone);
  if (heights.some((height) => height < leastDrawerFront)) {
    throw new Error("Donja zona preniska je za toliko ladica.");
  }
  let baseY = legHeight;
  return heights.map((height, index) => {
    const y = baseY + height / 2;
    baseY += height + gaps[index];
    return {
      front: board(width - 4, height, boardThickness, 0, y, frontCentreZ(depth)),
      line: index === 0 || heights.length < 3 ? "Fronta duboke ladice" : "Fronta plitke ladice",
      deep: height >= drawerSideHeights.antaro.D,
    };
  });
}

/** Heights from the bottom up, and the gap above each. */
function ovenFronts(item: CabinetItem, lowerZone: number): { heights: number[]; gaps: number[] } {
  const { drawerCount = 2 } = item;
  if (drawerCount === 0) return { heights: [], gaps: [] };
  const three = drawerCount === 3;
  if (hasOvenGola(item)) {
    // Fingers reach behind the C profile above the lowest front.
    return { heights: three ? [350, 176, 169] : [350, 350], gaps: [32, 3, 3] };
  }
  if (hasVerticalGola(item)) {
    return { heights: three ? [371, 184, 184] : [371, 371], gaps: [3, 3, 3] };
  }
  const half = (lowerZone - 4) / 2;
  const heights = three ? [Math.max(0, lowerZone - 360), 176, 176] : [half, half];
  return { heights, gaps: [4, 4, 4] };
}

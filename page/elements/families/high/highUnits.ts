import { formatNumber } from "../../../shell/numbers";
import type { CabinetItem, GolaKind } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { Shortage } from "../../elementFamily";
import { point } from "../../geometry";
import { type BaseSize, baseSize, boardThickness, frontCentreZ } from "../../units/baseUnit";
import { corpusBDimensions, golaRecessDepth } from "../../units/corpusB";
import { type HungFront, hungDoor } from "../../units/hungFronts";
import { shelfLevels } from "../../units/shelfLevels";
import { hasVerticalGola, verticalGolaSides } from "../../units/verticalGola";

/** Tall units: only the pantry has a width to choose; appliances fit 600 mm. */
export function highSize(item: CabinetItem): BaseSize {
  const size = baseSize(item);
  return item.model === "HIGH_PANTRY" ? size : { ...size, width: 600 };
}

export interface HighSide {
  panel: Board;
  /** Name of its line in the part list: beside one profile the two sides differ. */
  line: string;
  /** The upright profile in front of it. */
  profile: GolaKind;
}

interface HighCarcass {
  /** At -x, then at +x. */
  sides: [HighSide, HighSide];
  bottom: Board;
  top: Board;
  /** Of a back over the whole height. */
  backHeight: number;
}

export function highCarcass(item: CabinetItem): HighCarcass {
  const { width, height, depth, legHeight } = highSize(item);
  const t = boardThickness;
  const capDepth = depth - 20;
  const caps =
    item.corpusConstruction === "B"
      ? corpusBDimensions(width, height, capDepth)
      : { capWidth: width - 2 * t, sideHeight: height, backHeight: height - 5 };
  const hasProfile = hasVerticalGola(item);
  const side = (x: number, profile: GolaKind): HighSide => {
    const recess = profile === "none" ? 0 : golaRecessDepth;
    return {
      panel: board(t, caps.sideHeight, depth - recess, x, legHeight + height / 2, recess / 2),
      line: hasProfile && profile === "none" ? "Bočna stranica bez GOLA profila" : "Bočna stranica",
      profile,
    };
  };
  const cap = (y: number) => board(caps.capWidth, t, capDepth, 0, y, -10);
  const { left, right } = hasProfile
    ? verticalGolaSides(item)
    : { left: "none" as const, right: "none" as const };
  return {
    sides: [side((t - width) / 2, left), side((width - t) / 2, right)],
    bottom: cap(legHeight + t / 2),
    top: cap(legHeight + height - t / 2),
    backHeight: caps.backHeight,
  };
}

/** A fixed floor between the sides; `y` is its lower face. */
export function highFloor(item: CabinetItem, y: number, recess = 0): Board {
  const { width, depth } = highSize(item);
  const t = boardThickness;
  return board(width - 2 * t, t, depth - 20 - recess, 0, y + t / 2, recess / 2 - 10);
}

export function highBack(item: CabinetItem, height: number, middleY: number): Board {
  const { width, depth } = highSize(item);
  return board(width - 15, height, 3, 0, middleY, depth / 2 - 20);
}

export function highShelf(item: CabinetItem, y: number): Board {
  const { width, depth } = highSize(item);
  return board(width - 37, boardThickness, depth - 40, 0, y, 0);
}

/** A door over the whole width; `baseY` is its lower edge. */
export function highDoor(item: CabinetItem, height: number, baseY: number): HungFront {
  const { width, depth } = highSize(item);
  const side = item.opening === "right" ? 1 : -1;
  return hungDoor(
    side,
    width - 4,
    height,
    point(side * (width / 2 - 2), baseY, frontCentreZ(depth)),
  );
}

/** Beside a profile the lower door ends where those of base units do. */
export const lowerDoorHeight = (item: CabinetItem): number =>
  hasVerticalGola(item) ? 745 : item.lowerDoorHeight || 716;

/** Two doors one above the other. */
export function highDoorPair(item: CabinetItem): { lower: HungFront; upper: HungFront } {
  const { height, legHeight } = highSize(item);
  const lower = lowerDoorHeight(item);
  return {
    lower: highDoor(item, lower, legHeight + 2),
    upper: highDoor(item, height - lower - 8, legHeight + lower + 6),
  };
}

/** `content` is what needs a body of the least height, in the accusative. */
export function heightShortage(item: CabinetItem, least: number, content: string): Shortage | null {
  const { height, legHeight } = highSize(item);
  if (height >= least) return null;
  const total = formatNumber(least + legHeight);
  return {
    missing: least - height,
    refusal: `Za ${content} ukupna visina mora biti najmanje ${total} mm.`,
  };
}

/** The body that leaves room for the appliance between bottom and extra top, and for the unit's top. */
export const leastFridgeHeight = (item: CabinetItem): number =>
  (item.fridgeHeight || 1775) + 3 * boardThickness;

export const fridgeShortage = (item: CabinetItem): Shortage | null =>
  heightShortage(item, leastFridgeHeight(item), "taj otvor");

interface FridgeTop {
  hasFloor: boolean;
  hasBack: boolean;
  floor: Board;
  back: Board;
}

/**
 * The boards that close a fridge housing above the appliance; both sizes stay when there is
 * no room for them.
 */
export function fridgeTop(item: CabinetItem): FridgeTop {
  const { height, legHeight } = highSize(item);
  const isClear = !fridgeShortage(item);
  // Stored units may be too low for a clear opening; their extra top lies lower, or there is none.
  const floorTop = leastFridgeHeight(item) - (isClear ? 1 : 2) * boardThickness;
  const backHeight = Math.max(0, height - floorTop);
  const hasBack = backHeight > boardThickness;
  return {
    hasFloor: isClear || hasBack,
    hasBack,
    floor: highFloor(item, legHeight + floorTop - boardThickness),
    back: highBack(item, backHeight, legHeight + floorTop + backHeight / 2),
  };
}

export function pantryInside(item: CabinetItem): { back: Board; shelf: Board; shelves: Board[] } {
  const { height, legHeight } = highSize(item);
  const hasShelves = (item.interiorType ?? "shelves") === "shelves";
  const count = hasShelves ? (item.shelfCount ?? 4) : 0;
  const shelfAt = (y: number) => highShelf(item, legHeight + y);
  return {
    back: highBack(item, highCarcass(item).backHeight, legHeight + height / 2),
    shelf: shelfAt(0),
    shelves: shelfLevels(0, height, count).map(shelfAt),
  };
}

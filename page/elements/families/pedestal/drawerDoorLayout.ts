/*
 * Works out the heights of a drawer front and the door below it, then lays out the boards of the
 * unit. The front's height is settled first and the door takes what is left, so the door functions
 * and the drawer function read the same clamped value. The layout is a flat list whose order fixes
 * the part slots.
 */
import type { LayoutNode } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { boardThickness } from "../../units/baseUnit";
import { pedestalBodyHeight, pedestalTopThicknessOf } from "../../units/drawers/drawerLayout";
import {
  bottomBoard,
  ceilingBoard,
  corpusBoard,
  fixedFloorAt,
  hardboardBack,
  ranks,
  shelfBoards,
  sideBoards,
  topBoard,
} from "../wardrobe/carcassBoards";
import { type Drawer, drawerStack } from "../wardrobe/drawerStack";
import { slimDrawer } from "../wardrobe/drawerSystems";
import { type Doors, doorGroups, singleHinge } from "../wardrobe/wardrobeDoors";
import { drawerGroup, fullBack, legsOrPlinth, pedestalCarcass } from "./pedestalCarcass";
import type { PedestalItem } from "./pedestalItem";

const leastDoorHeight = 80;

/**
 * Keeps 110 mm of the body for the door and its gaps. With a body of 695 an entry of 600 is cut to
 * 585. The lower limit is applied last, so in a body under 220 the front stays at 110 and the door
 * shrinks instead.
 */
export function upperDrawerFrontHeightOf(item: PedestalItem): number {
  return Math.max(
    110,
    Math.min(pedestalBodyHeight(item) - 110, item.upperDrawerFrontHeight || 180),
  );
}

export function upperDrawer(item: PedestalItem): Drawer {
  const front = upperDrawerFrontHeightOf(item);
  // The front ends 2 mm below the ceiling's upper face.
  const headroom = front + 2 - boardThickness;
  const metal = slimDrawer(item, { front, depth: item.upperDrawerDepth || 450, headroom });
  // The back of this unit's only drawer is listed without its class.
  return { front, headroom, metal: { ...metal, drawerClass: undefined } };
}

/** Always one solid door, regardless of the item's `doorCount` and `frontStyle`. */
export function doorUnderDrawer(item: PedestalItem): Doors {
  // The 7 mm are the gaps: 2 under the door, 3 between door and front, 2 above the front. With
  // legs of 80, a body of 695 and a front of 180, the door runs from 82 to 590 and the front from
  // 593 to 773, under a body top at 775.
  return {
    frontStyle: "solid",
    hinges: singleHinge(item),
    baseY: (item.legHeight ?? 0) + 2,
    height: pedestalBodyHeight(item) - 7 - upperDrawerFrontHeightOf(item),
  };
}

/** A door under one drawer, in the order of its part slots. */
export function drawerDoorLayout(item: PedestalItem): LayoutNode[] {
  // New boards inserted in the middle shift the slots after them, and stored keys depend on those
  // slots.
  const carcass = pedestalCarcass(item);
  const { height, depth, legHeight, hasCaps, hasFullBack } = carcass;
  const door = doorUnderDrawer(item);
  // Fails only for very low units: since the front is at least 110, the body must reach 197. At a
  // height of 300 with legs of 80 and a TOP of 25 the body is 195 and the door 78, which is
  // refused.
  requireRoom(door.height >= leastDoorHeight);
  const doorTop = door.baseY + door.height;
  // The front starts 3 mm above the door; the drawer's own floor level lies 8 mm higher than that.
  const space = { baseY: doorTop + 3, floorY: doorTop + 11 };
  return [
    ...sideBoards(carcass),
    bottomBoard(carcass),
    ceilingBoard(carcass),
    // Stored keys count a rear rail behind the ceiling's slot.
    { type: "slots", count: hasCaps ? 0 : 1 },
    hasFullBack ? fullBack(carcass, "Puna leđa ormarića", height - 36) : hardboardBack(carcass),
    corpusBoard(
      carcass,
      fixedFloorAt(carcass, doorTop + 2),
      { name: "Pod ispod gornje ladice", edges: "Prednji rub ABS" },
      { rank: ranks.floorUnderDrawer, marks: { cncStructuralRole: "drawer-door-fixed-floor" } },
    ),
    ...shelfBoards(carcass, {
      count: item.shelfCount ?? 1,
      from: legHeight + 18,
      to: doorTop - 20,
      depth: depth - 40,
    }),
    ...legsOrPlinth(carcass, "Cokl ormarića"),
    topBoard(carcass, "TOP ormarića", pedestalTopThicknessOf(item), 25),
    ...doorGroups(carcass, door),
    ...drawerStack(carcass, [upperDrawer(item)], space).map(drawerGroup),
  ];
}

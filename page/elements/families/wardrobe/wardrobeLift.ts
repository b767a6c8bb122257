import { drawerFrontGap, drawerFrontLayout } from "../../units/drawers/drawerLayout";
import { mostShelves } from "../../units/shelfLevels";
import { wardrobeSlopeProfile } from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";

/** All heights here count from the top of the legs. */
interface WardrobeLift {
  from: number;
  to: number;
  /** Where the space for shelves above the lift ends. */
  shelvesTo: number;
}

/** The middle of the fixed floor above the drawers; null without drawers. */
export function drawerFloorLevel(item: WardrobeItem): number | null {
  const drawers = drawerFrontLayout(item);
  if (drawers.length === 0) return null;
  return drawers.reduce((sum, { front }) => sum + front + drawerFrontGap, 2 - drawerFrontGap);
}

/** A clothes lift in the middle of the body, or on the floor above the drawers where that is higher. */
export function wardrobeLift(item: WardrobeItem): WardrobeLift | null {
  if (item.accessory !== "lift") return null;
  const slope = wardrobeSlopeProfile(item);
  const low = slope?.low ?? item.height;
  const floor = drawerFloorLevel(item);
  const base = floor === null ? 0 : floor + 9;
  const height = Math.min(650, low - base - 100);
  if (height <= 0) return null;
  const from = Math.max((low - height) / 2, base);
  return { from, to: from + height, shelvesTo: slope?.slope ? low - 18 * slope.expansion : low };
}

/** A lift leaves only the space above it: fewer shelves than the chosen ones may fit there. */
export function wardrobeShelves(item: WardrobeItem): {
  chosen: number;
  built: number;
  most: number;
} {
  const { shelfCount: chosen = item.model === "WARDROBE_TOP" ? 0 : 1 } = item;
  const lift = wardrobeLift(item);
  if (!lift) return { chosen, built: chosen, most: 20 };
  const most = mostShelves(lift.shelvesTo - lift.to);
  return { chosen, built: Math.min(chosen, most), most };
}

/*
 * Works out where shelf supports are drilled into the carcass sides and hands the points to
 * addSidePanelHole. The shelf mode sets the heights: one per shelf, three for an adjustable shelf,
 * or shelf heights plus raster rows. Each height gets a front and a rear hole. Room corners and
 * fixed shelves get none.
 */
import { isRoomCorner } from "../cncItem";
import type { ShelfMode } from "../cncSettings";
import { shelvesBetweenSides } from "../joints/joiningPanels";
import { isBetween, raster, roundTo } from "../measures";
import type { PartBox } from "../partBox";
import { pilotHole, unverified } from "./cncMarker";
import { addSidePanelHole, type PreviewRun } from "./previewRun";

export const rasterPitch = 32;

export const supportHeight = (shelf: PartBox): number => shelf.min.y - 0.5;

/** An adjustable shelf can also go one step up or down. */
export function supportHeights(shelf: PartBox, mode: ShelfMode): number[] {
  const y = supportHeight(shelf);
  return mode === "adjustable" ? [y - 50, y, y + 50] : [y];
}

const shelfSupport = {
  type: "shelf_support",
  ...pilotHole,
  reference: "front hinge drilling line / 30 mm from shelf rear",
  ...unverified,
};

export function addShelfSupports(run: PreviewRun): void {
  const { shelfMode } = run.settings;
  if (isRoomCorner(run.item) || shelfMode === "fixed") return;
  const shelves = shelvesBetweenSides(run.boxes, run.left, run.right, run.joiningPanels);
  for (const side of run.carcassSides) {
    const { min, size } = side.part;
    // Leaves 64 mm free at both ends of the side: 720 mm gives (720 - 128) / 32 = 18.5, so 19
    // rows.
    const rowCount = shelfMode === "raster" ? Math.ceil((size.y - 2 * 64) / rasterPitch) : 0;
    const rows = raster(min.y + 64, rasterPitch, rowCount);
    const points = new Map<string, { y: number; z: number }>();
    for (const shelf of shelves) {
      const [front, rear] = [min.z + 37, shelf.max.z - 30];
      if (rear - front <= 10) continue;
      const [bottom, top] = roomAround(shelf, run.joiningPanels);
      const heights = supportHeights(shelf, shelfMode).filter((y) => isBetween(y, bottom, top));
      for (const y of [...heights, ...rows]) {
        // The rounded key merges points that coincide, such as a raster row at a shelf's own
        // height, so a side isn't drilled twice there.
        for (const z of [front, rear]) points.set(`${roundTo(y, 2)}|${roundTo(z, 2)}`, { y, z });
      }
    }
    for (const at of points.values()) addSidePanelHole(run, side, at, shelfSupport);
  }
}

/** From the nearest bottom or fixed floor below the shelf to the nearest one, or the top, above it. */
function roomAround(shelf: PartBox, joiningPanels: readonly PartBox[]): [from: number, to: number] {
  const below = joiningPanels.filter(({ max }) => max.y <= shelf.min.y);
  const above = joiningPanels.filter(({ min }) => min.y >= shelf.max.y);
  // With no panel below or above, the spread is empty and the limit is -Infinity or Infinity, so
  // that direction stays open.
  return [Math.max(...below.map(({ max }) => max.y)), Math.min(...above.map(({ min }) => min.y))];
}

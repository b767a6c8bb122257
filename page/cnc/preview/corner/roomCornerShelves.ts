/*
 * Marks the support holes for the loose shelves of a room corner unit. The boards are looked up
 * once, then the 90° and the diagonal branch each work out their heights in their own way. Both
 * pass every height to the same function, which gives the spots on the sides and the full back,
 * and add a marker for each spot they keep.
 */
import { middleOn } from "../../../elements/geometry";
import { isCorner90, isRoomCorner } from "../../cncItem";
import { isBetween, raster, roundTo } from "../../measures";
import { type FaceSpot, holds, onFace } from "../../partBox";
import { pilotHole, provisional, unverified } from "../cncMarker";
import { addCncMarker, type PreviewRun } from "../previewRun";
import { rasterPitch, supportHeight, supportHeights } from "../shelfSupports";
import { type RoomCornerParts, roomCornerParts } from "./roomCornerParts";

export function addRoomCornerShelfSupports(run: PreviewRun): void {
  if (!isRoomCorner(run.item) || run.settings.shelfMode === "fixed") return;
  const parts = roomCornerParts(run);
  // The lowest and the highest floor are bottom and top, so a shelf exists only from the third
  // floor on.
  if (parts.floors.length < 3) return;
  if (isCorner90(run.item)) addCorner90Supports(run, parts);
  else addDiagonalSupports(run, parts);
}

function addCorner90Supports(run: PreviewRun, parts: RoomCornerParts): void {
  const { shelfMode } = run.settings;
  const { floors } = parts;
  // The clear inside, from the bottom's upper face to the top's underside. The raster fills it
  // once for the whole unit, starting 40 mm above the bottom, whatever the shelves' heights.
  const [bottom, top] = [floors[0].max.y, floors[floors.length - 1].min.y];
  const heights =
    shelfMode === "raster"
      ? raster(bottom + 40, rasterPitch, Math.floor((top - bottom - 80) / rasterPitch))
      : floors.slice(1, -1).flatMap((shelf) => supportHeights(shelf, shelfMode));
  // Heights that agree after rounding would put holes on top of each other; the map keeps one of
  // them.
  for (const y of new Map(heights.map((height) => [roundTo(height, 1), height])).values()) {
    for (const spot of supportSpots(parts, y)) {
      const isInBack = spot.part === parts.fullBack;
      if (!holds(spot.part, "y", y, isInBack ? 0 : 25)) continue;
      const type = isInBack ? "corner90_back_shelf_support" : "corner90_shelf_support";
      addCncMarker(run, spot, { type, ...pilotHole, ...unverified });
    }
  }
}

function addDiagonalSupports(run: PreviewRun, parts: RoomCornerParts): void {
  const { shelfMode } = run.settings;
  const { floors } = parts;
  // Outer faces this time, so the 35 mm kept free below include the thickness of bottom and top.
  const [bottom, top] = [floors[0].min.y, floors[floors.length - 1].max.y];
  // Each shelf gets its own stretch of raster, which begins 150 mm below its support height and
  // spans the shelf's thickness plus 300 mm.
  const heights = floors
    .slice(1, -1)
    .flatMap((shelf) =>
      shelfMode === "raster"
        ? raster(
            supportHeight(shelf) - 150,
            rasterPitch,
            Math.floor((shelf.size.y + 300) / rasterPitch),
          )
        : supportHeights(shelf, shelfMode),
    )
    .filter((y) => isBetween(y, bottom + 35, top - 35));
  for (const spot of heights.flatMap((y) => supportSpots(parts, y))) {
    addCncMarker(run, spot, { type: "diagonal_shelf_support", ...pilotHole, ...provisional });
  }
}

/** Two supports in each side and one in the full back, near the corner of the room. */
function supportSpots(parts: RoomCornerParts, y: number): FaceSpot[] {
  const { leftSide: left, rightSide: right, fullBack, hardboard } = parts;
  const spots: FaceSpot[] = [];
  if (left) {
    spots.push(...[left.min.z + 50, left.max.z - 50].map((z) => onFace(left, ["x", 1], { y, z })));
  }
  if (right) {
    spots.push(
      ...[right.min.x + 50, right.max.x - 50].map((x) => onFace(right, ["z", -1], { x, y })),
    );
  }
  if (fullBack) {
    // The support keeps 100 mm from the hardboard's middle, and is left out if that point isn't at
    // least 5 mm inside the back.
    const z = hardboard ? middleOn(hardboard, "z") + 100 : middleOn(fullBack, "z");
    if (holds(fullBack, "z", z, 5)) spots.push(onFace(fullBack, ["x", -1], { y, z }));
  }
  return spots;
}

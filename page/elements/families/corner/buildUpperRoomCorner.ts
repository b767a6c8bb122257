/*
 * Writes the part list of a wall unit that fills a corner of the room, L-shaped or diagonal. Both
 * shapes pass through floorLines, which lists bottom, top and shelves and takes just the edges,
 * notes and contours that differ. The geometry comes from upperCornerCarcass and is cut as in the
 * base corner, with the left side along z and the right one along x. The names of the inner parts
 * are kept in one place, upperCornerNames, which chooses them by the shape.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { sideEdges } from "../../lines/baseCarcassLines";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { cornerHinge45Set, hinge170Set, tipOnUnits } from "../../lines/hingeLines";
import { boards, frontGrain } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, PartLine } from "../../partListRecords";
import { isGola } from "../../units/baseUnit";
import { glassShelf, golaUpperSideNote } from "../upper/buildUpperUnit";
import { upperFrontSpan } from "../upper/upperFronts";
import { upperHangerLines } from "../upper/upperHangerLines";
import { armsText, cornerNotch } from "./cornerContours";
import { armName, corner90Doors, diagonalDoor, type RoomCorner } from "./roomCorner";
import { isDiagonalUpper, upperCornerCarcass } from "./upperCornerCarcass";

/**
 * Exported so that others can call these parts by the same names as the list. The shape is judged
 * by isDiagonalUpper alone, as in the rest of the list, so names and geometry cannot disagree.
 */
export const upperCornerNames = (item: CabinetItem) =>
  isDiagonalUpper(item)
    ? {
        bottom: "Pod dijagonalnog G kuta",
        top: "Strop dijagonalnog G kuta",
        shelf: "Pomična polica dijagonalnog G kuta",
        fullBack: "Leđa kutnog dijagonalnog – iveral",
        hardboard: "Leđa kutnog dijagonalnog – lesonit",
      }
    : {
        bottom: "Pod L gornjeg kuta",
        top: "Strop L gornjeg kuta",
        shelf: "Pomična polica L gornjeg kuta",
        fullBack: "Puna leđa G kuta – iveral",
        hardboard: "Leđa G kuta – lesonit",
      };

/** Wall unit that fills a corner of the room. */
export function buildUpperRoomCorner(item: CabinetItem): ElementPartList {
  const { width, height, depth } = item;
  const corner = upperCornerCarcass(item);
  const diagonal = isDiagonalUpper(item);
  // One height for the door lines and for the choice of hinges, so the two agree.
  const frontHeight = upperFrontSpan(item).height;
  // Only the diagonal unit can be open. An L-shaped one keeps its doors in the list even if its
  // front style is "none".
  const open = diagonal && item.frontStyle === "none";
  // A diagonal unit of 600 × 600 is named "GKD 600×600", the other one "G KUT 90°" without a size,
  // and GOLA goes before either. An open unit keeps its door line with quantity 0 but gets no
  // hinges or push openers. Otherwise there is one opener unit for the diagonal door and two for
  // the pair.
  return {
    code: `${isGola(item) ? "GOLA " : ""}${diagonal ? `GKD ${width}×${depth}` : "G KUT 90°"}`,
    width,
    height,
    depth,
    legHeight: 0,
    parts: [
      ...sideLines(item, corner),
      ...(diagonal ? pentagonLines(item, corner) : lShapeLines(item, corner)),
      ...backLines(item, corner),
      ...doorLines(item, corner, frontHeight).map((line) => (open ? { ...line, qty: 0 } : line)),
    ],
    hardware: [
      ...(open
        ? []
        : moving("vrata", [
            ...(diagonal ? cornerHinge45Set(frontHeight) : hinge170Set(frontHeight)),
            ...tipOnUnits(item, diagonal ? 1 : 2),
          ])),
      ...upperHangerLines(item),
      ...legAndFixingLines(0),
    ],
  };
}

function sideLines(item: CabinetItem, { leftSide, rightSide }: RoomCorner): PartLine[] {
  const side = {
    group: "Korpus",
    qty: 1,
    material: boards.carcass,
    edges: sideEdges,
    ...(isGola(item) && { note: golaUpperSideNote }),
  };
  // Each side is cut along the wall it stands on, hence z for the left and x for the right.
  return [
    { ...side, ...armName(item, "left", "Bočna stranica"), ...cutSizes(leftSide, "z", "y") },
    { ...side, ...armName(item, "right", "Bočna stranica"), ...cutSizes(rightSide, "x", "y") },
  ];
}

/** Bottom, top and shelves with the inner corner cut out. */
function lShapeLines(item: CabinetItem, corner: RoomCorner): PartLine[] {
  // The shelf brings its own contour, because it is set back from the front and has a smaller
  // blank than the bottom.
  return floorLines(item, corner, {
    edges: "Prednji rubovi U702 1 mm",
    note: `L-oblik; krakovi ${armsText(corner)}`,
    cncContour: cornerNotch(corner),
    shelf: {
      edges: "Prednji rubovi MEL",
      note: `Prednji krakovi uvučeni 20 mm (${armsText(corner.shelf)})`,
      cncContour: cornerNotch(corner.shelf),
    },
  });
}

/** The same with one corner cut off. */
function pentagonLines(item: CabinetItem, corner: RoomCorner): PartLine[] {
  // No contour is passed, so the lines have none and the shape is told by the notes.
  return floorLines(item, corner, {
    edges: "Prednji rub U702 1 mm",
    note: "Peterokut; krajevi stranica spojeni kosinom",
    shelf: { edges: "Prednji rub MEL", note: "Peterokut; prednja kosina uvučena 20 mm" },
  });
}

/**
 * The part of a line that depends on the shape of the corner; everything else is the same for both
 * shapes.
 */
type Shape = Pick<PartLine, "edges" | "note" | "cncContour">;

/**
 * Takes the shape of bottom and top directly and that of the shelves under shelf. The two are
 * separated at once, so the nested shelf object never ends up in a part line.
 */
function floorLines(
  item: CabinetItem,
  { blank, shelf: { blank: shelfBlank }, shelfLevels }: RoomCorner,
  { shelf, ...shape }: Shape & { shelf: Shape },
): PartLine[] {
  const names = upperCornerNames(item);
  const { width: w, depth: h } = blank;
  // Bottom and top are the same line apart from the name, recess for GOLA included: nothing here
  // depends on it.
  const floor = { group: "Korpus", qty: 1, w, h, material: boards.carcass, ...shape };
  const { material, notFromSheet } = glassShelf;
  // A glass shelf changes the material and is marked as not cut from a sheet, while size, edges
  // and note stay those of a board. All shelves share one line, with the number of levels as its
  // quantity, which may be 0.
  return [
    { ...floor, name: names.bottom },
    { ...floor, name: names.top },
    {
      group: "Korpus",
      name: names.shelf,
      qty: shelfLevels.length,
      w: shelfBlank.width,
      h: shelfBlank.depth,
      ...(item.shelfType === "glass" ? { material, notFromSheet } : { material: boards.carcass }),
      ...shelf,
    },
  ];
}

function backLines(item: CabinetItem, { fullBack, hardboard }: RoomCorner): PartLine[] {
  const names = upperCornerNames(item);
  // Differs in wording only; the edging is the same for both shapes.
  const otherEdges = isDiagonalUpper(item) ? "ostala tri" : "ostali";
  // Cut by z and y like the left side. The hardboard back takes its measures from its own board.
  return [
    {
      group: "Korpus",
      name: names.fullBack,
      qty: 1,
      ...cutSizes(fullBack, "z", "y"),
      material: boards.carcass,
      edges: `Prednji rub U702 1 mm; ${otherEdges} W960 0,4 mm`,
    },
    hardboardBackLine(names.hardboard, hardboard),
  ];
}

function doorLines(item: CabinetItem, corner: RoomCorner, height: number): PartLine[] {
  // The quantity of 1 is what the caller sets to 0 for an open diagonal unit; keyedQty is left as
  // it is.
  const front = {
    group: "Fronte",
    qty: 1,
    keyedQty: 1,
    material: boards.front,
    edges: "Sve strane U702 1 mm",
    grain: frontGrain(item),
  };
  if (isDiagonalUpper(item)) {
    // The height is handed in and the width follows from the slope of the corner, so this door
    // depends on the carcass geometry.
    const { door } = diagonalDoor(corner, height);
    return [{ ...front, name: "Dijagonalna vrata 45°", ...cutSizes(door, "x", "y") }];
  }
  const { left, right } = corner90Doors(corner, height);
  // Two lines of one door each, not one line of two, because the arms may differ in width and each
  // door bears the name of its arm.
  return [
    { ...front, ...armName(item, "left", "Vrata G kut 90°"), ...cutSizes(left, "x", "y") },
    { ...front, ...armName(item, "right", "Vrata G kut 90°"), ...cutSizes(right, "x", "y") },
  ];
}

/*
 * Writes the part list of a base unit that fills a corner of the room, either L-shaped with two
 * doors or diagonal with one. The geometry comes from roomCorner, and this code only picks the
 * lines and words for the chosen shape. In both shapes the left side runs along z and the right
 * one along x, so their widths are cut on different axes. Bottom, top and shelves are listed by
 * their rectangular blank, and the cut corner is told in the note, for the L shape also in a
 * contour.
 */
import { plainNumber } from "../../../shell/numbers";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { sideEdges } from "../../lines/baseCarcassLines";
import { golaLProfileLines } from "../../lines/golaProfileLines";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { doorHingeSet, hinge170Set } from "../../lines/hingeLines";
import { boards, frontGrain } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, PartLine } from "../../partListRecords";
import { sideName } from "../../sides";
import { baseFront, baseSize, isGola } from "../../units/baseUnit";
import { golaRecessDepth } from "../../units/corpusB";
import { armsText, cornerNotch } from "./cornerContours";
import { armName, corner90Doors, diagonalDoor, type RoomCorner, roomCorner } from "./roomCorner";

/** Base unit that fills a corner of the room. */
export function buildRoomCornerBase(item: CabinetItem): ElementPartList {
  const { width, height, depth, legHeight } = baseSize(item);
  const corner = roomCorner(item);
  const diagonal = item.model === "LOWER_CORNER_DIAGONAL";
  const gola = isGola(item);
  // Made before the list because the hinges are chosen by the height of the first door. In the L
  // shape both doors have the same front height, so one is enough.
  const doors = diagonal ? diagonalDoorLines(item, corner) : corner90DoorLines(item, corner);
  // A unit of 900 × 900 is named "D KUT 90° 920×920", while width and depth below stay 900. The
  // diagonal name carries neither size nor GOLA. The diagonal unit stands on five legs and the
  // L-shaped one on six, and GOLA adds one set of profile lines for each arm's opening.
  return {
    // The unit stands 20 mm off both walls; its name counts them in.
    code: diagonal
      ? "D KUT DIJAGONALNI"
      : `${gola ? "GOLA " : ""}D KUT 90° ${width + 20}×${depth + 20}`,
    width,
    height,
    depth,
    legHeight,
    parts: [
      ...carcassLines(item, corner, gola),
      ...(diagonal ? pentagonLines(corner) : lShapeLines(item, corner, gola)),
      ...backLines(corner),
      ...doors,
    ],
    hardware: [
      ...moving(
        "vrata",
        diagonal ? doorHingeSet(doors[0].h, 1, "solid", item.openingType) : hinge170Set(doors[0].h),
      ),
      ...legAndFixingLines(legHeight, { legs: diagonal ? 5 : 6 }),
      ...(gola
        ? [...golaLProfileLines(corner.openings.left), ...golaLProfileLines(corner.openings.right)]
        : []),
    ],
  };
}

function carcassLines(
  item: CabinetItem,
  { leftSide, rightSide }: RoomCorner,
  gola: boolean,
): PartLine[] {
  // Without GOLA the spread of false adds nothing, so the line then has no note.
  const side = {
    group: "Korpus",
    qty: 1,
    material: boards.carcass,
    edges: sideEdges,
    ...(gola && { note: "Urez 17 × 48,7 mm za gornji GOLA L profil" }),
  };
  // The two sides differ in name and cutting axis only. Swapping z and x would list the thickness
  // of the board as its width.
  return [
    { ...side, ...armName(item, "left", "Bočna stranica"), ...cutSizes(leftSide, "z", "y") },
    { ...side, ...armName(item, "right", "Bočna stranica"), ...cutSizes(rightSide, "x", "y") },
  ];
}

const floorEdges = "Prednji rubovi U702 1 mm; ostali W960 0,4 mm";
/**
 * Repeats in words how the shelf is reduced from the bottom. It is text only: the cut size comes
 * from the shelf's own blank, so a change of that geometry has to be repeated here.
 */
const shelfSizeNote = "širina poda − 19 mm, dubina poda − 4 mm";
/**
 * Common to bottom, top and shelves; lines built from it may replace single values by spreading
 * them later.
 */
const floor = { group: "Korpus", qty: 1, material: boards.carcass, edges: floorEdges };

/**
 * One line for all shelves, with the number of levels as the quantity. No levels gives a line with
 * quantity 0. The edges stand after the spread and so replace those of the bottom.
 */
const shelfLine = ({ shelf: { blank }, shelfLevels }: RoomCorner) => ({
  ...floor,
  qty: shelfLevels.length,
  w: blank.width,
  h: blank.depth,
  edges: "Prednji rubovi MEL u boji korpusa",
});

/** Bottom, top and shelves with the inner corner cut out. */
function lShapeLines(item: CabinetItem, corner: RoomCorner, gola: boolean): PartLine[] {
  const { blank, openings, shelf } = corner;
  // The whole rectangle before the notch is cut out, which is the piece to take from the sheet.
  const size = { w: blank.width, h: blank.depth };
  const note =
    `L-oblik; krakovi ${armsText(corner)}; ` +
    `unutarnji izrez ${plainNumber(openings.left)} × ${plainNumber(openings.right)} mm`;
  // Picks one of two word orders for this item, so that the shelf note names left and right in the
  // matching order.
  const arms = sideName(item, -1, "lijevi i desni", "desni i lijevi").name;
  // Bottom and top share the blank but not always the contour. With GOLA the top's front arms are
  // set back further for the profile, so its notch takes golaRecessDepth and its note changes;
  // otherwise the recess is 0 and both are alike. The shelf gets a notch from its own smaller
  // geometry, not from that of the bottom.
  return [
    {
      ...floor,
      name: "Pod L",
      ...size,
      note,
      cncContour: cornerNotch(corner),
    },
    {
      ...floor,
      name: "Strop L",
      ...size,
      note: gola ? "L-oblik; gornji prednji krakovi dodatno uvučeni 17 mm za GOLA profil" : note,
      cncContour: cornerNotch(corner, gola ? golaRecessDepth : 0),
    },
    {
      ...shelfLine(corner),
      name: "Pomična polica L",
      note: `L-oblik: ${shelfSizeNote}; ${arms} prednji krak uvučeni 20 mm (${armsText(shelf)})`,
      cncContour: cornerNotch(shelf),
    },
  ];
}

/** Bottom, top and shelves with one corner cut off. */
function pentagonLines(corner: RoomCorner): PartLine[] {
  const { blank, shelf } = corner;
  // The size before the corner is cut off; the arms in the note tell where the slope begins and
  // ends.
  const size = { w: blank.width, h: blank.depth };
  const note =
    `Peterokut: stražnje stranice ${plainNumber(size.w)} × ${plainNumber(size.h)} mm; ` +
    `prednji krakovi ${armsText(corner)}; krajevi spojeni kosinom`;
  // These lines carry no contour, so the note is where the five-sided shape is described. Bottom
  // and top are alike, and GOLA changes neither.
  return [
    { ...floor, name: "Pod dijagonalnog kuta", ...size, note },
    { ...floor, name: "Strop dijagonalnog kuta", ...size, note },
    {
      ...shelfLine(corner),
      name: "Pomična polica dijagonalnog kuta",
      note: `Peterokut; ${shelfSizeNote}; prednji krakovi uvučeni 20 mm (${armsText(shelf)})`,
    },
  ];
}

function backLines({ fullBack, hardboard }: RoomCorner): PartLine[] {
  // The full back stands like the left side, along z, and is therefore cut by z and y. The second,
  // hardboard back has its own line builder.
  return [
    {
      group: "Leđa",
      name: "Puna leđa – iveral",
      qty: 1,
      ...cutSizes(fullBack, "z", "y"),
      material: boards.carcass,
      edges: "Prednji rub U702 1 mm; ostali W960 0,4 mm",
    },
    hardboardBackLine("Leđa – lesonit", hardboard),
  ];
}

/**
 * A function because the grain depends on the item. It gives no name and no size, which each door
 * adds.
 */
const doorLine = (item: CabinetItem) => ({
  group: "Fronte",
  qty: 1,
  material: boards.front,
  edges: "Sve strane U702 1 mm",
  grain: frontGrain(item),
});

function corner90DoorLines(item: CabinetItem, corner: RoomCorner): PartLine[] {
  // The doors take the height of a base front, which is the value that later chooses the hinges.
  const { left, right } = corner90Doors(corner, baseFront(item).height);
  return [
    { ...doorLine(item), ...armName(item, "left", "Vrata kutna 90°"), ...cutSizes(left, "x", "y") },
    {
      ...doorLine(item),
      ...armName(item, "right", "Vrata kutna 90°"),
      ...cutSizes(right, "x", "y"),
    },
  ];
}

/**
 * Returns a list of one, so that the caller can read the height of the first door in the same way
 * for both shapes.
 */
function diagonalDoorLines(item: CabinetItem, corner: RoomCorner): PartLine[] {
  const { door } = diagonalDoor(corner, baseFront(item).height);
  return [
    {
      ...doorLine(item),
      name: "Dijagonalna vrata",
      ...cutSizes(door, "x", "y"),
      note: "Širina = zaokružena kosina poda/stropa minus 2 mm",
    },
  ];
}

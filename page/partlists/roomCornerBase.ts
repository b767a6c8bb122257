/*
 * Turns a corner cabinet into one part list: panels to cut and fittings to buy. `roomCorner`
 * supplies the body geometry that the carcass, floor and back builders share, while the door
 * builders go back to the item itself. The model decides the shape: a diagonal unit gets
 * five-sided boards and one door, any other model L-shaped boards and two doors. Door lines have
 * to exist before the hardware, because the height of the first door selects the hinges. Nothing
 * is kept between calls.
 */
import { baseSize, isGola } from "../elements/baseUnit";
import { cutSizes } from "../elements/boards";
import { golaRecessDepth } from "../elements/corpusB";
import { corner90Doors, diagonalDoor, type RoomCorner, roomCorner } from "../elements/roomCorner";
import type { CabinetItem } from "../shell/projectRecord";
import { sideEdges } from "./baseCarcassLines";
import { golaLProfileLines } from "./golaProfileLines";
import { doorHingeSet, hinge170Set } from "./hingeLines";
import { boards, frontGrain, noEdges } from "./kitchenBoards";
import { legAndFixingLines } from "./legLines";
import type { ElementPartList, PartLine } from "./partListRecords";

/** Base unit that fills a corner of the room. */
export function buildRoomCornerBase(item: CabinetItem): ElementPartList {
  const { width, height, depth, legHeight } = baseSize(item);
  const corner = roomCorner(item);
  const diagonal = item.model === "LOWER_CORNER_DIAGONAL";
  const gola = isGola(item);
  // Built ahead of the result because the hinge sets below read `doors[0].h`. Both builders return
  // at least one line, so index 0 exists.
  const doors = diagonal ? diagonalDoorLines(item) : corner90DoorLines(item);
  // For a 90° unit of 880 × 880 mm the code reads "D KUT 90° 900×900", while `width` and `depth`
  // stay at 880.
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
      ...carcassLines(corner, gola),
      ...(diagonal ? pentagonLines(corner) : lShapeLines(corner, gola)),
      ...backLines(corner),
      ...doors,
    ],
    hardware: [
      ...(diagonal
        ? doorHingeSet(doors[0].h, 1, "solid", item.openingType)
        : hinge170Set(doors[0].h)),
      ...legAndFixingLines(legHeight, { legs: diagonal ? 5 : 6 }),
      ...(gola
        ? [...golaLProfileLines(corner.openings.left), ...golaLProfileLines(corner.openings.right)]
        : []),
    ],
  };
}

/**
 * The two sides stand at right angles to each other: the left one takes its cut width along z, the
 * right one along x. The cut height is y for both.
 */
function carcassLines({ leftSide, rightSide }: RoomCorner, gola: boolean): PartLine[] {
  // Without gola the spread of `false` adds nothing, so the line has no `note` key at all.
  const side = {
    group: "Korpus",
    qty: 1,
    material: boards.carcass,
    edges: sideEdges,
    ...(gola && { note: "Urez 17 × 48,7 mm za gornji GOLA L profil" }),
  };
  return [
    { ...side, name: "Bočna stranica lijeva", ...cutSizes(leftSide, "z", "y") },
    { ...side, name: "Bočna stranica desna", ...cutSizes(rightSide, "x", "y") },
  ];
}

const floorEdges = "Prednji rubovi U702 1 mm; ostali W960 0,4 mm";
const shelfEdges = "Prednji rubovi MEL u boji korpusa";
/**
 * Common start of the bottom, top and shelf lines. It has to be spread first, so that a shelf's
 * own `qty` and `edges` replace the ones given here.
 */
const floor = { group: "Korpus", qty: 1, material: boards.carcass, edges: floorEdges };

/** Bottom, top and shelves with the inner corner cut out. */
function lShapeLines({ blank, arms, openings, shelfCount }: RoomCorner, gola: boolean): PartLine[] {
  const { width, depth } = blank;
  const size = { w: width, h: depth };
  // Added to both notch sizes of the top only, which moves its front edges back to make room for
  // the profile. At 0 the top gets the same contour as the bottom.
  const recess = gola ? golaRecessDepth : 0;
  const note =
    `L-oblik; krakovi ${plain(arms.left)} i ${plain(arms.right)} mm; ` +
    `unutarnji izrez ${plain(openings.left)} × ${plain(openings.right)} mm`;
  // Shelves keep the proportions of the bottom, which they are drawn from.
  const shelfArm = (arm: number, whole: number) => ((arm - 20) * (whole - 1)) / whole;
  // Part keys follow the order of the lines, so bottom, top, shelves must stay in this order.
  // Shelf example: with a width of 900 and a right arm of 560, `shelfArm` gives 540 × 899 / 900 =
  // 539.4, and the notch takes the remaining 899 − 539.4 = 359.6 mm. The right arm is measured
  // along the width and the left one along the depth.
  return [
    {
      ...floor,
      name: "Pod L",
      ...size,
      note,
      cncContour: notch(width, depth, openings.left, openings.right),
    },
    {
      ...floor,
      name: "Strop L",
      ...size,
      note: gola ? "L-oblik; gornji prednji krakovi dodatno uvučeni 17 mm za GOLA profil" : note,
      cncContour: notch(width, depth, openings.left + recess, openings.right + recess),
    },
    {
      ...floor,
      name: "Pomična polica L",
      qty: shelfCount,
      w: width - 1,
      h: depth - 1,
      edges: shelfEdges,
      note:
        "L-oblik: širina poda − 1 mm; lijevi i desni prednji krak uvučeni 20 mm " +
        `(${plain(arms.left - 20)} i ${plain(arms.right - 20)} mm)`,
      cncContour: notch(
        width - 1,
        depth - 1,
        width - 1 - shelfArm(arms.right, width),
        depth - 1 - shelfArm(arms.left, depth),
      ),
    },
  ];
}

/**
 * Four plain numbers in a row: blank before notch, and width before depth in both pairs. Swapped
 * arguments would still compile.
 */
function notch(
  blankWidth: number,
  blankDepth: number,
  notchWidth: number,
  notchDepth: number,
): PartLine["cncContour"] {
  return { type: "L_NOTCH", blankWidth, blankDepth, notchWidth, notchDepth };
}

/** Bottom, top and shelves with one corner cut off. */
function pentagonLines({ blank, arms, shelfCount }: RoomCorner): PartLine[] {
  // The full rectangle around the pentagon. The slanted cut is described only in the note, as
  // these lines carry no `cncContour`.
  const size = { w: blank.width, h: blank.depth };
  const note =
    `Peterokut: stražnje stranice ${plain(size.w)} × ${plain(size.h)} mm; ` +
    `prednji krakovi ${plain(arms.left)} i ${plain(arms.right)} mm; krajevi spojeni kosinom`;
  // A shelf is 1 mm smaller than the bottom in both directions, so 900 becomes 899. Its note gives
  // the arms 20 mm shorter, so 560 is written as 540.
  return [
    { ...floor, name: "Pod dijagonalnog kuta", ...size, note },
    { ...floor, name: "Strop dijagonalnog kuta", ...size, note },
    {
      ...floor,
      name: "Pomična polica dijagonalnog kuta",
      qty: shelfCount,
      w: size.w - 1,
      h: size.h - 1,
      edges: shelfEdges,
      note:
        "Peterokut; širina poda − 1 mm; prednji krakovi uvučeni 20 mm " +
        `(${plain(arms.left - 20)} i ${plain(arms.right - 20)} mm)`,
    },
  ];
}

/**
 * The full board back is measured along z and the hardboard one along x, so they close different
 * walls of the corner.
 */
function backLines({ fullBack, hardboard }: RoomCorner): PartLine[] {
  return [
    {
      group: "Leđa",
      name: "Puna leđa – iveral",
      qty: 1,
      ...cutSizes(fullBack, "z", "y"),
      material: boards.carcass,
      edges: "Prednji rub U702 1 mm; ostali W960 0,4 mm",
    },
    {
      group: "Leđa",
      name: "Leđa – lesonit",
      qty: 1,
      ...cutSizes(hardboard, "x", "y"),
      material: boards.hardboard,
      edges: noEdges,
    },
  ];
}

/**
 * The group text matters beyond the heading: `wholeCutSizes` rounds "Fronte" down, so a door of
 * 596.5 mm is cut at 596, where another group would give 597.
 */
const doorLine = (item: CabinetItem) => ({
  group: "Fronte",
  qty: 1,
  material: boards.front,
  edges: "Sve strane U702 1 mm",
  grain: frontGrain(item),
});

/**
 * The left door comes first, so its height is the one that selects the hinge set.
 */
function corner90DoorLines(item: CabinetItem): PartLine[] {
  const { left, right } = corner90Doors(item);
  return [
    { ...doorLine(item), name: "Vrata kutna 90° lijeva", ...cutSizes(left, "x", "y") },
    { ...doorLine(item), name: "Vrata kutna 90° desna", ...cutSizes(right, "x", "y") },
  ];
}

/**
 * The 2 mm in the note are not subtracted here: the size is taken as `diagonalDoor` gives it.
 */
function diagonalDoorLines(item: CabinetItem): PartLine[] {
  return [
    {
      ...doorLine(item),
      name: "Dijagonalna vrata",
      ...cutSizes(diagonalDoor(item).door, "x", "y"),
      note: "Širina = zaokružena kosina poda/stropa minus 2 mm",
    },
  ];
}

/** Without the noise of binary fractions. */
const plain = (value: number) => String(Number(value.toFixed(2)));

/*
 * Describes the base units that fill a room's corner and draws them. roomCornerPanels computes the
 * carcass once with roomCorner and passes it to the helpers, so floors, sides, doors, profiles and
 * legs share one set of dimensions. The plan's origin is the middle of the blank, while heights
 * start at the floor and include the legs. If the arms leave no opening, roomCorner throws and no
 * drawing results. The panels function may stand below the family object because function
 * declarations are hoisted.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, drawBoard } from "../../boards";
import type { CornerPanel, DrawingGroup, DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { baseFront, baseSize, corpusDecor, isGola } from "../../units/baseUnit";
import { roomCornerModels } from "../../units/cornerUnits";
import { golaRecessDepth } from "../../units/corpusB";
import { topNotch } from "../../units/drawers/drawerLayout";
import { buildRoomCornerBase } from "./buildRoomCornerBase";
import { roomCornerBaseFields } from "./cornerFields";
import { roomCornerBaseKinds } from "./cornerKinds";
import { armName, type RoomCorner, roomCorner } from "./roomCorner";
import { corner90DoorNodes, cornerFloor, cornerShelves, diagonalDoorNode } from "./roomCornerNodes";

/** Base units that fill a corner of the room, with two doors or one across the corner. */
export const roomCornerBase = {
  type: "cabinet",
  models: [...roomCornerModels],
  ...cabinetTraits,
  isCorner: true,
  carriesWorktop: true,
  panels: roomCornerPanels,
  parts: buildRoomCornerBase,
  kinds: roomCornerBaseKinds,
  fields: roomCornerBaseFields,
} satisfies ElementFamily<CabinetItem>;

function roomCornerPanels(item: CabinetItem): ElementDrawing {
  const corner = roomCorner(item);
  const diagonal = item.model === "LOWER_CORNER_DIAGONAL";
  return {
    nodes: [
      ...floors(item, corner),
      ...sides(item, corner),
      drawBoard(corner.fullBack, corpusDecor(item), { line: "Puna leđa – iveral" }),
      drawBoard(corner.hardboard, { base: "back" }, { line: "Leđa – lesonit" }),
      ...(diagonal
        ? [diagonalDoorNode(item, corner, baseFront(item), "Dijagonalna vrata")]
        : corner90DoorNodes(item, corner, baseFront(item), "Vrata kutna 90°")),
      ...(isGola(item) ? profiles(item, corner) : []),
      ...legs(item, corner, diagonal),
    ],
  };
}

/** Bottom, top and shelves. */
function floors(item: CabinetItem, corner: RoomCorner): CornerPanel[] {
  const { height, legHeight } = baseSize(item);
  const diagonal = item.model === "LOWER_CORNER_DIAGONAL";
  const line = (name: string) => (diagonal ? `${name} dijagonalnog kuta` : `${name} L`);
  const corpus = corpusDecor(item);
  // Only the top is cut back for the Gola profile; the bottom and the shelves keep their full
  // arms.
  const recess = isGola(item) ? golaRecessDepth : 0;
  return [
    {
      ...cornerFloor(corner, diagonal, legHeight),
      material: { base: "cabinetBottom" },
      line: line("Pod"),
    },
    {
      ...cornerFloor(corner, diagonal, legHeight + height - 18, recess),
      material: corpus,
      line: line("Strop"),
    },
    ...cornerShelves(corner, diagonal).map((shelf) => ({
      ...shelf,
      material: corpus,
      line: line("Pomična polica"),
    })),
  ];
}

function sides(item: CabinetItem, { leftSide, rightSide }: RoomCorner): DrawingNode[] {
  // The order left, right must match the order of the boards below, since names are paired with
  // them by index.
  const names = (["left", "right"] as const).map(
    (arm) => armName(item, arm, "Bočna stranica").name,
  );
  if (!isGola(item)) {
    return [leftSide, rightSide].map((side, index) =>
      drawBoard(side, corpusDecor(item), { line: names[index] }),
    );
  }
  // Each in a frame of its own, so that its notch faces the room.
  return [
    notchedSide(item, leftSide, leftSide.size.z, 180, names[0]),
    notchedSide(item, rightSide, rightSide.size.x, 90, names[1]),
  ];
}

/**
 * Only x and z of the board's centre are used. The group stands at height 0 and baseY lifts the
 * side onto the legs, so adding the centre's height would raise it twice. The depth is passed in
 * because the left side runs along z and the right one along x.
 */
function notchedSide(
  item: CabinetItem,
  { centre }: Board,
  depth: number,
  turn: number,
  line: string,
): DrawingGroup {
  const { height, legHeight } = baseSize(item);
  return {
    type: "group",
    at: point(centre.x, 0, centre.z),
    turn,
    children: [
      {
        type: "notchedSide",
        x: 0,
        baseY: legHeight,
        height,
        depth,
        notches: [topNotch(height)],
        material: corpusDecor(item),
        line,
      },
    ],
  };
}

function profiles(item: CabinetItem, { blank, inner, openings }: RoomCorner): DrawingGroup[] {
  const { height, legHeight } = baseSize(item);
  // Measured down from the carcass's upper edge: a height of 777 on legs of 100 gives 852.65.
  const y = legHeight + height - 24.35;
  const profile = (length: number, x: number, z: number, turn: number): DrawingGroup => ({
    type: "group",
    at: point(x, 0, z),
    turn,
    children: [{ type: "golaProfile", profile: "L", length, y, z: -2 }],
  });
  // Each profile is centred on its arm's open front, between the blank's edge and the inner
  // corner. With a blank of 842 and openings of 302, the left one is centred at x = -270 and
  // covers -421 to -119, where inner.x lies.
  return [
    profile(openings.left, (openings.left - blank.width) / 2, inner.z, 180),
    profile(openings.right, inner.x, (blank.depth - openings.right) / 2, 90),
  ];
}

/**
 * The first three legs stand at the outer corners away from the opening, the next two at the arms'
 * ends, 55 mm behind the front lines. The L shape gets a sixth where the arms meet. For a blank of
 * 842, x is 421 + 18 - 55 = 384.
 */
function legs(item: CabinetItem, { blank, inner }: RoomCorner, diagonal: boolean): DrawingNode[] {
  const { legHeight } = baseSize(item);
  // Without legs the unit stands on the floor, and models of height 0 would be pointless.
  if (!legHeight) return [];
  const x = blank.width / 2 + 18 - 55;
  const z = blank.depth / 2 + 18 - 55;
  const places = [
    [-x, -z],
    [x, -z],
    [x, z],
    [-x, inner.z - 55],
    [inner.x + 55, z],
    ...(diagonal ? [] : [[inner.x + 55, inner.z - 55]]),
  ];
  return places.map(([legX, legZ]) => ({
    type: "model",
    url: "/models/cabinet-leg.glb",
    size: point(60, legHeight, 60),
    centre: point(legX, legHeight / 2, legZ),
  }));
}

/*
 * Draws the base units that stand in a corner of the room. The geometry comes from roomCorner,
 * worked out once for each drawing and handed to the helpers, which turn it into floors, sides,
 * backs, doors, profiles and legs. Two questions steer them: whether the model is the diagonal
 * one, which decides the outline, the doors and the number of legs, and whether it is a Gola unit,
 * which adds profiles, notches the sides and sets the top back. The part list is built separately
 * by buildRoomCornerBase.
 */
import { buildRoomCornerBase } from "../../partlists/roomCornerBase";
import type { CabinetItem } from "../../shell/projectRecord";
import { baseFront, baseSize, corpusDecor, frontDecor, isGola } from "../baseUnit";
import { type Board, drawBoard } from "../boards";
import { golaRecessDepth } from "../corpusB";
import { topNotch } from "../drawerLayout";
import type {
  CornerPanel,
  DrawingGroup,
  DrawingNode,
  ElementDrawing,
  PanelMarks,
} from "../elementDrawing";
import type { ElementFamily } from "../elementFamily";
import { type PlanPoint, point } from "../geometry";
import { corner90Doors, diagonalDoor, type RoomCorner, roomCorner } from "../roomCorner";

/** Base units that fill a corner of the room, with two doors or one across the corner. */
export const roomCornerBase = {
  type: "cabinet",
  models: ["LOWER_CORNER_90", "GOLA_LOWER_CORNER_90", "LOWER_CORNER_DIAGONAL"],
  panels: roomCornerPanels,
  parts: buildRoomCornerBase,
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
      ...(diagonal ? [diagonalDoorNode(item)] : corner90DoorNodes(item, corner)),
      ...(isGola(item) ? profiles(item, corner) : []),
      ...legs(item, corner, diagonal),
    ],
  };
}

/** Bottom, top and shelves. */
function floors(item: CabinetItem, { blank, arms, shelfCount }: RoomCorner): CornerPanel[] {
  const { height, legHeight } = baseSize(item);
  const diagonal = item.model === "LOWER_CORNER_DIAGONAL";
  // shrink is taken off the outer width and depth, recess off both arms at the open front. A shelf
  // therefore loses 1 of its outer size for play and stays 20 behind the front, while the bottom
  // loses nothing.
  const shape = (shrink: number, recess: number, baseY: number) => ({
    type: "corner" as const,
    outline: diagonal ? ("diagonal" as const) : ("L" as const),
    width: blank.width - shrink,
    depth: blank.depth - shrink,
    legDepth: arms.left - recess,
    legWidth: arms.right - recess,
    thickness: 18,
    baseY,
  });
  const line = (name: string) => (diagonal ? `${name} dijagonalnog kuta` : `${name} L`);
  // baseY is a lower face, hence the 18 taken off for the top. With height 720, legs of 100 and
  // two shelves, the top lies at 100 + 720 - 18 = 802 and the shelves at 340 and 580.
  const topY = legHeight + height - 18;
  return [
    { ...shape(0, 0, legHeight), material: { base: "cabinetBottom" }, line: line("Pod") },
    {
      ...shape(0, isGola(item) ? golaRecessDepth : 0, topY),
      material: corpusDecor(item),
      line: line("Strop"),
    },
    ...Array.from({ length: shelfCount }, (_, index) => ({
      ...shape(1, 20, legHeight + (height * (index + 1)) / (shelfCount + 1)),
      material: corpusDecor(item),
      line: line("Pomična polica"),
      technicalRole: "movableShelf",
    })),
  ];
}

function sides(item: CabinetItem, { leftSide, rightSide }: RoomCorner): DrawingNode[] {
  // The order must match that of the sides below, since names are paired with them by index.
  const names = ["Bočna stranica lijeva", "Bočna stranica desna"];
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
 * Only the centre of the board is used. The caller passes the depth, because the left side runs
 * along z and the right one along x. The group stands at height 0, so baseY has to bring in the
 * legs.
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

function corner90DoorNodes(item: CabinetItem, { blank, inner }: RoomCorner): DrawingGroup[] {
  const { left, right } = corner90Doors(item);
  // Each hinge lies 16 outside the end of its arm and 11 in front of the inner line: a blank 900
  // wide puts the left one at x = -466. The doors open by 170° in opposite directions, as they are
  // hinged at opposite ends.
  const leftHinge = { x: -blank.width / 2 - 16, z: inner.z + 11 };
  const rightHinge = { x: inner.x - 11, z: blank.depth / 2 + 16 };
  return [
    hungDoor(item, left, leftHinge, 0, -170, {
      line: "Vrata kutna 90° lijeva",
      cncCorner90Door: "left",
    }),
    hungDoor(item, right, rightHinge, 90, 170, {
      line: "Vrata kutna 90° desna",
      cncCorner90Door: "right",
    }),
  ];
}

function diagonalDoorNode(item: CabinetItem): DrawingGroup {
  const { door, hinge, turn } = diagonalDoor(item);
  // Every value of opening other than "right", undefined included, gives the positive angle.
  const openAngle = item.opening === "right" ? -135 : 135;
  return hungDoor(item, door, hinge, turn, openAngle, {
    line: "Dijagonalna vrata",
    cncDiagonalDoor: true,
  });
}

/** A still frame at the hinge, and in it the door that turns. */
function hungDoor(
  item: CabinetItem,
  door: Board,
  hinge: PlanPoint,
  turn: number,
  openAngle: number,
  marks: PanelMarks,
): DrawingGroup {
  // The outer turn sets the closed position and the inner group adds only the opening, about its
  // own origin. The board of the door must therefore be given relative to the hinge. The role
  // comes after the marks, so they can't override it.
  return {
    type: "group",
    at: point(hinge.x, baseFront(item).baseY, hinge.z),
    turn,
    children: [
      {
        type: "group",
        at: point(0, 0, 0),
        movement: { kind: "door", openAngleRad: (openAngle * Math.PI) / 180 },
        children: [drawBoard(door, frontDecor(item), { ...marks, role: "front" })],
      },
    ],
  };
}

function profiles(item: CabinetItem, { blank, inner, openings }: RoomCorner): DrawingGroup[] {
  const { height, legHeight } = baseSize(item);
  const y = legHeight + height - 24.35;
  // Each profile is centred on its opening, which starts at the outer end of the arm. With a blank
  // 900 wide and a left opening of 600 the centre is at (600 - 900) / 2 = -150, so it reaches from
  // -450 to 150.
  const profile = (length: number, x: number, z: number, turn: number): DrawingGroup => ({
    type: "group",
    at: point(x, 0, z),
    turn,
    children: [{ type: "golaProfile", profile: "L", length, y, z: -2 }],
  });
  return [
    profile(openings.left, (openings.left - blank.width) / 2, inner.z, 180),
    profile(openings.right, inner.x, (blank.depth - openings.right) / 2, 90),
  ];
}

function legs(item: CabinetItem, { blank, inner }: RoomCorner, diagonal: boolean): DrawingNode[] {
  const { legHeight } = baseSize(item);
  // A unit without leg height gets no legs, which would be models of height 0.
  if (!legHeight) return [];
  // The blank ends inside the side boards: adding 18 reaches their outer face, and the leg stands
  // 55 in from there. A blank 864 wide gives 432 + 18 - 55 = 395.
  const x = blank.width / 2 + 18 - 55;
  const z = blank.depth / 2 + 18 - 55;
  // Five legs serve both shapes; the L gets a sixth behind its inner corner, which the diagonal
  // front doesn't have.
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

/*
 * Turns the shapes and doors computed in roomCorner into drawing nodes, for base and wall units
 * alike. Callers supply the heights, the line names and, for floors and shelves, the material.
 * Doors come as boards in their own frames, and hungDoor places them at the hinge and gives them
 * their movement.
 */
import { toRadians } from "../../../shell/arithmetic";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, drawBoard } from "../../boards";
import type { CornerPanel, DrawingGroup, PanelMarks } from "../../elementDrawing";
import { type PlanPoint, point } from "../../geometry";
import { boardThickness, frontDecor } from "../../units/baseUnit";
import {
  armName,
  type CornerShape,
  corner90Doors,
  diagonalDoor,
  type RoomCorner,
} from "./roomCorner";

/** A bottom, top or shelf; `recess` shortens its arms. */
export function cornerFloor(
  { blank, arms }: CornerShape,
  diagonal: boolean,
  baseY: number,
  recess = 0,
): Omit<CornerPanel, "material"> {
  return {
    type: "corner",
    outline: diagonal ? "diagonal" : "L",
    width: blank.width,
    depth: blank.depth,
    legDepth: arms.left - recess,
    legWidth: arms.right - recess,
    thickness: boardThickness,
    baseY,
  };
}

export function cornerShelves(
  { shelf, shelfLevels }: RoomCorner,
  diagonal: boolean,
): Omit<CornerPanel, "material">[] {
  // The shelf's blank is smaller than the bottom's only on the sides of the two backs. Centred
  // like the bottom it would run into them, so the offset moves it away.
  return shelfLevels.map((baseY) => ({
    ...cornerFloor(shelf, diagonal, baseY),
    offset: shelf.offset,
    technicalRole: "movableShelf",
  }));
}

interface FrontSpan {
  height: number;
  /** Lower edge. */
  baseY: number;
}

/** Two doors that meet in the corner; their lines are the given name with the door's side. */
export function corner90DoorNodes(
  item: CabinetItem,
  corner: RoomCorner,
  { height, baseY }: FrontSpan,
  name: string,
): DrawingGroup[] {
  const { blank, inner } = corner;
  const { left, right } = corner90Doors(corner, height);
  // With a blank of 842 and arms of 540, the left door starts at x = -437, is 316 wide and ends at
  // -121, 2 mm before the inner corner. The right one starts at z = 437 and runs 296 towards -z,
  // to 141, so it stops short of the left door's middle plane at 130.
  const leftHinge = { x: -blank.width / 2 - 16, z: inner.z + 11 };
  const rightHinge = { x: inner.x - 11, z: blank.depth / 2 + 16 };
  return [
    hungDoor(item, left, leftHinge, baseY, 0, -170, {
      line: armName(item, "left", name).name,
      cncCorner90Door: "left",
    }),
    hungDoor(item, right, rightHinge, baseY, 90, 170, {
      line: armName(item, "right", name).name,
      cncCorner90Door: "right",
    }),
  ];
}

export function diagonalDoorNode(
  item: CabinetItem,
  corner: RoomCorner,
  { height, baseY }: FrontSpan,
  line: string,
): DrawingGroup {
  const { door, hinge, turn } = diagonalDoor(corner, height, item.opening);
  // The sign follows the hinge: with "right" the board extends the other way from it, so the angle
  // flips to keep the door swinging into the room. A missing value counts as left here and in
  // diagonalDoor.
  const openAngle = item.opening === "right" ? -135 : 135;
  return hungDoor(item, door, hinge, baseY, turn, openAngle, { line, cncDiagonalDoor: true });
}

/** A still frame at the hinge, and in it the door that turns. */
function hungDoor(
  item: CabinetItem,
  door: Board,
  hinge: PlanPoint,
  baseY: number,
  turn: number,
  openAngle: number,
  marks: PanelMarks,
): DrawingGroup {
  return {
    type: "group",
    at: point(hinge.x, baseY, hinge.z),
    turn,
    children: [
      {
        type: "group",
        at: point(0, 0, 0),
        movement: { kind: "door", openAngleRad: toRadians(openAngle) },
        children: [drawBoard(door, frontDecor(item), { ...marks, role: "front" })],
      },
    ],
  };
}

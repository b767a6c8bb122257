import type { CabinetItem, Side } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { PlanPoint } from "../../geometry";
import { baseSize, boardThickness } from "../../units/baseUnit";

/**
 * Carcass of a unit that fills a corner of the room. Its left arm runs along the wall at -z and ends at -x, its
 * right arm along the wall at +x and ends at +z.
 */
export interface RoomCorner {
  /** Blank of bottom and top. */
  blank: { width: number; depth: number };
  /** Depth of the left and the right arm of bottom and top. */
  arms: { left: number; right: number };
  /** Open front of each arm. */
  openings: { left: number; right: number };
  /** Where the arms' front lines meet. */
  inner: PlanPoint;
  leftSide: Board;
  rightSide: Board;
  /** Board back along the wall at +x. */
  fullBack: Board;
  /** Hardboard along the wall at -z. */
  hardboard: Board;
  shelfCount: number;
}

export function roomCorner(item: CabinetItem): RoomCorner {
  const { width, height, depth, legHeight } = baseSize(item);
  const t = boardThickness;
  const blank = { width: Math.max(200, width - 38), depth: Math.max(200, depth - 38) };
  const leftDepth = item.leftDepth || 560;
  const rightDepth = item.rightDepth || 560;
  const arms = { left: leftDepth - 20, right: rightDepth - 20 };
  const [halfWidth, halfDepth] = [blank.width / 2, blank.depth / 2];
  const inner = { x: halfWidth - arms.right, z: arms.left - halfDepth };
  const middleY = legHeight + height / 2;
  const backHeight = Math.max(1, height - 5);
  return {
    blank,
    arms,
    openings: { left: blank.width - arms.right, right: blank.depth - arms.left },
    inner,
    leftSide: board(t, height, leftDepth, -halfWidth - t / 2, middleY, inner.z - leftDepth / 2),
    rightSide: board(rightDepth, height, t, inner.x + rightDepth / 2, middleY, halfDepth + t / 2),
    fullBack: board(
      t,
      Math.max(1, height - 2 * t),
      blank.depth + 20,
      halfWidth - t / 2,
      middleY,
      -10,
    ),
    hardboard: board(
      blank.width + 3,
      backHeight,
      3,
      -5.5,
      legHeight + backHeight / 2,
      1.5 - halfDepth,
    ),
    shelfCount: Math.max(0, item.shelfCount ?? 2),
  };
}

/** Doors in their own frames: x runs from the hinge, y from the lower edge. */
export function corner90Doors(
  { openings }: RoomCorner,
  height: number,
): { left: Board; right: Board } {
  return {
    left: hangingDoor(openings.left + 14, height),
    // It starts behind the left door.
    right: hangingDoor(openings.right - 6, height),
  };
}

/** The door between the arms. It hangs on the right arm, with `opening` "right" on the left one. */
export function diagonalDoor(
  { blank, inner, openings }: RoomCorner,
  height: number,
  opening: Side = "left",
): { door: Board; hinge: PlanPoint; turn: number } {
  const width = Math.round(Math.hypot(openings.left, openings.right) - 2);
  const atRightArm = { x: inner.x, z: blank.depth / 2 + 18 };
  const atLeftArm = { x: -blank.width / 2 - 18, z: inner.z };
  const along = { x: atLeftArm.x - atRightArm.x, z: atLeftArm.z - atRightArm.z };
  const span = Math.hypot(along.x, along.z);
  // The door is narrower than the way between the arms: both ends get the same gap.
  const gap = (span - width) / 2 / span;
  const hingedLeft = opening === "right";
  const share = hingedLeft ? 1 - gap : gap;
  return {
    door: hangingDoor(width, height, hingedLeft ? -1 : 1),
    hinge: { x: atRightArm.x + along.x * share, z: atRightArm.z + along.z * share },
    turn: (Math.atan2(-along.z, along.x) * 180) / Math.PI,
  };
}

const hangingDoor = (width: number, height: number, direction = 1): Board =>
  board(width, height, boardThickness, (direction * width) / 2, height / 2, 0);

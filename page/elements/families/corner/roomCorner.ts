import { toDegrees } from "../../../shell/arithmetic";
import type { CabinetItem, Side } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { PlanPoint } from "../../geometry";
import type { LineName } from "../../partListRecords";
import { noRoomForParts } from "../../parts/checkPartSizes";
import { sideName } from "../../sides";
import { baseSize, boardThickness } from "../../units/baseUnit";
import { shelfLevels } from "../../units/shelfLevels";

/** A rectangle that lacks its corner between the arms. */
export interface CornerShape {
  blank: { width: number; depth: number };
  /** Depth of the left and the right arm. */
  arms: { left: number; right: number };
  /** Open front of each arm. */
  openings: { left: number; right: number };
}

/**
 * Carcass of a unit that fills a corner of the room, with the shape of its bottom and top. Its left arm
 * runs along the wall at -z and ends at -x, its right arm along the wall at +x and ends at +z.
 */
export interface RoomCorner extends CornerShape {
  /** Where the arms' front lines meet. */
  inner: PlanPoint;
  leftSide: Board;
  rightSide: Board;
  /** Board back along the wall at +x; it stands between bottom and top. */
  fullBack: Board;
  /** Hardboard along the wall at -z. */
  hardboard: Board;
  /** Every shelf has this shape. It ends 1 mm before both backs and 20 mm behind the bottom's front edges. */
  shelf: CornerShape & { offset: PlanPoint };
  /** Heights of the shelves' lower faces. */
  shelfLevels: number[];
}

/** The line of a board at one arm, such as "Bočna stranica lijeva". */
export const armName = (item: CabinetItem, arm: Side, name: string): LineName =>
  sideName(item, arm === "left" ? -1 : 1, `${name} lijeva`, `${name} desna`);

const shelfSetback = 20;
const hardboardThickness = 3;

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
  const [narrower, shallower] = [t + 1, hardboardThickness + 1];
  const shelf = cornerShape(
    { width: blank.width - narrower, depth: blank.depth - shallower },
    { left: arms.left - shelfSetback - shallower, right: arms.right - shelfSetback - narrower },
  );
  return {
    ...cornerShape(blank, arms),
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
      hardboardThickness,
      -t / 2, // midway between the left side and the full back
      legHeight + backHeight / 2,
      hardboardThickness / 2 - halfDepth,
    ),
    shelf: { ...shelf, offset: { x: -narrower / 2, z: shallower / 2 } },
    shelfLevels: shelfLevels(legHeight, height, item.shelfCount ?? 2),
  };
}

function cornerShape(blank: CornerShape["blank"], arms: CornerShape["arms"]): CornerShape {
  const openings = { left: blank.width - arms.right, right: blank.depth - arms.left };
  if (Math.min(openings.left, openings.right) <= 0) {
    throw new Error("Krak mora ostaviti otvor za vrata. Smanji dubinu kraka ili povećaj element.");
  }
  if (Math.min(arms.left, arms.right) <= 0) throw new Error(noRoomForParts);
  return { blank, arms, openings };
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
  const along = { x: -openings.left, z: -openings.right };
  const span = Math.hypot(along.x, along.z);
  const width = Math.round(span - 2);
  // Parallel to the bottom's cut edge; with equal arms its middle plane meets the sides' outer corners.
  const outwards = boardThickness / Math.SQRT2 / span;
  const atRightArm = { x: inner.x + along.z * outwards, z: blank.depth / 2 - along.x * outwards };
  // The door is narrower than the way between the arms: both ends get the same gap.
  const gap = (span - width) / 2 / span;
  const hingedLeft = opening === "right";
  const share = hingedLeft ? 1 - gap : gap;
  return {
    door: hangingDoor(width, height, hingedLeft ? -1 : 1),
    hinge: { x: atRightArm.x + along.x * share, z: atRightArm.z + along.z * share },
    turn: toDegrees(Math.atan2(-along.z, along.x)),
  };
}

const hangingDoor = (width: number, height: number, direction = 1): Board =>
  board(width, height, boardThickness, (direction * width) / 2, height / 2, 0);

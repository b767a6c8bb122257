/*
 * Computes the size and place of a blind wall unit's fronts, with x = 0 in the middle of the unit.
 * Everything is laid out from the join between fixed front and doors, and `side` mirrors it for a
 * right-hand corner.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import { point } from "../../geometry";
import { boardThickness, frontCentreZ } from "../../units/baseUnit";
import { blindDoorWidth } from "../../units/cornerUnits";
import { type HungFront, hungDoor } from "../../units/hungFronts";
import { upperDepthSpan } from "../../units/upperUnits";
import { upperFrontSpan } from "../upper/upperFronts";

interface UpperBlindFronts {
  fixed: Board;
  /** One door, or two that meet in the middle of the open half. */
  doors: HungFront[];
}

export function upperBlindFronts(item: CabinetItem, extraFloor = 0): UpperBlindFronts {
  const { width } = item;
  const { height, baseY } = upperFrontSpan(item, extraFloor);
  const z = frontCentreZ(upperDepthSpan(item.depth).bodyDepth);
  const side = item.cornerSide === "right" ? 1 : -1;
  const fixedWidth = item.fixedFrontWidth || 370;
  // For a left corner, 700 wide with a fixed front of 370, joinX is -(350 - 370 - 2) = 22. The
  // fixed front then covers -348 to 22, which leaves 2 mm at the unit's edge.
  const movingWidth = blindDoorWidth(width, fixedWidth);
  // Here the fixed front ends and the doors begin.
  const joinX = side * (width / 2 - fixedWidth - 2);
  const door = (hungAt: -1 | 1, doorWidth: number, x: number) =>
    hungDoor(hungAt, doorWidth, height, point(x, baseY, z));
  // Two doors hang at the outer ends of the moving width and leave 4 mm between them: 326 gives
  // two of 161.
  const half = (movingWidth - 4) / 2;
  return {
    fixed: board(
      fixedWidth,
      height,
      boardThickness,
      joinX + (side * fixedWidth) / 2,
      baseY + height / 2,
      z,
    ),
    doors:
      item.cornerDoorMode === "two"
        ? [door(side, half, joinX), door(side === 1 ? -1 : 1, half, joinX - side * movingWidth)]
        : [door(side, movingWidth, joinX)],
  };
}

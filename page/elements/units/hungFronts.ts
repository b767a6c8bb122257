import { type Board, board } from "../boards";
import type { DrawingGroup, DrawingNode, Movement } from "../elementDrawing";
import type { Point3 } from "../geometry";
import { boardThickness } from "./baseUnit";

/** A front with its hinges: both are in a frame whose origin lies on the hinge line. */
export interface HungFront {
  hinge: Point3;
  panel: Board;
  movement: Movement;
}

/** `side` -1: hinged at -x. The hinge point is the door's lower corner. */
export function hungDoor(side: -1 | 1, width: number, height: number, hinge: Point3): HungFront {
  return {
    hinge,
    panel: board(width, height, boardThickness, (-side * width) / 2, height / 2, 0),
    movement: { kind: "door", openAngleRad: -side * 1.4 },
  };
}

/** It hangs from its upper edge and opens upwards. */
export function hungFlap(width: number, height: number, hinge: Point3): HungFront {
  return {
    hinge,
    panel: board(width, height, boardThickness, 0, -height / 2, 0),
    movement: { kind: "door", openAngleRad: 1.4, openAxis: "x" },
  };
}

export function drawHungFront(
  { hinge, movement }: HungFront,
  children: DrawingNode[],
): DrawingGroup {
  return { type: "group", at: hinge, movement, children };
}

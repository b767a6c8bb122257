import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { Board } from "../../boards";
import { isGola } from "../../units/baseUnit";
import { golaRaise } from "../upper/upperCarcass";
import { type RoomCorner, roomCorner } from "./roomCorner";

export const isDiagonalUpper = ({ model = "" }: CabinetItem) => model.endsWith("UPPER_DIAGONAL");

/** Carcass of a wall unit in a corner of the room: that of a base unit without legs, with thinner arms. */
export function upperCornerCarcass(item: CabinetItem, extraFloor = 0): RoomCorner {
  const gola = isGola(item);
  const armDepth = (isDiagonalUpper(item) && item.sideDepth) || (gola ? 350 : 330);
  const corner = roomCorner({
    ...item,
    height: item.height - extraFloor,
    legHeight: 0,
    leftDepth: item.leftDepth || armDepth,
    rightDepth: item.rightDepth || armDepth,
  });
  if (!gola) return corner;
  return {
    ...corner,
    leftSide: raised(corner.leftSide),
    rightSide: raised(corner.rightSide),
    fullBack: raised(corner.fullBack),
    // The diagonal unit's hardboard also closes the grip space.
    hardboard: isDiagonalUpper(item) ? corner.hardboard : raised(corner.hardboard),
  };
}

const raised = ({ size, centre }: Board): Board => ({
  size: { ...size, y: size.y - golaRaise },
  centre: { ...centre, y: centre.y + golaRaise / 2 },
});

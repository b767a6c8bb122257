/*
 * Stacks the drawer fronts of a base unit from the bottom up. The layout supplies heights, gaps
 * and drawer types as parallel arrays, and the second function turns them into boards, moving one
 * running lower edge upwards.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import { baseSize, boardThickness, frontCentreZ, isGola } from "../baseUnit";
import { type GolaDrawerLayout, layoutDrawerFronts, layoutGolaDrawerFronts } from "./drawerLayout";

/** Drawers of a base unit; profiles and notches only behind GOLA. */
export function baseDrawerLayout(item: CabinetItem): GolaDrawerLayout {
  const { height } = baseSize(item);
  const model = item.model || "D3L";
  return isGola(item)
    ? layoutGolaDrawerFronts(model, height, item)
    : { ...layoutDrawerFronts(model, height, item), cCenter: null, notches: [] };
}

interface DrawerFront {
  front: Board;
  /** Name of the front's line in the part list. */
  line: string;
  drawerType: string;
}

/** Bottom front first. */
export function baseDrawerFronts(item: CabinetItem): DrawerFront[] {
  const { width, depth, legHeight } = baseSize(item);
  const { heights, gaps, types } = baseDrawerLayout(item);
  // With D3L at 720 mm on legs of 100, the first front of 356 starts at 102 and the next at 461.
  let baseY = legHeight + (isGola(item) ? 0 : 2);
  return heights.map((height, k) => {
    const y = baseY + height / 2;
    // Must follow `y`, which needs this front's own lower edge. The last front has no gap, hence
    // the 0.
    baseY += height + (gaps[k] ?? 0);
    const deep = types[k] === "D" || types[k] === "C";
    return {
      front: board(width - 4, height, boardThickness, 0, y, frontCentreZ(depth)),
      line: deep ? "Fronta duboke ladice" : "Fronta plitke ladice",
      drawerType: types[k],
    };
  });
}

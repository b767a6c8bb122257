/*
 * Derives a rail and a front from the cabinet's base sizes; the front is 4 narrower than the unit,
 * and half its height is added to the leg height.
 */
import type { CabinetItem } from "../shell/projectRecord";
import { baseFront, baseSize, boardThickness, frontCentreZ } from "./baseUnit";
import { type Board, board } from "./boards";

export function dishwasherPanels(item: CabinetItem): { rail: Board; front: Board } {
  const { width, height, depth, legHeight } = baseSize(item);
  const frontHeight = baseFront(item).height;
  const t = boardThickness;
  return {
    rail: board(width, 100, t, 0, legHeight + height - 50, depth / 2 - 35),
    front: board(width - 4, frontHeight, t, 0, legHeight + frontHeight / 2, frontCentreZ(depth)),
  };
}

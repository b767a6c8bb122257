/*
 * Computes the two boards drawn for the unit, a full-width rail whose top is flush with the corpus
 * top and a front 4 mm narrower than the unit.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import { baseFront, baseSize, boardThickness, frontCentreZ } from "../../units/baseUnit";

/** The rail ends this far before the rear of its neighbours' sides. */
export const dishwasherRailSetback = 26;

export function dishwasherPanels(item: CabinetItem): { rail: Board; front: Board } {
  const { width, height, depth, legHeight } = baseSize(item);
  const frontHeight = baseFront(item).height;
  const t = boardThickness;
  // The rear is at +z: with 18 mm boards the centre lies 26 + 9 = 35 mm before depth / 2.
  const railZ = depth / 2 - dishwasherRailSetback - t / 2;
  return {
    rail: board(width, 100, t, 0, legHeight + height - 50, railZ),
    front: board(width - 4, frontHeight, t, 0, legHeight + frontHeight / 2, frontCentreZ(depth)),
  };
}

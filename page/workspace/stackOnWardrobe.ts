import { isSloped, wardrobeModels } from "../elements/families/wardrobe/wardrobeHeights";
import { planDelta, planDot } from "../elements/geometry";
import { sixDecimals } from "../shell/arithmetic";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import { isCabinet, itemFootprintFrame, itemVerticalRange } from "./itemFootprint";

/** A top unit that is released higher than this above a wardrobe is meant to hang there. */
const dropHeight = 85;

export const isTopUnit = ({ model }: ProjectItem): boolean => model === "WARDROBE_TOP";

/**
 * Sets a top unit that was released on or inside a wardrobe exactly onto it. Snapping by corners
 * misses by the fronts' gaps, and doors that cover both units allow 1 mm. Returns whether it did.
 */
export function stackOnWardrobe(item: ProjectItem, items: readonly ProjectItem[]): boolean {
  if (!isCabinet(item) || !isTopUnit(item)) return false;
  const stack = items
    .filter(isCabinet)
    .filter((other) => other.id !== item.id && canCarry(other, item))
    .sort((a, b) => itemVerticalRange(a)[0] - itemVerticalRange(b)[0]);
  const support = stack.find((unit, index) => {
    const next = stack[index + 1];
    return !next || itemVerticalRange(next)[0] >= itemVerticalRange(unit)[1] + item.height;
  });
  if (!support) return false;
  const [, level] = itemVerticalRange(support);
  if (itemVerticalRange(item)[0] > level + dropHeight) return false;
  item.y = level;
  if (item.width === support.width && item.depth === support.depth) {
    Object.assign(item, { x: support.x, z: support.z, rotation: support.rotation ?? 0 });
  }
  return true;
}

/** Older projects hold top units that were set down by eye. */
const restTolerance = 5;

export function restsOn(top: CabinetItem, unit: CabinetItem): boolean {
  const gap = itemVerticalRange(top)[0] - itemVerticalRange(unit)[1];
  return top.model === "WARDROBE_TOP" && Math.abs(gap) <= restTolerance && canCarry(unit, top);
}

/** Keeps the top units on a wardrobe whose height changes. */
export function carryTopUnits(
  unit: ProjectItem,
  changed: ProjectItem,
  items: readonly ProjectItem[],
): void {
  const rise = itemVerticalRange(changed)[1] - itemVerticalRange(unit)[1];
  if (!isCabinet(unit) || rise === 0) return;
  for (const top of items.filter(isCabinet).filter((other) => restsOn(other, unit))) {
    const y = sixDecimals((top.y ?? 0) + rise);
    carryTopUnits(top, { ...top, y }, items);
    top.y = y;
  }
}

/** True for a level wardrobe under or around the middle of the top unit. */
function canCarry(unit: CabinetItem, top: CabinetItem): boolean {
  if (!wardrobeModels.includes(unit.model ?? "") || isSloped(unit)) return false;
  const { centre, axisX, axisZ, hx, hz } = itemFootprintFrame(unit);
  const offset = planDelta(top, centre);
  return Math.abs(planDot(offset, axisX)) <= hx && Math.abs(planDot(offset, axisZ)) <= hz;
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import { point } from "../../geometry";
import { frontCentreZ } from "../../units/baseUnit";
import { type HungFront, hungDoor, hungFlap } from "../../units/hungFronts";
import { upperDepthSpan } from "../../units/upperUnits";

/** Fronts of wall units cover the whole height, also the double bottom on which the body stands. */
export function upperFrontSpan(
  { height }: Pick<CabinetItem, "height">,
  extraFloor = 0,
): { height: number; baseY: number } {
  return { height: height - 4, baseY: 2 - extraFloor };
}

export interface FlapLayout {
  count: 1 | 2;
  width: number;
  height: number;
  gap: number;
  /** Two flaps that open one by one meet at a fixed shelf; those on one HF fitting fold together. */
  hasMiddleShelf: boolean;
}

/** Null for units with doors. */
export function flapLayout(item: CabinetItem): FlapLayout | null {
  if (!item.model?.endsWith("UPPER_FLAP")) return null;
  const count = item.height <= 500 ? 1 : 2;
  const folding = item.liftSystem === "HF";
  const gap = folding ? 3 : 4;
  const height = (upperFrontSpan(item).height - (count - 1) * gap) / count;
  const hasMiddleShelf = count === 2 && !folding;
  return { count, width: item.width - 4, height, gap, hasMiddleShelf };
}

/** Flaps from the top down, or doors from -x. All of them are equal; none for an open unit. */
export function upperFronts(item: CabinetItem, extraFloor = 0): HungFront[] {
  if (item.frontStyle === "none") return [];
  const { width } = item;
  const { height, baseY } = upperFrontSpan(item, extraFloor);
  const z = frontCentreZ(upperDepthSpan(item.depth).bodyDepth);
  const flaps = flapLayout(item);
  if (flaps) {
    return Array.from({ length: flaps.count }, (_, index) => {
      const top = baseY + height - index * (flaps.height + flaps.gap);
      return hungFlap(flaps.width, flaps.height, point(0, top, z));
    });
  }
  const single = (item.doorCount || 1) === 1;
  const sides = single ? [item.opening === "right" ? 1 : -1] : [-1, 1];
  const doorWidth = single ? width - 4 : Math.floor(width / 2 - 4);
  return sides.map((side) =>
    hungDoor(side as -1 | 1, doorWidth, height, point(side * (width / 2 - 2), baseY, z)),
  );
}

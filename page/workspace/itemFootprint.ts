import { familyOf } from "../elements/families";
import { effectiveWardrobeTopThickness } from "../elements/families/wardrobe/wardrobeHeights";
import { type PlanPoint, planAxes } from "../elements/geometry";
import { isRoomCorner } from "../elements/units/cornerUnits";
import { sideReach } from "../elements/units/decorativeSidePanels";
import { isUpperUnit, upperDepthSpan } from "../elements/units/upperUnits";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";

/** An item's footprint and height, on which placement snapping is based. */

export interface FootprintFrame {
  centre: PlanPoint;
  axisX: PlanPoint;
  axisZ: PlanPoint;
  /** Half sizes along the two axes. */
  hx: number;
  hz: number;
  /** From the centre to the faces of its doors and drawers, towards -z. */
  front: number;
}

export const isCabinet = (item: ProjectItem): item is CabinetItem => item.type === "cabinet";

export const isSnappableItem = (item: ProjectItem): boolean => familyOf(item)?.isSnappable ?? false;

export const isStraightCabinet = (item: ProjectItem): item is CabinetItem =>
  isCabinet(item) && !familyOf(item)?.isCorner;

export const isTallUnit = (item: ProjectItem): item is CabinetItem =>
  familyOf(item)?.isTall ?? false;

/** Height of the item's own frame above its `y`. */
export function baseHeightOf(item: Pick<ProjectItem, "type" | "model" | "elevation">): number {
  if (isUpperUnit(item)) return item.elevation ?? 1400;
  return item.type === "window" ? (item.elevation ?? 900) : 0;
}

export function itemFootprintFrame(item: CabinetItem): FootprintFrame {
  const { x: axisX, z: axisZ } = planAxes(item.rotation ?? 0);
  const left = sideReach(item, 1);
  const right = sideReach(item, -1);
  const across = (left - right) / 2;
  // A wall unit's depth includes its fronts, so its middle lies before the item's own.
  const isUpper = isUpperUnit(item) && !isRoomCorner(item);
  const forward = isUpper ? upperDepthSpan(item.depth).center : 0;
  return {
    centre: {
      x: item.x + axisX.x * across + axisZ.x * forward,
      z: item.z + axisX.z * across + axisZ.z * forward,
    },
    axisX,
    axisZ,
    hx: (item.width + left + right) / 2,
    hz: item.depth / 2,
    front: item.depth / 2 + (isUpper || familyOf(item)?.depthIncludesFronts ? 0 : 20),
  };
}

/** Lower and upper end. */
export function itemVerticalRange(item: ProjectItem): [bottom: number, top: number] {
  const bottom = baseHeightOf(item) + (item.y ?? 0);
  const added = isCabinet(item) ? (item.legHeight ?? 0) + effectiveWardrobeTopThickness(item) : 0;
  return [bottom, bottom + added + (item.height ?? 0)];
}

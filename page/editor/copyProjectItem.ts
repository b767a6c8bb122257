import { familyOf } from "../elements/families";
import { type PlanPoint, planAxes } from "../elements/geometry";
import { cloneRecord } from "../shell/cloneRecord";
import type { ProjectItem } from "../shell/project/projectRecord";

/** An item that is derived from other elements, or tied to one place, can't be copied. */
export function isStandAlone(item: ProjectItem): boolean {
  return !familyOf(item)?.followsOthers?.(item);
}

/** Beside the element, along its own width. */
export function besideElement({ rotation = 0 }: ProjectItem, width: number): PlanPoint {
  const { x } = planAxes(rotation);
  return { x: x.x * width, z: x.z * width };
}

export function copyProjectItem(item: ProjectItem, id: string, offset: PlanPoint): ProjectItem {
  return {
    ...cloneRecord(item),
    id,
    name: `${item.name || "Element"} · kopija`,
    x: (item.x ?? 0) + offset.x,
    z: (item.z ?? 0) + offset.z,
  };
}

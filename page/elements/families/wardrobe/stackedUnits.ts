import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { effectiveWardrobeTopThickness, isSloped } from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";

/** A top unit counts as stacked while its place and its width differ by no more than this. */
const stackTolerance = 30;

export const cabinetsOf = ({ items }: ProjectRecord): WardrobeItem[] =>
  items.filter((item) => item.type === "cabinet");

/** The top unit on a lower wardrobe: the nearest in plan, and the lowest of equally near ones. */
export function wardrobeTopAbove(item: WardrobeItem, project: ProjectRecord): WardrobeItem | null {
  if (item.model !== "WARDROBE_LOWER") return null;
  const distance = ({ x, z }: WardrobeItem) => Math.hypot(x - item.x, z - item.z);
  const [nearest = null] = cabinetsOf(project)
    .filter(({ model }) => model === "WARDROBE_TOP")
    .filter((top) => Math.max(distance(top), Math.abs(top.width - item.width)) <= stackTolerance)
    .sort((a, b) => distance(a) - distance(b) || (a.y ?? 0) - (b.y ?? 0));
  return nearest;
}

/** Doors can't pass a TOP board, which overhangs them, and they end at a slope. */
export const canDoorsCoverTop = (item: WardrobeItem): boolean =>
  effectiveWardrobeTopThickness(item) === 0 && !isSloped(item);

/** The top unit that this wardrobe's doors cover too. */
export function topBehindDoors(item: WardrobeItem, project: ProjectRecord): WardrobeItem | null {
  return item.doorsIncludeTop && canDoorsCoverTop(item) ? wardrobeTopAbove(item, project) : null;
}

/** The wardrobe whose doors cover this top unit. */
export function wardrobeLowerBelow(top: WardrobeItem, project: ProjectRecord): WardrobeItem | null {
  if (top.model !== "WARDROBE_TOP") return null;
  return cabinetsOf(project).find((lower) => topBehindDoors(lower, project)?.id === top.id) ?? null;
}

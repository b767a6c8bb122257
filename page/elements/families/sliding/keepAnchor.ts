import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { planAxes, planDelta, planDot } from "../../geometry";
import { cabinetsOf } from "../wardrobe/stackedUnits";
import { lowerWardrobeModels } from "../wardrobe/wardrobeHeights";
import type { WardrobeItem } from "../wardrobe/wardrobeItem";
import { lowerWardrobeOf } from "./findWardrobeRun";
import { planSlidingDoors } from "./planSlidingDoors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

/**
 * Doors whose anchor was deleted go on with another wardrobe of their run: one that stands where they were
 * when they last fitted. They lose their anchor for good when there is none, or other doors are there now.
 */
export function keepAnchor(item: SlidingDoorsItem, project: ProjectRecord): void {
  const { anchorId } = item;
  const anchor = project.items.find(({ id }) => id === anchorId);
  // An unreadable wardrobe may be readable at the next start.
  const isKept = anchor && (anchor.type !== "cabinet" || lowerWardrobeOf(project, anchorId));
  if (!anchorId || isKept) return;

  const isReplaced = project.items.some(
    (other) =>
      other.type === "slidingDoors" &&
      lowerWardrobeOf(project, other.anchorId) !== undefined &&
      (standsWithin(item, other) || standsWithin(other, item)),
  );
  const remaining = cabinetsOf(project).filter(
    (other) => lowerWardrobeModels.includes(other.model ?? "") && standsWithin(item, other),
  );
  const runWidth = ({ id }: WardrobeItem) => {
    try {
      return planSlidingDoors({ ...item, anchorId: id }, project).run.width;
    } catch {
      return 0;
    }
  };
  // A run that fell apart keeps its doors before the wider part.
  const [next] = isReplaced ? [] : remaining.toSorted((a, b) => runWidth(b) - runWidth(a));
  item.anchorId = next?.id;
}

/** True for an item whose middle is in the place of these doors, and that faces the same way. */
function standsWithin(doors: SlidingDoorsItem, item: SlidingDoorsItem | WardrobeItem): boolean {
  const placeOf = ({ x = 0, z = 0 }: typeof item) => ({ x, z });
  const axes = planAxes(doors.rotation ?? 0);
  const offset = planDelta(placeOf(item), placeOf(doors));
  return (
    planDot(planAxes(item.rotation ?? 0).x, axes.x) > 0.999 &&
    Math.abs(planDot(offset, axes.x)) < (doors.width ?? 0) / 2 &&
    Math.abs(planDot(offset, axes.z)) < (doors.depth ?? 0) / 2
  );
}

/*
 * Ties the sliding doors to the element system. Before a rebuild the sync updates the items, and
 * what it can't solve stays on the item as slidingError. Drawing and part list both test that
 * error first, then make a fresh plan and build their boards from the same layout, so the picture
 * and the cut list agree.
 */
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { boardsOf, drawLayout, partLinesOf } from "../../listedBoards";
import type { ElementPartList } from "../../partListRecords";
import { planSlidingDoors } from "./planSlidingDoors";
import { slidingDoorHardware } from "./slidingDoorHardware";
import { slidingDoorsFields } from "./slidingDoorsFields";
import { type SlidingDoorsItem, storedSlidingDoors } from "./slidingDoorsItem";
import { slidingDoorsLayout } from "./slidingDoorsLayout";
import { syncSlidingDoors } from "./syncSlidingDoors";

/** Leaves on two tracks that close a run of wardrobes with their top units. */
export const slidingDoors = {
  type: "slidingDoors",
  isCut: true,
  isAssembly: true,
  hasNoTemplate: true,
  isMeasured: true,
  followsOthers: () => true,
  stored: storedSlidingDoors,
  // Must run before panels, which reads the slidingError that the sync sets or clears.
  beforeRebuild: ({ project }) => syncSlidingDoors(project),
  whyNotShown: ({ slidingError }) => slidingError,
  panels(item, context) {
    if (item.slidingError) return { nodes: [] };
    const plan = planSlidingDoors(item, context.project);
    return { nodes: drawLayout(slidingDoorsLayout(item, plan, context)) };
  },
  parts: slidingDoorsPartList,
  fields: slidingDoorsFields,
} satisfies ElementFamily<SlidingDoorsItem>;

function slidingDoorsPartList(
  item: SlidingDoorsItem,
  context: ElementContext,
): ElementPartList | null {
  if (item.slidingError) return null;
  // The width below adds 18 for each side panel: a run of 1600 gives 1636, as on the item.
  const plan = planSlidingDoors(item, context.project);
  return {
    code: "KLIZNA-VRATA",
    width: plan.run.width + 36,
    height: plan.frameHeight,
    depth: plan.frameDepth,
    parts: partLinesOf(boardsOf(slidingDoorsLayout(item, plan, context))),
    hardware: slidingDoorHardware(item, plan),
  };
}

import { errorText } from "../../../shell/errorText";
import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { cabinetsOf } from "../wardrobe/stackedUnits";
import type { WardrobeItem } from "../wardrobe/wardrobeItem";
import { keepAnchor } from "./keepAnchor";
import { planSlidingDoors, requireOwnPlace, type SlidingDoorPlan } from "./planSlidingDoors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

/**
 * Fits all sliding doors to their runs, and takes the hinged doors off the wardrobes that they cover.
 * Where two sets would stand in each other, the one that the project had first stays.
 */
export function syncSlidingDoors(project: ProjectRecord): void {
  const sets = project.items.filter((item) => item.type === "slidingDoors");
  for (const item of sets) keepAnchor(item, project);
  const standing: SlidingDoorPlan[] = [];
  for (const item of sets) fitToRun(item, project, standing);
  const covered = new Set(sets.flatMap(({ sourceIds }) => sourceIds));
  for (const cabinet of cabinetsOf(project)) {
    if (covered.has(cabinet.id)) takeDoorsOff(cabinet);
    else restoreDoors(cabinet);
  }
}

/** Adds the doors' plan to the `standing` ones when they can be built. */
function fitToRun(
  item: SlidingDoorsItem,
  project: ProjectRecord,
  standing: SlidingDoorPlan[],
): void {
  try {
    if (!item.anchorId) throw new Error("Ova klizna vrata više nemaju ormara. Obriši ih.");
    const plan = planSlidingDoors(item, project);
    requireOwnPlace(plan, standing);
    standing.push(plan);
    const { run, frameHeight, frameDepth } = plan;
    Object.assign(item, {
      sourceIds: run.sourceIds,
      width: run.width + 36,
      height: frameHeight,
      depth: frameDepth,
      x: run.x,
      y: run.anchor.y ?? 0,
      z: run.z,
      rotation: run.anchor.rotation ?? 0,
    } satisfies Partial<SlidingDoorsItem>);
    delete item.slidingError;
  } catch (error) {
    item.slidingError = errorText(error);
    item.sourceIds = [];
  }
}

function takeDoorsOff(wardrobe: WardrobeItem): void {
  const { frontStyle } = wardrobe;
  if (frontStyle === "none") return;
  wardrobe.slidingFrontBackup ??= { present: frontStyle !== undefined, value: frontStyle };
  wardrobe.frontStyle = "none";
}

function restoreDoors(wardrobe: WardrobeItem): void {
  const backup = wardrobe.slidingFrontBackup;
  if (!backup) return;
  if (backup.present) wardrobe.frontStyle = backup.value;
  else delete wardrobe.frontStyle;
  delete wardrobe.slidingFrontBackup;
}

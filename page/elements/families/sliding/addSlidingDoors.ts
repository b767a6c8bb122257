import { defaultDecor, type ProjectRecord } from "../../../shell/project/projectRecord";
import { cabinetsOf } from "../wardrobe/stackedUnits";
import { planSlidingDoors, requireOwnPlace, type SlidingDoorPlan } from "./planSlidingDoors";
import { slidingDoorHardware } from "./slidingDoorHardware";
import type { SlidingDoorsItem } from "./slidingDoorsItem";
import { syncSlidingDoors } from "./syncSlidingDoors";

/**
 * The sliding doors of the selected wardrobe's run: those it has, else new ones. Throws to refuse, as
 * `requireRoom` does where they would stand in a neighbour or a wall.
 */
export function addSlidingDoors(
  project: ProjectRecord,
  newId: () => string,
  requireRoom: (plan: SlidingDoorPlan) => void,
): SlidingDoorsItem {
  const { items, selected, defaults } = project;
  const sets = items.filter((item) => item.type === "slidingDoors");
  const chosen = sets.find(({ id }) => id === selected);
  if (chosen) return chosen;

  const anchor = cabinetsOf(project).find(({ id }) => id === selected);
  const item: SlidingDoorsItem = {
    id: newId(),
    type: "slidingDoors",
    name: "Klizna vrata",
    anchorId: anchor?.id,
    slidingProfile: "cosmo",
    slidingColor: "alu",
    slidingSoftClose: 0,
    corpusMaterial: anchor?.corpusMaterial || defaults?.corpusMaterial || defaultDecor,
    frontMaterial: anchor?.frontMaterial || defaults?.frontMaterial || defaultDecor,
    frontGrain: anchor?.frontGrain ?? "vertical",
  };
  const plan = planSlidingDoors(item, project);
  const existing = sets.find(({ sourceIds }) =>
    plan.run.lowers.some(({ id }) => sourceIds?.includes(id)),
  );
  if (existing) return existing;
  const standing = sets.filter(({ slidingError }) => !slidingError);
  requireOwnPlace(
    plan,
    standing.map((set) => planSlidingDoors(set, project)),
  );
  requireRoom(plan);
  // Throws when the catalogue has no rails for this run.
  slidingDoorHardware(item, plan);
  items.push(item);
  syncSlidingDoors(project);
  return item;
}

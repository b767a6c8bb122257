import type { ProjectItem, ProjectRecord } from "../../../shell/project/projectRecord";
import { cabinetsOf } from "../wardrobe/stackedUnits";
import { lowerWardrobeModels } from "../wardrobe/wardrobeHeights";
import { findWardrobeRun, nameOf } from "./findWardrobeRun";
import { gapText } from "./planSlidingDoors";

/**
 * Returns a function to be called for each element after every change. It names the wardrobes that sliding
 * doors covered before and no longer do: behind one that became narrower, all stay open.
 */
export function createUncoveredWarning(): (item: ProjectItem, project: ProjectRecord) => string {
  const covered = new Map<string, readonly string[]>();
  return (item, project) => {
    // Doors that lost their whole run show their error instead.
    if (item.type !== "slidingDoors" || item.slidingError) return "";
    const isClosed = (id: string) =>
      project.items.some((other) => other.type === "slidingDoors" && other.sourceIds?.includes(id));
    const open = cabinetsOf(project).filter(
      ({ id, model = "" }) =>
        covered.get(item.id)?.includes(id) && lowerWardrobeModels.includes(model) && !isClosed(id),
    );
    const { apart } = findWardrobeRun(project, item.anchorId);
    // A wardrobe of another depth may stand in a wider gap.
    const isGap =
      apart && open.includes(apart.item) && open.every(({ width }) => apart.gap < width);
    // While there is a gap, the text follows its size.
    if (!isGap) covered.set(item.id, item.sourceIds ?? []);
    if (open.length === 0) return "";
    const names = open.map((wardrobe) => `„${nameOf(wardrobe)}”`).join(", ");
    return `Klizna vrata više ne zatvaraju ${names}.${isGap ? ` ${gapText(apart)}` : ""}`;
  };
}

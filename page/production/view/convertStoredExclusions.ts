import { elementContext } from "../../elements/view/elementContext";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import { storeProject } from "../../shell/view/projectStore";
import { buildOptimizerGroups } from "../cutting/buildOptimizerGroups";
import { convertExclusions } from "../cutting/exclusions";

/**
 * Call it before each rebuild. It acts on the first one of an opened project: nobody has changed it yet,
 * and its worktops and plinths still have the lengths that were stored.
 */
export function convertStoredExclusions(): void {
  const context = elementContext();
  if (!context.project.optimizerPrefs?.disabledPieces?.length) return;
  try {
    const lists = collectProjectPartLists(context);
    const groups = buildOptimizerGroups(lists, context.isGrainLocked);
    convertExclusions(context.project, groups);
  } catch {
    return; // An element can't be built: the next rebuild tries again.
  }
  storeProject();
}

import { elementContext } from "../../elements/view/elementContext";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import { storeProject } from "../../shell/view/projectStore";
import { buildOptimizerGroups } from "../cutting/buildOptimizerGroups";
import { convertExclusions, ensureOptimizerPrefs } from "../cutting/exclusions";

/**
 * Call it after each rebuild. It acts on the first one of an opened project: worktops and plinths are laid
 * out then, and nobody has changed the project yet.
 */
export function convertStoredExclusions(): void {
  const context = elementContext();
  if (!context.project.optimizerPrefs?.disabledPieces?.length) return;
  try {
    const lists = collectProjectPartLists(context);
    const groups = buildOptimizerGroups(lists, context.isGrainLocked);
    convertExclusions(ensureOptimizerPrefs(context.project), groups);
  } catch {
    return; // An element can't be built: the next rebuild tries again.
  }
  storeProject();
}

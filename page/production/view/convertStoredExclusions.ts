import { elementContext } from "../../elements/view/elementContext";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import { storeProject } from "../../shell/view/projectStore";
import { buildOptimizerGroups } from "../cutting/buildOptimizerGroups";
import { convertExclusions, ensureOptimizerPrefs } from "../cutting/exclusions";

/** Runs after the first rebuild of an opened project: its runs are laid out, and nobody has changed it yet. */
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

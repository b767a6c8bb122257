import { isGrainLocked } from "../../materials/isGrainLocked";
import { workspace } from "../../shell/view/workspaceState";
import type { ElementContext } from "../elementFamily";
import { familyOf } from "../families";

/** The view of the open project that the rules of elements and part lists get. */
export function elementContext(): ElementContext {
  return {
    project: workspace.currentProject,
    optimizerTrim: workspace.optimizerTrim,
    isGrainLocked: (material) => isGrainLocked(workspace.currentProject, material),
    familyOf,
  };
}

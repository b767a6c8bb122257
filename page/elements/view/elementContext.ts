import { workspace } from "../../shell/view/workspaceState";
import type { ElementContext } from "../elementFamily";
import { familyOf } from "../families";

/** What the rules of elements and part lists need to know of the open project. */
export function elementContext(): ElementContext {
  return {
    project: workspace.currentProject,
    optimizerTrim: workspace.optimizerTrim,
    isGrainLocked: (material) => workspace.grainLockedMaterials.has(material),
    familyOf,
  };
}

import type { ElementContext } from "../../elements/elementFamily";
import { elementById } from "./dom";
import { workspace } from "./workspaceState";

/** What the rules of elements and part lists need to know of the open project. */
export function elementContext(): ElementContext {
  const trimText = elementById<HTMLInputElement>("optimizerTrim")?.value.trim() ?? "";
  const trim = trimText === "" ? Number.NaN : Number(trimText.replace(",", "."));
  return {
    project: workspace.currentProject,
    optimizerTrim: trim >= 0 && Number.isFinite(trim) ? trim : 10,
    isGrainLocked: (material) => workspace.grainLockedMaterials.has(material),
  };
}

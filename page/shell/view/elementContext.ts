import type { ElementContext } from "../../elements/elementFamily";
import { readNumber } from "../numbers";
import { elementById } from "./dom";
import { workspace } from "./workspaceState";

/** What the rules of elements and part lists need to know of the open project. */
export function elementContext(): ElementContext {
  const trim = readNumber(elementById<HTMLInputElement>("optimizerTrim")?.value ?? "");
  return {
    project: workspace.currentProject,
    optimizerTrim: Number.isFinite(trim) ? Math.max(0, trim) : 10,
    isGrainLocked: (material) => workspace.grainLockedMaterials.has(material),
  };
}

import { isGrainLocked } from "../../materials/isGrainLocked";
import { commitProject } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import type { MaterialGroup } from "../cutting/cuttingRecords";
import { ensureOptimizerPrefs } from "../cutting/exclusions";
import { grainMaterials } from "../import/importedGroups";

interface GrainOption {
  /** Shows whether these groups' materials keep their grain; the next click applies to them. */
  showFor(groups: readonly MaterialGroup[]): void;
}

/** The optimiser's checkbox that locks the grain of all materials to cut, or lets their pieces turn. */
export function createGrainOption(checkbox: HTMLInputElement, onChange: () => void): GrainOption {
  let materials: string[] = [];

  checkbox.addEventListener("change", () => {
    const prefs = ensureOptimizerPrefs(workspace.currentProject);
    const chosen = materials.map((material) => [material, checkbox.checked]);
    prefs.grainLocks = { ...prefs.grainLocks, ...Object.fromEntries(chosen) };
    commitProject(false);
    onChange();
  });

  return {
    showFor(groups) {
      materials = grainMaterials(groups);
      const isLocked = (material: string) => isGrainLocked(workspace.currentProject, material);
      checkbox.checked = materials.length > 0 && materials.every(isLocked);
      checkbox.indeterminate = !checkbox.checked && materials.some(isLocked);
    },
  };
}

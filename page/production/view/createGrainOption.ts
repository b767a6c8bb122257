import { isWoodMaterial } from "../../materials/isWoodMaterial";
import { pageStore } from "../../shell/view/pageStore";
import { workspace } from "../../shell/view/workspaceState";
import type { MaterialGroup } from "../cutting/cuttingRecords";
import { grainMaterials } from "../import/importedGroups";
import { storeGrainLocks } from "./grainLocks";

const defaultKey = "vt-optimizer-grain-default";

const isGrainDefault = () => pageStore.get(defaultKey) === "true";

interface GrainOption {
  /** Until the user has chosen for all materials, woods keep their grain and plain decors may turn. */
  keepsGrain(material: string): boolean;
  /** Shows the locks of these groups' materials; the next click applies to them. */
  showFor(groups: readonly MaterialGroup[]): void;
}

/** The optimiser's checkbox that locks the grain of all materials to cut, or lets their pieces turn. */
export function createGrainOption(checkbox: HTMLInputElement, onChange: () => void): GrainOption {
  const locked = workspace.grainLockedMaterials;
  let materials: string[] = [];

  checkbox.checked = isGrainDefault();
  checkbox.addEventListener("change", () => {
    pageStore.set(defaultKey, String(checkbox.checked));
    for (const material of materials) {
      if (checkbox.checked) locked.add(material);
      else locked.delete(material);
    }
    storeGrainLocks();
    onChange();
  });

  return {
    keepsGrain: (material) =>
      pageStore.get(defaultKey) === null ? isWoodMaterial(material) : isGrainDefault(),
    showFor(groups) {
      materials = grainMaterials(groups);
      const isLocked = (material: string) => locked.has(material);
      checkbox.checked = materials.length > 0 ? materials.every(isLocked) : isGrainDefault();
      checkbox.indeterminate = !checkbox.checked && materials.some(isLocked);
    },
  };
}

import { pageStore, readStoredList } from "../../shell/view/pageStore";
import { workspace } from "../../shell/view/workspaceState";

const key = "ombrel-optimizer-grain-materials";

/** Needed before the optimiser is first opened: long boards are split to fit a sheet along its grain. */
export function loadGrainLocks(): void {
  for (const material of readStoredList<string>(key)) workspace.grainLockedMaterials.add(material);
}

export function storeGrainLocks(): void {
  pageStore.set(key, JSON.stringify([...workspace.grainLockedMaterials]));
}

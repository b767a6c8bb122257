import type { CuttingLayout } from "../cuttingRecords";
import { gatherForCutting } from "./gatherForCutting";

let layout: CuttingLayout | null = null;

/** What the optimiser shows, prints and exports; null before the first successful run. */
export const currentLayout = (): CuttingLayout | null => layout;

export function setCurrentLayout(next: CuttingLayout | null): void {
  layout = next;
}

/**
 * The layout for prices and cutting lists, which combine it with the project's part lists: null as
 * soon as the project has other pieces than those that were laid out.
 */
export function upToDateLayout(): CuttingLayout | null {
  if (!layout) return null;
  return gatherForCutting().fingerprint === layout.fingerprint ? layout : null;
}

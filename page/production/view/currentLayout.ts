import type { CuttingLayout } from "../cutting/cuttingRecords";
import { gatherForCutting } from "./gatherForCutting";

let layout: CuttingLayout | null = null;
let latestRun = 0;

/** The layout that the optimiser shows; null before the first successful run. */
export const currentLayout = (): CuttingLayout | null => layout;

/**
 * The layout for everything that leaves the optimiser's window: saw files, papers, prices and cutting
 * lists. Null as soon as the project has other pieces than those that were laid out.
 */
export function upToDateLayout(): CuttingLayout | null {
  if (!layout) return null;
  return gatherForCutting().fingerprint === layout.fingerprint ? layout : null;
}

export function setCurrentLayout(next: CuttingLayout | null): void {
  layout = next;
}

/** Every optimisation gets a number. Only the latest may change the layout or the status line. */
export function startRun(): number {
  latestRun += 1;
  return latestRun;
}

export const isLatestRun = (run: number): boolean => run === latestRun;

/** Forgets the layout, also the one that a run still works on. */
export function dropLayout(): void {
  startRun();
  layout = null;
}

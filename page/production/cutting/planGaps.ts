import { missingElementTexts } from "../../partlists/missingElementText";
import type { ProjectItem } from "../../shell/project/projectRecord";
import type { CuttingLayout } from "./cuttingRecords";
import { leftOutNote } from "./exclusions";

/** What the plan and its print say about pieces of the project that they lack. */
export function planGaps(layout: CuttingLayout, items: readonly ProjectItem[]): string[] {
  const leftOut = leftOutNote(layout);
  const missing = layout.isImported ? [] : missingElementTexts(items);
  return [...(leftOut ? [leftOut] : []), ...missing];
}

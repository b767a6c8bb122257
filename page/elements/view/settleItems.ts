import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHintAfterAction } from "../../shell/view/messageLine";
import { elementFamilies } from "../families";
import { createPartKeeper } from "../partKeeper";
import { movedChangesText } from "../parts/movedChangesText";
import { elementContext } from "./elementContext";

const partKeeper = createPartKeeper();

/**
 * Runs before the project is stored or drawn: fits elements to each other, such as sliding doors to their
 * wardrobes, and keeps the changes of single parts on their boards.
 */
export function settleItems(): void {
  const context = elementContext();
  for (const family of elementFamilies) family.beforeRebuild?.(context);
  const message = movedChangesText(partKeeper.keepPartChanges(context));
  if (message) showHintAfterAction(message);
}

/** Call it for an item that was put back to an earlier state, whose part changes came back with it. */
export function settleAnew(item: ProjectItem): void {
  partKeeper.forget(item);
  settleItems();
}

import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHint } from "../../shell/view/messageLine";
import { elementFamilies } from "../families";
import { createPartKeeper } from "../partKeeper";
import { elementContext } from "./elementContext";

const partKeeper = createPartKeeper();

/**
 * Runs before the project is stored or drawn: fits elements to each other, such as sliding doors to their
 * wardrobes, and keeps the changes of single parts on their boards.
 */
export function settleItems(): void {
  const context = elementContext();
  for (const family of elementFamilies) family.beforeRebuild?.(context);
  // Several wardrobes can lose the same door.
  const lost = [...new Set(partKeeper.keepPartChanges(context))];
  // Deferred, because the action's own message comes later and would replace this one.
  if (lost.length > 0) setTimeout(() => showHint(lostChangesText(lost)));
}

/** Call it for an item that was put back to an earlier state, whose part changes came back with it. */
export function settleAnew(item: ProjectItem): void {
  partKeeper.forget(item);
  settleItems();
}

function lostChangesText(names: readonly string[]): string {
  const quoted = names.map((name) => `„${name}”`).join(", ");
  return names.length === 1
    ? `Dijela ${quoted} više nema, pa su uklonjene i njegove izmjene.`
    : `Dijelova ${quoted} više nema, pa su uklonjene i njihove izmjene.`;
}

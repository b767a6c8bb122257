import type { ProjectItem } from "../../shell/project/projectRecord";
import { control, elementById } from "../../shell/view/dom";
import { commitProject } from "../../shell/view/projectStore";
import { switchTool } from "../../workspace/view/activeTool";
import { selectItem } from "../../workspace/view/selection/selection";
import { applyForm, renderElementEditor } from "./elementForm";

/** Opens the element's form over the palette; the room stays in sight and in use. */
export function openElementEditOverlay(item: ProjectItem): void {
  switchTool(null);
  control("elementEditOverlay").classList.remove("hidden");
  selectItem(item.id);
  // Mostly it is the width that changes: it can be typed at once.
  const width = elementById<HTMLInputElement>("eWidth");
  width?.focus({ preventScroll: true });
  if (width instanceof HTMLInputElement) width.select();
}

export function closeElementEditOverlay(): void {
  control("elementEditOverlay").classList.add("hidden");
  renderElementEditor();
}

/** Stores what was typed, and closes; a refused field keeps the form open. */
export function saveElementChanges(): void {
  if (!applyForm()) return;
  commitProject();
  closeElementEditOverlay();
}

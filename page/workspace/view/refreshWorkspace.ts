import { rebuildScene } from "../../elements/view/rebuildScene";
import { migrateDbsOrientation } from "../../shell/project/migrations";
import { elementById } from "../../shell/view/dom";
import { workspace } from "../../shell/view/workspaceState";
import { showSelectionBox } from "./selection/showSelectionBox";
import { updateSelectedElementLabel } from "./selection/updateSelectedElementLabel";

/** What the element editor draws of the project; the start connects it. */
export const editorViews = {
  renderElementEditor() {},
  renderPartEditor() {},
};

/** Draws everything that shows the project anew: after an undo, an opened project, any change. */
export function refreshWorkspace(): void {
  const { items, selected } = workspace.currentProject;
  items.forEach(migrateDbsOrientation);
  renderProjectSidebar();
  editorViews.renderElementEditor();
  rebuildScene();
  updateSelectedElementLabel();
  showSelectionBox(items.find((item) => item.id === selected) ?? null);
  if (workspace.fxItemId !== null) editorViews.renderPartEditor();
}

/** The header's line under "Projekt". */
export function renderProjectSidebar(): void {
  const { name, items } = workspace.currentProject;
  const subtitle = elementById("projectSubtitle");
  if (subtitle) subtitle.textContent = `${name} · ${items.length} dijelova`;
}

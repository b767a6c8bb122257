import { rebuildScene } from "../../elements/view/rebuildScene";
import { migrateDbsOrientation } from "../../shell/project/migrations";
import { elementById } from "../../shell/view/dom";
import { commitProject } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import { editorActions } from "./editorActions";
import { showSelectionBox } from "./selection/showSelectionBox";
import { updateSelectedElementLabel } from "./selection/updateSelectedElementLabel";

/** Ends a user action: stores the changed project as one undo step and redraws it. */
export function commitEdit(): void {
  commitProject();
  refreshWorkspace();
}

/** Draws everything that shows the project anew: after an undo, an opened project, any change. */
export function refreshWorkspace(): void {
  const { items, selected } = workspace.currentProject;
  items.forEach(migrateDbsOrientation);
  renderProjectSidebar();
  editorActions.renderElementEditor();
  rebuildScene();
  updateSelectedElementLabel();
  showSelectionBox(items.find((item) => item.id === selected) ?? null);
  if (workspace.fxItemId !== null) editorActions.renderPartEditor();
}

/** The header's line under "Projekt". */
export function renderProjectSidebar(): void {
  const { name, items } = workspace.currentProject;
  const subtitle = elementById("projectSubtitle");
  if (subtitle) subtitle.textContent = `${name} · dijelova: ${items.length}`;
}

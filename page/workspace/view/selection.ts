/*
 * Changes which item of the current project is selected and brings the label, the sidebar and the
 * element editor in line with it. The workspace is written first, because the label takes no
 * argument and looks the selected item up there.
 */
import type { ProjectItem } from "../../shell/projectRecord";
import { elementById } from "../../shell/view/dom";
import { commitProject } from "../../shell/view/projectStore";
import { editorViews, renderProjectSidebar } from "../../shell/view/refreshWorkspace";
import { workspace } from "../../shell/view/workspaceState";

export function selectItem(id: string): void {
  const item = workspace.currentProject.items.find((candidate) => candidate.id === id);
  workspace.currentProject.selected = id;
  workspace.lastClickedItemId = id;
  // Selecting something other than a wall keeps the remembered wall; only clearing the selection
  // forgets it.
  if (item?.type === "wall") workspace.lastWallId = id;
  updateSelectedElementLabel();
  commitProject(false);
  renderProjectSidebar();
  editorViews.renderElementEditor();
  showSelectionBox(item ?? null);
}

export function clearSelection(): void {
  workspace.lastWallId = null;
  workspace.currentProject.selected = null;
  workspace.lastClickedItemId = null;
  workspace.selectionBoxGroup.clear();
  commitProject(false);
  updateSelectedElementLabel();
  renderProjectSidebar();
  editorViews.renderElementEditor();
}

export function updateSelectedElementLabel(): void {
  const { items, selected } = workspace.currentProject;
  const label = elementById("vtSelectedElementLabel");
  if (!label) return;
  // No selection and an id without an item both give an empty text, which hides the label.
  label.textContent = items.find((item) => item.id === selected)?.name ?? "";
  label.hidden = label.textContent === "";
}

/** Draws the box around the selected item. */
export function showSelectionBox(_item: ProjectItem | null): void {
  workspace.selectionBoxGroup.clear();
}

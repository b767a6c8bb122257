/*
 * Sets or empties the selection and then refreshes everything that shows it, from the label and
 * sidebar to the outlines, anchor markers and box. Both entry points write the workspace first,
 * because the shared refresh steps take no argument and read the selection from there.
 */
import { storeProject } from "../../../shell/view/projectStore";
import { workspace } from "../../../shell/view/workspaceState";
import { endActiveTool } from "../activeTool";
import { editorActions } from "../editorActions";
import { itemById, selectedItem } from "../itemPoints";
import { updateOpenDrawersButton } from "../openState";
import { renderProjectSidebar } from "../refreshWorkspace";
import { emptyGroup } from "../sceneMarks";
import { updateOutlineColors } from "./outlineColors";
import { showAnchorMarkers } from "./showAnchorMarkers";
import { showSelectionBox } from "./showSelectionBox";
import { updateSelectedElementLabel } from "./updateSelectedElementLabel";

/** Makes an item the selection. Nothing is rebuilt, and undo has no step for it. */
export function selectItem(id: string): void {
  const { currentProject } = workspace;
  const item = itemById(id);
  // Selecting the same item again keeps the move origin; a switch to another one drops it.
  if (id !== currentProject.selected) workspace.moveOrigin = null;
  currentProject.selected = id;
  workspace.lastClickedItemId = id;
  if (item?.type === "wall") workspace.lastWallId = id;
  showSelection();
  showSelectedAnchors();
  showSelectionBox(item);
  updateOpenDrawersButton();
}

/** Empties the selection and ends every tool. */
export function clearSelection(): void {
  // Runs before the fields are emptied, so a tool that ends here still finds the old selection.
  endActiveTool("Odabir je poništen.");
  workspace.lastWallId = null;
  workspace.currentProject.selected = null;
  workspace.lastClickedItemId = null;
  workspace.hoverItemId = null;
  workspace.snapCandidateId = null;
  workspace.moveOrigin = null;
  showSelectionBox(null);
  showSelection();
  showSelectedAnchors();
  updateOpenDrawersButton();
}

/**
 * The outline colors also depend on the hovered item and the snap candidate, so `clearSelection`
 * must empty those before it calls this.
 */
function showSelection() {
  updateSelectedElementLabel();
  storeProject();
  renderProjectSidebar();
  editorActions.renderElementEditor();
  updateOutlineColors();
}

/** The rotate tool shows the points of the selected item about which it can turn. */
export function showSelectedAnchors(): void {
  const item = selectedItem();
  showAnchorMarkers(item);
  emptyGroup(workspace.snapPreviewGroup);
  workspace.renderer?.domElement.classList.toggle("anchor-ready", item !== undefined);
}

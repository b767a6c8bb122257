/*
 * Answers the pointer when no other tool does: presses select or clear, moves highlight, a right
 * click opens the element's form and a double click opens a part for editing. Selection and
 * highlight live in the shared `workspace`, while `formPress` carries a right press over to its
 * release.
 */
import { listEditableParts } from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { dragRefusal } from "../../moveRefusal";
import { endActiveTool } from "../activeTool";
import { editorActions } from "../editorActions";
import { itemById, selectedItem } from "../itemPoints";
import type { SceneTool } from "../sceneTool";
import { type ClientPoint, isDrag } from "../screen";
import { updateOutlineColors } from "../selection/outlineColors";
import { clearSelection, selectItem, showSelectedAnchors } from "../selection/selection";
import { showSelectionBox } from "../selection/showSelectionBox";

/** A press of the right button on an item while no tool was running; released in place, it opens the form. */
let formPress: { itemId: string; at: ClientPoint } | null = null;

/** The fallback when no tool takes the pointer: it highlights and selects elements. */
export const selecting: SceneTool = {
  press(pointer) {
    const { isLeft, isRight } = pointer;
    // Any new press forgets the former one, so a right press whose release went elsewhere cannot
    // open a form later.
    formPress = null;
    if (!isLeft && !isRight) return false;
    const itemId = pointer.hits[0]?.object.userData.itemId as string | undefined;
    if (itemId === undefined) {
      if (isRight) endActiveTool("Aktivna opcija je završena.");
      else clearSelection();
      return true;
    }
    const item = itemById(itemId);
    if (!item) return false;
    // Must be read before `selectItem` changes the selection, as the hint below depends on it.
    const isNew = item.id !== workspace.currentProject.selected;
    workspace.lastClickedItemId = item.id;
    if (item.type === "wall") workspace.lastWallId = item.id;
    if (isNew) selectItem(item.id);
    const refusal = workspace.transformMode === "translate" ? dragRefusal(item) : null;
    // A right press during a running tool only ends that tool. `formPress` stays null, so its
    // release opens no form.
    if (isRight && isToolRunning()) endActiveTool("Aktivna opcija je završena.");
    else if (isRight) formPress = { itemId, at: pointer.event };
    else if (refusal) showHint(refusal);
    else if (isNew && workspace.transformMode) {
      showHint("Objekt je označen. Ponovno uhvati njegovu točku za pomicanje.");
    } else {
      showSelectedAnchors();
      showHint(item.name || "Odabrani element");
    }
    return true;
  },

  release({ event }) {
    const press = formPress;
    formPress = null;
    const item = itemById(press?.itemId);
    // The item may be gone by now, and a right press that became a drag is no click.
    if (!press || !item || isDrag(press.at, event)) return false;
    editorActions.openElementEditOverlay(item, false);
    return true;
  },

  move(pointer) {
    // Nothing is highlighted while the camera is orbiting.
    if (pointer.event.buttons !== 0) return false;
    const item = itemById(pointer.hits[0]?.object.userData.itemId);
    // Walls are not highlighted; over one, the former highlight is removed.
    hover(item && item.type !== "wall" ? item.id : null);
    return false;
  },

  /** The pointer went to a form or menu: the box marks the selection again. */
  leave() {
    workspace.hoverItemId = null;
    updateOutlineColors();
    showSelectionBox(selectedItem());
  },

  doubleClick(pointer) {
    const { hits } = pointer;
    const isPart = ({ object }: (typeof hits)[number]) => object.userData.partKey !== undefined;
    const { selected } = workspace.currentProject;
    // A part of the selected item is preferred even behind another item's part, otherwise the
    // first part hit is taken.
    const hit =
      hits.find((found) => isPart(found) && found.object.userData.itemId === selected) ??
      hits.find(isPart);
    const item = itemById(hit?.object.userData.itemId);
    if (!hit || !item) return false;
    const { partKey } = hit.object.userData;
    // A mesh can carry a part key without being listed as editable; then the double click changes
    // nothing.
    const isEditable = listEditableParts(item).some(({ userData }) => userData.partKey === partKey);
    if (!isEditable) return false;
    if (item.id !== selected) selectItem(item.id);
    editorActions.openElementEditOverlay(item, true);
    workspace.fxPartKey = partKey;
    editorActions.renderPartEditor();
    showHint("Fx je otvoren za odabrani dio elementa.");
    return true;
  },
};

/**
 * A tool shows itself either on the canvas element or as a drawing tool, so both are asked.
 */
const isToolRunning = () =>
  workspace.renderer.domElement.dataset.tool !== undefined || workspace.activeDrawingTool !== null;

function hover(itemId: string | null) {
  // Moves come in quick succession, and the box and outlines need redrawing only when the item
  // changes.
  if (itemId === workspace.hoverItemId) return;
  workspace.hoverItemId = itemId;
  showSelectionBox(itemById(itemId));
  updateOutlineColors();
}

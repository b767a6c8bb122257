/*
 * Connects toolbar commands with the edit overlay and with the copy, delete and add actions for
 * elements. A settings or wall command without a fitting selection throws an Error whose message
 * is meant for the user, so the caller has to catch and show it.
 */
import { elementById } from "../../shell/view/dom";
import type { Operations } from "../../shell/view/operations";
import { switchTool } from "../../workspace/view/activeTool";
import { selectedItem } from "../../workspace/view/itemPoints";
import { partSourceOf } from "../parts/partSources";
import { addElement } from "./addElement";
import { copySelectedElement } from "./copyElement";
import { confirmDeleteItem } from "./deleteElement";
import { closeElementEditOverlay, openElementEditOverlay } from "./elementEditOverlay";
import { editedItem } from "./parts/editedItem";

/** The toolbar's tools for whole elements and walls. */
export const editorOperations: Operations = {
  elementSettings() {
    const item = selectedItem();
    if (!item) throw new Error("Prvo označi element koji želiš urediti.");
    openElementEditOverlay(item);
  },
  partSettings() {
    const item = selectedItem();
    if (!item) throw new Error("Prvo označi element koji želiš urediti.");
    // Fx draws its tree from these same entries, so an item whose tree would be empty is refused
    // here.
    const hasParts = partSourceOf(item).entries(editedItem(item)).length > 0;
    if (!hasParts) throw new Error("Ovaj element nema dijelova za uređivanje.");
    openElementEditOverlay(item, true);
  },
  closeElementEdit: closeElementEditOverlay,
  copyElement: copySelectedElement,
  deleteTool: confirmDeleteItem,
  wallEdit: editWall,
  // `editWall` throws without a selected wall, so the focus moves only after the overlay was
  // opened.
  wallPaint() {
    editWall();
    elementById("eWallColor")?.focus();
  },
  wallDoor: () => addRoomObject("projectDoor"),
  wallWindow: () => addRoomObject("projectWindow"),
};

/**
 * The tool is switched before the selection is checked, so it changes even when the command is
 * refused.
 */
function editWall() {
  switchTool(null);
  const item = selectedItem();
  if (item?.type !== "wall") throw new Error("Prvo označi zid.");
  openElementEditOverlay(item);
}

function addRoomObject(kind: string) {
  switchTool(null);
  addElement(kind);
}

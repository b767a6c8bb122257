/*
 * Duplicates the selected element and adds the duplicate to the project. The model on screen is
 * measured first, so that the copy can be put a full width beside its source, and the result takes
 * the same route through appendItem as a new element. The keyboard handler calls the same function
 * and turns its thrown errors into messages; other callers must catch them.
 */
import { closedBoundingBox } from "../../elements/view/closedBounds";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { newId } from "../../shell/newId";
import { elementById, isEditableTarget } from "../../shell/view/dom";
import { showError } from "../../shell/view/messageLine";
import { isHomeScreen, isWorkspaceCovered } from "../../shell/view/screens";
import { endActiveTool } from "../../workspace/view/activeTool";
import { selectedItem } from "../../workspace/view/itemPoints";
import { besideElement, copyProjectItem, isStandAlone } from "../copyProjectItem";
import { appendItem } from "./addElement";

/** The copy is placed beside its element, or in the row along the wall that was chosen last. */
export function copySelectedElement(): void {
  const item = selectedItem();
  if (!item) return;
  if (!isStandAlone(item)) throw new Error("Za kopiranje odaberi samostalni element.");
  // The checks throw before the active tool ends and before anything is added, so a refused copy
  // leaves the project as it was.
  runWaitingRebuild();
  const model = elementModelOf(item.id);
  const box = model && closedBoundingBox(model);
  // A box from x -300 to 300 gives 600. Without a model the stored width serves; a missing, zero
  // or negative width is refused.
  const width = box ? box.max.x - box.min.x : item.width;
  if (!width || !(width > 0)) throw new Error("Pričekaj učitavanje modela pa pokušaj ponovno.");

  endActiveTool(`Element „${item.name || "bez naziva"}” je kopiran.`);
  appendItem(copyProjectItem(item, newId(), besideElement(item, width)));
}

/** Handles Ctrl+D while no field or dialog has the keyboard. */
export function onCopyShortcut(event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, altKey, shiftKey, target } = event;
  if (key.toLowerCase() !== "d" || !(ctrlKey || metaKey) || altKey || shiftKey) return;
  const isFormOpen = elementById("elementEditOverlay")?.checkVisibility() ?? false;
  if (isEditableTarget(target) || isFormOpen || isHomeScreen() || isWorkspaceCovered()) return;
  // Called only once the shortcut is accepted, so in a field or dialog the browser keeps its own
  // Ctrl+D.
  event.preventDefault();
  try {
    copySelectedElement();
  } catch (error) {
    showError(error);
  }
}

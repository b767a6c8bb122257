import { onAfterRebuild } from "../../elements/view/rebuildScene";
import { editorActions } from "../../workspace/view/editorActions";
import { selectedItem } from "../../workspace/view/itemPoints";
import { editorViews } from "../../workspace/view/refreshWorkspace";
import { showSelectionBox } from "../../workspace/view/selection/showSelectionBox";
import { addElement, isOffered } from "./addElement";
import { onCopyShortcut } from "./copyElement";
import { createPalettes } from "./createPalettes";
import { removeItemFromProject } from "./deleteElement";
import {
  closeElementEditOverlay,
  openElementEditOverlay,
  saveElementChanges,
} from "./elementEditOverlay";
import { commitSizeField, installElementForm, renderElementEditor } from "./elementForm";

/** Fills the two palettes and makes elements editable; once, before the workspace is first shown. */
export function startEditor(): void {
  createPalettes(addElement, isOffered).render();
  installElementForm(saveElementChanges, (itemId) => {
    removeItemFromProject(itemId);
    closeElementEditOverlay();
  });
  editorViews.renderElementEditor = renderElementEditor;
  Object.assign(editorActions, {
    addElement,
    openElementEditOverlay,
    closeElementEditOverlay,
    commitSizeField,
  });
  // Runs lay themselves during a rebuild, and sizes change the box of the selection.
  onAfterRebuild(() => {
    renderElementEditor();
    showSelectionBox(selectedItem());
  });
  document.addEventListener("keydown", onCopyShortcut);
}

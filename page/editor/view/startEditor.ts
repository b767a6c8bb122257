import { onAfterRebuild } from "../../elements/view/rebuildScene";
import { control } from "../../shell/view/dom";
import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import type { EditorActions } from "../../workspace/view/editorActions";
import { selectedItem } from "../../workspace/view/itemPoints";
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
import { editorOperations } from "./operations";

/** Fills the two palettes and makes elements editable; once, before the workspace is first shown. */
export function startEditor(): { operations: Operations; actions: EditorActions } {
  createPalettes(addElement, isOffered).render();
  installElementForm(saveElementChanges, (itemId) => {
    removeItemFromProject(itemId);
    closeElementEditOverlay();
  });
  // Runs lay themselves during a rebuild, and sizes change the box of the selection.
  onAfterRebuild(() => {
    renderElementEditor();
    showSelectionBox(selectedItem());
  });
  // An undo leaves the element's form open; the editing of parts ends with its element.
  onProjectReplaced((reason) => {
    const form = control("elementEditOverlay").classList;
    const isLost = form.contains("fx-fullscreen") && workspace.fxItemId === null;
    if (reason === "other project" || isLost) form.add("hidden");
  });
  document.addEventListener("keydown", onCopyShortcut);
  return {
    operations: editorOperations,
    actions: {
      addElement,
      openElementEditOverlay,
      closeElementEditOverlay,
      commitSizeField,
      renderElementEditor,
      // The part editor is not built yet: no part can be edited, so it is never drawn.
      listEditableParts: () => [],
      renderPartEditor: renderElementEditor,
    },
  };
}

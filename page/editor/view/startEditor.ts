/*
 * Connects the editor's parts to each other and to the workspace: palettes, element form, Fx, and
 * what has to follow a rebuild or a replaced project. The functions registered here read
 * `workspace` when they run, so they follow whichever project is open. What the workspace itself
 * needs to call is returned as operations and actions.
 */
import { createUncoveredWarning } from "../../elements/families/sliding/createUncoveredWarning";
import { onAfterRebuild } from "../../elements/view/rebuildScene";
import { createWarningStep } from "../../elements/view/showNewLayoutWarnings";
import { control } from "../../shell/view/dom";
import { showHintAfterAction } from "../../shell/view/messageLine";
import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import type { EditorActions } from "../../workspace/view/editorActions";
import { selectedItem } from "../../workspace/view/itemPoints";
import { showSelectionBox } from "../../workspace/view/selection/showSelectionBox";
import { doorRoomWarning } from "../sidePanelRoom";
import { addElement } from "./addElement";
import { onCopyShortcut } from "./copyElement";
import { createPalettes } from "./createPalettes";
import { removeItemFromProject } from "./deleteElement";
import {
  closeElementEditOverlay,
  installFx,
  openElementEditOverlay,
  saveElementChanges,
} from "./elementEditOverlay";
import { commitSizeField, installElementForm, renderElementEditor } from "./elementForm";
import { importElementFile } from "./importElementFile";
import { editorOperations } from "./operations";
import { fxItem } from "./parts/editedItem";
import { showHiddenItems } from "./showHiddenItems";

/**
 * Fills the two palettes and makes elements editable; once, before the workspace is first shown.
 * `dropLayout` discards the cutting layout; a changed edge tape calls it.
 */
export function startEditor(dropLayout: () => void): {
  operations: Operations;
  actions: EditorActions;
} {
  const palettes = createPalettes(addElement);
  palettes.render();
  // Saving and deleting are passed in as functions. Deleting takes the item out of the project
  // first and then closes its overlay.
  installElementForm(saveElementChanges, (itemId) => {
    removeItemFromProject(itemId);
    closeElementEditOverlay();
  });
  // A changed edge tape makes an earlier cutting layout out of date, which is why `dropLayout` is
  // handed on to Fx.
  const { renderPartEditor } = installFx(dropLayout);
  // Runs are laid out during a rebuild, and new sizes change the selection box.
  onAfterRebuild(() => {
    renderElementEditor();
    showSelectionBox(selectedItem());
  });
  onAfterRebuild(showHiddenItems);
  onAfterRebuild(
    createWarningStep(
      (item) => doorRoomWarning(item, workspace.currentProject),
      showHintAfterAction,
    ),
  );
  // Created once, outside the step, so that every rebuild asks the same function instead of a new
  // one.
  const uncoveredWarning = createUncoveredWarning();
  onAfterRebuild(
    createWarningStep(
      (item) => uncoveredWarning(item, workspace.currentProject),
      showHintAfterAction,
    ),
  );
  // An undo leaves the element's form open; the editing of parts ends with its element.
  onProjectReplaced((reason) => {
    // True when Fx was open for an item that the replaced project no longer has, for example after
    // undoing its addition. With no item open for Fx, the id is null and an undo closes nothing.
    const isLost = workspace.fxItemId !== null && !fxItem();
    if (reason === "other project" || isLost) closeElementEditOverlay();
  });
  document.addEventListener("keydown", onCopyShortcut);
  return {
    operations: {
      ...editorOperations,
      // Only opens the file chooser of that input; reading the chosen file is left to the
      // operation below.
      importHardware: () => control("piecewrightFile").click(),
      // The palettes are drawn again only after the import has succeeded. `render` is passed on
      // without its object, so it must not depend on `this`.
      piecewrightFile: (input) =>
        importElementFile(input as HTMLInputElement).then(palettes.render),
    },
    actions: {
      addElement,
      openElementEditOverlay,
      closeElementEditOverlay,
      commitSizeField,
      renderElementEditor,
      renderPartEditor,
    },
  };
}

/*
 * Deletes an element, with a confirmation dialog in front. The dialog settles on one item when it
 * opens and keeps it, so later pointer moves don't change what gets deleted. The removal itself
 * doesn't ask: it takes the item out of the project, clears the selection, hover and snap state
 * along with the markers in the scene, and then commits the edit.
 */
import { button, el } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import { openSmallDialog } from "../../shell/view/smallDialog";
import { workspace } from "../../shell/view/workspaceState";
import { itemById } from "../../workspace/view/itemPoints";
import { commitEdit } from "../../workspace/view/refreshWorkspace";
import { emptyGroup } from "../../workspace/view/sceneMarks";
import { closeElementEditOverlay } from "./elementEditOverlay";

/** Removes an item from the project, and all references to it. */
export function removeItemFromProject(itemId: string): void {
  const { currentProject: project } = workspace;
  // The single-parts view works on this item, so it is closed while the item still exists.
  if (workspace.fxItemId === itemId) closeElementEditOverlay();
  project.items = project.items.filter(({ id }) => id !== itemId);
  project.selected = null;
  workspace.lastClickedItemId = null;
  workspace.hoverItemId = null;
  workspace.snapCandidateId = null;
  emptyGroup(workspace.anchorMarkerGroup);
  emptyGroup(workspace.snapPreviewGroup);
  commitEdit();
}

/**
 * Asks before deleting the selected element; without one, the element clicked last or under the
 * pointer.
 */
export function confirmDeleteItem(): void {
  const { currentProject, lastClickedItemId, hoverItemId } = workspace;
  // An id whose item is gone counts as unset, and the next candidate is tried.
  const item =
    itemById(currentProject.selected) ?? itemById(lastClickedItemId) ?? itemById(hoverItemId);
  if (!item) throw new Error("Prvo označi element koji želiš obrisati.");
  // Pressing the shortcut again must not stack a second dialog on the first.
  if (document.querySelector(".delete-item-overlay")) return;

  // The focus starts on the harmless button, so a hasty Enter deletes nothing.
  const cancel = button("Odustani", { autofocus: true });
  const remove = button("Obriši element", { className: "danger" });
  const { dialog, close } = openSmallDialog(
    {
      className: "delete-item-overlay",
      attributes: { role: "alertdialog", "aria-labelledby": "deleteItemTitle" },
    },
    [
      el("h2", { id: "deleteItemTitle" }, "Brisanje elementa"),
      el("p", {}, "Želite li obrisati odabrani element iz projekta?"),
      el("p", { className: "delete-item-name" }, item.name || item.type || "Element"),
      el("footer", {}, cancel, remove),
    ],
  );
  // A click on the backdrop has the dialog itself as its target; one on a text or button has that
  // child.
  dialog.addEventListener("click", ({ target }) => target === dialog && close());
  cancel.addEventListener("click", () => close());
  remove.addEventListener("click", () => {
    close();
    // An undo may have removed it meanwhile.
    if (!itemById(item.id)) return;
    // The removal goes by id, so it also works if the project now holds another record of the same
    // element. The captured record still supplies the name for the message.
    removeItemFromProject(item.id);
    showHint(`Element „${item.name || "bez naziva"}” je obrisan.`);
  });
}

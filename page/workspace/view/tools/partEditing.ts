/*
 * Turns a left press into a choice of part while `workspace.fxItemId` names the element being
 * edited. The press closes the edit overlay, selects another item, gives a hint, or stores a new
 * `fxPartKey` and draws the part editor again. With no such element, or for another button, it
 * returns false and leaves the press to the next tool.
 */
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { editorActions } from "../editorActions";
import { itemById } from "../itemPoints";
import type { SceneTool } from "../sceneTool";
import { selectItem } from "../selection/selection";

/** While an element's parts are edited one by one, a click chooses the part. */
export const partEditing: SceneTool = {
  press({ isLeft, hits }) {
    const { fxItemId } = workspace;
    if (fxItemId === null || !isLeft) return false;
    const isOwnPart = ({ userData }: (typeof hits)[number]["object"]) =>
      userData.itemId === fxItemId && userData.partKey !== undefined;
    // The edited element's own part wins even behind another object; without one the first hit
    // decides.
    const hit = hits.find(({ object }) => isOwnPart(object)) ?? hits[0];
    const item = itemById(hit?.object.userData.itemId);
    if (!item) {
      editorActions.closeElementEditOverlay();
      showHint("Grupa je ponovno sastavljena sa spremljenim promjenama.");
    } else if (item.id !== fxItemId) {
      editorActions.closeElementEditOverlay();
      selectItem(item.id);
      showHint("Prethodna grupa je sastavljena; označena je nova grupa.");
    } else if (!isOwnPart(hit.object)) {
      showHint("Klikni pločasti dio elementa koji trenutno uređuješ.");
    } else {
      workspace.fxPartKey = hit.object.userData.partKey;
      editorActions.renderPartEditor();
      showHint("Dio je označen. Mjere i pomak promijeni u desnom izborniku.");
    }
    return true;
  },
};

import type { Object3D } from "three";
import { familyOf } from "../../../elements/families";
import {
  canHidePart,
  hidePart,
  partHiddenMessage,
  partStaysMessage,
} from "../../../elements/parts/partOverrideRecords";
import { listEditableParts } from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { switchTool } from "../activeTool";
import { itemById } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import type { SceneTool } from "../sceneTool";
import { eraseMeasurement } from "./measuringTape";

export function toggleEraseTool(): void {
  const on = !workspace.eraserOn;
  switchTool(on ? "erase" : null);
  showHint(
    on
      ? "Gumica: klikni oznaku metra ili dio elementa koji želiš ukloniti."
      : "Gumica je isključena.",
  );
}

/** "Odaberi dio": removes a measuring mark or a single part of an element. */
export const eraser: SceneTool = {
  press(pointer) {
    if (!workspace.eraserOn || !pointer.isLeft) return false;
    if (eraseMeasurement(pointer.event)) return true;
    const hit =
      pointer.hits.find(({ object }) => object.userData.partKey !== undefined) ?? pointer.hits[0];
    if (!hit) return false;
    erasePart(hit.object);
    return true;
  },
};

function erasePart(mesh: Object3D) {
  const item = itemById(mesh.userData.itemId);
  if (!item) return;
  const parts = listEditableParts(item);
  const part = parts.find((editable) => editable === mesh);
  if (!part || !canHidePart(item, parts.length)) return showHint(partStaysMessage);
  const family = familyOf(item);
  if (family?.hidePart) family.hidePart(item, part.userData.partKey);
  else hidePart(item, part.userData);
  workspace.lastClickedItemId = item.id;
  commitEdit();
  showHint(partHiddenMessage);
}

import type { Object3D } from "three";
import { familyOf } from "../../../elements/families";
import { resolvePartDisplayName } from "../../../elements/parts/partNames";
import {
  canHidePart,
  hidePart,
  partHiddenMessage,
  partStaysMessage,
} from "../../../elements/parts/partOverrideRecords";
import { meshesOf } from "../../../elements/view/attachModels";
import { listEditableParts } from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { switchTool } from "../activeTool";
import { itemById } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import type { SceneTool } from "../sceneTool";
import { isDrag } from "../screen";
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

/** Milliseconds within which a second press belongs to a double click. */
const doubleClickTime = 500;
let lastPress: MouseEvent | null = null;

/** "Odaberi dio": removes a measuring mark or a single part of an element. */
export const eraser: SceneTool = {
  press(pointer) {
    if (!workspace.eraserOn || !pointer.isLeft) return false;
    const { event } = pointer;
    const previous = lastPress;
    lastPress = event;
    // It would remove what the first press has just uncovered.
    const isRepeated = previous && event.timeStamp - previous.timeStamp < doubleClickTime;
    if (isRepeated && !isDrag(previous, event)) return true;
    if (eraseMeasurement(event)) return true;
    // Other tools reach through drawer metal; here it would let the board behind it disappear.
    const bodies = pointer.cast(meshesOf(workspace.itemRootGroup));
    const hit = bodies.find(({ object }) => isBody(object)) ?? pointer.hits[0];
    if (!hit) return false;
    erasePart(hit.object);
    return true;
  },

  doubleClick: () => workspace.eraserOn,
};

/** False for the invisible plane in a cabinet, and for handles: a click on one means its front. */
function isBody(mesh: Object3D): boolean {
  if (mesh.userData.interactionSurface) return false;
  for (let part: Object3D | null = mesh; part; part = part.parent) {
    if (part.userData.vtVisualHardware) return false;
  }
  return true;
}

function erasePart(mesh: Object3D) {
  const item = itemById(mesh.userData.itemId);
  const parts = item ? listEditableParts(item) : [];
  const part = parts.find((editable) => editable === mesh);
  if (!item || !part || !canHidePart(item, parts.length)) return showHint(partStaysMessage);
  const family = familyOf(item);
  if (family?.hidePart) family.hidePart(item, part.userData.partKey);
  else hidePart(item, part.userData);
  workspace.lastClickedItemId = item.id;
  commitEdit();
  showHint(partHiddenMessage(resolvePartDisplayName(part.userData)));
}

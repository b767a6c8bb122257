import type { PartTag } from "../../../elements/parts/partTags";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { switchTool } from "../activeTool";
import { itemById, partOverrideOf } from "../itemPoints";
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
    erasePart(hit.object.userData as Partial<PartTag> & { itemId: string });
    return true;
  },
};

function erasePart({ itemId, partKey, partLegacyKey }: Partial<PartTag> & { itemId: string }) {
  const item = itemById(itemId);
  if (!item) return;
  if (!partKey || item.type === "wall" || visibleParts(itemId).size < 2) {
    // An element without any part could never be clicked again.
    return showHint("Gumica radi samo na pojedinačnim dijelovima elementa.");
  }
  const edit = { ...partOverrideOf(item, partKey, partLegacyKey), hidden: true };
  item.partOverrides = { ...item.partOverrides, [partKey]: edit };
  workspace.lastClickedItemId = itemId;
  commitEdit();
  showHint("Dio je uklonjen. Naredbom Poništi možeš ga vratiti.");
}

function visibleParts(itemId: string): Set<string> {
  const keys = new Set<string>();
  elementModelOf(itemId)?.traverseVisible(({ userData }) => {
    if (userData.partKey) keys.add(userData.partKey);
  });
  return keys;
}

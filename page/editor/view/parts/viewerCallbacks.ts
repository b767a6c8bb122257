/*
 * Answers what the element viewer asks about the item open for Fx, and carries out what is picked
 * in it. The item and part are looked up in `workspace` on each call, so the same callbacks serve
 * whichever item is open. Picks go through `edgeTapeContext` to a layout and end in
 * `commitProject`.
 */
import { elementContext } from "../../../elements/view/elementContext";
import {
  elementModelOf,
  listEditableParts,
  rebuildScene,
} from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { commitProject } from "../../../shell/view/projectStore";
import { workspace } from "../../../shell/view/workspaceState";
import type { ViewerCallbacks } from "../../../workspace/view/elementViewer/viewerRecords";
import {
  addFxHole,
  cycleEdgeTape,
  edgeLayoutOf,
  type StoredEdgeLayout,
} from "../../parts/edgeLayoutOf";
import { fxItem } from "./editedItem";

/** Connects the element viewer to the item that Fx is open for. */
export function viewerCallbacks(
  onPick: (partKey: string) => void,
  onTapeChanged: () => void,
): ViewerCallbacks {
  return {
    getSource: () => elementModelOf(workspace.fxItemId ?? ""),
    getPartKeys: () => fxParts().map(({ userData }) => userData.partKey),
    getSelectedKey: () => workspace.fxPartKey,
    onPick,
    getEdgeLayout: edgeTapeContext,
    // `onTapeChanged` runs before the commit, so whatever it changes in the project is in place by
    // then. A falsy result from the cycle is shown as „Bez kanta”.
    onEdgePick(partKey, slot) {
      const layout = edgeTapeContext(partKey);
      if (!layout) return;
      const tape = cycleEdgeTape(layout, slot);
      onTapeChanged();
      commitProject();
      showHint(tape || "Bez kanta");
    },
    onHolePick(partKey, cut) {
      const layout = edgeTapeContext(partKey);
      // A part without a layout, or whose layout has no `holes`, ignores the pick and commits
      // nothing.
      if (!layout?.holes) return;
      addFxHole(layout, cut);
      commitProject();
    },
    onPanelChanged: rebuildScene,
  };
}

function fxParts() {
  const item = fxItem();
  return item ? listEditableParts(item) : [];
}

/** Only rectangular parts have the four edges that a layout describes. */
function edgeTapeContext(partKey: string): StoredEdgeLayout | null {
  const item = fxItem();
  const part = fxParts().find(({ userData }) => userData.partKey === partKey);
  if (!item || !part) return null;
  const { type, userData } = part.geometry;
  // The flag admits panels whose geometry is of another type than a plain box.
  const isRectangular = type === "BoxGeometry" || userData.fxRectangularPanel;
  return isRectangular ? edgeLayoutOf(item, part.userData, elementContext()) : null;
}

/*
 * Opens and shuts the doors and drawers of elements by moving or turning the groups listed in
 * their models' `userData`. The ids in `workspace.openItemIds` hold which elements are open, apart
 * from the models, so the state can be applied again to rebuilt ones. Toggling moves the model
 * first, then updates the ids, and last the button, which reads them.
 */
import type { Object3D } from "three";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { elementById } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import { selectedItem } from "./itemPoints";

/** Opens or shuts an element's doors and drawers; false when it has none. */
function setElementOpenState(model: Object3D | null | undefined, open: boolean): boolean {
  let found = false;
  model?.traverse(({ userData }) => {
    const {
      slidingGroups = [],
      drawerGroups = [],
      doorPivots = [],
    } = userData as {
      slidingGroups?: Object3D[];
      drawerGroups?: Object3D[];
      doorPivots?: Object3D[];
    };
    for (const door of slidingGroups) {
      door.position.x = open ? door.userData.openX : door.userData.closedX;
    }
    // The first drawer comes out by 220, the third by 360; shut, they all stand at 0.
    drawerGroups.forEach((drawer, index) => {
      // Each a little further than the one above, so that one sees into all of them.
      drawer.position.z = open ? -(220 + 70 * index) : 0;
    });
    for (const door of doorPivots) {
      const { openAxis = "y", openAngle, closedAngle = 0 } = door.userData;
      door.rotation[openAxis as "x" | "y" | "z"] = open ? openAngle : closedAngle;
    }
    found ||= slidingGroups.length + drawerGroups.length + doorPivots.length > 0;
  });
  return found;
}

/** After every rebuild: reopens the doors and drawers that were open. */
export function showOpenElements(): void {
  // An id without a model changes nothing and keeps its place in the set.
  for (const id of workspace.openItemIds) setElementOpenState(elementModelOf(id), true);
  updateOpenDrawersButton();
}

export function toggleSelectedElementOpen(): void {
  const { openItemIds } = workspace;
  const item = selectedItem();
  const model = item && elementModelOf(item.id);
  if (!model) {
    showHint("Najprije odaberi element koji želiš otvoriti.");
    return;
  }
  const open = !openItemIds.has(item.id);
  // The ids are touched only after this succeeds, so toggling never records an element without
  // doors or drawers as open.
  if (!setElementOpenState(model, open)) {
    showHint("Odabrani element nema vrata ni ladice za otvaranje.");
    return;
  }
  if (open) openItemIds.add(item.id);
  else openItemIds.delete(item.id);
  updateOpenDrawersButton();
  showHint(`Element „${item.name || "bez naziva"}” je ${open ? "otvoren" : "zatvoren"}.`);
}

export function updateOpenDrawersButton(): void {
  const button = elementById("openDrawers");
  if (!button) return;
  const isOpen = workspace.openItemIds.has(workspace.currentProject.selected ?? "");
  const text = isOpen ? "Zatvori element" : "Otvori element";
  button.title = text;
  button.setAttribute("aria-label", text);
  button.setAttribute("aria-pressed", `${isOpen}`);
}

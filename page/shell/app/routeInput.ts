import { control } from "../view/dom";
import { updateCameraControls } from "../view/updateCameraControls";
import { workspace } from "../view/workspaceState";

/** Directs keyboard and pointer input to the forms or the room. */
export function routeInput(): void {
  const { renderer } = workspace;
  document.addEventListener("focusin", () => updateCameraControls());
  // The next focused element is known only after the event.
  document.addEventListener("focusout", () => setTimeout(() => updateCameraControls()));
  // The right button belongs to the room's own handling.
  renderer.domElement.addEventListener("contextmenu", (event) => event.preventDefault());

  const flipPanel = control("flipPanel");
  document.addEventListener("pointerdown", ({ target }) => {
    if (!(target as Element).closest("#flipPanel, #flipTool")) flipPanel.hidden = true;
  });
}

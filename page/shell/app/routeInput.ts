import { control, isEditableTarget } from "../view/dom";
import { workspace } from "../view/workspaceState";

/** Who gets keyboard and pointer: the forms or the room. */
export function routeInput(): void {
  const { controls, renderer } = workspace;
  document.addEventListener("focusin", ({ target }) => {
    if (isEditableTarget(target)) controls.enabled = false;
  });
  document.addEventListener("focusout", () => {
    // Only then is it known what has the focus next.
    setTimeout(() => {
      if (isEditableTarget(document.activeElement) || workspace.moveTool?.active) return;
      controls.enabled = true;
    });
  });
  // The right button belongs to the room's own handling.
  renderer.domElement.addEventListener("contextmenu", (event) => event.preventDefault());

  const flipPanel = control("flipPanel");
  document.addEventListener("pointerdown", ({ target }) => {
    if (!(target as Element).closest("#flipPanel, #flipTool")) flipPanel.hidden = true;
  });
}

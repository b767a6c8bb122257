import { isEditableTarget } from "./dom";
import { workspace } from "./workspaceState";

/**
 * Enables the orbit controls unless something else needs the pointer or the keys: a drag, a drawing
 * tool, the element viewer or a focused field. With `ignoreFocus` a focused field doesn't count.
 */
export function updateCameraControls({ ignoreFocus = false } = {}): void {
  const { controls, moveTool, isAnchorDragging, activeDrawingTool, elementViewer } = workspace;
  controls.enabled = !(
    moveTool?.active ||
    isAnchorDragging ||
    activeDrawingTool ||
    elementViewer?.active ||
    (!ignoreFocus && isEditableTarget(document.activeElement))
  );
}

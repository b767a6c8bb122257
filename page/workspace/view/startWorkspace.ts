/*
 * Connects the tools, pointer input, shortcuts and redraw steps of the 3D view to the events of
 * the workspace, then returns its operations. Callbacks before a rebuild end unfinished drags and
 * drop tool state that belongs to a replaced project; those after it bring marks and view aids up
 * to date. The steps share the workspace object, and shownProject remembers for which project the
 * tool state was last reset.
 */
import { onAfterRebuild, onBeforeRebuild } from "../../elements/view/rebuildScene";
import { showNewLayoutWarnings } from "../../elements/view/showNewLayoutWarnings";
import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { updateCameraControls } from "../../shell/view/updateCameraControls";
import { workspace } from "../../shell/view/workspaceState";
import { switchTool } from "./activeTool";
import { loadAxesChoice, renderAxes } from "./axes";
import { fitCameraReach, saveCameraView } from "./cameraViews";
import { renderSketchShapes } from "./drawing/renderSketchShapes";
import { connectEditor, type EditorActions } from "./editorActions";
import { dropGuideDraft } from "./guides/guideDraft";
import { renderGuides } from "./guides/guideLines";
import { installSceneInput } from "./input/installSceneInput";
import { installShortcuts } from "./input/installShortcuts";
import { activeOperation, showOperationReadout } from "./input/operationReadout";
import { showOpenElements } from "./openState";
import { workspaceOperations } from "./operations";
import { repaintOutlines } from "./selection/outlineColors";
import { showSelectedAnchors } from "./selection/selection";
import { sceneTools } from "./tools";
import { cancelAnchorDrag } from "./tools/anchorDrag";
import { itemMover } from "./tools/itemMover";
import { cancelMeasurementBeforeRebuild, clearMeasurements } from "./tools/measuringTape";
import { dropTurn } from "./tools/rotateTool";
import { applyWireframeMode } from "./viewAids";

/** Makes the 3D view usable; once, after the scene was created and before its first rebuild. */
export function startWorkspace(editor: EditorActions): Operations {
  connectEditor(editor);
  loadAxesChoice();
  workspace.moveTool = itemMover;
  installSceneInput(sceneTools);
  installShortcuts();

  onBeforeRebuild(itemMover.cancel);
  // A drag holds the item's model and its start position, so it must not outlive the rebuild. A
  // drag that commits clears itself before the edit is committed, and this call then does nothing.
  onBeforeRebuild(cancelAnchorDrag);
  onBeforeRebuild(dropTurn);
  onBeforeRebuild(cancelMeasurementBeforeRebuild);
  onBeforeRebuild(resetToolState);

  onAfterRebuild(showOpenElements);
  onAfterRebuild(fitCameraReach);
  onAfterRebuild(renderAxes);
  onAfterRebuild(renderGuides);
  onAfterRebuild(renderSketchShapes);
  // The flag is read at each rebuild, so switching wireframe mode later still takes effect.
  onAfterRebuild(() => workspace.wireframeOn && applyWireframeMode());
  onAfterRebuild(repaintOutlines);
  onAfterRebuild(showSelectedAnchors);
  onAfterRebuild(showNewLayoutWarnings);

  onProjectReplaced(() => updateCameraControls());
  workspace.controls.addEventListener("end", saveCameraView);
  window.addEventListener("pagehide", saveCameraView);
  return workspaceOperations;
}

let shownProject: object | null = null;

/**
 * An undo replaces the project too, so measurements and move origins of the previous one are dropped.
 */
function resetToolState(): void {
  // Compared by identity: a rebuild of the same project object keeps measurements and the move
  // origin. The initial null differs from any project object, so the first rebuild runs the reset
  // too.
  if (shownProject === workspace.currentProject) return;
  shownProject = workspace.currentProject;
  if (workspace.activeDrawingTool) switchTool(null);
  dropGuideDraft();
  clearMeasurements();
  workspace.moveOrigin = null;
  showOperationReadout(activeOperation.type, 0, activeOperation.axis);
}

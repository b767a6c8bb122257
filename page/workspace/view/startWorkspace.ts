import { onAfterRebuild, onBeforeRebuild } from "../../elements/view/rebuildScene";
import { workspace } from "../../shell/view/workspaceState";
import { renderAxes } from "./axes";
import { fitCameraReach } from "./cameraViews";
import { installSceneInput } from "./input/installSceneInput";
import { installShortcuts } from "./input/installShortcuts";
import { activeOperation, showOperationReadout } from "./input/operationReadout";
import { showOpenElements } from "./openState";
import { repaintOutlines } from "./selection/outlineColors";
import { showSelectedAnchors } from "./selection/selection";
import { sceneTools } from "./tools";
import { itemMover } from "./tools/itemMover";
import { breakOffMeasurement, clearMeasurements } from "./tools/measuringTape";
import { dropTurn } from "./tools/rotateTool";
import { applyWireframeMode } from "./viewAids";

/** Makes the 3D view usable; once, after the scene was created and before its first rebuild. */
export function startWorkspace(): void {
  workspace.moveTool = itemMover;
  installSceneInput(sceneTools);
  installShortcuts();

  onBeforeRebuild(itemMover.cancel);
  onBeforeRebuild(dropTurn);
  onBeforeRebuild(breakOffMeasurement);
  onBeforeRebuild(forgetOtherProject);

  onAfterRebuild(showOpenElements);
  onAfterRebuild(fitCameraReach);
  onAfterRebuild(renderAxes);
  onAfterRebuild(() => workspace.wireframeOn && applyWireframeMode());
  onAfterRebuild(repaintOutlines);
  onAfterRebuild(showSelectedAnchors);
}

let shownProject: object | null = null;

/** An undo, too, makes another project: what was measured or moved in the last one is no ground for it. */
function forgetOtherProject(): void {
  if (shownProject === workspace.currentProject) return;
  shownProject = workspace.currentProject;
  clearMeasurements();
  workspace.moveOrigin = null;
  showOperationReadout(activeOperation.type, 0, activeOperation.axis);
}

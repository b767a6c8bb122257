import { onAfterRebuild, onBeforeRebuild } from "../../elements/view/rebuildScene";
import { workspace } from "../../shell/view/workspaceState";
import { renderAxes } from "./axes";
import { fitCameraReach } from "./cameraViews";
import { showOpenElements } from "./openState";
import { repaintOutlines } from "./outlineColors";
import { installSceneInput } from "./sceneInput";
import { showSelectedAnchors } from "./selection";
import { installShortcuts } from "./shortcuts";
import { sceneTools } from "./tools";
import { itemMover } from "./tools/itemMover";
import { resetMeasuring } from "./tools/measuringTape";
import { dropTurn } from "./tools/rotateTool";
import { applyWireframeMode } from "./viewAids";

/** Makes the 3D view usable; once, after the scene was created and before its first rebuild. */
export function startWorkspace(): void {
  workspace.moveTool = itemMover;
  installSceneInput(sceneTools);
  installShortcuts();

  onBeforeRebuild(itemMover.cancel);
  onBeforeRebuild(dropTurn);
  onBeforeRebuild(resetMeasuring);

  onAfterRebuild(fitCameraReach);
  onAfterRebuild(renderAxes);
  onAfterRebuild(showOpenElements);
  onAfterRebuild(() => workspace.wireframeOn && applyWireframeMode());
  onAfterRebuild(repaintOutlines);
  onAfterRebuild(showSelectedAnchors);
}

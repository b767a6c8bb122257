import type { PerspectiveCamera } from "three";
import type { OrbitControls } from "three/addons/controls/OrbitControls.js";
import { stopDamping } from "./createViewerStage";

/** Returns the function that puts the room's camera back to where it is now. */
export function saveMainView(camera: PerspectiveCamera, controls: OrbitControls): () => void {
  const saved = { position: camera.position.clone(), target: controls.target.clone() };
  return () => {
    stopDamping(controls);
    camera.position.copy(saved.position);
    controls.target.copy(saved.target);
    controls.update();
  };
}

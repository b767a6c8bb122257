import { type Camera, MOUSE } from "three";
import { OrbitControls } from "three/addons/controls/OrbitControls.js";

/** The camera handling of every 3D view in the program. */
export function createOrbitControls(
  camera: Camera,
  canvas: HTMLCanvasElement,
  maxDistance: number,
): OrbitControls {
  const controls = new OrbitControls(camera, canvas);
  controls.enableDamping = true;
  controls.dampingFactor = 0.085;
  controls.rotateSpeed = 0.75;
  controls.panSpeed = 0.9;
  controls.screenSpacePanning = true;
  controls.zoomToCursor = true;
  controls.zoomSpeed = 0.65;
  controls.minDistance = 4;
  controls.maxDistance = maxDistance;
  controls.minPolarAngle = 0.02;
  controls.maxPolarAngle = Math.PI - 0.02;
  // Left selects and draws, right opens the editor; the pressed wheel turns the view.
  controls.mouseButtons = { LEFT: null, MIDDLE: MOUSE.ROTATE, RIGHT: null };
  return controls;
}

import {
  type BufferGeometry,
  DefaultLoadingManager,
  Mesh,
  type MeshBasicMaterial,
  type Object3D,
  Vector3,
} from "three";
import { clamp } from "../../arithmetic";
import { isEditableTarget } from "../dom";
import { pictureDrawn } from "../watchStart";
import { workspace } from "../workspaceState";
import { createContactShadow } from "./createContactShadow";
import { modelRevision } from "./modelRevision";
import { projectBounds } from "./projectBounds";
import { keyLight } from "./workspaceScene";

/** How long the view goes on drawing after something that may have changed it. */
const awakeMs = 500;
/** Drawn in any case, also where one frame takes longer than that. */
const leastFrames = 2;
const framesBetweenChecks = 30;

let awakeUntil = 0;
let framesOwed = 0;
let frame = 0;
let fingerprint = 0;

/** Keeps the view drawing for the next moments, shadows too. Called for input that can change the room. */
export function wakeView(): void {
  workspace.renderer.shadowMap.needsUpdate = true;
  keepDrawing();
}

/** Enough where only the camera moves: shadows don't follow it. */
function keepDrawing(): void {
  awakeUntil = performance.now() + awakeMs;
  framesOwed = leastFrames;
}

/**
 * Controls, overlays and tools take their turn in every frame. The room itself is drawn only while
 * something can have changed: an idle program leaves the processor to others.
 */
export function startRenderLoop(onAfterRebuild: (step: () => void) => void): void {
  const contactShadow = createContactShadow();
  workspace.scene.add(contactShadow.mesh);
  onAfterRebuild(() => {
    redrawContactShadow = contactShadow.redraw;
  });
  onAfterRebuild(wakeView);

  workspace.renderer.shadowMap.autoUpdate = false;
  workspace.renderer.domElement.addEventListener("pointermove", ({ buttons }) => {
    if (buttons & 1) wakeView();
    else keepDrawing();
  });
  // Drawing would delay a drag from the palette, and the browser discards a drop that is accepted late.
  const wakeUnlessDraggable = ({ target }: Event) => {
    if (!(target instanceof Element && target.closest("[draggable=true]"))) wakeView();
  };
  window.addEventListener("pointerdown", wakeUnlessDraggable, { capture: true, passive: true });
  for (const name of ["pointerup", "change", "drop"]) {
    window.addEventListener(name, wakeView, { capture: true, passive: true });
  }
  window.addEventListener("keydown", wakeUnlessTyping, { capture: true, passive: true });
  workspace.controls.addEventListener("change", keepDrawing);
  // Resizing clears the canvas.
  new ResizeObserver(keepDrawing).observe(workspace.renderer.domElement);
  DefaultLoadingManager.onProgress = wakeView;
  DefaultLoadingManager.onLoad = wakeView;
  // The first rebuild wakes the view: a picture of the empty room would only delay the real one.
  requestAnimationFrame(renderFrame);
}

/** A letter typed into a field changes the room at most through a rebuild, which wakes the view itself. */
function wakeUnlessTyping({ key, target, ctrlKey, metaKey }: KeyboardEvent): void {
  const isCommand = ctrlKey || metaKey || key === "Enter" || key === "Escape";
  if (isCommand || !isEditableTarget(target)) wakeView();
}

function renderFrame(): void {
  requestAnimationFrame(renderFrame);
  // The home screen takes the room's place in the window.
  if (document.hidden || workspace.renderer.domElement.clientHeight === 0) return;
  frame += 1;
  if (frame === framesBetweenChecks) {
    frame = 0;
    fitShadowCamera();
    // Detects changes that come without an event, such as a model that was loaded.
    const now = sceneFingerprint();
    if (now !== fingerprint) wakeView();
    fingerprint = now;
  }
  const viewer = workspace.elementViewer;
  if (!viewer?.active) workspace.controls.update();
  updateScreenOverlays();
  if (viewer?.active) viewer.draw();
  else if (framesOwed > 0 || performance.now() < awakeUntil) {
    framesOwed -= 1;
    renderScene();
    pictureDrawn();
  }
}

/** Waits for the next picture, however many rebuilds come before it. */
let redrawContactShadow: (() => void) | null = null;

export function renderScene(): void {
  redrawContactShadow?.();
  redrawContactShadow = null;
  workspace.renderer.render(workspace.scene, workspace.camera);
}

/** Differs when an object came, went, moved, or took another material or picture. */
function sceneFingerprint(): number {
  let sum = 0;
  for (const model of workspace.itemRootGroup.children) sum += modelRevision(model);
  workspace.scene.traverseVisible((object) => {
    const place = object.matrixWorld.elements;
    sum += object.id * (1 + place[0] + place[12] + 3 * place[13] + 7 * place[14]);
    const { material } = object as Mesh<BufferGeometry, MeshBasicMaterial | MeshBasicMaterial[]>;
    // Not the material's `version`: drawing glass raises it, and the view would never come to rest.
    if (material && !Array.isArray(material)) sum += material.id + 13 * (material.map?.id ?? 0);
  });
  return sum;
}

const keyLightDirection = new Vector3(1800, 3200, 2400).normalize();
const centre = new Vector3();
const size = new Vector3();

/** Half the side of the square that the shadow map covers, for a scene with this diagonal. */
export function shadowHalfSize(diagonal: number): number {
  return clamp(1.45 * diagonal + 500, 1400, 9500) / 2;
}

/** Spends the shadow map on what is there: near shadows get sharp in small scenes. */
function fitShadowCamera(): void {
  const bounds = projectBounds();
  if (bounds.isEmpty()) return;
  bounds.getCenter(centre);
  const half = shadowHalfSize(bounds.getSize(size).length());
  keyLight.target.position.copy(centre);
  keyLight.position.copy(centre).addScaledVector(keyLightDirection, 5200);
  keyLight.target.updateMatrixWorld();
  const { camera } = keyLight.shadow;
  Object.assign(camera, { left: -half, right: half, top: half, bottom: -half });
  Object.assign(camera, { near: 100, far: 11_000 });
  camera.updateProjectionMatrix();
}

function updateScreenOverlays(): void {
  if (!workspace.measuringOn) workspace.measureOverlay?.cancel();
  workspace.measureOverlay?.draw();
  workspace.moveTool?.draw();
  for (const group of [
    workspace.anchorMarkerGroup,
    workspace.snapPreviewGroup,
    workspace.rotateGizmoGroup,
    workspace.measurePointGroup,
  ]) {
    group.traverse(keepScreenSize);
  }
}

const place = new Vector3();

/** Handles and points stay equally large on the screen, from near and far. */
function keepScreenSize(object: Object3D): void {
  if (!(object instanceof Mesh) || object.geometry.type !== "SphereGeometry") return;
  const { camera, renderer } = workspace;
  const distance = camera.position.distanceTo(object.getWorldPosition(place));
  const diameter = object.userData.anchorHitArea ? 28 : object.userData.measurePoint ? 9 : 11;
  const scale = sphereScale({
    distance,
    diameter,
    radius: object.geometry.parameters.radius || 1,
    fieldOfView: camera.fov,
    viewHeight: renderer.domElement.clientHeight,
  });
  object.scale.setScalar(scale);
}

export function sphereScale(sphere: {
  distance: number;
  /** Wanted, in pixels. */
  diameter: number;
  radius: number;
  fieldOfView: number;
  viewHeight: number;
}): number {
  const halfAngleRad = (sphere.fieldOfView * Math.PI) / 360;
  const pixel =
    (2 * Math.max(1, sphere.distance) * Math.tan(halfAngleRad)) / Math.max(1, sphere.viewHeight);
  return clamp((pixel * sphere.diameter) / (2 * sphere.radius), 0.18, 4);
}

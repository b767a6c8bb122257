import { MathUtils, Vector3 } from "three";
import { projectBounds } from "../../shell/view/scene/projectBounds";
import { isWorkspaceSession } from "../../shell/view/workspaceSession";
import { workspace } from "../../shell/view/workspaceState";

/** Into the room's corner, from its open side. */
const intoRoom = new Vector3(0.88, 0.54, -0.88).normalize();

/** Moves the far plane and the zoom limit out for large rooms, so that nothing is clipped. */
export function fitCameraReach(): void {
  const { camera, controls } = workspace;
  const box = projectBounds();
  const diagonal = box.isEmpty() ? 0 : box.getSize(new Vector3()).length();
  // "Prikaži sve" steps back by up to 2.6 diagonals.
  controls.maxDistance = Math.max(18_000, 3 * diagonal);
  camera.far = Math.max(20_000, controls.maxDistance + diagonal);
  camera.updateProjectionMatrix();
}

/** The first view of a project; the last one may have been seen from behind. */
export function showWholeRoom(): void {
  showDefaultView();
  fitCameraToProject();
}

function showDefaultView(): void {
  look(new Vector3(0, 500, 0), new Vector3(2600, 1800, -2600));
}

/** "Prikaži sve": fits the whole project into the view, keeping the camera's direction. */
export function fitCameraToProject(): void {
  const { camera, controls } = workspace;
  const box = projectBounds();
  if (box.isEmpty()) {
    showDefaultView();
    return;
  }
  const centre = box.getCenter(new Vector3());
  const size = box.getSize(new Vector3());
  const direction = camera.position.clone().sub(controls.target);
  if (direction.lengthSq() < 0.0001) direction.copy(intoRoom);
  const halfHeight = Math.tan(MathUtils.degToRad(camera.fov / 2));
  const halfWidth = halfHeight * Math.max(0.1, camera.aspect);
  const forHeight = size.y / (2 * halfHeight);
  const forPlan = Math.hypot(size.x, size.z) / (2 * halfWidth);
  const distance = Math.max(650, forHeight, forPlan) * 1.55 + 0.3 * size.length();
  look(centre, direction.normalize().multiplyScalar(distance).add(centre));
}

/** "Pogled sprijeda": the standard view into the room. */
export function lookIntoRoom(): void {
  const { camera, controls, currentProject } = workspace;
  const { roomLength, roomWidth, roomHeight } = currentProject.defaults ?? {};
  const target = new Vector3(
    0.34 * (roomLength || 4000),
    0.38 * (roomHeight || 2600),
    -0.34 * (roomWidth || 3000),
  );
  const distance = Math.max(900, camera.position.distanceTo(controls.target));
  look(target, intoRoom.clone().multiplyScalar(distance).add(target));
}

function look(target: Vector3, position: Vector3): void {
  const { camera, controls } = workspace;
  controls.target.copy(target);
  camera.position.copy(position);
  camera.up.set(0, 1, 0);
  camera.lookAt(target);
  controls.update();
}

const viewKey = (projectId: string) => `ombrel-camera-view-${projectId}`;

/** Keeps the project's view for as long as the window is open. */
export function saveCameraView(): void {
  const { camera, controls, currentProject } = workspace;
  if (!currentProject.id || !isWorkspaceSession()) return;
  const view = {
    position: camera.position.toArray(),
    target: controls.target.toArray(),
    up: camera.up.toArray(),
    zoom: camera.zoom,
  };
  try {
    sessionStorage.setItem(viewKey(currentProject.id), JSON.stringify(view));
  } catch (error) {
    console.error(error); // losing the saved view does no harm
  }
}

/** Returns whether the project had a usable view. */
export function restoreCameraView(): boolean {
  const { camera, controls, currentProject } = workspace;
  if (!currentProject.id) return false;
  const view = readCameraView(sessionStorage.getItem(viewKey(currentProject.id)));
  if (!view) return false;
  controls.target.copy(view.target);
  camera.position.copy(view.position);
  camera.up.copy(view.up);
  camera.zoom = view.zoom;
  camera.updateProjectionMatrix();
  camera.lookAt(view.target);
  controls.update();
  return true;
}

export function readCameraView(text: string | null) {
  try {
    const stored = JSON.parse(text ?? "null");
    const position = readPoint(stored?.position);
    const target = readPoint(stored?.target);
    const up = readPoint(stored?.up);
    const { zoom } = stored ?? {};
    if (!position || !target || !up || !Number.isFinite(zoom) || zoom <= 0) return null;
    if (position.distanceToSquared(target) < 0.0001 || up.lengthSq() < 0.0001) return null;
    return { position, target, up, zoom: zoom as number };
  } catch {
    return null;
  }
}

function readPoint(value: unknown): Vector3 | null {
  const isPoint = Array.isArray(value) && value.length === 3 && value.every(Number.isFinite);
  return isPoint ? new Vector3(...(value as [number, number, number])) : null;
}

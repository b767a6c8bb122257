/*
 * Runs the camera functions on a bare camera and stub controls put into the shared workspace, so
 * no renderer is needed. The room added by the first test stays in the shared group; the last test
 * checks only the viewing direction, which the extra box doesn't change.
 */
import { BoxGeometry, Mesh, PerspectiveCamera, Vector3 } from "three";
import { expect, test } from "vitest";
import { workspace } from "../../shell/view/workspaceState";
import { fitCameraReach, fitCameraToProject, readCameraView, showWholeRoom } from "./cameraViews";

test("a large room is seen whole: its far corner lies before the end of the view", () => {
  const camera = new PerspectiveCamera(38, 1.2, 2, 20_000);
  camera.position.set(2600, 1800, -2600);
  const controls = { target: new Vector3(), maxDistance: 18_000, update() {} };
  Object.assign(workspace, { camera, controls });
  const room = new Mesh(new BoxGeometry(8000, 2600, 6000));
  workspace.itemRootGroup.add(room);
  // The diagonal is about 10,330, so the zoom limit becomes about 31,000. The fit then steps back
  // about 21,860, which the initial 18,000 would not allow.
  fitCameraReach();
  fitCameraToProject();
  // `project` reads the camera's inverse world matrix, which no renderer refreshes here.
  camera.updateMatrixWorld();
  expect(camera.position.distanceTo(controls.target)).toBeLessThan(controls.maxDistance);
  for (const x of [-4000, 4000]) {
    for (const z of [-3000, 3000]) {
      const corner = new Vector3(x, -1300, z).project(camera);
      // Projected coordinates between -1 and 1 are in view; z reaches 1 at the far plane.
      expect(Math.max(...corner.toArray().map(Math.abs))).toBeLessThan(1);
    }
  }
});

test("a damaged view of the last session is none", () => {
  const view = { position: [0, 0, 5], target: [0, 0, 0], up: [0, 1, 0], zoom: 1 };
  expect(readCameraView(JSON.stringify(view))?.zoom).toBe(1);
  for (const fault of [
    { zoom: 0 },
    { up: [0, 0, 0] },
    { target: [0, 0, 5] },
    { position: [0, 0] },
  ]) {
    expect(readCameraView(JSON.stringify({ ...view, ...fault }))).toBeNull();
  }
  expect(readCameraView("{")).toBeNull();
});

test("a new project is first seen from 19.5° above, wherever the last one was seen from", () => {
  const camera = new PerspectiveCamera(38, 1.2, 2, 20_000);
  camera.position.set(-900, 5000, 700);
  const controls = { target: new Vector3(), update() {} };
  Object.assign(workspace, { camera, controls });
  workspace.itemRootGroup.add(new Mesh(new BoxGeometry(4000, 2600, 3000)));
  showWholeRoom();
  const { y } = camera.position.clone().sub(controls.target).normalize();
  // The default offset (2600, 1300, -2600) is 3900 long, and asin(1300 / 3900) is 19.47°. Fitting
  // the room changes only the distance.
  expect((Math.asin(y) * 180) / Math.PI).toBeCloseTo(19.5, 1);
});

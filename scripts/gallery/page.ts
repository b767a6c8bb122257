/*
 * Draws elements or a whole project with the program's own scene code and hands the pictures out
 * as PNG data URLs through window.gallery. Setup runs once on load: it creates the scene on the
 * page's canvas, turns CNC previews on or off from the address, and wraps the default loading
 * manager to count open loads. A call then replaces the current project, rebuilds the scene, waits
 * for the models and renders. All calls share one workspace, camera and renderer, so they must run
 * one after another.
 */
import { Box3, DefaultLoadingManager, type Object3D, Vector3 } from "three";
// Loaded now, so that every wait for a model is one that the loading manager sees.
import "three/addons/loaders/GLTFLoader.js";
import "three/addons/loaders/VRMLLoader.js";
import { buildAllCncPreviews } from "../../page/cnc/view/cncPreview";
import { newItem } from "../../page/editor/newItem";
import { elementFamilies } from "../../page/elements/families";
import { drawInBatches } from "../../page/elements/view/batches/drawInBatches";
import {
  elementModelOf,
  onAfterRebuild,
  rebuildScene,
} from "../../page/elements/view/rebuildScene";
import type { ProjectItem } from "../../page/shell/project/projectRecord";
import { createWorkspaceScene } from "../../page/shell/view/scene/workspaceScene";
import { workspace } from "../../page/shell/view/workspaceState";

createWorkspaceScene(document.querySelector<HTMLCanvasElement>("#scene")!);
workspace.cncViewEnabled = new URLSearchParams(location.search).has("cnc");
onAfterRebuild(buildAllCncPreviews);
drawInBatches(workspace.itemRootGroup, workspace.scene);

const tile = 560;
/** Directions from the element to the eye; elements face -z. */
const views = {
  sprijeda: new Vector3(0, 0, -1),
  sa_strane: new Vector3(-1, 0, 0),
  odozgo: new Vector3(0, 1, -0.0001),
  kut: new Vector3(-0.55, 0.45, -0.9),
  otvoreno: new Vector3(-0.55, 0.45, -0.9),
};

/**
 * Loads begun but not yet ended, and the moment of the last end. The wrappers below keep both up
 * to date and still call the manager's own functions.
 */
let pending = 0;
let lastChange = performance.now();
const { itemStart, itemEnd } = DefaultLoadingManager;
DefaultLoadingManager.itemStart = (url) => {
  pending += 1;
  itemStart(url);
};
DefaultLoadingManager.itemEnd = (url) => {
  pending -= 1;
  lastChange = performance.now();
  itemEnd(url);
};

/**
 * Resetting lastChange makes even a scene that loads nothing wait 120 ms. A pause shorter than
 * that between one load's end and the next one's start doesn't end the wait.
 */
async function everythingLoaded(): Promise<void> {
  lastChange = performance.now();
  while (pending > 0 || performance.now() - lastChange < 120) {
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

/**
 * Moves doors, sliding fronts and drawers to either end position, using the values kept in each
 * part's userData. Missing lists count as empty, so an element without doors or drawers passes
 * through.
 */
function setOpen(model: Object3D, open: boolean): void {
  const { doorPivots = [], drawerGroups = [], slidingGroups = [] } = model.userData;
  for (const pivot of doorPivots) {
    const { openAxis, openAngle, closedAngle } = pivot.userData;
    pivot.rotation[openAxis] = open ? openAngle : closedAngle;
  }
  for (const group of slidingGroups) {
    group.position.x = open ? group.userData.openX : group.userData.closedX;
  }
  drawerGroups.forEach((drawer: Object3D, index: number) => {
    // Lower indexes come out less, so the drawers form steps: 220, 290 and 360 for the first
    // three, towards -z, where elements face.
    drawer.position.z = open ? -(220 + 70 * index) : 0;
  });
}

function shoot(box: Box3, direction: Vector3, width: number, height: number, fov: number): void {
  const { renderer, camera, scene } = workspace;
  renderer.setPixelRatio(1);
  renderer.setSize(width, height, false);
  camera.fov = fov;
  camera.aspect = width / height;
  camera.near = 10;
  camera.far = 60_000;
  const centre = box.getCenter(new Vector3());
  const radius = box.getSize(new Vector3()).length() / 2;
  // Half the box's diagonal, plus 2 percent, must fit into half the view angle. With a radius of
  // 500, 30 degrees gives about 1900 and 6 degrees about 9700, well within the far limit.
  const distance = (radius * 1.02) / Math.tan((fov * Math.PI) / 360);
  camera.position.copy(direction).normalize().multiplyScalar(distance).add(centre);
  camera.lookAt(centre);
  camera.updateProjectionMatrix();
  renderer.render(scene, camera);
}

/** One sheet with all views of one element. */
async function sheet(item: ProjectItem): Promise<string> {
  workspace.currentProject = { name: "Galerija", selected: null, items: [item] };
  rebuildScene();
  const model = elementModelOf(item.id);
  if (!model) return "";
  await everythingLoaded();
  const canvas = document.createElement("canvas");
  const names = Object.keys(views) as (keyof typeof views)[];
  canvas.width = tile * names.length;
  canvas.height = tile + 24;
  const pen = canvas.getContext("2d")!;
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.fillStyle = "#13251f";
  pen.font = "15px sans-serif";
  // Measured before setOpen runs, so the closed views share one scale; the open view gets a box of
  // its own because its parts reach further out.
  const closedBox = new Box3().setFromObject(model);
  names.forEach((name, index) => {
    setOpen(model, name === "otvoreno");
    // Depends on the order of views: the first three get a narrow angle, which almost removes
    // perspective. A new straight view belongs among them, and this limit must grow with it.
    const straight = index < 3;
    const box = name === "otvoreno" ? new Box3().setFromObject(model) : closedBox;
    shoot(box, views[name], tile, tile, straight ? 6 : 30);
    // Copied right after rendering, in the same turn, because the browser may clear a WebGL canvas
    // once it has shown it.
    pen.drawImage(workspace.renderer.domElement, index * tile, 24);
    pen.fillText(index === 0 ? `${item.model ?? item.type}: ${name}` : name, index * tile + 8, 17);
  });
  return canvas.toDataURL("image/png");
}

/** A whole project, seen from that point. */
async function picture(
  items: ProjectItem[],
  eye: [number, number, number],
  target: [number, number, number],
  size: [number, number],
): Promise<string> {
  workspace.currentProject = { name: "Galerija", selected: null, items };
  rebuildScene();
  await everythingLoaded();
  const { renderer, camera, scene } = workspace;
  renderer.setPixelRatio(1);
  renderer.setSize(...size, false);
  camera.fov = 38;
  camera.aspect = size[0] / size[1];
  camera.position.set(...eye);
  camera.lookAt(...target);
  camera.updateProjectionMatrix();
  renderer.render(scene, camera);
  return renderer.domElement.toDataURL("image/png");
}

const gallery = {
  kinds: () =>
    elementFamilies.filter(({ isCut }) => isCut).flatMap(({ kinds = {} }) => Object.keys(kinds)),
  element(kind: string, changes: object) {
    // The element is made for an empty project, then the caller's fields overwrite the defaults,
    // so '{"width":900}' changes just the width.
    const origin = { x: 0, z: 0 };
    const item = newItem(kind, kind, origin, origin, { name: "", selected: null, items: [] });
    return sheet(Object.assign(item, changes));
  },
  picture,
};

export type Gallery = typeof gallery;
// The script that drives the page waits for this name, so it is set last, when the scene is ready.
Object.assign(window, { gallery });

/*
 * Switches two aids of the 3D view, cabinets drawn as edges and outlines shown or hidden. Both
 * flags live in the shared workspace state. A toggle flips its flag, marks its button and then
 * walks the models under the item root. While a mesh is in wire mode its solid material waits in
 * its own userData, so the mode can be applied again at any time.
 */
import { DoubleSide, type Material, type Mesh, MeshBasicMaterial } from "three";
import { meshesOf } from "../../elements/view/attachModels";
import { elementById } from "../../shell/view/dom";
import { workspace } from "../../shell/view/workspaceState";
import { itemById } from "./itemPoints";

/**
 * Writes neither colour nor depth, so edges behind a panel show through it. Both sides count, so a
 * ray also hits a panel from behind.
 */
const invisible = new MeshBasicMaterial({
  ...{ transparent: true, opacity: 0, depthWrite: false, colorWrite: false },
  side: DoubleSide,
});

/** "Žičani prikaz": of cabinets only the edges are drawn; their panels can still be picked. */
export function toggleWireframe(): void {
  workspace.wireframeOn = !workspace.wireframeOn;
  elementById("wireframeView")?.classList.toggle("active", workspace.wireframeOn);
  applyWireframeMode();
}

/** Also after every rebuild: new models are solid. */
export function applyWireframeMode(): void {
  for (const model of workspace.itemRootGroup.children) {
    const isCabinet = itemById(model.userData.itemId)?.type === "cabinet";
    for (const mesh of meshesOf(model)) {
      const { isOutline, excludeWireframe, interactionSurface } = mesh.userData;
      if (isOutline || interactionSurface) continue;
      showWire(mesh, workspace.wireframeOn && isCabinet && !excludeWireframe);
    }
  }
}

function showWire(mesh: Mesh, isWire: boolean) {
  const { ombrelSolidMaterial: solid } = mesh.userData as {
    ombrelSolidMaterial?: Material | Material[];
  };
  // The stored material doubles as the mark of wire mode. Without this test a second call would
  // store the invisible material as the solid one.
  if (isWire && !solid) {
    mesh.userData.ombrelSolidMaterial = mesh.material;
    mesh.material = invisible;
  } else if (!isWire && solid) {
    mesh.material = solid;
    delete mesh.userData.ombrelSolidMaterial;
  }
}

/** "Rubovi": new outlines follow the switch by themselves. */
export function toggleOutlines(): void {
  workspace.outlinesVisible = !workspace.outlinesVisible;
  elementById("toggleEdges")?.classList.toggle("active", workspace.outlinesVisible);
  workspace.itemRootGroup.traverse((object) => {
    if (object.userData.isOutline) object.visible = workspace.outlinesVisible;
  });
}

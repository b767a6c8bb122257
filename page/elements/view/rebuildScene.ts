import { BoxGeometry, Group, MathUtils, Mesh, MeshStandardMaterial, type Object3D } from "three";
import { workspace } from "../../shell/view/workspaceState";

const wallMaterial = new MeshStandardMaterial({ color: 0xe6ebea, roughness: 0.9 });

/** Builds the model of every item anew. */
export function rebuildScene(): void {
  const { itemRootGroup, currentProject } = workspace;
  itemRootGroup.clear();
  workspace.pickableMeshes.length = 0;
  for (const item of currentProject.items) {
    if (item.type !== "wall") continue;
    const model = new Group();
    model.userData.itemId = item.id;
    model.position.set(item.x, item.y ?? 0, item.z);
    model.rotation.y = MathUtils.degToRad(item.rotation ?? 0);
    const wall = new Mesh(new BoxGeometry(item.width, item.height, item.depth), wallMaterial);
    wall.position.y = item.height / 2;
    wall.userData.itemId = item.id;
    wall.castShadow = true;
    wall.receiveShadow = true;
    model.add(wall);
    workspace.pickableMeshes.push(wall);
    itemRootGroup.add(model);
  }
}

let requested = false;

/** Rebuilds once in the next frame, however often it is asked. */
export function requestRebuild(): void {
  if (requested) return;
  requested = true;
  requestAnimationFrame(() => {
    requested = false;
    rebuildScene();
  });
}

export function elementModelOf(itemId: string): Object3D | null {
  return workspace.itemRootGroup.children.find((model) => model.userData.itemId === itemId) ?? null;
}

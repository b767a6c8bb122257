import { type Group, Mesh, type Object3D, PlaneGeometry } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { meshesOf } from "./attachModels";
import { hitSurfaceMaterial } from "./baseMaterials";
import { createBuildCache } from "./buildResources";

/** A mesh can be picked when it has an `itemId`. */
export function markPickableMeshes(model: Object3D, itemId: string): void {
  model.traverse((child) => {
    if (child instanceof Mesh) child.userData.itemId = itemId;
  });
}

/** The meshes of the room for the pointer, in the models' order. Only new models are searched. */
export function listPickableMeshes(root: Object3D, isKept: (model: Object3D) => boolean): Mesh[] {
  const listed = new Map<string, Mesh[]>();
  for (const mesh of workspace.pickableMeshes) {
    const { itemId } = mesh.userData;
    const meshes = listed.get(itemId);
    if (meshes) meshes.push(mesh);
    else listed.set(itemId, [mesh]);
  }
  return root.children.flatMap((model) =>
    isKept(model)
      ? (listed.get(model.userData.itemId) ?? [])
      : meshesOf(model).filter(({ userData }) => userData.itemId !== undefined),
  );
}

const surfaces = createBuildCache<PlaneGeometry>();

/** An invisible plane inside the rear face: a click anywhere over a cabinet finds it. */
export function addFrontInteractionSurface(item: ProjectItem, model: Group): void {
  if (item.type !== "cabinet" || item.model?.includes("CORNER")) return;
  const width = Math.max(1, item.width || 600);
  const height = Math.max(1, item.height || 720);
  const depth = Math.max(1, item.depth || 560);
  const legs = item.model?.includes("UPPER") ? 0 : item.legHeight || 0;
  const surface = new Mesh(
    surfaces(`${width}|${height}`, () => new PlaneGeometry(width, height)),
    hitSurfaceMaterial,
  );
  surface.position.set(0, legs + height / 2, depth / 2 - 1);
  surface.userData = { interactionSurface: true, excludeAnchors: true };
  model.add(surface);
}

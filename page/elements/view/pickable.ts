import { type Group, Mesh, type Object3D, PlaneGeometry } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { hitSurfaceMaterial } from "./baseMaterials";
import { createBuildCache } from "./buildResources";

/** A mesh can be picked when it names its item. */
export function markPickableMeshes(model: Object3D, itemId: string): void {
  model.traverse((child) => {
    if (child instanceof Mesh) child.userData.itemId = itemId;
  });
}

export function pickableMeshesOf(root: Object3D): Mesh[] {
  const meshes: Mesh[] = [];
  root.traverse((child) => {
    if (child instanceof Mesh && child.userData.itemId !== undefined) meshes.push(child);
  });
  return meshes;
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

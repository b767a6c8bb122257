import { type Group, Mesh, type Object3D, PlaneGeometry } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { hitSurfaceMaterial } from "./baseMaterials";
import { createBuildCache } from "./buildResources";

/** Registers every mesh of a model with the pointer. */
export function registerPickableMeshes(object: Object3D, itemId: string): void {
  object.traverse((child) => {
    if (!(child instanceof Mesh)) return;
    child.userData.itemId = itemId;
    workspace.pickableMeshes.push(child);
  });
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
  surface.userData = { itemId: item.id, interactionSurface: true, excludeAnchors: true };
  model.add(surface);
  workspace.pickableMeshes.push(surface);
}

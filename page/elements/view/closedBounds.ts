import { Box3, type Object3D, Vector3 } from "three";
import { meshesOf } from "./attachModels";
import { withFrontsShut } from "./withFrontsShut";

/**
 * The body of an element with its doors shut and its drawers in, in its own frame. Null while it has
 * none. Handles do not count: a place on the wall must not depend on whether their files have arrived.
 */
export function closedBoundingBox(model: Object3D): Box3 | null {
  return withFrontsShut([model], () => {
    const toModel = model.matrixWorld.clone().invert();
    const box = new Box3();
    for (const mesh of meshesOf(model)) {
      const { isOutline, interactionSurface, excludeAnchors } = mesh.userData;
      if (isOutline || interactionSurface || excludeAnchors || !counts(mesh, model)) continue;
      if (!mesh.geometry.boundingBox) mesh.geometry.computeBoundingBox();
      const matrix = toModel.clone().multiply(mesh.matrixWorld);
      for (const corner of boxCorners(mesh.geometry.boundingBox!)) {
        box.expandByPoint(corner.applyMatrix4(matrix));
      }
    }
    return box.isEmpty() ? null : box;
  });
}

/** The corners of a box that is given in the object's own frame, in the room. */
export function worldBoxCorners(object: Object3D, box: Box3): Vector3[] {
  object.updateWorldMatrix(true, false);
  return boxCorners(box).map((corner) => corner.applyMatrix4(object.matrixWorld));
}

export const boxCorners = ({ min, max }: Box3): Vector3[] =>
  [min.x, max.x].flatMap((x) =>
    [min.y, max.y].flatMap((y) => [min.z, max.z].map((z) => new Vector3(x, y, z))),
  );

function counts(mesh: Object3D, model: Object3D): boolean {
  for (let part: Object3D | null = mesh; part && part !== model; part = part.parent) {
    if (!part.visible || part.userData.vtVisualHardware) return false;
  }
  return true;
}

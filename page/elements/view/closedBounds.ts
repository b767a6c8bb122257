import { Box3, type Object3D, Vector3 } from "three";
import { meshesOf } from "./attachModels";

/**
 * The body of an element with its doors shut and its drawers in, in its own frame. Null while it has
 * none. Handles do not count: a place on the wall must not depend on whether their files have arrived.
 */
export function closedBoundingBox(model: Object3D): Box3 | null {
  const reopen = closeAll(model);
  try {
    model.updateWorldMatrix(true, true);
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
  } finally {
    reopen();
    model.updateWorldMatrix(true, true);
  }
}

/** The corners of a box that is given in the object's own frame, in the room. */
export function worldBoxCorners(object: Object3D, box: Box3): Vector3[] {
  object.updateWorldMatrix(true, false);
  return boxCorners(box).map((corner) => corner.applyMatrix4(object.matrixWorld));
}

const boxCorners = ({ min, max }: Box3): Vector3[] =>
  [min.x, max.x].flatMap((x) =>
    [min.y, max.y].flatMap((y) => [min.z, max.z].map((z) => new Vector3(x, y, z))),
  );

function counts(mesh: Object3D, model: Object3D): boolean {
  for (let part: Object3D | null = mesh; part && part !== model; part = part.parent) {
    if (!part.visible || part.userData.vtVisualHardware) return false;
  }
  return true;
}

/** Returns what opens everything again as it was. */
function closeAll(model: Object3D): () => void {
  const undo: (() => void)[] = [];
  const remember = (object: Object3D) => {
    const position = object.position.clone();
    const rotation = object.rotation.clone();
    undo.push(() => {
      object.position.copy(position);
      object.rotation.copy(rotation);
    });
  };
  model.traverse(({ userData }) => {
    for (const pivot of (userData.doorPivots ?? []) as Object3D[]) {
      remember(pivot);
      const { openAxis = "y", closedAngle = 0 } = pivot.userData;
      pivot.rotation[openAxis as "x" | "y" | "z"] = closedAngle;
    }
    for (const drawer of (userData.drawerGroups ?? []) as Object3D[]) {
      remember(drawer);
      drawer.position.z = 0;
    }
  });
  return () => {
    for (const restore of undo) restore();
  };
}

import {
  Box3,
  type BufferAttribute,
  type Euler,
  type InstancedMesh,
  Matrix4,
  type Mesh,
  type Object3D,
  Vector3,
} from "three";
import type { MeasureModels } from "../project/projectSummary";

/** Marks of what is drawn with an element but is no furniture: pick surfaces, outlines, CNC markers. */
const marks = [
  "interactionSurface",
  "isOutline",
  "cncDebugMarker",
  "cncDebugMarkers",
  "cncDoorMarker",
];

/**
 * Measures the models of these items with doors, drawers and sliding doors shut, and leaves them as
 * they were. Gives null unless every item has something to measure.
 */
export function measureModels(
  root: Object3D,
  itemIds: readonly string[],
): ReturnType<MeasureModels> {
  const wanted = new Set(itemIds.map(String));
  const models = root.children.filter(({ userData }) => wanted.has(String(userData.itemId)));
  const reopen = models.map(shut);
  try {
    const box = new Box3();
    const measured = new Set<string>();
    for (const model of models) {
      model.updateWorldMatrix(true, true);
      if (addMeshes(model, box)) measured.add(String(model.userData.itemId));
    }
    if (measured.size < wanted.size || box.isEmpty()) return null;
    const size = box.getSize(new Vector3());
    return { width: size.x, height: size.y, depth: size.z };
  } finally {
    for (const open of reopen) open();
    for (const model of models) model.updateWorldMatrix(true, true);
  }
}

/** Returns what opens the model again as far as it was open. */
function shut(model: Object3D): () => void {
  const moved = new Map<Object3D, { position: Vector3; rotation: Euler }>();
  const movable = (part: Object3D) => {
    if (!moved.has(part)) {
      moved.set(part, { position: part.position.clone(), rotation: part.rotation.clone() });
    }
    return part;
  };
  model.traverse(({ userData }) => {
    for (const pivot of userData.doorPivots ?? []) {
      const axis: "x" | "y" | "z" = pivot.userData.openAxis ?? "y";
      movable(pivot).rotation[axis] = pivot.userData.closedAngle ?? 0;
    }
    for (const drawer of userData.drawerGroups ?? []) movable(drawer).position.z = 0;
    for (const door of userData.slidingGroups ?? []) {
      movable(door).position.x = door.userData.closedX;
    }
  });
  return () => {
    for (const [part, { position, rotation }] of moved) {
      part.position.copy(position);
      part.rotation.copy(rotation);
    }
  };
}

const vertex = new Vector3();
const transform = new Matrix4();

/** Adds every vertex of the visible furniture below this object; tells whether a mesh was there. */
function addMeshes(object: Object3D, box: Box3): boolean {
  if (!object.visible || marks.some((mark) => object.userData[mark])) return false;
  let found = false;
  const positions = (object as Mesh).isMesh && (object as Mesh).geometry.attributes.position;
  if (positions) {
    found = true;
    const instances = object as InstancedMesh;
    for (let index = 0; index < (instances.isInstancedMesh ? instances.count : 1); index++) {
      transform.copy(object.matrixWorld);
      if (instances.isInstancedMesh) {
        const own = new Matrix4();
        instances.getMatrixAt(index, own);
        transform.multiply(own);
      }
      addVertices(positions as BufferAttribute, box);
    }
  }
  for (const child of object.children) found = addMeshes(child, box) || found;
  return found;
}

function addVertices(positions: BufferAttribute, box: Box3) {
  for (let index = 0; index < positions.count; index++) {
    vertex.fromBufferAttribute(positions, index).applyMatrix4(transform);
    if (Number.isFinite(vertex.x + vertex.y + vertex.z)) box.expandByPoint(vertex);
  }
}

import {
  Box3,
  type BufferAttribute,
  type InstancedMesh,
  Matrix4,
  type Mesh,
  type Object3D,
  Vector3,
} from "three";
import { withFrontsShut } from "../../elements/view/withFrontsShut";
import type { MeasureModels } from "../project/projectSummary";

/**
 * Flags of objects that are drawn with an element but are no furniture: lights, pick surfaces, outlines,
 * CNC markers.
 */
const marks = [
  "ledAccessory",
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
  return withFrontsShut(models, () => {
    const box = new Box3();
    const measured = new Set<string>();
    for (const model of models) {
      if (addMeshes(model, box)) measured.add(String(model.userData.itemId));
    }
    if (measured.size < wanted.size || box.isEmpty()) return null;
    const size = box.getSize(new Vector3());
    return { width: size.x, height: size.y, depth: size.z };
  });
}

const vertex = new Vector3();
const transform = new Matrix4();

/** Adds every vertex of the visible furniture below this object; returns whether there was a mesh. */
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

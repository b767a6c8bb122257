import { Box3, type Object3D, Vector3 } from "three";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import type { HungDoor } from "../modelRecords";
import { furnitureMeshes, modelOf, toFrontFrame } from "./modelMeshes";

/** From a door's hinged edge to the middle of a cup. */
const cupInset = 21.5;

/** The doors and flaps of one element with the places of their hinges, in the frame of `elementSegments`. */
export function hungDoors(item: ProjectItem): HungDoor[] {
  const model = modelOf(item);
  if (!model) return [];
  const frame = toFrontFrame(item, model);
  const meshes = furnitureMeshes(model);
  const pivots: Object3D[] = model.userData.doorPivots ?? [];
  return pivots.flatMap((pivot) => {
    // A pivot's origin lies on the line about which its door turns.
    const toPivot = pivot.matrixWorld.clone().invert();
    const box = new Box3();
    for (const mesh of meshes.filter((candidate) => isInside(candidate, pivot))) {
      mesh.geometry.computeBoundingBox();
      const own = mesh.geometry.boundingBox!.clone();
      box.union(own.applyMatrix4(toPivot.clone().multiply(mesh.matrixWorld)));
    }
    if (box.isEmpty()) return [];
    const middle = box.getCenter(new Vector3());
    const size = box.getSize(new Vector3());
    const [along, across] =
      pivot.userData.openAxis === "x" ? (["x", "y"] as const) : (["y", "x"] as const);
    const shares = size[along] > 1300 ? [0.8, 0.5, 0.2] : [0.76, 0.24];
    const hinged = middle[across] - Math.sign(middle[across]) * (size[across] / 2 - cupInset);
    const inElement = (point: Vector3) => point.applyMatrix4(pivot.matrixWorld).applyMatrix4(frame);
    return {
      middle: inElement(middle.clone()),
      cups: shares.map((share) => {
        const cup = middle.clone();
        cup[along] = box.min[along] + share * size[along];
        cup[across] = hinged;
        return inElement(cup);
      }),
    };
  });
}

const isInside = (object: Object3D, group: Object3D): boolean =>
  object.parent !== null && (object.parent === group || isInside(object.parent, group));

import { Box3, type Object3D, Vector3 } from "three";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import type { HungDoor } from "../modelRecords";
import { furnitureMeshes, modelOf, pathToModel, toFrontFrame } from "./modelMeshes";

/** From a door's hinged edge to the middle of a cup. */
const cupInset = 21.5;

/** The doors and flaps of one element with the places of their hinges, in the frame of `elementSegments`. */
export function hungDoors(item: ProjectItem): HungDoor[] {
  const model = modelOf(item);
  if (!model) return [];
  const meshes = furnitureMeshes(model);
  const toFront = toFrontFrame(item, model);
  const pivots: Object3D[] = model.userData.doorPivots ?? [];
  return pivots.flatMap((pivot) => {
    const toPivot = pivot.matrixWorld.clone().invert();
    const corners = meshes
      .filter((mesh) => pathToModel(mesh, model).includes(pivot))
      .flatMap(({ geometry: { attributes }, matrixWorld }) =>
        Array.from({ length: attributes.position.count }, (_, index) =>
          new Vector3()
            .fromBufferAttribute(attributes.position, index)
            .applyMatrix4(matrixWorld)
            .applyMatrix4(toPivot),
        ),
      );
    if (corners.length === 0) return [];
    const box = new Box3().setFromPoints(corners);
    const middle = box.getCenter(new Vector3());
    // The door turns about a line through the pivot's origin. Under a slope, that edge is the shorter one.
    const [along, across] =
      pivot.userData.openAxis === "x" ? (["x", "y"] as const) : (["y", "x"] as const);
    const inwards = Math.sign(middle[across]);
    const edge = (inwards > 0 ? box.min : box.max)[across];
    const places = corners
      .filter((corner) => Math.abs(corner[across] - edge) < 1)
      .map((corner) => corner[along]);
    const [from, to] = [Math.min(...places), Math.max(...places)];
    const shares = to - from > 1300 ? [0.8, 0.5, 0.2] : [0.76, 0.24];
    const seen = (point: Vector3) => point.applyMatrix4(pivot.matrixWorld).applyMatrix4(toFront);
    return {
      cups: shares.map((share) => {
        const cup = middle.clone();
        cup[along] = from + share * (to - from);
        cup[across] = edge + inwards * cupInset;
        return seen(cup);
      }),
      middle: seen(middle),
    };
  });
}

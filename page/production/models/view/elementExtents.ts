import { Box3, type Object3D, Vector3 } from "three";
import { isUpperUnit } from "../../../elements/units/upperUnits";
import { worldBoxCorners } from "../../../elements/view/closedBounds";
import { withFrontsShut } from "../../../elements/view/withFrontsShut";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import type { ElementSizes } from "../modelRecords";
import { furnitureMeshes, isMeasured, modelOf } from "./modelMeshes";

/** The sizes of the shut model in its own frame, or the item's own while it has no body. */
export function elementExtents(item: ProjectItem): ElementSizes {
  const model = modelOf(item);
  const box = model && withFrontsShut([model], () => ownBox(model));
  if (!box || box.isEmpty()) {
    return { width: item.width || 1, height: nominalHeight(item) || 1, depth: item.depth || 1 };
  }
  const { x: width, y: height, z: depth } = box.getSize(new Vector3());
  // Legs are loaded models, which are not measured. A pedestal's height includes them already.
  const standsOnLegs = item.type === "cabinet" && !isUpperUnit(item);
  const withLegs = standsOnLegs ? Math.min(item.height + (item.legHeight ?? 0), box.max.y) : 0;
  return { width, height: Math.max(height, withLegs), depth };
}

export const nominalHeight = (item: ProjectItem): number =>
  item.height || ("thickness" in item && Number(item.thickness)) || 0;

function ownBox(model: Object3D): Box3 {
  const toModel = model.matrixWorld.clone().invert();
  const measured = furnitureMeshes(model).filter(isMeasured);
  const corners = measured.flatMap((mesh) => {
    if (!mesh.geometry.boundingBox) mesh.geometry.computeBoundingBox();
    return worldBoxCorners(mesh, mesh.geometry.boundingBox!);
  });
  return new Box3().setFromPoints(corners.map((corner) => corner.applyMatrix4(toModel)));
}

/*
 * Reads a three.js model back into plain records for the CNC rules: a box for each panel mesh, and
 * a marker for each object that carries a cncOperation. readCncModel shuts the fronts and
 * expresses both in the model's own frame. readPartBoxes can be used alone for the current pose
 * and another element's frame. Box sizes and positions are rounded to three decimals.
 */
import {
  Box3,
  BoxGeometry,
  ExtrudeGeometry,
  type Matrix4,
  type Mesh,
  type Object3D,
  Vector3,
} from "three";
import { type PlanPoint, type Point3, point } from "../../elements/geometry";
import { meshesOf } from "../../elements/view/attachModels";
import { blankBoundsOf } from "../../elements/view/buildCutPanelGeometry";
import { withFrontsShut } from "../../elements/view/withFrontsShut";
import type { CncModel, ModelMarker } from "../audit/auditRecords";
import { roundTo } from "../measures";
import type { PartBox, Sign } from "../partBox";

/** Geometries hold single-precision numbers, and the rules compare sizes: 100 must be 100. */
const exact = ({ x, y, z }: Point3): Point3 => point(roundTo(x, 3), roundTo(y, 3), roundTo(z, 3));

/** From an object's own frame into an element's. World matrices must be up to date. */
export const toFrameOf = (element: Object3D, object: Object3D): Matrix4 =>
  element.matrixWorld.clone().invert().multiply(object.matrixWorld);

/** The panels of a model with their meshes, in their current pose, in the frame of `element`. */
export function readPartBoxes(model: Object3D, element = model): Map<PartBox, Mesh> {
  const panels = meshesOf(model).filter(({ userData }) => userData.partKey && !userData.isOutline);
  // The keys are box objects made anew by each call, so a lookup works only with boxes from this
  // same map.
  return new Map(panels.map((mesh) => [partBox(mesh, model, toFrameOf(element, mesh)), mesh]));
}

/** The panels and markers of a model, with its doors shut. */
export function readCncModel(model: Object3D): CncModel {
  // Boxes and marker positions are computed inside the callback, while the fronts are shut. They
  // are new values that don't follow the model when it moves later.
  return withFrontsShut([model], () => {
    const markers: ModelMarker[] = [];
    model.traverse((object) => {
      const { cncOperation: operation, cncSlotAxis: slotAxis } = object.userData;
      if (!operation) return;
      const position = new Vector3().setFromMatrixPosition(toFrameOf(model, object));
      markers.push({ operation, position, slotAxis });
    });
    return { boxes: [...readPartBoxes(model).keys()], markers };
  });
}

function partBox(mesh: Mesh, model: Object3D, toElement: Matrix4): PartBox {
  const { partKey, partName, fxPartName, partTemplateId } = mesh.userData;
  // Without a partCalculationIndex the comparison with 0 below is false, and the box gets neither
  // sizeBeforeChanges nor isShaped.
  const { partBase, partCalculationIndex } = mesh.userData;
  const { cncStructuralRole, cncCorner90Door, cncDiagonalDoor } = mesh.userData;
  const bounds = blankBoundsOf(mesh.geometry);
  // This box is parallel to the element's axes and so grows when a panel is turned: a 100 × 100
  // square turned by 45° in its plane spans 141.421 each way. `own` therefore keeps the unturned
  // size, which is still 100 × 100, and the panel's own axes.
  const box = new Box3().copy(bounds).applyMatrix4(toElement);
  const [x, y, z] = [0, 1, 2].map((column) => new Vector3().setFromMatrixColumn(toElement, column));
  const scale = new Vector3().setFromMatrixScale(toElement);
  return {
    id: partKey,
    name: fxPartName ?? partName ?? "",
    slotName: partName ?? null,
    templateId: partTemplateId ?? null,
    min: exact(box.min),
    max: exact(box.max),
    size: exact(box.getSize(new Vector3())),
    own: {
      centre: exact(box.getCenter(new Vector3())),
      size: exact(bounds.getSize(new Vector3()).multiply(scale)),
      axes: { x: x.normalize(), y: y.normalize(), z: z.normalize() },
    },
    ...(partCalculationIndex >= 0 && {
      sizeBeforeChanges: exact(point(partBase.w, partBase.h, partBase.d)),
      // Every other outline, and a board with the user's cuts, is an extruded body.
      isShaped: !(mesh.geometry instanceof BoxGeometry),
    }),
    armEnds: armEnds(mesh, toElement, box),
    ...movementOf(mesh, model),
    cncStructuralRole,
    cncCorner90Door,
    cncDiagonalDoor,
  };
}

/** Undefined unless the panel lies flat and lacks its corner at -x, +z. */
function armEnds(
  { geometry }: Mesh,
  toElement: Matrix4,
  { min, max }: Box3,
): PlanPoint | undefined {
  if (!(geometry instanceof ExtrudeGeometry) || max.y - min.y > 40) return undefined;
  const { position } = geometry.attributes;
  // Starts at the opposite extremes; the loop then raises z along the edge at min.x and lowers x
  // along the edge at max.z. For a 900 × 900 panel from 0 whose left edge ends at z = 560 and
  // whose front edge starts at x = 340, the result is { x: 340, z: 560 }. A full rectangle ends at
  // x = min.x and gives undefined.
  const ends = point(max.x, 0, min.z);
  const vertex = new Vector3();
  for (let index = 0; index < position.count; index += 1) {
    vertex.fromBufferAttribute(position, index).applyMatrix4(toElement);
    if (vertex.x - min.x < 0.01) ends.z = Math.max(ends.z, vertex.z);
    if (max.z - vertex.z < 0.01) ends.x = Math.min(ends.x, vertex.x);
  }
  const { x, z } = exact(ends);
  return x - min.x > 1 ? { x, z } : undefined;
}

function movementOf(mesh: Mesh, model: Object3D): Pick<PartBox, "movesWith" | "hingeEdge"> {
  const { doorPivots = [], drawerGroups = [] } = model.userData;
  // Climbs from the mesh towards the root, so the nearest drawer or pivot decides. A panel under
  // neither is fixed and gets no movement.
  for (let body = mesh.parent; body; body = body.parent) {
    if (drawerGroups.includes(body)) return { movesWith: "drawer" };
    if (!doorPivots.includes(body)) continue;
    if (body.userData.openAxis === "x") return { movesWith: "flap" };
    return { movesWith: "door", hingeEdge: hingeEdge(mesh, body) };
  }
  return {};
}

function hingeEdge(door: Mesh, pivot: Object3D): Sign {
  const middle = blankBoundsOf(door.geometry).getCenter(new Vector3());
  // Both points are compared in the door's own frame, so its place and turn in the room don't
  // matter. A hinge at -300 with the middle at 0 gives -1.
  const hinge = door.worldToLocal(new Vector3().setFromMatrixPosition(pivot.matrixWorld));
  return hinge.x < middle.x ? -1 : 1;
}

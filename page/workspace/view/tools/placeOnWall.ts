import { Plane, type Ray, Raycaster, Vector3 } from "three";
import { familyOf } from "../../../elements/families";
import {
  type PlanPoint,
  type Point3,
  planAxes,
  planDelta,
  planDot,
} from "../../../elements/geometry";
import { isWall } from "../../../elements/wallPlacement";
import { sixDecimals, toDegrees, toRadians } from "../../../shell/arithmetic";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import type { LocalBox } from "../../selectionEnvelope";
import { isShown, worldNormal } from "../snapping/snapPicker";

export interface PlaceOnWall {
  /** From the item's present place. */
  offset: Vector3;
  rotation: number;
  /** Where the grabbed point comes to lie. */
  grabbed: Vector3;
  /** Of the wall's face. */
  normal: Vector3;
}

const up = new Vector3(0, 1, 0);
const raycaster = new Raycaster();

/**
 * How a window, door or mirror lies on the wall under the pointer, with its grabbed point on the pointer's
 * ray. Null beside all walls, and for everything else. `body` is the item's box in its own frame.
 */
export function placeOnWall(
  item: ProjectItem,
  source: Vector3,
  ray: Ray,
  body: LocalBox,
): PlaceOnWall | null {
  const lies = familyOf(item)?.liesOnWall;
  const face = lies && wallFaceAt(ray);
  if (!face) return null;
  const { point, normal } = face;
  const { x = 0, y = 0, z = 0, rotation: turnBefore = 0 } = item;
  const origin = new Vector3(x, y, z);
  const rotation = turnOnto(normal, turnBefore);
  const outwards = Math.sign(planDot(planAxes(rotation).z, normal));

  const toGrabbed = source.clone().sub(origin).applyAxisAngle(up, -toRadians(turnBefore));
  const back = outwards > 0 ? body.min.z : body.max.z;
  const onFace = lies === "on" ? back : (body.min.z + body.max.z) / 2;
  const grabbedPlane = new Plane().setFromNormalAndCoplanarPoint(
    normal,
    point.addScaledVector(normal, (toGrabbed.z - onFace) * outwards),
  );
  const grabbed = ray.intersectPlane(grabbedPlane, new Vector3());
  if (!grabbed) return null;
  const offset = grabbed.clone().sub(toGrabbed.applyAxisAngle(up, toRadians(rotation)));
  return { offset: offset.sub(origin).round(), rotation, grabbed, normal };
}

/**
 * The offset that sets an item before the wall under the pointer, where its grabbed point would be hidden
 * behind that wall. Null elsewhere, and for a wall between the camera and the item. `corners` are the
 * item's own, at the press.
 */
export function offsetBeforeWall(
  corners: readonly Point3[],
  source: Vector3,
  ray: Ray,
): Vector3 | null {
  const face = wallFaceAt(ray);
  if (!face) return null;
  const { point, normal } = face;
  const level = ray.intersectPlane(new Plane(up, -source.y), new Vector3());
  if (level && level.sub(point).dot(normal) >= 0) return null;
  const offset = point.clone().sub(source).setY(0);
  if (offset.dot(normal) > 0) return null;
  const toCorners = corners.map((corner) => planDot(planDelta(corner, source), normal));
  return offset.addScaledVector(normal, -Math.min(...toCorners)).round();
}

function wallFaceAt(ray: Ray) {
  raycaster.ray.copy(ray);
  const wallIds = new Set(workspace.currentProject.items.filter(isWall).map(({ id }) => id));
  const walls = workspace.pickableMeshes.filter(
    (mesh) => wallIds.has(mesh.userData.itemId) && isShown(mesh),
  );
  const [hit] = raycaster.intersectObjects(walls, false);
  const normal = hit && worldNormal(hit);
  return normal && Math.abs(normal.y) < 0.1 ? { point: hit.point, normal } : null;
}

/** An item that lies flat on the wall keeps its rotation, and so the side that it shows. */
function turnOnto(normal: PlanPoint, rotation: number): number {
  if (Math.abs(planDot(planAxes(rotation).z, normal)) > 0.999) return rotation;
  return sixDecimals((toDegrees(Math.atan2(-normal.x, -normal.z)) + 360) % 360);
}

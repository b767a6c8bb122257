import {
  type BufferGeometry,
  EdgesGeometry,
  type Material,
  Matrix4,
  type Mesh,
  type Object3D,
  Vector3,
} from "three";
import { isRoomCorner } from "../../../elements/units/cornerUnits";
import { meshesOf } from "../../../elements/view/attachModels";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import type { BaseColor, Segment } from "../modelRecords";

export const modelOf = ({ id }: ProjectItem): Object3D | undefined =>
  workspace.itemRootGroup.children.find(({ userData }) => String(userData.itemId) === String(id));

export const modelsOf = (items: readonly ProjectItem[]): Object3D[] =>
  items.flatMap((item) => modelOf(item) ?? []);

/** The meshes without pick surfaces and loaded fittings, with their world matrices up to date. */
export function countedMeshes(model: Object3D): Mesh[] {
  model.updateWorldMatrix(true, true);
  return meshesOf(model).filter(
    ({ userData }) => !userData.interactionSurface && !userData.excludeWireframe,
  );
}

const halfTurn = new Matrix4().makeRotationY(Math.PI);

/**
 * From the room into a frame in which the element's front looks along -z, however it stands. A mirrored
 * element stays mirrored.
 */
export function toFrontFrame(item: ProjectItem, { position, quaternion }: Object3D): Matrix4 {
  const toOwnFrame = new Matrix4().compose(position, quaternion, new Vector3(1, 1, 1)).invert();
  // A unit that fills a corner of the room is open towards its own +z.
  return isRoomCorner(item) ? toOwnFrame.premultiply(halfTurn) : toOwnFrame;
}

/** The counted meshes without the markers of the CNC view. */
export const furnitureMeshes = (model: Object3D): Mesh[] =>
  countedMeshes(model).filter((mesh) => !pathToModel(mesh, model).some(isCncMarker));

export const isCncMarker = ({ userData }: Object3D): boolean =>
  Boolean(userData.cncDebugMarkers || userData.cncDebugMarker || userData.cncDoorMarker);

/** The object and its ancestors below the model, nearest first. */
export function pathToModel(object: Object3D, model: Object3D): Object3D[] {
  return object === model || !object.parent ? [] : [object, ...pathToModel(object.parent, model)];
}

/** A handle-less tall unit's profile stands outside its width. */
export const isUprightProfile = ({ userData }: Mesh): boolean =>
  userData.technicalRole === "uprightProfile";

/** Profiles beside an element and lights on its boards are no part of its sizes. */
export const isMeasured = (mesh: Mesh): boolean =>
  !isUprightProfile(mesh) && !mesh.userData.ledAccessory;

/** "Žičani prikaz" gives meshes an invisible material and keeps their own aside. */
export const solidMaterial = (mesh: Mesh): Material | Material[] =>
  mesh.userData.ombrelSolidMaterial ?? mesh.material;

export const isMetal = (material: Material): boolean =>
  "metalness" in material && Number(material.metalness) >= 0.25;

/** `partName` follows the order of stored keys and can be a neighbour's; `fxPartName` is the part's own. */
export const nameTextOf = ({ name, userData }: Mesh): string =>
  userData.fxPartName || `${userData.partName ?? ""} ${name}`;

export const drawerGroupsOf = ({ userData }: Object3D): Object3D[] => userData.drawerGroups ?? [];

export function baseColorOf(item: ProjectItem): BaseColor | null {
  if (item.type !== "tableBase") return null;
  return item.baseColor === "grey" ? "grey" : "black";
}

/** Geometries are shared and never changed, so their edges are extracted once for each angle. */
const edgeCache = new WeakMap<BufferGeometry, Map<number, BufferGeometry>>();

/** The edges where faces meet at more than `thresholdAngle`. */
export function worldEdges({ geometry, matrixWorld }: Mesh, thresholdAngle = 24): Segment[] {
  const byAngle = edgeCache.get(geometry) ?? new Map<number, BufferGeometry>();
  const edges = byAngle.get(thresholdAngle) ?? new EdgesGeometry(geometry, thresholdAngle);
  edgeCache.set(geometry, byAngle.set(thresholdAngle, edges));
  const { position } = edges.attributes;
  const pointAt = (index: number) =>
    new Vector3().fromBufferAttribute(position, index).applyMatrix4(matrixWorld);
  return Array.from({ length: position.count / 2 }, (_, edge) => [
    pointAt(2 * edge),
    pointAt(2 * edge + 1),
  ]);
}

/*
 * Derives corner and alignment points of items for snapping, turning and selection, mostly by
 * measuring their 3D models. A model's corners are brought into the item's own frame, where its
 * turn no longer widens the box, and the corners needed are then taken back to the room. Because
 * the models are read at the time of the call, results describe what is built at that moment.
 * Items without a model yield null, nothing, or a box made from their stored measures, depending
 * on the function.
 */
import { Box3, MathUtils, Matrix4, type Mesh, Object3D, Vector3 } from "three";
import type { Point3 } from "../../elements/geometry";
import { meshesOf } from "../../elements/view/attachModels";
import { closedBoundingBox, worldBoxCorners } from "../../elements/view/closedBounds";
import { elementModelOf } from "../../elements/view/rebuildScene";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { baseHeightOf, isCabinet } from "../itemFootprint";
import type { SnapSurroundings } from "../placementSnap";
import {
  itemToRoom,
  type LocalBox,
  needsMeasuring,
  type SelectionEnvelope,
  selectionEnvelope,
  selectionEnvelopeCorners,
} from "../selectionEnvelope";
import { cabinetSideSnapY } from "../sideSnapPoints";
import { addPoint } from "../wallOutline";

/** Points of items that can only be read from their 3D models. */

export const itemById = (id: string | null | undefined): ProjectItem | undefined =>
  workspace.currentProject.items.find((item) => item.id === id);

export const selectedItem = (): ProjectItem | undefined =>
  itemById(workspace.currentProject.selected);

/**
 * Shared scratch objects that each measurement overwrites; nothing returned may refer to them.
 */
const frame = new Object3D();
const toFrame = new Matrix4();

/**
 * The closed model's box in the item's own frame; the models of runs and mirrored items have another
 * origin.
 */
export function localMeshBounds(item: ProjectItem): LocalBox | null {
  const model = elementModelOf(item.id);
  const box = model && closedBoundingBox(model);
  if (!model || !box) return null;
  const { x = 0, y = 0, z = 0, rotation = 0, rotationX = 0, rotationZ = 0 } = item;
  // The base height is part of the frame, so 0 in the resulting box is the level on which the item
  // stands.
  frame.position.set(x, y + baseHeightOf(item), z);
  const [turnX, turnY, turnZ] = [rotationX, rotation, rotationZ].map(MathUtils.degToRad);
  frame.rotation.set(turnX, turnY, turnZ);
  // Setting position and rotation does not refresh the matrix by itself. The frame has no parent,
  // so this matrix alone leads from the item to the room, and its inverse leads back.
  frame.updateMatrix();
  toFrame.copy(frame.matrix).invert();
  const corners = worldBoxCorners(model, box).map((corner) => corner.applyMatrix4(toFrame));
  return new Box3().setFromPoints(corners);
}

export const envelopeOf = (item: ProjectItem): SelectionEnvelope =>
  selectionEnvelope(item, needsMeasuring(item) ? localMeshBounds(item) : null);

export const envelopeCorners = (item: ProjectItem): Point3[] =>
  selectionEnvelopeCorners(envelopeOf(item));

/** Free end of a blind corner's filler, where a neighbour's side meets it. */
export function meshSideAlignmentPoints(item: ProjectItem): Point3[] {
  const model = elementModelOf(item.id);
  if (!model || !isCabinet(item)) return [];
  // Points listed on the model take precedence and are in the model's coordinates. The corners of
  // specially marked meshes serve only when that list is missing or empty.
  const given = model.userData.cabinetSideAlignmentPoints as Point3[] | undefined;
  const points = given?.length
    ? given.map(({ x, y, z }) => new Vector3(x, y, z).applyMatrix4(model.matrixWorld))
    : meshesOf(model)
        .filter(({ userData }) => userData.cabinetSideAlignment)
        .flatMap(meshBoxCorners);
  const height = cabinetSideSnapY(item);
  const distinct: Point3[] = [];
  // With one common height, the upper and lower corners of an upright box fall together: its eight
  // corners give four places.
  for (const { x, z } of points) addPoint(distinct, { x, y: height, z });
  return distinct;
}

/** The corners of a mesh's box in the room: x outermost, then y, then z. */
export function meshBoxCorners(mesh: Mesh): Vector3[] {
  // Three.js keeps the box on the geometry, so it is computed once. Code that changes the vertices
  // in place must recompute it, or these corners stay at the old shape.
  if (!mesh.geometry.boundingBox) mesh.geometry.computeBoundingBox();
  return worldBoxCorners(mesh, mesh.geometry.boundingBox!);
}

function partCornerPoints(item: ProjectItem): Point3[] {
  const model = elementModelOf(item.id);
  if (!model) return [];
  const points: Point3[] = [];
  for (const mesh of meshesOf(model)) {
    const { partKey, isOutline, interactionSurface } = mesh.userData;
    // Only meshes that belong to a part count; outlines and interaction surfaces would add corners
    // that are not the part's own.
    if (!partKey || isOutline || interactionSurface) continue;
    for (const corner of meshBoxCorners(mesh)) addPoint(points, corner);
  }
  return points;
}

/** The points towards which other items are turned; of the first four, one comes to lie on a guide. */
export function itemAnchorPoints(item: ProjectItem): Point3[] {
  if (isCabinet(item)) {
    const points: Point3[] = [];
    // Part corners are added only while `dbsSide` is missing or "none".
    const parts = (item.dbsSide ?? "none") === "none" ? partCornerPoints(item) : [];
    // The order matters to callers that use the first four points: the envelope's corners lead,
    // and the part corners come last.
    for (const point of [...envelopeCorners(item), ...meshSideAlignmentPoints(item), ...parts]) {
      addPoint(points, point);
    }
    return points;
  }
  const { min, max } = localMeshBounds(item) ?? plainBox(item);
  // Lists the four lower corners before the four upper ones, so the first four points of such an
  // item are those of its base.
  return [min.y, max.y].flatMap((y) =>
    [
      { x: min.x, y, z: min.z },
      { x: max.x, y, z: min.z },
      { x: max.x, y, z: max.z },
      { x: min.x, y, z: max.z },
    ].map((corner) => itemToRoom(item, corner)),
  );
}

function plainBox({ width = 0, depth, height, ...item }: ProjectItem): LocalBox {
  const thickness = "thickness" in item ? Number(item.thickness) : 0;
  // The box is centred on the item in X and Z and rises from 0. A width of 600 and a thickness of
  // 18, with no depth or height, give X from -300 to 300, Z from -50 to 50 and Y from 0 to 18.
  const half = { x: width / 2, z: (depth || 100) / 2 };
  return {
    min: { x: -half.x, y: 0, z: -half.z },
    max: { x: half.x, y: height || thickness || 100, z: half.z },
  };
}

/** The project and its models as targets for placement snapping. */
export function snapSurroundings(): SnapSurroundings {
  return {
    items: workspace.currentProject.items,
    alignmentPointsOf: meshSideAlignmentPoints,
    // The front is the side with the smallest Z in the item's own frame; its two lower corners are
    // returned. Without a model there are none, as no box is assumed here.
    frontCornersOf(item) {
      const box = localMeshBounds(item);
      if (!box) return [];
      const { min, max } = box;
      return [min.x, max.x].map((x) => itemToRoom(item, { x, y: min.y, z: min.z }));
    },
  };
}

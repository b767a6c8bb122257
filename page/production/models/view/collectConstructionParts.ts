/*
 * Turns the meshes of 3D models into plain records of the parts that get dimensions, with faces
 * and bounds in world coordinates. Each model is matched to its project item, and its drawers are
 * found before its meshes are filtered, because the test for metal fittings depends on whether a
 * mesh belongs to a drawer. What passes is measured from its triangles, and repeated drawers are
 * then dealt with one model at a time.
 */
import { Mesh, type Object3D, Triangle, Vector3 } from "three";
import { familyOf } from "../../../elements/families";
import { type Axis, axes } from "../../../elements/geometry";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { boundsOf, type ConstructionPart, isSame, sizeOn } from "../modelRecords";
import { withoutRepeatedDrawers } from "../withoutRepeatedDrawers";
import {
  drawerGroupsOf,
  furnitureMeshes,
  isMetal,
  isUprightProfile,
  nameTextOf,
  pathToModel,
  solidMaterial,
  worldEdges,
} from "./modelMeshes";

/** The boards and legs of these models that get dimensions, in the models' order. */
export function collectConstructionParts(
  models: readonly Object3D[],
  items: readonly ProjectItem[],
): ConstructionPart[] {
  return models.flatMap((model) => {
    // Ids are compared as text, so 7 and "7" match. A model without an item adds no parts.
    const item = items.find(({ id }) => String(id) === String(model.userData.itemId));
    return item ? withoutRepeatedDrawers(partsOf(model, item)) : [];
  });
}

function partsOf(model: Object3D, item: ProjectItem): ConstructionPart[] {
  const { drawers, fronts } = findDrawers(model);
  return furnitureMeshes(model).flatMap((mesh) => {
    const path = pathToModel(mesh, model);
    // In three.js a child of a hidden group still has `visible` set to true, so the objects on its
    // path are asked too.
    if (!model.visible || path.some(({ visible }) => !visible)) return [];
    const member = path.findLast((object) => drawers.has(object));
    const drawer = (member && drawers.get(member)) ?? null;
    const isFront = fronts.has(mesh) || /fronta ladice/i.test(nameTextOf(mesh));
    const drawerInternal = drawer !== null && !isFront;
    if (isFitting(mesh, item, drawerInternal) || !isConstruction(mesh, item)) return [];
    const body = bodyOf(mesh);
    return body ? { itemId: String(item.id), drawer, drawerInternal, ...body } : [];
  });
}

/** Gives the groups and loose meshes of each drawer one number. */
function findDrawers(model: Object3D) {
  // The numbers are three.js object ids, which differ between objects, so drawers of different
  // models don't share one.
  const drawers = new Map<Object3D, number>();
  const fronts = new Set<Object3D | undefined>();
  model.traverse((object) => {
    for (const group of drawerGroupsOf(object)) {
      drawers.set(group, group.id);
      fronts.add(group.children.find((child) => child instanceof Mesh));
    }
    if (object.userData.drawerIndex !== undefined) drawers.set(object, object.id);
    for (const [index, front] of object.children.entries()) {
      if (!isWardrobeDrawerFront(front)) continue;
      fronts.add(front);
      // A wardrobe drawer has no group of its own: up to two boxes right after the front belong to
      // it. A front at index 4 looks at 5 and 6 and skips another front there.
      const box = object.children
        .slice(index + 1, index + 3)
        .filter((next) => isOfType(next, "BoxGeometry") && !isWardrobeDrawerFront(next));
      for (const member of [front, ...box]) drawers.set(member, front.id);
    }
  });
  return { drawers, fronts };
}

const isWardrobeDrawerFront = ({ userData }: Object3D) =>
  userData.wardrobeDrawerIndex !== undefined;

const isOfType = (object: Object3D, ...geometryTypes: string[]) =>
  object instanceof Mesh && geometryTypes.includes(object.geometry.type);

/** Runners, profiles and the like; a table base is metal throughout. */
const isFitting = (mesh: Mesh, item: ProjectItem, drawerInternal: boolean) =>
  !familyOf(item)?.isMetalFrame &&
  (drawerInternal || !mesh.userData.technicalRole || isUprightProfile(mesh)) &&
  [solidMaterial(mesh)].flat().some(isMetal);

/**
 * Marked meshes count in every item. Unmarked ones count only as boxes or extrusions of a pedestal
 * table, or as cylinders of a metal frame.
 */
function isConstruction(mesh: Mesh, item: ProjectItem): boolean {
  const { partBase, technicalRole, worktopCutPart } = mesh.userData;
  return (
    Boolean(partBase || technicalRole || worktopCutPart) ||
    (item.type === "tableWithPedestal" && isOfType(mesh, "BoxGeometry", "ExtrudeGeometry")) ||
    (familyOf(item)?.isMetalFrame === true && isOfType(mesh, "CylinderGeometry"))
  );
}

type Body = Omit<ConstructionPart, "itemId" | "drawer" | "drawerInternal">;

function bodyOf(mesh: Mesh): Body | null {
  const triangles = worldTriangles(mesh);
  // Without a triangle the bounds would stay infinite, so the mesh is left out.
  if (triangles.length === 0) return null;
  const bounds = boundsOf(triangles.flatMap(({ a, b, c }) => [a, b, c]));
  // A board of 18 × 720 × 560 has one thinnest axis, a leg of 40 × 40 × 700 has two.
  const thinnest = Math.min(...axes.map((axis) => sizeOn(bounds, axis)));
  const shape = shapeOf(mesh);
  const normal = new Vector3();
  // The round side of a cylinder consists of flat facets, and some may happen to be square to an
  // axis. Only the axis it runs along is therefore searched.
  const facesOn = (axis: Axis) =>
    shape === "cylinder" && !runsAlong(cylinderDirection(mesh), axis)
      ? []
      : triangles
          .filter((triangle) => runsAlong(triangle.getNormal(normal), axis))
          .map(({ a, b, c }) => [a, b, c] as const);
  return {
    shape,
    bounds,
    edges: worldEdges(mesh),
    faces: { x: facesOn("x"), y: facesOn("y"), z: facesOn("z") },
    normalAxes: axes.filter((axis) => isSame(sizeOn(bounds, axis), thinnest)),
  };
}

function shapeOf(mesh: Mesh): ConstructionPart["shape"] {
  if (isOfType(mesh, "CylinderGeometry")) return "cylinder";
  return isOfType(mesh, "SphereGeometry") ? "sphere" : "panel";
}

/**
 * Expects a direction of length 1. Either sense counts, and a tilt of up to about 0.8 degrees
 * passes.
 */
const runsAlong = (direction: Vector3, axis: Axis) => Math.abs(direction[axis]) > 0.9999;

/**
 * Without `roundAxis` the direction is y, along which three.js builds its cylinders.
 */
function cylinderDirection({ userData, matrixWorld }: Mesh): Vector3 {
  const direction = new Vector3();
  direction[(userData.roundAxis ?? "y") as Axis] = 1;
  return direction.transformDirection(matrixWorld);
}

/**
 * Reads `matrixWorld` as it stands, so it must be up to date. With an index, every three entries
 * name the corners of a triangle: 36 entries give 12. Without one, the positions are taken in
 * order.
 */
function worldTriangles({ geometry, matrixWorld }: Mesh): Triangle[] {
  const { index, attributes } = geometry;
  const corner = (at: number) =>
    new Vector3()
      .fromBufferAttribute(attributes.position, index ? index.getX(at) : at)
      .applyMatrix4(matrixWorld);
  const cornerCount = (index ?? attributes.position)?.count ?? 0;
  return Array.from(
    { length: cornerCount / 3 },
    (_, face) => new Triangle(corner(3 * face), corner(3 * face + 1), corner(3 * face + 2)),
  );
}

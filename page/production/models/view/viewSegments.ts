/*
 * Turns the models of project items into line segments with bounds, for the room's wireframe, for
 * one element seen from its front and for the technical drawings. Each way finds the models in the
 * scene, takes the world edges of their meshes and ends in `withBounds`, which gives null when
 * there are no edges. Fronts are drawn as they stand, so a caller who wants them shut must shut
 * them first. The technical view adds style arrays that share the index of `segments`.
 */
import { BoxGeometry, Mesh, type Object3D, Vector3 } from "three";
import { baseMaterials } from "../../../elements/view/baseMaterials";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { type BaseColor, boundsOf, type Segment, type ViewSegments } from "../modelRecords";
import {
  baseColorOf,
  countedMeshes,
  drawerGroupsOf,
  furnitureMeshes,
  isMeasured,
  modelOf,
  modelsOf,
  nameTextOf,
  solidMaterial,
  toFrontFrame,
  worldEdges,
} from "./modelMeshes";

/** The edges of the models as they are in the room, open doors included. Null without any. */
export function wireframeSegments(items: readonly ProjectItem[]): ViewSegments | null {
  // At 28 degrees, faces that meet at 26 give no edge here, though they do at the technical view's
  // default of 24.
  const meshes = modelsOf(items).flatMap(countedMeshes);
  return withBounds(meshes.flatMap((mesh) => worldEdges(mesh, 28)));
}

/** The edges of one element as it is seen from its front, however it stands in the room. */
export function elementSegments(item: ProjectItem): ViewSegments | null {
  const model = modelOf(item);
  if (!model) return null;
  const frame = toFrontFrame(item, model);
  const edges = countedMeshes(model).flatMap((mesh) => worldEdges(mesh, 28));
  return withBounds(
    edges.map(([from, to]) => [
      new Vector3().copy(from).applyMatrix4(frame),
      new Vector3().copy(to).applyMatrix4(frame),
    ]),
  );
}

/**
 * A missing flag means no special style, but a missing `isMeasured` counts as measured.
 */
interface StyledEdge {
  segment: Segment;
  isShelf?: boolean;
  isFullBack?: boolean;
  isMeasured?: boolean;
  baseColor?: BaseColor | null;
}

/** The edges of the furniture with their line styles, and a sketch of each drawer box. */
export function technicalViewSegments(items: readonly ProjectItem[]): ViewSegments | null {
  // Segments and styles come from this one list in the same order. Filtering or sorting one of
  // them alone would give edges the wrong style.
  const edges = items.flatMap(styledEdges);
  const segments = edges.map(({ segment }) => segment);
  // Unmeasured edges are still drawn; they only don't widen the bounds.
  const view = withBounds(
    segments,
    segments.filter((_, index) => edges[index].isMeasured !== false),
  );
  return (
    view && {
      ...view,
      shelfEdges: edges.map(({ isShelf = false }) => isShelf),
      fullBackEdges: edges.map(({ isFullBack = false }) => isFullBack),
      segmentBaseColors: edges.map(({ baseColor = null }) => baseColor),
    }
  );
}

const withBounds = (segments: Segment[], measured = segments): ViewSegments | null =>
  segments.length > 0 ? { segments, bounds: boundsOf(measured.flat()) } : null;

function styledEdges(item: ProjectItem): StyledEdge[] {
  const model = modelOf(item);
  if (!model) return [];
  const baseColor = baseColorOf(item);
  const meshEdges = furnitureMeshes(model).flatMap((mesh) => {
    const style = {
      isShelf: isShelf(mesh, item),
      isFullBack: isFullBack(mesh),
      isMeasured: isMeasured(mesh),
      baseColor,
    };
    return worldEdges(mesh).map((segment) => ({ segment, ...style }));
  });
  // The back of a drawer box is placed from the depth, so an item without one gets no box lines.
  const { depth } = item;
  const boxLines = depth
    ? drawerGroupsOf(model).flatMap((group) => drawerBoxLines(group, depth))
    : [];
  return [...meshEdges, ...boxLines.map((segment) => ({ segment }))];
}

/**
 * The role decides before the name does, so a movable shelf is flagged even behind a single door.
 * A missing `doorCount` counts as one door. The second pattern overrules the first, because the
 * name text can include a neighbour's part name.
 */
function isShelf(mesh: Mesh, item: ProjectItem): boolean {
  if (mesh.userData.technicalRole === "movableShelf") return true;
  const hasSingleDoor =
    item.type === "cabinet" && item.model === "DOOR" && (item.doorCount ?? 1) === 1;
  const name = nameTextOf(mesh);
  return (
    !hasSingleDoor &&
    /polic[aeiu]|shelf/i.test(name) &&
    !/pod elementa|strop|korpusna stranica/i.test(name)
  );
}

/**
 * The material is compared by identity, so a copy of the back material doesn't match.
 * `solidMaterial` keeps the answer the same in the wire view.
 */
const isFullBack = (mesh: Mesh): boolean =>
  solidMaterial(mesh) === baseMaterials.back ||
  mesh.userData.technicalRole === "pedestal-full-back" ||
  /puna le[đd]a/i.test(nameTextOf(mesh));

/** Drawer boxes are loaded models without usable edges: three lines suggest their sides and back. */
function drawerBoxLines(drawer: Object3D, elementDepth: number): Segment[] {
  // The first direct child with a box geometry serves as the front, and the lines are placed from
  // its size and position.
  const front = drawer.children.find(
    (child): child is Mesh<BoxGeometry> =>
      child instanceof Mesh && child.geometry instanceof BoxGeometry,
  );
  if (!front) return [];
  const { width, height } = front.geometry.parameters;
  // The box runs from the front towards +z. With a depth of 580 and a front at z -300 it goes from
  // -280 to 235.
  const start = front.position.z + 20;
  const back = elementDepth / 2 - 55;
  if (width < 130 || height < 60 || back - start < 65) return [];
  const halfWidth = Math.max(10, width / 2 - 40);
  // The lines lie a quarter of the front's height above its lower edge, but at most 40 mm: 25 for
  // a height of 100, 40 for 200.
  const y = front.position.y - height / 2 + Math.min(40, 0.25 * height);
  const at = (side: number, z: number) => drawer.localToWorld(new Vector3(side * halfWidth, y, z));
  return [
    [at(-1, start), at(-1, back)],
    [at(1, start), at(1, back)],
    [at(-1, back), at(1, back)],
  ];
}

import { type Mesh, Vector3 } from "three";
import type { Point3 } from "../../../elements/geometry";
import { meshesOf } from "../../../elements/view/attachModels";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import { workspace } from "../../../shell/view/workspaceState";
import type { WallFeatures } from "../../wallOutline";
import { envelopeCorners, itemById, meshBoxCorners } from "../itemPoints";
import { type ClientPoint, nearestOnSegment, Screen } from "../screen";

/** A corner or anchor near the pointer; the distance is in pixels. */
interface PickedPoint {
  point: Point3;
  distance: number;
  itemId?: string;
}

interface PickedEdge {
  a: Vector3;
  b: Vector3;
  point: Vector3;
  mesh: Mesh;
  distance: number;
}

const screenAt = (event: ClientPoint) =>
  new Screen(workspace.camera, workspace.renderer.domElement, event);

/** The candidate nearest to the pointer; of equal ones the first. */
export function pickPoint<Candidate extends { point: Point3 }>(
  event: ClientPoint,
  candidates: Iterable<Candidate>,
  radius: number,
): (Candidate & { distance: number }) | null {
  const screen = screenAt(event);
  let best: (Candidate & { distance: number }) | null = null;
  for (const candidate of candidates) {
    const distance = screen.distanceTo(candidate.point);
    if (distance === null || distance > radius || (best && distance >= best.distance)) continue;
    best = { ...candidate, distance };
  }
  return best;
}

function pickEnvelopeCorner(event: ClientPoint, itemId: string, radius = 26) {
  const item = itemById(itemId);
  const corners = item ? envelopeCorners(item) : [];
  return pickPoint(
    event,
    corners.map((point) => ({ point })),
    radius,
  );
}

/** The nearest envelope corner of any item. */
function pickAnyEnvelopeCorner(event: ClientPoint, radius = 26) {
  const corners = workspace.currentProject.items.flatMap((item) =>
    envelopeCorners(item).map((point) => ({ point, itemId: item.id })),
  );
  return pickPoint(event, corners, radius);
}

/** Half the width of a marked point. */
const markerReach = 14;

/**
 * The corner about which an item would be turned. Where items share a corner, it is the selected one's,
 * whose points are marked.
 */
export function pickTurningCorner(event: ClientPoint, radius = 26) {
  const itemId = workspace.currentProject.selected;
  const own = itemId && pickEnvelopeCorner(event, itemId, markerReach);
  return own ? { ...own, itemId } : pickAnyEnvelopeCorner(event, radius);
}

const partMeshes = (itemId: string): Mesh[] => {
  const model = elementModelOf(itemId);
  return model ? meshesOf(model).filter(({ userData }) => !userData.isOutline) : [];
};

function pickMeshCorner(event: ClientPoint, itemId: string, radius = 18) {
  const corners = partMeshes(itemId).flatMap((mesh) =>
    meshBoxCorners(mesh).map((point) => ({ point, mesh })),
  );
  return pickPoint(event, corners, radius);
}

/** A corner of the item's envelope or of one of its parts, whichever is nearer. */
export function pickItemCornerPoint(
  event: ClientPoint,
  itemId: string,
  radius = 26,
): PickedPoint | null {
  const envelope = pickEnvelopeCorner(event, itemId, radius);
  const mesh = pickMeshCorner(event, itemId, radius);
  return envelope && (!mesh || envelope.distance <= mesh.distance) ? envelope : mesh;
}

/** Corners of a box whose places differ in one coordinate. */
const boxEdges = [
  [0, 1],
  [0, 2],
  [0, 4],
  [1, 3],
  [1, 5],
  [2, 3],
  [2, 6],
  [3, 7],
  [4, 5],
  [4, 6],
  [5, 7],
  [6, 7],
] as const;

export function pickMeshEdge(event: ClientPoint, itemId: string, radius = 10): PickedEdge | null {
  const screen = screenAt(event);
  let best: PickedEdge | null = null;
  for (const mesh of partMeshes(itemId)) {
    const corners = meshBoxCorners(mesh);
    const pixels = corners.map((corner) => screen.project(corner));
    for (const [from, to] of boxEdges) {
      const [start, end] = [pixels[from], pixels[to]];
      if (!start || !end) continue;
      const { t, distance } = nearestOnSegment(screen.pointer, start, end);
      if (distance > radius || (best && distance >= best.distance)) continue;
      const [a, b] = [corners[from], corners[to]];
      best = { a, b, point: a.clone().lerp(b, t), mesh, distance };
    }
  }
  return best;
}

/** The nearest point of a wall's corner or edge; a corner wins unless an edge is strictly nearer. */
export function pickWallFeature(
  event: ClientPoint,
  { points, edges }: WallFeatures,
  pointRadius = 26,
  edgeRadius = 12,
): PickedPoint | null {
  const screen = screenAt(event);
  let best: PickedPoint | null = pickPoint(
    event,
    points.map((point) => ({ point })),
    pointRadius,
  );
  for (const { a, b } of edges) {
    const [start, end] = [screen.project(a), screen.project(b)];
    if (!start || !end) continue;
    const { t, distance } = nearestOnSegment(screen.pointer, start, end);
    if (distance > edgeRadius || (best && distance >= best.distance)) continue;
    best = { point: new Vector3().copy(a).lerp(b, t), distance };
  }
  return best;
}

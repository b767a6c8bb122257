import {
  type Camera,
  type Intersection,
  Matrix3,
  Matrix4,
  Mesh,
  type Object3D,
  Plane,
  Raycaster,
  Vector3,
} from "three";
import { type ClientPoint, nearestOnSegment, Screen, type ViewElement } from "../screen";
import { meshFeatureEdges } from "./featureEdges";
import type { SnapResult } from "./snapResult";

/** How near the pointer must be, in pixels; corners come before middles, middles before edges. */
const reach = { vertex: 10, midpoint: 9, edge: 8 } as const;
const rank = { vertex: 0, midpoint: 1, edge: 2 } as const;
const rectMargin = 12;

interface Candidate extends SnapResult {
  kind: keyof typeof reach;
  distance: number;
}

interface PickOptions {
  /** Where a measurement begins. */
  start?: Vector3 | null;
  /** False for a corner, middle or edge that is passed over. */
  counts?(snap: SnapResult): boolean;
}

/** Finds the exact point of the model that the user means. World matrices must be up to date. */
export class SnapPicker {
  private readonly ray = new Raycaster();
  private readonly visibilityRay = new Raycaster();

  pick(
    event: ClientPoint,
    camera: Camera,
    element: ViewElement,
    meshes: readonly Mesh[],
    { start = null, counts = () => true }: PickOptions = {},
  ): SnapResult | null {
    const screen = new Screen(camera, element, event);
    // Only a mesh near the pointer can hide a point near the pointer, so the others are skipped.
    const near = meshes.filter((mesh) => isNearPointer(mesh, screen));
    if (near.length === 0) return null;
    screen.aim(this.ray.ray);
    const [hit] = this.ray.intersectObjects(near, false) as (Intersection | undefined)[];

    const candidates = near
      .flatMap((mesh) => featuresNear(mesh, screen, this.ray))
      .sort((a, b) => rank[a.kind] - rank[b.kind] || a.distance - b.distance);
    const feature = candidates.find(
      (candidate) => counts(candidate) && this.isVisible(candidate.point, screen, near),
    );
    if (feature) return hit ? { ...feature, hit } : feature;
    return hit ? snapToFace(hit, start) : null;
  }

  /** The mesh that hid one candidate mostly hides the next one too, so it is tested first. */
  private isVisible(point: Vector3, screen: Screen, meshes: Mesh[]): boolean {
    const { ray } = this.visibilityRay;
    screen.aim(ray, screen.project(point)!);
    this.visibilityRay.far = point.distanceTo(ray.origin) - 0.05;
    const hides = (mesh: Mesh) => this.visibilityRay.intersectObject(mesh, false).length > 0;
    const hider = meshes.findIndex(hides);
    if (hider > 0) meshes.unshift(...meshes.splice(hider, 1));
    return hider < 0;
  }
}

const toClip = new Matrix4();
const toPlace = new Vector3();

/** False when the pointer is well outside the rectangle that the mesh can cover. */
function isNearPointer(mesh: Mesh, { viewProjection, width, height, pointer }: Screen): boolean {
  if (!mesh.geometry.boundingBox) mesh.geometry.computeBoundingBox();
  const { min, max } = mesh.geometry.boundingBox!;
  const m = toClip.multiplyMatrices(viewProjection, mesh.matrixWorld).elements;
  let [left, right, bottom, top] = [
    Number.POSITIVE_INFINITY,
    Number.NEGATIVE_INFINITY,
    Number.POSITIVE_INFINITY,
    Number.NEGATIVE_INFINITY,
  ];
  let inDepth = false;
  for (let corner = 0; corner < 8; corner++) {
    const x = corner & 1 ? max.x : min.x;
    const y = corner & 2 ? max.y : min.y;
    const z = corner & 4 ? max.z : min.z;
    const w = m[3] * x + m[7] * y + m[11] * z + m[15];
    // Partly behind the camera, so its projected rectangle is meaningless.
    if (w <= 0) return true;
    const [u, v] = [m[0] * x + m[4] * y + m[8] * z + m[12], m[1] * x + m[5] * y + m[9] * z + m[13]];
    if (Math.abs(m[2] * x + m[6] * y + m[10] * z + m[14]) <= w) inDepth = true;
    left = Math.min(left, u / w);
    right = Math.max(right, u / w);
    bottom = Math.min(bottom, v / w);
    top = Math.max(top, v / w);
  }
  return (
    inDepth &&
    pointer.x >= ((left + 1) * width) / 2 - rectMargin &&
    pointer.x <= ((right + 1) * width) / 2 + rectMargin &&
    pointer.y >= ((1 - top) * height) / 2 - rectMargin &&
    pointer.y <= ((1 - bottom) * height) / 2 + rectMargin
  );
}

/** Pixels of the vertices of one mesh; reused, since a fitting has thousands. NaN: out of view. */
let xs = new Float64Array(1024);
let ys = new Float64Array(1024);

function projectVertices(vertices: readonly Vector3[], mesh: Mesh, screen: Screen) {
  if (vertices.length > xs.length) {
    xs = new Float64Array(2 * vertices.length);
    ys = new Float64Array(2 * vertices.length);
  }
  const m = toClip.multiplyMatrices(screen.viewProjection, mesh.matrixWorld).elements;
  for (let index = 0; index < vertices.length; index++) {
    const { x, y, z } = vertices[index];
    const w = m[3] * x + m[7] * y + m[11] * z + m[15];
    const depth = (m[2] * x + m[6] * y + m[10] * z + m[14]) / w;
    const isInView = depth >= -1 && depth <= 1;
    const right = (m[0] * x + m[4] * y + m[8] * z + m[12]) / w;
    const up = (m[1] * x + m[5] * y + m[9] * z + m[13]) / w;
    xs[index] = isInView ? ((right + 1) * screen.width) / 2 : Number.NaN;
    ys[index] = ((1 - up) * screen.height) / 2;
  }
}

function featuresNear(mesh: Mesh, screen: Screen, { ray }: Raycaster): Candidate[] {
  const { segments, vertices } = meshFeatureEdges(mesh.geometry);
  const { pointer } = screen;
  const inRoom = (index: number) => vertices[index].clone().applyMatrix4(mesh.matrixWorld);
  const found: Candidate[] = [];
  const offer = (kind: Candidate["kind"], point: Vector3, ends?: { a: Vector3; b: Vector3 }) => {
    const distance = screen.distanceTo(point);
    if (distance !== null && distance <= reach[kind]) {
      found.push({ kind, point, mesh, distance, ...ends });
    }
  };
  projectVertices(vertices, mesh, screen);
  for (let index = 0; index < vertices.length; index++) {
    const [right, down] = [xs[index] - pointer.x, ys[index] - pointer.y];
    if (right * right + down * down <= reach.vertex ** 2) offer("vertex", inRoom(index));
  }
  for (const [from, to] of segments) {
    // Most edges are far away; only the others are worth more than four comparisons.
    if (!(Math.min(xs[from], xs[to]) <= pointer.x + 10)) continue;
    if (!(Math.max(xs[from], xs[to]) >= pointer.x - 10)) continue;
    if (Math.min(ys[from], ys[to]) > pointer.y + 10) continue;
    if (Math.max(ys[from], ys[to]) < pointer.y - 10) continue;
    const start = { x: xs[from], y: ys[from] };
    const end = { x: xs[to], y: ys[to] };
    const { distance, lengthSquared } = nearestOnSegment(pointer, start, end);
    // An edge seen end-on has no length to choose a point from.
    if (lengthSquared < 1 || distance > 10) continue;
    const ends = { a: inRoom(from), b: inRoom(to) };
    offer("midpoint", ends.a.clone().lerp(ends.b, 0.5), ends);
    const nearest = new Vector3();
    ray.distanceSqToSegment(ends.a, ends.b, undefined, nearest);
    offer("edge", nearest, ends);
  }
  return found;
}

function snapToFace(hit: Intersection, start: Vector3 | null): SnapResult {
  const mesh = hit.object as Mesh;
  const normal = worldNormal(hit);
  const found = { mesh, hit, normal };
  if (!start || Math.abs(normal.dot(toPlace.subVectors(start, hit.point))) <= 0.001) {
    return { kind: "face", point: hit.point.clone(), ...found };
  }
  const foot = perpendicularFootOnFace(start, hit);
  return foot
    ? { kind: "perpendicular", point: foot.point, ...found }
    : { kind: "outside", point: hit.point.clone(), ...found };
}

const normalMatrix = new Matrix3();

/** The hit face's normal in the room. */
export function worldNormal({ face, object }: Intersection): Vector3 {
  if (!face) return new Vector3(0, 1, 0);
  return face.normal
    .clone()
    .applyMatrix3(normalMatrix.getNormalMatrix(object.matrixWorld))
    .normalize();
}

const probe = new Raycaster();

/** The foot of the perpendicular from a point onto a hit face; null when it falls beside the mesh. */
export function perpendicularFootOnFace(
  point: Vector3 | null,
  hit: Intersection | undefined,
): { point: Vector3; normal: Vector3; plane: Plane } | null {
  if (!point || !hit?.face) return null;
  const normal = worldNormal(hit);
  const plane = new Plane().setFromNormalAndCoplanarPoint(normal, hit.point);
  const foot = plane.projectPoint(point, new Vector3());
  probe.ray.origin.copy(foot).addScaledVector(normal, 0.01);
  probe.ray.direction.copy(normal).negate();
  probe.far = 0.02;
  const isOnFace = probe
    .intersectObject(hit.object, false)
    .some(
      (touched) =>
        touched.point.distanceTo(foot) < 0.001 &&
        Math.abs(worldNormal(touched).dot(normal)) > 0.99999,
    );
  return isOnFace ? { point: foot, normal, plane } : null;
}

const noSnapMarks = ["isOutline", "interactionSurface", "cncDebugMarker"];

/** The visible meshes under these objects that a tool may snap to, each once. */
export function collectSnapMeshes(roots: readonly (Object3D | null | undefined)[]): Mesh[] {
  const meshes = new Set<Mesh>();
  const visit = (object: Object3D) => {
    if (!object.visible) return;
    if (
      object instanceof Mesh &&
      object.geometry.attributes.position &&
      !noSnapMarks.some((mark) => object.userData[mark])
    ) {
      meshes.add(object);
    }
    for (const child of object.children) visit(child);
  };
  for (const root of roots) if (root && isShown(root)) visit(root);
  return [...meshes];
}

/** Ray casts hit hidden objects too, so their hits must be filtered with this. */
export function isShown(object: Object3D): boolean {
  for (let part: Object3D | null = object; part; part = part.parent) {
    if (!part.visible) return false;
  }
  return true;
}

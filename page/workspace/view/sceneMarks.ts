/*
 * Builds the lines and balls that tools lay over the room, and clears them away again. Materials
 * and ball shapes are kept in module-wide maps and shared by marks with equal settings, while a
 * line gets a geometry of its own. That split decides the cleanup: emptying a group frees the
 * geometry of its lines and leaves everything shared for later marks.
 */
import {
  BufferGeometry,
  type Group,
  Line,
  LineBasicMaterial,
  LineDashedMaterial,
  Mesh,
  MeshBasicMaterial,
  SphereGeometry,
  type Vector3,
} from "three";

/** Lines and points that tools draw over everything else in the room. */

const overEverything = { depthTest: false, toneMapped: false, transparent: true } as const;
/**
 * Holds plain and dashed materials together. Plain keys are color and opacity joined, as in
 * "#ffc4001"; dashed keys contain bars, which keeps the two kinds apart.
 */
const lineMaterials = new Map<string, LineBasicMaterial>();
const pointMaterials = new Map<string, MeshBasicMaterial>();

/**
 * Hands out the same object for every request with an equal key, so changing a returned material
 * changes all marks that use it.
 */
function remembered<Value>(known: Map<string, Value>, key: string, make: () => Value): Value {
  const value = known.get(key) ?? make();
  known.set(key, value);
  return value;
}

export function markLine(points: Vector3[], color: string, renderOrder: number, opacity = 1): Line {
  const material = remembered(
    lineMaterials,
    `${color}${opacity}`,
    () => new LineBasicMaterial({ color, opacity, ...overEverything }),
  );
  const line = new Line(new BufferGeometry().setFromPoints(points), material);
  line.renderOrder = renderOrder;
  return line;
}

/** Dash and gap are millimetres along the line. */
export function markDashedLine(
  points: Vector3[],
  color: string,
  renderOrder: number,
  [dashSize, gapSize]: readonly [dash: number, gap: number],
): Line {
  // A dashed material reads each vertex's distance along the line, so the distances must be
  // computed again if the points change.
  const line = markLine(points, color, renderOrder).computeLineDistances();
  line.material = remembered(
    lineMaterials,
    `${color}|${dashSize}|${gapSize}`,
    () => new LineDashedMaterial({ color, dashSize, gapSize, ...overEverything }),
  );
  return line;
}

const spheres = new Map<string, SphereGeometry>();

/** A ball; the render loop keeps it equally large on the screen. */
export function markPoint(point: Vector3, color: string, renderOrder: number, radius = 5): Mesh {
  const geometry = remembered(spheres, `${radius}`, () => new SphereGeometry(radius, 12, 8));
  const mesh = new Mesh(geometry, pointMaterial(color));
  mesh.position.copy(point);
  mesh.renderOrder = renderOrder;
  return mesh;
}

export const pointMaterial = (color: string): MeshBasicMaterial =>
  remembered(pointMaterials, color, () => new MeshBasicMaterial({ color, ...overEverything }));

/** Removes the tools' marks; only lines own their geometry. */
export function emptyGroup(group: Group): void {
  for (const object of group.children) if (object instanceof Line) object.geometry.dispose();
  group.clear();
}

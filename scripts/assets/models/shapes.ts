/*
 * Turns sizes, points and outlines into three.js geometries, each paired with the name of a
 * finish. Most makers build their body around the origin, turn it if needed and then move it, so
 * that positions end up in the vertices and a part carries no transform of its own. Lists of parts
 * can afterwards be named, moved or mirrored; these steps return new lists and leave the given
 * parts as they were.
 */
import {
  BoxGeometry,
  BufferGeometry,
  CatmullRomCurve3,
  CylinderGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  LatheGeometry,
  Path,
  Quaternion,
  Shape,
  TubeGeometry,
  Vector2,
  Vector3,
} from "three";

/** Surface of a model part; colours as on screen, "#rrggbb". */
export interface Finish {
  readonly color: string;
  readonly metalness?: number;
  readonly roughness?: number;
  readonly opacity?: number;
  readonly glow?: string;
}

/**
 * `satisfies` checks the entries but keeps their keys, so FinishName is the exact list of names
 * and a misspelt finish fails the type check.
 */
export const finishes = {
  white: { color: "#f1f0ec", roughness: 0.55 },
  offWhite: { color: "#e4e3de", roughness: 0.6 },
  grey: { color: "#9a9d9e", roughness: 0.6 },
  darkGrey: { color: "#53575a", roughness: 0.6 },
  black: { color: "#1f2224", roughness: 0.6 },
  rubber: { color: "#2b2d2f", roughness: 0.9 },
  blackGlass: { color: "#14171a", metalness: 0.1, roughness: 0.12 },
  darkWindow: { color: "#23292d", metalness: 0.1, roughness: 0.18 },
  paneGlass: { color: "#dfeaee", metalness: 0, roughness: 0.12 },
  steel: { color: "#c3c7ca", metalness: 0.6, roughness: 0.38 },
  darkSteel: { color: "#8b9094", metalness: 0.6, roughness: 0.42 },
  chrome: { color: "#d6dadd", metalness: 0.8, roughness: 0.2 },
  zinc: { color: "#b7bcc2", metalness: 0.5, roughness: 0.42 },
  castIron: { color: "#26282a", metalness: 0.2, roughness: 0.75 },
  rattan: { color: "#9a7a55", roughness: 0.85 },
  felt: { color: "#55565a", roughness: 0.95 },
  doorLeaf: { color: "#ecebe5", roughness: 0.6 },
  shadowGap: { color: "#8b8e8c", roughness: 0.9 },
  display: { color: "#182a31", roughness: 0.2, glow: "#1d4a59" },
  heatZone: { color: "#4a5054", metalness: 0.1, roughness: 0.25 },
  slat: { color: "#d9d4c7", roughness: 0.7 },
} satisfies Record<string, Finish>;

export type FinishName = keyof typeof finishes;

export interface Part {
  readonly geometry: BufferGeometry;
  readonly finish: FinishName;
  /** Parts of one finish and one name become one mesh. */
  readonly name?: string;
  /** Values for the loader to put into the mesh's user data. */
  readonly extras?: Readonly<Record<string, string | boolean>>;
}

type Point = readonly [number, number, number];
type Axis = "x" | "y" | "z";

/**
 * Moves the given geometry itself and returns it, so it must be handed one that nobody else holds.
 */
function at(geometry: BufferGeometry, [x, y, z]: Point): BufferGeometry {
  return geometry.translate(x, y, z);
}

/** Turns a shape that stands along y so that it lies along the wanted axis. */
function along(geometry: BufferGeometry, axis: Axis): BufferGeometry {
  // Both turns take the upper end (+y) to the positive end of the new axis. That matters for
  // bodies whose two ends differ.
  if (axis === "x") return geometry.rotateZ(-Math.PI / 2);
  return axis === "z" ? geometry.rotateX(Math.PI / 2) : geometry;
}

/** Box by size and centre. */
export function box(finish: FinishName, size: Point, centre: Point): Part {
  return { finish, geometry: at(new BoxGeometry(...size), centre) };
}

/** Box between two corners. */
export function block(finish: FinishName, [x, y, z]: Point, [toX, toY, toZ]: Point): Part {
  // The first corner must be the lower one on each axis, or a size turns negative. From −515 to
  // −457 gives size 58 and centre −486.
  return box(finish, [toX - x, toY - y, toZ - z], [(x + toX) / 2, (y + toY) / 2, (z + toZ) / 2]);
}

export function rod(
  finish: FinishName,
  radius: number,
  length: number,
  axis: Axis,
  centre: Point,
  segments = 16,
): Part {
  const geometry = new CylinderGeometry(radius, radius, length, segments);
  // Turning comes before moving: the turn is about the origin and would otherwise swing the centre
  // away too.
  return { finish, geometry: at(along(geometry, axis), centre) };
}

/** Truncated cone along y; `bottom` and `top` are radii. */
export function cone(
  finish: FinishName,
  bottom: number,
  top: number,
  height: number,
  centre: Point,
  segments = 16,
): Part {
  // CylinderGeometry wants the top radius first, the reverse of this function's order.
  return { finish, geometry: at(new CylinderGeometry(top, bottom, height, segments), centre) };
}

/** Straight wires from point to point. */
export function wire(
  finish: FinishName,
  radius: number,
  points: readonly Point[],
  segments = 6,
): Part[] {
  // Leaving out the first point pairs each end with the point before it at the same index: four
  // points give three rods, a single point gives none.
  return points.slice(1).map((end, index) => {
    const from = new Vector3(...points[index]!);
    const way = new Vector3(...end).sub(from);
    const geometry = new CylinderGeometry(radius, radius, way.length(), segments);
    // This changes `from` itself, so `way` has to be worked out before. The length likewise had to
    // be read before `normalize` below shrinks `way` to 1.
    const middle = from.addScaledVector(way, 0.5);
    geometry.applyQuaternion(new Quaternion().setFromUnitVectors(up, way.normalize()));
    return { finish, geometry: at(geometry, [middle.x, middle.y, middle.z]) };
  });
}

/**
 * Direction in which a new cylinder stands. It is read when `wire` runs, after the module has
 * loaded, so it may be declared below it.
 */
const up = new Vector3(0, 1, 0);

/** Smoothly bent tube through the points. */
export function bentTube(
  finish: FinishName,
  radius: number,
  points: readonly Point[],
  steps = 16,
): Part {
  const curve = new CatmullRomCurve3(points.map((point) => new Vector3(...point)));
  // `steps` counts the pieces over the whole length, not between two points; the tube has 8 sides
  // and open ends.
  return { finish, geometry: new TubeGeometry(curve, steps, radius, 8) };
}

export type Outline = readonly (readonly [number, number])[];

/** Rectangle with round corners, centred on the origin. */
export function roundedOutline(width: number, height: number, radius: number, steps = 4): Outline {
  // The corners run from +x towards +y and on around, `steps` + 1 for each arc, so 4 steps give
  // 20. The radius may be at most half the shorter side; at exactly half, neighbouring arcs repeat
  // a point.
  const points: [number, number][] = [];
  for (const [sx, sy, start] of [
    [1, 1, 0],
    [-1, 1, 90],
    [-1, -1, 180],
    [1, -1, 270],
  ] as const)
    for (let step = 0; step <= steps; step++) {
      // Degrees to radians: the second arc with 4 steps starts at 90° and reaches 135° at step 2.
      const angle = ((start + (90 * step) / steps) * Math.PI) / 180;
      points.push([
        sx * (width / 2 - radius) + radius * Math.cos(angle),
        sy * (height / 2 - radius) + radius * Math.sin(angle),
      ]);
    }
  return points;
}

/**
 * Outline drawn out along an axis, its middle at `centre`. The outline's two numbers are (x, y)
 * along z, (x, z) along y and (z, y) along x.
 */
export function profile(
  finish: FinishName,
  outline: Outline,
  length: number,
  axis: Axis,
  centre: Point,
  holes: readonly Outline[] = [],
): Part {
  const shape = new Shape(outline.map(([a, b]) => new Vector2(a, b)));
  for (const hole of holes) shape.holes.push(new Path(hole.map(([a, b]) => new Vector2(a, b))));
  const geometry = new ExtrudeGeometry(shape, { depth: length, bevelEnabled: false });
  // The extrusion starts at z = 0. Centring it first keeps its middle at the origin through the
  // turns below, which send its far end towards −x or −y.
  geometry.translate(0, 0, -length / 2);
  if (axis === "x") geometry.rotateY(-Math.PI / 2);
  if (axis === "y") geometry.rotateX(Math.PI / 2);
  return { finish, geometry: at(geometry, centre) };
}

/** Straight walls between two outlines (x, z) of as many corners, open below and above. */
export function loft(
  finish: FinishName,
  lower: Outline,
  upper: Outline,
  low: number,
  high: number,
): Part {
  const corners: number[] = [];
  // Twice the signed area of the lower outline; its sign tells which way round the corners run.
  // The square (0,0), (1,0), (1,1), (0,1) gives 2.
  const turn = lower.reduce((sum, [x, z], index) => {
    const [nextX, nextZ] = lower[(index + 1) % lower.length]!;
    return sum + x * nextZ - nextX * z;
  }, 0);
  lower.forEach((_, index) => {
    const next = (index + 1) % lower.length;
    // Swapping the two ends for the other direction makes the walls look outwards whichever way
    // the outline was written. The upper outline must run the same way as the lower one, since
    // corners are paired by index.
    const [from, to] = turn > 0 ? [index, next] : [next, index];
    const a = [lower[from]![0], low, lower[from]![1]];
    const b = [lower[to]![0], low, lower[to]![1]];
    const c = [upper[to]![0], high, upper[to]![1]];
    const d = [upper[from]![0], high, upper[from]![1]];
    // Two triangles for each wall, with corners of their own. As nothing is shared, the computed
    // normals stay flat and the edges sharp.
    corners.push(...a, ...c, ...b, ...a, ...d, ...c);
  });
  const geometry = new BufferGeometry();
  geometry.setAttribute("position", new Float32BufferAttribute(corners, 3));
  geometry.computeVertexNormals();
  return { finish, geometry };
}

/** Body of revolution; the outline's numbers are (radius, place along the axis), upwards. */
export function turnedBody(
  finish: FinishName,
  outline: Outline,
  axis: Axis,
  centre: Point,
  segments = 20,
): Part {
  // The outline is turned about y. Running it downwards would make the faces look inwards.
  const geometry = new LatheGeometry(
    outline.map(([radius, place]) => new Vector2(radius, place)),
    segments,
  );
  return { finish, geometry: at(along(geometry, axis), centre) };
}

/**
 * The copies share their geometry with the given parts. Calling it without `extras` clears those
 * set earlier.
 */
export function named(parts: readonly Part[], name: string, extras?: Part["extras"]): Part[] {
  return parts.map((part) => ({ ...part, name, extras }));
}

export function moved(parts: readonly Part[], x: number, y: number, z: number): Part[] {
  // Cloning leaves the source in place, so one list can be set down at several spots.
  return parts.map((part) => ({ ...part, geometry: part.geometry.clone().translate(x, y, z) }));
}

/** The same parts for the other side; the corners are reversed so that faces still look outwards. */
export function mirrored(parts: readonly Part[]): Part[] {
  return parts.map((part) => {
    // Each triangle needs its own three corners, because a swap in shared ones would spoil the
    // neighbours. Both ways yield a fresh geometry.
    const source = part.geometry.index ? part.geometry.toNonIndexed() : part.geometry.clone();
    const position = source.getAttribute("position");
    const normal = source.getAttribute("normal");
    for (const attribute of [position, normal])
      for (let corner = 0; corner < attribute.count; corner += 3)
        for (let axis = 0; axis < 3; axis++) {
          // Negating x alone would turn the triangles inside out. (0,0), (1,0), (0,1) faces +z;
          // with the last two swapped and x negated, (0,0), (0,1), (−1,0) still does.
          const second = attribute.getComponent(corner + 1, axis);
          attribute.setComponent(corner + 1, axis, attribute.getComponent(corner + 2, axis));
          attribute.setComponent(corner + 2, axis, second);
        }
    for (const attribute of [position, normal])
      for (let corner = 0; corner < attribute.count; corner++)
        attribute.setX(corner, -attribute.getX(corner));
    return { ...part, geometry: source };
  });
}

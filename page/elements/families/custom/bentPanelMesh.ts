import type { EvaluatedPart } from "./customRecords";

type BentPanel = Pick<
  EvaluatedPart,
  | "first"
  | "second"
  | "thickness"
  | "radius"
  | "radiusHeight"
  | "developedFirst"
  | "developedSecond"
>;

interface BentPanelMesh {
  /** x, y and z of each vertex: first the inner face, then the outer one, row by row from the bottom. */
  positions: number[];
  indices: number[];
  /** Pairs of vertex indices along the panel's edges. */
  edges: number[];
  size: EvaluatedPart["size"];
}

/** One direction of the panel's middle surface; a straight one has no radius. */
interface Bend {
  length: number;
  radius: number | null;
}

function bendsOf(panel: BentPanel): [across: Bend, up: Bend] {
  const bend = (length: number, inner = 0) => ({
    length,
    radius: inner > 0 ? inner + panel.thickness / 2 : null,
  });
  return [
    bend(panel.developedSecond ?? panel.second, panel.radius),
    bend(panel.developedFirst ?? panel.first, panel.radiusHeight),
  ];
}

/** Always even, so that the middle of the bend is a vertex. `detail` below 1 makes the mesh coarser. */
function segmentsOf({ length, radius }: Bend, detail: number): number {
  return radius ? 2 * Math.ceil((Math.max(12, (length / radius) * 64) * detail) / 2) : 1;
}

export function bentPanelTriangles(panel: BentPanel, detail = 1): number {
  const [columns, rows] = bendsOf(panel).map((bend) => segmentsOf(bend, detail));
  return 4 * (columns * rows + columns + rows);
}

/** The extremes lie at the ends and the middle of both directions, so the coarsest mesh has them all. */
export const bentPanelSize = (panel: BentPanel): EvaluatedPart["size"] =>
  bentPanelMesh(panel, Number.MIN_VALUE).size;

/** The panel's middle lies at the origin, and its edges bend towards -z. */
export function bentPanelMesh(panel: BentPanel, detail = 1): BentPanelMesh {
  const [across, up] = bendsOf(panel).map((bend) => samples(bend, segmentsOf(bend, detail)));
  const positions: number[] = [];
  for (const offset of [-panel.thickness / 2, panel.thickness / 2]) {
    for (const v of up) {
      for (const u of across) {
        const normal = [u.sin * v.cos, u.cos * v.sin, u.cos * v.cos];
        const scale = offset / Math.hypot(...normal);
        positions.push(
          u.place + normal[0] * scale,
          v.place + normal[1] * scale,
          u.sag + v.sag + normal[2] * scale,
        );
      }
    }
  }
  const [w, h, d] = [0, 1, 2].map((axis) => extentAlong(positions, axis));
  return { positions, ...connect(across.length, up.length), size: { w, h, d } };
}

function samples({ length, radius }: Bend, segments: number) {
  return Array.from({ length: segments + 1 }, (_, step) => {
    const along = length * (step / segments - 0.5);
    if (!radius) return { place: along, sag: 0, sin: 0, cos: 1 };
    const [sin, cos] = [Math.sin(along / radius), Math.cos(along / radius)];
    return { place: radius * sin, sag: radius * (cos - 1), sin, cos };
  });
}

function extentAlong(positions: readonly number[], axis: number): number {
  let [min, max] = [positions[axis], positions[axis]];
  for (let index = axis; index < positions.length; index += 3) {
    min = Math.min(min, positions[index]);
    max = Math.max(max, positions[index]);
  }
  return max - min;
}

/** The triangles of both faces and of the rim between them, for a grid of vertices. */
function connect(columns: number, rows: number): Pick<BentPanelMesh, "indices" | "edges"> {
  const outer = columns * rows;
  const indices: number[] = [];
  const addQuad = (a: number, b: number, c: number, d: number) => indices.push(a, b, c, a, c, d);
  for (let row = 0; row < rows - 1; row++) {
    for (let at = row * columns; at < (row + 1) * columns - 1; at++) {
      addQuad(at, at + columns, at + columns + 1, at + 1);
      addQuad(outer + at, outer + at + 1, outer + at + columns + 1, outer + at + columns);
    }
  }
  const edges: number[] = [];
  let from = 0;
  // Counter-clockwise round the rim, seen from the outer face.
  for (const [step, count] of [
    [1, columns],
    [columns, rows],
    [-1, columns],
    [-columns, rows],
  ]) {
    edges.push(from, outer + from);
    for (let taken = 1; taken < count; taken++) {
      const to = from + step;
      addQuad(from, to, outer + to, outer + from);
      edges.push(from, to, outer + from, outer + to);
      from = to;
    }
  }
  return { indices, edges };
}

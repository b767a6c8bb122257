import { type BufferGeometry, EdgesGeometry, Vector3 } from "three";

/** The edges and corners that a tool can snap to, in the geometry's own frame. */
export interface FeatureEdges {
  segments: readonly (readonly [Vector3, Vector3])[];
  vertices: readonly Vector3[];
}

const cache = new WeakMap<BufferGeometry, FeatureEdges>();

/** Once for each geometry: a changed shape is always another object. */
export function meshFeatureEdges(geometry: BufferGeometry): FeatureEdges {
  let edges = cache.get(geometry);
  if (!edges) {
    edges = readEdges(geometry);
    cache.set(geometry, edges);
  }
  return edges;
}

function readEdges(geometry: BufferGeometry): FeatureEdges {
  const lines = new EdgesGeometry(geometry, 1);
  const positions = lines.getAttribute("position");
  const vertices = new Map<string, Vector3>();
  const end = (index: number) => {
    const point = new Vector3().fromBufferAttribute(positions, index);
    const key = point
      .toArray()
      .map((value) => Math.round(value * 100_000))
      .join();
    const known = vertices.get(key);
    if (!known) vertices.set(key, point);
    return known ?? point;
  };
  const segments: [Vector3, Vector3][] = [];
  for (let index = 0; index < positions.count; index += 2) {
    segments.push([end(index), end(index + 1)]);
  }
  lines.dispose();
  return { segments, vertices: [...vertices.values()] };
}

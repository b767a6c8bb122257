import { type BufferGeometry, EdgesGeometry, Vector3 } from "three";

/** The edges and corners that a tool can snap to, in the geometry's own frame. */
interface FeatureEdges {
  vertices: readonly Vector3[];
  /** Each edge as the indices of its two vertices. */
  segments: readonly (readonly [number, number])[];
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
  const vertices: Vector3[] = [];
  const places = new Map<string, number>();
  const endAt = (index: number) => {
    const point = new Vector3().fromBufferAttribute(positions, index);
    const key = point
      .toArray()
      .map((value) => Math.round(value * 100_000))
      .join();
    const place = places.get(key) ?? vertices.push(point) - 1;
    places.set(key, place);
    return place;
  };
  const segments: [number, number][] = [];
  for (let index = 0; index < positions.count; index += 2) {
    segments.push([endAt(index), endAt(index + 1)]);
  }
  lines.dispose();
  return { vertices, segments };
}

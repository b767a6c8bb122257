/*
 * Turns loose parts into compact meshes of plain number arrays. Parts are grouped, stripped to
 * positions and normals, merged and rounded to three decimals; two helpers give the colours and
 * extents that a file's description needs.
 */
import { type BufferGeometry, Color } from "three";
import { mergeGeometries, mergeVertices } from "three/examples/jsm/utils/BufferGeometryUtils.js";
import { type Finish, finishes, type Part } from "./shapes";

export interface ModelMesh {
  readonly name: string;
  readonly finish: Finish;
  readonly extras?: Part["extras"];
  readonly positions: Float32Array;
  readonly normals: Float32Array;
  readonly indices: Uint16Array;
}

/**
 * Merging needs geometries that agree on having an index and on their attributes. Both branches
 * make a new geometry, so deleting attributes leaves the part's own geometry untouched.
 */
function bare(geometry: BufferGeometry): BufferGeometry {
  const plain = geometry.index ? geometry.toNonIndexed() : geometry.clone();
  for (const name of Object.keys(plain.attributes))
    if (name !== "position" && name !== "normal") plain.deleteAttribute(name);
  return plain;
}

/** One mesh for all parts that share finish and name: a model costs the page few draw calls. */
export function joinParts(parts: readonly Part[]): ModelMesh[] {
  const groups = new Map<string, Part[]>();
  for (const part of parts) {
    // Extras are not in the key: the group takes those of its first part.
    const key = `${part.name ?? part.finish}|${part.finish}`;
    groups.set(key, [...(groups.get(key) ?? []), part]);
  }
  return [...groups].map(([key, group]) => {
    // Corners are joined where position and normal both match within the tolerance, so sharp edges
    // keep separate corners.
    const merged = mergeVertices(mergeGeometries(group.map((part) => bare(part.geometry))), 0.001);
    const positions = Float32Array.from(merged.getAttribute("position").array, (value) =>
      Math.fround(Math.round(value * 1000) / 1000),
    );
    // Indices are stored in 16 bits, and a larger number would wrap around silently in the
    // Uint16Array.
    if (positions.length / 3 > 65535) throw new Error(`Too many corners in mesh ${key}`);
    return {
      name: key.split("|")[0]!,
      finish: finishes[group[0]!.finish],
      extras: group[0]!.extras,
      positions,
      normals: Float32Array.from(merged.getAttribute("normal").array, (value) =>
        Math.fround(Math.round(value * 1000) / 1000),
      ),
      indices: Uint16Array.from(merged.index!.array),
    };
  });
}

export function linearColor(color: string): [number, number, number] {
  return new Color(color).toArray().map((value) => Math.round(value * 10000) / 10000) as [
    number,
    number,
    number,
  ];
}

/**
 * Without any corners the result stays at Infinity and -Infinity.
 */
export function bounds(meshes: readonly ModelMesh[]): { low: number[]; high: number[] } {
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  for (const { positions } of meshes)
    for (let index = 0; index < positions.length; index++) {
      const axis = index % 3;
      low[axis] = Math.min(low[axis]!, positions[index]!);
      high[axis] = Math.max(high[axis]!, positions[index]!);
    }
  return { low, high };
}

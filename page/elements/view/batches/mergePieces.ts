/*
 * Joins several geometries into one indexed geometry, with each piece's matrix baked into its
 * vertices. `canMerge` tells beforehand whether a geometry qualifies; `mergePieces` doesn't check
 * again. It sizes the buffers for all pieces first, then fills them piece by piece, with two
 * running offsets for vertices and corners.
 */
import { BufferAttribute, BufferGeometry, Matrix3, type Matrix4, Vector3 } from "three";

export interface Piece {
  geometry: BufferGeometry;
  matrix: Matrix4;
}

/** Copying a larger geometry would cost more than its own draw call does. */
const maxVertices = 10_000;
const mergedAttributes = ["position", "normal", "uv"];

/**
 * Without positions the comparison with undefined is false, so such a geometry is refused. So is
 * one with a further attribute, such as vertex colours, which the merge would drop.
 */
export const canMerge = ({ attributes }: BufferGeometry): boolean =>
  attributes.position?.count <= maxVertices &&
  Object.keys(attributes).every((name) => mergedAttributes.includes(name));

const cornerCount = ({ index, attributes }: BufferGeometry) => (index ?? attributes.position).count;

/**
 * Scratch objects, overwritten for each vertex or piece; nothing may keep a reference to them.
 */
const vector = new Vector3();
const normalMatrix = new Matrix3();

/**
 * One geometry of all pieces, each moved by its matrix. three's `mergeGeometries` would need a
 * transformed clone of every piece first, and would leave mirrored ones inside out.
 */
export function mergePieces(pieces: readonly Piece[]): BufferGeometry {
  const geometries = pieces.map(({ geometry }) => geometry);
  const vertexCount = geometries.reduce(
    (sum, { attributes }) => sum + attributes.position.count,
    0,
  );
  const merged = new BufferGeometry();
  for (const name of mergedAttributes) {
    // One piece with the attribute is enough to create it; pieces that lack it keep zeros in their
    // range.
    if (!geometries.some(({ attributes }) => name in attributes)) continue;
    const size = name === "uv" ? 2 : 3;
    merged.setAttribute(name, new BufferAttribute(new Float32Array(size * vertexCount), size));
  }
  const indices = new Uint32Array(geometries.reduce((sum, piece) => sum + cornerCount(piece), 0));

  let [firstVertex, firstCorner] = [0, 0];
  for (const piece of pieces) {
    const { geometry, matrix } = piece;
    copyVertices(piece, merged, firstVertex);
    const corners = cornerCount(geometry);
    // In reverse order, a mirrored piece's triangles face outwards again.
    const isReversed = matrix.determinant() < 0;
    for (let corner = 0; corner < corners; corner++) {
      // Reversing the whole list keeps triples and pairs together: corners 0 1 2 3 4 5 are read as
      // 5 4 3 2 1 0, so line segments survive as well.
      const from = isReversed ? corners - 1 - corner : corner;
      // Indices shift by the vertices already copied. After one box of 24 vertices and 36 corners,
      // the next box's index 0 is stored as 24, in slot 36. Without an index, a corner's number is
      // its vertex.
      indices[firstCorner + corner] = firstVertex + (geometry.index?.getX(from) ?? from);
    }
    firstVertex += geometry.attributes.position.count;
    firstCorner += corners;
  }
  return merged.setIndex(new BufferAttribute(indices, 1));
}

function copyVertices({ geometry, matrix }: Piece, target: BufferGeometry, first: number): void {
  const { position, normal, uv } = geometry.attributes;
  const { position: positions, normal: normals, uv: uvs } = target.attributes;
  // Under uneven scaling, normals turned by the plain matrix would no longer stand square to their
  // faces.
  normalMatrix.getNormalMatrix(matrix);
  for (let vertex = 0; vertex < position.count; vertex++) {
    const at = first + vertex;
    vector.fromBufferAttribute(position, vertex).applyMatrix4(matrix);
    positions.setXYZ(at, vector.x, vector.y, vector.z);
    if (uv) uvs.setXY(at, uv.getX(vertex), uv.getY(vertex));
    if (!normal) continue;
    vector.fromBufferAttribute(normal, vertex).applyNormalMatrix(normalMatrix);
    normals.setXYZ(at, vector.x, vector.y, vector.z);
  }
}

import {
  type BufferGeometry,
  Light,
  Line,
  LineSegments,
  type Material,
  Matrix4,
  Mesh,
  type Object3D,
} from "three";
import { createBuildCache } from "../buildResources";
import { canMerge, mergePieces, type Piece } from "./mergePieces";

/** A mesh or line of a model, with its matrix in the model's frame. */
export interface DrawnPiece extends Piece {
  source: Mesh | Line;
}

/** Equal cabinets share these, and a model that moved or changed colour finds its own again. */
const mergedGeometries = createBuildCache<BufferGeometry>();

/**
 * As few objects as look like the model does now, in the model's own frame: one for all its outlines,
 * and one for the panels and fittings of each material.
 */
export function batchModel(model: Object3D): Object3D[] {
  const lights: Object3D[] = [];
  const batches = new Map<string | Object3D, DrawnPiece[]>();
  const visit = (source: Object3D, matrix: Matrix4) => {
    if (!source.visible) return;
    if (source instanceof Light) lights.push(placed(source.clone(false), matrix));
    if ((source instanceof Mesh || source instanceof Line) && leavesTrace(source)) {
      const key = batchKey(source) ?? source;
      const pieces = batches.get(key) ?? [];
      pieces.push({ source, geometry: source.geometry, matrix });
      batches.set(key, pieces);
    }
    for (const child of source.children) visit(child, matrix.clone().multiply(child.matrix));
  };
  visit(model, new Matrix4());
  return [...lights, ...[...batches.values()].map(batchOf)];
}

/** A pick surface writes no colour. Nor does a panel under "Žičani prikaz", but it has a shadow. */
const leavesTrace = ({ material, castShadow }: Mesh | Line): boolean =>
  castShadow || Array.isArray(material) || material.colorWrite;

/** The same for objects that can be drawn together; null for one that is drawn alone. */
function batchKey(source: Mesh | Line): string | null {
  const { geometry, material, castShadow, receiveShadow, renderOrder } = source;
  if (Array.isArray(material) || !canMerge(geometry)) return null;
  const isMergeable =
    source instanceof Mesh ? !isBlended(material) : source instanceof LineSegments;
  if (!isMergeable) return null;
  return `${material.id}|${castShadow}|${receiveShadow}|${renderOrder}|${"normal" in geometry.attributes}`;
}

/** Panes of glass must be sorted by their distance, one by one. */
const isBlended = ({ transparent, colorWrite }: Material): boolean => transparent && colorWrite;

/** A single piece keeps its geometry and frame, in which a recessed handle's shader finds its hole. */
function batchOf(pieces: readonly DrawnPiece[]): Object3D {
  const [{ source, geometry, matrix }] = pieces;
  if (pieces.length === 1) return placed(drawnLike(source, geometry), matrix);
  const key = pieces.map(({ geometry, matrix }) => `${geometry.id}@${matrix.elements}`).join("|");
  const merged = mergedGeometries(key, () => mergePieces(pieces));
  return placed(drawnLike(source, merged), new Matrix4());
}

function drawnLike(source: Mesh | Line, geometry: BufferGeometry): Object3D {
  const Kind = source instanceof Mesh ? Mesh : source instanceof LineSegments ? LineSegments : Line;
  const { material, castShadow, receiveShadow, renderOrder } = source;
  return Object.assign(new Kind(geometry, material), { castShadow, receiveShadow, renderOrder });
}

function placed(object: Object3D, matrix: Matrix4): Object3D {
  object.matrixAutoUpdate = false;
  object.matrix.copy(matrix);
  return object;
}

import {
  Box3,
  BoxGeometry,
  type BufferGeometry,
  Group,
  Light,
  Line,
  LineSegments,
  LOD,
  type Material,
  Matrix4,
  Mesh,
  type Object3D,
  Sphere,
} from "three";
import { createBuildCache } from "../buildResources";
import { enclosureOf } from "./enclosureOf";
import { canMerge, mergePieces, type Piece } from "./mergePieces";

/** A mesh or line of a model, with its matrix in the model's frame. */
interface DrawnPiece extends Piece {
  source: Mesh | Line;
}

/** Equal cabinets share these, and a model that moved or changed colour finds its own again. */
const mergedGeometries = createBuildCache<BufferGeometry>();

/** From further away, a joint between two fronts is too narrow on the screen to see anything through. */
const insideShownWithin = 4000;

/**
 * Merges a model into as few objects as possible, in its own frame: one for all its outlines, and one
 * for the panels and fittings of each material. Enclosed parts are drawn only at close range.
 */
export function batchModel(model: Object3D): Object3D[] {
  const { pieces, lights } = contentsOf(model);
  const boards = pieces.filter(isOpaqueBoard).map(boundsOf);
  const isEnclosed = enclosureOf(boards);
  const isHidden = (piece: DrawnPiece) => !isDrawnOnTop(piece) && isEnclosed(boundsOf(piece));
  const inside = new Set(pieces.filter(isHidden));
  const shown = [...lights, ...batchesOf(pieces.filter((piece) => !inside.has(piece)))];
  return inside.size === 0 ? shown : [...shown, onlyFromNear([...inside])];
}

function contentsOf(model: Object3D): { pieces: DrawnPiece[]; lights: Object3D[] } {
  const pieces: DrawnPiece[] = [];
  const lights: Object3D[] = [];
  const visit = (source: Object3D, matrix: Matrix4) => {
    if (source instanceof Light) lights.push(placed(source.clone(false), matrix));
    if ((source instanceof Mesh || source instanceof Line) && affectsPicture(source)) {
      pieces.push({ source, geometry: source.geometry, matrix });
    }
    for (const child of source.children) {
      if (child.visible) visit(child, matrix.clone().multiply(child.matrix));
    }
  };
  if (model.visible) visit(model, new Matrix4());
  return { pieces, lights };
}

function boundsOf({ geometry, matrix }: Piece): Box3 {
  if (!geometry.boundingBox) geometry.computeBoundingBox();
  return geometry.boundingBox!.clone().applyMatrix4(matrix);
}

/** A board that fills its bounds: without cuts, and turned by right angles only. An open door isn't one. */
function isOpaqueBoard({ source: { material }, geometry, matrix }: DrawnPiece): boolean {
  if (!(geometry instanceof BoxGeometry) || Array.isArray(material)) return false;
  const turn = matrix.elements.slice(0, 12);
  return !material.transparent && turn.filter((value) => Math.abs(value) > 1e-9).length === 3;
}

/** CNC markers are drawn over whatever covers them. */
const isDrawnOnTop = ({ source: { material } }: DrawnPiece): boolean =>
  Array.isArray(material) || !material.depthTest;

/** The distance counts from the middle of the pieces, less their reach: a wardrobe may be metres long. */
function onlyFromNear(pieces: readonly DrawnPiece[]): Object3D {
  const bounds = pieces.reduce((box, piece) => box.union(boundsOf(piece)), new Box3());
  const { center, radius } = bounds.getBoundingSphere(new Sphere());
  const near = new Group().add(...batchesOf(pieces));
  placed(near, new Matrix4().makeTranslation(center).invert());
  const levels = new LOD().addLevel(near).addLevel(new Group(), insideShownWithin + radius);
  return placed(levels, new Matrix4().makeTranslation(center));
}

function batchesOf(pieces: readonly DrawnPiece[]): Object3D[] {
  const batches = new Map<string | Object3D, DrawnPiece[]>();
  for (const piece of pieces) {
    const key = batchKey(piece.source) ?? piece.source;
    const batch = batches.get(key);
    if (batch) batch.push(piece);
    else batches.set(key, [piece]);
  }
  return [...batches.values()].map(batchOf);
}

/** A pick surface writes no colour. Nor does a panel under "Žičani prikaz", but it has a shadow. */
const affectsPicture = ({ material, castShadow }: Mesh | Line): boolean =>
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

/*
 * Marks an item with a tinted box and thick edges. A run with several keyed parts gets one box for
 * each part, fitted to the mesh; anything else gets a single box from its envelope. The boxes come
 * from a pool that grows on demand, and all share one unit cube and its outline, so their scale
 * alone gives them their size.
 */
import {
  type Box3,
  BoxGeometry,
  EdgesGeometry,
  Euler,
  MathUtils,
  Mesh,
  MeshBasicMaterial,
  Object3D,
  Vector3,
} from "three";
import { LineMaterial } from "three/addons/lines/LineMaterial.js";
import { LineSegments2 } from "three/addons/lines/LineSegments2.js";
import { LineSegmentsGeometry } from "three/addons/lines/LineSegmentsGeometry.js";
import { familyOf } from "../../../elements/families";
import { meshesOf } from "../../../elements/view/attachModels";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import { envelopeOf } from "../itemPoints";

const color = 0x168cff;
const cube = new BoxGeometry(1, 1, 1);
const outline = new LineSegmentsGeometry().fromEdgesGeometry(new EdgesGeometry(cube));

/** Elements are marked through whatever covers them; a wall's box stays behind the furniture before it. */
function boxMaterials(depthTest: boolean) {
  // The offset goes with the depth test: it draws the box slightly nearer, so that it does not
  // flicker where it coincides with a wall's faces.
  const common = {
    ...{ color, transparent: true, toneMapped: false, depthTest },
    ...{ polygonOffset: depthTest, polygonOffsetFactor: -2, polygonOffsetUnits: -2 },
  };
  return {
    tint: new MeshBasicMaterial({ ...common, opacity: 0.1, depthWrite: false }),
    edge: new LineMaterial({ ...common, opacity: 0.9, linewidth: 2 }),
  };
}
const elementMaterials = boxMaterials(false);
const wallMaterials = boxMaterials(true);

/** Boxes reused for every item: they are only scaled and moved, so hovering allocates nothing. */
const boxes: Object3D[] = [];

function boxAt(index: number): Object3D {
  if (!boxes[index]) {
    const body = new Mesh(cube, elementMaterials.tint);
    const edges = new LineSegments2(outline, elementMaterials.edge);
    body.renderOrder = 27;
    edges.renderOrder = 28;
    // The order of the two children matters, for `showSelectionBox` takes them back as body and
    // edges.
    boxes[index] = new Object3D().add(body, edges);
  }
  return boxes[index];
}

/** Draws the box around an item, or removes it. */
export function showSelectionBox(item: ProjectItem | null | undefined): void {
  const { selectionBoxGroup } = workspace;
  selectionBoxGroup.clear();
  if (!item) return;
  const pieces = piecesOfRun(item);
  if (pieces.length > 1) {
    selectionBoxGroup.add(...pieces.map((piece, index) => surround(boxAt(index), piece)));
    return;
  }
  const { width, totalHeight, depth, turn, center } = envelopeOf(item);
  const box = boxAt(0);
  const [body, edges] = box.children as [Mesh, LineSegments2];
  const { tint, edge } = item.type === "wall" ? wallMaterials : elementMaterials;
  body.material = tint;
  edges.material = edge;
  // Sides under 1 are raised to 1, so a flat item never gives a zero scale.
  box.scale.set(Math.max(1, width), Math.max(1, totalHeight), Math.max(1, depth));
  box.position.set(center.x, center.y, center.z);
  const [x, y, z] = [turn.x, turn.y, turn.z].map(MathUtils.degToRad);
  box.setRotationFromEuler(new Euler(x, y, z));
  selectionBoxGroup.add(box);
}

/** One box around boards along two walls would cover half the room. */
function piecesOfRun(item: ProjectItem): Mesh[] {
  // An empty list sends the caller to the envelope box.
  const model = elementModelOf(item.id);
  if (!model || !familyOf(item)?.isRun) return [];
  return meshesOf(model).filter(({ userData }) => userData.partKey !== undefined);
}

function surround(box: Object3D, piece: Mesh): Object3D {
  if (!piece.geometry.boundingBox) piece.geometry.computeBoundingBox();
  const bounds = piece.geometry.boundingBox as Box3;
  // Updates the ancestors too, since a piece that has just been built or moved may still have an
  // old world matrix.
  piece.updateWorldMatrix(true, false);
  piece.matrixWorld.decompose(box.position, box.quaternion, box.scale);
  // The origin of a piece need not be its middle, so the decomposed position is replaced by the
  // center of the bounds in world coordinates. This fits only while the box's parent group is
  // itself not moved.
  box.position.copy(bounds.getCenter(box.position).applyMatrix4(piece.matrixWorld));
  // The cube has sides of 1: bounds 600 wide under a world scale of 1 give an x scale of 600.
  box.scale.multiply(bounds.getSize(new Vector3()));
  return box;
}

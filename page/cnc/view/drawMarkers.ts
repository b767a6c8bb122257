import {
  Box3,
  BufferAttribute,
  BufferGeometry,
  DoubleSide,
  Group,
  LineBasicMaterial,
  LineSegments,
  Mesh,
  MeshBasicMaterial,
  Object3D,
} from "three";
import type { Point3 } from "../../elements/geometry";
import { createBuildCache } from "../../elements/view/buildResources";
import type { CncMarker } from "../preview/cncMarker";
import { type FigurePieces, figurePieces } from "./figurePieces";

const overModel = {
  vertexColors: true,
  transparent: true,
  depthTest: false,
  depthWrite: false,
  toneMapped: false,
};
const surfaceMaterial = new MeshBasicMaterial({
  ...overModel,
  side: DoubleSide,
  forceSinglePass: true,
});
const lineMaterial = new LineBasicMaterial(overModel);

/** Figures are only copied from; they never reach the graphics card, so there is nothing to free. */
const figures = createBuildCache<FigurePieces & { dispose(): void }>();
/** Equal cabinets share these. */
const mergedGeometries = createBuildCache<BufferGeometry>();

/**
 * A group with one empty object for each marker, which carries its record, and the figures of all
 * markers merged into one mesh and one set of lines.
 */
export function drawMarkers(markers: readonly CncMarker[]): Group {
  const group = new Group();
  const key = JSON.stringify(markers.map(({ position, look }) => [position, look]));
  const merged = (kind: keyof FigurePieces) =>
    mergedGeometries(`${kind}|${key}`, () =>
      mergeAt(
        markers.flatMap(({ position, look }) => {
          const pieces = figures(JSON.stringify(look), () => ({
            ...figurePieces(look),
            dispose() {},
          }));
          return pieces[kind].map((piece) => ({ piece, position }));
        }),
      ),
    );
  const drawn = [
    new Mesh(merged("surfaces"), surfaceMaterial),
    new LineSegments(merged("lines"), lineMaterial),
  ];
  drawn.forEach((shapes, index) => {
    if (shapes.geometry.index?.count === 0) return;
    shapes.renderOrder = 20 + index;
    shapes.userData.cncDebugMarker = true;
    // Markers let the pointer through to the furniture.
    shapes.raycast = () => {};
    group.add(shapes);
  });
  return group.add(...markers.map(recordHolder));
}

function recordHolder({ position, look, operation, attachedTo }: CncMarker): Object3D {
  const holder = new Object3D();
  holder.visible = false;
  holder.matrixAutoUpdate = false;
  holder.position.copy(position);
  holder.updateMatrix();
  holder.userData = {
    cncDebugMarker: true,
    ...(operation && { cncOperation: operation }),
    ...(look.figure === "slot" && { cncSlotAxis: look.axis }),
    ...(attachedTo && { cncDoorMarker: true }),
  };
  return holder;
}

/** Copies the pieces into one geometry, each moved to its position, without cloning them first. */
function mergeAt(placed: readonly { piece: BufferGeometry; position: Point3 }[]): BufferGeometry {
  const total = (count: (piece: BufferGeometry) => number) =>
    placed.reduce((sum, { piece }) => sum + count(piece), 0);
  const vertexCount = total(({ attributes }) => attributes.position.count);
  const positions = new Float32Array(3 * vertexCount);
  const colors = new Float32Array(4 * vertexCount);
  const indices = new Uint32Array(total(({ index }) => index!.count));
  let [firstVertex, nextIndex] = [0, 0];
  for (const { piece, position } of placed) {
    const source = piece.attributes.position;
    const offset = [position.x, position.y, position.z];
    for (let at = 0; at < source.array.length; at += 1) {
      positions[3 * firstVertex + at] = source.array[at] + offset[at % 3];
    }
    colors.set(piece.attributes.color.array, 4 * firstVertex);
    for (const index of piece.index!.array) indices[nextIndex++] = firstVertex + index;
    firstVertex += source.count;
  }
  const geometry = new BufferGeometry()
    .setAttribute("position", new BufferAttribute(positions, 3))
    .setAttribute("color", new BufferAttribute(colors, 4))
    .setIndex(new BufferAttribute(indices, 1));
  // An empty box keeps the markers out of every measurement of the model; culling uses the sphere.
  geometry.boundingBox = new Box3();
  return geometry;
}

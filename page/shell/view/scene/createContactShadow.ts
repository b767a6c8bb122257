import {
  Box3,
  CanvasTexture,
  ExtrudeGeometry,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  SRGBColorSpace,
  Vector3,
} from "three";
import { workspace } from "../workspaceState";

const finest = 10;
/** Of the picture's longer side: large projects get by with larger pixels. */
const mostPixels = 1000;
const blur = 60;
const grow = 20;
/** Room for the blur around the footprints. */
const margin = 200;
/** Units stand on legs; what lies lower than this counts as standing on the floor. */
const standingHeight = 160;
const floorGap = 2;

/** The soft dark under everything that stands on the floor. */
export function createContactShadow() {
  const canvas = document.createElement("canvas");
  const solid = document.createElement("canvas");
  const texture = new CanvasTexture(canvas);
  texture.colorSpace = SRGBColorSpace;
  const mesh = new Mesh(
    new PlaneGeometry(1, 1),
    new MeshBasicMaterial({
      map: texture,
      transparent: true,
      opacity: 0.5,
      depthWrite: false,
      toneMapped: false,
    }),
  );
  mesh.rotation.x = -Math.PI / 2;
  mesh.renderOrder = -1; // over the floor's lines, under everything else that lets light through

  function redraw() {
    workspace.itemRootGroup.updateMatrixWorld(true);
    const footprints = workspace.itemRootGroup.children.flatMap(footprintsOf);
    mesh.visible = footprints.length > 0;
    if (!mesh.visible) return;

    const area = new Box3();
    for (const corner of footprints.flat()) area.expandByPoint(corner);
    area.expandByScalar(margin);
    const { min, max } = area;
    const [width, depth] = [max.x - min.x, max.z - min.z];
    const millimetresPerPixel = Math.max(finest, width / mostPixels, depth / mostPixels);
    canvas.width = Math.ceil(width / millimetresPerPixel);
    canvas.height = Math.ceil(depth / millimetresPerPixel);

    solid.width = canvas.width;
    solid.height = canvas.height;

    // Shape by shape: a path of thousands of them would take the longer the more it has.
    const shapes = solid.getContext("2d")!;
    shapes.scale(1 / millimetresPerPixel, 1 / millimetresPerPixel);
    shapes.translate(-min.x, -min.z);
    shapes.fillStyle = "#2b3532";
    shapes.strokeStyle = "#2b3532";
    shapes.lineWidth = 2 * grow;
    shapes.lineJoin = "round";
    for (const corners of footprints) {
      shapes.beginPath();
      for (const { x, z } of corners) shapes.lineTo(x, z);
      shapes.closePath();
      shapes.fill();
      shapes.stroke();
    }
    const context = canvas.getContext("2d")!;
    context.filter = `blur(${blur / millimetresPerPixel}px)`;
    context.drawImage(solid, 0, 0);
    // The canvas may have another size now, which a texture on the graphics card can't take over.
    texture.dispose();
    texture.needsUpdate = true;
    mesh.scale.set(width, depth, 1);
    mesh.position.set((min.x + max.x) / 2, floorGap, (min.z + max.z) / 2);
  }

  return { mesh, redraw };
}

/** Floor polygons of every part that stands low, walls too. */
function footprintsOf(model: Object3D): Vector3[][] {
  const footprints: Vector3[][] = [];
  model.traverseVisible((part) => {
    const { itemId, isOutline, interactionSurface } = part.userData;
    // The metal of drawers belongs to no item: it lies inside its unit.
    if (!(part instanceof Mesh) || itemId === undefined || isOutline || interactionSurface) return;
    const { geometry, matrixWorld } = part;
    if (!geometry.boundingBox) geometry.computeBoundingBox();
    const { min, max } = geometry.boundingBox as Box3;
    const corner = (x: number, y: number, z: number) =>
      new Vector3(x, y, z).applyMatrix4(matrixWorld);
    const low = [corner(min.x, min.y, min.z), corner(max.x, max.y, max.z)];
    if (Math.min(...low.map(({ y }) => y)) > standingHeight) return;
    if (geometry instanceof ExtrudeGeometry) {
      // The bottom of a corner unit leaves its corner open.
      const { position } = geometry.attributes;
      for (let first = 0; first < position.count; first += 3) {
        const triangle = [0, 1, 2].map((next) =>
          new Vector3().fromBufferAttribute(position, first + next).applyMatrix4(matrixWorld),
        );
        footprints.push(triangle);
      }
      return;
    }
    const y = min.y;
    footprints.push([
      corner(min.x, y, min.z),
      corner(max.x, y, min.z),
      corner(max.x, y, max.z),
      corner(min.x, y, max.z),
    ]);
  });
  return footprints;
}

import {
  Box3,
  CanvasTexture,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  SRGBColorSpace,
  Vector3,
} from "three";
import { workspace } from "./workspaceState";

const millimetresPerPixel = 10;
const blur = 60;
const grow = 20;
/** Room for the blur around the footprints. */
const margin = 200;
/** Units stand on legs; what lies lower than this counts as standing on the floor. */
const standingHeight = 160;
const floorGap = 2;

/** The soft dark under everything that stands on the floor. `redraw` after every rebuild. */
export function createContactShadow() {
  const canvas = document.createElement("canvas");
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
    canvas.width = Math.ceil(width / millimetresPerPixel);
    canvas.height = Math.ceil(depth / millimetresPerPixel);

    const context = canvas.getContext("2d")!;
    context.filter = `blur(${blur / millimetresPerPixel}px)`;
    context.fillStyle = "#2b3532";
    context.strokeStyle = "#2b3532";
    context.lineWidth = (2 * grow) / millimetresPerPixel;
    context.lineJoin = "round";
    // All in one path: overlapping footprints are blurred as one.
    const outline = new Path2D();
    for (const corners of footprints) {
      corners.forEach(({ x, z }, index) => {
        const place = [
          (x - min.x) / millimetresPerPixel,
          (z - min.z) / millimetresPerPixel,
        ] as const;
        if (index === 0) outline.moveTo(...place);
        else outline.lineTo(...place);
      });
      outline.closePath();
    }
    context.fill(outline);
    context.stroke(outline);
    // The canvas may have another size now, which a texture on the graphics card can't take over.
    texture.dispose();
    texture.needsUpdate = true;
    mesh.scale.set(width, depth, 1);
    mesh.position.set((min.x + max.x) / 2, floorGap, (min.z + max.z) / 2);
  }

  return { mesh, redraw };
}

/** Four floor points for every part that stands low, walls too. */
function footprintsOf(model: Object3D): Vector3[][] {
  const footprints: Vector3[][] = [];
  model.traverseVisible((part) => {
    if (!(part instanceof Mesh) || part.userData.isOutline || part.userData.interactionSurface)
      return;
    if (!part.geometry.boundingBox) part.geometry.computeBoundingBox();
    const { min, max } = part.geometry.boundingBox as Box3;
    const corner = (x: number, y: number, z: number) =>
      new Vector3(x, y, z).applyMatrix4(part.matrixWorld);
    const low = [corner(min.x, min.y, min.z), corner(max.x, max.y, max.z)];
    if (Math.min(...low.map(({ y }) => y)) > standingHeight) return;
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

import {
  Box2,
  type Box3,
  CanvasTexture,
  ExtrudeGeometry,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  SRGBColorSpace,
  Vector2,
  Vector3,
} from "three";
import { workspace } from "../workspaceState";
import { cachedPerModel } from "./modelRevision";

/** A third of the blur: smaller pixels would only take longer. */
const finest = 20;
/** Of the picture's longer side: large projects get by with larger pixels. */
const mostPixels = 1000;
const blur = 60;
const grow = 20;
/** Room for the blur around the footprints. */
const margin = 200;
/** Units stand on legs; what lies lower than this counts as standing on the floor. */
const standingHeight = 160;
const floorGap = 2;
/** The picture's edges lie on this grid, so that most edits leave its size alone. */
const areaStep = 500;

/** A polygon on the floor; `y` of its points is the room's z. */
interface Footprint {
  corners: Vector2[];
  bounds: Box2;
  key: string;
}

/** The soft dark under everything that stands on the floor. */
export function createContactShadow() {
  const canvas = document.createElement("canvas");
  const solid = document.createElement("canvas");
  // Kept in main memory: uploading a canvas that the graphics card draws would wait for the card.
  const [pen, solidPen] = [canvas, solid].map(
    (picture) => picture.getContext("2d", { willReadFrequently: true })!,
  );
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
  mesh.renderOrder = -1; // over the floor's lines, under all other transparent objects

  let drawn = new Map<string, Footprint>();
  const area = new Box2();
  let millimetresPerPixel = finest;

  /** Paints only around the footprints that came or went, unless the picture needs another size. */
  function redraw() {
    const all = workspace.itemRootGroup.children.flatMap(footprintsOf);
    const footprints = new Map(all.map((footprint) => [footprint.key, footprint]));
    const changed = [
      ...all.filter(({ key }) => !drawn.has(key)),
      ...[...drawn.values()].filter(({ key }) => !footprints.has(key)),
    ];
    drawn = footprints;
    mesh.visible = all.length > 0;
    // The next footprints get a fresh picture.
    if (!mesh.visible) area.makeEmpty();
    if (!mesh.visible || changed.length === 0) return;

    const needed = onGrid(shadowBounds(all), areaStep);
    const isResized = !needed.equals(area);
    if (isResized) resize(needed);
    paint(isResized ? area : shadowBounds(changed));
    texture.needsUpdate = true;
  }

  function resize(needed: Box2) {
    area.copy(needed);
    const { x: width, y: depth } = area.getSize(new Vector2());
    millimetresPerPixel = Math.max(finest, width / mostPixels, depth / mostPixels);
    canvas.width = Math.ceil(width / millimetresPerPixel);
    canvas.height = Math.ceil(depth / millimetresPerPixel);
    // A texture on the graphics card can't take another size.
    texture.dispose();
    mesh.scale.set(canvas.width * millimetresPerPixel, canvas.height * millimetresPerPixel, 1);
    mesh.position.set(area.min.x + mesh.scale.x / 2, floorGap, area.min.y + mesh.scale.y / 2);
  }

  function pixelsOf(region: Box2) {
    const pixels = region.clone().translate(area.min.clone().negate());
    const { x, y } = pixels.min.divideScalar(millimetresPerPixel).floor();
    const end = pixels.max.divideScalar(millimetresPerPixel).ceil();
    return { x, y, width: end.x - x, height: end.y - y };
  }

  function paint(region: Box2) {
    // The blur inside the region draws on the footprints around it.
    const source = region.clone().expandByScalar(margin);
    const from = pixelsOf(source);
    solid.width = from.width;
    solid.height = from.height;
    solidPen.translate(-from.x, -from.y);
    solidPen.scale(1 / millimetresPerPixel, 1 / millimetresPerPixel);
    solidPen.translate(-area.min.x, -area.min.y);
    fillFootprints(
      solidPen,
      [...drawn.values()].filter(({ bounds }) => bounds.intersectsBox(source)),
    );

    const { x, y, width, height } = pixelsOf(region);
    pen.save();
    pen.beginPath();
    pen.rect(x, y, width, height);
    pen.clip();
    pen.clearRect(x, y, width, height);
    pen.filter = `blur(${blur / millimetresPerPixel}px)`;
    pen.drawImage(solid, from.x, from.y);
    pen.restore();
  }

  return { mesh, redraw };
}

const shadowBounds = (footprints: readonly Footprint[]): Box2 =>
  footprints.reduce((box, { bounds }) => box.union(bounds), new Box2()).expandByScalar(margin);

function onGrid(box: Box2, step: number): Box2 {
  box.min.divideScalar(step).floor().multiplyScalar(step);
  box.max.divideScalar(step).ceil().multiplyScalar(step);
  return box;
}

/** Shape by shape: filling one path of thousands of shapes takes more than linear time. */
function fillFootprints(pen: CanvasRenderingContext2D, footprints: readonly Footprint[]): void {
  pen.fillStyle = "#2b3532";
  pen.strokeStyle = "#2b3532";
  pen.lineWidth = 2 * grow;
  pen.lineJoin = "round";
  for (const { corners } of footprints) {
    pen.beginPath();
    for (const { x, y } of corners) pen.lineTo(x, y);
    pen.closePath();
    pen.fill();
    pen.stroke();
  }
}

const footprintsOf = cachedPerModel((model) =>
  floorPolygonsOf(model).map((polygon): Footprint => {
    const corners = polygon.map(({ x, z }) => new Vector2(x, z));
    const key = corners.map(({ x, y }) => `${Math.round(x)},${Math.round(y)}`).join();
    return { corners, bounds: new Box2().setFromPoints(corners), key };
  }),
);

/** Floor polygons of every part that stands low, walls too. */
function floorPolygonsOf(model: Object3D): Vector3[][] {
  const polygons: Vector3[][] = [];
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
        polygons.push(triangle);
      }
      return;
    }
    const y = min.y;
    polygons.push([
      corner(min.x, y, min.z),
      corner(max.x, y, min.z),
      corner(max.x, y, max.z),
      corner(min.x, y, max.z),
    ]);
  });
  return polygons;
}

import {
  type Box3,
  type BufferGeometry,
  ExtrudeGeometry,
  type Material,
  Matrix4,
  Path,
  Shape,
  Vector2,
  Vector3,
} from "three";
import type { MillimetrePair } from "../../materials/decors/decorTile";
import type { Hole, PanelCut } from "../cuts/panelCutRecords";
import { cutFace, thinPanelFrame } from "../cuts/panelCuts";
import type { Axis } from "../geometry";

/** A thin panel with those of its cuts that fit; null when none does. The caller disposes of it. */
export function buildCutPanelGeometry(
  blank: Box3,
  cuts: readonly PanelCut[],
  material: Material,
): BufferGeometry | null {
  const frame = thinPanelFrame(blank);
  const face = frame && cutFace(blank, frame, cuts);
  if (!frame || !face) return null;

  const shape = new Shape(face.outline.map(({ x, z }) => new Vector2(x, z)));
  shape.holes.push(...face.holes.map(holePath));
  const { thin, u, v } = frame;
  const depth = blank.max[thin] - blank.min[thin];
  const geometry = new ExtrudeGeometry(shape, { depth, bevelEnabled: false, curveSegments: 32 })
    .translate(0, 0, blank.min[thin])
    .applyMatrix4(new Matrix4().makeBasis(unit(u), unit(v), unit(thin)));
  mapLikeBox(geometry, blank, material.userData.corpusTileMm);
  geometry.computeBoundingBox();
  geometry.userData = { fxRectangularPanel: true, fxBlankBounds: blank.clone() };
  return geometry;
}

/** The box of a part before its cuts, in the part's own frame. Shared: never change it. */
export function blankBoundsOf(geometry: BufferGeometry): Box3 {
  if (!geometry.boundingBox) geometry.computeBoundingBox();
  return geometry.userData.fxBlankBounds ?? geometry.boundingBox;
}

const unit = (axis: Axis) => Object.assign(new Vector3(), { [axis]: 1 });

/** Clockwise, against the outline. */
function holePath(hole: Hole): Path {
  const { x, y } = hole;
  if (hole.kind !== "rectangle") return new Path().absarc(x, y, hole.r, 0, 2 * Math.PI, true);
  const [a, b] = [hole.w / 2, hole.h / 2];
  return new Path()
    .moveTo(x - a, y - b)
    .lineTo(x - a, y + b)
    .lineTo(x + a, y + b)
    .lineTo(x + a, y - b);
}

/** Lays the decor as `BoxGeometry` does on each of its faces, so that a cut doesn't turn the grain. */
function mapLikeBox(geometry: BufferGeometry, { min, max }: Box3, tile?: MillimetrePair): void {
  const { position, normal, uv } = geometry.attributes;
  const [point, facing] = [new Vector3(), new Vector3()];
  const along = (axis: Axis, direction: number, span = max[axis] - min[axis]) =>
    (direction > 0 ? point[axis] - min[axis] : max[axis] - point[axis]) / span;
  for (let vertex = 0; vertex < position.count; vertex++) {
    point.fromBufferAttribute(position, vertex);
    const { x, y, z } = facing.fromBufferAttribute(normal, vertex);
    const steepest = Math.max(Math.abs(x), Math.abs(y), Math.abs(z));
    if (steepest === Math.abs(x)) uv.setXY(vertex, along("z", -x, tile?.x), along("y", 1, tile?.y));
    else if (steepest === Math.abs(y))
      uv.setXY(vertex, along("x", 1, tile?.x), along("z", -y, tile?.y));
    else uv.setXY(vertex, along("x", z, tile?.x), along("y", 1, tile?.y));
  }
}

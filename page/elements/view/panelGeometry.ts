/*
 * Makes the geometries of panels and the lines over their edges, for boxes, cut boxes, extruded
 * outlines and the shaped bodies of custom elements. Dimensions and the material's tile go into a
 * cache key, and a geometry is built only when that key is new. Texture coordinates are computed
 * from the body's final size, so the decor keeps its scale. Edges come from the finished geometry
 * or, for a bend, from the part itself.
 */
import {
  Box3,
  BoxGeometry,
  type BufferGeometry,
  EdgesGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  LineSegments,
  MathUtils,
  type MeshStandardMaterial,
  Shape,
  Vector2,
  Vector3,
} from "three";
import {
  facewiseUv,
  type MillimetrePair,
  panelUv,
  scaleBoxUvToTile,
} from "../../materials/decors/decorTile";
import { workspace } from "../../shell/view/workspaceState";
import { readPanelCuts } from "../cuts/panelCutRecords";
import { cutFace, thinPanelFrame } from "../cuts/panelCuts";
import type { BoxPanel, Panel } from "../elementDrawing";
import {
  buildBentPanelEdges,
  buildPartShapeGeometry,
} from "../families/custom/view/buildPartShapeGeometry";
import { type PanelOutline, panelOutline } from "../panelOutline";
import { panelBox } from "../parts/partPlacement";
import { outlineMaterial } from "./baseMaterials";
import { buildCutPanelGeometry } from "./buildCutPanelGeometry";
import { createBuildCache } from "./buildResources";

/**
 * One cache serves every kind, so their keys must not meet: boxes, cuts and edges have a prefix,
 * outlines start with their plane and bodies with the bracket of a JSON array.
 */
const geometries = createBuildCache<BufferGeometry>();

type Size = { w: number; h: number; d: number };

/**
 * Null when the material has no known picture size. Clones keep the value, because Three.js copies
 * `userData`.
 */
const tileOf = (material: MeshStandardMaterial): MillimetrePair | null =>
  (material.userData.corpusTileMm as MillimetrePair | undefined) ?? null;

/** A box about its own middle, its decor at true scale. Shared: never change it, clone it. */
export function boxGeometry({ w, h, d }: Size, material: MeshStandardMaterial): BufferGeometry {
  const tile = tileOf(material);
  // The tile belongs in the key because it ends up in the texture coordinates; materials with
  // equal tiles share one box.
  return geometries(`box|${w}|${h}|${d}|${tile?.x}|${tile?.y}`, () => {
    const box = new BoxGeometry(w, h, d);
    if (tile) scaleBoxUvToTile(box.attributes.uv.array, w, h, d, tile);
    box.computeBoundingBox();
    return box;
  });
}

/** A box with the user's holes and cuts; null when none of them fits. Shared like the plain boxes. */
export function cutBoxGeometry(
  { w, h, d }: Size,
  storedCuts: unknown,
  material: MeshStandardMaterial,
): BufferGeometry | null {
  const cuts = readPanelCuts(storedCuts);
  if (cuts.length === 0) return null;
  const blank = new Box3().setFromCenterAndSize(new Vector3(), new Vector3(w, h, d));
  const frame = thinPanelFrame(blank);
  // This check stays ahead of the cache because the `!` below leans on it: the builder has to
  // succeed whenever `cutFace` finds a face.
  if (!frame || !cutFace(blank, frame, cuts)) return null;
  const key = `cut|${JSON.stringify([w, h, d, cuts, tileOf(material)])}`;
  return geometries(key, () => buildCutPanelGeometry(blank, cuts, material)!);
}

/**
 * An extrusion grows along z from an outline in x and y. On the floor, point (a, b) lands at x =
 * a, z = b; on a side, at z = a, y = b. The thickness then points down or towards negative x, an
 * offset that `center()` removes.
 */
const turnInPlace = {
  floor: (geometry: BufferGeometry) => geometry.rotateX(Math.PI / 2),
  side: (geometry: BufferGeometry) => geometry.rotateY(-Math.PI / 2),
  front: (geometry: BufferGeometry) => geometry,
};

const shapeOf = (points: PanelOutline["outline"]) =>
  new Shape(points.map(([a, b]) => new Vector2(a, b)));

/** A panel of any outline about its own middle, stretched to `size`. Shared like the boxes. */
export function outlinedGeometry(
  panel: Exclude<Panel, { type: "box" }>,
  size: Size,
  material: MeshStandardMaterial,
): BufferGeometry {
  const { plane, outline, holes = [], thickness } = panelOutline(panel);
  const tile = tileOf(material);
  const decorTurn = (panel.type === "shape" && panel.decorTurn) || 0;
  const key = `${plane}|${outline.join(";")}|${holes.join(";")}|${thickness}|${decorTurn}|${Object.values(size)}|${tile?.x}|${tile?.y}`;
  return geometries(key, () => {
    const shape = shapeOf(outline);
    shape.holes.push(...holes.map(shapeOf));
    const body = new ExtrudeGeometry(shape, { depth: thickness, bevelEnabled: false });
    turnInPlace[plane](body).center();
    const { base } = panelBox(panel);
    // Stretching comes before the mapping. With a base width of 600 and a size of 900, x grows by
    // 1.5, and coordinates taken from the stretched positions leave the picture unstretched.
    body.scale(size.w / base.w, size.h / base.h, size.d / base.d);
    // Only a clone is turned, so the decor runs at an angle while the panel itself stays as it is.
    const { position, normal } = body.clone().rotateY(MathUtils.degToRad(-decorTurn)).attributes;
    const orientation = plane === "floor" ? "horizontal" : plane;
    const uv =
      plane === "front" && tile
        ? facewiseUv(position.array, normal.array, tile)
        : panelUv(position.array, { orientation, size }, tile);
    body.setAttribute("uv", new Float32BufferAttribute(uv, 2));
    body.computeBoundingBox();
    return body;
  });
}

/** The mesh and outline of a custom element's shaped panel. Shared like the boxes. */
export function bodyGeometry(
  { part, detail }: NonNullable<BoxPanel["body"]>,
  material: MeshStandardMaterial,
): { geometry: BufferGeometry; edges: BufferGeometry } {
  const tile = tileOf(material);
  const { shape, orientation, size, radius, radiusHeight, cutAngle, blank } = part;
  const form = [
    size,
    part.thickness,
    radius,
    radiusHeight,
    cutAngle,
    blank,
    part.cutContour,
    part.doorOutline,
  ];
  const key = JSON.stringify([shape, orientation, form, detail, tile]);
  const geometry = geometries(key, () => {
    const body = buildPartShapeGeometry(part, detail);
    const uv = panelUv(body.attributes.position.array, part, tile);
    body.computeBoundingBox();
    return body.setAttribute("uv", new Float32BufferAttribute(uv, 2));
  });
  // An angle test would depend on how finely a bend is divided: 90 degrees in three steps gives 30
  // at each joint and a line there, in nine steps 10 and no line.
  if (shape !== "curved") return { geometry, edges: edgesOf(geometry) };
  return { geometry, edges: geometries(`edges|${key}`, () => buildBentPanelEdges(part, detail)) };
}

/** The edges where faces meet at more than 24 degrees. */
export function edgesOf(geometry: BufferGeometry): BufferGeometry {
  // Keyed by `uuid`, so panels that share a geometry share its edges, while a clone gets its own.
  return geometries(`edges|${geometry.uuid}`, () => new EdgesGeometry(geometry, 24));
}

/** The edges of every box: one drawing, stretched to each size. */
export const boxEdges: BufferGeometry = new EdgesGeometry(new BoxGeometry(1, 1, 1), 24);

/** Lines over a body's edges; nothing that is measured or picked. */
export function outlineOf(edges: BufferGeometry): LineSegments {
  const outline = new LineSegments(edges, outlineMaterial);
  outline.renderOrder = 3;
  outline.userData.isOutline = true;
  // Read once, at creation; a later change of the setting has to be applied to existing outlines
  // separately.
  outline.visible = workspace.outlinesVisible;
  return outline;
}

/*
 * Cuts a handle-shaped hole into one front without touching its geometry. The loaded model's
 * triangles are painted as a flat silhouette on a canvas, and the front gets a cloned material
 * whose shader discards the fragments that fall on it. The depth at which the handle sits comes
 * from the same walk over the vertices. Mask and depth are kept for each loaded model in weak
 * maps, so they are computed once and can go when the model does.
 */
import {
  CanvasTexture,
  LinearFilter,
  type Material,
  type Mesh,
  type MeshStandardMaterial,
  Vector2,
  Vector3,
} from "three";
import { type LoadedModel, meshesOf } from "./attachModels";
import { ownedByHolder } from "./buildResources";
import { cloneMaterial } from "./decorMaterial";

/** The cut-out for a handle's bowl, measured from the front's middle. */
interface Recess {
  x: number;
  y: number;
  /**
   * Along the handle's own x, also when it stands vertical: the shader turns the point, not this
   * size.
   */
  width: number;
  height: number;
  vertical: boolean;
}

const maskSize = 512;
const masks = new WeakMap<LoadedModel, CanvasTexture>();
const depths = new WeakMap<LoadedModel, number>();

/**
 * Yields one reused vector, so a caller must read it before asking for the next. Vertices come in
 * index order, three in a row for each triangle, which the mask drawing relies on.
 */
function* verticesOf({ scene }: LoadedModel): Generator<Vector3> {
  const vertex = new Vector3();
  scene.updateMatrixWorld(true);
  for (const mesh of meshesOf(scene)) {
    const { position } = mesh.geometry.attributes;
    const index = mesh.geometry.index;
    for (let at = 0; at < (index?.count ?? position.count); at++) {
      vertex.fromBufferAttribute(position, index ? index.getX(at) : at);
      yield vertex.applyMatrix4(mesh.matrixWorld);
    }
  }
}

/** How far the model moves back so that the rearmost point of its rim lies on the front's face. */
export function handleMountDepth(model: LoadedModel): number {
  const known = depths.get(model);
  // Compared with undefined because 0 is a valid depth.
  if (known !== undefined) return known;
  const { min, max } = model.box;
  const tolerance = 0.00001 * Math.max(model.size.x, model.size.y, model.size.z);
  let rim = Number.NEGATIVE_INFINITY;
  for (const { x, y, z } of verticesOf(model)) {
    const onRim = [x - min.x, max.x - x, y - min.y, max.y - y].some((gap) => gap <= tolerance);
    if (onRim) rim = Math.max(rim, z);
  }
  // A rim at z -3 gives 3. Without a rim vertex the value is still infinite, and the depth is 0.
  const depth = Number.isFinite(rim) ? -rim : 0;
  depths.set(model, depth);
  return depth;
}

/** The handle's outline, drawn once for each model file. */
function maskOf(model: LoadedModel): CanvasTexture {
  const known = masks.get(model);
  if (known) return known;
  const canvas = document.createElement("canvas");
  canvas.width = maskSize;
  canvas.height = maskSize;
  const pen = canvas.getContext("2d")!;
  const { box, size } = model;
  let corner = 0;
  for (const { x, y } of verticesOf(model)) {
    // Each axis is stretched over the whole square: with min -50 and size 100, x 25 lands on pixel
    // 384. The shader undoes this by dividing by the recess size.
    const u = ((x - box.min.x) / size.x) * maskSize;
    const v = ((y - box.min.y) / size.y) * maskSize;
    if (corner === 0) pen.beginPath();
    pen.lineTo(u, v);
    if (corner === 2) pen.fill();
    corner = (corner + 1) % 3;
  }
  const mask = new CanvasTexture(canvas);
  // Row 0 holds the lowest y, so an upload that flips the rows would turn the outline upside down.
  mask.flipY = false;
  mask.generateMipmaps = false;
  mask.minFilter = LinearFilter;
  mask.magFilter = LinearFilter;
  masks.set(model, mask);
  return mask;
}

/** This one front gets a hole of the handle's outline; the decor that it shares stays whole. */
export function cutRecessIntoFront(front: Mesh, model: LoadedModel, recess: Recess): void {
  const { userData } = front;
  // Under "Žičani prikaz" the front's own material is kept aside.
  const solid = withHole(userData.ombrelSolidMaterial ?? front.material, model, recess);
  if (userData.ombrelSolidMaterial) userData.ombrelSolidMaterial = solid;
  else front.material = solid;
}

function withHole(original: MeshStandardMaterial, model: LoadedModel, recess: Recess): Material {
  const material = ownedByHolder(cloneMaterial(original));
  const uniforms = {
    vtHandleMask: { value: maskOf(model) },
    vtHandleCenter: { value: new Vector2(recess.x, recess.y) },
    vtHandleSize: { value: new Vector2(recess.width, recess.height) },
    vtHandleVertical: { value: recess.vertical ? 1 : 0 },
  };
  material.onBeforeCompile = (shader, renderer) => {
    // The original's own shader changes come first, so the clone keeps them.
    original.onBeforeCompile(shader, renderer);
    Object.assign(shader.uniforms, uniforms);
    shader.vertexShader = shader.vertexShader
      .replace("#include <common>", "#include <common>\nvarying vec2 vtFrontPosition;")
      .replace(
        "#include <begin_vertex>",
        "#include <begin_vertex>\nvtFrontPosition = position.xy;",
      );
    shader.fragmentShader = shader.fragmentShader
      .replace("#include <common>", `#include <common>\n${declarations}`)
      .replace(
        "#include <clipping_planes_fragment>",
        `#include <clipping_planes_fragment>\n${hole}`,
      );
  };
  // Three.js shares programs by this key. Originals with different hooks need different keys,
  // while fronts that differ only in uniforms can share one.
  material.customProgramCacheKey = () => `${original.customProgramCacheKey()}-vt-recessed-handle`;
  return material;
}

const declarations = `
varying vec2 vtFrontPosition;
uniform sampler2D vtHandleMask;
uniform vec2 vtHandleCenter;
uniform vec2 vtHandleSize;
uniform float vtHandleVertical;`;

/**
 * For a vertical handle of 200 by 40, a point 50 above the centre becomes (50, 0) and reads the
 * mask at (0.75, 0.5). The range check is needed because the texture repeats its edge pixels
 * outwards.
 */
const hole = `
vec2 vtPoint = vtFrontPosition - vtHandleCenter;
if (vtHandleVertical > 0.5) vtPoint = vec2(vtPoint.y, -vtPoint.x);
vec2 vtUv = vtPoint / vtHandleSize + 0.5;
if (all(greaterThanEqual(vtUv, vec2(0.0))) && all(lessThanEqual(vtUv, vec2(1.0)))
  && texture2D(vtHandleMask, vtUv).a > 0.5) discard;`;

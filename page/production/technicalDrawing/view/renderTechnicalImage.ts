import {
  Box3,
  Color,
  DirectionalLight,
  Group,
  HalfFloatType,
  Light,
  LineSegments,
  type Material,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  OrthographicCamera,
  Scene,
  Vector3,
  WebGLRenderTarget,
} from "three";
import { OutputPass } from "three/addons/postprocessing/OutputPass.js";
import { outlineMaterial } from "../../../elements/view/baseMaterials";
import { boxCorners } from "../../../elements/view/closedBounds";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { el } from "../../../shell/view/dom";
import { workspace } from "../../../shell/view/workspaceState";
import { baseColors } from "../../models/modelRecords";
import { perspectiveProjection, perspectiveViewBasis } from "../../models/projections";
import {
  baseColorOf,
  isCncMarker,
  isMetal,
  modelOf,
  solidMaterial,
} from "../../models/view/modelMeshes";

/** Registers a GPU object that only the picture uses. All others are shared with the room. */
type Own = <Resource extends { dispose(): void }>(resource: Resource) => Resource;

/** The share of the picture that the furniture fills in its tighter direction. */
const fill = 0.88;

/**
 * The furniture in its decors as a PNG data URL; null when the picture fails or comes out blank. The
 * models are copied before the first wait, so the picture shows them as they are at the call.
 */
export async function renderTechnicalImage(
  items: readonly ProjectItem[],
  width: number,
  height: number,
): Promise<string | null> {
  const owned: { dispose(): void }[] = [];
  const own: Own = (resource) => {
    owned.push(resource);
    return resource;
  };
  try {
    const furniture = new Group();
    for (const item of items) {
      const model = modelOf(item);
      if (model) furniture.add(...copyForPicture(model, paintOf(item, own)));
    }
    const box = new Box3().setFromObject(furniture);
    if (box.isEmpty()) return null;
    const scene = litLikeTheRoom(own).add(furniture);
    const pixels = await renderPixels(
      scene,
      cameraFor(box, width / height),
      { width, height },
      own,
    );
    return isBlank(pixels) ? null : toPng(pixels, width, height);
  } catch (error) {
    console.warn("Perspektiva tehničkog crteža:", error);
    return null;
  } finally {
    for (const resource of owned) resource.dispose();
  }
}

function litLikeTheRoom(own: Own): Scene {
  const { background, environment, environmentIntensity, children } = workspace.scene;
  const scene = Object.assign(new Scene(), { environment, environmentIntensity });
  scene.background = background instanceof Color ? background.clone() : new Color("#f5faff");
  for (const light of children.filter((child) => child instanceof Light)) {
    const copy = own(light.clone());
    scene.add(copy);
    if (copy instanceof DirectionalLight) scene.add(copy.target);
  }
  return scene;
}

/** A table base is printed in one flat colour: lit metal would hardly show its finish. */
function paintOf(item: ProjectItem, own: Own): (material: Material) => Material {
  const baseColor = baseColorOf(item);
  return (material) => {
    if (!baseColor || !isMetal(material)) return material;
    const { side, transparent, opacity } = material;
    const color = `rgb(${baseColors[baseColor]})`;
    return own(new MeshBasicMaterial({ color, side, transparent, opacity }));
  };
}

/**
 * Copies surfaces, outlines and lights, or nothing for a helper. three's own `clone` would send
 * `userData`, which holds whole groups, through JSON.
 */
function copyForPicture(source: Object3D, paint: (material: Material) => Material): Object3D[] {
  const { isOutline, interactionSurface } = source.userData;
  // Outlines are printed also while "Rubovi" hides them in the room.
  if (interactionSurface || isCncMarker(source) || !(source.visible || isOutline)) return [];
  const copy = bareCopy(source, paint);
  const { castShadow, receiveShadow, renderOrder } = source;
  Object.assign(copy, { castShadow, receiveShadow, renderOrder });
  copy.position.copy(source.position);
  copy.quaternion.copy(source.quaternion);
  copy.scale.copy(source.scale);
  for (const child of source.children.flatMap((child) => copyForPicture(child, paint)))
    copy.add(child);
  return [copy];
}

function bareCopy(source: Object3D, paint: (material: Material) => Material): Object3D {
  if (source instanceof Mesh) {
    const material = solidMaterial(source);
    return new Mesh(
      source.geometry,
      Array.isArray(material) ? material.map(paint) : paint(material),
    );
  }
  if (source instanceof LineSegments && source.userData.isOutline) {
    return new LineSegments(source.geometry, outlineMaterial);
  }
  return source instanceof Light ? source.clone(false) : new Group();
}

function cameraFor(box: Box3, aspect: number): OrthographicCamera {
  const centre = box.getCenter(new Vector3());
  const diagonal = box.getSize(new Vector3()).length();
  const distance = Math.max(100, 2 * diagonal);
  const project = perspectiveProjection();
  const corners = boxCorners(box).map((corner) => project(corner.sub(centre)));
  const half = (axis: "x" | "y") => Math.max(1, ...corners.map((corner) => corner[axis]));
  const top = Math.max(half("y"), half("x") / aspect) / fill;
  const right = top * aspect;
  const camera = new OrthographicCamera(
    -right,
    right,
    top,
    -top,
    0.1,
    distance + 2 * diagonal + 100,
  );
  camera.position.copy(perspectiveViewBasis().direction).multiplyScalar(distance).add(centre);
  camera.lookAt(centre);
  return camera;
}

/** RGBA rows from the bottom up. */
async function renderPixels(
  scene: Scene,
  camera: OrthographicCamera,
  { width, height }: { width: number; height: number },
  own: Own,
): Promise<Uint8Array> {
  const { renderer } = workspace;
  const lit = own(new WebGLRenderTarget(width, height, { samples: 4, type: HalfFloatType }));
  const output = own(new WebGLRenderTarget(width, height, { depthBuffer: false }));
  await withRenderTarget(lit, () => renderer.compileAsync(scene, camera));
  withRenderTarget(lit, () => {
    renderer.render(scene, camera);
    // Off screen the renderer skips tone mapping, and white boards would lose their shading.
    own(new OutputPass()).render(renderer, output, lit, 0, false);
  });
  const pixels = new Uint8Array(4 * width * height);
  await renderer.readRenderTargetPixelsAsync(output, 0, 0, width, height, pixels);
  return pixels;
}

/** The room is drawn with the same renderer, also between the steps of the picture. */
function withRenderTarget<Result>(target: WebGLRenderTarget, use: () => Result): Result {
  const { renderer } = workspace;
  const previous = renderer.getRenderTarget();
  renderer.setRenderTarget(target);
  try {
    return use();
  } finally {
    renderer.setRenderTarget(previous);
  }
}

/** A lost graphics context raises no error; it leaves a picture of one colour. */
function isBlank(pixels: Uint8Array): boolean {
  let drawn = 0;
  for (let at = 0; at < pixels.length; at += 4 * 40) {
    const difference = (channel: number) => Math.abs(pixels[at + channel] - pixels[channel]);
    if (difference(0) + difference(1) + difference(2) > 12) drawn += 1;
  }
  return drawn < Math.max(8, pixels.length / 4 / 25_000);
}

function toPng(pixels: Uint8Array, width: number, height: number): string {
  const image = new ImageData(width, height);
  const rowLength = 4 * width;
  for (let row = 0; row < height; row++) {
    const start = (height - 1 - row) * rowLength;
    image.data.set(pixels.subarray(start, start + rowLength), row * rowLength);
  }
  const canvas = el("canvas", { width, height });
  canvas.getContext("2d", { alpha: false })!.putImageData(image, 0, 0);
  return canvas.toDataURL("image/png");
}

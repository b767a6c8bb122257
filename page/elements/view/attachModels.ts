import { Box3, type BufferGeometry, type Material, Mesh, Object3D, Vector3 } from "three";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import type { BlumModel, FittedModel } from "../elementDrawing";
import type { Point3 } from "../geometry";
import { blumModelUrl } from "../units/drawers/antaroDrawer";
import { hardwareMetalMaterial, panelMaterial, plainMaterial } from "./baseMaterials";
import { mergePieces } from "./batches/mergePieces";
import { behindOutlines, maxAnisotropy } from "./decorMaterial";
import { edgesOf, outlineOf } from "./panelGeometry";
import { whenLoaded } from "./whenLoaded";

/** A loaded file. Clones share its geometries and materials: never change or dispose of them. */
export interface LoadedModel {
  scene: Object3D;
  box: Box3;
  size: Vector3;
}

/** One load for each file, shared by all callers; a failed one is retried at the next rebuild. */
const modelCache = new Map<string, Promise<LoadedModel>>();

export function loadModel(url: string): Promise<LoadedModel> {
  let model = modelCache.get(url);
  if (!model) {
    model = readModel(url);
    modelCache.set(url, model);
    model.catch((error) => {
      console.error(`Model ${url} nije učitan:`, error);
      modelCache.delete(url);
    });
  }
  return model;
}

/** The loaders are a tenth of the program's code, so the start doesn't wait for them. */
async function readModel(url: string): Promise<LoadedModel> {
  if (/\.wrl$/i.test(url)) {
    const { VRMLLoader } = await import("three/addons/loaders/VRMLLoader.js");
    return prepareModel(await new VRMLLoader().loadAsync(url));
  }
  const { GLTFLoader } = await import("three/addons/loaders/GLTFLoader.js");
  return prepareModel((await new GLTFLoader().loadAsync(url)).scene);
}

/** Gives a freshly loaded scene the shadows and texture quality of the room, and measures it. */
export function prepareModel(scene: Object3D): LoadedModel {
  const anisotropy = maxAnisotropy();
  for (const mesh of meshesOf(scene)) {
    mesh.castShadow = true;
    mesh.receiveShadow = true;
    for (const material of [mesh.material].flat()) {
      Object.assign(material, behindOutlines);
      for (const texture of Object.values(material)) {
        if (texture?.isTexture) texture.anisotropy = anisotropy;
      }
    }
  }
  const box = new Box3().setFromObject(scene);
  return { scene, box, size: box.getSize(new Vector3()) };
}

/** The meshes of the furniture and its fittings; CNC markers are left out. */
export function meshesOf(object: Object3D): Mesh<BufferGeometry, Material | Material[]>[] {
  const meshes: Mesh[] = [];
  object.traverse((child) => {
    if (child instanceof Mesh && !child.userData.cncDebugMarker) meshes.push(child);
  });
  return meshes;
}

/** A copy that shares geometries and materials; three's own clone makes throw-away ones for each mesh. */
export function cloneModel(source: Object3D): Object3D {
  const copy = source instanceof Mesh ? new Mesh(source.geometry, source.material) : new Object3D();
  copy.name = source.name;
  copy.position.copy(source.position);
  copy.quaternion.copy(source.quaternion);
  copy.scale.copy(source.scale);
  copy.castShadow = source.castShadow;
  copy.receiveShadow = source.receiveShadow;
  copy.userData = { ...source.userData };
  for (const child of source.children) copy.add(cloneModel(child));
  return copy;
}

function ownerIdOf(object: Object3D): string | undefined {
  for (let parent: Object3D | null = object; parent; parent = parent.parent) {
    if (parent.userData.itemId !== undefined) return parent.userData.itemId;
  }
  return undefined;
}

/** Assigns the meshes of a clone to the element that contains them. */
export function adoptMeshes(
  target: Object3D,
  clone: Object3D,
  { material, pickable = true }: { material?: Material; pickable?: boolean } = {},
): void {
  const itemId = ownerIdOf(target);
  for (const mesh of meshesOf(clone)) {
    mesh.userData.excludeWireframe = true;
    if (material) mesh.material = material;
    if (itemId === undefined || !pickable) continue;
    mesh.userData.itemId = itemId;
    workspace.pickableMeshes.push(mesh);
  }
  target.add(clone);
}

/** Shows a model file in its box of the target, as soon as it has loaded. */
export function attachGlbModel(target: Object3D, node: FittedModel): void {
  const { url, size, centre, material, outlined } = node;
  attachWhenLoaded(target, url, (model) => {
    const clone = fitToBox(model, size, centre);
    if (!clone) return;
    adoptMeshes(target, clone, { material: material && panelMaterial(material) });
    if (outlined) for (const mesh of meshesOf(clone)) mesh.add(outlineOf(edgesOf(mesh.geometry)));
  });
}

/** Loads a file and passes it on, unless the target has left the scene meanwhile. */
export function attachWhenLoaded(
  target: Object3D,
  url: string,
  attach: (model: LoadedModel) => void,
): void {
  whenLoaded(target, loadModel(url), attach, () =>
    showHint("Jedan GLB dodatak nije se mogao učitati."),
  );
}

/** A clone stretched into a box; null for a model without a body. */
export function fitToBox(
  { scene, box, size: from }: LoadedModel,
  size: Point3,
  centre: Point3,
): Object3D | null {
  if (from.x === 0 || from.y === 0 || from.z === 0) return null;
  const clone = cloneModel(scene);
  const middle = box.getCenter(new Vector3());
  const scale = new Vector3(size.x / from.x, size.y / from.y, size.z / from.z);
  clone.scale.multiply(scale);
  clone.position
    .multiply(scale)
    .sub(middle.multiply(scale))
    .add(centre as Vector3);
  return clone;
}

const bodies = new WeakMap<Object3D, BufferGeometry>();

/** All of a file as one geometry: kitchens hold hundreds of fittings, and each object costs time. */
function bodyOf(scene: Object3D): BufferGeometry {
  let body = bodies.get(scene);
  if (!body) {
    scene.updateMatrixWorld(true);
    body = mergePieces(
      meshesOf(scene).map(({ geometry, matrixWorld }) => ({
        geometry: withNormals(geometry),
        matrix: matrixWorld,
      })),
    );
    bodies.set(scene, body);
  }
  return body;
}

function withNormals(geometry: BufferGeometry): BufferGeometry {
  if (geometry.attributes.normal) return geometry;
  // Unshared corners keep the faces flat.
  const faces = geometry.index ? geometry.toNonIndexed() : geometry.clone();
  faces.computeVertexNormals();
  return faces;
}

/** Drawer metal in real size; it is not picked, and a missing file is not reported. */
export function attachBlumModel(target: Object3D, part: BlumModel): void {
  const { article, datum, flipDepth = true, mirrorX, centerOnDatum, rotationZRad = 0 } = part;
  if (!/^[\w.-]+$/.test(article)) return;
  whenLoaded(target, loadModel(blumModelUrl(article)), ({ scene, size }) => {
    const largest = Math.max(size.x, size.y, size.z);
    if (!(largest >= 1 && largest <= 2000)) {
      console.error("[Antaro 3D] Neispravne dimenzije modela:", article, size);
      return;
    }
    const clone = new Mesh(bodyOf(scene));
    clone.castShadow = true;
    clone.receiveShadow = true;
    clone.scale.set(mirrorX ? -1 : 1, 1, flipDepth ? -1 : 1);
    clone.rotation.z = rotationZRad;
    const box = new Box3().setFromObject(clone);
    const reference = centerOnDatum ? box.getCenter(new Vector3()) : box.min;
    clone.position.add(datum as Vector3).sub(reference);
    const material = part.drawerFinish
      ? plainMaterial(part.drawerFinish, { metalness: 0.45, roughness: 0.42, doubleSided: true })
      : hardwareMetalMaterial();
    adoptMeshes(target, clone, { material, pickable: false });
  });
}

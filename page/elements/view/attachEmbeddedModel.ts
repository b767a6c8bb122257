import { Group, LoadingManager, type Object3D, Texture } from "three";
import { errorText } from "../../shell/errorText";
import { showHint } from "../../shell/view/messageLine";
import { wakeView } from "../../shell/view/scene/renderLoop";
import type { EmbeddedModel } from "../elementDrawing";
import { badGlbContent, glbBytesOf } from "../families/custom/checkEmbeddedGlb";
import { point } from "../geometry";
import { adoptMeshes, fitToBox, type LoadedModel, meshesOf, prepareModel } from "./attachModels";
import { createBuildCache } from "./buildResources";
import { whenLoaded } from "./whenLoaded";

/** By data URL. A model is freed once no element uses it. */
const glbModelCache = createBuildCache<{ model: Promise<LoadedModel>; dispose(): void }>();

/** Shows a custom element's fitting in its frame as soon as it has loaded. */
export function attachEmbeddedModel(frame: Object3D, { name, source, size }: EmbeddedModel): void {
  const loading =
    "refusal" in source ? Promise.reject(new Error(source.refusal)) : load(source.dataUrl);
  whenLoaded(
    frame,
    loading,
    (model) => {
      const clone = fitToBox(model, size, point(0, 0, 0));
      if (!clone) return;
      for (const mesh of meshesOf(clone)) mesh.userData.technicalRole = "hardware";
      adoptMeshes(frame, clone);
      wakeView();
    },
    (error) => showHint(`Okov „${name}” nije učitan: ${errorText(error)}`),
  );
}

function load(dataUrl: string): Promise<LoadedModel> {
  return glbModelCache(dataUrl, () => {
    const model = parse(dataUrl);
    // A failed load has nothing to free, and was reported already.
    return { model, dispose: () => model.then(free, () => {}) };
  }).model;
}

async function parse(dataUrl: string): Promise<LoadedModel> {
  const { GLTFLoader } = await import("three/addons/loaders/GLTFLoader.js");
  const manager = new LoadingManager().setURLModifier((url) => {
    if (!/^(data|blob):/.test(url)) throw new Error("The model refers to an outside address.");
    return url;
  });
  try {
    const { scene } = await new GLTFLoader(manager).parseAsync(glbBytesOf(dataUrl).buffer, "");
    // A node's "extras" become its `userData`, where they could pose as the tags of a part.
    scene.traverse((object) => {
      object.userData = {};
    });
    return prepareModel(new Group().add(scene));
  } catch (error) {
    throw new Error(badGlbContent, { cause: error });
  }
}

function free({ scene }: LoadedModel): void {
  for (const { geometry, material } of meshesOf(scene)) {
    geometry.dispose();
    for (const surface of [material].flat()) {
      for (const value of Object.values(surface)) if (value instanceof Texture) value.dispose();
      surface.dispose();
    }
  }
}

/*
 * Checks the cache in `loadModel` with a loader that fails once and then succeeds, so no file is
 * read.
 */
import { Group } from "three";
import { type GLTF, GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { loadModel } from "./attachModels";

test("a model that failed to load is tried again, one that is loading is shared", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const load = vi
    .spyOn(GLTFLoader.prototype, "loadAsync")
    .mockRejectedValueOnce(new Error("Nema datoteke."))
    .mockResolvedValue({ scene: new Group() } as GLTF);
  const url = "/models/axis-pro/soft-B-350.glb";

  // Both calls come before the failure arrives, so they share one load. The rejection clears the
  // cache entry, which lets the next call start the second.
  const failed = [loadModel(url), loadModel(url)];
  for (const model of failed) await expect(model).rejects.toThrow("Nema datoteke.");
  expect(load).toHaveBeenCalledTimes(1);

  expect(await loadModel(url)).toBe(await loadModel(url));
  expect(load).toHaveBeenCalledTimes(2);
});

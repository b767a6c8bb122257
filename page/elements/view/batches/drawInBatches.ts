import { Group, type Object3D, type Scene } from "three";
import { modelRevision } from "../../../shell/view/scene/modelRevision";
import { holdResources, releaseResources } from "../buildResources";
import { batchModel } from "./batchModel";

/**
 * Draws the models under `root`, which itself stays out of the scene. A model has dozens of meshes and
 * outlines, for tools to pick and read; a draw call for each would make a large room stutter. So before
 * every picture each model that has changed is merged into a few batches, and the scene shows those.
 */
export function drawInBatches(root: Object3D, scene: Scene): void {
  const shown = new Group();
  const batched = new Map<Object3D, { revision: number; batches: Object3D }>();

  function drop(model: Object3D) {
    const known = batched.get(model);
    if (!known) return;
    batched.delete(model);
    shown.remove(known.batches);
    releaseResources(known.batches);
  }

  function update(model: Object3D) {
    const revision = modelRevision(model);
    if (batched.get(model)?.revision === revision) return;
    drop(model);
    const batches = new Group();
    batches.matrixAutoUpdate = false;
    batches.matrix.copy(model.matrixWorld);
    for (const batch of holdResources(batches, () => batchModel(model))) batches.add(batch);
    shown.add(batches);
    // The renderer has updated the scene's matrices already.
    batches.updateMatrixWorld(true);
    batched.set(model, { revision, batches });
  }

  // Neither moves; left to update themselves, they would recompute every batch's matrix in every frame.
  scene.matrixAutoUpdate = false;
  shown.matrixAutoUpdate = false;
  scene.add(shown);
  scene.onBeforeRender = () => {
    for (const model of batched.keys()) if (model.parent !== root) drop(model);
    for (const model of root.children) update(model);
  };
}

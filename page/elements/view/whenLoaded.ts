import type { Object3D } from "three";
import { awaitInPicture } from "../../shell/view/watchStart";
import { workspace } from "../../shell/view/workspaceState";
import { holdResources } from "./buildResources";

const incompleteModels = new WeakSet<Object3D>();

/** True once a file of this model has failed to load. The next rebuild replaces it and so tries again. */
export const isIncomplete = (model: Object3D): boolean => incompleteModels.has(model);

/** Calls `attach` with the loaded file, unless a rebuild has replaced the target's model by then. */
export function whenLoaded<Loaded>(
  target: Object3D,
  loading: Promise<Loaded>,
  attach: (loaded: Loaded) => void,
  onError?: (error: Error) => void,
): void {
  const attached = loading.then(
    (loaded) => {
      const model = modelInRoom(target);
      if (model) holdResources(model, () => attach(loaded));
    },
    (error) => {
      const model = modelInRoom(target);
      if (model) incompleteModels.add(model);
      onError?.(error);
    },
  );
  awaitInPicture(attached);
}

function modelInRoom(object: Object3D): Object3D | null {
  const { parent } = object;
  return parent === workspace.itemRootGroup ? object : parent && modelInRoom(parent);
}

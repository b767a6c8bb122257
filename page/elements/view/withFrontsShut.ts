import type { Object3D } from "three";

/**
 * Runs `read` with the doors, flaps, drawers and sliding doors of these models shut and their world
 * matrices up to date, then opens them as far as they were, also when `read` throws. `read` must be
 * synchronous: the next frame would show the shut models.
 */
export function withFrontsShut<Result>(models: readonly Object3D[], read: () => Result): Result {
  const restoreSteps = models.flatMap(shutFronts);
  const updateMatrices = () => {
    for (const model of models) model.updateWorldMatrix(true, true);
  };
  try {
    updateMatrices();
    return read();
  } finally {
    for (const restore of restoreSteps.reverse()) restore();
    updateMatrices();
  }
}

function shutFronts(model: Object3D): (() => void)[] {
  const restoreSteps: (() => void)[] = [];
  const set = <Key extends string>(target: Record<Key, number>, key: Key, value: number) => {
    const before = target[key];
    restoreSteps.push(() => {
      target[key] = before;
    });
    target[key] = value;
  };
  model.traverse(({ userData }) => {
    const groups: Record<string, Object3D[] | undefined> = userData;
    for (const pivot of groups.doorPivots ?? []) {
      const axis: "x" | "y" | "z" = pivot.userData.openAxis ?? "y";
      set(pivot.rotation, axis, pivot.userData.closedAngle ?? 0);
    }
    for (const drawer of groups.drawerGroups ?? []) set(drawer.position, "z", 0);
    for (const door of groups.slidingGroups ?? []) set(door.position, "x", door.userData.closedX);
  });
  return restoreSteps;
}

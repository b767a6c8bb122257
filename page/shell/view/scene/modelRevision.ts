import type { Mesh, Object3D } from "three";

/**
 * Tools move models, open their doors and swap their materials, and fittings arrive late. None of
 * them has to report it: a model is compared with its snapshot from the last check.
 */
const snapshots = new WeakMap<Object3D, { numbers: number[]; revision: number }>();
let lastRevision = 0;

/** The comparison in progress. It runs over every object in every frame, so it allocates nothing. */
let numbers: number[] = [];
let count = 0;
let hasChanged = false;

function note(value: number): void {
  if (numbers[count] !== value) {
    numbers[count] = value;
    hasChanged = true;
  }
  count += 1;
}

function noteObject(object: Object3D): void {
  const { id, position, quaternion, scale, geometry, material } = object as Mesh;
  note(id);
  note(position.x);
  note(position.y);
  note(position.z);
  note(quaternion.x);
  note(quaternion.y);
  note(quaternion.z);
  note(quaternion.w);
  note(scale.x);
  note(scale.y);
  note(scale.z);
  if (!geometry) return;
  note(geometry.id);
  if (Array.isArray(material)) for (const { id } of material) note(id);
  else note(material.id);
}

/**
 * A number that grows whenever a visible object of the model came, went, moved, or took another geometry
 * or material. The model's world matrices are up to date afterwards.
 */
export function modelRevision(model: Object3D): number {
  const look = snapshots.get(model) ?? { numbers: [], revision: 0 };
  numbers = look.numbers;
  count = 0;
  hasChanged = false;
  model.traverseVisible(noteObject);
  if (hasChanged || count !== numbers.length) {
    numbers.length = count;
    look.revision = ++lastRevision;
    snapshots.set(model, look);
    model.updateWorldMatrix(true, true);
  }
  return look.revision;
}

/**
 * Wraps a function of a model, so that it runs again only after `modelRevision` has found that model
 * changed. Every picture looks for changes, so a result is never older than the picture on the screen.
 */
export function cachedPerModel<Result>(
  compute: (model: Object3D) => Result,
): (model: Object3D) => Result {
  const results = new WeakMap<Object3D, { revision: number; result: Result }>();
  return (model) => {
    const known = results.get(model);
    if (known && known.revision === snapshots.get(model)?.revision) return known.result;
    const revision = modelRevision(model);
    const result = compute(model);
    results.set(model, { revision, result });
    return result;
  };
}

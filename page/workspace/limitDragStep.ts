import type { PlanPoint } from "../elements/geometry";
import { clamp } from "../shell/arithmetic";
import type { ItemFields } from "../shell/project/projectRecord";

/** Keeps one pointer move from throwing the item across the room; the step grows with the camera's distance. */
export function limitDragStep(
  item: Pick<ItemFields, "x" | "z">,
  x: number,
  z: number,
  cameraDistance: number,
): PlanPoint {
  const from = { x: item.x ?? 0, z: item.z ?? 0 };
  const distance = Math.hypot(x - from.x, z - from.z);
  if (!Number.isFinite(distance)) return from;
  const step = clamp(0.8 * cameraDistance, 900, 3000);
  if (distance <= step) return { x, z };
  return {
    x: Math.round(from.x + ((x - from.x) * step) / distance),
    z: Math.round(from.z + ((z - from.z) * step) / distance),
  };
}

import { cabinets } from "./timing";

let lastWidth = 600;

/**
 * A width that no cache has seen, yet so near 600 that plinths and worktops still find the joints
 * between the units.
 */
function newWidth(): number {
  lastWidth -= 1 / 1024;
  return lastWidth;
}

export function changeWidth(index: number): void {
  const items = cabinets();
  items[(7 * index) % items.length].width = newWidth();
}

export function changeAllWidths(): void {
  const width = newWidth();
  for (const item of cabinets()) item.width = width;
}

import { expect, test } from "vitest";
import { undoStepsToDrop } from "./undoStepsToDrop";

for (const [steps, length, dropped] of [
  [200, 400_000, 0], // a project of 300 elements keeps its 200 steps
  [1000, 10_000, 0],
  [100, 1_250_000, 20],
  [50, 9_000_000, 0], // however large: at least 50
  [53, 9_000_000, 3],
]) {
  test(`of ${steps} steps of ${length} characters ${dropped} are dropped`, () => {
    expect(undoStepsToDrop(Array(steps).fill(length))).toBe(dropped);
  });
}

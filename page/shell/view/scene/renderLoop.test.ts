import { expect, test } from "vitest";
import { shadowHalfSize, sphereScale } from "./renderLoop";

for (const [size, half] of [
  [[100, 100, 100], 700], // small things keep some room around them
  [[600, 600, 600], 1003.4],
  [[4000, 2600, 600], 3736],
  [[9000, 9000, 2600], 4750], // the largest map that still draws clean edges
] as const) {
  test(`the shadow map of ${size.join(" × ")} mm reaches ${half} mm to each side`, () => {
    expect(shadowHalfSize(Math.hypot(...size))).toBeCloseTo(half, 0);
  });
}

const point = { distance: 3000, diameter: 9, radius: 7, fieldOfView: 38, viewHeight: 900 };

for (const [change, scale] of [
  [{}, 1.475],
  [{ distance: 100_000 }, 4], // a far handle doesn't grow into the room
  [{ distance: 100 }, 0.18],
  [{ viewHeight: 0 }, 4], // a view without a size yet
] as const) {
  test(`a measuring point is drawn ${scale} times as large for ${JSON.stringify(change)}`, () => {
    expect(sphereScale({ ...point, ...change })).toBeCloseTo(scale, 2);
  });
}

/*
 * Checks the size and centre of an item's box against one base cabinet and variants of it. The
 * table covers boxes worked out from stored sizes; the last test passes a measured box and follows
 * it through to the corners.
 */
import { expect, test } from "vitest";
import type { ProjectItem } from "../shell/project/projectRecord";
import { selectionEnvelope, selectionEnvelopeCorners } from "./selectionEnvelope";

const unit = {
  ...{ id: "unit", type: "cabinet", model: "DOOR", x: 0, z: 0 },
  ...{ width: 600, height: 720, depth: 560, legHeight: 100 },
};
const upper = { model: "UPPER_1", height: 700, depth: 350, legHeight: 0 };

for (const [name, change, size, centre] of [
  ["a base unit's box ends at its front", {}, [600, 820, 600], [0, 410, 0]],
  ["a shallow unit's box starts at its front too", { depth: 500 }, [600, 820, 600], [0, 410, 30]],
  [
    "a blind corner reaches into the corner",
    { model: "LOWER_CORNER" },
    [700, 820, 600],
    [-50, 410, 0],
  ],
  [
    "on its other side, mirrored twice",
    { model: "LOWER_CORNER", cornerSide: "right", flipX: true },
    [700, 820, 600],
    [-50, 410, 0],
  ],
  ["a wall unit hangs at its elevation", upper, [600, 700, 350], [0, 1750, -10]],
  [
    "a window stands on its sill",
    { type: "window", model: undefined, legHeight: undefined, depth: 120 },
    [600, 720, 120],
    [0, 1260, -20],
  ],
  [
    "turned about its own place",
    { x: 1000, z: -300, rotation: 90, depth: 500 },
    [600, 820, 600],
    [1030, 410, -300],
  ],
] as const) {
  test(name, () => {
    // Later spreads win, so a variant's explicit undefined also clears the base unit's model or
    // legs.
    const envelope = selectionEnvelope({ ...unit, ...change } as ProjectItem);
    const { width, totalHeight, depth, center } = envelope;
    expect([width, totalHeight, depth]).toEqual(size);
    // Rounding drops what sine and cosine leave over, and `|| 0` turns -0 into 0, which toEqual
    // tells apart.
    expect([center.x, center.y, center.z].map((value) => Math.round(value) || 0)).toEqual(centre);
  });
}

test("what is measured keeps the model's own middle", () => {
  const box = { min: { x: -318, y: 0, z: -303 }, max: { x: 300, y: 820, z: 297 } };
  const envelope = selectionEnvelope({ ...unit, dbsSide: "right" } as ProjectItem, box);
  // The box is 618 wide about x = -9, so a centre at 0 would miss both corners. Corner 0 has all
  // the minima, corner 7 all the maxima.
  expect(selectionEnvelopeCorners(envelope)[0]).toEqual(box.min);
  expect(selectionEnvelopeCorners(envelope)[7]).toEqual(box.max);
});

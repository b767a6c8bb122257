/*
 * Checks the plan arithmetic for corners: how far two meeting runs extend, which side the blind
 * part takes and where a neighbour snaps. Cases pass just the fields they change, so the expected
 * numbers also hold the functions' defaults in place.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { cornerFillerAlignmentPoints, cornerPanelSpan, cornerSideSign } from "./cornerUnits";

// Direction -1 turns the signs: a long run ends at 1000 + 100 = 1100, a short one at 1000 - 38 / 2
// = 981.
for (const [change, span] of [
  [{}, [-100, 1000]],
  [{ role: "short" }, [9, 1000]],
  [{ outwardDirection: -1, intersection: 1000 }, [0, 1100]],
  [{ outwardDirection: -1, intersection: 1000, role: "short", thickness: 38 }, [0, 981]],
] as const) {
  test(`a run meets another at a corner: ${JSON.stringify(change)}`, () => {
    const { min, max, length, center } = cornerPanelSpan({ min: 0, max: 1000, ...change });
    assert.deepEqual([min, max], span);
    assert.deepEqual([length, center], [max - min, (min + max) / 2]);
  });
}

test("a mirrored corner unit has its blind part on the other side", () => {
  const sign = (cornerSide?: "left" | "right", flipX?: boolean) =>
    cornerSideSign({ cornerSide, flipX });
  assert.deepEqual(
    [sign(), sign("right"), sign("left", true), sign("right", true)],
    [-1, 1, 1, -1],
  );
});

// The empty item takes every default. The join is at x 122, the corpus piece's middle at 122 - 92
// = 30, and its far edge at 30 - 50 = -20.
test("the neighbour snaps to the end of the corner filler", () => {
  // Fixed front from -398 to 122, filler 100 long before it, its corpus piece 100 wide.
  assert.deepEqual(cornerFillerAlignmentPoints({}), [
    { x: -20, z: -402 },
    { x: -20, z: -384 },
  ]);
});

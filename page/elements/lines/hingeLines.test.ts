/*
 * Pins the heights where one more hinge is needed: just above 800 and 1300, then at 1700 and 2100.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { hingesPerDoor } from "./hingeLines";

for (const [height, hinges] of [
  [800, 2],
  [800.5, 3],
  [1300, 3],
  [1301, 4],
  [1699, 4],
  [1700, 5],
  [2100, 6],
]) {
  test(`a door of ${height} mm hangs on ${hinges} hinges`, () => {
    assert.equal(hingesPerDoor(height), hinges);
  });
}

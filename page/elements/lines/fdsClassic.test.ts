/*
 * Checks which FDS Classic runner sets exist and how their article codes are composed.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { fdsClassicCode, fdsClassicLengths } from "./fdsClassic";

// In the second row 4 is the colour, 5 is D's index 2 plus 3 for push, and 6 is the place of 550
// among the lengths. An empty code means no such set.
for (const [opening, color, type, length, code] of [
  ["soft", "white", "A", 270, "10006623000"],
  ["push", "anthracite", "D", 550, "10006624560"],
  ["push", "white", "A", 300, "10006623310"],
  ["push", "white", "A", 270, ""],
  ["soft", "anthracite", "D", 270, ""],
  ["push", "white", "D", 300, ""],
  ["soft", "grey", "A", 500, ""],
  ["soft", "white", "C", 500, ""],
] as const) {
  test(`FDS Classic ${opening} ${color} ${type} ${length}: ${code || "not made"}`, () => {
    assert.equal(fdsClassicCode(opening, color, type, length), code);
  });
}

test("what can be bought instead", () => {
  assert.deepEqual(fdsClassicLengths("push", "white", "D"), [350, 400, 450, 500, 550]);
});

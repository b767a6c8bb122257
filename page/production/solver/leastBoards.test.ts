import assert from "node:assert/strict";
import { test } from "vitest";
import type { CuttingProblem, Kind } from "./cuttingProblem";
import { leastBoards } from "./leastBoards";

const kind = (width: number, height: number, count: number, turns = false): Kind => ({
  width,
  height,
  turns,
  count,
});
const board = { width: 2784, height: 2054, kerf: 4, usefulRest: 200 };
const budget = () => ({ left: 1e8, late: () => false });

// A bound that is too high would end the search on a wasted board.
for (const [what, kinds, least] of [
  ["halves fill one board exactly", [kind(1392, 2054, 2)], 1],
  ["thirds and sevenths that add up exactly", [kind(928, 2054, 3), kind(2784, 2054, 1)], 2],
  ["long pieces that stand alone in their strip", [kind(1500, 1000, 8)], 4],
  ["pieces over half the board both ways", [kind(1500, 1100, 5)], 5],
  ["the same with small ones for the gaps", [kind(1500, 1100, 5), kind(1200, 1000, 5)], 5],
  ["turned pieces that stand side by side", [kind(1100, 2054, 2), kind(2054, 580, 2, true)], 2],
] as const) {
  test(`${what}: at least ${least}`, () => {
    const problem: CuttingProblem = { ...board, kinds };
    assert.equal(leastBoards(problem, 99, budget()).boards, least);
  });
}

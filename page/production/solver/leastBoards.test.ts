/*
 * Checks the lower bound on jobs whose least number of boards is known by construction: first
 * small hand-made ones, then boards cut up at random without waste. Sizes include the kerf, so
 * pieces may touch and fill a board exactly.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import type { CuttingProblem, Kind } from "./cuttingProblem";
import { leastBoards } from "./leastBoards";
import { seededRandom } from "./seededRandom";

const kind = (width: number, height: number, count: number, turns = false): Kind => ({
  width,
  height,
  turns,
  count,
});
const board = { width: 2784, height: 2054, kerf: 4, usefulRest: 200 };
/**
 * Made anew for each call, since leastBoards counts `left` down.
 */
const budget = () => ({ left: 5e6, late: () => false });

// A bound that is too high would end the search on a wasted board.
for (const [what, kinds, least] of [
  ["halves fill one board exactly", [kind(1392, 2054, 2)], 1],
  ["thirds and sevenths that add up exactly", [kind(928, 2054, 3), kind(2784, 2054, 1)], 2],
  ["long pieces that stand alone in their strip", [kind(1500, 1000, 8)], 4],
  ["pieces over half the board both ways", [kind(1500, 1100, 5)], 5],
  ["the same with small ones for the gaps", [kind(1500, 1100, 5), kind(1200, 1000, 5)], 5],
  ["turned pieces that stand side by side", [kind(1100, 2054, 2), kind(2054, 580, 2, true)], 2],
] as const) {
  // Area alone gives 3 boards for the eight pieces of 1500 by 1000. Two side by side need 3000 of
  // 2784, so a board holds just two, stacked, and 4 are needed.
  test(`${what}: at least ${least}`, () => {
    const problem: CuttingProblem = { ...board, kinds };
    assert.equal(leastBoards(problem, 99, budget()).boards, least);
  });
}

// Whole boards cut up without waste; with many kinds the sizes are rounded.
for (const [parts, kinds] of [
  [2, "few"],
  [3, "many"],
] as const) {
  test(`two boards cut into ${kinds} kinds need two`, () => {
    const random = seededRandom(parts);
    const divide = (length: number): number[] => {
      const cuts = Array.from({ length: parts - 1 }, () => 1 + Math.floor(random() * (length - 1)));
      const ends = [0, ...cuts.sort((a, b) => a - b), length];
      // Differences of sorted cuts add up to the whole length; two equal cuts give a part of 0.
      return ends.slice(1).map((end, i) => end - ends[i]!);
    };
    const pieces = [0, 1].flatMap(() =>
      divide(board.height).flatMap((high) =>
        divide(board.width).flatMap((wide) => divide(high).map((h) => kind(wide, h, 1))),
      ),
    );
    // Parts without area are dropped, which leaves the total at exactly two boards.
    const problem = { ...board, kinds: pieces.filter(({ width, height }) => width * height > 0) };
    assert.equal(leastBoards(problem, 99, budget()).boards, 2);
  });
}

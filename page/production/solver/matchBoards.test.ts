/*
 * Takes the bound and its prices from leastBoards and lets matchBoards build a layout of that many
 * boards, then checks that the layout is complete and fits.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { boardHeight, type CuttingProblem, patternOf, stripWidth } from "./cuttingProblem";
import { leastBoards } from "./leastBoards";
import { matchBoards } from "./matchBoards";
import { seededRandom } from "./seededRandom";

/** Drawer parts that fill 97.4 % of four boards; a search piece by piece needs a fifth one. */
const drawers: CuttingProblem = {
  width: 2734,
  height: 1814,
  kerf: 4,
  usefulRest: 200,
  kinds: [
    [293, 480, 16],
    [203, 281, 16],
    [393, 480, 18],
    [88, 381, 12],
    [203, 381, 6],
    [693, 480, 12],
    [203, 681, 12],
    [493, 480, 21],
    [88, 481, 14],
    [203, 481, 7],
  ].map(([width, height, count]) => ({
    width: width!,
    height: height!,
    count: count!,
    turns: true,
  })),
};

test("boards with hardly any waste are matched until every piece has its place", () => {
  const late = () => false;
  // Prices come only with exact sizes, and matchBoards needs them to value the boards it draws.
  const { boards: fewest, prices } = leastBoards(drawers, 5, { left: 1e7, late });
  const random = seededRandom(1);
  // Up to half of this goes into drawing boards, at 500 each; the rest is for matching three of
  // them and packing the fourth.
  const budget = { left: 1e8, late };
  const layout = matchBoards(drawers, { stages: 3, fewest, prices: prices!, random, budget });
  assert.equal(layout?.length, 4);
  const placed = layout.map((board) => patternOf(drawers, board));
  for (const [k, kind] of drawers.kinds.entries()) {
    assert.equal(
      placed.reduce((sum, pattern) => sum + pattern[k]!, 0),
      kind.count,
    );
  }
  // Pieces and board both include one kerf, so the sums compare directly.
  for (const board of layout) {
    assert.ok(boardHeight(board) <= drawers.height);
    for (const strip of board) assert.ok(stripWidth(strip) <= drawers.width);
  }
});

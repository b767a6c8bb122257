/*
 * Runs whole cutting jobs through `solveCutting` as JSON text, the way a caller does, and judges
 * the answers by board count, rest and placed pieces. Each test changes a few fields of one base
 * job, and the merged instance goes to `checkCuttingAnswer` together with the answer.
 * Hand-computed cases pin exact results, seeded random jobs cover mixed forms, and the remaining
 * tests fix the certificate rows, an expired time limit and jobs that cannot be solved or are
 * refused.
 */
import assert from "node:assert/strict";
import { onTestFinished, test, vi } from "vitest";
import { checkCuttingAnswer } from "./checkCuttingAnswer";
import { seededRandom } from "./seededRandom";
import { solveCutting } from "./solveCutting";
import type { ItemType, SolverAnswer, SolverInstance } from "./solverContract";

const item = (width: number, height: number, copies = 1, oriented = false): ItemType => ({
  width,
  height,
  copies,
  oriented,
});

function sheet(width: number, height: number, trim: number, copies = 100) {
  const sides = ["left", "right", "bottom", "top"];
  // `flatMap` removes just the outer array, so the key and value pairs that `Object.fromEntries`
  // needs stay whole.
  const trims = sides.flatMap((side) => [
    [`${side}_trim`, trim],
    [`${side}_trim_type`, "hard"],
  ]);
  return { width, height, copies, ...Object.fromEntries(trims) } as SolverInstance["bin_types"][0];
}

/**
 * With 10 trimmed from each side, 2780 × 2050 of the 2800 × 2070 sheet is usable; the expected
 * sizes below build on that.
 */
const job: SolverInstance = {
  objective: "bin-packing-with-leftovers",
  number_of_stages: 2,
  cut_type: "non-exact",
  first_stage_orientation: "horizontal",
  cut_thickness: 4,
  bin_types: [sheet(2800, 2070, 10)],
  item_types: [],
};

/**
 * The merge is shallow: a changed `bin_types` or `item_types` replaces the whole list. A limit
 * that strikes can change the layout, so exact expectations keep the long default.
 */
function solve(change: Partial<SolverInstance>, seconds = 60) {
  const instance = { ...job, ...change };
  const text = solveCutting(JSON.stringify(instance), JSON.stringify({ time_limit: seconds }));
  return { instance, answer: JSON.parse(text) as SolverAnswer };
}

// Worked out by hand: [what, job, boards, largest rest].
for (const [what, change, boards, largest] of [
  ["the piece that fills the usable board", { item_types: [item(2780, 2050)] }, 1, 0],
  ["two halves with the kerf between them", { item_types: [item(2780, 1023, 2)] }, 1, 0],
  [
    "two halves that leave no room for the kerf",
    { item_types: [item(2780, 1024, 2)] },
    2,
    2780 * 1022,
  ],
  ["a free piece turned to fit", { item_types: [item(2000, 2780)] }, 1, 0],
  // 2050 − 720 − 4 above the strip; turned it would be 2050 − 560 − 4.
  ["a piece that keeps its grain", { item_types: [item(560, 720, 1, true)] }, 1, 2780 * 1326],
  ["a free piece laid flat", { item_types: [item(560, 720)] }, 1, 2780 * 1486],
  [
    "worktops cut across",
    {
      first_stage_orientation: "vertical",
      bin_types: [sheet(4100, 600, 0)],
      item_types: [item(2048, 600, 4, true)],
    },
    2,
    0,
  ],
  [
    "kerf 3.2 in tenths",
    {
      cut_thickness: 32,
      bin_types: [sheet(28000, 20700, 100)],
      item_types: [item(27800, 10234, 2)],
    },
    1,
    0,
  ],
  // Only with a third cut: the two small pieces stand on each other beside the big one.
  [
    "three stages save a board",
    { number_of_stages: 3, item_types: [item(1388, 2050, 1, true), item(1388, 1023, 2, true)] },
    1,
    0,
  ],
  [
    "two stages do not",
    { item_types: [item(1388, 2050, 1, true), item(1388, 1023, 2, true)] },
    2,
    2780 * 1023,
  ],
] satisfies [string, Partial<SolverInstance>, number, number][]) {
  // Two heights of 1023 and a kerf of 4 make exactly 2050, while two of 1024 need 2052, so the
  // second board keeps 2050 − 1024 − 4 = 1022 above its strip.
  test(`${what}: ${boards} board(s)`, () => {
    const { instance, answer } = solve(change);
    const checked = checkCuttingAnswer(instance, answer);
    assert.deepEqual([checked.boards, checked.largestRest], [boards, largest]);
  });
}

test("random jobs of every form give layouts that a saw can cut", () => {
  const random = seededRandom(7);
  const between = (low: number, high: number) => low + Math.floor(random() * (high - low));
  for (let round = 0; round < 24; round++) {
    // Sizes are chosen so that every piece fits unturned: the upper bound of `between` is
    // excluded, so pieces reach 1099 × 799 at most, and the smallest usable board is 1200 − 58 by
    // 900 − 58, or 1142 × 842.
    const change: Partial<SolverInstance> = {
      objective: round % 4 === 3 ? "knapsack" : job.objective,
      number_of_stages: round % 2 ? 2 : 3,
      first_stage_orientation: round % 3 ? "horizontal" : "vertical",
      cut_thickness: between(0, 9),
      bin_types: [
        sheet(between(1200, 4200), between(900, 2100), between(0, 30), round % 4 === 3 ? 1 : 100),
      ],
      item_types: Array.from({ length: between(1, 40) }, () =>
        item(between(30, 1100), between(30, 800), between(1, 5), random() < 0.5),
      ),
    };
    const { instance, answer } = solve(change, 0.05);
    // Nothing is compared here; the test fails when solving or checking throws.
    checkCuttingAnswer(instance, answer);
  }
});

test("a time limit that is over before the search begins still gives a layout", () => {
  let now = 0;
  // Each reading moves the clock on by 60 seconds, the whole default limit, so the first reading
  // after the start already gives a used share of 1.
  const clock = vi.spyOn(Date, "now").mockImplementation(() => (now += 60_000));
  // Restores the real clock even when an assertion fails.
  onTestFinished(() => clock.mockRestore());
  const { instance, answer } = solve({ item_types: [item(560, 720, 4)] });
  assert.equal(checkCuttingAnswer(instance, answer).pieces, 4);
});

test("one board for a knapsack takes the largest area, copies included", () => {
  const { instance, answer } = solve({
    objective: "knapsack",
    bin_types: [sheet(1000, 500, 0, 1)],
    cut_thickness: 0,
    // Four of 500 × 250 fill the board; the 600 × 500 would leave 400 × 500.
    item_types: [item(600, 500, 1, true), item(500, 250, 5, true)],
  });
  // The fifth copy of 500 × 250 finds no room, as four already cover 1000 × 500.
  assert.equal(checkCuttingAnswer(instance, answer).pieces, 4);
});

test("a recut has its own level and every rest a node", () => {
  const { answer } = solve({ item_types: [item(1000, 600, 1, true), item(500, 300, 1, true)] });
  // The kerf shows in the positions: 10 + 1000 + 4 = 1014 starts the second piece, and the rest
  // above it is 600 − 300 − 4 = 296 high. That recut is level 3 although the job has two stages.
  assert.deepEqual(answer.certificate.split("\n"), [
    "PLATE_ID,COPIES,NODE_ID,X,Y,WIDTH,HEIGHT,TYPE,CUT,PARENT",
    "0,1,0,0,0,2800,2070,-2,0,",
    "0,1,1,10,10,2780,2050,-2,0,0",
    "0,1,2,10,10,2780,600,-2,1,1",
    "0,1,3,10,10,1000,600,0,2,2",
    "0,1,4,1014,10,500,600,-2,2,2",
    "0,1,5,1014,10,500,300,1,3,4",
    "0,1,6,1014,314,500,296,-1,3,4",
    "0,1,7,1518,10,1272,600,-1,2,2",
    "0,1,8,10,614,2780,1446,-1,1,1",
  ]);
});

test("a piece larger than the board makes the job infeasible, not an error", () => {
  // 2790 is within the raw sheet but exceeds the usable 2780, and turned it exceeds 2050. One such
  // piece leaves the whole job without a layout, the small one included.
  const { answer } = solve({ item_types: [item(2790, 600), item(100, 100)] });
  assert.equal(answer.output.Solution.Feasible.Feasible, false);
});

for (const [what, change] of [
  ["no whole lengths", { item_types: [item(600.5, 300)] }],
  ["four stages", { number_of_stages: 4 as 3 }],
] as const) {
  test(`an instance with ${what} is refused`, () => {
    // The cast `4 as 3` above satisfies the compiler, so the refusal has to come at run time; the
    // pattern matches part of the error message.
    assert.throws(() => solve(change), /Zadatak krojenja/);
  });
}

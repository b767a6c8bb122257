/*
 * Runs optimizeCutting with the real solver to check sheets, kerf, trim and the direction of the
 * first cuts, and with prepared answers to check which number of stages a strategy takes and which
 * input is refused. The real runs go through a wrapper that records each instance, so a test can
 * compare what was asked, in solver units, with the layout that came back in millimetres.
 */
import { expect, test } from "vitest";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { solveCutting } from "../solver/solveCutting";
import type { CuttingPiece, MaterialGroup } from "./cuttingRecords";
import { type CuttingOptions, describeOversizePart, optimizeCutting } from "./optimizeCutting";
import type { SolverInstance } from "./solverAnswer";

const piece = (
  first: number,
  second: number,
  change: Partial<CuttingPiece> = {},
): CuttingPiece => ({
  ...{ id: "0-0", name: "Polica", qty: 1, first, second, edgeTape: noTapes },
  ...({ allowRotation: true, grain: "slobodno okretanje" } as const),
  ...change,
});
/**
 * The sheet has no trim of its own, so the trim of the options or the default applies.
 */
const board = (parts: CuttingPiece[], change: Partial<MaterialGroup> = {}): MaterialGroup => ({
  ...{ material: "Hrast 18 mm", sheetWidth: 2800, sheetHeight: 2070, supplier: "Elgrad" },
  ...{ thickness: 18, parts },
  ...change,
});

/** Solves for real and keeps what was asked. */
function run(groups: MaterialGroup[], options: CuttingOptions = {}) {
  // Fills up while the optimisation runs, so a test must await `result` before it reads this.
  const asked: SolverInstance[] = [];
  const solver = {
    solve(_type: string, instance: string, parameters: string) {
      asked.push(JSON.parse(instance));
      return solveCutting(instance, parameters);
    },
  };
  // The options are spread last, so a test can replace the time limit.
  const result = optimizeCutting(groups, async () => solver, { timeLimit: 1, ...options });
  return { asked, result };
}

test("every copy lies on a sheet with its tree; groups without pieces are left out", async () => {
  const { asked, result } = run([
    board([piece(720, 560, { qty: 3 }), piece(400, 400)]),
    board([piece(100, 100, { qty: 0 })]),
  ]);
  const [group, ...others] = await result;
  expect(others).toEqual([]);
  // Without options the kerf is 4 and the trim 10. The sheets offered are as many as the pieces, 3
  // + 1.
  expect(asked[0]).toMatchObject({
    ...{ number_of_stages: 2, first_stage_orientation: "horizontal", cut_thickness: 4 },
    bin_types: [{ width: 2800, height: 2070, copies: 4, left_trim: 10, top_trim_type: "hard" }],
  });
  const { sheets, strategy, unplaced } = group!.result;
  expect(strategy).toBe("PackingSolver WASM (auto; 2 faze)");
  expect(unplaced).toEqual([]);
  expect(sheets).toHaveLength(1);
  const [{ placements, usedArea, utilization, cutTree }] = sheets as [(typeof sheets)[0]];
  // Copies are numbered within their line: 1 to 3 for the first and 1 for the second. The order of
  // placements is the solver's, hence the sorting.
  expect(placements.map(({ copy }) => copy).sort()).toEqual([1, 1, 2, 3]);
  for (const { first, second, w, h, rotated } of placements) {
    expect(rotated).toBe(first !== second && w === second);
    // sort() compares numbers as texts, which is enough here: both sides hold the same two values
    // and are sorted alike.
    expect([w, h].sort()).toEqual([first, second].sort());
  }
  expect(usedArea).toBe(3 * 720 * 560 + 400 * 400);
  // 1,369,600 of 5,699,000 mm² is about 24 percent. The usable area is the sheet without 10 mm on
  // each side.
  expect(utilization).toBeCloseTo((100 * usedArea) / (2780 * 2050));
  expect(cutTree.some(({ type }) => type === -1)).toBe(true);
});

test("a decimal kerf is solved in tenths and read back in millimetres", async () => {
  const { asked, result } = run([board([piece(1000, 600, { qty: 2, allowRotation: false })])], {
    kerf: 3.2,
  });
  const [{ result: layout }] = (await result) as [Awaited<typeof result>[0]];
  // One decimal in the kerf makes every length ten times as large: 3.2 becomes 32, the sheet's
  // 2800 becomes 28000 and the trim of 10 becomes 100.
  expect(asked[0]).toMatchObject({
    cut_thickness: 32,
    bin_types: [{ width: 28000, left_trim: 100 }],
  });
  // The second piece starts after the trim, the first piece and one kerf: 10 + 1000 + 3.2 =
  // 1013.2.
  expect(layout.sheets[0]!.placements.map(({ x, y }) => `${x} ${y}`).sort()).toEqual([
    "10 10",
    "1013.2 10",
  ]);
  expect(layout.certificate).toContain(",1013.2,10,1000,600,");
});

test("worktops are cut across first, from sheets without trim", async () => {
  // The slabs are as deep as the sheet, so any trim on its long sides would leave no room for
  // them.
  const worktop = { sheetWidth: 4100, sheetHeight: 600, trim: 0 };
  const { asked, result } = run([
    board([piece(1800, 600), piece(2000, 600)], {
      ...worktop,
      supplier: "tvornički format radne ploče",
    }),
  ]);
  expect((await result)[0]!.result).toMatchObject({ trim: 0, sheets: [{ width: 4100 }] });
  expect(asked[0]).toMatchObject({ first_stage_orientation: "vertical" });
});

test("shallow worktops lie in one row, with their fronts at the finished edge", async () => {
  // One row is possible: 2000 + 1500 + 450 and two kerfs of 3.2 make 3956.4 of 4100 mm.
  const slabs = [piece(2000, 290), piece(1500, 290), piece(450, 600)];
  const { result } = run(
    [
      board(
        slabs.map((slab) => ({ ...slab, allowRotation: false })),
        { sheetWidth: 4100, sheetHeight: 600, trim: 0, supplier: "tvornički format radne ploče" },
      ),
    ],
    { kerf: 3.2 },
  );
  const { sheets } = (await result)[0]!.result;
  expect(sheets).toHaveLength(1);
  const [{ placements, cutTree }] = sheets as [(typeof sheets)[0]];
  expect(placements.map(({ y, w, h }) => [y, w, h]).sort()).toEqual([
    [0, 1500, 290],
    [0, 2000, 290],
    [0, 450, 600],
  ]);
  // Behind each shallow one a rest is cut off.
  const rests = cutTree.filter(({ type, y }) => type === -1 && y > 0);
  // The rest starts behind the slab and one kerf, 290 + 3.2 = 293.2, and 306.8 of the 600 mm
  // remain.
  expect(rests.map(({ y, w, h }) => [y, w, h]).sort()).toEqual([
    [293.2, 1500, 306.8],
    [293.2, 2000, 306.8],
  ]);
});

test("from 100 pieces on sheets are also filled one by one", async () => {
  // Five by five pieces fit on a sheet: 5 × 500 + 4 × 4 = 2516 of 2780 mm, and 5 × 400 + 4 × 4 =
  // 2016 of 2050 mm. The 100 pieces thus need four sheets for each number of stages.
  const { asked, result } = run([board([piece(500, 400, { qty: 100 })])]);
  const [group] = await result;
  expect(group!.result.sheets.flatMap(({ placements }) => placements)).toHaveLength(100);
  const fills = asked.filter(({ objective }) => objective === "knapsack");
  // Equal copies are offered as one item type with a count, and the first fill may choose from all
  // 100.
  expect(fills[0]!.item_types).toEqual([{ width: 500, height: 400, copies: 100, oriented: false }]);
  expect(fills.length).toBeGreaterThanOrEqual(8); // 25 fit on a sheet, for two and for three stages
});

// Plate, its strip and one piece; the rest of the first strip counts as useful.
const answer = (stage: number, plates: number, rest: number) => {
  const rows = Array.from({ length: 2 }, (_, i) => {
    // With one plate both strips lie on plate 0, the second 604 mm further: a strip of 600 and a
    // kerf of 4. With two plates each gets its own. Nodes start at 0 and 10, so the rows of a
    // strip refer to their own parent.
    const [plate, node] = [Math.min(i, plates - 1), 10 * i];
    return [
      `${plate},1,${node},10,${10 + 604 * i},2780,600,-2,1,`,
      `${plate},,${node + 1},10,${10 + 604 * i},1000,600,${i},${stage},${node}`,
      `${plate},1,${node + 2},1014,${10 + 604 * i},${rest},600,-1,2,${node}`,
    ];
  });
  return JSON.stringify({
    output: { Solution: { Feasible: { Feasible: true }, NumberOfItems: "2" } },
    certificate: ["PLATE_ID,COPIES,NODE_ID,X,Y,WIDTH,HEIGHT,TYPE,CUT,PARENT", ...rows.flat()].join(
      "\r\n",
    ),
  });
};

// Each row has the strategy, the answers for two and for three stages, and the number of stages
// expected. In the last one the strip of 2700 doesn't span the usable 2780 mm, so the answer for
// two stages is passed over although it needs one plate less.
for (const [strategy, two, three, chosen] of [
  ["auto", answer(2, 2, 500), answer(3, 1, 500), 3], // a board less
  ["auto", answer(2, 1, 300), answer(3, 1, 900), 2], // as many boards: fewer cuts
  ["utilization", answer(2, 1, 300), answer(3, 1, 900), 3], // as many boards: larger rest
  ["simple", answer(2, 2, 500), answer(3, 1, 500), 2],
  ["auto", answer(2, 1, 500).replaceAll(",2780,", ",2700,"), answer(3, 2, 500), 3], // strip too short
] as const) {
  test(`${strategy} takes ${chosen} stages`, async () => {
    // Answers by the number of stages asked for, so the choice between the two depends on the
    // strategy alone.
    const solver = {
      solve: (_: string, instance: string) =>
        JSON.parse(instance).number_of_stages === 2 ? two : three,
    };
    const groups = [board([piece(1000, 600), piece(1000, 600)])];
    const [group] = await optimizeCutting(groups, async () => solver, { strategy });
    expect(group!.result.strategy).toContain(`${chosen} faze`);
  });
}

/**
 * An answer without a feasible solution, which leads to the last message below.
 */
const module = async () => ({
  solve: () => JSON.stringify({ output: { Solution: { Feasible: {} } } }),
});
// The sizes are just out of range: 600.5 isn't a whole millimetre, 3.25 has two decimals, and a
// trim of 1050 on both sides takes 2100 of the sheet's 2070 mm.
for (const [groups, options, message] of [
  [
    [board([piece(600.5, 300)])],
    {},
    "Duljina dijela „Polica” (Hrast 18 mm): 600.5 mm — očekuje se",
  ],
  [[board([piece(600, 300)])], { kerf: 3.25 }, "najviše jedna decimala"],
  [[board([piece(600, 300)])], { kerf: 0 }, "Neispravna debljina pile ili obrub ploče."],
  [[board([piece(600, 300)])], { trim: 1050 }, "Krajcanje je veće od dimenzija ploče."],
  [[board([piece(600, 300)])], {}, "nije pronašla potpuni uzdužni raspored: Hrast 18 mm."],
] as const) {
  test(`refuses: ${message}`, async () => {
    await expect(optimizeCutting(groups, module, options)).rejects.toThrow(message);
  });
}

test("a piece that fits neither way is named before the solver starts", async () => {
  // 2790 mm is within the sheet's 2800 but beyond the usable 2780, and turning the piece doesn't
  // help, as just 2050 are usable across.
  const large = board([piece(2790, 600, { name: "" })]);
  const message =
    "Dio „Bez naziva” (2790 × 600 mm) ne stane na ploču 2800 × 2070 mm (korisno 2780 × 2050 mm). Materijal: Hrast 18 mm. Potreban je spoj dijelova ili drugi potvrđeni format ploče.";
  // Loading the solver would reject with "started", so getting the other message shows that the
  // sizes are checked first.
  const fail = () => Promise.reject(new Error("started"));
  await expect(optimizeCutting([large], fail)).rejects.toThrow(message);
  expect(describeOversizePart(large, { trim: 0 })).toBeNull();
  // A trim of 5 leaves 2800 − 2 × 5 = 2790 mm, and a piece of exactly that length fits.
  expect(describeOversizePart({ ...large, trim: 5 })).toBeNull(); // the group's own trim wins
  // 2500 mm exceeds the usable 2050 across but fits along the 2780 once turned; with rotation
  // forbidden the same piece is refused.
  expect(describeOversizePart(board([piece(600, 2500)]))).toBeNull();
  expect(describeOversizePart(board([piece(600, 2500, { allowRotation: false })]))).toContain(
    "2500",
  );
});

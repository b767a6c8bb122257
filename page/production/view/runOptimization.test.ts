/*
 * Tests runOptimization with replaced steps, so neither window nor solver is needed. The layout is
 * the real one from currentLayout, and the show steps write to a shared list, so a test can check
 * both what was kept and what the user was told, in order.
 */
import { beforeEach, expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { BlankRequiredError } from "../cutting/buildOptimizerGroups";
import type { MaterialGroup, OptimizedGroup } from "../cutting/cuttingRecords";
import { currentLayout, dropLayout } from "./currentLayout";
import type { GatheredPieces } from "./gatherForCutting";
import { type RunSteps, runOptimization } from "./runOptimization";

const laidOut = (material: string, change = {}): OptimizedGroup =>
  layInStrips({ material }, [{ first: 700, second: 500, qty: 1, ...change }]);
const gathered = (...groups: MaterialGroup[]): GatheredPieces => ({
  groups,
  toCut: groups,
  fingerprint: "",
  notFromSheets: [],
});

let shown: string[];
const steps = (change: Partial<RunSteps> = {}): RunSteps => ({
  updateSplitBoards() {},
  // By default a run gathers one laid out board of Hrast and its solver hands the groups back
  // unchanged, so it ends with that layout. A test replaces only the steps it is about.
  gather: () => gathered(laidOut("Hrast")),
  showPieces() {},
  layOut: async (groups) => groups as OptimizedGroup[],
  showLayout: () => shown.push("layout"),
  showNothing: (reason) => shown.push(reason),
  showFailure: (reason) => shown.push(reason),
  ...change,
});
const materials = () => currentLayout()?.groups.map(({ material }) => material);

/** Starts a run that waits in the solver. Returns the function that lets it finish. */
function startSlowRun(): () => Promise<void> {
  // The promise calls its function at once, so finish is already the real one when the run starts.
  let finish = () => {};
  const solved = new Promise<OptimizedGroup[]>((done) => {
    finish = () => done([laidOut("Staro")]);
  });
  const run = runOptimization(steps({ layOut: () => solved }));
  return () => {
    finish();
    return run;
  };
}

// The layout lives in a module and would otherwise pass from one test to the next.
beforeEach(() => {
  dropLayout();
  shown = [];
});

// The slow run starts first and ends last. Its "Staro" must neither replace "Hrast" nor report a
// second layout.
test("whichever run ends first, the last one started counts", async () => {
  const finishFirst = startSlowRun();
  await runOptimization(steps());
  await finishFirst();
  expect(materials()).toEqual(["Hrast"]);
  expect(shown).toEqual(["layout"]);
});

// In each case a finished layout exists and another run is still in the solver. The first must go,
// and the second must not come back when it ends, so only the reason follows the first "layout".
for (const [what, change, reason] of [
  ["an empty project", { gather: () => gathered() }, "Projekt nema dijelova za optimizaciju."],
  [
    "a project whose pieces are all left out",
    { gather: () => ({ ...gathered(), groups: [laidOut("Hrast"), laidOut("Jasen")] }) },
    "Projekt nema dijelova za optimizaciju. Isključeno iz optimizacije: 2 od 2 komada.",
  ],
  [
    "a board without a format",
    {
      gather: () =>
        gathered({
          ...laidOut("Jasen"),
          sheetWidth: null,
          missingRow: { supplier: "Conty", code: "J 1" },
        }),
    },
    "Nedostaje format ploče u bazi dekora: Jasen. Unesi stvarne dimenzije dekora. " +
      "U tablicu MATERIJALI → IVERALI → Conty dodaj redak u kojem je Šifra „J 1” i Jedinica „m²”, " +
      "s debljinom, dužinom i širinom ploče.",
  ],
  [
    "a blank to confirm",
    {
      gather() {
        throw new BlankRequiredError("Potvrdi pripremak.");
      },
    },
    "Potvrdi pripremak.",
  ],
] as [string, Partial<RunSteps>, string][]) {
  test(`${what} drops the layout, also the one still being worked on`, async () => {
    await runOptimization(steps());
    const finishOld = startSlowRun();
    await runOptimization(steps(change));
    await finishOld();
    expect(currentLayout()).toBeNull();
    expect(shown).toEqual(["layout", reason]);
  });
}

// An ordinary error gets a prefix and leaves the layout alone, unlike the cases above, where the
// message stands by itself and the layout goes.
test("a failure keeps the layout before it", async () => {
  await runOptimization(steps());
  await runOptimization(
    steps({
      gather() {
        throw new Error("Element nema mjere.");
      },
    }),
  );
  // The piece is 700 × 500 and may not turn, but it is placed as 500 × 700. The solver step
  // succeeds here, so the refusal has to come from the check of its answer.
  const turned = laidOut("Orah", { allowRotation: false });
  Object.assign(turned.result.sheets[0]!.placements[0]!, { w: 500, h: 700 });
  await runOptimization(steps({ layOut: async () => [turned] }));
  expect(materials()).toEqual(["Hrast"]);
  expect(shown).toEqual([
    "layout",
    "Optimizacija nije uspjela: Element nema mjere.",
    "Optimizacija nije uspjela: smjer goda nije očuvan (Orah, Dio 0).",
  ]);
});

// The order matters because splitting changes the boards that gathering then reads.
test("plinths are split for their sheets before the pieces are gathered", async () => {
  const done: string[] = [];
  await runOptimization(
    steps({
      updateSplitBoards: () => done.push("split"),
      gather() {
        done.push("gather");
        return gathered(laidOut("Hrast"));
      },
    }),
  );
  expect(done).toEqual(["split", "gather"]);
});

import assert from "node:assert/strict";
import { test } from "vitest";
import { createSolverPool, type SearchThread } from "./createSolverPool";
import { runSearchTask } from "./runSearchTask";

/** Threads of this process that finish in any order and count their tasks. */
function threads(count: number) {
  const done = { tasks: 0 };
  const thread: SearchThread = {
    async run({ problem, task }) {
      // The requested delays go 1, 2, 0 and round again, so with several threads a later task can
      // finish before an earlier one.
      await new Promise((go) => setTimeout(go, ++done.tasks % 3));
      return runSearchTask(problem, task, () => false);
    },
  };
  return { done, solver: createSolverPool(Array.from({ length: count }, () => thread)) };
}

const trims = Object.fromEntries(
  ["left", "right", "bottom", "top"].flatMap((side) => [
    [`${side}_trim`, 10],
    [`${side}_trim_type`, "hard"],
  ]),
);
const instance = (stages: number) =>
  JSON.stringify({
    objective: "bin-packing-with-leftovers",
    number_of_stages: stages,
    cut_type: "non-exact",
    first_stage_orientation: "horizontal",
    cut_thickness: 4,
    bin_types: [{ width: 2800, height: 2070, copies: 20, ...trims }],
    item_types: [
      { width: 720, height: 560, copies: 9, oriented: true },
      { width: 564, height: 500, copies: 7, oriented: false },
      { width: 396, height: 716, copies: 5, oriented: false },
    ],
  });
const solve = (solver: ReturnType<typeof createSolverPool>, stages: number) =>
  solver.solve("rectangleguillotine", instance(stages), JSON.stringify({ time_limit: 60 }));

test("the number of threads does not change the layout, and answers are kept", async () => {
  const [one, three] = [threads(1), threads(3)];
  const answer = await solve(one.solver, 2);
  assert.equal(await solve(three.solver, 2), answer);

  // Copied as a number, because the counter goes on with every further task.
  const { tasks } = one.done;
  assert.equal(await solve(one.solver, 2), answer);
  // The key holds 0 for the number of stages, so this call finds the layouts of the first one.
  await solve(one.solver, 3); // both numbers of stages were searched at once
  assert.equal(one.done.tasks, tasks);
});

test("a failed search is tried again", async () => {
  let calls = 0;
  const solver = createSolverPool([
    {
      async run({ problem, task }) {
        if (++calls === 1) throw new Error("Nit je pala.");
        return runSearchTask(problem, task, () => false);
      },
    },
  ]);
  // The failed promise leaves the kept answers before the rejection arrives here, so the next call
  // searches anew.
  await assert.rejects(solve(solver, 2), /Nit je pala/);
  assert.match(await solve(solver, 2), /"Feasible":true/);
});

import { cuttingProblem, type Stages } from "./cuttingProblem";
import { type Layouts, planSearch, type SearchPlan } from "./planSearch";
import type { RepackedLayout } from "./repackBoards";
import { runSearchTask } from "./runSearchTask";
import {
  readSolverInstance,
  readSolverParameters,
  type SolverAnswer,
  type SolverInstance,
} from "./solverContract";
import { writeCertificate } from "./writeCertificate";

/** Solves one job on the calling thread; takes and returns JSON texts. */
export function solveCutting(instanceText: string, parametersText: string): string {
  const instance = readSolverInstance(instanceText);
  const timeUsed = startClock(readSolverParameters(parametersText).time_limit);
  const problem = cuttingProblem(instance);
  const plan = planAnswers(instance, [instance.number_of_stages], timeUsed);
  let step = plan.next();
  while (!step.done) {
    step = plan.next(step.value.map((task) => runSearchTask(problem, task, () => timeUsed() >= 1)));
  }
  return JSON.stringify(cuttingAnswer(instance, step.value));
}

/** Returns a function that gives the elapsed share of the time limit, from 0 to 1. */
export function startClock(seconds: number): () => number {
  const began = Date.now();
  return () => Math.min(1, (Date.now() - began) / (seconds * 1000));
}

/** The search for any instance: many boards, one board for a knapsack, none when a piece is too big. */
export function* planAnswers(
  instance: SolverInstance,
  stages: readonly Stages[],
  timeUsed: () => number,
): SearchPlan {
  const problem = cuttingProblem(instance);
  if (instance.objective === "knapsack") {
    const found = yield stages.map((count) => ({ type: "fill", stages: count }));
    return Object.fromEntries(
      stages.map((count, i) => [count, (found[i] as RepackedLayout).layout]),
    );
  }
  const fits = (w: number, h: number) => w <= problem.width && h <= problem.height;
  const solvable = problem.kinds.every(
    (kind) => fits(kind.width, kind.height) || (kind.turns && fits(kind.height, kind.width)),
  );
  return solvable && problem.kinds.length > 0 ? yield* planSearch(problem, stages, timeUsed) : {};
}

/** The answer for the instance's number of stages; marked infeasible without a usable layout. */
export function cuttingAnswer(instance: SolverInstance, layouts: Layouts): SolverAnswer {
  const found = (layouts[instance.number_of_stages] ?? []).filter((board) => board.length > 0);
  const boards = found.length <= instance.bin_types[0].copies ? found : [];
  return {
    output: {
      Solution: {
        Feasible: { Feasible: boards.length > 0 },
        NumberOfItems: boards.flat(3).length,
        NumberOfBins: boards.length,
      },
    },
    certificate: writeCertificate(instance, boards),
  };
}

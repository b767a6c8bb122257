import { type CuttingProblem, cuttingProblem, type Stages } from "./cuttingProblem";
import type { Layouts } from "./planSearch";
import type { SearchTask, TaskResult } from "./runSearchTask";
import { cuttingAnswer, planAnswers, startClock } from "./solveCutting";
import { readSolverInstance, readSolverParameters, type SolverInstance } from "./solverContract";

/** A thread's input: a task, and when its layout is due (milliseconds since 1970). */
export interface ThreadRequest {
  readonly problem: CuttingProblem;
  readonly task: SearchTask;
  readonly end: number;
}

/** A thread that works on one request at a time. */
export interface SearchThread {
  run(request: ThreadRequest): Promise<TaskResult>;
}

export interface CuttingSolver {
  /** Takes and returns JSON texts; the problem type is always "rectangleguillotine". */
  solve(problemType: string, instance: string, parameters: string): Promise<string>;
}

/** Enough for the materials of many projects; an answer is some ten kilobytes. */
const keptAnswers = 1000;

/**
 * Shares each search among the threads. Both numbers of stages are searched at once, since callers
 * ask for one after the other, and answers are kept: after a change in one material the others
 * answer at once.
 */
export function createSolverPool(threads: readonly SearchThread[]): CuttingSolver {
  const idle = [...threads];
  const waiting: ((thread: SearchThread) => void)[] = [];
  const answers = new Map<string, Promise<Layouts>>();

  async function run(request: ThreadRequest): Promise<TaskResult> {
    const thread = idle.pop() ?? (await new Promise<SearchThread>((go) => waiting.push(go)));
    try {
      return await thread.run(request);
    } finally {
      const next = waiting.shift();
      if (next) next(thread);
      else idle.push(thread);
    }
  }

  async function search(instance: SolverInstance, seconds: number): Promise<Layouts> {
    const problem = cuttingProblem(instance);
    // The threads stop a little early, so that the answer itself is there in time.
    const limit = Math.max(0.5 * seconds, 0.98 * seconds - 0.025);
    const end = Date.now() + limit * 1000;
    const stages: Stages[] =
      instance.objective === "knapsack" ? [instance.number_of_stages] : [2, 3];
    const plan = planAnswers(instance, stages, startClock(limit));
    let step = plan.next();
    while (!step.done) {
      step = plan.next(await Promise.all(step.value.map((task) => run({ problem, task, end }))));
    }
    return step.value;
  }

  return {
    async solve(problemType, instanceText, parametersText) {
      if (problemType !== "rectangleguillotine") {
        throw new Error(`Modul za krojenje ne poznaje zadatak „${problemType}”.`);
      }
      const instance = readSolverInstance(instanceText);
      const seconds = readSolverParameters(parametersText).time_limit;
      const shared =
        instance.objective === "knapsack" ? instance : { ...instance, number_of_stages: 0 };
      const key = JSON.stringify([shared, seconds]);
      const layouts = answers.get(key) ?? search(instance, seconds);
      answers.delete(key); // the most recently used entry comes last
      answers.set(key, layouts);
      layouts.catch(() => answers.delete(key));
      if (answers.size > keptAnswers) answers.delete(answers.keys().next().value!);
      return JSON.stringify(cuttingAnswer(instance, await layouts));
    },
  };
}

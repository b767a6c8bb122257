import { readdirSync, readFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import { join } from "node:path";
import { parseArgs } from "node:util";
import { isMainThread, parentPort, Worker } from "node:worker_threads";
import { checkCuttingAnswer } from "../../page/production/solver/checkCuttingAnswer";
import {
  createSolverPool,
  type SearchThread,
  type ThreadRequest,
} from "../../page/production/solver/createSolverPool";
import { runSearchTask, type TaskResult } from "../../page/production/solver/runSearchTask";
import type { SolverAnswer, SolverInstance } from "../../page/production/solver/solverContract";

/**
 * `npm run bench:cutting -- <folder> [--threads 4] [--job 08] [--limit 2]` solves every job file of
 * a folder as the page would, checks each layout on its own and prints one line for each job and
 * limit. A job is a `SolverInstance`; its number of stages is ignored, both are tried.
 */
async function benchCutting(): Promise<void> {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: { threads: { type: "string" }, job: { type: "string" }, limit: { type: "string" } },
  });
  const folder = positionals[0];
  if (!folder) throw new Error("Which folder? npm run bench:cutting -- <folder>");
  const count = Number(values.threads ?? Math.max(1, Math.min(8, availableParallelism() - 1)));
  const limits = values.limit ? [Number(values.limit)] : [0.3, 2, 8];
  // A worker does not inherit the TypeScript loader, so it fetches it first.
  const script = `import("tsx/esm/api").then(({ register }) => {
    register();
    return import(${JSON.stringify(import.meta.url)});
  })`;
  const workers = Array.from({ length: count }, () => new Worker(script, { eval: true }));
  const threads = await Promise.all(workers.map(startThread));

  for (const file of readdirSync(folder).sort()) {
    if (!file.endsWith(".json") || !file.startsWith(values.job ?? "")) continue;
    const job = JSON.parse(readFileSync(join(folder, file), "utf8")) as SolverInstance;
    // A pool for each limit: answers kept from a shorter one would not be measured.
    for (const limit of limits) {
      const line = await measure(createSolverPool(threads), job, limit);
      console.log(JSON.stringify({ job: file.slice(0, -".json".length), limit, ...line }));
    }
  }
  await Promise.all(workers.map((worker) => worker.terminate()));
}

async function measure(
  solver: ReturnType<typeof createSolverPool>,
  job: SolverInstance,
  limit: number,
) {
  const began = performance.now();
  const answers: [SolverInstance, SolverAnswer][] = [];
  for (const stages of [2, 3] as const) {
    const instance = { ...job, number_of_stages: stages };
    const parameters = { time_limit: limit, optimization_mode: "not-anytime-sequential" };
    const text = await solver.solve(
      "rectangleguillotine",
      JSON.stringify(instance),
      JSON.stringify(parameters),
    );
    answers.push([instance, JSON.parse(text)]);
  }
  const ms = Math.round(performance.now() - began);
  // Lengths over ten metres are tenths of a millimetre.
  const { width, height } = job.bin_types[0];
  const scale = Math.max(width, height) > 10_000 ? 10 : 1;
  try {
    const checked = answers.map(([instance, answer]) => ({
      ...checkCuttingAnswer(instance, answer, 200 * scale),
      stages: instance.number_of_stages,
    }));
    // The choice that the program makes: fewer boards, then fewer stages.
    const best = checked.reduce((a, b) => (b.boards < a.boards ? b : a));
    const largest = Math.round(best.largestRest / scale ** 2);
    return { boards: best.boards, stages: best.stages, largest, ms, valid: true };
  } catch (error) {
    return { boards: null, stages: null, largest: null, ms, valid: false, error: String(error) };
  }
}

const startThread = (worker: Worker): Promise<SearchThread> =>
  new Promise((started, failed) => {
    worker.once("error", failed);
    worker.once("message", () =>
      started({
        run: (request) =>
          new Promise((done) => {
            worker.once("message", (result: TaskResult) => done(result));
            worker.postMessage(request);
          }),
      }),
    );
  });

if (isMainThread) await benchCutting();
else {
  parentPort!.on("message", ({ problem, task, end }: ThreadRequest) =>
    parentPort!.postMessage(runSearchTask(problem, task, () => Date.now() >= end)),
  );
  parentPort!.postMessage("ready");
}

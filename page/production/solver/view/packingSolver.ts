import {
  type CuttingSolver,
  createSolverPool,
  type SearchThread,
  type ThreadRequest,
} from "../createSolverPool";
import { runSearchTask, type TaskResult } from "../runSearchTask";

/**
 * The script of the cutting solver, in three roles. The page loads it for its factory
 * `PackingSolver`. The factory starts it again as the solver's own thread, which plans the searches
 * and answers, and that one starts it as the threads that search. So the page only passes texts on.
 */
const fileName = "packingsolver.js";
const planner = "planner";

interface ModuleOptions {
  /** Where a file of the module is served. */
  readonly locateFile: (name: string) => string;
}

type SolveCall = Parameters<CuttingSolver["solve"]>;
type Reply<T> = { readonly value: T } | { readonly error: string };

/** The answer of a thread that fails outside its work, for want of memory for instance. */
const stopped = { error: "Krojenje je prekinuto. Pokreni optimizaciju ponovno." };

async function startSolver({ locateFile }: ModuleOptions): Promise<CuttingSolver> {
  const worker = await startWorker(locateFile(fileName), planner);
  const waiting = new Map<number, (reply: Reply<string>) => void>();
  let calls = 0;
  worker.onmessage = ({ data }: MessageEvent<[number, Reply<string>]>) => {
    waiting.get(data[0])?.(data[1]);
    waiting.delete(data[0]);
  };
  worker.onerror = () => {
    for (const answer of waiting.values()) answer(stopped);
    waiting.clear();
  };
  return {
    async solve(...call) {
      const reply = await new Promise<Reply<string>>((answer) => {
        waiting.set(++calls, answer);
        worker.postMessage([calls, call]);
      });
      return unpack(reply);
    },
  };
}

async function serveAnswers(): Promise<void> {
  // One core stays free for the window.
  const count = Math.max(1, Math.min(8, navigator.hardwareConcurrency - 1));
  const threads = Array.from({ length: count }, () => startThread());
  const solver = createSolverPool(await Promise.all(threads));
  self.onmessage = async ({ data: [id, call] }: MessageEvent<[number, SolveCall]>) => {
    self.postMessage([id, await pack(() => solver.solve(...call))]);
  };
  self.postMessage("ready");
}

async function startThread(): Promise<SearchThread> {
  const worker = await startWorker(self.location.href, "search");
  return {
    async run(request) {
      const reply = await new Promise<Reply<TaskResult>>((answer) => {
        worker.onmessage = ({ data }) => answer(data);
        worker.onerror = () => answer(stopped);
        worker.postMessage(request);
      });
      return unpack(reply);
    },
  };
}

function serveSearches(): void {
  self.onmessage = async ({ data }: MessageEvent<ThreadRequest>) => {
    const late = () => Date.now() >= data.end;
    self.postMessage(await pack(() => runSearchTask(data.problem, data.task, late)));
  };
  self.postMessage("ready");
}

/** Resolves when the worker has reported that its script is loaded. */
const startWorker = (address: string, name: string): Promise<Worker> =>
  new Promise((started, failed) => {
    const worker = new Worker(address, { name });
    worker.onerror = () => failed(new Error("Modul za krojenje nije se pokrenuo."));
    worker.onmessage = () => started(worker);
  });

// An error thrown in a worker would lose its message on the way.
async function pack<T>(work: () => T | Promise<T>): Promise<Reply<T>> {
  try {
    return { value: await work() };
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) };
  }
}

function unpack<T>(reply: Reply<T>): T {
  if ("error" in reply) throw new Error(reply.error);
  return reply.value;
}

if (typeof document !== "undefined") Object.assign(globalThis, { PackingSolver: startSolver });
else if (self.name === planner)
  serveAnswers().catch(reportError); // the page reports this as a failed start
else serveSearches();

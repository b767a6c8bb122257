import { runSearchTask, type TaskResult } from "../searchPlan";
import {
  type CuttingSolver,
  createSolverPool,
  type SearchThread,
  type ThreadRequest,
} from "../solverPool";

/**
 * The script of the cutting solver. The page loads it for its factory `PackingSolver`; the factory
 * starts threads that load the same file and find themselves without a document.
 */
const fileName = "packingsolver.js";

type ThreadReply = { result: TaskResult } | { error: string };

interface ModuleOptions {
  /** Where a file of the module is served. */
  readonly locateFile: (name: string) => string;
}

async function startSolver({ locateFile }: ModuleOptions): Promise<CuttingSolver> {
  // One core stays free for the window.
  const count = Math.max(1, Math.min(8, navigator.hardwareConcurrency - 1));
  const threads = Array.from({ length: count }, () => startThread(locateFile(fileName)));
  return createSolverPool(await Promise.all(threads));
}

function startThread(address: string): Promise<SearchThread> {
  return new Promise((started, failed) => {
    const worker = new Worker(address);
    worker.onerror = () => failed(new Error("Modul za krojenje nije se pokrenuo."));
    worker.onmessage = () => started({ run: (request) => ask(worker, request) });
  });
}

const ask = (worker: Worker, request: ThreadRequest): Promise<TaskResult> =>
  new Promise((done, failed) => {
    worker.onmessage = ({ data }: MessageEvent<ThreadReply>) =>
      "error" in data ? failed(new Error(data.error)) : done(data.result);
    worker.onerror = (event) => failed(new Error(`Krojenje je prekinuto: ${event.message}`));
    worker.postMessage(request);
  });

function serveThread(): void {
  self.onmessage = ({ data }: MessageEvent<ThreadRequest>) => {
    let reply: ThreadReply;
    try {
      reply = { result: runSearchTask(data.problem, data.task, () => Date.now() >= data.end) };
    } catch (error) {
      reply = { error: error instanceof Error ? error.message : String(error) };
    }
    self.postMessage(reply);
  };
  self.postMessage("ready");
}

if (typeof document === "undefined") serveThread();
else Object.assign(globalThis, { PackingSolver: startSolver });

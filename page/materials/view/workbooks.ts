/*
 * Reads and writes supplier workbooks by giving each task to a new worker. The two exported
 * functions for workbooks build the task and unpack its answer. The promise in askWorkbookWorker
 * settles on whichever comes first: an answer, a refusal, a worker error or the time limit.
 */
import type { SupplierRow } from "../database/supplierRow";
import type { SupplierSheet } from "../database/supplierWorkbook";
import type { WorkbookAnswer, WorkbookTask } from "./workbookWorker";

export async function readWorkbook(file: Blob): Promise<SupplierSheet> {
  const answer = await work({ type: "read", bytes: new Uint8Array(await file.arrayBuffer()) });
  // Narrows the answer's type; a refusal has already been thrown as an error by then.
  if (!("sheet" in answer)) throw new Error("Radna knjiga nije pročitana.");
  return answer.sheet;
}

export async function writeWorkbook(
  rows: readonly Readonly<SupplierRow>[],
  columns: readonly string[],
): Promise<Uint8Array<ArrayBuffer>> {
  const answer = await work({ type: "write", rows, columns });
  if (!("bytes" in answer)) throw new Error("Radna knjiga nije napisana.");
  return answer.bytes;
}

/** The largest price lists take a few seconds; a damaged workbook can be read for ever. */
const timeLimitMs = 60_000;

function work(task: WorkbookTask): Promise<WorkbookAnswer> {
  const worker = new Worker(new URL("./workbookWorker.ts", import.meta.url), { type: "module" });
  return askWorkbookWorker(worker, task);
}

/** One worker for each task: workbooks are rare, and a hostile file takes only its own worker down. */
export function askWorkbookWorker<Answer extends object>(
  worker: Worker,
  task: unknown,
): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout>;
  return new Promise<Answer>((resolve, reject) => {
    const late = new Error("Obrada radne knjige traje predugo pa je prekinuta. Provjeri datoteku.");
    // Set before the task is posted, so the limit also covers the worker's start.
    timer = setTimeout(() => reject(late), timeLimitMs);
    worker.onmessage = ({ data }: MessageEvent<Answer | { refusal: string }>) => {
      if ("refusal" in data) reject(new Error(data.refusal));
      else resolve(data);
    };
    // For failures that the worker can't answer itself, such as a script that doesn't load. Their
    // message can be empty, hence the text in its place.
    worker.onerror = ({ message }) =>
      reject(new Error(message || "Radna knjiga se ne može pročitati."));
    worker.postMessage(task);
  }).finally(() => {
    // Runs after success and failure alike, so neither the timer nor the worker outlives the task.
    clearTimeout(timer);
    worker.terminate();
  });
}

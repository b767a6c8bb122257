import type { SupplierRow } from "../supplierRow";
import type { SupplierSheet } from "../supplierWorkbook";
import type { WorkbookAnswer, WorkbookTask } from "./workbookWorker";

export async function readWorkbook(file: Blob): Promise<SupplierSheet> {
  const answer = await work({ type: "read", bytes: new Uint8Array(await file.arrayBuffer()) });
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

/** One worker for each task: workbooks are rare, and a hostile file takes only its own worker down. */
function work(task: WorkbookTask): Promise<WorkbookAnswer> {
  const worker = new Worker(new URL("./workbookWorker.ts", import.meta.url), { type: "module" });
  return new Promise<WorkbookAnswer>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<WorkbookAnswer>) => {
      if ("refusal" in data) reject(new Error(data.refusal));
      else resolve(data);
    };
    worker.onerror = ({ message }) =>
      reject(new Error(message || "Radna knjiga se ne može pročitati."));
    worker.postMessage(task);
  }).finally(() => worker.terminate());
}

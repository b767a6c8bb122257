/*
 * Runs in the worker and answers each message with one message. The work is done in one go inside
 * answer, and an error in it becomes a refusal with its text, so the page can show the reason.
 */
import { errorText } from "../../shell/errorText";
import type { SupplierRow } from "../database/supplierRow";
import {
  readSupplierWorkbook,
  type SupplierSheet,
  writeSupplierWorkbook,
} from "../database/supplierWorkbook";

/** Large workbooks are read and written in a worker, so that the page stays responsive. */

export type WorkbookTask =
  | { type: "read"; bytes: Uint8Array }
  | { type: "write"; rows: readonly Readonly<SupplierRow>[]; columns: readonly string[] };

/**
 * The page tells the cases apart by their key: sheet, bytes or refusal.
 */
export type WorkbookAnswer =
  { sheet: SupplierSheet } | { bytes: Uint8Array<ArrayBuffer> } | { refusal: string };

addEventListener("message", ({ data: task }: MessageEvent<WorkbookTask>) => {
  postMessage(answer(task));
});

function answer(task: WorkbookTask): WorkbookAnswer {
  try {
    return task.type === "read"
      ? { sheet: readSupplierWorkbook(task.bytes) }
      : { bytes: new Uint8Array(writeSupplierWorkbook(task.rows, task.columns)) };
  } catch (error) {
    return { refusal: errorText(error) };
  }
}

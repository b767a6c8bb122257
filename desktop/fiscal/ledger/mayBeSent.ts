import { existsSync } from "node:fs";
import {
  intermediaryJournalIn,
  portalJournalIn,
  portalJournalOf,
} from "../../einvoice/eInvoiceFiles";
import { type EntrySummary, requestFile, rootOf } from "./ledgerFiles";

/**
 * Each way of issuing writes a request or a journal before it sends anything. Without one, the reserved
 * invoice was never sent, or was refused (see `forgetRefusedSend`), and can still be corrected.
 */
export function mayBeSent(folder: string, entry: EntrySummary): boolean {
  const traces = [
    requestFile(folder),
    intermediaryJournalIn(folder),
    portalJournalIn(folder),
    portalJournalOf(rootOf(folder), entry),
  ];
  return entry.isRestored === true || traces.some((file) => existsSync(file));
}

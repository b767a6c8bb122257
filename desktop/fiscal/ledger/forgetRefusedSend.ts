import { rmSync } from "node:fs";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { intermediaryJournalIn, readJournal } from "../../einvoice/eInvoiceFiles";
import { atomic } from "../durableFiles";
import { entryFile, readEntry } from "./ledgerFiles";

/**
 * Removes the journal of a refused send, which would block the correction. `refusals` is the count in the
 * invoice's file: a journal with a lower one is from before the last refusal, also when a backup brought it
 * back.
 */
export function forgetRefusedSend(folder: string, refusals = 0): void {
  const isBehind = (invoice: Pick<InvoiceRecord, "refusals">) => (invoice.refusals ?? 0) < refusals;
  const journalFile = intermediaryJournalIn(folder);
  const journal = readJournal<{ document: InvoiceRecord }>(journalFile);
  if (journal && isBehind(journal.document)) rmSync(journalFile);
  const entry = readEntry(folder);
  if (!entry || !isBehind(entry.source)) return;
  atomic(entryFile(folder), { ...entry, source: { ...entry.source, refusals } });
}

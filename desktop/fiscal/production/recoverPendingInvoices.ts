import { existsSync } from "node:fs";
import type { SystemFolders } from "../../platform/shell";
import { atomic } from "../durableFiles";
import {
  draftFolders,
  ledgerDirectory,
  ledgerPrefixes,
  readEntry,
  readEntrySummary,
  receiptFile,
  splitLedgerId,
} from "../ledger/ledgerFiles";
import { invoicesFolder } from "../ledger/savedInvoices";
import { fileOfEntry, pendingDocument, pendingEInvoice } from "./invoiceDocuments";

/**
 * A stop between the reservation and the pending file leaves a number that no invoice shows. This
 * writes the missing files from the ledger, so that the user can finish those invoices.
 */
export function recoverPendingInvoices(folders: SystemFolders): void {
  for (const folder of draftFolders(ledgerDirectory(folders))) {
    try {
      if (!existsSync(receiptFile(folder))) recover(folder, invoicesFolder(folders));
    } catch (error) {
      // One damaged file must not hide the other invoices; the next numbering reports it.
      console.error(`Račun iz mape ${folder} nije vraćen:`, error);
    }
  }
}

function recover(folder: string, invoices: string): void {
  const summary = readEntrySummary(folder);
  if (!summary) return;
  const file = fileOfEntry(invoices, summary);
  if (file === null || existsSync(file)) return;
  const entry = readEntry(folder);
  if (!entry) return;
  const isReceipt = splitLedgerId(entry.fiscalDraftId).prefix === ledgerPrefixes.receipt;
  atomic(file, (isReceipt ? pendingDocument : pendingEInvoice)(entry.source, entry));
}

import { existsSync } from "node:fs";
import { isIssuedOrPending } from "../../../page/sales/storedDocuments";
import { storageRoot } from "../../documentFolders";
import { intermediaryJournalIn, portalJournalOf } from "../../einvoice/eInvoiceFiles";
import type { SystemFolders } from "../../platform/shell";
import { storeInvoice } from "../ledger/invoiceFile";
import {
  draftFolders,
  ledgerDirectory,
  ledgerPrefixes,
  readEntry,
  readEntrySummary,
  receiptFile,
  splitLedgerId,
} from "../ledger/ledgerFiles";
import { invoicesIn, readSavedInvoice } from "../ledger/savedInvoices";
import { fileOfEntry, pendingDocument, pendingEInvoice } from "./invoiceDocuments";

/**
 * A stop between the reservation and the pending file leaves a number that no invoice shows. This
 * writes the missing files from the ledger, so that the user can finish those invoices.
 */
export function recoverPendingInvoices(folders: SystemFolders): void {
  for (const folder of draftFolders(ledgerDirectory(folders))) {
    try {
      if (!existsSync(receiptFile(folder))) recover(folder, storageRoot(folders));
    } catch (error) {
      // One damaged file must not hide the other invoices; the next numbering reports it.
      console.error(`Račun iz mape ${folder} nije vraćen:`, error);
    }
  }
}

function recover(folder: string, root: string): void {
  const summary = readEntrySummary(folder);
  const file = summary && fileOfEntry(invoicesIn(root), summary);
  // The file can be the invoice's own draft, saved under the same number.
  if (!file || isIssuedOrPending(readSavedInvoice(file) ?? {})) return;
  const entry = readEntry(folder);
  if (!entry) return;
  if (splitLedgerId(entry.fiscalDraftId).prefix === ledgerPrefixes.receipt) {
    storeInvoice(file, pendingDocument(entry.source, entry));
  } else {
    const isUnsent = ![intermediaryJournalIn(folder), portalJournalOf(root, entry)].some(
      existsSync,
    );
    storeInvoice(file, { ...pendingEInvoice(entry.source, entry), isUnsent });
  }
}

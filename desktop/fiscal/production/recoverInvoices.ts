import { existsSync } from "node:fs";
import type { FiscalReceipt, InvoiceRecord } from "../../../page/sales/salesRecords";
import { issueStage, issueStages } from "../../../page/sales/storedDocuments";
import { storageRoot } from "../../documentFolders";
import type { SystemFolders } from "../../platform/shell";
import { type InvoiceIdentity, invoiceFile } from "../ledger/invoiceFile";
import {
  issuedFile,
  ledgerDirectory,
  ledgerPrefixes,
  read,
  readEntry,
  readEntrySummary,
  receiptFile,
  splitLedgerId,
} from "../ledger/ledgerFiles";
import {
  readIdentity,
  restoreInvoice,
  storedInvoices,
  unfinishedFolders,
} from "../ledger/lostInvoices";
import { mayBeSent } from "../ledger/mayBeSent";
import { invoicesIn, type SavedInvoice } from "../ledger/savedInvoices";
import {
  issuedDocument,
  pendingDocument,
  pendingEInvoice,
  unsentDocument,
} from "./invoiceDocuments";

/**
 * A stop between the reservation and the pending file leaves a number that no invoice shows, and an older
 * copy of the folder "Računi" lacks invoices. This writes the missing files from the ledger.
 */
export function recoverInvoices(folders: SystemFolders): void {
  const root = storageRoot(folders);
  const stored = storedInvoices(invoicesIn(root));
  for (const folder of unfinishedFolders(ledgerDirectory(folders), stored)) {
    try {
      recover(folder, root, stored);
    } catch (error) {
      // One damaged file must not hide the other invoices; the next numbering reports it.
      console.error(`Račun iz mape ${folder} nije vraćen:`, error);
    }
  }
}

function recover(folder: string, root: string, stored: ReadonlyMap<string, SavedInvoice>): void {
  const identity = identityOf(folder);
  if (!identity) return;
  const stage = issueStage(stored.get(identity.id) ?? {});
  if (stage === issueStages.issued) return;
  const wasIssued = [receiptFile(folder), issuedFile(folder)].some(existsSync);
  const file = invoiceFile(invoicesIn(root), identity, { besideDrafts: true });
  if (!file) return;
  const invoice = wasIssued ? issuedInvoice(folder) : unfinishedInvoice(folder);
  if (issueStage(invoice) > stage) restoreInvoice(file, invoice, stored);
}

function identityOf(folder: string): InvoiceIdentity | null {
  const entry = readEntrySummary(folder);
  // An e-invoice that went to the portal under a typed number has no reservation.
  if (!entry) return readIdentity(read(issuedFile(folder)));
  const { documentId, issuerOib, number, issueDate } = entry;
  return { id: documentId, issuerOib, number, issueDate };
}

function issuedInvoice(folder: string): InvoiceRecord {
  const receipt = read<FiscalReceipt>(receiptFile(folder));
  if (!receipt) return read<InvoiceRecord>(issuedFile(folder))!;
  const entry = readEntry(folder)!;
  return issuedDocument(entry.source, entry, receipt);
}

function unfinishedInvoice(folder: string): InvoiceRecord {
  const entry = readEntry(folder)!;
  const isReceipt = splitLedgerId(entry.fiscalDraftId).prefix === ledgerPrefixes.receipt;
  const document = (isReceipt ? pendingDocument : pendingEInvoice)(entry.source, entry);
  return mayBeSent(folder, entry) ? document : unsentDocument(document, entry);
}

import { join } from "node:path";
import { isDeepStrictEqual } from "node:util";
import { isCalendarDay } from "../../../page/sales/invoiceRules/isCalendarDay";
import { hasOibForm } from "../../../page/sales/invoiceRules/validOib";
import type { FiscalReceipt, InvoiceRecord } from "../../../page/sales/salesRecords";
import {
  isIssued,
  isIssuedOrPending,
  issuerOibOf,
  issueStage,
} from "../../../page/sales/storedDocuments";
import { documentNames } from "../../files";
import { readRecord, readText } from "../../readRequest";
import { atomic } from "../durableFiles";
import { type InvoiceIdentity, invoiceFile, storeInvoice } from "./invoiceFile";
import {
  draftFolders,
  folderFor,
  issuedFile,
  ledgerIn,
  ledgerPrefixes,
  read,
  receiptFile,
} from "./ledgerFiles";
import { invoicesIn, readSavedInvoice, type SavedInvoice } from "./savedInvoices";

/**
 * After an older copy of the documents was restored, the page's list has invoices that no file holds.
 * They are written again, so that their numbers count and the accountant gets them. The page can add an
 * invoice in this way, or show that one has come further, but change nothing else.
 */

/** A pending or issued invoice in the page's list. A draft's file may have been deleted on purpose. */
export interface HeldInvoice {
  id: string;
  /** See `issueStage`. */
  stage: number;
}

/** The ids of those that have no file, or one that has not come as far. */
export function findLost(invoices: string, held: readonly HeldInvoice[]): string[] {
  const stored = storedInvoices(invoices);
  return held
    .filter(({ id, stage }) => stage > issueStage(stored.get(id) ?? {}))
    .map(({ id }) => id);
}

/** Leaves out what contradicts the stored invoices: the export for the accountant names it. */
export function returnLost(invoices: string, documents: readonly unknown[]): void {
  const stored = storedInvoices(invoices);
  for (const document of documents) {
    const file = fileToReturn(invoices, document, stored);
    if (file) restoreInvoice(file, document as InvoiceRecord, stored);
  }
}

type StoredInvoices = ReadonlyMap<string, SavedInvoice>;

function fileToReturn(
  invoices: string,
  document: unknown,
  storedInvoices: StoredInvoices,
): string | null {
  const identity = readIdentity(document);
  if (!identity) return null;
  const stored = storedInvoices.get(identity.id);
  if (issueStage(document as InvoiceRecord) <= issueStage(stored ?? {})) return null;
  // A draft gets its last date, and often its number, only when it is issued.
  const isDraft = !stored || !isIssuedOrPending(stored);
  if (!isDraft && !isDeepStrictEqual(readIdentity(stored), identity)) return null;
  try {
    return invoiceFile(invoices, identity, { besideDrafts: true });
  } catch (error) {
    // A damaged file must not hide the other invoices; the next numbering names it.
    console.error(error);
    return null;
  }
}

/** Writes an invoice whose file is lost or older. `stored` is the result of `storedInvoices`. */
export function restoreInvoice(file: string, invoice: InvoiceRecord, stored: StoredInvoices): void {
  // Only an invoice that has a file can have a draft's file to retire, and the search for it is slow.
  if (stored.has(invoice.id)) storeInvoice(file, invoice);
  else atomic(file, invoice);
}

/** The readable invoices by their ids. Of two files with one id, that which has come further counts. */
export function storedInvoices(invoices: string): StoredInvoices {
  const stored = new Map<string, SavedInvoice>();
  for (const name of documentNames(invoices)) {
    try {
      const invoice = readSavedInvoice(join(invoices, name));
      if (!invoice?.id) continue;
      const other = stored.get(invoice.id);
      if (!other || issueStage(invoice) > issueStage(other)) stored.set(invoice.id, invoice);
    } catch {
      // The next numbering names a damaged file.
    }
  }
  return stored;
}

/** Null for a record that can't be an invoice with its legal number. */
export function readIdentity(value: unknown): InvoiceIdentity | null {
  const invoice = readRecord(value);
  const [id, number, issueDate] = [invoice.id, invoice.number, invoice.issueDate].map(readText);
  const issuerOib = issuerOibOf(invoice);
  const proof = readRecord(
    invoice.fiscalization ?? invoice.eInvoice ?? invoice.fiscalReservation ?? { number },
  );
  const isWhole =
    id !== "" &&
    /^[\w:/-]{1,60}$/.test(number) &&
    proof.number === number &&
    isCalendarDay(issueDate) &&
    hasOibForm(issuerOib);
  return isWhole ? { id, number, issueDate, issuerOib } : null;
}

/** The ledger's folders but those of invoices that are stored as issued: reading all takes a while. */
export function unfinishedFolders(directory: string, stored: StoredInvoices): string[] {
  const finished = new Set(
    [...stored.values()]
      .filter(isIssued)
      .flatMap(({ id, fiscalDraftId }) =>
        Object.values(ledgerPrefixes).map((prefix) =>
          folderFor(directory, prefix + (fiscalDraftId || id)),
        ),
      ),
  );
  return draftFolders(directory).filter((folder) => !finished.has(folder));
}

/** The invoices whose confirmation the ledger holds, though they are not stored as issued. */
export function lostInLedger(root: string): InvoiceIdentity[] {
  return unfinishedFolders(ledgerIn(root), storedInvoices(invoicesIn(root))).flatMap((folder) => {
    const receipt = read<FiscalReceipt>(receiptFile(folder));
    if (!receipt) return readIdentity(read(issuedFile(folder))) ?? [];
    const { documentId = "", operatorOib = "", number, issueDate = "" } = receipt;
    return { id: documentId, issuerOib: operatorOib, number, issueDate };
  });
}

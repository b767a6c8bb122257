import { join } from "node:path";
import { isDeepStrictEqual } from "node:util";
import { isCalendarDay } from "../../../page/sales/invoiceRules/isCalendarDay";
import { hasOibForm } from "../../../page/sales/invoiceRules/validOib";
import type { FiscalReceipt, InvoiceRecord } from "../../../page/sales/salesRecords";
import { issuerOibOf, issueStage, issueStages } from "../../../page/sales/storedDocuments";
import { documentNames } from "../../files";
import { readRecord, readText } from "../../readRequest";
import { atomic } from "../durableFiles";
import { createSummaryReader } from "./createSummaryReader";
import { type InvoiceIdentity, invoiceFile, storeInvoice } from "./invoiceFile";
import { draftFolders, issuedFile, receiptFile, unreadableEntry } from "./ledgerFiles";
import { readSavedInvoice } from "./savedInvoices";

/**
 * After an older copy of the documents was restored, the page's list has invoices that no file holds.
 * They are written again, so that their numbers count and the accountant gets them. The page can add an
 * invoice in this way, or show that one has come further, but change nothing else.
 */

/** An invoice in the page's list that has a legal number. */
export interface HeldInvoice {
  id: string;
  /** See `issueStage`. */
  stage: number;
}

/** The ids of those that have no file, or one that has not come as far. */
export function findLost(invoices: string, held: readonly HeldInvoice[]): string[] {
  const stages = storedStages(invoices);
  return held.filter(({ id, stage }) => stage > (stages.get(id) ?? -1)).map(({ id }) => id);
}

/** Leaves out what contradicts the stored invoices: the export for the accountant names it. */
export function returnLost(invoices: string, documents: readonly unknown[]): void {
  const stages = storedStages(invoices);
  for (const document of documents) {
    const file = fileToReturn(invoices, document);
    if (file) restoreInvoice(file, document as InvoiceRecord, stages);
  }
}

function fileToReturn(invoices: string, document: unknown): string | null {
  const identity = readIdentity(document);
  if (!identity) return null;
  try {
    const file = invoiceFile(invoices, identity);
    const stored = file && readSavedInvoice(file);
    if (!stored) return file;
    const stage = issueStage(stored);
    // A draft gets its last date, and often its number, only when it is issued.
    const isSame = stage === issueStages.draft || isDeepStrictEqual(readIdentity(stored), identity);
    return isSame && issueStage(document as InvoiceRecord) > stage ? file : null;
  } catch (error) {
    // A damaged file must not hide the other invoices; the next numbering names it.
    console.error(error);
    return null;
  }
}

/** Writes an invoice whose file is lost or older. `stages` are those of `storedStages`. */
export function restoreInvoice(
  file: string,
  invoice: InvoiceRecord,
  stages: ReadonlyMap<string, number>,
): void {
  // Only an invoice that has a file can have a draft's file to retire, and the search for it is slow.
  if (stages.has(invoice.id)) storeInvoice(file, invoice);
  else atomic(file, invoice);
}

/** How far each readable invoice has come, by its id. */
export function storedStages(invoices: string): ReadonlyMap<string, number> {
  const stages = new Map<string, number>();
  for (const name of documentNames(invoices)) {
    try {
      const invoice = readSavedInvoice(join(invoices, name)) ?? {};
      const { id = "" } = invoice;
      stages.set(id, Math.max(issueStage(invoice), stages.get(id) ?? 0));
    } catch {
      // The next numbering names a damaged file.
    }
  }
  return stages;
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

/** The invoices whose confirmation the ledger holds. */
export function issuedInLedger(directory: string): InvoiceIdentity[] {
  return draftFolders(directory).flatMap((folder) => {
    const receipt = readReceipt(receiptFile(folder));
    return receipt ?? readIdentity(readSavedInvoice(issuedFile(folder))) ?? [];
  });
}

const readReceipt = createSummaryReader(
  unreadableEntry,
  ({ documentId = "", operatorOib = "", number, issueDate = "" }: FiscalReceipt) => ({
    id: documentId,
    issuerOib: operatorOib,
    number,
    issueDate,
  }),
);

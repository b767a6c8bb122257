import { dirname, join } from "node:path";
import type { InvoiceRecord } from "../../page/sales/salesRecords";
import { issueStage } from "../../page/sales/storedDocuments";
import { createDurably, readStoredRecord } from "../fiscal/durableFiles";
import {
  archiveTarget,
  type InvoiceIdentity,
  invoiceFile,
  storeInvoice,
} from "../fiscal/ledger/invoiceFile";
import type { EntrySummary } from "../fiscal/ledger/ledgerFiles";
import { invoicesIn } from "../fiscal/ledger/savedInvoices";
import { unsentDocument } from "../fiscal/production/invoiceDocuments";
import { readText } from "../readRequest";

/** The files that both ways of issuing keep. `root` is the documents root. */

/** An invoice with its legal number. */
export type NumberedInvoice = InvoiceRecord & InvoiceIdentity;

/**
 * Once its journal exists, an invoice may have been sent. This journal is in the invoice's ledger
 * folder.
 */
export const intermediaryJournalIn = (folder: string): string => join(folder, "eposlovanje.json");

/** A copy of the portal's journal, for when the folder "Računi" is replaced by an older copy. */
export const portalJournalIn = (folder: string): string => join(folder, "prijenos.json");

export function portalJournalOf(
  root: string,
  { issuerOib, number, issueDate }: Partial<InvoiceIdentity>,
): string {
  const oib = readText(issuerOib).trim();
  const archive = archiveTarget(invoicesIn(root), oib, readText(number), readText(issueDate));
  return join(archive, "prijenos.json");
}

export const copiesIn = (archive: string): { xml: string; pdf: string } => ({
  xml: join(archive, "račun.xml"),
  pdf: join(archive, "račun.pdf"),
});

export const isPdf = (bytes: Uint8Array): boolean =>
  String.fromCharCode(...bytes.subarray(0, 5)) === "%PDF-";

export const readJournal = <Journal>(file: string): Journal | null =>
  readStoredRecord(file, `Zapis o slanju eRačuna u mapi ${dirname(file)} nije moguće pročitati.`);

export const startedMessage = "Slanje ovog računa već je pokrenuto.";

/** Written before a document is sent. Of two simultaneous attempts, the second throws here. */
export function createJournal(file: string, journal: object): void {
  if (!createDurably(file, JSON.stringify(journal, null, 2))) {
    throw new Error(startedMessage);
  }
}

export interface InvoiceFile {
  read(): InvoiceRecord | null;
  write(document: InvoiceRecord): void;
}

/** Throws `takenMessage` when another invoice has this number. */
export function ownInvoiceFile(
  root: string,
  invoice: InvoiceIdentity,
  takenMessage: string,
): InvoiceFile {
  const path = invoiceFile(invoicesIn(root), invoice);
  if (path === null) throw new Error(takenMessage);
  return {
    read: () => readStoredRecord(path, "Spremljeni račun nije moguće pročitati."),
    write: (document) => storeInvoice(path, document),
  };
}

/** Stores an invoice that has just got its number or a correction, unless it may have been sent before. */
export function storeUnsent(file: InvoiceFile, document: InvoiceRecord, entry: EntrySummary): void {
  const unsent = unsentDocument(document, entry);
  if (issueStage(file.read() ?? {}) <= issueStage(unsent)) file.write(unsent);
}

import { readFileSync } from "node:fs";
import { basename, dirname, join } from "node:path";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { isIssuedOrPending, issuerOibOf } from "../../../page/sales/storedDocuments";
import { documentFolders, storageRoot } from "../../documentFolders";
import { copyEarlierDocuments } from "../../earlierDocuments";
import { documentNames } from "../../files";
import type { SystemFolders } from "../../platform/shell";
import { readStoredRecord } from "../durableFiles";
import { createSummaryReader } from "./createSummaryReader";

/** The fields of a stored invoice that numbering and file names need. */
export interface SavedInvoice {
  id?: string;
  fiscalDraftId?: string;
  number?: string;
  issueDate?: string;
  issuerOib?: string;
  business?: { oib?: string };
  status?: string;
  fiscalization?: unknown;
  eInvoice?: unknown;
  demoFiscalization?: unknown;
  isUnsent?: boolean;
  refusals?: number;
}

/** `root` is the documents root. */
export const invoicesIn = (root: string): string => join(root, documentFolders.invoices);

export const invoicesFolder = (folders: SystemFolders): string => invoicesIn(storageRoot(folders));

const unreadable = (file: string) =>
  `Spremljeni račun „${basename(file)}” nije moguće pročitati. Premjesti tu datoteku iz mape „${documentFolders.invoices}” i ponovno otvori račune: izdani će račun program vratiti.`;

export const readSavedInvoice = createSummaryReader(
  unreadable,
  (invoice: SavedInvoice): SavedInvoice => ({
    id: invoice.id,
    fiscalDraftId: invoice.fiscalDraftId,
    number: invoice.number,
    issueDate: invoice.issueDate,
    issuerOib: issuerOibOf(invoice),
    status: invoice.status,
    fiscalization: invoice.fiscalization,
    eInvoice: invoice.eInvoice,
    demoFiscalization: invoice.demoFiscalization,
    isUnsent: invoice.isUnsent,
    refusals: invoice.refusals,
  }),
);

/** Throws when one is missing or can't be read: it might hold the highest number. */
export function savedInvoices(invoices: string): SavedInvoice[] {
  copyEarlierDocuments(dirname(invoices));
  return documentNames(invoices).flatMap((name) => readSavedInvoice(join(invoices, name)) ?? []);
}

/** An invoice that was stored before its draft had an id of its own goes by the invoice's. */
export const isOfDraft = (invoice: SavedInvoice, fiscalDraftId: string): boolean =>
  (invoice.fiscalDraftId || invoice.id) === fiscalDraftId;

/** The files of a draft's invoice while it can still be corrected, as one text; else the empty text. */
export function readOpenText(invoices: string, fiscalDraftId: string): string {
  const isOpen = (invoice: SavedInvoice | null) =>
    invoice &&
    isOfDraft(invoice, fiscalDraftId) &&
    (invoice.isUnsent || !isIssuedOrPending(invoice));
  return documentNames(invoices)
    .map((name) => join(invoices, name))
    .filter((path) => isOpen(readSavedInvoice(path)))
    .map((path) => readFileSync(path, "utf8"))
    .join();
}

/** The whole record of a draft's invoice, once that is pending or issued. */
export function readNumberedInvoice(invoices: string, fiscalDraftId: string): InvoiceRecord | null {
  const file = documentNames(invoices)
    .map((name) => join(invoices, name))
    .find((path) => {
      const invoice = readSavedInvoice(path);
      return invoice && isOfDraft(invoice, fiscalDraftId) && isIssuedOrPending(invoice);
    });
  return file ? readStoredRecord<InvoiceRecord>(file, unreadable(file)) : null;
}

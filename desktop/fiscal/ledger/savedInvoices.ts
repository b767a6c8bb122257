import { join } from "node:path";
import { issuerOibOf } from "../../../page/sales/storedDocuments";
import { documentFolders, storageRoot } from "../../documentFolders";
import { documentNames } from "../../files";
import type { SystemFolders } from "../../platform/shell";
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
}

/** `root` is the documents root. */
export const invoicesIn = (root: string): string => join(root, documentFolders.invoices);

export const invoicesFolder = (folders: SystemFolders): string => invoicesIn(storageRoot(folders));

export const readSavedInvoice = createSummaryReader(
  "Spremljeni račun nije moguće pročitati. Provjeri evidenciju prije dodjele novog broja.",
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
  }),
);

/** Throws when one of them can't be read: it might hold the highest number. */
export const savedInvoices = (invoices: string): SavedInvoice[] =>
  documentNames(invoices).flatMap((name) => readSavedInvoice(join(invoices, name)) ?? []);

import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { documentFolders, storageRoot } from "../../documentFolders";
import { backupMark } from "../../files";
import type { SystemFolders } from "../../platform/shell";
import { issuerOibOf } from "../invoiceAmounts";
import { createSummaryReader } from "./createSummaryReader";

/** What numbering and file names need of a stored invoice. */
export interface SavedInvoice {
  id?: string;
  number?: string;
  issueDate?: string;
  issuerOib?: string;
  business?: { oib?: string };
  status?: string;
  fiscalization?: unknown;
  demoFiscalization?: unknown;
}

export const invoicesFolder = (folders: SystemFolders): string =>
  join(storageRoot(folders), documentFolders.invoices);

export const readSavedInvoice = createSummaryReader(
  "Spremljeni račun nije moguće pročitati. Provjeri evidenciju prije dodjele novog broja.",
  ({
    id,
    number,
    issueDate,
    issuerOib,
    business,
    status,
    ...more
  }: SavedInvoice): SavedInvoice => ({
    id,
    number,
    issueDate,
    issuerOib: issuerOibOf({ issuerOib, business }),
    status,
    fiscalization: more.fiscalization,
    demoFiscalization: more.demoFiscalization,
  }),
);

/** Throws when one of them can't be read: it might hold the highest number. */
export function savedInvoices(invoices: string): SavedInvoice[] {
  if (!existsSync(invoices)) return [];
  return readdirSync(invoices)
    .filter((name) => name.endsWith(".json") && !name.includes(backupMark))
    .flatMap((name) => readSavedInvoice(join(invoices, name)) ?? []);
}

import { existsSync, readdirSync } from "node:fs";
import { join, resolve } from "node:path";
import { storageRoot } from "../../documentFolders";
import type { SystemFolders } from "../../platform/shell";
import { readStoredRecord } from "../durableFiles";
import type { SourceInvoice } from "../invoiceAmounts";
import { sha256 } from "../sha256";
import { createSummaryReader } from "./createSummaryReader";
import type { FiscalDraft } from "./normalizeDraft";

/**
 * A reservation. It is never released or given to another invoice, and never changed once the invoice
 * may have been sent.
 */
export interface FiscalLedgerEntry extends FiscalDraft {
  environment: "PRODUCTION";
  sequence: number;
  year: string;
  /** "<sequence>/<premise>/<device>" */
  number: string;
  issuedAt: string;
  issueDate: string;
  amount: string;
  documentId: string;
  source: SourceInvoice;
  /** Written again from the invoice's file after the ledger was lost: it may have been sent before. */
  isRestored?: true;
}

/** The files of one draft, in the order in which they appear. The DEMO ledger has the same. */
export const entryFile = (folder: string): string => join(folder, "invoice.json");
export const requestFile = (folder: string): string => join(folder, "request.xml");
export const responseFile = (folder: string): string => join(folder, "response.xml");
export const receiptFile = (folder: string): string => join(folder, "receipt.json");

/** The stored record of an issued e-invoice. A fiscalised invoice has its receipt instead. */
export const issuedFile = (folder: string): string => join(folder, "issued.json");

/** `root` is the documents root. */
export const ledgerIn = (root: string): string => join(root, "Fiskalizacija", "PRODUKCIJA");

/** The documents root of an invoice's ledger folder. */
export const rootOf = (folder: string): string => resolve(folder, "../../..");

export const ledgerDirectory = (folders: SystemFolders): string => ledgerIn(storageRoot(folders));

/** In the ledger, an invoice's `fiscalDraftId` follows the prefix of its way of issuing. */
export const ledgerPrefixes = { receipt: "", intermediary: "eposlovanje:", portal: "e-invoice:" };

export function splitLedgerId(id: string): { prefix: string; fiscalDraftId: string } {
  const { receipt, intermediary, portal } = ledgerPrefixes;
  const prefix = [intermediary, portal].find((start) => id.startsWith(start)) ?? receipt;
  return { prefix, fiscalDraftId: id.slice(prefix.length) };
}

export const folderFor = (directory: string, id: string): string => join(directory, sha256(id));

/** An invoice stays in the folder of its first way of issuing, whichever way it takes after that. */
export function folderOf(directory: string, ledgerId: string): string {
  const { fiscalDraftId } = splitLedgerId(ledgerId);
  const own = folderFor(directory, ledgerId);
  return (
    Object.values(ledgerPrefixes)
      .map((prefix) => folderFor(directory, prefix + fiscalDraftId))
      .find((folder) => existsSync(entryFile(folder))) ?? own
  );
}

export function draftFolders(directory: string): string[] {
  if (!existsSync(directory)) return [];
  return readdirSync(directory, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => join(directory, name));
}

const unreadableEntry = (file: string): string =>
  `Produkcijsku fiskalnu evidenciju nije moguće pročitati. Vrati iz sigurnosne kopije datoteku ${file}.`;

export function read<Stored>(file: string, fallback: Stored | null = null): Stored | null {
  return readStoredRecord<Stored>(file, unreadableEntry(file)) ?? fallback;
}

export const readEntry = (folder: string): FiscalLedgerEntry | null => read(entryFile(folder));

export type EntrySummary = Omit<FiscalLedgerEntry, "source" | "lines" | "fiscalRegisters">;

const readSummary = createSummaryReader(
  unreadableEntry,
  ({ source, lines, fiscalRegisters, ...summary }: FiscalLedgerEntry): EntrySummary => summary,
);

/** Cached, for loops over the whole ledger. */
export const readEntrySummary = (folder: string): EntrySummary | null =>
  readSummary(entryFile(folder));

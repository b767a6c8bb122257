/*
 * Gives each DEMO draft a lasting number and stores the invoice under it. `reserve` first looks
 * for an entry under the draft's id and returns it when the fingerprint is the same, so a repeated
 * send keeps its number. Otherwise it takes the next number from "index.json" and writes the
 * entry.
 */
import { join } from "node:path";
import { euroText } from "../../../page/sales/invoiceRules/invoiceMoney";
import type { SystemFolders } from "../../platform/shell";
import { atomic, readStoredRecord } from "../durableFiles";
import { entryFile, folderFor } from "../ledger/ledgerFiles";
import type { Reservation } from "../ledger/reserve";
import { localDate } from "../localDate";
import type { DemoFiscalDraft } from "./normalizeDraft";

export const demoRegister = { premise: "VTDEMO", device: "1" } as const;

export interface DemoLedgerEntry extends DemoFiscalDraft {
  environment: "TEST";
  /** The bare sequence number. */
  number: string;
  premise: string;
  device: string;
  issuedAt: string;
  amount: string;
}

export const demoDirectory = (folders: SystemFolders): string =>
  join(folders.program, "Fiskalizacija", "DEMO");

/**
 * The fallback stands in only for a file that doesn't exist; a damaged one throws, so it can't
 * pass for a new ledger.
 */
export function readJson<Stored>(file: string, fallback: Stored | null = null): Stored | null {
  return readStoredRecord<Stored>(file, "DEMO evidenciju nije moguće pročitati.") ?? fallback;
}

/** One counter serves every issuer and year. A gap does no harm here, so there is no lock. */
export function reserve(
  directory: string,
  draft: DemoFiscalDraft,
  now: Date,
): Reservation<DemoLedgerEntry> {
  const folder = folderFor(directory, draft.fiscalDraftId);
  const existing = readJson<DemoLedgerEntry>(entryFile(folder));
  if (existing) {
    // The number belongs to this exact content. Other content under the same id is refused, not
    // renumbered.
    if (existing.fingerprint === draft.fingerprint) return { folder, invoice: existing };
    throw new Error(
      "Ovaj DEMO dokument već ima drugi iznos ili podatke. Otvori novi račun za novi test.",
    );
  }

  const index = join(directory, "index.json");
  const { nextNumber } = readJson<{ nextNumber: number }>(index) ?? { nextNumber: 1 };
  // A counter such as 0 or "3" stops the numbering here; starting again from 1 could give a number
  // twice.
  if (!Number.isSafeInteger(nextNumber) || nextNumber < 1) {
    throw new Error("Neispravna DEMO numeracija.");
  }
  const invoice: DemoLedgerEntry = {
    environment: "TEST",
    ...draft,
    number: String(nextNumber),
    ...demoRegister,
    issuedAt: localDate(now),
    amount: euroText(draft.totalCents),
  };
  // The counter moves before the entry is written: for number 1 it first becomes 2. A crash
  // between the two writes loses a number, while the reverse order could give it to two invoices.
  atomic(index, { nextNumber: nextNumber + 1 });
  atomic(entryFile(folder), invoice);
  return { folder, invoice };
}

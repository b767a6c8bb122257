import { carriedNumbers, storedNumbers } from "../../../page/sales/invoiceRules/numberSequence";
import { isIssued, isIssuedOrPending } from "../../../page/sales/storedDocuments";
import { localYear } from "../localDate";
import { draftFolders, readEntrySummary, splitLedgerId } from "./ledgerFiles";
import type { FiscalDraft } from "./normalizeDraft";
import { isOfDraft, type SavedInvoice } from "./savedInvoices";

/**
 * One more than the highest number in the settings, the ledger and the stored invoices. A draft that was
 * saved under a typed legal number gets that one, which the others have skipped.
 */
export function nextNumber(
  directory: string,
  draft: FiscalDraft,
  now: Date,
  saved: readonly SavedInvoice[] = [],
): number {
  const sequence = { ...draft, year: localYear(now) };
  const own = saved.filter((invoice) => isOwn(invoice, draft));
  own.forEach(checkNotNumbered);
  const typed = storedNumbers(sequence, own).at(0);
  const carried = highest(carriedNumbers(sequence, draft.fiscalRegisters));
  const others = othersNumbers(directory, draft, sequence.year, saved);
  if (typed !== undefined && typed > carried && !others.includes(typed)) return typed;

  const next = Math.max(carried, highest(others)) + 1;
  if (!Number.isSafeInteger(next)) throw new Error("Dosegnuta je granica numeracije.");
  return next;
}

/** The numbers of the draft's sequence that the ledger and the stored invoices give to other invoices. */
export function othersNumbers(
  directory: string,
  draft: FiscalDraft,
  year: string,
  saved: readonly SavedInvoice[],
): number[] {
  const others = saved.filter((invoice) => !isOwn(invoice, draft));
  return [...reservedNumbers(directory, draft, year), ...storedNumbers({ ...draft, year }, others)];
}

const isOwn = (invoice: SavedInvoice, draft: FiscalDraft) =>
  isOfDraft(invoice, splitLedgerId(draft.fiscalDraftId).fiscalDraftId);

const highest = (numbers: readonly number[]) =>
  numbers.reduce((highest, number) => Math.max(highest, number), 0);

/** An invoice that has its legal number has no second one, even when the ledger has lost the first. */
export function checkNotNumbered(invoice: SavedInvoice): void {
  if (isIssued(invoice)) {
    throw new Error(`Račun ${invoice.number} već je izdan. Ponovno otvori račune.`);
  }
  if (isIssuedOrPending(invoice)) throw new Error(lostLedgerMessage(invoice.number));
}

export const lostLedgerMessage = (number = ""): string =>
  `Račun ${number} već ima svoj broj, ali njegova zapisa nema u mapi „Fiskalizacija”. Vrati tu mapu iz novije sigurnosne kopije pa pokušaj ponovno.`;

/** The numbers of the draft's sequence that the ledger has reserved. */
export function reservedNumbers(directory: string, draft: FiscalDraft, year: string): number[] {
  return draftFolders(directory).flatMap((folder) => {
    const entry = readEntrySummary(folder);
    if (entry === null) return [];
    if (entry.environment !== "PRODUCTION") {
      throw new Error("Produkcijska evidencija sadrži drugu okolinu.");
    }
    const { issuerOib, premise, device, sequence, sequenceMode = "P" } = entry;
    if (issuerOib !== draft.issuerOib || premise !== draft.premise || entry.year !== year)
      return [];
    if (sequenceMode !== (draft.sequenceMode ?? "P")) {
      throw new Error("Slijed brojeva za ovaj prostor već je pokrenut s drugom postavkom.");
    }
    if (sequenceMode === "N" && device !== draft.device) return [];
    if (!Number.isSafeInteger(sequence) || sequence < 1) {
      throw new Error("Neispravna produkcijska numeracija.");
    }
    return [sequence];
  });
}

import { checkInvoiceDates } from "../../../page/sales/invoiceRules/invoiceDates";
import { euroText } from "../../../page/sales/invoiceRules/invoiceMoney";
import { atomic } from "../durableFiles";
import type { SourceInvoice } from "../invoiceAmounts";
import { dayOf, localDate, localDay } from "../localDate";
import {
  entryFile,
  type FiscalLedgerEntry,
  folderFor,
  ledgerPrefixes,
  readEntry,
  splitLedgerId,
} from "./ledgerFiles";
import { nextNumber } from "./nextNumber";
import type { FiscalDraft } from "./normalizeDraft";
import type { SavedInvoice } from "./savedInvoices";
import { withNumberingLock } from "./withNumberingLock";

export interface Reservation<Entry = FiscalLedgerEntry> {
  folder: string;
  invoice: Entry;
}

export const invoiceNumber = (sequence: number, { premise, device }: FiscalDraft): string =>
  `${sequence}/${premise}/${device}`;

/** Gives a draft its legal number, or finds the one it has. The entry is on the disk on return. */
export function reserve(
  directory: string,
  draft: FiscalDraft,
  source: SourceInvoice,
  now: Date,
  saved: readonly SavedInvoice[] = [],
): Reservation {
  return withNumberingLock(directory, () => reserveUnlocked(directory, draft, source, now, saved));
}

/** The caller holds the lock. */
export function reserveUnlocked(
  directory: string,
  draft: FiscalDraft,
  source: SourceInvoice,
  now: Date,
  saved: readonly SavedInvoice[] = [],
): Reservation {
  const folder = folderFor(directory, draft.fiscalDraftId);
  const existing = readEntry(folder);
  if (existing) {
    checkUnchanged(existing, draft);
    return { folder, invoice: existing };
  }

  const { fiscalDraftId } = splitLedgerId(draft.fiscalDraftId);
  // Issued in another way, the invoice would take a second number and leave a gap at its first.
  const other = findReservation(directory, fiscalDraftId);
  if (other) {
    throw new Error(
      `Ovaj račun već ima broj ${other.number} za drugi način izdavanja. Ponovno otvori račune i dovrši ga iz popisa.`,
    );
  }
  const issueDate = localDay(now);
  if (source.issueDate !== issueDate) {
    throw new Error("Za novi račun datum izdavanja mora biti današnji datum.");
  }
  checkInvoiceDates(source);
  const sequence = nextNumber(directory, draft, now, saved);
  const invoice = ledgerEntry(draft, source, sequence, localDate(now));
  atomic(entryFile(folder), invoice);
  return { folder, invoice };
}

/** `issuedAt` is the time that the tax authority gets. */
export function ledgerEntry(
  draft: FiscalDraft,
  source: SourceInvoice,
  sequence: number,
  issuedAt: string,
): FiscalLedgerEntry {
  const issueDate = dayOf(issuedAt);
  return {
    environment: "PRODUCTION",
    ...draft,
    sequence,
    year: issueDate.slice(0, 4),
    number: invoiceNumber(sequence, draft),
    issuedAt,
    issueDate,
    amount: euroText(draft.totalCents),
    documentId: source.id || splitLedgerId(draft.fiscalDraftId).fiscalDraftId,
    source: structuredClone(source),
  };
}

export function checkUnchanged(
  entry: Pick<FiscalDraft, "fingerprint">,
  draft: Pick<FiscalDraft, "fingerprint">,
): void {
  if (entry.fingerprint === draft.fingerprint) return;
  throw new Error(
    "Ovaj račun već ima rezerviran broj s drugim podacima. Nemoj mijenjati račun nakon pokrenutog slanja.",
  );
}

/** An invoice's entry, whichever way of issuing made it. */
export function findReservation(
  directory: string,
  fiscalDraftId: string,
): FiscalLedgerEntry | undefined {
  return Object.values(ledgerPrefixes)
    .flatMap((prefix) => readEntry(folderFor(directory, prefix + fiscalDraftId)) ?? [])
    .at(0);
}

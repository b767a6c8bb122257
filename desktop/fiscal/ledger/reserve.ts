import { checkInvoiceDates } from "../../../page/sales/invoiceRules/invoiceDates";
import { checkPaidAmount, euroText } from "../../../page/sales/invoiceRules/invoiceMoney";
import { readText } from "../../readRequest";
import { atomic } from "../durableFiles";
import type { SourceInvoice } from "../invoiceAmounts";
import { dayOf, localDate, localDay } from "../localDate";
import {
  entryFile,
  type FiscalLedgerEntry,
  folderOf,
  readEntry,
  splitLedgerId,
} from "./ledgerFiles";
import { mayBeSent } from "./mayBeSent";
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
function reserveUnlocked(
  directory: string,
  draft: FiscalDraft,
  source: SourceInvoice,
  now: Date,
  saved: readonly SavedInvoice[] = [],
): Reservation {
  const folder = folderOf(directory, draft.fiscalDraftId);
  const existing = readEntry(folder);
  if (existing) return { folder, invoice: correctedEntry(folder, existing, draft, source) };

  const issueDate = localDay(now);
  if (source.issueDate !== issueDate) {
    throw new Error("Za novi račun datum izdavanja mora biti današnji datum.");
  }
  checkInvoiceDates(source);
  checkPaidAmount(source, draft.totalCents);
  const sequence = nextNumber(directory, draft, now, saved);
  const invoice = ledgerEntry(draft, source, sequence, localDate(now));
  atomic(entryFile(folder), invoice);
  return { folder, invoice };
}

/** Until the invoice may have been sent, its entry follows the draft and keeps the number. */
function correctedEntry(
  folder: string,
  existing: FiscalLedgerEntry,
  draft: FiscalDraft,
  source: SourceInvoice,
): FiscalLedgerEntry {
  const { number, sequence, issuedAt, documentId } = existing;
  const isSent = mayBeSent(folder, existing);
  if (
    isSent &&
    splitLedgerId(existing.fiscalDraftId).prefix !== splitLedgerId(draft.fiscalDraftId).prefix
  ) {
    throw new Error(
      `Ovaj račun već ima broj ${number} za drugi način izdavanja. Ponovno otvori račune i dovrši ga iz popisa.`,
    );
  }
  const entry = { ...ledgerEntry(draft, source, sequence, issuedAt), documentId };
  // `asReserved` has given the draft its issuer and register back.
  if (isSent || entry.number !== number || entry.issuerOib !== existing.issuerOib) {
    checkUnchanged(existing, draft);
    return existing;
  }
  // One that an earlier version let through is finished as it was reserved.
  if (existing.fingerprint !== draft.fingerprint) {
    checkInvoiceDates(source);
    checkPaidAmount(source, draft.totalCents);
  }
  atomic(entryFile(folder), entry);
  return entry;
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
export const findReservation = (
  directory: string,
  fiscalDraftId: string,
): FiscalLedgerEntry | null => readEntry(folderOf(directory, fiscalDraftId));

/** The invoice with what its reservation keeps of it through every correction, if it has one. */
export function asReserved(directory: string, invoice: SourceInvoice): SourceInvoice {
  const entry = findReservation(directory, readText(invoice.fiscalDraftId));
  if (!entry) return invoice;
  const { issuerOib, premise, device, issueDate, sequenceMode: fiscalSequence = "P" } = entry;
  const business = { ...invoice.business, fiscalSequence } as const;
  const { refusals } = entry.source;
  return { ...invoice, issuerOib, premise, device, issueDate, refusals, business };
}

export const changedMessage =
  "Račun je u međuvremenu promijenjen ili izdan. Otvori ga iz popisa i ponovno odaberi „Izdaj račun”.";

/**
 * While a window or a service keeps an invoice waiting, it may be corrected or issued in another way.
 * Call this right before the journal is created, with the reservation that is about to be sent.
 */
export function checkStillReserved(
  directory: string,
  fiscalDraftId: string,
  fingerprint: string | undefined,
): void {
  if (findReservation(directory, fiscalDraftId)?.fingerprint === fingerprint) return;
  throw new Error(changedMessage);
}

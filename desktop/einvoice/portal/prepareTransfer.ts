import { randomUUID } from "node:crypto";
import { existsSync } from "node:fs";
import {
  isDeviceNumber,
  isPremiseMark,
  isSequenceNumber,
} from "../../../page/sales/invoiceRules/fiscalRegisters";
import { checkInvoiceDates } from "../../../page/sales/invoiceRules/invoiceDates";
import { isCalendarDay } from "../../../page/sales/invoiceRules/isCalendarDay";
import {
  type EInvoiceDraft,
  prepareMicroInvoice,
} from "../../../page/sales/invoiceRules/prepareMicroInvoice";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { type FiscalLedgerEntry, ledgerIn, ledgerPrefixes } from "../../fiscal/ledger/ledgerFiles";
import { checkNotNumbered, othersNumbers } from "../../fiscal/ledger/nextNumber";
import { normalizeDraft } from "../../fiscal/ledger/normalizeDraft";
import { asReserved, findReservation, reserve } from "../../fiscal/ledger/reserve";
import { invoicesIn, readNumberedInvoice, savedInvoices } from "../../fiscal/ledger/savedInvoices";
import { restoreReservation } from "../../fiscal/production/restoreReservation";
import { sha256 } from "../../fiscal/sha256";
import { readText } from "../../readRequest";
import { cardSuffixOf, checkKpdCodes, paymentMethodOf, trialNumber } from "../eInvoiceChecks";
import {
  createJournal,
  type InvoiceFile,
  type NumberedInvoice,
  ownInvoiceFile,
  portalJournalOf,
  readJournal,
  storeUnsent,
} from "../eInvoiceFiles";

/**
 * The invoice as it is typed into the portal. It is fingerprinted, so the order of its members must
 * stay.
 */
export interface PortalInvoice extends EInvoiceDraft {
  /** Absent for a transfer to the account. */
  paymentMethod?: "G" | "K";
  cardSuffix?: string;
  serviceDate?: string;
  /** Only for an invoice that is paid in full. */
  paymentDate?: string;
}

export interface PortalTransferJournal {
  fingerprint: string;
  number: string;
  startedAt: string;
  /** Added when the portal has accepted the send. */
  sentAt?: string;
}

export interface Transfer {
  /** The documents root. */
  root: string;
  invoice: PortalInvoice;
  fingerprint: string;
  /** The record in the pending state. */
  document: NumberedInvoice;
  /** Once this file exists, the invoice is never filled in or sent again. */
  journalFile: string;
  /** Null for a typed number. */
  reserved: FiscalLedgerEntry | null;
}

export const invoiceFileOf = ({ root, document }: Transfer): InvoiceFile =>
  ownInvoiceFile(root, document, "Broj računa već postoji u lokalnoj evidenciji.");

/** Checks the invoice and gives it its legal number, unless it has one. */
export async function prepareTransfer(
  typedDraft: SourceInvoice,
  root: string,
  kpdCodes?: ReadonlySet<string>,
): Promise<Transfer> {
  await restoreReservation(root, readText(typedDraft.fiscalDraftId));
  const draft = asReserved(ledgerIn(root), typedDraft);
  if (draft.business?.inVatSystem === true) {
    throw new Error("Automatsko izdavanje eRačuna u sustavu PDV-a još nije dostupno.");
  }
  const hasOwnNumber = !needsNumber(draft, root);
  const record = hasOwnNumber ? draft : await withReservedNumber(draft, root, kpdCodes);
  const invoice = portalInvoice(record);
  const fingerprint = sha256(JSON.stringify(invoice));
  const journalFile = portalJournalOf(root, invoice);
  const journal =
    readJournal<PortalTransferJournal>(journalFile) ?? restoreJournal(journalFile, draft, root);
  if (!journal) {
    checkLegalNumber(invoice.number, record);
    if (hasOwnNumber) {
      checkInvoiceDates(record);
      await checkNumberIsFree(root, record);
    }
  } else if (journal.fingerprint !== fingerprint) {
    throw new Error("Za ovaj broj već je pokrenuto izdavanje s drugim podacima.");
  }
  const { issuerOib, number, issueDate } = invoice;
  const id = record.id || record.fiscalDraftId || randomUUID();
  const status = "e-invoice-pending";
  const numbered = { ...record, id, issuerOib, number, issueDate, status } as const;
  const { isUnsent: _, fiscalReservation: __, ...document } = numbered as NumberedInvoice;
  const reserved = findReservation(ledgerIn(root), readText(record.fiscalDraftId));
  const transfer = { root, invoice, fingerprint, document, journalFile, reserved };
  if (reserved && !journal) storeUnsent(invoiceFileOf(transfer), document, reserved);
  return transfer;
}

/**
 * After an older copy of the documents was restored, an invoice that may have been sent lacks its
 * journal, and would be sent again without it.
 */
function restoreJournal(
  journalFile: string,
  { fiscalDraftId }: SourceInvoice,
  root: string,
): PortalTransferJournal | null {
  const stored = readNumberedInvoice(invoicesIn(root), readText(fiscalDraftId));
  if (!stored || stored.isUnsent) return null;
  const isPortals = stored.eInvoice || stored.status === "e-invoice-pending";
  if (!isPortals || stored.eInvoiceProvider === "eposlovanje") checkNotNumbered(stored);
  if (portalJournalOf(root, stored) !== journalFile) return null;
  const invoice = portalInvoice(stored);
  const fingerprint = sha256(JSON.stringify(invoice));
  const journal = { fingerprint, number: invoice.number, startedAt: new Date().toISOString() };
  createJournal(journalFile, journal);
  return journal;
}

/**
 * A reservation takes precedence over a number that was typed afterwards. An earlier version sent
 * invoices under their provisional numbers; those keep them.
 */
function needsNumber(draft: SourceInvoice, root: string): boolean {
  if (draft.eInvoice || existsSync(portalJournalOf(root, draft))) return false;
  const isProvisional = /^R-\d{4}-\d+$/.test(readText(draft.number));
  return isProvisional || Boolean(findReservation(ledgerIn(root), readText(draft.fiscalDraftId)));
}

async function withReservedNumber(
  draft: SourceInvoice,
  root: string,
  kpdCodes?: ReadonlySet<string>,
): Promise<SourceInvoice> {
  // A refused invoice should take no number, so all checks run before the reservation too.
  checkKpdCodes(portalInvoice({ ...draft, number: trialNumber(draft) }), kpdCodes);
  if (!draft.fiscalDraftId) throw new Error("Nacrt nema trajni identifikator.");
  const fiscalDraftId = ledgerPrefixes.portal + draft.fiscalDraftId;
  const normalized = await normalizeDraft({ ...draft, fiscalDraftId });
  const saved = savedInvoices(invoicesIn(root));
  const { invoice: entry } = reserve(ledgerIn(root), normalized, draft, new Date(), saved);
  return { ...draft, number: entry.number, issueDate: entry.issueDate };
}

function portalInvoice(record: SourceInvoice): PortalInvoice {
  const invoice = prepareMicroInvoice(record);
  const paymentMethod = paymentMethodOf(record, invoice);
  const cardSuffix = paymentMethod === "K" && cardSuffixOf(record);
  const isPaid = record.paymentStatus === "paid";
  if (isPaid && record.paidCents !== invoice.totalCents) {
    throw new Error("Označeni plaćeni iznos mora odgovarati ukupnom iznosu računa.");
  }
  const { serviceDate, paymentDate = "" } = record;
  return {
    ...invoice,
    ...(paymentMethod !== "T" && { paymentMethod }),
    ...(cardSuffix && { cardSuffix }),
    ...(serviceDate && { serviceDate }),
    ...(isPaid && isCalendarDay(paymentDate) && { paymentDate }),
  };
}

function checkLegalNumber(number: string, { premise, device }: SourceInvoice): void {
  const [sequence] = number.split("/");
  const isLegal =
    isSequenceNumber(sequence) &&
    isPremiseMark(readText(premise)) &&
    isDeviceNumber(device || "1") &&
    number === `${sequence}/${premise}/${device || "1"}`;
  if (!isLegal) {
    throw new Error(
      "Izdavanje nije pokrenuto: broj mora imati format redni broj/poslovni prostor/naplatni uređaj i odgovarati postavkama obrta.",
    );
  }
}

/**
 * Throws when a typed number belongs to another invoice. File names don't reveal every duplicate:
 * "3/POS1/2" repeats "3/POS1/1" when devices share a sequence.
 */
export async function checkNumberIsFree(root: string, record: SourceInvoice): Promise<void> {
  if (findReservation(ledgerIn(root), readText(record.fiscalDraftId))) return;
  const { number, issueDate = "" } = record;
  const taken = othersNumbers(
    ledgerIn(root),
    await normalizeDraft(record),
    issueDate.slice(0, 4),
    savedInvoices(invoicesIn(root)),
  );
  if (taken.includes(Number.parseInt(readText(number), 10))) {
    throw new Error("Broj računa već postoji u lokalnoj evidenciji.");
  }
}

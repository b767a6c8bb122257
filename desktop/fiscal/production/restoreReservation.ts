import { legalNumber } from "../../../page/sales/invoiceRules/numberSequence";
import { atomic } from "../durableFiles";
import { forgetRefusedSend } from "../ledger/forgetRefusedSend";
import { entryFile, folderFor, folderOf, ledgerIn } from "../ledger/ledgerFiles";
import { storedInvoices } from "../ledger/lostInvoices";
import { reservedNumbers } from "../ledger/nextNumber";
import { normalizeDraft } from "../ledger/normalizeDraft";
import { findReservation, ledgerEntry } from "../ledger/reserve";
import { invoicesIn, readNumberedInvoice } from "../ledger/savedInvoices";
import { withNumberingLock } from "../ledger/withNumberingLock";
import { dayOf, localDay } from "../localDate";

/**
 * After the ledger was lost or replaced by an older copy, the file of a pending or unsent invoice still
 * has all that a repeat needs: its entry is written again from it. Does nothing for other invoices; an
 * entry that would contradict the ledger is not written, and `nextNumber` refuses the invoice then.
 */
export async function restoreReservation(root: string, fiscalDraftId: string): Promise<void> {
  const directory = ledgerIn(root);
  const existing = findReservation(directory, fiscalDraftId);
  if (existing) {
    const stored = storedInvoices(invoicesIn(root)).get(existing.documentId);
    forgetRefusedSend(folderOf(directory, fiscalDraftId), stored?.refusals);
    return;
  }
  const document = readNumberedInvoice(invoicesIn(root), fiscalDraftId);
  if (!document?.isUnsent && document?.status !== "pending") return;
  const { number = "", issuedAt = "" } = document.fiscalReservation ?? {};
  const parts = legalNumber(number);
  if (!parts) return;

  const draft = await normalizeDraft(document);
  const entry = ledgerEntry(draft, document, parts.sequence, issuedAt);
  const isWhole =
    /^\d\d\.\d\d\.\d{4}T\d\d:\d\d:\d\d$/.test(issuedAt) &&
    dayOf(issuedAt) === document.issueDate &&
    dayOf(issuedAt) <= localDay(new Date()) &&
    [document.number, entry.number].every((own) => own === number);
  if (!isWhole) return;
  withNumberingLock(directory, () => {
    if (reservedNumbers(directory, draft, entry.year).includes(parts.sequence)) return;
    atomic(entryFile(folderFor(directory, fiscalDraftId)), {
      ...entry,
      ...(!document.isUnsent && { isRestored: true }),
    });
  });
}

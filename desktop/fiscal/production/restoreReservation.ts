import { legalNumber } from "../../../page/sales/invoiceRules/numberSequence";
import type { SystemFolders } from "../../platform/shell";
import { atomic } from "../durableFiles";
import { entryFile, folderFor, ledgerDirectory } from "../ledger/ledgerFiles";
import { reservedNumbers } from "../ledger/nextNumber";
import { normalizeDraft } from "../ledger/normalizeDraft";
import { findReservation, ledgerEntry } from "../ledger/reserve";
import { invoicesFolder, readNumberedInvoice } from "../ledger/savedInvoices";
import { withNumberingLock } from "../ledger/withNumberingLock";
import { dayOf, localDay } from "../localDate";

/**
 * After the ledger was lost or replaced by an older copy, a pending invoice's own file still has all that
 * a repeat needs: its entry is written again from it. Does nothing for other invoices; an entry that
 * would contradict the ledger is not written, and `nextNumber` refuses the invoice then.
 */
export async function restoreReservation(
  folders: SystemFolders,
  fiscalDraftId: string,
): Promise<void> {
  const directory = ledgerDirectory(folders);
  if (findReservation(directory, fiscalDraftId)) return;
  const document = readNumberedInvoice(invoicesFolder(folders), fiscalDraftId);
  if (document?.status !== "pending") return;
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

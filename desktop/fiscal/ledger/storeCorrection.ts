import { isDeepStrictEqual } from "node:util";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { atomic } from "../durableFiles";
import { forgetRefusedSend } from "./forgetRefusedSend";
import { invoiceFile } from "./invoiceFile";
import { entryFile, folderOf, ledgerIn, readEntry } from "./ledgerFiles";
import { readIdentity, storedInvoices } from "./lostInvoices";
import { mayBeSent } from "./mayBeSent";
import { invoicesIn } from "./savedInvoices";

/**
 * Stores the page's correction of an invoice that has its legal number but was never sent, or was
 * refused, and returns the file. Throws when the invoice has come further, or when its number or day would
 * change.
 */
export function storeCorrection(root: string, document: InvoiceRecord): string {
  const invoices = invoicesIn(root);
  const identity = readIdentity(document);
  const stored = storedInvoices(invoices).get(document.id);
  const isOwn = !stored || (stored.isUnsent && isDeepStrictEqual(readIdentity(stored), identity));
  const folder = folderOf(ledgerIn(root), document.fiscalDraftId || document.id);
  forgetRefusedSend(folder, stored?.refusals);
  const entry = readEntry(folder);
  const isSent = entry && mayBeSent(folder, entry);
  const file = isOwn && !isSent && identity && invoiceFile(invoices, identity);
  if (!file) {
    throw new Error("Račun je u međuvremenu izdan ili čeka potvrdu. Otvori ga ponovno iz popisa.");
  }
  // Without its fingerprint, a window that is still open for the earlier text can't send that any more.
  if (entry) atomic(entryFile(folder), { ...entry, source: document, fingerprint: "" });
  atomic(file, document);
  return file;
}

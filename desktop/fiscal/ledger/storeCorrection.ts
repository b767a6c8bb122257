import { isDeepStrictEqual } from "node:util";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { atomic } from "../durableFiles";
import { invoiceFile } from "./invoiceFile";
import { readIdentity, storedInvoices } from "./lostInvoices";

/**
 * Stores the page's correction of an invoice that has its legal number but was never sent, and returns
 * the file. Throws when the invoice has come further, or when its number or day would change.
 */
export function storeCorrection(invoices: string, document: InvoiceRecord): string {
  const identity = readIdentity(document);
  const stored = storedInvoices(invoices).get(document.id);
  const isOwn = !stored || (stored.isUnsent && isDeepStrictEqual(readIdentity(stored), identity));
  const file = isOwn && identity && invoiceFile(invoices, identity);
  if (!file) {
    throw new Error("Račun je u međuvremenu izdan ili čeka potvrdu. Otvori ga ponovno iz popisa.");
  }
  atomic(file, document);
  return file;
}

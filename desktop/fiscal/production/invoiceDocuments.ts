import type { FiscalReceipt, InvoiceRecord } from "../../../page/sales/salesRecords";
import type { SourceInvoice } from "../invoiceAmounts";
import { invoiceFile } from "../ledger/invoiceFile";
import type { EntrySummary } from "../ledger/ledgerFiles";

/** The invoice as it is stored before and after its fiscalisation. */

/** Null when another invoice has its number. */
export const fileOfEntry = (invoices: string, entry: EntrySummary): string | null =>
  invoiceFile(invoices, { ...entry, id: entry.documentId });

function numberedDocument(source: SourceInvoice, entry: EntrySummary): InvoiceRecord {
  const { documentId, number, issueDate, premise, device } = entry;
  return { ...source, id: documentId, number, issueDate, premise, device };
}

export function pendingDocument(source: SourceInvoice, entry: EntrySummary): InvoiceRecord {
  const { number, issuedAt, premise, device } = entry;
  const fiscalReservation = { number, issuedAt, premise, device };
  return { ...numberedDocument(source, entry), status: "pending", fiscalReservation };
}

export function issuedDocument(
  source: SourceInvoice,
  entry: EntrySummary,
  receipt: FiscalReceipt,
): InvoiceRecord {
  const { fiscalReservation: _settled, ...document } = numberedDocument(source, entry);
  const { vat } = receipt;
  return {
    ...document,
    createdAt: document.createdAt ?? new Date().toISOString(),
    status: "issued",
    ...(vat && { netCents: vat.netCents, vatCents: vat.vatCents, totalCents: vat.totalCents }),
    fiscalization: receipt,
  };
}

import type { FiscalReceipt, InvoiceRecord, InvoiceVat } from "../../../page/sales/salesRecords";
import type { SourceInvoice } from "../invoiceAmounts";
import { type InvoiceIdentity, invoiceFile } from "../ledger/invoiceFile";
import { type EntrySummary, ledgerPrefixes, splitLedgerId } from "../ledger/ledgerFiles";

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

export function pendingEInvoice(
  source: SourceInvoice,
  entry: EntrySummary,
): InvoiceRecord & InvoiceIdentity {
  const { issuerOib, issueDate, vat } = entry;
  const isIntermediary = splitLedgerId(entry.fiscalDraftId).prefix === ledgerPrefixes.intermediary;
  return {
    ...numberedDocument(source, entry),
    issuerOib,
    issueDate,
    status: "e-invoice-pending",
    eInvoiceProvider: isIntermediary ? "eposlovanje" : "",
    ...vatAmounts(vat),
  };
}

const vatAmounts = (vat?: InvoiceVat) =>
  vat && { netCents: vat.netCents, vatCents: vat.vatCents, totalCents: vat.totalCents };

export function issuedDocument(
  source: SourceInvoice,
  entry: EntrySummary,
  receipt: FiscalReceipt,
): InvoiceRecord {
  const { fiscalReservation: _settled, ...document } = numberedDocument(source, entry);
  return {
    ...document,
    createdAt: document.createdAt ?? new Date().toISOString(),
    status: "issued",
    ...vatAmounts(receipt.vat),
    fiscalization: receipt,
  };
}

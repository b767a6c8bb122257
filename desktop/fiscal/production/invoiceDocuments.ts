import type {
  FiscalReceipt,
  FiscalReservation,
  InvoiceRecord,
  InvoiceVat,
} from "../../../page/sales/salesRecords";
import type { SourceInvoice } from "../invoiceAmounts";
import { type InvoiceIdentity, invoiceFile } from "../ledger/invoiceFile";
import { type EntrySummary, ledgerPrefixes, splitLedgerId } from "../ledger/ledgerFiles";

/** The invoice as it is stored before and after its fiscalisation. */

type InvoiceSource = SourceInvoice & Partial<InvoiceRecord>;

/** Null when another invoice has its number. */
export const fileOfEntry = (invoices: string, entry: EntrySummary): string | null =>
  invoiceFile(invoices, { ...entry, id: entry.documentId });

function numberedDocument(source: InvoiceSource, entry: EntrySummary): InvoiceRecord {
  const { documentId, number, issueDate, premise, device } = entry;
  // A stored invoice that is issued in another way than before still has the marks of the first.
  const { isUnsent: _, fiscalReservation: __, eInvoiceProvider: ___, ...invoice } = source;
  return { ...invoice, id: documentId, number, issueDate, premise, device };
}

function reservationOf(entry: EntrySummary): FiscalReservation {
  const { number, issuedAt, premise, device } = entry;
  return { number, issuedAt, premise, device };
}

/** `zki` is absent until the invoice is about to be sent. */
export function pendingDocument(
  source: SourceInvoice,
  entry: EntrySummary,
  zki?: string,
): InvoiceRecord {
  const fiscalReservation = { ...reservationOf(entry), ...(zki && { zki }) };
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

/** With its reservation, by which the ledger's entry can be written again; a typed number has none. */
export const unsentDocument = <Document extends InvoiceRecord>(
  document: Document,
  entry: EntrySummary | null,
): Document => ({
  ...document,
  isUnsent: true,
  ...(entry && { fiscalReservation: reservationOf(entry) }),
});

const vatAmounts = (vat?: InvoiceVat) =>
  vat && { netCents: vat.netCents, vatCents: vat.vatCents, totalCents: vat.totalCents };

export function issuedDocument(
  source: SourceInvoice,
  entry: EntrySummary,
  receipt: FiscalReceipt,
): InvoiceRecord {
  const document = numberedDocument(source, entry);
  return {
    ...document,
    createdAt: document.createdAt ?? new Date().toISOString(),
    status: "issued",
    ...vatAmounts(receipt.vat),
    fiscalization: receipt,
  };
}

import { sumOfPrices } from "./invoiceRules/invoiceMoney";
import type { InvoiceRecord } from "./salesRecords";
import { isIssued, isIssuedOrPending, issuerOibOf } from "./storedDocuments";

/** The books' data from the program's own invoices. */

/** True once the tax authority has confirmed the invoice for this issuer. */
export function isFiscalisedFor(oib: string, invoice: InvoiceRecord): boolean {
  const { fiscalization, eInvoice } = invoice;
  const isConfirmed = Boolean(fiscalization) || eInvoice?.status === "fiscalized";
  return isConfirmed && issuerOibOf(invoice) === oib;
}

/** True for this issuer's invoice that has its legal number but no confirmation yet. */
export const isPendingFor = (oib: string, invoice: InvoiceRecord): boolean =>
  isIssuedOrPending(invoice) && !isIssued(invoice) && issuerOibOf(invoice) === oib;

/** Appended to an export's message; empty when no pending invoice was left out. */
export const leftOutNote = (pendingCount: number): string =>
  pendingCount > 0
    ? ` Izostavljeno računa koji još čekaju potvrdu: ${pendingCount}. Dovrši ih pa ponovi izvoz.`
    : "";

/** An e-invoice from outside the VAT system has none: its total is the sum of its lines. */
export const storedTotalCents = ({
  totalCents,
  fiscalization,
}: InvoiceRecord): number | undefined => totalCents ?? fiscalization?.amountCents;

export const issuedTotalCents = (invoice: InvoiceRecord): number =>
  storedTotalCents(invoice) ?? sumOfPrices(invoice.lines ?? []);

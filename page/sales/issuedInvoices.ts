import { sumOfPrices } from "./invoiceRules/invoiceMoney";
import type { InvoiceRecord } from "./salesRecords";
import { issuerOibOf } from "./storedDocuments";

/** The books' data from the program's own invoices. */

/** True once the tax authority has confirmed the invoice for this issuer. */
export function isFiscalisedFor(oib: string, invoice: InvoiceRecord): boolean {
  const { fiscalization, eInvoice } = invoice;
  const isConfirmed = Boolean(fiscalization) || eInvoice?.status === "fiscalized";
  return isConfirmed && issuerOibOf(invoice) === oib;
}

/** An e-invoice from outside the VAT system has none: its total is the sum of its lines. */
export const storedTotalCents = ({
  totalCents,
  fiscalization,
}: InvoiceRecord): number | undefined => totalCents ?? fiscalization?.amountCents;

export const issuedTotalCents = (invoice: InvoiceRecord): number =>
  storedTotalCents(invoice) ?? sumOfPrices(invoice.lines ?? []);

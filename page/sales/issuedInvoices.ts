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

/** What an export lacks. */
export interface ExportGaps {
  pendingCount: number;
  /** Issued invoices whose file is lost. */
  lostNumbers?: readonly string[];
  /** E-invoices without their official copies. */
  copylessNumbers?: readonly string[];
}

/** Appended to an export's message; empty when nothing is missing. */
export function gapsNote({
  pendingCount,
  lostNumbers = [],
  copylessNumbers = [],
}: ExportGaps): string {
  const counted = (numbers: readonly string[]) => `${numbers.length} (${numbers.join(", ")})`;
  const notes = [
    pendingCount > 0 &&
      `Izostavljeno računa koji još čekaju potvrdu: ${pendingCount}. Dovrši ih pa ponovi izvoz.`,
    lostNumbers.length > 0 &&
      `Izostavljeno izdanih računa kojih nema u mapi „Računi”: ${counted(lostNumbers)}. Vrati noviju sigurnosnu kopiju mape „Veltrano”.`,
    copylessNumbers.length > 0 &&
      `eRačuna bez službene kopije: ${counted(copylessNumbers)}. Preuzmi je s portala i uvezi.`,
  ];
  return notes.flatMap((note) => (note ? ` ${note}` : [])).join("");
}

/** An e-invoice from outside the VAT system has none: its total is the sum of its lines. */
export const storedTotalCents = ({
  totalCents,
  fiscalization,
}: InvoiceRecord): number | undefined => totalCents ?? fiscalization?.amountCents;

export const issuedTotalCents = (invoice: InvoiceRecord): number =>
  storedTotalCents(invoice) ?? sumOfPrices(invoice.lines ?? []);

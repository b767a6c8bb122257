/*
 * Turns an invoice from the page into named lines in cents, a total and, in the VAT system, the
 * VAT. `invoiceAmounts` calls neither predicate, so outside the VAT system an empty list of lines
 * gives a total of 0 instead of an error.
 */
import { calculateInvoiceVat, invoiceMoney } from "../../page/sales/invoiceRules/invoiceMoney";
import type { InvoiceDraft, InvoiceVat } from "../../page/sales/salesRecords";
import { readText } from "../readRequest";

/** The amounts that production and DEMO read alike from an invoice that the page sends. */

export type SourceInvoice = Partial<InvoiceDraft>;

export interface FiscalLine {
  name: string;
  amountCents: number;
}

export interface InvoiceAmounts {
  lines: FiscalLine[];
  totalCents: number;
  inVatSystem: boolean;
  /** Only in the VAT system. */
  vat?: InvoiceVat;
}

export const hasIssuableLines = ({ lines }: SourceInvoice): boolean =>
  Array.isArray(lines) && lines.length >= 1 && lines.length <= 100;

/**
 * NaN fails both comparisons, so it isn't issuable either.
 */
export const isIssuableTotal = (cents: number): boolean => cents >= 1 && cents <= 1e12;

export function invoiceAmounts(
  { lines: sourceLines = [], business }: SourceInvoice,
  missingNameMessage: string,
): InvoiceAmounts {
  const lines = sourceLines.map((line) => {
    // The name comes before the price, so a line with both wrong is reported for its name.
    const name = readText(line?.name).trim();
    if (name === "") throw new Error(missingNameMessage);
    return { name, amountCents: invoiceMoney(line.unitPrice) };
  });
  if (business?.inVatSystem === true) {
    // The total includes the VAT: a line of 10000 cents at 25% gives 12500.
    const vat = calculateInvoiceVat(sourceLines, business);
    return { lines, totalCents: vat.totalCents, inVatSystem: true, vat };
  }
  const totalCents = lines.reduce((sum, { amountCents }) => sum + amountCents, 0);
  return { lines, totalCents, inVatSystem: false };
}

import type { BusinessProfile } from "../../shell/settingsRecords";
import { formatCents, type TotalLine, vatTotalLine } from "../documentTexts";
import { calculateInvoiceVat, sumOfPrices } from "../invoiceRules/invoiceMoney";
import type { InvoiceLine } from "../salesRecords";

/**
 * The amount that the buyer has to pay: as much as the invoice will ask, so with VAT where it
 * applies. Throws.
 */
export function offerTotal(
  lines: readonly InvoiceLine[],
  business: BusinessProfile,
): { payableCents: number; line: TotalLine } {
  if (business.inVatSystem === true) {
    const vat = calculateInvoiceVat(lines, business);
    return { payableCents: vat.totalCents, line: vatTotalLine(vat) };
  }
  const payableCents = sumOfPrices(lines);
  return { payableCents, line: { total: `UKUPNO: ${formatCents(payableCents)}` } };
}

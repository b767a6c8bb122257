import { withoutGrouping } from "../../shell/numbers";
import type { BusinessProfile } from "../../shell/settingsRecords";
import type { InvoiceFields, InvoiceVat } from "../salesRecords";

/** In per cent, the standard rate first. */
export const vatRates: readonly number[] = [25, 13, 5];

const mostCents = 1e12;

type PricedLine = { readonly unitPrice?: unknown };

/**
 * Euro with a decimal comma or point as cents; null for any other text. It is read digit by digit: as a
 * float, 1,15 would be 114.999… cents.
 */
export function readCents(text: string): number | null {
  const [, euro, fraction = ""] = /^(-?\d+)(?:[.,](\d{1,2}))?$/.exec(text.trim()) ?? [];
  return euro ? Number(euro + fraction.padEnd(2, "0")) || 0 : null; // never −0
}

/** The same for a typed amount, which may be copied from a paper: "1.234,50". */
export const readTypedCents = (text: string): number | null => readCents(withoutGrouping(text));

/** As files and the tax authority write an amount: "1250.00". */
export const euroText = (cents: number): string => (cents / 100).toFixed(2);

/** A typed price as cents. */
export function invoiceMoney(text: unknown): number {
  const price = String(text ?? "");
  const cents = price.includes("-") ? null : readTypedCents(price);
  if (cents === null) throw new Error("Upiši prodajnu cijenu s najviše dvije decimale.");
  if (cents > mostCents) throw new Error("Prodajna cijena je izvan dopuštenog raspona.");
  return cents;
}

/** Throws at the first invalid price. */
export function sumOfPrices(lines: readonly PricedLine[]): number {
  return lines.reduce((sum, { unitPrice }) => sum + invoiceMoney(unitPrice), 0);
}

/** VAT is taken once, on the net total, and rounded half up. */
export function calculateInvoiceVat(
  lines: readonly PricedLine[],
  business?: Pick<BusinessProfile, "defaultVatRate"> | null,
): InvoiceVat {
  const rate = business?.defaultVatRate ?? 25;
  if (!vatRates.includes(rate)) throw new Error("Provjeri zadanu stopu PDV-a.");
  const netCents = sumOfPrices(lines);
  if (netCents > mostCents) throw new Error("Provjeri ukupni iznos računa.");
  const vatCents = Math.floor((netCents * rate + 50) / 100);
  return { netCents, vatCents, totalCents: netCents + vatCents, rate };
}

/** What the buyer has to pay. Throws at an invalid price or rate. */
export const payableCents = (
  lines: readonly PricedLine[],
  business?: Pick<BusinessProfile, "inVatSystem" | "defaultVatRate">,
): number =>
  business?.inVatSystem ? calculateInvoiceVat(lines, business).totalCents : sumOfPrices(lines);

/** A slip such as 12500 for 125,00 would go into the books. */
export function checkPaidAmount(
  { paymentStatus, paidCents = 0 }: Partial<Pick<InvoiceFields, "paymentStatus" | "paidCents">>,
  totalCents: number,
): void {
  if (paymentStatus !== "paid" || paidCents <= totalCents) return;
  throw new Error("Uplaćeni iznos veći je od ukupnog iznosa računa.");
}

import { escapeHtml } from "../shell/escapeHtml";
import { formatAmount } from "../shell/numbers";
import type { BusinessProfile } from "../shell/settingsRecords";
import { euroText } from "./invoiceRules/invoiceMoney";
import type { InvoiceVat } from "./salesRecords";

/** Texts that the offer and the invoice write alike. */

/** "1.234,56 €", with a no-break space. */
export const formatCents = (cents: number): string => `${formatAmount(cents / 100)}\u00a0€`;

/** Cents as a field shows them, so that `invoiceMoney` reads them back: "1234,56". */
export const typedCents = (cents: number): string => euroText(cents).replace(".", ",");

/** The day in local time, as YYYY-MM-DD. */
export function todayDate(now: Date): string {
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  return `${now.getFullYear()}-${twoDigits(now.getMonth() + 1)}-${twoDigits(now.getDate())}`;
}

/** 2025-03-07 gives "07.03.2025."; the empty text stays empty. */
export const formatDay = (day: string): string => day && `${day.split("-").reverse().join(".")}.`;

export const priceHeading = (hasVat: boolean): string =>
  hasVat ? "Cijena bez PDV-a (€)" : "Cijena (€)";

/** The line under a document's table. The amount to pay is printed larger than its breakdown. */
export interface TotalLine {
  breakdown?: string;
  total: string;
}

export function vatTotalLine({ netCents, vatCents, totalCents, rate }: InvoiceVat): TotalLine {
  return {
    breakdown: `Osnovica: ${formatCents(netCents)} · PDV ${rate} %: ${formatCents(vatCents)} · `,
    total: `Ukupno: ${formatCents(totalCents)}`,
  };
}

/** Joins the texts that are present. */
export const dotted = (texts: readonly (string | undefined)[]): string =>
  texts.filter(Boolean).join(" · ");

export function businessLine({ name, owner, address, oib, iban }: BusinessProfile): string {
  return dotted([name, owner, address, oib && `OIB: ${oib}`, iban && `IBAN: ${iban}`]);
}

/** A line's description: the item's name, then its details with their labels in bold. Needs `pre-wrap`. */
export function offerItemHtml(text: string): string {
  const [name, ...details] = text.split(/\r?\n/);
  const detailHtml = (detail: string) => {
    const labelEnd = detail.indexOf(":") + 1;
    const label = labelEnd > 0 ? `<b>${escapeHtml(detail.slice(0, labelEnd))}</b>` : "";
    return `<small>${label}${escapeHtml(detail.slice(labelEnd))}</small>`;
  };
  return [name && `<b>${escapeHtml(name)}</b>`, ...details.map(detailHtml)].join("\n");
}

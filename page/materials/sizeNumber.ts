import { withoutGrouping } from "../shell/numbers";

/**
 * The number in a cell of a price list, also one such as "18 mm": null when the cell is empty, NaN when
 * it holds no number. The first comma counts as a decimal point.
 */
export function parseSizeNumber(value: unknown): number | null {
  if (value === null || value === undefined) return null;
  return typeof value === "number" ? value : decimal(String(value).replace(/mm\s*$/i, ""));
}

/** Number("") is 0, and a price that is not given must not become a free article. */
const decimal = (text: string) => (text.trim() === "" ? null : Number(text.replace(",", ".")));

/**
 * A price cell, also one such as "1 234,50 €": null when it is empty, unreadable or negative. 0 is a
 * price.
 */
export function parsePrice(value: unknown): number | null {
  const price = typeof value === "string" ? decimal(plainAmount(value)) : parseSizeNumber(value);
  return price !== null && Number.isFinite(price) && price >= 0 ? price : null;
}

const currency = /^\s*(?:€|EUR)|(?:€|EUR)\s*$/i;
const spacedThousands = /^\s*\d{1,3}(?:\s\d{3})+(?:[.,]\d*)?\s*$/;

/** An amount without its currency and the blanks or points between its thousands. */
function plainAmount(text: string): string {
  const amount = text.replace(currency, "");
  return withoutGrouping(spacedThousands.test(amount) ? amount.replace(/\s/g, "") : amount);
}

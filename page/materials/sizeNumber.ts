import { withoutGrouping } from "../shell/numbers";

/**
 * The number in a cell of a price list: null when the cell is empty, NaN when it holds no number.
 * The first comma counts as a decimal point.
 */
export function parseSizeNumber(value: unknown): number | null {
  if (value === null || value === undefined) return null;
  if (typeof value === "number") return value;
  const text = String(value).trim();
  // Number("") is 0, and a price that is not given must not become a free article.
  return text === "" ? null : Number(text.replace(",", "."));
}

/** A price cell: null when it is empty, unreadable or negative. 0 is a price. */
export function parsePrice(value: unknown): number | null {
  const price = parseSizeNumber(typeof value === "string" ? withoutGrouping(value) : value);
  return price !== null && Number.isFinite(price) && price >= 0 ? price : null;
}

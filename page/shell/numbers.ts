import { twoDecimals } from "./arithmetic";

const plain = new Intl.NumberFormat("hr-HR", { maximumFractionDigits: 2, useGrouping: false });
const amount = new Intl.NumberFormat("hr-HR", {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
});

/**
 * A size or quantity with a decimal comma and up to two decimals. `readNumber` reads it back from a
 * field, so thousands are not grouped ("1.500" would be one and a half) and the minus is the typed one.
 */
export function formatNumber(value: number): string {
  return plain.format(value).replace("−", "-");
}

/** A number with all its decimals, after a comma: "1,164". */
export const decimalComma = (value: number): string => String(value).replace(".", ",");

/** At most two decimals, after a point: for notes that machines read too, and for the operation readout. */
export const plainNumber = (value: number): string => `${twoDecimals(value) || 0}`;

/** An amount in a report: exactly two decimals, thousands grouped ("1.234,50"). */
export function formatAmount(value: number): string {
  return amount.format(value);
}

/**
 * A typed amount without the points that `formatAmount` writes: "1.234,50" gives "1234,50". Without a
 * comma, "1.234" may mean two things and stays.
 */
export const withoutGrouping = (text: string): string =>
  /^\s*-?\d{1,3}(\.\d{3})+,/.test(text) ? text.replaceAll(".", "") : text;

/** A typed number, with a decimal comma or point; NaN when it is none. */
export function readNumber(text: string): number {
  const value = Number(text.trim() === "" ? Number.NaN : text.replace(",", "."));
  return Number.isFinite(value) ? value : Number.NaN;
}

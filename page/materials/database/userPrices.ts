import earlierPrices from "../../../data/earlierPrices.json";
import { parsePrice } from "../sizeNumber";
import type { SupplierRow } from "./supplierRow";
import { articleKey } from "./supplierSeed";
import { supplierSeeds } from "./supplierSeeds";

type Row = Readonly<SupplierRow>;

/**
 * Prices that an earlier version brought, by table and code. Whoever changes a built-in price adds the
 * old one here: workshops have it stored, and it must not pass for one that they entered.
 */
const earlier: Readonly<Record<string, Readonly<Record<string, readonly number[]>> | undefined>> =
  earlierPrices;

/** For each table, the built-in prices of its articles by code; null for an article without one. */
const builtInPrices = new Map<string, Map<string, (number | null)[]>>();

function builtInPricesOf(group: string, row: Row): readonly (number | null)[] | undefined {
  const keyOf = articleKey(group);
  let prices = builtInPrices.get(group);
  if (!prices) {
    prices = new Map();
    builtInPrices.set(group, prices);
    for (const seed of supplierSeeds.filter((seed) => seed.group === group)) {
      for (const { Šifra, "Cijena EUR": price } of seed.rows()) {
        const key = keyOf(Šifra);
        prices.set(key, [...(prices.get(key) ?? []), parsePrice(price)]);
      }
    }
    for (const [code, old] of Object.entries(earlier[group] ?? {})) {
      prices.get(keyOf(code))?.push(...old);
    }
  }
  return prices.get(keyOf(row.Šifra));
}

/** Whether the user added the row: the program brings none with its code. */
export const isAddedRow = (group: string, row: Row): boolean =>
  builtInPricesOf(group, row) === undefined;

/** Whether the user entered the row's price. It then counts before every built-in one of the article. */
export function hasUserPrice(group: string, row: Row): boolean {
  const price = parsePrice(row["Cijena EUR"]);
  return price !== null && !builtInPricesOf(group, row)?.includes(price);
}

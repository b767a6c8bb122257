import type { ElementContext } from "../../elements/elementFamily";
import type { OptimizedGroup } from "../../production/cutting/cuttingRecords";
import { toCents } from "../../shell/toCents";
import { elementPartList } from "../elementPartList";
import { orderedHardware } from "../orderedHardware";
import { boardCosts } from "./boardCosts";
import { type CostEntry, type CostShare, sumCostShares } from "./costEntries";
import { hardwareCosts, mirrorCosts, otherMaterialCosts } from "./elementCosts";

/** The materials and work of the whole job, each with its price where one is known. */
interface JobCosts {
  entries: CostEntry[];
  /** Fittings that can't be chosen for an element, and elements that are missing, with the reason. */
  problems: string[];
}

export function collectJobCosts(
  groups: readonly OptimizedGroup[],
  context: ElementContext,
): JobCosts {
  const elements = context.project.items.map((item) => {
    const list = elementPartList(item, context);
    return { item, list, hardware: orderedHardware(item, context, list) };
  });
  const shares: CostShare[] = [
    ...groups.flatMap(boardCosts),
    ...elements.flatMap(({ list }) => otherMaterialCosts(list)),
    ...elements.flatMap(({ hardware }) => hardwareCosts(hardware)),
    ...elements.map(({ item }) => mirrorCosts(item)),
  ];
  const problems = elements.flatMap(({ item, list, hardware }) =>
    hardware
      .filter(({ impossible }) => impossible)
      // The sentence about an element without a list names it.
      .map(({ name }) => (item.name && list ? `${item.name}: ${name}` : name)),
  );
  return { entries: sumCostShares(shares), problems: [...new Set(problems)] };
}

/** One line of the report, at the price and discount that count. */
export interface CostLine extends CostEntry {
  /** Discount in percent. */
  rabat: number;
}

export interface PricedJob {
  lines: CostLine[];
  /**
   * Sentences that say why the total is incomplete: a price, a fitting or an element is missing, or pieces
   * are left out.
   */
  gaps: readonly string[];
}

export interface SupplierCosts {
  supplier: string;
  rows: CostLine[];
  /** Euro, of the lines that have a price. */
  total: number;
  /** Lines without a price. */
  missing: number;
}

/** The user's own prices and discounts in percent, by the key of the line. */
export interface OwnPrices {
  prices: Readonly<Record<string, number | null | undefined>>;
  discounts: Readonly<Record<string, number | undefined>>;
}

export function priceCostEntries(entries: readonly CostEntry[], own: OwnPrices): CostLine[] {
  return entries.map((entry) => {
    const key = storedKey(entry, entries, own);
    return {
      ...entry,
      key,
      unitPrice: own.prices[key] ?? entry.unitPrice,
      rabat: own.discounts[key] ?? 0,
    };
  });
}

/** What was stored under the former key counts while only one line can be meant. */
function storedKey(
  { key, formerKey }: CostEntry,
  entries: readonly CostEntry[],
  { prices, discounts }: OwnPrices,
): string {
  const isStored = (each: string) => each in prices || each in discounts;
  if (!formerKey || isStored(key) || !isStored(formerKey)) return key;
  const meant = entries.filter((other) => (other.formerKey ?? other.key) === formerKey);
  return meant.length === 1 ? formerKey : key;
}

/** Euro, unrounded; null for a line without a price. */
export const costAmount = ({ qty, unitPrice, rabat }: CostLine): number | null =>
  unitPrice === null ? null : qty * unitPrice * (1 - rabat / 100);

const byName = new Intl.Collator("hr");

/** Some catalogue lines write Forest Agram as one word. */
const supplierGroupOf = ({ supplier }: CostLine) =>
  supplier.trim().replace(/^Forestagram$/, "Forest Agram") || "Bez dobavljača";

export function groupCostLinesBySupplier(lines: readonly CostLine[]): SupplierCosts[] {
  const groups = new Map<string, SupplierCosts>();
  for (const line of lines) {
    const supplier = supplierGroupOf(line);
    const group = groups.get(supplier) ?? { supplier, rows: [], total: 0, missing: 0 };
    groups.set(supplier, group);
    group.rows.push(line);
    const amount = costAmount(line);
    if (amount === null) group.missing += 1;
    else group.total += amount;
  }
  return [...groups.values()].sort((a, b) => byName.compare(a.supplier, b.supplier));
}

/** The job's total over all suppliers, and the number of lines that it lacks for want of a price. */
export function costTotal(groups: readonly SupplierCosts[]): {
  totalCents: number;
  missing: number;
} {
  return {
    totalCents: toCents(groups.reduce((sum, { total }) => sum + total, 0)),
    missing: groups.reduce((sum, { missing }) => sum + missing, 0),
  };
}

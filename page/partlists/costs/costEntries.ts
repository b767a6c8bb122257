/** One thing that the job needs, before the user's own prices and discounts. */
export interface CostEntry {
  /** Kind, label and unit. The user's prices and discounts are stored under it, for all projects. */
  key: string;
  /** Only where `key` contains the price: the key without it, under which earlier versions stored. */
  formerKey?: string;
  label: string;
  qty: number;
  unit: string;
  /** Euro per unit; null when no price is known. */
  unitPrice: number | null;
  /** Empty when there is none. */
  supplier: string;
  supplierCode: string;
}

/** The share of one board, tape or element in the costs; `kind` distinguishes equal labels. */
export interface CostShare extends Omit<CostEntry, "key" | "formerKey"> {
  kind: string;
  /** Its price belongs to the key: an article of the same name may be another one. */
  hasOwnPrice?: boolean;
  /** Stands for `label` in the key, where the label has since changed. */
  keyLabel?: string;
}

/** Sums up shares of the same kind, label, unit and price; the first one gives supplier and code. */
export function sumCostShares(shares: Iterable<CostShare>): CostEntry[] {
  const entries = new Map<string, CostEntry>();
  for (const { kind, keyLabel, hasOwnPrice, ...share } of shares) {
    if (!(share.qty > 0 && Number.isFinite(share.qty))) continue;
    const articleKey = [kind, keyLabel ?? share.label, share.unit].join("|");
    const key = hasOwnPrice ? `${articleKey}|${share.unitPrice}` : articleKey;
    const line = `${key}|${share.unitPrice}`;
    const entry = entries.get(line);
    if (entry) entry.qty += share.qty;
    else entries.set(line, { key, ...(hasOwnPrice && { formerKey: articleKey }), ...share });
  }
  return [...entries.values()];
}

const millimetreKey = /:mm\|(.*)\|mm$/;

/**
 * Prices or discounts under their present keys. Earlier versions priced lengths by the millimetre; such
 * a price is multiplied by `factor`, so that its line costs the same.
 */
export function keysInMetres<Value extends number | null | undefined>(
  values: Readonly<Record<string, Value>>,
  factor = 1,
): Record<string, Value | number> {
  const isOld = ([key]: [string, Value]) => millimetreKey.test(key);
  const entries = Object.entries(values);
  return Object.fromEntries([
    ...entries
      .filter(isOld)
      .map(([key, value]) => [key.replace(millimetreKey, ":m|$1|m"), value && value * factor]),
    ...entries.filter((entry) => !isOld(entry)),
  ]);
}

import { clamp } from "../../shell/arithmetic";
import { isRecord } from "../../shell/isRecord";
import { pageStore, readStored } from "../../shell/view/pageStore";
import { keysInMetres } from "../costs/costEntries";
import type { OwnPrices } from "../costs/costReport";

/** Prices and discounts typed into the cost report. They hold for every project with the same line. */

const pricesKey = "ombrel-cost-price-overrides-v1";
const discountsKey = "ombrel-cost-discounts-v1";

export const readCostPriceOverrides = (): OwnPrices["prices"] =>
  keysInMetres(readStored<OwnPrices["prices"]>(pricesKey, isRecord) ?? {}, 1000);

export const readCostDiscounts = (): OwnPrices["discounts"] =>
  keysInMetres(readStored<OwnPrices["discounts"]>(discountsKey, isRecord) ?? {});

/** Null brings the known price back. */
export function setCostPriceOverride(lineKey: string, price: number | null): void {
  store(pricesKey, readCostPriceOverrides(), lineKey, price);
}

/** Percent; null removes the discount. */
export function setCostDiscount(lineKey: string, percent: number | null): void {
  const discount = percent === null ? null : clamp(percent, 0, 100);
  store(discountsKey, readCostDiscounts(), lineKey, discount);
}

function store(storeKey: string, values: object, lineKey: string, value: number | null) {
  const { [lineKey]: _replaced, ...others } = values as Record<string, unknown>;
  const next = value === null ? others : { ...others, [lineKey]: value };
  pageStore.set(storeKey, JSON.stringify(next));
}

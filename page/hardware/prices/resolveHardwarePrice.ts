/*
 * Puts a price and its state on a part list line, from tables that are indexed once when the
 * module loads. An exact variant by code decides first, then the lift lookup, then the confirmed
 * codes together with the name patterns. A line that none of them knows is judged by its own
 * price. The input line stays unchanged: each result is a copy with fields laid over it, so the
 * later spread wins.
 */
import tables from "../../../data/hardware/iverpanHardwarePrices.json";
import type { HardwareLine } from "../../elements/partListRecords";
import { hasPrice, type PricedHardwareLine, withoutPrice } from "./pricedHardwareLine";
import { hardwareSalesUnit } from "./purchaseQuantity";

/** Prices that were checked in Iverpan's web shop, by article code or by the names in part lists. */

interface ConfirmedPrice {
  code: string;
  unitPrice: number;
  priceUnit: string;
  supplierCode?: string;
  checkedAt?: string;
}
interface NamePattern {
  pattern: string;
  /** Empty: the line keeps its own code. */
  code: string;
  supplier?: string;
  unitPrice?: number;
  priceUnit?: string;
}

/**
 * A code that stands twice in a table counts with its later entry, as a Map keeps the last value
 * for a key.
 */
const byCode = <Entry extends { code: string }>(entries: readonly Entry[]) =>
  new Map(entries.map((entry) => [entry.code, entry]));
/**
 * Compiled without the g flag, so `test` keeps no position between calls and the expressions can
 * be shared by all lines.
 */
const withExpression = <Entry extends { pattern: string }>(entries: readonly Entry[]) =>
  entries.map((entry) => ({ ...entry, expression: new RegExp(entry.pattern, "i") }));

const singleVariants = byCode(tables.singleVariants);
const confirmedPrices = byCode(tables.confirmed);
const liftPrices = byCode<ConfirmedPrice>(tables.liftPrices);
const liftPages = byCode(tables.liftPages);
const namePatterns = withExpression<NamePattern>(tables.namePatterns);
const liftFamilies = withExpression(tables.liftFamilies);

/** Articles that are found by their name are white. */
const inOtherColor = /· (svijetlosiva|antracit)$/;

/** The first table that has the article decides; a line that is in none keeps its own price. */
export function resolveHardwarePrice(line: HardwareLine): PricedHardwareLine {
  const key = line.code || line.blumCode || "";
  const variant = singleVariants.get(key);
  if (variant) {
    return {
      ...line,
      supplier: "Iverpan",
      supplierCode: key,
      unitPrice: variant.unitPrice,
      priceUnit: variant.priceUnit,
      priceConfirmed: true,
      pricingState: "confirmed",
      status: "Iverpan MPC – potvrđena pojedinačna izvedba",
    };
  }
  // The lookup prefers `blumCode`, the key above prefers `code`, so a line with both gets a second
  // try under its other code.
  const lift = lookupIverpanWebshopPrice(line);
  if (lift) return { ...line, ...lift };

  // A name ending in "· antracit" skips the patterns, which stand for white articles; its own code
  // can still match below.
  const named = inOtherColor.test(line.name)
    ? undefined
    : namePatterns.find(({ expression }) => expression.test(line.name));
  // An empty pattern code falls back to the line's code. A confirmed entry for that code beats the
  // pattern's own price.
  const code = named?.code || line.code || "";
  const confirmed = confirmedPrices.get(code);
  const price = confirmed ?? named;
  if (!price) {
    return hasPrice(line)
      ? { ...line, priceConfirmed: true, pricingState: "provided_price" }
      : withoutPrice(line);
  }
  const priced: PricedHardwareLine = {
    ...line,
    code,
    supplier: confirmed ? "Iverpan" : (named?.supplier ?? line.supplier),
    unitPrice: price.unitPrice ?? line.unitPrice,
    priceUnit: price.priceUnit ?? line.priceUnit,
  };
  return hasPrice(priced)
    ? {
        ...priced,
        priceConfirmed: true,
        pricingState: "confirmed",
        status: "Iverpan webshop · MPC provjerena 13. 8. 2026.",
      }
    : { ...withoutPrice(priced), status: "Nedostaje MPC za točan artikl" };
}

/** Lift fittings: their page in the shop, with the price when that of the exact variant is known. */
function lookupIverpanWebshopPrice(line: HardwareLine): Partial<PricedHardwareLine> | null {
  const key = line.blumCode || line.code || "";
  const family = liftFamilies.find(({ expression }) => expression.test(line.name));
  // The page of the code beats the family's. With neither, the result is null even if `liftPrices`
  // has the code, and the caller goes on to the names.
  const iverpanUrl = liftPages.get(key)?.url ?? family?.url;
  if (!iverpanUrl) return null;
  const price: ConfirmedPrice | undefined = singleVariants.get(key) ?? liftPrices.get(key);
  const isExact = price?.supplierCode !== undefined;
  const found = {
    supplier: "Iverpan",
    blumCode: key || undefined,
    iverpanUrl,
    ...hardwareSalesUnit({ ...line, blumCode: key }),
    supplierCodeConfirmed: isExact,
    supplierUrlIsExactSku: isExact,
  };
  if (price) {
    return {
      ...found,
      ...(isExact && { supplierCode: price.supplierCode }),
      unitPrice: price.unitPrice,
      priceUnit: price.priceUnit,
      priceCheckedAt: price.checkedAt ?? "2026-10-14",
      priceConfirmed: true,
      priceSource: "Iverpan webshop",
      pricingState: "confirmed",
      manualVariantSelectionRequired: false,
      status: "Iverpan MPC provjerena 14.10.2026.",
    };
  }
  if (hasPrice(line)) {
    return { ...found, priceConfirmed: true, pricingState: "provided_price" };
  }
  // The null overwrites whatever `unitPrice` the line had. Only a family found by name adds an
  // indicative price; a page found by code alone adds none.
  return {
    ...found,
    unitPrice: null,
    priceConfirmed: false,
    priceSource: "Iverpan webshop",
    ...(family && { indicativeFromPrice: family.fromPrice, indicativePriceUnit: family.unit }),
    pricingState: "needs_exact_variant_price",
    manualVariantSelectionRequired: true,
    status: "Iverpan: točna cijena odabrane varijante nije potvrđena; provjeriti poveznicu",
  };
}

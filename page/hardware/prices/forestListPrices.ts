/*
 * Finds a line's article in a list of net prices and fills in its code, supplier and gross price.
 * The line's own code decides; only a line without one is recognised by its name. A line that is
 * not in the list, or that brought its own price, is returned unchanged.
 */
import listPrices from "../../../data/hardware/forestVpcPrices.json";
import type { HardwareLine } from "../../elements/partListRecords";
import { type PricedHardwareLine, withFoundPrice } from "./pricedHardwareLine";

/** Forest Agram's list prices without VAT of what nearly every cabinet needs. */

interface ForestVpcPrice {
  code: string;
  name: string;
  /** Euro without VAT for a purchase unit. */
  vpc: number;
  purchaseUnit: string;
  unitsPerPurchase: number;
}

const forestVpcPrices: readonly ForestVpcPrice[] = listPrices;

export const forestListSource = "Forest Agram VPC bez rabata + PDV 25%";

const priceByCode = new Map(forestVpcPrices.map((price) => [price.code, price]));

/**
 * The first fitting pattern wins, so a new one must not catch names meant for those below it.
 */
function codeByName(name: string): string {
  if (/Camar šina za gornji element/i.test(name)) return "10009600300";
  if (/\bLamell?o keks\b/i.test(name)) return "10003320200";
  if (/^Nosač police$/i.test(name)) return "EU013600002";
  if (/nog[ai].*(100 ?mm|H ?=? ?100)|02A NR 100/i.test(name)) return "10114100200";
  return "";
}

/** Completes a line from that list; a price that the line brought stays. */
export function priceCatalogHardware(
  priced: PricedHardwareLine,
  line: HardwareLine = priced,
): PricedHardwareLine {
  // A code that the list lacks is not tried again by name.
  const price = priceByCode.get(priced.code || codeByName(priced.name));
  if (!price || priced.pricingState === "provided_price") return priced;
  const { code, vpc, purchaseUnit, unitsPerPurchase } = price;
  const unit = (priced.unit || "kom").toLowerCase();
  // Adds 25% VAT and rounds to four decimals. With a net price of 8 for 100 pieces the gross is
  // 10: a line in "kom" gets 0.1 a piece, a line in another unit gets 10.
  const gross = Math.round(vpc * 1.25 * 10_000) / 10_000;
  return withFoundPrice(priced, line, {
    supplier: "Forest Agram",
    code,
    unitPrice: unit === "kom" ? gross / unitsPerPurchase : gross,
    priceUnit: unit,
    purchaseUnit,
    unitsPerPurchase,
    priceSource: forestListSource,
  });
}

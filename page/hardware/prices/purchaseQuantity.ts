import type { HardwareLine } from "../../elements/partListRecords";
import { parsePrice } from "../../materials/sizeNumber";
import { toCents } from "../../shell/toCents";
import { rodCode } from "../wardrobeRod";
import { isPackUnit, type PricedHardwareLine, tablePriceSource } from "./pricedHardwareLine";

/** The quantity to order for a line, in the unit in which the supplier sells the article. */
export interface PurchaseQuantity {
  /** In the line's own unit. */
  neededQty: number;
  purchaseQty: number;
  salesUnit: string;
  /** Pieces in one sales unit. */
  unitsPerPackage: number;
  /** Euro for the order; null without a price. */
  totalPrice: number | null;
}

const numberOr0 = (value: unknown) => Number(value) || 0;

function totalOf(qty: number, price: number | null | undefined): number | null {
  const unitPrice = parsePrice(price);
  return unitPrice === null ? null : toCents(qty * unitPrice) / 100;
}

/** For lines that Blum's price list knows; null for all others. */
export function blumPurchaseQuantity(line: PricedHardwareLine): PurchaseQuantity | null {
  if (!line.blumCatalogMatched) return null;
  const { sourceUnit = "kom", sourceQtyPerItem = 1 } = line;
  const neededQty = numberOr0(line.qty);
  const raw = neededQty * sourceQtyPerItem;
  const purchaseQty = isPackUnit(sourceUnit) ? Math.max(0, Math.ceil(raw - 1e-9)) : raw;
  return {
    neededQty,
    purchaseQty,
    salesUnit: sourceUnit,
    unitsPerPackage: sourceUnit === "par" || sourceQtyPerItem === 0.5 ? 2 : 1,
    totalPrice: totalOf(purchaseQty, line.sourceUnitPrice),
  };
}

/** Lift fittings are sold for both sides of a flap at once. */
export function hardwareSalesUnit(
  line: Pick<HardwareLine, "blumCode" | "code" | "name" | "priceUnit" | "unit">,
): { salesUnit: string; unitsPerPackage: number } {
  const code = line.blumCode || line.code || "";
  const { name } = line;
  if (/^20K2[BCE]/i.test(code) || /HK-S podizni komplet/i.test(name)) return pairOf("par");
  if (/^22K\d/i.test(code) || /HK top par spremnika/i.test(name)) return pairOf("set");
  if (/AVENTOS HF.*spremnik energije/i.test(name)) return pairOf("par");
  if (/HF.*teleskopsk/i.test(name)) return pairOf("komplet");
  return { salesUnit: line.priceUnit || line.unit || "kom", unitsPerPackage: 1 };
}

const pairOf = (salesUnit: string) => ({ salesUnit, unitsPerPackage: 2 });

export function hardwarePurchaseQuantity(line: PricedHardwareLine): PurchaseQuantity {
  const neededQty = numberOr0(line.qty);
  if (line.code === rodCode && line.unit === "m") {
    return {
      neededQty,
      purchaseQty: neededQty,
      salesUnit: "m",
      unitsPerPackage: 1,
      totalPrice: totalOf(neededQty, line.unitPrice),
    };
  }
  const blum = blumPurchaseQuantity(line);
  if (blum) return blum;

  const { salesUnit, unitsPerPackage } = hardwareSalesUnit(line);
  const unit = line.unit || "kom";
  const purchaseQty = isPackUnit(unit.toLowerCase())
    ? neededQty
    : Math.ceil(neededQty / unitsPerPackage);
  // The shop's prices are for a sales unit; the line's own or the workshop's may be for a piece.
  const isOwnPrice =
    line.pricingState === "provided_price" || line.priceSource === tablePriceSource;
  const isForPiece = isOwnPrice && (line.priceUnit || unit).toLowerCase() === "kom";
  return {
    neededQty,
    purchaseQty,
    salesUnit,
    unitsPerPackage,
    totalPrice: totalOf(purchaseQty * (isForPiece ? unitsPerPackage : 1), line.unitPrice),
  };
}

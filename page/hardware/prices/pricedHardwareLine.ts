import type { HardwareLine } from "../../elements/partListRecords";
import { parsePrice } from "../../materials/sizeNumber";

type PricingState =
  | "confirmed"
  /** The line already had a price. */
  | "provided_price"
  | "missing_price"
  /** The supplier sells several variants; the user must pick one on the supplier's page. */
  | "needs_exact_variant_price";

/** A hardware line with its price data. `status` shows the user how reliable the price is. */
export interface PricedHardwareLine extends HardwareLine {
  pricingState?: PricingState;
  /** Set when the supplier knows the article under another code. */
  supplierCode?: string;
  supplierCodeConfirmed?: boolean;
  priceCheckedAt?: string;
  /** Path in the supplier's web shop, "/" when only the shop is known; `shopLink` makes the address. */
  iverpanUrl?: string;
  supplierUrlIsExactSku?: boolean;
  manualVariantSelectionRequired?: boolean;
  /** Unit in which the article is sold, and how many pieces it holds. */
  salesUnit?: string;
  unitsPerPackage?: number;
  /** Lowest price of the article's family. */
  indicativeFromPrice?: number;
  indicativePriceUnit?: string;
  purchaseUnit?: string;
  unitsPerPurchase?: number;
  // set when the article is in Blum's price list
  blumCatalogMatched?: boolean;
  /** The line's own price was kept. */
  blumProvidedPrice?: boolean;
  /** Units of the list in one unit of the line: 1, 2 or 0.5. */
  sourceQtyPerItem?: number;
  sourceUnit?: string;
  /** Euro per unit of the list. */
  sourceUnitPrice?: number | null;
}

export const hasPrice = ({ unitPrice }: Pick<HardwareLine, "unitPrice">): boolean =>
  parsePrice(unitPrice) !== null;

const packUnits = ["par", "set", "komplet"];
/** A pair, a set and a kit are one package under three names. */
export const isPackUnit = (unit: string | undefined): boolean => packUnits.includes(unit ?? "");
export const isSameUnit = (a: string | undefined, b: string | undefined): boolean =>
  a === b || (isPackUnit(a) && isPackUnit(b));

/** Source of a price from a table of the workshop. */
export const tablePriceSource = "MPC iz baze dobavljača";

interface FoundPrice extends Partial<PricedHardwareLine> {
  unitPrice: number;
  priceSource: string;
}

/** The note on general articles in part lists; no longer true once an article is found. */
const noSupplierNote = /dobavljač (nije povezan|povezati)/;

/** Applies a price from a later table, and restores the line's original status. */
export function withFoundPrice(
  priced: PricedHardwareLine,
  line: HardwareLine,
  found: FoundPrice,
): PricedHardwareLine {
  const { status } = line;
  return {
    ...priced,
    ...found,
    priceConfirmed: true,
    pricingState: "confirmed",
    status: status && !noSupplierNote.test(status) ? status : found.priceSource,
  };
}

export function withoutPrice(priced: PricedHardwareLine): PricedHardwareLine {
  return {
    ...priced,
    unitPrice: null,
    priceConfirmed: false,
    pricingState: "missing_price",
    status: "Nedostaje MPC ili poveznica na točan artikl",
  };
}

import type { HardwareLine } from "../../elements/partListRecords";
import { createCodeIndex } from "../../materials/database/createRowIndex";
import { rowUnit, type SupplierRow } from "../../materials/database/supplierRow";
import { hasUserPrice } from "../../materials/database/userPrices";
import { parsePrice } from "../../materials/sizeNumber";
import { blumUnitFactor } from "./matchBlumCatalogPrice";
import {
  isSameUnit,
  type PricedHardwareLine,
  tablePriceSource,
  withFoundPrice,
} from "./pricedHardwareLine";

type Row = Readonly<SupplierRow>;

/** Finds an article's row in each table of hardware. */
export const rowOfCode = {
  "okovi::Blum": createCodeIndex("okovi::Blum"),
  "okovi::FDS": createCodeIndex("okovi::FDS"),
  "okovi::Eurolam": createCodeIndex("okovi::Eurolam"),
  "okovi::Ostali": createCodeIndex("okovi::Ostali"),
};
type HardwareTable = keyof typeof rowOfCode;

/** The tables of what a supplier sells. Another one may have an article with the same code. */
export function tablesOf({ supplier }: Pick<HardwareLine, "supplier">): readonly HardwareTable[] {
  if (supplier === "Eurolam") return ["okovi::Eurolam"];
  if (supplier === "Forest Agram") return ["okovi::Ostali", "okovi::FDS"];
  return ["okovi::Blum", "okovi::Ostali"];
}

/**
 * Gives the line the price that an imported element brought, else the one that the user entered for its
 * article, in whichever table: those of its supplier come first. `line` is the line as the part list gave it.
 */
export function applyUserPrice(
  priced: PricedHardwareLine,
  line: HardwareLine,
  rowsOf: (group: string) => readonly Row[],
): PricedHardwareLine {
  if (line.hasOwnPrice) return withImportedPrice(priced, line);
  const codes = new Set([priced.code, priced.supplierCode, line.code, line.blumCode]);
  const allTables = Object.keys(rowOfCode) as HardwareTable[];
  for (const group of new Set([...tablesOf(priced), ...allTables])) {
    for (const code of codes) {
      const row = code ? rowOfCode[group](rowsOf(group), code) : undefined;
      const unitPrice = row && hasUserPrice(group, row) ? priceForLine(row, priced) : null;
      if (unitPrice === null) continue;
      const { sourceQtyPerItem = 1, blumCatalogMatched } = priced;
      return withFoundPrice(priced, line, {
        unitPrice,
        priceUnit: priced.unit,
        priceSource: tablePriceSource,
        ...(blumCatalogMatched && { sourceUnitPrice: unitPrice / sourceQtyPerItem }),
      });
    }
  }
  return priced;
}

/** Blum's articles have it already, converted into the units in which they are sold. */
function withImportedPrice(priced: PricedHardwareLine, line: HardwareLine): PricedHardwareLine {
  if (priced.blumCatalogMatched) return priced;
  const { unitPrice, priceUnit = line.unit, status } = line;
  const pricingState = "provided_price";
  return { ...priced, unitPrice, priceUnit, status, pricingState, priceConfirmed: true };
}

/** Euro per unit of the line; null when the row's unit can't be converted. */
function priceForLine(row: Row, priced: PricedHardwareLine): number | null {
  const factor = unitsInLineUnit(rowUnit(row), row.Naziv ?? "", priced);
  const price = parsePrice(row["Cijena EUR"]);
  return factor === null || price === null ? null : price * factor;
}

function unitsInLineUnit(unit: string, name: string, priced: PricedHardwareLine): number | null {
  const lineUnit = (priced.unit || "kom").toLowerCase();
  // The cost report shows such profiles in metres, so their price is typed for a metre.
  if (lineUnit === "mm" && ["", "m", "mm"].includes(unit)) return 0.001;
  if (unit === "" || isSameUnit(unit, lineUnit)) return 1;
  if (unit === "c" && lineUnit === "kom") return 0.01;
  const { purchaseUnit, unitsPerPurchase = 1, blumCatalogMatched } = priced;
  if (unit === purchaseUnit?.toLowerCase()) return 1 / unitsPerPurchase;
  return blumCatalogMatched ? blumUnitFactor(priced, { unit, name }) : null;
}

import type { ElementPartList, HardwareLine } from "../../elements/partListRecords";
import { supplierRows } from "../../materials/database/supplierDatabase";
import { rowUnit, type SupplierRow } from "../../materials/database/supplierRow";
import { parsePrice } from "../../materials/sizeNumber";
import { applyWardrobeRodPrice } from "../wardrobeRod";
import { applyUserPrice, rowOfCode, tablesOf } from "./applyUserPrice";
import { forestListSource, priceCatalogHardware } from "./forestListPrices";
import { matchBlumCatalogPrice } from "./matchBlumCatalogPrice";
import {
  hasPrice,
  isSameUnit,
  type PricedHardwareLine,
  tablePriceSource,
  withFoundPrice,
  withoutPrice,
} from "./pricedHardwareLine";
import { resolveHardwarePrice } from "./resolveHardwarePrice";

/** Rows of a table of the supplier database, such as "okovi::Blum". */
type RowsOfGroup = (group: string) => readonly Readonly<SupplierRow>[];

/**
 * Prices a hardware line. Cost report and hardware list both use it, so that an article costs the
 * same in every document. Never throws: a line without a price gets a status that explains why.
 */
export function priceHardware(
  line: HardwareLine,
  rowsOf: RowsOfGroup = supplierRows,
): PricedHardwareLine {
  const checked = resolveHardwarePrice(line);
  const matched = matchBlumCatalogPrice(checked, line, rowsOf("okovi::Blum"));
  const completed = priceCatalogHardware(applyWardrobeRodPrice(matched, line), line);
  return applyUserPrice(priceFromTables(completed, line, rowsOf), line, rowsOf);
}

/** The tables whose built-in rows can override a line's price; none when the price is final. */
function openTables(priced: PricedHardwareLine): ReturnType<typeof tablesOf> {
  const tables = tablesOf(priced);
  const { supplier, catalogConfirmed, selectedSupport, priceSource } = priced;
  if (supplier === "Eurolam") return catalogConfirmed ? tables : [];
  if (supplier === "Forest Agram") {
    const isOpen = !hasPrice(priced) || priceSource === forestListSource || selectedSupport;
    return catalogConfirmed && isOpen ? tables : [];
  }
  // An article that no built-in list knows has a price once the workshop gives it a row.
  return hasPrice(priced) || priced.blumCatalogMatched ? [] : tables;
}

function priceFromTables(
  priced: PricedHardwareLine,
  line: HardwareLine,
  rowsOf: RowsOfGroup,
): PricedHardwareLine {
  const { supplier, code, unit, selectedSupport } = priced;
  const tables = openTables(priced);
  if (!code || tables.length === 0) return priced;
  const row = tables
    .map((group) => rowOfCode[group](rowsOf(group), code))
    .find((row) => row !== undefined);
  const price = row && isSameUnit(rowUnit(row), unit) ? parsePrice(row["Cijena EUR"]) : null;
  if (price !== null) {
    return withFoundPrice(priced, line, {
      unitPrice: price,
      priceUnit: unit,
      priceSource: tablePriceSource,
    });
  }
  const needsRow = supplier === "Eurolam" || selectedSupport;
  return needsRow ? withoutPrice({ ...priced, priceUnit: unit }) : priced;
}

/** The hardware of several elements, priced, with equal lines summed up. */
export function aggregateHardwareLines(
  lists: readonly Pick<ElementPartList, "hardware">[],
  rowsOf: RowsOfGroup = supplierRows,
): PricedHardwareLine[] {
  const sums = new Map<string, PricedHardwareLine>();
  for (const line of lists.flatMap(({ hardware }) => hardware)) {
    const priced = priceHardware(line, rowsOf);
    const { supplier, code, name, unit, priceUnit = unit, unitPrice = "" } = priced;
    const key = [supplier, code, name, unit, priceUnit, unitPrice].join("|");
    const sum = sums.get(key);
    if (sum) sum.qty += priced.qty;
    else sums.set(key, priced);
  }
  return [...sums.values()];
}

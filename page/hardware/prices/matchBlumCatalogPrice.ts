import type { HardwareLine } from "../../elements/partListRecords";
import { createCodeIndex } from "../../materials/database/createRowIndex";
import { rowUnit, type SupplierRow } from "../../materials/database/supplierRow";
import { parsePrice } from "../../materials/sizeNumber";
import { type BlumPriceRecord, blumPriceBook, findBlumRecord } from "./blumPriceBook";
import { hasPrice, isPackUnit, isSameUnit, type PricedHardwareLine } from "./pricedHardwareLine";

const iverpanSells = ["", "Iverpan", "Blum", "Nije odabran"];

/** Units of the price list in one unit of the line; null when they can't be converted. */
export function blumUnitFactor(
  { unit, name }: Pick<HardwareLine, "unit" | "name">,
  record: Pick<BlumPriceRecord, "unit" | "name">,
): 1 | 2 | 0.5 | null {
  const lineUnit = unit || record.unit;
  if (isSameUnit(lineUnit, record.unit)) return 1;
  const namesPair = /\bpar\b|lijev.*desn|L\s*\+\s*R/i.test(name);
  if (record.unit === "kom" && (lineUnit === "par" || (isPackUnit(lineUnit) && namesPair))) {
    return 2;
  }
  const isHfPair = record.unit === "set" && record.name.startsWith("Spremnik energije HF 20F2");
  return lineUnit === "kom" && (record.unit === "par" || isHfPair) ? 0.5 : null;
}

/**
 * Finds the article in Blum's price list. `line` is the line as the part list gave it, `base` what the
 * tables of checked prices made of it. The price is the workshop's own from its table `rows`, unless
 * the line brought one.
 */
export function matchBlumCatalogPrice(
  base: PricedHardwareLine,
  line: PricedHardwareLine,
  rows: readonly Readonly<SupplierRow>[],
): PricedHardwareLine {
  if (!iverpanSells.includes(line.supplier ?? "")) return base;
  const record = findBlumRecord(line.code || line.blumCode);
  const factor = record ? blumUnitFactor(line, record) : null;
  if (!record || factor === null) return base;

  // A line that was priced before carries the table's price, which is not its own.
  const isOwnPrice = line.blumCatalogMatched ? line.blumProvidedPrice === true : hasPrice(line);
  const carried = priceForLineUnit(isOwnPrice ? line : base, line, record, factor);
  if (carried === "not convertible") return base;
  const unitPrice = isOwnPrice ? carried : tablePrice(rows, record, factor);

  return {
    ...base,
    supplier: "Iverpan",
    supplierCode: record.sku,
    supplierCodeConfirmed: true,
    // Also without a known page the article is ordered in the shop's units.
    iverpanUrl: record.url || "/",
    supplierUrlIsExactSku: record.url !== "",
    priceCheckedAt: blumPriceBook.checkedAt,
    unitPrice,
    priceUnit: line.unit || record.unit,
    priceConfirmed: unitPrice !== null,
    blumCatalogMatched: true,
    blumProvidedPrice: isOwnPrice,
    sourceQtyPerItem: factor,
    sourceUnit: record.unit,
    sourceUnitPrice: unitPrice === null ? null : unitPrice / factor,
    salesUnit: record.unit,
    manualVariantSelectionRequired: false,
    pricingState: isOwnPrice ? "provided_price" : "confirmed",
    status: isOwnPrice ? line.status : "Iverpan MPC – potvrđena točna šifra i prodajna jedinica",
  };
}

function priceForLineUnit(
  source: PricedHardwareLine,
  line: HardwareLine,
  record: BlumPriceRecord,
  factor: number,
): number | null | "not convertible" {
  const price = parsePrice(source.unitPrice);
  if (price === null) return null;
  const lineUnit = line.unit || record.unit;
  const priceUnit = source.priceUnit || lineUnit;
  if (priceUnit === lineUnit || (isPackUnit(priceUnit) && isPackUnit(line.unit))) return price;
  return priceUnit === record.unit ? price * factor : "not convertible";
}

const rowOfCode = createCodeIndex("okovi::Blum");

function tablePrice(
  rows: readonly Readonly<SupplierRow>[],
  { sku, unit }: BlumPriceRecord,
  factor: number,
): number | null {
  const row = rowOfCode(rows, sku);
  const price = row && isSameUnit(rowUnit(row), unit) ? parsePrice(row["Cijena EUR"]) : null;
  return price === null ? null : price * factor;
}

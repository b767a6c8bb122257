import rows from "../../../data/hardware/extraPriceRows.json";
import { createCodeIndex } from "../../materials/database/createRowIndex";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { parsePrice } from "../../materials/sizeNumber";

/** Wardrobe rod, rod holder and mirror: prices that the program brings and the user may change. */
export const builtInExtraPriceRows: readonly Readonly<SupplierRow>[] = rows;

let source: () => readonly Readonly<SupplierRow>[] = () => builtInExtraPriceRows;

/** Sets the source of the user's table of other hardware, so that a changed price applies at once. */
export function setExtraPriceRowsSource(rowsSource: typeof source): void {
  source = rowsSource;
}

const rowOfCode = createCodeIndex("okovi::Ostali");

/** Euro per unit of the article, or null. */
export function extraPriceByCode(code: string): number | null {
  return parsePrice(rowOfCode(source(), code)?.["Cijena EUR"]);
}

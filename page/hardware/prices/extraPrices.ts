import rows from "../../../data/hardware/extraPriceRows.json";
import { createRowIndex } from "../../materials/database/createRowIndex";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { articleKey } from "../../materials/database/supplierSeed";
import { parsePrice } from "../../materials/sizeNumber";

/** Wardrobe rod, rod holder and mirror: prices that the program brings and the user may change. */
export const builtInExtraPriceRows: readonly Readonly<SupplierRow>[] = rows;

let source: () => readonly Readonly<SupplierRow>[] = () => builtInExtraPriceRows;

/** Sets the source of the user's table of other hardware, so that a changed price applies at once. */
export function setExtraPriceRowsSource(rowsSource: typeof source): void {
  source = rowsSource;
}

// The same comparison that keeps a built-in row out beside the user's own.
const codeKey = articleKey("okovi::Ostali");
const rowsOfCode = createRowIndex((row) => codeKey(row.Šifra));

/** Euro per unit of the article, or null. */
export function extraPriceByCode(code: string): number | null {
  return parsePrice(rowsOfCode(source(), codeKey(code))[0]?.["Cijena EUR"]);
}

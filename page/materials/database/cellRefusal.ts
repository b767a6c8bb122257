/*
 * Checks one typed cell by its column's rule and, for a code, against the table's other rows.
 */
import { parsePrice } from "../sizeNumber";
import { isOtherThickness, type SupplierRow } from "./supplierRow";
import { articleKey } from "./supplierSeed";

/** Why a typed cell can't be stored; empty when it can. */
export function cellRefusal(
  row: Readonly<SupplierRow>,
  column: string,
  rows: readonly Readonly<SupplierRow>[],
  group: string,
): string {
  const text = (row[column] ?? "").trim();
  if (text === "") return "";
  if (column === "Cijena EUR" && parsePrice(text) === null) return "Upiši cijenu od 0 € naviše.";
  if (column !== "Šifra") return "";
  const keyOf = articleKey(group);
  const key = keyOf(text);
  // The row is left out by identity, so `rows` must hold the very object passed as `row`, or it
  // would clash with itself.
  const isTaken = rows.some(
    (other) => other !== row && keyOf(other.Šifra) === key && !isOtherThickness(row, other),
  );
  return isTaken ? `Tablica već ima šifru „${text}”.` : "";
}

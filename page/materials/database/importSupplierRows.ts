import type { SupplierRow } from "./supplierRow";
import type { SupplierSheet } from "./supplierWorkbook";

const codeKey = (code: string | undefined) => (code ?? "").trim().toLowerCase();

/** Merges a workbook's lines into a table: an empty cell leaves the table's value alone. */
export function importSupplierRows(
  rows: readonly Readonly<SupplierRow>[],
  sheet: SupplierSheet,
  columns: readonly string[],
): { rows: SupplierRow[]; added: number; updated: number } {
  const places = columns.map((column) => sheet.columns.indexOf(column));
  if (places.includes(-1)) {
    throw new Error("Stupci ne odgovaraju obrascu ove baze. Najprije izvezi obrazac iz Veltrana.");
  }
  const merged = rows.map((row) => ({ ...row }));
  const byCode = new Map(merged.map((row) => [codeKey(row.Šifra), row]));
  let added = 0;
  let updated = 0;
  for (const line of sheet.lines) {
    const row: SupplierRow = Object.fromEntries(
      columns.map((column, index) => [column, line[places[index]] ?? ""]),
    );
    const key = codeKey(row.Šifra);
    if (key === "") continue;
    const known = byCode.get(key);
    if (known) {
      for (const column of columns) if (row[column] !== "") known[column] = row[column];
      updated += 1;
    } else {
      merged.push(row);
      byCode.set(key, row);
      added += 1;
    }
  }
  return { rows: merged, added, updated };
}

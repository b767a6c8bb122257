import { parsePrice, parseSizeNumber } from "../sizeNumber";
import { isOtherThickness, rowThickness, type SupplierRow } from "./supplierRow";
import { articleKey } from "./supplierSeed";
import type { SupplierSheet } from "./supplierWorkbook";

interface ImportedRows {
  rows: SupplierRow[];
  added: number;
  updated: number;
  /** Codes of the lines in which a cell can't be read, if there are any. */
  unread?: string[];
}

const sheetError = /^#(N\/A|REF!|VALUE!|NAME\?|DIV\/0!|NUM!|NULL!)$/;

/** A size may also be a list such as "22/23". */
function isReadable(text: string, column: string): boolean {
  if (column === "Cijena EUR") return parsePrice(text) !== null;
  if (column.endsWith(" mm")) {
    return text.split("/").every((size) => Number.isFinite(parseSizeNumber(size) ?? Number.NaN));
  }
  return !sheetError.test(text);
}

/** Names a row's article. Under one code, a list may have boards of several thicknesses. */
function createArticleKey(
  lists: readonly (readonly Readonly<SupplierRow>[])[],
  group: string,
): (row: Readonly<SupplierRow>) => string {
  const codeKey = articleKey(group);
  const thicknessOf = (row: Readonly<SupplierRow>) => String(rowThickness(row));
  const shared = new Set<string>();
  for (const rows of lists) {
    const thicknesses = new Map<string, string>();
    for (const row of rows.filter((row) => row["Debljina mm"])) {
      const code = codeKey(row.Šifra);
      if ((thicknesses.get(code) ?? thicknessOf(row)) !== thicknessOf(row)) shared.add(code);
      thicknesses.set(code, thicknessOf(row));
    }
  }
  return (row) => {
    const code = codeKey(row.Šifra);
    return shared.has(code) ? `${code}|${thicknessOf(row)}` : code;
  };
}

/** Merges a workbook's lines into a table: an empty or unreadable cell leaves the table's value alone. */
export function importSupplierRows(
  rows: readonly Readonly<SupplierRow>[],
  sheet: SupplierSheet,
  columns: readonly string[],
  group = "",
): ImportedRows {
  const places = columns.map((column) => sheet.columns.indexOf(column));
  if (places.includes(-1)) {
    throw new Error("Stupci ne odgovaraju obrascu ove baze. Najprije izvezi obrazac iz Veltrana.");
  }
  const unread = new Set<string>();
  const lines = sheet.lines.map((line) => {
    const texts = places.map((place) => line[place] ?? "");
    const cells = columns.map((column, index): [string, string] => {
      const text = texts[index];
      if (text.trim() === "") return [column, ""];
      if (isReadable(text, column)) return [column, text];
      unread.add(texts[columns.indexOf("Šifra")].trim());
      return [column, ""];
    });
    return Object.fromEntries(cells);
  });

  const keyOf = createArticleKey([rows, lines], group);
  const merged = rows.map((row) => ({ ...row }));
  const known = new Map<string, SupplierRow[]>();
  for (const row of merged) known.set(keyOf(row), [...(known.get(keyOf(row)) ?? []), row]);
  // Older tables may have a code twice; in their own export each line meets its own row.
  const ahead = new Map<string, number>();
  for (const line of lines) ahead.set(keyOf(line), (ahead.get(keyOf(line)) ?? -1) + 1);

  let updated = 0;
  for (const line of lines) {
    if (line.Šifra.trim() === "") continue;
    const key = keyOf(line);
    const ofCode = known.get(key) ?? [];
    const same = ofCode.filter((row) => !isOtherThickness(row, line));
    if (same.length > 0) {
      const row = same[Math.max(0, same.length - 1 - ahead.get(key)!)];
      for (const column of columns) if (line[column] !== "") row[column] = line[column];
      updated += 1;
    } else {
      merged.push(line);
      known.set(key, [line, ...ofCode]);
    }
    ahead.set(key, ahead.get(key)! - 1);
  }
  const added = merged.length - rows.length;
  return { rows: merged, added, updated, ...(unread.size > 0 && { unread: [...unread] }) };
}

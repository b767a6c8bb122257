import { isOtherThickness, normalizeCatalogKey, type SupplierRow } from "./supplierRow";

type Row = Readonly<SupplierRow>;

/** Built-in rows that the program brings into one table of the supplier database. */
export interface SupplierSeed {
  group: string;
  rows(): readonly Row[];
  /**
   * Missing rows are appended whenever the table has changed, and nothing is filled into rows that are
   * there. Without it the rows are merged once after each start.
   */
  appendOnly?: boolean;
  /** Codes of articles that no longer exist; their rows are dropped. */
  retired?: readonly string[];
  /**
   * Cells of a stored row that the built-in one corrects although they are filled. `stored` is the row
   * as the user left it.
   */
  corrections?(stored: Row, seed: Row): SupplierRow;
}

const upper = (code: string) => code.trim().toUpperCase();

const groupKeys: Readonly<Record<string, (code: string) => string>> = {
  "iverali::Conty": normalizeCatalogKey,
  "iverali::Iverpan": normalizeCatalogKey,
  // Eurolam has codes that differ in capitals only.
  "okovi::Eurolam": (code) => code.trim(),
  // Blum writes its codes with and without points and blanks.
  "okovi::Blum": (code) => code.toUpperCase().replace(/[^A-Z0-9]/g, ""),
};

/** When two codes of a group are one article: two rows are equal when this gives the same text. */
export function articleKey(group: string): (code: string | undefined) => string {
  const key = groupKeys[group] ?? upper;
  return (code) => key(code ?? "");
}

/**
 * Merges built-in rows into the user's. Typed values are kept, and deleted rows are not restored.
 * Untouched rows keep their identity, and so does an unchanged list.
 */
export function mergeSeed(
  stored: readonly Row[],
  seed: SupplierSeed,
  deleted: readonly string[] = [],
): readonly Row[] {
  const key = articleKey(seed.group);
  const retired = new Set(seed.retired?.map(key));
  const skipped = new Set(deleted.map(key));
  const rows = stored.filter((row) => !retired.has(key(row.Šifra)));
  let changed = rows.length < stored.length;

  const places = new Map(rows.map((row, place) => [key(row.Šifra), place]));
  for (const row of seed.rows()) {
    const code = key(row.Šifra);
    const place = places.get(code);
    if (place === undefined) {
      if (skipped.has(code)) continue;
      places.set(code, rows.length);
      rows.push(row);
      changed = true;
    } else if (!seed.appendOnly && !isOtherThickness(rows[place], row)) {
      const cells = missingCells(rows[place], row);
      Object.assign(cells, seed.corrections?.(rows[place], row));
      if (Object.entries(cells).every(([column, value]) => rows[place][column] === value)) continue;
      rows[place] = { ...rows[place], ...cells };
      changed = true;
    }
  }
  return changed ? rows : stored;
}

function missingCells(stored: Row, seed: Row): SupplierRow {
  const cells: SupplierRow = {};
  for (const column in seed) {
    if (seed[column] !== "" && (stored[column] ?? "") === "") cells[column] = seed[column];
  }
  return cells;
}

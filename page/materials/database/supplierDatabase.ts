import { isRecord } from "../../shell/isRecord";
import { fillMissingSheetFormats } from "../vendorFormats";
import { maxSupplierRows, type SupplierDatabase, type SupplierRow } from "./supplierRow";
import { articleKey, mergeSeed, type SupplierSeed } from "./supplierSeed";
import { supplierSeeds } from "./supplierSeeds";

/**
 * The workshop's own price book: for each supplier a table of boards or of hardware. It lives as one
 * text in the page's store; built-in rows are merged into it when it is read.
 */

export const supplierDatabaseKey = "veltrano-supplier-databases-v1";
/** Built-in rows that the user deleted: group key to codes. */
export const deletedRowsKey = "veltrano-supplier-deleted-rows-v1";

interface SupplierSource {
  get(key: string): string | null;
  /** Throws when the text cannot be stored. */
  set(key: string, text: string): void;
  /** Moves an unreadable text to a key of its own and notifies the user. */
  setAside?(key: string, text: string): void;
  /** The text that the host keeps in the shared file; used when the store has no readable one. */
  hostText?: string | null;
  /** Called with the whole database as text at every read. */
  mirror?(text: string): void;
}

type Rows = readonly Readonly<SupplierRow>[];
type Groups = { [group: string]: Rows };

const noRows: Rows = Object.freeze([]);

export function createSupplierDatabase(
  source: SupplierSource,
  seeds: readonly SupplierSeed[] = supplierSeeds,
) {
  let current: { text: string; database: SupplierDatabase } | null = null;
  const merged = new Set<SupplierSeed>();

  /** Frozen rows; the same lists until the stored text changes. */
  function read(): SupplierDatabase {
    const stored = source.get(supplierDatabaseKey);
    if (!current || current.text !== stored) current = load(stored);
    source.mirror?.(current.text);
    return current.database;
  }

  function load(stored: string | null): { text: string; database: SupplierDatabase } {
    const { groups, isNew } = readGroups(stored);
    const before = { ...groups };
    const deleted = readDeletedRows();
    const due = seeds.filter((seed) => seed.appendOnly || !merged.has(seed));
    for (const seed of due) {
      groups[seed.group] = mergeSeed(groups[seed.group] ?? noRows, seed, deleted[seed.group]);
    }
    for (const supplier of ["Conty", "Iverpan"]) {
      const group = `iverali::${supplier}`;
      const { rows, changed } = fillMissingSheetFormats(groups[group] ?? noRows, supplier);
      if (changed) groups[group] = rows;
    }

    const isChanged = isNew || Object.keys(groups).some((group) => groups[group] !== before[group]);
    const text = isChanged || stored === null ? JSON.stringify(groups) : stored;
    for (const rows of Object.values(groups)) {
      for (const row of rows) Object.freeze(row);
      Object.freeze(rows);
    }
    const result = { text, database: Object.freeze(groups) };
    if (text === stored) {
      for (const seed of due) merged.add(seed);
      return result;
    }
    try {
      source.set(supplierDatabaseKey, text);
      for (const seed of due) merged.add(seed);
    } catch {
      // The merged rows are still usable; the next read finds the old text and merges them again.
    }
    return result;
  }

  function readGroups(stored: string | null): { groups: Groups; isNew: boolean } {
    const own = stored === null ? null : parseGroups(stored);
    if (own) return { groups: own, isNew: false };
    if (stored !== null) source.setAside?.(supplierDatabaseKey, stored);
    const host = source.hostText ? parseGroups(source.hostText) : null;
    return { groups: host ?? {}, isNew: true };
  }

  function readDeletedRows(): Record<string, readonly string[] | undefined> {
    try {
      const value: unknown = JSON.parse(source.get(deletedRowsKey) ?? "{}");
      if (!isRecord(value)) return {};
      return Object.fromEntries(
        Object.entries(value).map(([group, codes]) => [
          group,
          Array.isArray(codes) ? codes.filter((code) => typeof code === "string") : [],
        ]),
      );
    } catch {
      // Without the list the deleted rows come back, which the user sees and can mend.
      return {};
    }
  }

  /** Stores a whole table. Built-in rows that it lacks count as deleted from now on. */
  function saveGroup(group: string, rows: Rows): void {
    const stored = read();
    if (rows.length > Math.max(maxSupplierRows, stored[group]?.length ?? 0)) {
      const [limit, count] = [maxSupplierRows, rows.length].map((n) => n.toLocaleString("hr-HR"));
      throw new Error(`Tablica može imati najviše ${limit} redaka, a imala bi ih ${count}.`);
    }
    const groups = { ...stored, [group]: rows };
    const deleted = readDeletedRows();
    const key = articleKey(group);
    const kept = new Set(rows.map((row) => key(row.Šifra)));
    const builtIn = seeds
      .filter((seed) => seed.group === group)
      .flatMap((seed) => seed.rows().map((row) => row.Šifra));
    const gone = new Map([...(deleted[group] ?? []), ...builtIn].map((code) => [key(code), code]));
    for (const code of kept) gone.delete(code);

    const earlier = source.get(deletedRowsKey) ?? "{}";
    source.set(deletedRowsKey, JSON.stringify({ ...deleted, [group]: [...gone.values()] }));
    try {
      source.set(supplierDatabaseKey, JSON.stringify(groups));
    } catch (error) {
      source.set(deletedRowsKey, earlier);
      throw error;
    }
    read();
  }

  return { read, saveGroup };
}

export function isReadableDatabase(text: string | null): boolean {
  return text !== null && parseGroups(text) !== null;
}

/** Null when the text is no database at all. A group that is no list counts as empty. */
function parseGroups(text: string): Groups | null {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return null;
  }
  if (!isRecord(value)) return null;
  return Object.fromEntries(
    Object.entries(value).map(([group, rows]) => [
      group,
      Array.isArray(rows) ? rows.filter(isRecord).map(cleanRow) : [],
    ]),
  );
}

function cleanRow(row: Record<string, unknown>): SupplierRow {
  for (const column in row) {
    const value = row[column];
    if (typeof value === "string") continue;
    if (typeof value === "number") row[column] = String(value);
    else delete row[column];
  }
  return row as SupplierRow;
}

const memory = new Map<string, string>();
/** Contains only the built-in rows until the page sets its store, and in tests. */
let database = createSupplierDatabase({
  get: (key) => memory.get(key) ?? null,
  set: (key, text) => void memory.set(key, text),
});

export function openSupplierDatabase(source: SupplierSource): void {
  database = createSupplierDatabase(source);
}

/** Rows of a group such as "iverali::Conty"; none when there is no such group. */
export function supplierRows(group: string): Rows {
  return database.read()[group] ?? noRows;
}

export function saveSupplierRows(group: string, rows: Rows): void {
  database.saveGroup(group, rows);
}

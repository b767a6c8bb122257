import { existsSync, readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import {
  maxSupplierRows,
  type SupplierDatabase,
  type SupplierRow,
  supplierColumns,
} from "../page/materials/database/supplierRow";
import { isRecord } from "../page/shell/isRecord";
import { copyWhole, writeWhole } from "./files";
import type { SystemFolders } from "./platform/shell";

/** The workshop's other programs name a row's supplier too. */
const fields = new Set([...supplierColumns.iverali, ...supplierColumns.okovi, "Dobavljač"]);

const maxBytes = 20e6;
const maxText = 20_000;
// biome-ignore lint/suspicious/noControlCharactersInRegex: a supplier's name has none of them
const groupKey = /^(iverali|okovi)::[^\u0000-\u001f]{1,80}$/;

/** The file that the workshop's other programs read too. */
function supplierDatabasePath({ appData }: SystemFolders): string {
  const folder = process.env.VT_LIBRARY_TEST_ROOT || join(appData, "Veltrano", "Baza");
  return join(folder, "dobavljaci.json");
}

/** Returns a copy with known fields only. Throws when any part is invalid. */
export function cleanSupplierDatabase(database: unknown): SupplierDatabase {
  if (!isRecord(database)) throw new Error("Neispravna baza.");
  const groups = Object.entries(database).map(([key, rows]): [string, SupplierRow[]] => {
    if (!groupKey.test(key) || !Array.isArray(rows) || rows.length > maxSupplierRows) {
      throw new Error("Neispravna skupina baze.");
    }
    return [key, rows.map(cleanRow)];
  });
  const clean = Object.fromEntries(groups);
  if (Buffer.byteLength(JSON.stringify(clean)) > maxBytes) throw new Error("Baza je prevelika.");
  return clean;
}

function cleanRow(row: unknown): SupplierRow {
  if (typeof row !== "object" || row === null) return {};
  return Object.fromEntries(
    Object.entries(row)
      .filter(
        ([name, value]) =>
          fields.has(name) && (typeof value === "string" || typeof value === "number"),
      )
      .map(([name, value]) => [name, String(value).slice(0, maxText)]),
  );
}

/** Empty when there is no file yet. */
export function readSupplierDatabase(folders: SystemFolders): SupplierDatabase {
  const path = supplierDatabasePath(folders);
  if (!existsSync(path)) return {};
  if (statSync(path).size > maxBytes) throw new Error("Baza je prevelika.");
  return cleanSupplierDatabase(JSON.parse(readFileSync(path, "utf8")));
}

/** Changes whenever the file does, also by another program; empty when there is none. */
export function supplierDatabaseVersion(folders: SystemFolders): string {
  const file = statSync(supplierDatabasePath(folders), { throwIfNoEntry: false });
  return file ? `${file.mtimeMs}/${file.size}` : "";
}

/** One earlier copy stays beside the file when the new one has fewer rows: it may hold lost prices. */
export function writeSupplierDatabase(folders: SystemFolders, database: SupplierDatabase): void {
  const path = supplierDatabasePath(folders);
  if (existsSync(path) && rowsInFile(folders) > countRows(database)) {
    copyWhole(path, join(path, "..", "dobavljaci-sigurnosna.json"));
  }
  writeWhole(path, JSON.stringify(database));
}

const countRows = (database: SupplierDatabase) =>
  Object.values(database).reduce((sum, rows) => sum + rows.length, 0);

/** Rows that would be lost. A file that can't be read may hold any number of them. */
function rowsInFile(folders: SystemFolders): number {
  try {
    return countRows(readSupplierDatabase(folders));
  } catch {
    return Number.POSITIVE_INFINITY;
  }
}

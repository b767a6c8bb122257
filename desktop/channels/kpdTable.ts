import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { KpdClass } from "../../page/sales/kpd/kpdSearch";
import { channel, nothing } from "../channel";
import { writeWhole } from "../files";
import type { SystemFolders } from "../platform/shell";

/** The KPD classification may not ship with the program, so each workshop loads its own copy. */

const tableFile = (folders: SystemFolders) => join(folders.program, "kpd-2025.json");

async function readTableFile(path: string): Promise<KpdClass[]> {
  // The spreadsheet library is too large to load at the start.
  const { readKpdTable } = await import("../../page/sales/kpd/readKpdTable");
  return readKpdTable(readFileSync(path));
}

/** Null until a table was imported. */
async function storedTable(folders: SystemFolders): Promise<KpdClass[] | null> {
  return existsSync(tableFile(folders)) ? readTableFile(tableFile(folders)) : null;
}

export async function storedKpdCodes(folders: SystemFolders): Promise<Set<string> | undefined> {
  const table = await storedTable(folders);
  return table ? new Set(table.map(([code]) => code)) : undefined;
}

export const loadKpdTable = channel({
  name: "veltrano:load-kpd-table",
  read: nothing,
  handle: (_request, { shell }) => storedTable(shell.folders),
});

/** Null when the user cancels. A file without codes is refused and leaves the kept table as it is. */
export const importKpdTable = channel({
  name: "veltrano:import-kpd-table",
  read: nothing,
  async handle(_request, { shell }) {
    const path = await shell.askOpenPath({
      title: "Učitaj KPD tablicu",
      startAt: shell.folders.documents,
      filters: [{ name: "KPD tablica", extensions: ["xlsx", "xls", "json"] }],
    });
    if (path === null) return null;
    const table = await readTableFile(path);
    writeWhole(tableFile(shell.folders), JSON.stringify(table));
    return table;
  },
});

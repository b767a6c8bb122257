import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { BusinessProfile } from "../page/shell/settingsRecords";
import { storageRoot } from "./documentFolders";
import { writeWhole } from "./files";
import type { SystemFolders } from "./platform/shell";
import { readRecord, readText } from "./readRequest";

/** As the page sends it; the host reads only its `business` member. */
type StoredProgramSettings = Record<string, unknown>;

/** The second file travels with the documents to a new computer. */
const settingsFiles = (folders: SystemFolders) => [
  join(folders.program, "veltrano-settings.json"),
  join(storageRoot(folders), ".veltrano-settings.json"),
];

/** The first readable copy, or null. */
export function readProgramSettings(folders: SystemFolders): StoredProgramSettings | null {
  for (const file of settingsFiles(folders)) {
    try {
      const value: unknown = JSON.parse(readFileSync(file, "utf8"));
      if (typeof value === "object" && value !== null) return value as StoredProgramSettings;
    } catch {
      // a missing or damaged copy leaves the other
    }
  }
  return null;
}

/** Empty, with an empty OIB, until the user has saved one. */
export function storedBusiness(folders: SystemFolders): BusinessProfile & { oib: string } {
  const business = readRecord(readProgramSettings(folders)?.business);
  return { ...business, oib: readText(business.oib).trim() };
}

export function writeProgramSettings(folders: SystemFolders, value: StoredProgramSettings): void {
  const text = JSON.stringify(value);
  for (const file of settingsFiles(folders)) writeWhole(file, text);
}

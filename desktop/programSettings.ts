import { join } from "node:path";
import { type BusinessProfile, laterSettings } from "../page/shell/settingsRecords";
import { storageRoot } from "./documentFolders";
import { writeWhole } from "./files";
import type { SystemFolders } from "./platform/shell";
import { readRecord, readText } from "./readRequest";
import { readSettingsFile, type StoredProgramSettings, sharedSettingsName } from "./settingsFile";

const settingsFiles = (folders: SystemFolders) => [
  join(folders.program, "veltrano-settings.json"),
  join(storageRoot(folders), sharedSettingsName),
];

/** The copy that was saved later, as when the documents came from a backup; null when there is none. */
export function readProgramSettings(folders: SystemFolders): StoredProgramSettings | null {
  const [own, shared] = settingsFiles(folders).map(readSettingsFile);
  return own && shared ? laterSettings(own, shared) : (own ?? shared);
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

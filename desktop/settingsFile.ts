import { readFileSync } from "node:fs";
import { isRecord } from "../page/shell/isRecord";

/** In the documents root, so that it travels with the documents to a new computer. */
export const sharedSettingsName = ".veltrano-settings.json";

/** As the page sends them; the host reads only the `business` member and the time of the save. */
export type StoredProgramSettings = Record<string, unknown>;

/** Null for a missing or damaged file. */
export function readSettingsFile(file: string): StoredProgramSettings | null {
  try {
    const value: unknown = JSON.parse(readFileSync(file, "utf8"));
    return isRecord(value) ? value : null;
  } catch {
    return null;
  }
}

import { copyFileSync, existsSync } from "node:fs";
import { writeWhole } from "../files";

/** Writes a file whole and keeps its previous content beside it, as ".bak". */
export function replaceWithBackup(path: string, data: string | Uint8Array): void {
  if (existsSync(path)) copyFileSync(path, `${path}.bak`);
  writeWhole(path, data);
}

import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  renameSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { basename, dirname, extname, join } from "node:path";

/**
 * Writes beside the target and renames onto it. Whenever the program stops, the target holds its old
 * or its new content whole.
 */
export function writeWhole(path: string, data: string | Uint8Array): void {
  const temporary = `${path}.tmp`;
  try {
    mkdirSync(dirname(path), { recursive: true });
    // Flushed before the rename, or a power cut could leave an empty file under the target's name.
    writeFileSync(temporary, data, { flush: true });
    renameSync(temporary, path);
  } catch (error) {
    if (existsSync(temporary)) rmSync(temporary, { force: true });
    throw explainFileError(error);
  }
}

const fullDisk = "Na disku nema dovoljno mjesta. Oslobodi prostor ili odaberi drugi disk.";
const forbidden = "Nema dopuštenja za pristup toj mapi ili datoteci.";
const fileErrorMessages: Readonly<Record<string, string>> = {
  ENOSPC: fullDisk,
  EDQUOT: fullDisk,
  EROFS: "U tu se mapu ne može pisati: dostupna je samo za čitanje.",
  EACCES: forbidden,
  EPERM: forbidden,
};

/**
 * Translates the system's error about a full, read-only or forbidden folder for the user; others are
 * unchanged.
 */
export function explainFileError(cause: unknown): unknown {
  const message = fileErrorMessages[(cause as NodeJS.ErrnoException | null)?.code ?? ""];
  return message ? new Error(message, { cause }) : cause;
}

/** Loaders recognise backup copies by this marker. */
const backupMark = "-sigurnosna-";

/** Copies a file that is about to be replaced, under its name with the time. */
export function keepBackup(path: string, now: Date, extension = extname(path)): void {
  if (!existsSync(path)) return;
  const stamp = now.toISOString().replace(/[:.]/g, "-");
  const name = basename(path, extname(path));
  copyFileSync(path, join(dirname(path), name + backupMark + stamp + extension));
}

/** The last component of a name from the page, whichever system's separators it uses. */
export function lastComponent(name: string): string {
  return basename(name.replaceAll("\\", "/"));
}

/** Renames a file to a backup name, so that loaders skip it. */
export function retireFile(path: string): void {
  keepBackup(path, new Date());
  rmSync(path);
}

/** The names of a folder's offers or invoices, without their copies. */
export function documentNames(folder: string): string[] {
  if (!existsSync(folder)) return [];
  return readdirSync(folder).filter((name) => name.endsWith(".json") && !name.includes(backupMark));
}

import {
  chmodSync,
  closeSync,
  copyFileSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { basename, dirname, extname, join } from "node:path";

/**
 * Writes beside the target and renames onto it. Whenever the program stops, the target holds its old
 * or its new content whole.
 */
export function writeWhole(path: string, data: string | Uint8Array): void {
  const temporary = `${path}.tmp`;
  placeWhole(path, temporary, () => writeFileSync(temporary, data, { flush: true }));
}

/** Like `writeWhole`, with the content of another file. */
export function copyWhole(source: string, path: string, temporary = `${path}.tmp`): void {
  placeWhole(path, temporary, () => {
    copyFileSync(source, temporary);
    // Windows flushes only a file that may be written.
    chmodSync(temporary, statSync(source).mode | 0o200);
    const descriptor = openSync(temporary, "r+");
    try {
      fsyncSync(descriptor);
    } finally {
      closeSync(descriptor);
    }
  });
}

/** `write` flushes the temporary file: a power cut could leave it empty under the target's name. */
function placeWhole(path: string, temporary: string, write: () => void): void {
  try {
    mkdirSync(dirname(path), { recursive: true });
    write();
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
  // What a killed program leaves of the copy is overwritten by the next save.
  if (existsSync(path)) copyWhole(path, backupPath(path, now, extension), `${path}.tmp`);
}

function backupPath(path: string, now: Date, extension: string): string {
  const stamp = now.toISOString().replace(/[:.]/g, "-");
  return join(dirname(path), basename(path, extname(path)) + backupMark + stamp + extension);
}

/** The last component of a name from the page, whichever system's separators it uses. */
export function lastComponent(name: string): string {
  return basename(name.replaceAll("\\", "/"));
}

/** Renames a file to a backup name, so that loaders skip it. */
export function retireFile(path: string): void {
  const retired = backupPath(path, new Date(), extname(path));
  try {
    renameSync(path, retired);
  } catch (error) {
    // A folder can be joined from several disks, between which nothing is renamed.
    if ((error as NodeJS.ErrnoException).code !== "EXDEV") throw explainFileError(error);
    copyWhole(path, retired);
    rmSync(path);
  }
}

/** The names of a folder's offers or invoices, without their copies. */
export function documentNames(folder: string): string[] {
  if (!existsSync(folder)) return [];
  return readdirSync(folder).filter((name) => name.endsWith(".json") && !name.includes(backupMark));
}

import { randomUUID } from "node:crypto";
import {
  closeSync,
  existsSync,
  fsyncSync,
  linkSync,
  mkdirSync,
  openSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { dirname } from "node:path";
import { isRecord } from "../../page/shell/isRecord";
import { copyWhole, explainFileError, writeWhole } from "../files";

/**
 * Returns once the file and its name are on the disk. A rename that is only in the system's cache can
 * be undone by a power cut, after the tax authority has received the number.
 */
export function writeDurably(file: string, data: string | Uint8Array): void {
  const firstNewFolder = mkdirSync(dirname(file), { recursive: true });
  writeWhole(file, data);
  flushName(file, firstNewFolder);
}

/** Like `writeDurably`, and keeps the file's previous content beside it, as ".bak". */
export function replaceWithBackup(file: string, data: string | Uint8Array): void {
  if (existsSync(file)) copyWhole(file, `${file}.bak`);
  writeDurably(file, data);
}

/** Like `writeDurably`, but leaves an existing file as it is and returns false. */
export function createDurably(file: string, text: string): boolean {
  const firstNewFolder = mkdirSync(dirname(file), { recursive: true });
  if (!createWhole(file, text)) return false;
  flushName(file, firstNewFolder);
  return true;
}

/** Creates a file exclusively; false when it exists. A failure, as on a full disk, leaves no file. */
export function createWhole(file: string, text: string): boolean {
  const prepared = `${file}.${randomUUID()}.tmp`;
  try {
    createFile(prepared, text);
    try {
      // A link appears together with its content, so a crash leaves no empty file.
      linkSync(prepared, file);
    } catch {
      createFile(file, text); // the file exists, or the file system has no links
    }
    return true;
  } catch (error) {
    if (hasCode(error, "EEXIST")) return false;
    throw explainFileError(error);
  } finally {
    rmSync(prepared, { force: true });
  }
}

function createFile(path: string, text: string): void {
  const descriptor = openSync(path, "wx");
  try {
    writeFileSync(descriptor, text, { flush: true });
  } catch (error) {
    rmSync(path);
    throw error;
  } finally {
    closeSync(descriptor);
  }
}

function flushName(file: string, firstNewFolder: string | undefined): void {
  if (process.platform === "win32") {
    // Windows can't open a folder; flushing the renamed file commits its name too.
    flush(file, "r+");
    return;
  }
  // A name is stored in the folder above it, and so is the name of each new folder.
  const lastFolder = dirname(firstNewFolder ?? file);
  for (let path = file; path !== lastFolder && path !== dirname(path); path = dirname(path)) {
    flush(dirname(path), "r");
  }
}

function flush(path: string, mode: "r" | "r+"): void {
  const descriptor = openSync(path, mode);
  try {
    fsyncSync(descriptor);
  } catch (error) {
    // Some network file systems can't flush a folder at all.
    if (!hasCode(error, "EINVAL", "ENOTSUP")) throw error;
  } finally {
    closeSync(descriptor);
  }
}

/** Writes a record as indented JSON, whole or not at all. */
export function atomic(file: string, value: unknown): void {
  writeDurably(file, JSON.stringify(value, null, 2));
}

/** A record that this program wrote; null when there is no such file. Any other failure throws. */
export function readStoredRecord<Stored>(
  file: string,
  unreadableMessage: string,
  parse = (bytes: Buffer): unknown => JSON.parse(bytes.toString()),
): Stored | null {
  let value: unknown;
  try {
    value = parse(readFileSync(file));
  } catch (cause) {
    if (hasCode(cause, "ENOENT")) return null;
    throw new Error(unreadableMessage, { cause });
  }
  if (!isRecord(value)) throw new Error(unreadableMessage);
  return value as Stored;
}

export const hasCode = (error: unknown, ...codes: string[]): boolean =>
  codes.includes((error as NodeJS.ErrnoException | null)?.code ?? "");

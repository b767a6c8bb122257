import { randomUUID } from "node:crypto";
import { mkdirSync, readFileSync, renameSync, rmSync, statSync } from "node:fs";
import { hostname } from "node:os";
import { join } from "node:path";
import { readRecord } from "../../readRequest";
import { createWhole, hasCode } from "../durableFiles";

/** A reservation takes milliseconds; a lock this old was left behind. */
const staleAfterMs = 10 * 60_000;

/** Runs synchronous work under the ledger's lock file. A live lock refuses it at once. */
export function withNumberingLock<Result>(directory: string, work: () => Result): Result {
  mkdirSync(directory, { recursive: true });
  const lock = join(directory, "numbering.lock");
  const owner = JSON.stringify({
    pid: process.pid,
    computer: hostname(),
    time: new Date().toISOString(),
  });
  if (!createWhole(lock, owner) && !(removeStaleLock(lock) && createWhole(lock, owner))) {
    throw new Error(
      "Dodjela brojeva je zaključana. Provjeri je li drugo slanje u tijeku prije ponovnog pokušaja.",
    );
  }
  try {
    return work();
  } finally {
    rmSync(lock, { force: true });
  }
}

/** False when the lock is live. */
function removeStaleLock(lock: string): boolean {
  try {
    const owner = readFileSync(lock, "utf8");
    if (!isStale(owner, statSync(lock).mtimeMs)) return false;
    // Another program may have replaced the stale lock meanwhile; its lock is put back.
    const removed = `${lock}.${randomUUID()}.tmp`;
    renameSync(lock, removed);
    const wasStale = readFileSync(removed, "utf8") === owner;
    if (wasStale) rmSync(removed);
    else renameSync(removed, lock);
    return wasStale;
  } catch (error) {
    if (hasCode(error, "ENOENT")) return true; // released meanwhile
    throw error;
  }
}

function isStale(owner: string, modifiedMs: number): boolean {
  const { pid, computer, time } = readOwner(owner);
  const lockedMs = Date.parse(String(time)) || modifiedMs;
  if (Date.now() - lockedMs > staleAfterMs) return true;
  return computer === hostname() && typeof pid === "number" && !isRunning(pid);
}

/** The lock of an earlier version is empty. */
function readOwner(text: string): Record<string, unknown> {
  try {
    return readRecord(JSON.parse(text));
  } catch {
    return {};
  }
}

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0); // signal 0 only tests whether the process exists
  } catch (error) {
    return !hasCode(error, "ESRCH");
  }
}

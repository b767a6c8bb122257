/*
 * Loads and stores the accounting record as one JSON file and checks its shape with the same type
 * guard in both directions. What the guard refuses is neither returned nor written, so a refused
 * write leaves the file on disk as it was.
 */
import { isRecord } from "../../page/shell/isRecord";
import { readStoredRecord, replaceWithBackup } from "../fiscal/durableFiles";

/** The books of a lump-sum trade. The host keeps them; the entries belong to the page. */
export interface AccountingState {
  version: 1;
  receipts: unknown[];
  profiles: Record<string, unknown>;
  prepared: Record<string, unknown>;
  offered: Record<string, unknown>;
}

const isState = (value: unknown): value is AccountingState =>
  isRecord(value) &&
  value.version === 1 &&
  Array.isArray(value.receipts) &&
  [value.profiles, value.prepared, value.offered].every(isRecord);

export function readState(target: string): AccountingState {
  const damaged =
    "Evidencija računovodstva nije ispravna. Sačuvaj datoteku i provjeri sigurnosnu kopiju.";
  const state = readStoredRecord<unknown>(target, damaged);
  if (state === null) return { version: 1, receipts: [], profiles: {}, prepared: {}, offered: {} };
  if (!isState(state)) throw new Error(damaged);
  return state;
}

export function writeState(target: string, state: unknown): true {
  if (!isState(state)) throw new Error("Neispravna evidencija računovodstva.");
  const text = JSON.stringify(state, null, 2);
  // The limit counts bytes of UTF-8, in which a letter such as “č” takes two, so a text can exceed
  // it with far fewer than 20,000,000 characters.
  if (Buffer.byteLength(text) > 20_000_000) throw new Error("Evidencija je prevelika.");
  replaceWithBackup(target, text);
  return true;
}

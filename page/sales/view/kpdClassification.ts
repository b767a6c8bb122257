import { joineryKpdCodes } from "../../../data/joineryKpdCodes";
import { desktop } from "../../shell/view/desktop";
import { type KpdClass, type KpdSearch, makeKpdSearch } from "../kpd/kpdSearch";

interface KpdClassification {
  kpdSearch: KpdSearch;
  kpdNames: ReadonlyMap<string, string>;
  /** False while only the few built-in codes are known. */
  isLoaded: boolean;
}

let classification: Promise<KpdClassification> | undefined;

/** The workshop's table, read from the host at the first call. */
export function kpdClassification(): Promise<KpdClassification> {
  classification ??= Promise.resolve(desktop.loadKpdTable?.()).then(prepare, (error) => {
    // Codes can still be typed, and the next call tries again.
    console.error(error);
    classification = undefined;
    return prepare(null);
  });
  return classification;
}

/** Lets the user choose the table's file, of which the host keeps a copy. */
export async function importKpdClassification(): Promise<void> {
  if (!desktop.importKpdTable) {
    throw new Error("Učitavanje KPD tablice dostupno je u Windows aplikaciji Veltrano.");
  }
  const table = await desktop.importKpdTable();
  if (table) classification = Promise.resolve(prepare(table));
}

function prepare(loaded: readonly KpdClass[] | null | undefined): KpdClassification {
  const table = loaded ?? joineryKpdCodes;
  return { kpdSearch: makeKpdSearch(table), kpdNames: new Map(table), isLoaded: Boolean(loaded) };
}

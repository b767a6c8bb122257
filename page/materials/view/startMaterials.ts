import { setExtraPriceRowsSource } from "../../hardware/prices/extraPrices";
import { desktop } from "../../shell/view/desktop";
import { showHint } from "../../shell/view/messageLine";
import type { Operations } from "../../shell/view/operations";
import { pageStore } from "../../shell/view/pageStore";
import {
  isReadableDatabase,
  openSupplierDatabase,
  supplierDatabaseKey,
  supplierRows,
} from "../database/supplierDatabase";
import { attachDecorPrices, decorLibrary } from "../decors/decorLibrary";
import { createHostMirror } from "./createHostMirror";
import { materialOperations, reportMirrorRefusal } from "./operations";

const sentMarkKey = "vt-sent-supplier-database";

/** Awaited at the start, after the page's store is open and before the first price look-up. */
export async function startMaterials(): Promise<Operations> {
  const stored = pageStore.get(supplierDatabaseKey);
  const { syncLibraryDatabase: send, libraryDatabaseVersion: version } = desktop;
  openSupplierDatabase({
    ...pageStore,
    hostText: isReadableDatabase(stored) ? null : await fetchHostText(),
    mirror:
      send &&
      version &&
      createHostMirror(
        { send, version, onRefused: reportMirrorRefusal },
        { get: () => pageStore.get(sentMarkKey), set: (text) => pageStore.set(sentMarkKey, text) },
      ),
  });
  setExtraPriceRowsSource(() => supplierRows("okovi::Ostali"));
  attachDecorPrices(decorLibrary, supplierRows("iverali::Iverpan"));
  return materialOperations;
}

/** The shared file is the only other copy of the user's prices. */
async function fetchHostText(): Promise<string | null> {
  try {
    const answer = await fetch("/host/supplier-database");
    const text = await answer.text();
    if (answer.ok) return text;
    console.error("Piecewright baza:", text);
    // The host keeps a copy of a file that it can't read before it writes the new one.
    if (answer.status === 500) {
      showHint(
        "Datoteka dobavljaci.json nije čitljiva i sačuvana je kao dobavljaci-sigurnosna.json. Vrijede ugrađene cijene.",
      );
    }
  } catch (error) {
    console.error("Piecewright baza:", error);
  }
  return null;
}

import { setExtraPriceRowsSource } from "../../hardware/extraPrices";
import { desktop } from "../../shell/view/desktop";
import { pageStore } from "../../shell/view/pageStore";
import { attachDecorPrices, decorLibrary } from "../decorLibrary";
import {
  isReadableDatabase,
  openSupplierDatabase,
  supplierDatabaseKey,
  supplierRows,
} from "../supplierDatabase";
import { createHostMirror } from "./hostMirror";
import { reportMirrorRefusal } from "./operations";

/** Awaited at the start, after the page's store is open and before anything asks for a price. */
export async function openMaterials(): Promise<void> {
  const stored = pageStore.get(supplierDatabaseKey);
  const sync = desktop.syncLibraryDatabase;
  openSupplierDatabase({
    ...pageStore,
    hostText: isReadableDatabase(stored) ? null : await fetchHostText(),
    mirror: sync && createHostMirror(sync, reportMirrorRefusal),
  });
  setExtraPriceRowsSource(() => supplierRows("okovi::Ostali"));
  attachDecorPrices(decorLibrary, supplierRows("iverali::Iverpan"));
}

/** The shared file is the only other copy of the user's prices. */
async function fetchHostText(): Promise<string | null> {
  try {
    const answer = await fetch("/host/supplier-database");
    if (answer.ok) return await answer.text();
    console.error("Piecewright baza:", await answer.text());
  } catch (error) {
    console.error("Piecewright baza:", error);
  }
  return null;
}

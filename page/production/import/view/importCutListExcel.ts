import { askWorkbookWorker } from "../../../materials/view/workbooks";
import { errorText } from "../../../shell/errorText";
import { showMessage } from "../../../shell/view/messageDialog";
import { showBusyWhile } from "../../../shell/view/showBusyWhile";
import { workspace } from "../../../shell/view/workspaceState";
import { type ImportedCutListRow, pieceCount } from "../importCutListSheet";
import { importedMaterial, mixedDecorNotes } from "../importedGroups";
import { cutListImport } from "./cutListImport";

/**
 * Replaces the project's parts in the optimiser by the rows of a workbook and returns the lines for
 * its summary. Returns null when nothing was imported.
 */
export async function importCutListExcel(file: Blob): Promise<string[] | null> {
  const projectId = workspace.currentProject.id;
  try {
    const rows = await showBusyWhile("Učitavam krojnu listu…", () => readRows(file));
    if (workspace.currentProject.id !== projectId) return null;
    cutListImport.rows = rows;
    forgetGrainLocks(rows);
    return [
      `Učitano stavki: ${rows.length}, komada: ${pieceCount(rows)}. Format ploče unesite iznad, zatim kliknite Optimiziraj.`,
      ...mixedDecorNotes(rows),
    ];
  } catch (error) {
    showMessage(`Uvoz krojne liste nije uspio: ${errorText(error)}`);
    return null;
  }
}

/** What the user chose for an earlier list doesn't count for this one. */
function forgetGrainLocks(rows: readonly ImportedCutListRow[]): void {
  const locks = workspace.currentProject.optimizerPrefs?.grainLocks ?? {};
  for (const { material, thickness } of rows) {
    delete locks[material];
    delete locks[importedMaterial(thickness)];
  }
}

async function readRows(file: Blob): Promise<ImportedCutListRow[]> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const worker = new Worker(new URL("./cutListWorker.ts", import.meta.url), { type: "module" });
  return (await askWorkbookWorker<{ rows: ImportedCutListRow[] }>(worker, bytes)).rows;
}

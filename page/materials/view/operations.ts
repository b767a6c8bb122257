/*
 * Connects the menu buttons to one supplier editor, which is built at its first use and then kept.
 * The editor gets its rows from the supplier database, and its workbook and download functions are
 * handed in here. Refusals from the host's mirror are shown in the same editor.
 */
import { errorText } from "../../shell/errorText";
import { downloadFile } from "../../shell/view/download";
import type { Operations } from "../../shell/view/operations";
import { pageStore } from "../../shell/view/pageStore";
import { saveSupplierRows, supplierRows } from "../database/supplierDatabase";
import type { SupplierKind } from "../database/supplierRow";
import { createSupplierEditor, type SupplierEditor } from "./createSupplierEditor";
import { readWorkbook, writeWorkbook } from "./workbooks";

let editor: SupplierEditor | null = null;

function supplierEditor(): SupplierEditor {
  if (!editor) {
    editor = createSupplierEditor({
      read: supplierRows,
      // A rejected write rejects the save too, so the editor learns of it.
      async save(group, rows) {
        saveSupplierRows(group, rows);
        await pageStore.written();
      },
      readWorkbook,
      writeWorkbook,
      download: downloadFile,
    });
    document.body.append(editor.panel);
  }
  return editor;
}

/** The host could not write the saved database; the page's own copy is safe. */
export function reportMirrorRefusal(error: unknown): void {
  editor?.showStatus(`Piecewright baza: ${errorText(error)}`);
}

export const materialOperations: Operations = {
  // One menu button for each supplier and action.
  "[data-db-kind]": ({ dataset: { dbKind, dbSupplier, dbAction } }) => {
    const editor = supplierEditor();
    // Import and export take no group, so open has to name the supplier first.
    editor.open(dbKind as SupplierKind, dbSupplier!);
    if (dbAction === "import") editor.chooseImportFile();
    if (dbAction === "export") return editor.exportWorkbook();
  },
};

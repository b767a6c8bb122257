/*
 * Runs the dialog in which one supplier's price rows are edited, stored, and moved to or from a
 * workbook. Opening copies the stored rows into an array that the table shares and types straight
 * into, so edits reach the service only through a store. Save, import and export all pass through
 * that step, which swaps in the kept rows once the service has accepted them. Because another
 * supplier can be opened during a wait, the asynchronous steps compare the current target with the
 * one they began with.
 */
import { errorText } from "../../shell/errorText";
import { createModal } from "../../shell/view/createModal";
import { button, el } from "../../shell/view/dom";
import { showMessage } from "../../shell/view/messageDialog";
import { cellRefusal } from "../database/cellRefusal";
import { importSupplierRows } from "../database/importSupplierRows";
import {
  type SupplierKind,
  type SupplierRow,
  supplierColumns,
  supplierGroupKey,
} from "../database/supplierRow";
import type { SupplierSheet } from "../database/supplierWorkbook";
import { createSupplierTable } from "./createSupplierTable";

type Rows = readonly Readonly<SupplierRow>[];

export interface SupplierEditor {
  panel: HTMLElement;
  open(kind: SupplierKind, supplier: string): void;
  chooseImportFile(): void;
  exportWorkbook(): Promise<void>;
  showStatus(text: string): void;
}

/** The workshop's price table of one supplier. Changes stay in the table until "Spremi". */
export function createSupplierEditor(services: {
  read(group: string): Rows;
  /** Rejects when the table cannot be stored. */
  save(group: string, rows: Rows): Promise<void>;
  readWorkbook(file: Blob): Promise<SupplierSheet>;
  writeWorkbook(rows: Rows, columns: readonly string[]): Promise<Uint8Array<ArrayBuffer>>;
  download(fileName: string, content: Uint8Array<ArrayBuffer>): void;
}): SupplierEditor {
  let target: { kind: SupplierKind; supplier: string } | null = null;
  let rows: SupplierRow[] = [];
  let hasChanges = false;

  const title = el("h2", {}, "Baza");
  const status = el("p", { className: "supplier-status", role: "status" });
  const savedNote = el("span", { className: "supplier-saved" });
  const table = createSupplierTable({
    // The table holds this same array, so the splice changes both; the redraw is needed because
    // later rows move up a place, row 3 becoming row 2 when 2 goes.
    removeRow(place) {
      rows.splice(place, 1);
      draw();
      markChanged();
    },
    // Reads the rows and the group at call time, since open and store replace the array.
    refusalOf: (row, column) => cellRefusal(row, column, rows, groupKey()),
  });
  table.element.addEventListener("input", markChanged);
  const search = el("input", {
    type: "search",
    className: "supplier-search",
    placeholder: "Traži",
    attributes: { "aria-label": "Traži u tablici" },
    onkeydown: (event) => {
      if (event.key === "Enter" && !table.findNext(search.value)) {
        showStatus(`Nema retka s tekstom „${search.value}”.`);
      }
    },
  });
  const fileInput = el("input", {
    type: "file",
    accept: ".xlsx,.xls",
    hidden: true,
    onchange: () => importFile(),
  });

  const panel: HTMLDialogElement = el(
    "dialog",
    {
      className: "supplier-editor",
      ariaLabel: "Baza dobavljača",
      onkeydown(event) {
        // Keys typed here must not reach the shortcuts of the 3D view.
        event.stopPropagation();
        // The browser's own search sees only the rows that are drawn.
        if ((event.ctrlKey || event.metaKey) && event.key.toLowerCase() === "f") {
          event.preventDefault();
          search.select();
        }
        // In a spreadsheet Escape only leaves the cell; here it would discard every typed price.
        if (event.key === "Escape" && hasChanges) {
          event.preventDefault();
          showStatus("Klikni „Spremi”, ili × za zatvaranje bez spremanja.");
        }
      },
    },
    el(
      "header",
      { className: "settings-head" },
      title,
      search,
      button("×", {
        className: "close",
        title: "Zatvori bez spremanja",
        // The modal is declared further down and needs the finished panel, so it may only be read
        // inside a handler.
        onclick: () => modal.close(),
      }),
    ),
    table.element,
    el(
      "footer",
      {},
      status,
      savedNote,
      button("Dodaj red", { onclick: addRow }),
      button("Spremi", { className: "primary", onclick: save }),
      button("Uvoz Excel", { onclick: chooseImportFile }),
      button("Izvoz Excel", { onclick: exportWorkbook }),
    ),
    fileInput,
  );

  const modal = createModal(panel);

  const groupKey = () => (target ? supplierGroupKey(target.kind, target.supplier) : "");
  const columns = () => (target ? supplierColumns[target.kind] : []);
  const showStatus = (text: string) => {
    status.textContent = text;
  };

  function draw() {
    if (!target) return;
    table.show(rows, target.kind);
    showStatus(`Artikala: ${rows.length} · ${target.supplier}`);
  }

  function markChanged() {
    hasChanges = true;
    savedNote.textContent = "Nije spremljeno";
  }

  function markUnchanged(note: string) {
    hasChanges = false;
    savedNote.textContent = note;
  }

  // Replaces whatever the table held, unsaved edits included. The dialog opens before the scroll
  // and the draw, because the table works out its visible rows from its scroll position and
  // height, and a closed dialog has no height.
  function open(kind: SupplierKind, supplier: string) {
    target = { kind, supplier };
    rows = services.read(groupKey()).map((row) => ({ ...row }));
    table.forgetTyped();
    title.textContent = `${kind === "iverali" ? "IVERALI" : "OKOVI"} / ${supplier}`;
    search.value = "";
    markUnchanged("");
    modal.open();
    table.element.scrollTo(0, 0);
    draw();
    search.focus();
  }

  // The new row has an empty code, so a store drops it until one is typed. Drawing comes first,
  // since the table can only scroll to and focus a row it already counts.
  function addRow() {
    rows.push(Object.fromEntries(columns().map((column) => [column, ""])));
    draw();
    table.focusRow(rows.length - 1);
  }

  /** Stores the table; rows without a code are dropped. A refused table stays as it was edited. */
  async function store(edited: SupplierRow[]) {
    // Opening makes a new target object each time, so comparing identity later also notices the
    // same supplier being reopened during the save.
    const stored = target;
    if (!stored) return;
    const group = groupKey();
    const withCode = () => edited.filter((row) => (row.Šifra ?? "").trim() !== "");
    // The service gets copies, so typing during the save can't alter what it was handed.
    await services.save(
      group,
      withCode().map((row) => ({ ...row })),
    );
    // Without this, the old supplier's rows would replace those of the one opened meanwhile.
    if (target !== stored) return;
    rows = withCode();
    table.forgetTyped();
    draw();
    markUnchanged("Spremljeno");
  }

  // Resolves to false instead of rejecting, for a refused cell as for a failed store, so that
  // exportWorkbook can stop on it.
  async function save(): Promise<boolean> {
    if (table.showRefused()) return false;
    try {
      await store(rows);
      return true;
    } catch (error) {
      showStatus(`Spremanje nije uspjelo: ${errorText(error)}`);
      return false;
    }
  }

  function chooseImportFile() {
    if (!target) return;
    // The same file can then be chosen again.
    fileInput.value = "";
    fileInput.click();
  }

  async function importFile() {
    const file = fileInput.files?.[0];
    const opened = target;
    if (!file || !opened || table.showRefused()) return;
    showStatus("Čitam radnu knjigu …");
    try {
      const sheet = await services.readWorkbook(file);
      if (target !== opened) return;
      // The merge receives the rows as edited, unsaved changes included, and its result is stored
      // at once without a click on "Spremi".
      const imported = importSupplierRows(rows, sheet, columns(), groupKey());
      const { added, updated, unread } = imported;
      await store(imported.rows);
      const skipped = unread
        ? ` Nečitljive ćelije preskočene su u redcima: ${unread.join(", ")}.`
        : "";
      // Comes after the store, whose redraw would overwrite it with the row count.
      showStatus(`Uvezeno novih: ${added}, ažurirano: ${updated}.${skipped}`);
    } catch (error) {
      if (target === opened) draw();
      showMessage(`Uvoz nije uspio: ${errorText(error)}`);
    }
  }

  async function exportWorkbook() {
    const exported = target;
    // Saving first drops the rows without a code and stops the export when a cell is refused; the
    // target is compared again because the save takes time.
    if (!exported || !(await save()) || target !== exported) return;
    const { kind, supplier } = exported;
    showStatus("Pišem radnu knjigu …");
    try {
      const content = await services.writeWorkbook(rows, columns());
      services.download(`Veltrano-${kind}-${supplier}.xlsx`, content);
      if (target === exported) draw();
    } catch (error) {
      showStatus(`Izvoz nije uspio: ${errorText(error)}`);
    }
  }

  return { panel, open, chooseImportFile, exportWorkbook, showStatus };
}

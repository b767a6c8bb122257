/*
 * Lets the user choose what goes into the work order. Opening the dialog fills the list from the
 * current project, and exporting reads the ticks back from the page, which is the only place where
 * the choice is kept. Each box carries its element's id in its dataset, and the collected ids go
 * to the PDF writer.
 */
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { furnitureItems } from "../../../shell/project/projectSummary";
import { cutDepth } from "../../../shell/project/worktopSegments";
import { control, el } from "../../../shell/view/dom";
import { showHint } from "../../../shell/view/messageLine";
import type { Operations } from "../../../shell/view/operations";
import { workspace } from "../../../shell/view/workspaceState";
import { elementExtents, nominalHeight } from "../../models/view/elementExtents";
import { createExportDialog } from "../../pdf/view/createExportDialog";

/** The dialog "Radni nalog". The PDF library and its fonts are loaded at the first export. */
export function createWorkOrderDialog(): Operations {
  const dialog = createExportDialog("workOrderOverlay");
  const list = control("workOrderItems");

  function openWorkOrderDialog() {
    // The rows are made anew at each opening, so they match the project and earlier choices are
    // lost: every element starts ticked.
    const rows = furnitureItems(workspace.currentProject).map(elementRow);
    list.replaceChildren(...(rows.length > 0 ? rows : [el("p", {}, "Projekt nema elemenata.")]));
    dialog.open();
  }

  function exportChosen() {
    // This box isn't one of the list's rows, so it is read by itself and doesn't count as an
    // element.
    const withOverview = control<HTMLInputElement>("workOrderOverview").checked;
    const ticked = [...list.querySelectorAll<HTMLElement>(":checked")];
    // Dataset values are strings, whatever the id was in the project. A ticked box without an id
    // adds nothing.
    const itemIds = new Set(ticked.flatMap(({ dataset }) => dataset.workItem ?? []));
    if (!withOverview && itemIds.size === 0) {
      return showHint("Označi ukupnu skicu ili barem jedan element.");
    }
    return dialog.runExport(async () => {
      // Imported inside the callback, so a failed load rejects the same promise as a failed
      // export.
      const { writeWorkOrderPdf } = await import("./writeWorkOrderPdf");
      await writeWorkOrderPdf({ withOverview, itemIds });
    });
  }

  return {
    workOrder: openWorkOrderDialog,
    closeWorkOrder: dialog.close,
    exportWorkOrderPdf: exportChosen,
  };
}

function elementRow(item: ProjectItem): HTMLElement {
  const { id, name = "" } = item;
  return el(
    "label",
    { className: "check" },
    el("input", { type: "checkbox", checked: true, dataset: { workItem: id } }),
    `${name} · ${sizesOf(item).join(" × ")} mm`,
  );
}

/** Height, width and depth. The record of a single panel has none of them, so its model is measured. */
function sizesOf(item: ProjectItem): number[] {
  // A width of 0 counts as missing too. The height comes first here, whereas the caption in the
  // PDF starts with the width.
  if (item.width) return [nominalHeight(item), Math.round(item.width), cutDepth(item)];
  const { height, width, depth } = elementExtents(item);
  return [height, width, depth].map(Math.round);
}

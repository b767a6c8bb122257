/*
 * Adds a choice of A4 or A3 to an export dialog and returns the operations that open it, close it
 * and write the PDF. The select is shared by them, and its value is read during the export.
 */
import { control, el, labelled } from "../../../shell/view/dom";
import type { Operations } from "../../../shell/view/operations";
import { createExportDialog } from "../../pdf/view/createExportDialog";

/** The dialog "Tehnički nacrt". The PDF library and its fonts are loaded at the first export. */
export function createTechnicalDrawingDialog(): Operations {
  const dialog = createExportDialog("technicalOverlay");
  const format = el(
    "select",
    { id: "technicalFormat" },
    el("option", { value: "a4" }, "A4"),
    el("option", { value: "a3" }, "A3"),
  );
  control("technicalItems").append(labelled("Format tehničkog crteža", format));
  return {
    technicalDrawing() {
      // Every opening starts at A4 again, even after an A3 export.
      format.value = "a4";
      dialog.open();
    },
    closeTechnical: dialog.close,
    exportTechnicalPdf: () =>
      dialog.runExport(async () => {
        const { writeTechnicalDrawingPdf } = await import("./writeTechnicalDrawingPdf");
        // The select yields a plain string; the comparison narrows it to the two formats.
        await writeTechnicalDrawingPdf(format.value === "a3" ? "a3" : "a4");
      }),
  };
}

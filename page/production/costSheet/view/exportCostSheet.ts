/*
 * Handles the export command: an empty report ends in a hint, otherwise the workbook is built and
 * downloaded while a busy message shows.
 */
import type { PricedJob } from "../../../partlists/costs/costReport";
import { errorText } from "../../../shell/errorText";
import { showHint } from "../../../shell/view/messageLine";
import { programSettings } from "../../../shell/view/settingsStore";
import { showBusyWhile } from "../../../shell/view/showBusyWhile";
import { workspace } from "../../../shell/view/workspaceState";

/** The button "Izvoz Excel". The spreadsheet library is loaded at its first use. */
export async function exportCostSheet(job: PricedJob): Promise<void> {
  if (job.lines.length === 0) return showHint("Troškovnik još nema stavki za izvoz.");
  const { name } = workspace.currentProject;
  try {
    await showBusyWhile("Izrađujem troškovnik…", async () => {
      // Imported here and not at the top, so that the library stays out of the initial load.
      const { exportCostSheetWorkbook } = await import("./exportCostSheetWorkbook");
      await exportCostSheetWorkbook(job, name, programSettings().business);
    });
  } catch (error) {
    // Names the failed task in the message and keeps the original error as `cause`.
    throw new Error(`Troškovnik: ${errorText(error)}`, { cause: error });
  }
}

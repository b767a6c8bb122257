import type { CostLine } from "../../../partlists/costs/costReport";
import { errorText } from "../../../shell/errorText";
import { programSettings } from "../../../shell/view/settingsStore";
import { workspace } from "../../../shell/view/workspaceState";

/** The button "Izvoz Excel". The spreadsheet library is loaded at its first use. */
export async function exportCostSheet(lines: readonly CostLine[]): Promise<void> {
  if (lines.length === 0) return;
  const { name } = workspace.currentProject;
  try {
    const { exportCostSheetWorkbook } = await import("./exportCostSheetWorkbook");
    await exportCostSheetWorkbook(lines, name, programSettings().business);
  } catch (error) {
    throw new Error(`Troškovnik: ${errorText(error)}`, { cause: error });
  }
}

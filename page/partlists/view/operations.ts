/*
 * Binds the page's operation names to the cost report and the list exports.
 */
import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import type { Operations } from "../../shell/view/operations";
import type { createCostReport } from "./createCostReport";
import { startCutListExport, startHardwareListExport } from "./exportLists";

export const partListOperations = (
  upToDateLayout: () => CuttingLayout | null,
  costReport: ReturnType<typeof createCostReport>,
): Operations => ({
  openCosting: costReport.open,
  vtCloseCost: costReport.close,
  // The kind selects the template and the rows, and also appears in the file name and in error
  // messages.
  exportExcel: () => startCutListExport("PW", upToDateLayout),
  exportCutListPlain: () => startCutListExport("EXCEL", upToDateLayout),
  exportTxt: startHardwareListExport,
});

/*
 * Creates one cost report and shares it between the dialog's operations and callers that need the
 * priced lines.
 */
import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import type { Operations } from "../../shell/view/operations";
import { createCostReport, type RenderedCosts } from "./createCostReport";

/** Sets up the cost report and the list exports, which count the optimiser's layout. */
export function startPartLists(upToDateLayout: () => CuttingLayout | null): {
  operations: Operations;
  renderCostReport(): RenderedCosts;
} {
  const costReport = createCostReport(upToDateLayout);
  // Loads the export code on first use; the module system keeps it for later calls.
  const lists = () => import("./exportLists");
  return {
    renderCostReport: costReport.render,
    operations: {
      openCosting: costReport.open,
      vtCloseCost: costReport.close,
      // Passes the function, not a layout, so the layout is asked for once the module has loaded.
      exportExcel: async () => (await lists()).startCutListExport("PW", upToDateLayout),
      exportCutListPlain: async () => (await lists()).startCutListExport("EXCEL", upToDateLayout),
      exportTxt: async () => (await lists()).startHardwareListExport(),
    },
  };
}

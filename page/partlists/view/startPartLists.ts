import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import type { Operations } from "../../shell/view/operations";
import type { CostLine } from "../costs/costReport";
import { createCostReport } from "./createCostReport";
import { startCutListExport, startHardwareListExport } from "./exportLists";

/** Sets up the cost report and the list exports, which count the optimiser's layout. */
export function startPartLists(upToDateLayout: () => CuttingLayout | null): {
  operations: Operations;
  renderCostReport(): CostLine[];
} {
  const costReport = createCostReport(upToDateLayout);
  return {
    renderCostReport: costReport.render,
    operations: {
      openCosting: costReport.open,
      vtCloseCost: costReport.close,
      exportExcel: () => startCutListExport("PW", upToDateLayout),
      exportCutListPlain: () => startCutListExport("EXCEL", upToDateLayout),
      exportTxt: startHardwareListExport,
    },
  };
}

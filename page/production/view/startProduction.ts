import type { CostLine } from "../../partlists/costs/costReport";
import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { exportCostSheet } from "../costSheet/view/exportCostSheet";
import { createTechnicalDrawingDialog } from "../technicalDrawing/view/createTechnicalDrawingDialog";
import { createWorkOrderDialog } from "../workOrder/view/createWorkOrderDialog";
import { createOptimizer } from "./createOptimizer";

/** Sets up the optimiser and the papers; call it after the page's store is open. */
export function startProduction(renderCostReport: () => CostLine[]): Operations {
  const optimizer = createOptimizer();
  onProjectReplaced((reason) => {
    if (reason === "other project") optimizer.reset();
  });
  return {
    openOptimizer: optimizer.open,
    vtCostExcel: () => exportCostSheet(renderCostReport()),
    ...createWorkOrderDialog(),
    ...createTechnicalDrawingDialog(),
  };
}

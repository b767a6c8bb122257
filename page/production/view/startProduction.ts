/*
 * Joins the optimiser, the cost sheet and the dialogs for the work order and the technical
 * drawings into one set of operations. The optimiser is loaded and created when first opened, then
 * kept in a variable shared with the listener that resets it for another project.
 */
import { onBeforeRebuild } from "../../elements/view/rebuildScene";
import type { PricedJob } from "../../partlists/costs/costReport";
import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { exportCostSheet } from "../costSheet/view/exportCostSheet";
import { createTechnicalDrawingDialog } from "../technicalDrawing/view/createTechnicalDrawingDialog";
import { createWorkOrderDialog } from "../workOrder/view/createWorkOrderDialog";
import { convertStoredExclusions } from "./convertStoredExclusions";
import type { createOptimizer } from "./createOptimizer";

/** Sets up the optimiser and the papers. */
export function startProduction(renderCostReport: () => PricedJob): Operations {
  onBeforeRebuild(convertStoredExclusions);
  let optimizer: ReturnType<typeof createOptimizer> | undefined;
  onProjectReplaced((reason) => {
    if (reason === "other project") optimizer?.reset();
  });
  return {
    async openOptimizer() {
      const { createOptimizer } = await import("./createOptimizer");
      // Assigned after the import, so two openings that wait for it together still share one
      // optimiser.
      optimizer ??= createOptimizer();
      await optimizer.open();
    },
    vtCostExcel: () => exportCostSheet(renderCostReport()),
    ...createWorkOrderDialog(),
    ...createTechnicalDrawingDialog(),
  };
}

/*
 * Offers the optimiser's open method to the shell as the operation openOptimizer.
 */
import type { Operations } from "../../shell/view/operations";
import type { createOptimizer } from "./createOptimizer";

export const productionOperations = (
  optimizer: ReturnType<typeof createOptimizer>,
): Operations => ({
  openOptimizer: optimizer.open,
});

import type { Operations } from "../../shell/view/operations";
import { onProjectReplaced } from "../../shell/view/projectStore";
import { createOptimizer } from "./createOptimizer";

/** Sets up the optimiser; call it after the page's store is open. */
export function startProduction(): Operations {
  const optimizer = createOptimizer();
  onProjectReplaced((reason) => {
    if (reason === "other project") optimizer.reset();
  });
  return { openOptimizer: optimizer.open };
}

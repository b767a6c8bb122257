/*
 * Offers the straight-cut plan and its audit as one JSON file, with a warning when some sheet has
 * no confirmed sequence.
 */
import { buildCutAudit } from "../cutAudit";
import { buildNeutralCutPlan } from "../guillotinePlan";
import type { SawExport } from "../sawExport";

/** Whether every sheet can be cut with straight cuts, and with which. */
export const cutCheck: SawExport = {
  control: "exportSawCutPlan",
  label: "Provjeri ravne rezove (JSON)",
  kind: "json",
  fileName: (project) => `${project}-VT-PROVJERA-REZOVA.json`,
  failure: "Provjera rezova nije uspjela",
  write(layout) {
    const plan = buildNeutralCutPlan(layout);
    const unclear = plan.plans.filter(({ feasible }) => !feasible).length;
    // The audit is given the same plan that is written beside it, so both describe the same cuts.
    // When all sheets are feasible, spreading `false` adds no `warning` field.
    return {
      text: JSON.stringify({ ...plan, cutAudit: buildCutAudit(layout, plan) }, null, 2),
      ...(!plan.allFeasible && {
        warning: `Provjera spremljena. Ploča bez potvrđenog slijeda ravnih rezova: ${unclear}. Nije strojni SAW.`,
      }),
    };
  },
};

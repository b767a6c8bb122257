import { errorText } from "../../shell/errorText";
import { onFileChosen } from "../../shell/view/dom";
import type { CadmaticProfile } from "../saw/exports/homagSaw";
import { sawComparison } from "../saw/exports/sawComparison";
import type { SawFile } from "../saw/sawExport";
import type { OptimizerMarkup } from "./buildOptimizerMarkup";
import { printCutPlans } from "./printCutPlans";
import { saveSawExport } from "./saveSawExport";

interface ExportCallbacks {
  /** Resolves when no optimisation is running. */
  runsFinished(): Promise<void>;
  /** Redraws the layout and returns its statistics, which are printed with the plans. */
  renderStatistics(): Element[];
  setStatus(text: string): void;
}

/** Connects the optimiser's controls that write saw files and print the cutting plans. */
export function connectExportControls(
  { controls, exportButtons }: OptimizerMarkup,
  { runsFinished, renderStatistics, setStatus }: ExportCallbacks,
): void {
  /**
   * Runs an export or the print; errors appear in the status line. During an optimisation the old
   * sheets are still visible, but their program must not reach the saw.
   */
  async function report(action: () => Promise<string | null>) {
    try {
      await runsFinished();
      const warning = await action();
      if (warning !== null) setStatus(warning);
    } catch (error) {
      setStatus(errorText(error));
    }
  }

  const save = (file: SawFile) =>
    saveSawExport(file, {
      cncEnabled: controls.cncEnabled.checked,
      profile: controls.profile.value as CadmaticProfile,
    });

  for (const [entry, button] of exportButtons) {
    button.addEventListener("click", () => report(() => save(entry)));
  }
  onFileChosen(controls.sawFile, (file) =>
    report(async () => save(sawComparison(await file.text()))),
  );
  controls.print.addEventListener("click", () =>
    report(async () => {
      await printCutPlans(renderStatistics);
      return "";
    }),
  );
}

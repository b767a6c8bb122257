/*
 * Builds the cut plans as one HTML text and prints it from a hidden frame. It throws if there is
 * no layout for the project's present pieces. Drawings come from the cache in layoutSections,
 * statistics from the blocks that the caller renders.
 */
import { measureSawCuts } from "../../partlists/costs/measureSawCuts";
import { loadProgramLogo } from "../../sales/view/loadProgramLogo";
import { safeFileName } from "../../shell/safeFileName";
import { el } from "../../shell/view/dom";
import { loadPaperFont, printAs } from "../../shell/view/printAs";
import { programSettings } from "../../shell/view/settingsStore";
import { workspace } from "../../shell/view/workspaceState";
import { cutPlanDocument } from "../cutting/cutPlanDocument";
import { planGaps } from "../cutting/planGaps";
import { upToDateLayout } from "./currentLayout";
import { sheetDrawing } from "./layoutSections";

/** Prints the cut plans. They are a document of their own, in a frame that is never shown. */
export async function printCutPlans(renderStatistics: () => readonly Element[]): Promise<void> {
  const programLogo = await loadProgramLogo();
  // Read after the logo has loaded, so that a change during the wait is noticed.
  const layout = upToDateLayout();
  if (!layout) throw new Error("Za ispis prvo pokrenite optimizaciju.");
  const statistics = renderStatistics();
  const { business } = programSettings();
  const text = cutPlanDocument({
    projectName: workspace.currentProject.name,
    businessName: business.name ?? "",
    businessLogo: business.logo ?? "",
    programLogo,
    groups: layout.groups,
    gaps: planGaps(layout, workspace.currentProject.items),
    drawingOf: sheetDrawing,
    // The blocks are in the order of the groups, so a group's index finds its own; a missing block
    // leaves the place empty.
    statisticsOf: (index) => statistics[index]?.outerHTML ?? "",
    cutMetresOf: ({ result }, sheet) => measureSawCuts(sheet, result.kerf)?.metres ?? null,
  });
  document.querySelector("iframe")?.remove(); // the last print's
  const paper = el("iframe", { srcdoc: text, hidden: true });
  paper.onload = async () => {
    await loadPaperFont(paper.contentDocument!);
    printAs(`${safeFileName(workspace.currentProject.name)}-krojni-nacrti`, paper.contentWindow!);
  };
  // The handler is set by now, because adding the frame starts its loading.
  document.body.append(paper);
}

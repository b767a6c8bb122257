import { measureSawCuts } from "../../partlists/costs/measureSawCuts";
import { loadProgramLogo } from "../../sales/view/loadProgramLogo";
import { muteBrowser } from "../../shell/view/muteBrowser";
import { programSettings } from "../../shell/view/settingsStore";
import { workspace } from "../../shell/view/workspaceState";
import { cutPlanDocument } from "../cutting/cutPlanDocument";
import { upToDateLayout } from "./currentLayout";
import { sheetDrawing } from "./layoutSections";

/** Opens the cut plans in a window of their own, which prints itself. */
export async function printCutPlans(renderStatistics: () => readonly Element[]): Promise<void> {
  const programLogo = await loadProgramLogo();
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
    drawingOf: sheetDrawing,
    statisticsOf: (index) => statistics[index]?.outerHTML ?? "",
    cutMetresOf: ({ result }, sheet) => measureSawCuts(sheet, result.kerf)?.metres ?? null,
  });
  const paper = window.open("", "_blank");
  if (!paper) {
    throw new Error("Preglednik je blokirao novi prozor za ispis. Dopustite skočne prozore.");
  }
  paper.document.write(text);
  paper.document.close();
  muteBrowser(paper);
  const print = () => setTimeout(() => paper.print(), 400); // its pictures are drawn by then
  if (paper.document.readyState === "complete") print();
  else paper.addEventListener("load", print);
}

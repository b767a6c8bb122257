import type { jsPDF } from "jspdf";
import { runWaitingRebuild } from "../../../elements/view/rebuildScene";
import { loadProgramLogo } from "../../../sales/view/loadProgramLogo";
import { downloadFile } from "../../../shell/view/download";
import { programSettings } from "../../../shell/view/settingsStore";
import { workspace } from "../../../shell/view/workspaceState";
import type { Letterhead } from "../pageHeaders";

/** Brings the models up to date, has `draw` make the document from them and offers it as a download. */
export async function savePdf(
  fileName: string,
  draw: (letterhead: Letterhead) => Promise<jsPDF>,
): Promise<void> {
  const programLogo = await loadProgramLogo();
  runWaitingRebuild();
  const { business } = programSettings();
  const { name: projectName } = workspace.currentProject;
  const document = await draw({ business, projectName, programLogo, today: new Date() });
  downloadFile(fileName, document.output("arraybuffer"), "application/pdf");
}

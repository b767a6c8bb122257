import { elementContext } from "../../elements/view/elementContext";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { elementPartList } from "../../partlists/elementPartList";
import { errorText } from "../../shell/errorText";
import { downloadFile } from "../../shell/view/download";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import { selectedItem } from "../../workspace/view/itemPoints";
import { buildCncArchive } from "../export/buildCncArchive";
import { confirmationText, nothingToExport, prepareCncExport } from "../export/prepareCncExport";
import { readCncModel } from "./readCncModel";

export function exportSelectedElementCnc(formatId: string): void {
  runWaitingRebuild();
  const item = selectedItem();
  const model = item && elementModelOf(item.id);
  if (!item || !model) {
    alert("Prvo odaberi element.");
    return;
  }
  try {
    const lines = elementPartList(item, elementContext())?.parts ?? [];
    const prepared = prepareCncExport(item, readCncModel(model), lines, formatId);
    if ("refusal" in prepared) {
      const needsView = prepared.refusal === nothingToExport && !workspace.cncViewEnabled;
      if (needsView) showHint("Za CNC izvoz ovog elementa prvo uključi Prikaz CNC.");
      alert(prepared.refusal);
    } else if (confirm(confirmationText(prepared))) {
      const { fileName, bytes } = buildCncArchive(prepared);
      downloadFile(fileName, bytes, "application/zip");
    }
  } catch (error) {
    alert(`CNC izvoz blokiran: ${errorText(error)}`);
  }
}

import { elementContext } from "../../elements/view/elementContext";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { elementPartList } from "../../partlists/elementPartList";
import { errorText } from "../../shell/errorText";
import { downloadFile } from "../../shell/view/download";
import { selectedItem } from "../../workspace/view/itemPoints";
import type { CncItem } from "../cncItem";
import { buildCncArchive } from "../export/buildCncArchive";
import { confirmationText, prepareCncExport } from "../export/prepareCncExport";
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
    const prepared = prepareCncExport(item as CncItem, readCncModel(model), lines, formatId);
    if ("refusal" in prepared) alert(prepared.refusal);
    else if (confirm(confirmationText(prepared))) {
      const { fileName, bytes } = buildCncArchive(prepared);
      downloadFile(fileName, bytes, "application/zip");
    }
  } catch (error) {
    alert(`CNC izvoz blokiran: ${errorText(error)}`);
  }
}

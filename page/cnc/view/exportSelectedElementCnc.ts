/*
 * Exports the selected element's CNC operations as a zip download. The operations are read from
 * the markers in its scene model, checked together with its part list, and packed only after the
 * user confirms. A refusal or an error ends in a message instead of a file.
 */
import { elementContext } from "../../elements/view/elementContext";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { elementPartList } from "../../partlists/elementPartList";
import { errorText } from "../../shell/errorText";
import { downloadFile } from "../../shell/view/download";
import { askToContinue, showMessage } from "../../shell/view/messageDialog";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import { selectedItem } from "../../workspace/view/itemPoints";
import { buildCncArchive } from "../export/buildCncArchive";
import { confirmationText, nothingToExport, prepareCncExport } from "../export/prepareCncExport";
import { readCncModel } from "./readCncModel";

const viewNeeded = "Za CNC izvoz ovog elementa prvo uključi Prikaz CNC.";

export async function exportSelectedElementCnc(formatId: string): Promise<void> {
  // Must come before the model is looked up, or the export could read a model that a waiting
  // change is about to replace.
  runWaitingRebuild();
  const item = selectedItem();
  const model = item && elementModelOf(item.id);
  if (!item || !model) return showMessage("Prvo odaberi element.");
  try {
    const lines = elementPartList(item, elementContext())?.parts ?? [];
    const prepared = prepareCncExport(item, readCncModel(model), lines, formatId);
    if ("refusal" in prepared) {
      // With the CNC view off the model holds no markers, so an empty export then gets the advice
      // to turn the view on. Other refusals are shown as they are.
      const needsView = prepared.refusal === nothingToExport && !workspace.cncViewEnabled;
      if (needsView) showHint(viewNeeded);
      showMessage(needsView ? `${prepared.refusal}\n\n${viewNeeded}` : prepared.refusal);
    } else if (await askToContinue(confirmationText(prepared))) {
      const { fileName, bytes } = buildCncArchive(prepared);
      downloadFile(fileName, bytes, "application/zip");
    }
  } catch (error) {
    showMessage(`CNC izvoz blokiran: ${errorText(error)}`);
  }
}

/*
 * Builds the export menu at once and returns the handlers for the CNC view, the settings dialog
 * and the export. Their larger modules are imported when a handler first needs them. The preview
 * module is kept in a variable shared with the rebuild listener, which does nothing until the view
 * has been switched for the first time.
 */
import { onAfterRebuild, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { showHint } from "../../shell/view/messageLine";
import type { Operations } from "../../shell/view/operations";
import { wakeView } from "../../shell/view/scene/renderLoop";
import { workspace } from "../../shell/view/workspaceState";
import { buildCncExportMenu } from "./buildCncExportMenu";

/** The rules behind these controls are loaded at their first use. */
export function startCnc(): Operations {
  buildCncExportMenu();
  let preview: typeof import("./cncPreview") | undefined;
  onAfterRebuild(() => preview?.buildAllCncPreviews());

  return {
    async cncView(button) {
      preview ??= await import("./cncPreview");
      // Read after the await: two clicks while the module is loading then switch the view twice,
      // instead of both seeing the same old state.
      const isOn = !workspace.cncViewEnabled;
      workspace.cncViewEnabled = isOn;
      button.classList.toggle("active", isOn);
      button.setAttribute("aria-pressed", `${isOn}`);
      runWaitingRebuild();
      preview.buildAllCncPreviews();
      wakeView();
      showHint(
        isOn
          ? "Prikaz CNC uključen za sve elemente · pregledne oznake, nisu stvarne 3D rupe."
          : "Prikaz CNC isključen.",
      );
    },
    async cncSettings() {
      const { openCncSettingsDialog } = await import("./openCncSettingsDialog");
      openCncSettingsDialog();
    },
    async "[data-cnc-format]"({ dataset }) {
      const { exportSelectedElementCnc } = await import("./exportSelectedElementCnc");
      await exportSelectedElementCnc(dataset.cncFormat!);
    },
  };
}

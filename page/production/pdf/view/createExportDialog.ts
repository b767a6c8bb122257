import { createModal } from "../../../shell/view/createModal";
import { control } from "../../../shell/view/dom";
import { showBusyWhileBlocked } from "../../../shell/view/showBusyWhile";

/** A dialog of the fixed markup that closes when its document has been saved. */
export function createExportDialog(id: string) {
  const dialog = control<HTMLDialogElement>(id);
  const modal = createModal(dialog);
  return {
    ...modal,
    /** Ignored while an export runs. After a failure the dialog stays open. */
    async runExport(save: () => Promise<void>) {
      if (dialog.ariaBusy) return;
      dialog.ariaBusy = "true";
      try {
        await showBusyWhileBlocked("Izrađujem PDF…", save);
        modal.close();
      } finally {
        dialog.ariaBusy = null;
      }
    },
  };
}

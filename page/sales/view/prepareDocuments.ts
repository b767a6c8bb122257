import { errorText } from "../../shell/errorText";
import { showMessage } from "../../shell/view/messageDialog";
import { commitProject } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import { invoiceStore, offerStore } from "./documentStore";

const folders = {
  invoices: { store: invoiceStore, failure: "Spremljene račune nije moguće učitati" },
  offers: { store: offerStore, failure: "Spremljene ponude nije moguće učitati" },
};

/**
 * Brings the stored documents and projects up to date before a dialog opens. Returns false after a
 * message: with an incomplete list, the dialog would propose numbers that are in use.
 */
export async function prepareDocuments(needed: (keyof typeof folders)[]): Promise<boolean> {
  for (const { store, failure } of needed.map((name) => folders[name])) {
    try {
      await store.mergeHostDocuments();
    } catch (error) {
      showMessage(`${failure}: ${errorText(error)}`);
      return false;
    }
  }
  // The empty room behind the home screen of a first start is not a project to store.
  if (workspace.currentProject.id || !document.body.classList.contains("home-mode")) {
    commitProject(false);
  }
  return true;
}

import { desktop } from "../view/desktop";
import { hasUnsavedChanges } from "../view/projectStore";
import { programSettings } from "../view/settingsStore";
import { workspace } from "../view/workspaceState";

/**
 * With "Automatsko spremanje" off, closing asks whether to write the project's file. Every change is
 * in the program's own store in any case. `saveProject` returns whether a file was written.
 */
export function installExitQuestion(saveProject: () => Promise<boolean>): void {
  const ask = desktop.confirmProjectExit;
  if (!ask) return;
  let mayClose = false;
  let asking = false;

  async function decide(confirmExit: NonNullable<typeof ask>) {
    // A question that can't be shown must not lock the user in.
    const answer = await confirmExit(workspace.currentProject.name).catch((error) => {
      console.error(error);
      return "discard" as const;
    });
    mayClose = answer === "discard" || (answer === "save" && (await saveProject()));
    asking = false;
    if (mayClose) window.close();
  }

  window.addEventListener("beforeunload", (event) => {
    if (mayClose || programSettings().autosave || !hasUnsavedChanges()) return;
    event.preventDefault(); // the host keeps the window open meanwhile
    if (asking) return;
    asking = true;
    // A reload takes the page away before the question: only closing asks.
    setTimeout(() => decide(ask), 300);
  });
}

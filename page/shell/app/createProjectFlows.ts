/*
 * Moves between the home screen, the new-project dialog and the workspace, keeping the session
 * flag in step with the screen shown. `startNewProject` notes where the user came from, and
 * `cancelNewProject` leads back there.
 */
import { refreshWorkspace } from "../../workspace/view/refreshWorkspace";
import type { ProjectRecord } from "../project/projectRecord";
import { control } from "../view/dom";
import { showHint, startHint } from "../view/messageLine";
import { openStoredProject, replaceProject } from "../view/projectStore";
import { resizeRenderer } from "../view/scene/workspaceScene";
import { isHomeScreen, showHomeScreen, showWorkspace } from "../view/screens";
import { isWorkspaceSession, setWorkspaceSession } from "../view/workspaceSession";

/** The ways into a project: a new one, a stored one, a file's, and back from the new-project dialog. */
export function createProjectFlows(views: { showRoom(): void; restore(): boolean }) {
  let cameFromWorkspace = false;

  function showOpenedProject() {
    setWorkspaceSession(true);
    showWorkspace();
    // Sized after the workspace is shown, because a hidden view has no size to measure.
    resizeRenderer();
    refreshWorkspace();
  }

  return {
    showOpenedProject,

    startNewProject(openDialog: () => void) {
      const isOpenAlready = !control("setupOverlay").classList.contains("hidden");
      // Noted only when the dialog is not open yet. A second start would find the session flag
      // already false, and cancelling would then lead to the home screen instead of the workspace.
      if (!isOpenAlready) cameFromWorkspace = !isHomeScreen() && isWorkspaceSession();
      setWorkspaceSession(false);
      openDialog();
    },

    cancelNewProject() {
      if (!cameFromWorkspace) return showHomeScreen();
      setWorkspaceSession(true);
      showWorkspace();
    },

    createProject(project: ProjectRecord) {
      replaceProject(project);
      showOpenedProject();
      showHint(startHint);
      setTimeout(views.showRoom, 50); // once the view has its size
    },

    async openFromList(projectId: string) {
      await openStoredProject(projectId);
      showOpenedProject();
      // The room view is the fallback when there is no view to restore.
      if (!views.restore()) views.showRoom();
    },
  };
}

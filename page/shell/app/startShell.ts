/*
 * Connects the page's controls to the flows for projects, project files and settings. The flows
 * are built first, since the new-project dialog and the project files are handed functions from
 * them. After that, control comes in through listeners on the file field and the stored project
 * list, and through the returned table of operations. A second call of startShell would add the
 * list's click listener again, and each click would then open the project twice.
 */
import { elementContext } from "../../elements/view/elementContext";
import { fillDecorList, paintDecorSwatch } from "../../materials/view/decorField";
import { elementPartList } from "../../partlists/elementPartList";
import { endActiveTool } from "../../workspace/view/activeTool";
import { restoreCameraView, showWholeRoom } from "../../workspace/view/cameraViews";
import { renderProjectSidebar } from "../../workspace/view/refreshWorkspace";
import { errorText } from "../errorText";
import type { ProjectSummary } from "../project/projectSummary";
import { safeFileName } from "../safeFileName";
import { desktop } from "../view/desktop";
import { control, onFileChosen } from "../view/dom";
import { downloadFile, downloadUrl } from "../view/download";
import { showError, showHint } from "../view/messageLine";
import type { Operations } from "../view/operations";
import { undoLastChange } from "../view/projectStore";
import { readProjectOrElementText, writeProtectedText } from "../view/protectedFiles";
import { renderScene } from "../view/scene/renderLoop";
import { applyRenderQuality } from "../view/scene/workspaceScene";
import { loadSettings, programSettings } from "../view/settingsStore";
import { showBusyWhileBlocked } from "../view/showBusyWhile";
import { workspace } from "../view/workspaceState";
import { createNewProjectDialog } from "./createNewProjectDialog";
import { createProjectFiles } from "./createProjectFiles";
import { createProjectFlows } from "./createProjectFlows";
import { createSettingsDialog } from "./createSettingsDialog";
import { installExitQuestion } from "./installExitQuestion";

/** Sets up new projects, project files and the settings. Saving a file prices the project first. */
export function startShell(renderCostReport: () => void): {
  operations: Operations;
  currentOfferPresentation(): ProjectSummary;
} {
  fillDecorList(control<HTMLDataListElement>("setupCorpusList"));
  fillDecorList(control<HTMLDataListElement>("setupFrontList"));
  const flows = createProjectFlows({
    showRoom: showWholeRoom,
    restore: restoreCameraView,
  });
  const newProjectDialog = createNewProjectDialog({
    create: flows.createProject,
    cancel: flows.cancelNewProject,
    paintSwatch: paintDecorSwatch,
  });
  const projectFiles = createProjectFiles({
    desktop,
    files: { writeProtectedText, readProjectOrElementText },
    showHint,
    showBusyWhile: showBusyWhileBlocked,
    renderCostReport,
    // The context is fetched anew for each item, so it is the one in force when the hardware is
    // asked for. An item without a part list counts as having no hardware.
    hardwareOf: (item) => elementPartList(item, elementContext())?.hardware ?? [],
    download: downloadFile,
    // This only opens the chooser; the chosen file arrives through onFileChosen below.
    chooseFile: () => control("projectFile").click(),
    projectRenamed: renderProjectSidebar,
    showOpenedProject: flows.showOpenedProject,
  });
  // showError takes only a failed read here. A rejection from openProjectDocument travels on in
  // the returned promise.
  onFileChosen(control("projectFile"), (file) =>
    file.text().then(projectFiles.openProjectDocument, showError),
  );
  installExitQuestion(projectFiles.onExportProjectClick);

  const settingsDialog = createSettingsDialog({
    // Gives null both where the desktop has no storageInfo and where it reports no root.
    documentsRoot: async () => (await desktop.storageInfo?.())?.root ?? null,
    applyRenderQuality,
  });
  const settingsArrived = () => applyRenderQuality(programSettings().renderQuality);
  loadSettings(desktop, showHint, settingsArrived);
  // Applies the quality that is known right now; loadSettings holds the same function for the
  // loaded settings.
  settingsArrived();

  const openNewProject = () => {
    endActiveTool();
    // The flow receives the dialog's open function and not an opened dialog, so the step that
    // shows it stays with the flow.
    flows.startNewProject(newProjectDialog.open);
  };
  control("storedProjectList").addEventListener("click", ({ target }) => {
    // A click may land on something inside a row, so the row is looked up from the target; a click
    // beside the rows finds none and does nothing.
    const row = (target as Element).closest<HTMLElement>("[data-stored-project]");
    if (!row) return;
    const open = () => flows.openFromList(row.dataset.storedProject!);
    showBusyWhileBlocked("Otvaram projekt…", open).catch(showError);
  });

  // Keys are plain operation names or attribute selectors. Order matters at the spread: a key in
  // settingsDialog.operations replaces the same key above it and gives way to one below.
  const operations: Operations = {
    newProject: openNewProject,
    '[data-home="project"]': openNewProject,
    '[data-home="settings"]': settingsDialog.open,
    openProject: newProjectDialog.create,
    cancelSetup: flows.cancelNewProject,
    importProject: projectFiles.onImportProjectClick,
    exportProject: projectFiles.onExportProjectClick,
    undoAction: undoLastChange,
    exportImage,
    settings: settingsDialog.open,
    ...settingsDialog.operations,
    "[data-settings-section]": ({ dataset }) => {
      // Opened before measuring, because a section that is not displayed has a clientHeight of 0
      // and would be centred whatever its length. In a window 800 high, a section of 400 is
      // centred and one of 401 is aligned at its start.
      settingsDialog.open();
      const sections = document.querySelectorAll(".settings-columns > section");
      // Any value but "customers" leads to the second section, so the order of the sections in the
      // page counts.
      const section = dataset.settingsSection === "customers" ? sections[0] : sections[1];
      // The middle of a long list would hide the fields above it.
      const block = section.clientHeight > innerHeight / 2 ? "start" : "center";
      setTimeout(() => section.scrollIntoView({ behavior: "smooth", block }));
    },
    "[data-menu-help]": ({ dataset }) =>
      showHint(
        dataset.menuHelp === "support"
          ? "Podrška: kontaktni podaci dostupni su u postavkama programa."
          : "Veltrano – projektiranje i priprema proizvodnje namještaja.",
      ),
  };
  return { operations, currentOfferPresentation: projectFiles.currentOfferPresentation };
}

/** Saves the current view at its size on screen. */
function exportImage(): void {
  try {
    // A WebGL canvas may read back blank once its frame has been shown, so the scene is drawn
    // right before the picture is taken.
    renderScene();
    const picture = workspace.renderer.domElement.toDataURL("image/png");
    downloadUrl(picture, `${safeFileName(workspace.currentProject.name)}-trenutni-pogled.png`);
  } catch (error) {
    // The cause is kept so that isRefusal can still tell a fault, such as a TypeError, from a
    // refusal.
    throw new Error(`Slika nije spremljena: ${errorText(error)}`, { cause: error });
  }
}

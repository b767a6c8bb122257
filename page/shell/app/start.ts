import { displayVersion } from "../../../package.json";
import { editorOperations } from "../../editor/view/operations";
import { startEditor } from "../../editor/view/startEditor";
import { onAfterRebuild } from "../../elements/view/rebuildScene";
import { tellNewLayoutWarnings } from "../../elements/view/tellNewLayoutWarnings";
import { fillDecorList, paintDecorSwatch } from "../../materials/view/decorField";
import { openMaterials } from "../../materials/view/openMaterials";
import { materialOperations } from "../../materials/view/operations";
import { elementPartList } from "../../partlists/elementPartList";
import { createCostReport } from "../../partlists/view/createCostReport";
import { partListOperations } from "../../partlists/view/operations";
import { createOptimizer } from "../../production/view/createOptimizer";
import { upToDateLayout } from "../../production/view/currentLayout";
import { productionOperations } from "../../production/view/operations";
import { endActiveTool } from "../../workspace/view/activeTool";
import { loadAxesChoice } from "../../workspace/view/axes";
import {
  fitCameraToProject,
  lookIntoRoom,
  restoreCameraView,
  saveCameraView,
} from "../../workspace/view/cameraViews";
import { workspaceOperations } from "../../workspace/view/operations";
import { refreshWorkspace, renderProjectSidebar } from "../../workspace/view/refreshWorkspace";
import { startWorkspace } from "../../workspace/view/startWorkspace";
import { errorText } from "../errorText";
import { safeFileName } from "../safeFileName";
import { desktop } from "../view/desktop";
import { control } from "../view/dom";
import { downloadFile, downloadUrl } from "../view/download";
import { elementContext } from "../view/elementContext";
import { installFieldMessages } from "../view/installFieldMessages";
import { showHint, startHint } from "../view/messageLine";
import { bindOperations, type Operations } from "../view/operations";
import { openPageStore } from "../view/pageStore";
import { connectProjectStore, loadStoredProject, undoLastChange } from "../view/projectStore";
import { readProjectOrElementText, writeProtectedText } from "../view/protectedFiles";
import { renderScene, startRenderLoop } from "../view/scene/renderLoop";
import {
  applyRenderQuality,
  createWorkspaceScene,
  resizeRenderer,
} from "../view/scene/workspaceScene";
import { showHomeScreen } from "../view/screens";
import { loadSettings, programSettings } from "../view/settingsStore";
import { isWorkspaceSession, markWorkspaceSession } from "../view/workspaceSession";
import { workspace } from "../view/workspaceState";
import { buildCncExportMenu } from "./buildCncExportMenu";
import { buildTopMenus } from "./buildTopMenus";
import { buildWorkspaceToolbar } from "./buildWorkspaceToolbar";
import { createNewProjectDialog } from "./createNewProjectDialog";
import { createProjectFiles } from "./createProjectFiles";
import { createProjectFlows } from "./createProjectFlows";
import { createSettingsDialog } from "./createSettingsDialog";
import { enterWorkspace, watchPauses } from "./enterWorkspace";
import { installExitQuestion } from "./installExitQuestion";
import { installPanelDragging } from "./installPanelDragging";
import { installTooltips } from "./installTooltips";
import { routeInput } from "./routeInput";

/** The program starts here: once, from top to bottom. */
async function start(): Promise<void> {
  document.title = `Veltrano v${displayVersion}`;
  // A reloaded page comes back to its room without a flash of the home screen.
  document.body.classList.toggle("home-mode", !isWorkspaceSession());
  control("viewerHint").textContent = startHint;
  buildTopMenus(document.querySelector<HTMLElement>(".topnav")!);
  buildWorkspaceToolbar(document.querySelector<HTMLElement>(".viewer-toolbar")!);
  buildCncExportMenu();
  installPanelDragging();
  installTooltips();
  installFieldMessages();
  startEditor();
  const earlyClick = keepEarlyClick();

  await openPageStore(showHint);
  await openMaterials();
  const optimizer = createOptimizer();
  const costReport = createCostReport(upToDateLayout);
  connectProjectStore({
    showHint,
    refreshWorkspace,
    projectReplaced: (reason) => {
      if (reason === "other project") optimizer.reset();
      workspace.controls.enabled = true;
      // An undo leaves the element's form open; the editing of parts ends with its element.
      const form = control("elementEditOverlay").classList;
      const isLost = form.contains("fx-fullscreen") && workspace.fxItemId === null;
      if (reason === "other project" || isLost) form.add("hidden");
    },
    showUndoSteps: (count) => {
      control<HTMLButtonElement>("undoAction").disabled = count === 0;
    },
  });
  const wasStored = await loadStoredProject();
  const { currentProject: found } = workspace;
  if (!isWorkspaceSession() || !wasStored) {
    // Damaged data is reported before the home screen clears the message line.
    const report = control("viewerHint").textContent;
    showHomeScreen();
    if (report && report !== startHint) showHint(report);
  }

  createWorkspaceScene(control<HTMLCanvasElement>("scene"));
  loadAxesChoice();
  startWorkspace();
  onAfterRebuild(tellNewLayoutWarnings);
  workspace.controls.addEventListener("end", saveCameraView);
  window.addEventListener("pagehide", saveCameraView);
  fillDecorList(control<HTMLDataListElement>("setupCorpusList"));
  fillDecorList(control<HTMLDataListElement>("setupFrontList"));

  earlyClick.stop();
  bindOperations([
    createShellOperations(costReport.render),
    workspaceOperations,
    editorOperations,
    materialOperations,
    productionOperations(optimizer),
    partListOperations(upToDateLayout, costReport),
  ]);
  new ResizeObserver(resizeRenderer).observe(control("scene").parentElement!);
  routeInput();
  startRenderLoop(onAfterRebuild);
  watchPauses();

  // The home screen is seen before the first room is built behind it.
  await new Promise(requestAnimationFrame);
  refreshWorkspace();
  if (wasStored) {
    enterWorkspace();
    desktop.shouldResumeWorkspace?.().then((wasOpen) => {
      if (!wasOpen) return;
      markWorkspaceSession(true);
      enterWorkspace();
    }, console.error);
  }
  document.body.removeAttribute("aria-busy");
  earlyClick.repeat();
  setTimeout(() => {
    // A file that was opened since has a view of its own.
    if (workspace.currentProject === found) restoreCameraView() || fitCameraToProject();
  }, 100);
}

function createShellOperations(renderCostReport: () => void): Operations {
  const flows = createProjectFlows({
    showRoom() {
      lookIntoRoom(); // the last project may have been seen from behind
      fitCameraToProject();
    },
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
    renderCostReport,
    hardwareOf: (item) => elementPartList(item, elementContext())?.hardware ?? [],
    download: downloadFile,
    chooseFile: () => control("projectFile").click(),
    projectRenamed: renderProjectSidebar,
    showOpenedProject: flows.showOpenedProject,
  });
  installExitQuestion(projectFiles.onExportProjectClick);

  const settingsDialog = createSettingsDialog({
    documentsRoot: async () => (await desktop.storageInfo?.())?.root ?? null,
    applyRenderQuality,
  });
  const settingsArrived = () => {
    applyRenderQuality(programSettings().renderQuality);
    settingsDialog.showLogo();
  };
  loadSettings(desktop, showHint, settingsArrived);
  settingsArrived();

  const openNewProject = () => {
    endActiveTool();
    flows.startNewProject(newProjectDialog.open);
  };
  control("storedProjectList").addEventListener("click", ({ target }) => {
    const row = (target as Element).closest<HTMLElement>("[data-stored-project]");
    if (row)
      flows.openFromList(row.dataset.storedProject!).catch((error) => showHint(errorText(error)));
  });

  return {
    newProject: openNewProject,
    '[data-home="project"]': openNewProject,
    '[data-home="settings"]': settingsDialog.open,
    openProject: newProjectDialog.create,
    cancelSetup: flows.cancelNewProject,
    importProject: projectFiles.onImportProjectClick,
    exportProject: projectFiles.onExportProjectClick,
    async projectFile(input) {
      const { files } = input as HTMLInputElement;
      const text = await files?.[0]?.text();
      (input as HTMLInputElement).value = ""; // the same file can be chosen again
      if (text !== undefined) await projectFiles.openProjectDocument(text);
    },
    undoAction: undoLastChange,
    exportImage,
    settings: settingsDialog.open,
    ...settingsDialog.operations,
    "[data-settings-section]": ({ dataset }) => {
      settingsDialog.open();
      const sections = document.querySelectorAll(".settings-columns > section");
      const section = dataset.settingsSection === "customers" ? sections[0] : sections[1];
      setTimeout(() => section.scrollIntoView({ behavior: "smooth", block: "center" }));
    },
    "[data-menu-help]": ({ dataset }) =>
      showHint(
        dataset.menuHelp === "support"
          ? "Podrška: kontaktni podaci dostupni su u postavkama programa."
          : "Veltrano – projektiranje i priprema proizvodnje namještaja.",
      ),
    "[data-close-document]": ({ dataset }) =>
      control(dataset.closeDocument!).classList.add("hidden"),
  };
}

/** The home screen is seen before its buttons work: the last press until then isn't lost. */
function keepEarlyClick() {
  let pressed: HTMLElement | null = null;
  const keep = ({ target }: Event) => {
    pressed = (target as Element).closest<HTMLElement>("button");
  };
  document.addEventListener("click", keep, true);
  return {
    stop: () => document.removeEventListener("click", keep, true),
    repeat: () => pressed?.click(),
  };
}

/** Saves the view as it stands, in the view's own size. */
function exportImage(): void {
  try {
    renderScene();
    const picture = workspace.renderer.domElement.toDataURL("image/png");
    downloadUrl(picture, `${safeFileName(workspace.currentProject.name)}-trenutni-pogled.png`);
  } catch (error) {
    throw new Error(`Slika nije spremljena: ${errorText(error)}`, { cause: error });
  }
}

start().catch((error) => {
  console.error(error);
  showHint(`Veltrano se nije pokrenuo: ${errorText(error)}`);
});

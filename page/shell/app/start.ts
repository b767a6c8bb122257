/*
 * Brings the page up in a fixed order: menus and page-wide handlers, the store with the last
 * project, the 3D scene, the tools that work on it, and then the first build of the room. The
 * parts meet in the shared `workspace` and in what earlier steps return, such as the cost report
 * that several later ones receive. Their operations are bound together once all of them exist. A
 * press made too early is kept and repeated at the end, and an error in any awaited step is shown
 * in the message line.
 */
import { displayVersion } from "../../../package.json";
import { startCnc } from "../../cnc/view/startCnc";
import { startEditor } from "../../editor/view/startEditor";
import { checkEditedItems } from "../../elements/checkItem";
import { setAsideBadItems } from "../../elements/setAsideBadItems";
import { drawInBatches } from "../../elements/view/batches/drawInBatches";
import { onAfterRebuild } from "../../elements/view/rebuildScene";
import { settleItems } from "../../elements/view/settleItems";
import { startMaterials } from "../../materials/view/startMaterials";
import { startPartLists } from "../../partlists/view/startPartLists";
import { dropLayout, upToDateLayout } from "../../production/view/currentLayout";
import { startProduction } from "../../production/view/startProduction";
import { startSales } from "../../sales/view/startSales";
import { fitCameraToProject, restoreCameraView } from "../../workspace/view/cameraViews";
import { refreshWorkspace } from "../../workspace/view/refreshWorkspace";
import { startWorkspace } from "../../workspace/view/startWorkspace";
import { errorText } from "../errorText";
import { desktop } from "../view/desktop";
import { control } from "../view/dom";
import { installFieldMessages } from "../view/installFieldMessages";
import { showHint, startHint } from "../view/messageLine";
import { muteBrowser } from "../view/muteBrowser";
import { bindOperations } from "../view/operations";
import { openPageStore } from "../view/pageStore";
import { leaveInList, loadStoredProject } from "../view/projectStore";
import { startRenderLoop } from "../view/scene/renderLoop";
import { createWorkspaceScene, resizeRenderer } from "../view/scene/workspaceScene";
import { showHomeScreen } from "../view/screens";
import { watchStart } from "../view/watchStart";
import { isWorkspaceSession, markWorkspaceSession } from "../view/workspaceSession";
import { workspace } from "../view/workspaceState";
import { buildTopMenus } from "./buildTopMenus";
import { buildWorkspaceToolbar } from "./buildWorkspaceToolbar";
import { enterWorkspace, watchPauses } from "./enterWorkspace";
import { installPanelDragging } from "./installPanelDragging";
import { installTooltips } from "./installTooltips";
import { routeInput } from "./routeInput";
import { startShell } from "./startShell";

/** The program starts here: once, from top to bottom. */
async function start(): Promise<void> {
  const failedBefore = watchStart();
  document.title = `Veltrano v${displayVersion}`;
  // A reloaded page comes back to its room without a flash of the home screen.
  document.body.classList.toggle("home-mode", !isWorkspaceSession());
  // This text also serves as a mark: if the line reads differently after loading, something was
  // reported.
  control("viewerHint").textContent = startHint;
  buildTopMenus(document.querySelector<HTMLElement>(".topnav")!);
  buildWorkspaceToolbar(document.querySelector<HTMLElement>(".viewer-toolbar")!);
  installPanelDragging();
  muteBrowser();
  installTooltips();
  installFieldMessages();
  const editor = startEditor(dropLayout);
  // Nothing has waited so far, so no click can come before this listener.
  const earlyClick = keepEarlyClick();

  await openPageStore(showHint);
  const materials = await startMaterials();
  // Settled before loading, because it decides whether `leaveInList` comes first.
  if (await failedBefore) leaveInList(showHint);
  const wasStored = await loadStoredProject({
    showHint,
    refreshWorkspace,
    setAsideBadItems,
    checkEditedItems,
    settleItems,
    showUndoSteps: (count) => {
      control<HTMLButtonElement>("undoAction").disabled = count === 0;
    },
  });
  // Kept to tell at the end whether another project has been opened meanwhile.
  const { currentProject: found } = workspace;
  // A reloaded workspace without a stored project also ends up on the home screen, although
  // `home-mode` was left off above.
  if (!isWorkspaceSession() || !wasStored) {
    // Damaged data is reported before the home screen clears the message line.
    const report = control("viewerHint").textContent;
    showHomeScreen();
    if (report && report !== startHint) showHint(report);
  }

  // `routeInput` and `watchPauses` take the canvas from `workspace.renderer`, so the renderer must
  // be there before they run.
  createWorkspaceScene(control<HTMLCanvasElement>("scene"));
  drawInBatches(workspace.itemRootGroup, workspace.scene);
  const partLists = startPartLists(upToDateLayout);
  const { renderCostReport } = partLists;
  const { currentOfferPresentation, ...shell } = startShell(renderCostReport);
  // Nothing waits between this and `bindOperations`, so no press is lost in between. Later presses
  // reach the operations themselves; if they were kept as well, `repeat` would run them twice.
  earlyClick.stop();
  bindOperations([
    materials,
    partLists.operations,
    startWorkspace(editor.actions),
    editor.operations,
    startProduction(renderCostReport),
    startCnc(),
    startSales({ renderCostReport, currentOfferPresentation }),
    shell.operations,
  ]);
  // An observer also reports once when it starts, not just on later changes of size.
  new ResizeObserver(resizeRenderer).observe(control("scene").parentElement!);
  routeInput();
  // Connected before the first `refreshWorkspace`, so that the first build is noticed too.
  startRenderLoop(onAfterRebuild);
  watchPauses();

  // The home screen is seen before the first room is built behind it.
  await new Promise(requestAnimationFrame);
  refreshWorkspace();
  if (wasStored) {
    enterWorkspace();
    // Not awaited: the start goes on, and a failed answer is just logged. Where the host lacks
    // this function, the whole chain is skipped.
    desktop.shouldResumeWorkspace?.().then((wasOpen) => {
      if (!wasOpen) return;
      // Has to come first, since `enterWorkspace` does nothing outside a workspace session.
      markWorkspaceSession(true);
      enterWorkspace();
    }, console.error);
  }
  document.body.removeAttribute("aria-busy");
  // The room is built and the operations are bound by now, so the press acts like a fresh one.
  earlyClick.repeat();
  // The stored camera view goes first; the project is fitted to the window if there was none to
  // restore.
  setTimeout(() => {
    // A file that was opened since has a view of its own.
    if (workspace.currentProject === found) restoreCameraView() || fitCameraToProject();
  }, 100);
}

/** The home screen is seen before its buttons work: the last press until then isn't lost. */
function keepEarlyClick() {
  let pressed: HTMLElement | null = null;
  const keep = ({ target }: Event) => {
    // A click beside the buttons gives null and so cancels an earlier press.
    pressed = (target as Element).closest<HTMLElement>("button");
  };
  // Listening in the capture phase catches the click before a handler further down can stop it.
  document.addEventListener("click", keep, true);
  return {
    stop: () => document.removeEventListener("click", keep, true),
    repeat: () => pressed?.click(),
  };
}

// Catches what fails in `start` up to its end; the camera timer and the resume question run apart
// from it.
start().catch((error) => {
  console.error(error);
  showHint(`Veltrano se nije pokrenuo: ${errorText(error)}`);
});

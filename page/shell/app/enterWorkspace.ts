import { refreshWorkspace } from "../../workspace/view/refreshWorkspace";
import { desktop } from "../view/desktop";
import { control } from "../view/dom";
import { commitProject } from "../view/projectStore";
import { lightByDay } from "../view/scene/lightByDay";
import { renderScene, wakeView } from "../view/scene/renderLoop";
import { resizeRenderer } from "../view/scene/workspaceScene";
import { isHomeScreen, showWorkspace } from "../view/screens";
import { isWorkspaceSession } from "../view/workspaceSession";
import { workspace } from "../view/workspaceState";

const isOpen = () => workspace.currentProject.id !== undefined && isWorkspaceSession();

/**
 * Shows and draws the workspace when this window has it open. The layout or the graphics card may need
 * a moment after a pause, so it is tried again; typed values and running tools stay as they are.
 */
export function enterWorkspace(): void {
  if (!isOpen()) return;
  showAgain();
  requestAnimationFrame(() => requestAnimationFrame(showAgain));
  setTimeout(showAgain, 250);
  setTimeout(showAgain, 1000);
}

let contextWasLost = false;

function showAgain(): void {
  // The user may have gone elsewhere since.
  if (!isOpen()) return;
  // Only when it is hidden: a drag or a drawing tool holds the camera.
  if (isHomeScreen()) showWorkspace();
  const view = control("scene").parentElement!;
  if (view.clientWidth < 2 || view.clientHeight < 2) return;
  const { renderer, currentProject, itemRootGroup, controls } = workspace;
  if (renderer.getContext().isContextLost()) {
    contextWasLost = true;
    renderer.forceContextRestore();
    return;
  }
  resizeRenderer();
  const isSceneMissing = itemRootGroup.children.length === 0 && currentProject.items.length > 0;
  // Pictures that the card itself had drawn are gone with its memory.
  if (contextWasLost) lightByDay(workspace.scene, renderer);
  if (contextWasLost || isSceneMissing) refreshWorkspace();
  contextWasLost = false;
  controls.update();
  wakeView();
  renderScene();
}

const throttleMs = 400;
let lastResume = 0;

function resumeThrottled(): void {
  const now = Date.now();
  if (now - lastResume < throttleMs) return;
  lastResume = now;
  if (!document.hidden) enterWorkspace();
}

/** Stores the project first, in case the window closes or the computer stops during the pause. */
function storeBeforePause(): void {
  if (isOpen()) commitProject(false);
}

export function watchPauses(): void {
  const canvas = workspace.renderer.domElement;
  document.addEventListener("visibilitychange", () => {
    if (document.hidden) storeBeforePause();
    else enterWorkspace();
  });
  canvas.addEventListener("webglcontextlost", (event) => {
    event.preventDefault(); // else it can't be restored
    contextWasLost = true;
    storeBeforePause();
  });
  canvas.addEventListener("webglcontextrestored", resumeThrottled);
  for (const name of ["focus", "pageshow", "resize"])
    window.addEventListener(name, resumeThrottled);
  document.addEventListener("resume", resumeThrottled);
  desktop.onSystemPause?.(storeBeforePause);
  desktop.onSystemResume?.(enterWorkspace);
}

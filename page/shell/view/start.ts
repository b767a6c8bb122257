/*
 * Opens the page straight in the workspace, without the home screen, and draws it frame after
 * frame. The scene must be created before the first `renderFrame`, which uses the renderer, camera
 * and controls set by it.
 */
import { rebuildScene } from "../../elements/view/rebuildScene";
import { control } from "./dom";
import { bindOperations } from "./operations";
import { buildTopMenus } from "./topMenus";
import { createWorkspaceScene, resizeRenderer } from "./workspaceScene";
import { workspace } from "./workspaceState";
import { buildWorkspaceToolbar } from "./workspaceToolbar";

buildTopMenus(document.querySelector<HTMLElement>(".topnav")!);
buildWorkspaceToolbar(document.querySelector<HTMLElement>(".viewer-toolbar")!);
createWorkspaceScene(control<HTMLCanvasElement>("scene"));
bindOperations([]);
rebuildScene();
new ResizeObserver(resizeRenderer).observe(control("scene").parentElement!);
document.body.classList.remove("home-mode");
control("homeOverlay").classList.add("hidden");

function renderFrame() {
  // Requested before drawing, so an error in one frame doesn't end the loop.
  requestAnimationFrame(renderFrame);
  workspace.controls.update();
  workspace.renderer.render(workspace.scene, workspace.camera);
}
renderFrame();

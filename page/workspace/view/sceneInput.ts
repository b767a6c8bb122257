import { isEditableTarget } from "../../shell/view/dom";
import { errorText, showHint } from "../../shell/view/messageLine";
import { wakeView } from "../../shell/view/renderLoop";
import { workspace } from "../../shell/view/workspaceState";
import { connectToolEndings } from "./activeTool";
import { editorActions } from "./editorActions";
import { itemById } from "./itemPoints";
import { ScenePointer, type SceneTool } from "./sceneTool";
import { updateSelectedElementLabel } from "./selection";

type PointerStep = "press" | "move" | "release" | "doubleClick";

/** The one way from the 3D view's pointer to the tools: each event goes down the list until one takes it. */
export function installSceneInput(tools: readonly SceneTool[]): void {
  const view = workspace.renderer.domElement;
  connectToolEndings(tools.map((tool) => (next) => tool.end?.(next)));

  const route = (event: MouseEvent, step: PointerStep) => {
    // While the pressed wheel turns the view, every tool waits.
    if (step === "move" && event.buttons & 4) return;
    const pointer = new ScenePointer(event);
    try {
      if (tools.some((tool) => tool[step]?.(pointer))) wakeView();
    } catch (error) {
      console.error(error);
      showHint(errorText(error));
    }
  };
  // In the capture phase: a drag holds the camera before its controls, on the same surface, see the press.
  const listen = (
    name: "pointerdown" | "pointermove" | "pointerup" | "dblclick",
    step: PointerStep,
  ) => view.addEventListener(name, (event) => route(event, step), true);
  view.addEventListener("pointerdown", takeFocus, true);
  view.addEventListener("wheel", freeCamera, { capture: true, passive: true });
  listen("pointerdown", "press");
  listen("pointermove", "move");
  listen("pointerup", "release");
  listen("dblclick", "doubleClick");
  for (const name of ["pointercancel", "lostpointercapture"]) {
    view.addEventListener(name, () => {
      for (const tool of tools) tool.interrupt?.();
    });
  }
  view.addEventListener("pointerleave", () => {
    for (const tool of tools) tool.leave?.();
  });

  view.addEventListener("dragover", (event) => {
    if (!event.dataTransfer?.types.includes(paletteDragType)) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = "copy";
  });
  view.addEventListener("drop", (event) => {
    const kind = event.dataTransfer?.getData(paletteDragType);
    if (!kind) return;
    event.preventDefault();
    void dropPaletteElement(new ScenePointer(event), kind);
  });
}

/** A field that is being typed into keeps its value and gives the view back its keys. */
function takeFocus() {
  if (isEditableTarget(document.activeElement)) (document.activeElement as HTMLElement).blur();
  freeCamera();
}

/** The focus in a field holds the camera, but over the view the wheel zooms all the same. */
function freeCamera() {
  const { controls, moveTool, activeDrawingTool } = workspace;
  controls.enabled = !moveTool?.active && activeDrawingTool === null;
}

const paletteDragType = "text/ombrel-element";

/** An element drawn from the palette is set down where it was dropped, an accessory into its element. */
async function dropPaletteElement(pointer: ScenePointer, kind: string): Promise<void> {
  const target = itemById(pointer.hits[0]?.object.userData.itemId);
  if (kind.startsWith("accessory") && target) workspace.currentProject.selected = target.id;
  const floor = pointer.on(workspace.floorPlane);
  workspace.nextElementDropPoint = floor && { x: floor.x, z: floor.z };
  try {
    await editorActions.addElement(kind);
  } catch (error) {
    showHint(errorText(error));
  } finally {
    workspace.nextElementDropPoint = null;
    updateSelectedElementLabel();
  }
}

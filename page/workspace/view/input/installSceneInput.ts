import { paletteDragType } from "../../../elements/palette";
import { isEditableTarget } from "../../../shell/view/dom";
import { showError } from "../../../shell/view/messageLine";
import { updateCameraControls } from "../../../shell/view/updateCameraControls";
import { workspace } from "../../../shell/view/workspaceState";
import { connectToolEndings } from "../activeTool";
import { editorActions } from "../editorActions";
import { itemById } from "../itemPoints";
import { ScenePointer, type SceneTool } from "../sceneTool";
import { selectItem } from "../selection/selection";

type PointerStep = "press" | "move" | "release" | "doubleClick";

/**
 * Routes the 3D view's pointer events to the tools: each event goes down the list until a tool
 * handles it.
 */
export function installSceneInput(tools: readonly SceneTool[]): void {
  const view = workspace.renderer.domElement;
  connectToolEndings(tools.map((tool) => (next) => tool.end?.(next)));

  const route = (event: MouseEvent, step: PointerStep) => {
    // While the pressed wheel turns the view, every tool waits.
    if (step === "move" && event.buttons & 4) return;
    const pointer = new ScenePointer(event);
    try {
      tools.some((tool) => tool[step]?.(pointer));
    } catch (error) {
      showError(error);
    }
  };
  // Registered in the capture phase, so that a drag disables the orbit controls before they get the
  // press.
  const listen = (
    name: "pointerdown" | "pointermove" | "pointerup" | "dblclick",
    step: PointerStep,
  ) => view.addEventListener(name, (event) => route(event, step), true);
  view.addEventListener("pointerdown", blurFocusedField, true);
  view.addEventListener("wheel", enableCameraControls, { capture: true, passive: true });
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
  // The toolbar and the readout float over the room, so they take a drop too.
  acceptPaletteDrops(view.parentElement!);
}

function acceptPaletteDrops(viewer: HTMLElement): void {
  // The browser discards a drop unless the page's last answer accepted it. After a quick drag, that is
  // the answer to "dragenter".
  for (const name of ["dragenter", "dragover"] as const) {
    viewer.addEventListener(name, (event) => {
      if (!event.dataTransfer?.types.includes(paletteDragType)) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = "copy";
    });
  }
  viewer.addEventListener("drop", (event) => {
    const kind = event.dataTransfer?.getData(paletteDragType);
    if (!kind) return;
    event.preventDefault();
    dropPaletteElement(new ScenePointer(event), kind);
  });
}

/** Blurs a focused field, which keeps its value, so that the view gets the keys again. */
function blurFocusedField() {
  if (isEditableTarget(document.activeElement)) (document.activeElement as HTMLElement).blur();
  enableCameraControls();
}

/** A focused field disables the orbit controls, but over the view the wheel must still zoom. */
function enableCameraControls() {
  updateCameraControls({ ignoreFocus: true });
}

/**
 * An accessory goes into the element on which it was dropped, anything else to that place on the floor.
 * A drop on a wall refers to that wall: the floor under the pointer lies far behind it.
 */
function dropPaletteElement(pointer: ScenePointer, kind: string): void {
  const items = pointer.hits.map(({ object }) => itemById(object.userData.itemId));
  const wallHit = items.findIndex((item) => item?.type === "wall");
  if (kind.startsWith("accessory")) {
    if (items[0]) selectItem(items[0].id);
  } else if (wallHit >= 0) workspace.lastWallId = items[wallHit]!.id;
  const place = pointer.hits[wallHit]?.point ?? pointer.on(workspace.floorPlane);
  workspace.nextElementDropPoint = place && { x: place.x, z: place.z };
  try {
    editorActions.addElement(kind);
  } finally {
    workspace.nextElementDropPoint = null;
  }
}

import { elementById } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import { updateCameraControls } from "../../shell/view/updateCameraControls";
import { workspace } from "../../shell/view/workspaceState";
import type { DrawingKind } from "../drawingTool";
import { resetOperationValue, showOperationReadout } from "./input/operationReadout";
import { emptyGroup } from "./sceneMarks";

/** Tools that stay on until another one is chosen; the view's `data-tool` gives them their cursor. */
export type ToolName = keyof typeof buttons | DrawingKind;

/** A drawing tool's name is the id of its button. */
const buttons = {
  move: "chooseMove",
  rotate: "chooseRotate",
  measure: "measureTool",
  erase: "erasePartTool",
};

type Ending = (next: ToolName | null) => void;
let endings: readonly Ending[] = [];

/** Sets the callback that resets the tools when another one begins. */
export function connectToolEndings(all: readonly Ending[]): void {
  endings = all;
}

/** One tool at a time: the active tool and its operation end first. */
export function switchTool(tool: ToolName | null): void {
  for (const end of endings) end(tool);
  workspace.transformMode = tool === "move" ? "translate" : tool === "rotate" ? "rotate" : null;
  workspace.measuringOn = tool === "measure";
  workspace.eraserOn = tool === "erase";
  workspace.snapCandidateId = null;
  updateCameraControls();
  for (const group of ["measureDraftGroup", "snapPreviewGroup", "anchorMarkerGroup"] as const) {
    emptyGroup(workspace[group]);
  }
  for (const [name, id] of Object.entries(buttons)) {
    elementById(id)?.classList.toggle("active", name === tool);
  }
  const view = workspace.renderer.domElement;
  view.classList.toggle("measuring", tool === "measure");
  if (tool) view.dataset.tool = tool;
  else delete view.dataset.tool;
  resetOperationValue();
  showOperationReadout(tool === "move" || tool === "rotate" || tool === "measure" ? tool : null);
}

/** Ends every tool. Finished measurements and guides stay. */
export function endActiveTool(hint = "Alat je završen."): void {
  switchTool(null);
  showHint(hint);
}

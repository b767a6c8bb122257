/*
 * Maps the names of the 3D view's controls to the actions they run, most of them imported from the
 * tools and view helpers. Keys in brackets are attribute selectors for groups of controls, whose
 * handlers read the choice from the `dataset` of the control passed in. Mirroring is done here: it
 * changes the selected item and commits the edit.
 */
import type { Axis } from "../../elements/geometry";
import { control } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import type { Operations } from "../../shell/view/operations";
import { toggleAxes } from "./axes";
import { fitCameraToProject, lookIntoRoom } from "./cameraViews";
import {
  activateMoveTool,
  chooseOperationAxis,
  commitOperationValue,
} from "./input/applyOperationValue";
import { selectedItem } from "./itemPoints";
import { toggleSelectedElementOpen } from "./openState";
import { commitEdit } from "./refreshWorkspace";
import { drawingOperations } from "./tools/drawing";
import { toggleEraseTool } from "./tools/eraser";
import { toggleMeasureTool } from "./tools/measuringTape";
import { activateRotateTool } from "./tools/rotateTool";
import { toggleOutlines, toggleWireframe } from "./viewAids";

/** The controls of the 3D view. */
export const workspaceOperations: Operations = {
  ...drawingOperations,
  fitView: fitCameraToProject,
  frontView: lookIntoRoom,
  wireframeView: toggleWireframe,
  toggleAxes,
  toggleEdges: toggleOutlines,
  openDrawers: toggleSelectedElementOpen,
  chooseMove: activateMoveTool,
  chooseRotate: activateRotateTool,
  measureTool: toggleMeasureTool,
  headerMeasure: toggleMeasureTool,
  erasePartTool: toggleEraseTool,
  "[data-operation-axis]": ({ dataset }) => chooseOperationAxis(dataset.operationAxis as Axis),
  applyOperationValue: commitOperationValue,
  flipTool() {
    const panel = control("flipPanel");
    panel.hidden = !panel.hidden;
  },
  "[data-flip-axis]": ({ dataset }) => toggleItemFlip(dataset.flipAxis as "X" | "Y" | "Z"),
};

/** Toggles the mirroring of the selected element, in place. */
function toggleItemFlip(axis: "X" | "Y" | "Z"): void {
  const item = selectedItem();
  if (!item) return;
  const member = `flip${axis}` as const;
  // A flag that was never set counts as off, so the first toggle turns it on.
  item[member] = !item[member];
  // Has to follow the change, because it stores the project as an undo step and redraws from it.
  commitEdit();
  showHint(`${item.name ?? "Element"} · Flip ${axis} ${item[member] ? "uključen" : "isključen"}.`);
}

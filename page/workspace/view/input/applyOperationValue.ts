/*
 * Applies the number in the readout to the measurement, move or turn it belongs to. A drag or
 * draft in progress gets the number first, and only if there is none does the selected item change
 * directly. Such direct moves count from `workspace.moveOrigin`, which is set when an axis is
 * chosen or the move tool is switched on and is kept after each move, so that a second number
 * corrects the first.
 */
import { hasAutoLayout, leaveAutoLayout } from "../../../elements/families/runs/leaveAutoLayout";
import type { Axis, Point3 } from "../../../elements/geometry";
import { sixDecimals } from "../../../shell/arithmetic";
import { plainNumber } from "../../../shell/numbers";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { showError, showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { dominantAxis } from "../../axis";
import { moveRefusal } from "../../moveRefusal";
import { switchTool } from "../activeTool";
import { commitGuide } from "../guides/guideDraft";
import { selectedItem } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import { confirmAnchorDrag } from "../tools/anchorDrag";
import { itemMover, placeOf } from "../tools/itemMover";
import { finishMeasurement, isMeasuring, toggleMeasureAxis } from "../tools/measuringTape";
import { finishTurn } from "../tools/rotateTool";
import {
  activeOperation,
  clearTypedValue,
  isOperationValueTyped,
  readOperationValue,
  showOperationReadout,
} from "./operationReadout";

/**
 * Enter or the readout's button: applies the typed value. Without one it confirms the operation in
 * progress, and otherwise changes nothing.
 */
export function commitOperationValue(): void {
  if (!isOperationValueTyped()) {
    // Each call reports whether it had something to confirm, and the first that did ends the
    // chain. The order therefore decides which operation gets the Enter.
    if (activeOperation.type === "measure" && finishMeasurement())
      showHint("Mjera je zabilježena.");
    else if (!commitGuide() && !itemMover.commit() && !confirmAnchorDrag()) finishTurn();
    return;
  }
  const value = readOperationValue();
  // An unfinished entry such as a lone minus sign stays in the field, still marked as typed, so
  // the user can go on with it.
  if (!Number.isFinite(value)) return;
  try {
    if (!applyValue(value)) return;
  } catch (error) {
    showError(error);
    return;
  }
  // The next digit begins a new number.
  const { type, axis, value: shown } = activeOperation;
  // Has to precede the readout call, which does not rewrite the field while a value counts as
  // typed. The value shown is the one that the operation left: an item turned to 44.6 shows 45.
  clearTypedValue();
  showOperationReadout(type, shown, axis);
}

function applyValue(value: number): boolean {
  const { type, axis } = activeOperation;
  if (type === "measure") {
    // With neither a measurement nor a guide draft this is false, and the typed number remains.
    if (!finishMeasurement(value)) return commitGuide(value);
    showHint("Mjera je zabilježena.");
    return true;
  }
  const item = selectedItem();
  if (!item) return false;
  const refusal = moveRefusal(item);
  // In part editing, a drag moves a single part, which any element allows.
  if (refusal && !itemMover.active) {
    showHint(refusal);
    // A refused move counts as handled, so the typed number is cleared after the hint.
    return true;
  }
  if (type === "move") {
    // The drag in progress takes the distance if there is one; moving the item here as well would
    // apply it twice.
    const wasDragged = itemMover.commitDistance(value, axis) || confirmAnchorDrag(value, axis);
    if (!wasDragged) moveItemBy(item, value, axis);
    return true;
  }
  if (type === "rotate") {
    if (!finishTurn(value)) rotateItemTo(item, value);
    return true;
  }
  return false;
}

/** The distance always counts from where the move began: 100 and then 50 end at 50. */
function moveItemBy(item: ProjectItem, value: number, chosenAxis: Axis | null) {
  // An automatic run has not moved yet, but gets the place of its remaining board here.
  if (hasAutoLayout(item)) workspace.moveOrigin = null;
  const warning = leaveAutoLayout(item);
  // Read only after the automatic layout is left, since that step can give the item its place.
  const current = placeOf(item);
  const origin = workspace.moveOrigin ?? current;
  const delta = { x: current.x - origin.x, y: current.y - origin.y, z: current.z - origin.z };
  const axis = chosenAxis ?? dominantAxis(delta);
  // Puts the item back at the origin on all three axes before setting the chosen one. With X
  // chosen, an origin at 500 and the item dragged to 620, typing 100 gives 600, and typing 50 next
  // gives 550.
  if (axis) Object.assign(item, origin, { [axis]: sixDecimals(origin[axis] + value) });
  else Object.assign(item, pointAlong(origin, delta, value));
  workspace.moveOrigin = origin;
  commitEdit();
  showOperationReadout("move", value, axis);
  const name = axis ? ` ${axis.toUpperCase()}` : "";
  showHint(warning || `Pomak${name}: ${plainNumber(value)} mm.`);
}

function pointAlong(origin: Point3, delta: Point3, distance: number): Point3 {
  const length = Math.hypot(delta.x, delta.y, delta.z);
  // An item that has not moved has no direction yet, so it goes along X. Otherwise a delta of (30,
  // 0, 40) has length 50, and a distance of 100 doubles it to (60, 0, 80).
  const direction = length === 0 ? { x: 1, y: 0, z: 0 } : delta;
  const scale = distance / (length || 1);
  return {
    x: sixDecimals(origin.x + direction.x * scale),
    y: sixDecimals(origin.y + direction.y * scale),
    z: sixDecimals(origin.z + direction.z * scale),
  };
}

function rotateItemTo(item: ProjectItem, value: number) {
  const warning = leaveAutoLayout(item);
  // The value is the new angle itself, in whole degrees, and is not added to the old one.
  item.rotation = Math.round(value);
  commitEdit();
  showOperationReadout("rotate", item.rotation);
  if (warning) showHint(warning);
}

/** The X, Y and Z of the readout: hold a measurement on an axis, or move along it. */
export function chooseOperationAxis(axis: Axis): void {
  if (workspace.measuringOn) {
    // Changing the axis keeps the length of a measurement in progress; before one has begun, the
    // readout starts at 0.
    const length = isMeasuring() ? activeOperation.value : 0;
    showOperationReadout("measure", length, toggleMeasureAxis(axis));
    return;
  }
  const item = selectedItem();
  if (!item) return;
  switchTool("move");
  // Typed distances count from here on, so choosing an axis again makes the item's present place
  // the new start.
  workspace.moveOrigin = placeOf(item);
  showOperationReadout("move", 0, axis, true);
  showHint(
    axis === "y"
      ? "Y os: povuci gore/dolje ili upiši visinu pomaka."
      : `Odabrana je ${axis.toUpperCase()} os pomicanja.`,
  );
}

export function activateMoveTool(): void {
  if (workspace.transformMode === "translate") {
    switchTool(null);
    showHint("Odabir");
    return;
  }
  switchTool("move");
  const item = selectedItem();
  // With nothing selected the origin is cleared, and a later typed move starts from the place the
  // item has then.
  workspace.moveOrigin = item ? placeOf(item) : null;
  showHint("Pomakni: dotakni bilo koji objekt lijevom tipkom i povuci ga.");
}

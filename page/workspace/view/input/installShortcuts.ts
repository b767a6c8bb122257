import { axes } from "../../../elements/geometry";
import { topModal } from "../../../shell/view/createModal";
import { elementById, isEditableTarget } from "../../../shell/view/dom";
import { undoLastChange } from "../../../shell/view/projectStore";
import { isWorkspaceCovered } from "../../../shell/view/screens";
import { workspace } from "../../../shell/view/workspaceState";
import { endActiveTool } from "../activeTool";
import { editorActions } from "../editorActions";
import { dropGuideDraft, hasGuideDraft } from "../guides/guideDraft";
import { cancelAnchorDrag } from "../tools/anchorDrag";
import { toggleEraseTool } from "../tools/eraser";
import { itemMover } from "../tools/itemMover";
import { activateMeasuringTape, isMeasuring, toggleMeasureAxis } from "../tools/measuringTape";
import { activateRotateTool, isTurning } from "../tools/rotateTool";
import { commitOperationValue } from "./applyOperationValue";
import { installKeystrokeRepair } from "./installKeystrokeRepair";
import {
  activeOperation,
  connectOperationField,
  deleteFromReadout,
  isOperationValueTyped,
  typeIntoReadout,
} from "./operationReadout";

/**
 * Installs the page's key handlers, once at the start. They run in this order until one returns true.
 */
export function installShortcuts(): void {
  // Choosing a suggestion of a field fires a keydown event without a key.
  const dropNoKey = (event: KeyboardEvent) =>
    event.key === undefined && event.stopImmediatePropagation();
  window.addEventListener("keydown", dropNoKey, true);
  installKeystrokeRepair();
  connectOperationField();
  for (const take of [typeOperationValue, routeEnterInEditors, cancelOnEscape]) {
    document.addEventListener(
      "keydown",
      (event) => {
        if (!take(event)) return;
        event.preventDefault();
        event.stopImmediatePropagation();
      },
      true,
    );
  }
  document.addEventListener("keydown", lockMeasureAxis);
  document.addEventListener("keydown", handleGlobalShortcuts);
}

const isPlain = ({ ctrlKey, metaKey, altKey }: KeyboardEvent) => !ctrlKey && !metaKey && !altKey;
const isPlainEnter = (event: KeyboardEvent) =>
  event.key === "Enter" && isPlain(event) && !event.shiftKey && !event.isComposing;

/** A modal dialog handles its own keys, and a focused button in any dialog its own Enter. */
function handlesOwnKeys(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false;
  return target.closest("dialog, [role=dialog] :is(button, a)") !== null;
}

/** While a tool is on, a number typed anywhere goes into the operation readout. */
function typeOperationValue(event: KeyboardEvent): boolean {
  const { key, target, isComposing } = event;
  if (activeOperation.type === null || isComposing || !isPlain(event)) return false;
  if (isEditableTarget(target) || handlesOwnKeys(target) || isWorkspaceCovered()) return false;
  if (/^[\d.,-]$/.test(key)) typeIntoReadout(key);
  else if (key === "Backspace" && isOperationValueTyped()) deleteFromReadout();
  else if (key === "Enter") commitOperationValue();
  else return false;
  return true;
}

function routeEnterInEditors(event: KeyboardEvent): boolean {
  const { target } = event;
  if (!isPlainEnter(event) || !(target instanceof Element) || handlesOwnKeys(target)) return false;
  if (target instanceof HTMLInputElement && editorActions.commitSizeField(target)) {
    target.focus();
    target.select();
    return true;
  }
  if (target.closest("#operationReadout")) {
    commitOperationValue();
    return true;
  }
  const applyPartEdit = elementById("applyPartEdit");
  if (!applyPartEdit || !target.closest("#elementEditOverlay")) return false;
  applyPartEdit.click();
  return true;
}

/** Escape cancels the operation in progress and restarts its tool. The eraser is switched off. */
function cancelOnEscape({ key }: KeyboardEvent): boolean {
  if (key !== "Escape" || isWorkspaceCovered()) return false;
  if (itemMover.active) itemMover.cancel();
  else if (workspace.isAnchorDragging) cancelAnchorDrag();
  else if (workspace.activeDrawingTool) endActiveTool("Crtanje je prekinuto.");
  else if (hasGuideDraft()) dropGuideDraft();
  else if (isTurning()) activateRotateTool();
  else if (isMeasuring()) activateMeasuringTape();
  else if (workspace.eraserOn) toggleEraseTool();
  else return false;
  return true;
}

function lockMeasureAxis(event: KeyboardEvent): void {
  const axis = axes.find((name) => name === event.key.toLowerCase());
  if (!axis || !workspace.measuringOn || !isMeasuring() || isEditableTarget(event.target)) return;
  event.preventDefault();
  event.stopPropagation();
  toggleMeasureAxis(axis);
}

/** Enter presses the button of the first of these dialogs that is open: the last one can be covered. */
const defaultButtons = [
  ["setupOverlay", ["openProject"]],
  ["offerOverlay", ["saveOffer"]],
  ["invoiceOverlay", ["saveInvoice"]],
  ["elementEditOverlay", ["applyPartEdit", "saveElementChanges"]],
] as const;

/** Ctrl+Z undoes the last change, also while typing; Enter presses the open dialog's main button. */
function handleGlobalShortcuts(event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, target } = event;
  if ((ctrlKey || metaKey) && key.toLowerCase() === "z") {
    if (belongsToField(target)) return;
    event.preventDefault();
    void undoLastChange();
    return;
  }
  // A focused button or link handles Enter itself.
  if (!isPlainEnter(event) || !(target instanceof Element)) return;
  if (target.closest("textarea, button, a")) return;
  const button = defaultButton();
  if (!button || button.disabled) return;
  event.preventDefault();
  button.click();
}

/** While a dialog hides the project, Ctrl+Z belongs to the focused field. */
function belongsToField(target: EventTarget | null): boolean {
  if (isWorkspaceCovered()) return true;
  const isInReadout = target instanceof Element && target.closest("#operationReadout") !== null;
  return workspace.fxItemId !== null && isEditableTarget(target) && !isInReadout;
}

function defaultButton(): HTMLButtonElement | null {
  const modal = topModal();
  for (const [overlay, buttons] of defaultButtons) {
    if (modal ? modal.id !== overlay : !elementById(overlay)?.checkVisibility()) continue;
    const found = buttons
      .map((id) => elementById<HTMLButtonElement>(id))
      .find((button) => button?.checkVisibility());
    return found ?? null;
  }
  if (!elementById("editor")?.contains(document.activeElement)) return null;
  return elementById<HTMLButtonElement>("saveElementChanges");
}

import type { FormField } from "../../elements/fields/formField";
import { elementContext } from "../../elements/view/elementContext";
import { requestRebuild } from "../../elements/view/rebuildScene";
import { settleAnew } from "../../elements/view/settleItems";
import { clamp } from "../../shell/arithmetic";
import { cloneRecord } from "../../shell/cloneRecord";
import { errorText } from "../../shell/errorText";
import { formatNumber, readNumber } from "../../shell/numbers";
import type { ProjectItem, ProjectRecord } from "../../shell/project/projectRecord";
import { el, control as pageControl } from "../../shell/view/dom";
import { showRefusal } from "../../shell/view/installFieldMessages";
import { showHint } from "../../shell/view/messageLine";
import { commitProject } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import { itemById, selectedItem } from "../../workspace/view/itemPoints";
import { renderProjectSidebar } from "../../workspace/view/refreshWorkspace";
import { updateSelectedElementLabel } from "../../workspace/view/selection/updateSelectedElementLabel";
import { changeElement, replaceContents } from "../changeElement";
import { elementForm } from "../elementForm";
import {
  createControl,
  type FormControl,
  isChanged,
  paintSwatch,
  shapeOf,
  showValue,
  textOf,
  updateControl,
} from "./formControls";

let controls = new Map<string, FormControl>();
/** The item that the form shows. */
let shown: { project: ProjectRecord; itemId: string } | null = null;
/** Lasts while one field has the focus; its live changes share one undo step. */
let editSession: {
  fieldId: string;
  before: ProjectItem;
  applied: string;
  hasUndoStep: boolean;
} | null = null;

const fields = el("div", { className: "element-fields" });
const buttons = el(
  "footer",
  {},
  el("button", { id: "deleteItem", type: "button", className: "danger" }, "Ukloni iz projekta"),
  el(
    "button",
    { id: "saveElementChanges", type: "button", className: "primary" },
    "Spremi promjene",
  ),
);
const empty = el("p", { className: "form-empty" }, "Odaberi dio projekta");

/** Puts the form into its card. The arguments are the callbacks of its two buttons. */
export function installElementForm(save: () => void, remove: (itemId: string) => void): void {
  buttons.children[0].addEventListener("click", () => shown && remove(shown.itemId));
  buttons.children[1].addEventListener("click", save);
  pageControl("editorPopup").append(empty, fields, buttons);

  fields.addEventListener("focusin", ({ target }) => startEditSession(controlOf(target)));
  fields.addEventListener("input", (event) =>
    onInput(controlOf(event.target), event as InputEvent),
  );
  fields.addEventListener("change", ({ target }) => {
    const control = controlOf(target);
    if (control && !isTyped(control.field)) apply(control);
  });
  // Typed text is applied on focusout. The browser fires no "change" event when the user presses
  // Enter and then types the original text again.
  fields.addEventListener("focusout", ({ target }) => {
    if (target === document.activeElement) return; // only the window lost the focus
    const control = controlOf(target);
    if (control) apply(control);
    editSession = null;
  });
  fields.addEventListener("click", ({ target }) => {
    const field = controlOf(target)?.field;
    if (field?.kind === "button") pressButton(field);
  });
  fields.addEventListener("keydown", onKeyDown);
}

const controlOf = (target: EventTarget | null) =>
  target instanceof Element ? controls.get(target.id) : undefined;

const isTyped = ({ kind }: FormField) => ["text", "number", "decor"].includes(kind);

const isFormOpen = () =>
  !pageControl("elementEditOverlay").classList.contains("hidden") && workspace.fxItemId === null;

/** Shows the selected element. Reused controls keep their focus and their unapplied text. */
export function renderElementEditor(): void {
  if (!isFormOpen()) {
    clearRefusal();
    shown = null;
    return;
  }
  const item = selectedItem();
  for (const part of [fields, buttons]) part.hidden = !item;
  empty.hidden = item !== undefined;
  showTitle(item);

  const project = workspace.currentProject;
  if (shown?.itemId !== item?.id) controls = new Map();
  if (shown?.itemId !== item?.id || shown?.project !== project) {
    editSession = null;
    shown = item ? { project, itemId: item.id } : null;
  }
  if (item) renderFields(item);
  startEditSession(controlOf(document.activeElement));
}

function showTitle(item: ProjectItem | undefined) {
  pageControl("elementEditTitle").textContent = item
    ? `Uređivanje elementa ${item.name ?? ""}`
    : "Uredi element";
}

function renderFields(item: ProjectItem) {
  const focused = controlOf(document.activeElement);
  const kept = controls;
  controls = new Map();
  const cells: Element[] = [];
  elementForm(item, elementContext()).forEach((group, index) => {
    if (index > 0) cells.push(separator(index));
    for (const field of group) {
      const control = keptControl(kept.get(field.id), field) ?? createControl(field);
      controls.set(field.id, control);
      cells.push(control.cell);
    }
  });
  replaceCells(cells);
  // A select whose options changed was recreated, so give it the focus back.
  if (focused?.input?.isConnected === false) controls.get(focused.field.id)?.input?.focus();
}

function keptControl(control: FormControl | undefined, field: FormField) {
  if (control?.shape !== shapeOf(field)) return null;
  updateControl(control, field);
  return control;
}

const separators: HTMLElement[] = [];
function separator(index: number): HTMLElement {
  separators[index] ??= el("hr");
  return separators[index];
}

/** Leaves reused cells in place: moving one would take the focus from its field. */
function replaceCells(cells: readonly Element[]) {
  const staying = new Set(cells);
  for (const cell of [...fields.children]) if (!staying.has(cell)) cell.remove();
  cells.forEach((cell, index) => {
    const there = fields.children[index];
    if (there !== cell) fields.insertBefore(cell, there ?? null);
  });
}

function startEditSession(control: FormControl | undefined) {
  const item = itemById(shown?.itemId);
  if (!control || !item || editSession?.fieldId === control.field.id) return;
  const { field, applied } = control;
  editSession = { fieldId: field.id, before: cloneRecord(item), applied, hasUndoStep: false };
}

/** Handles each keystroke. */
function onInput(control: FormControl | undefined, { inputType }: InputEvent) {
  if (!control?.input) return;
  const { kind, live, isSize } = control.field;
  if (kind === "decor") paintSwatch(control.input);
  // A decor picked from the suggestions is final, and so is a size restored by the field's undo.
  const isChosen =
    (kind === "decor" && (!inputType || inputType === "insertReplacementText")) ||
    (isSize && inputType?.startsWith("history"));
  if (isChosen) apply(control);
  else if (live || kind === "color") apply(control, true);
}

/**
 * Applies the field's value: on focusout, on Enter, on "Spremi promjene", and for live fields on
 * each keystroke. A half-typed number may be invalid, so errors are shown only after typing ends.
 * Returns the message shown about an accepted value, "" without one, or null when it is refused.
 */
function apply(control: FormControl, isTyping = false): string | null {
  const item = itemById(shown?.itemId);
  if (!item || !isChanged(control)) return "";
  const { field } = control;
  const text = textOf(control);
  const isRepeated = field.live === true && editSession !== null && editSession.hasUndoStep;
  // Every keystroke is applied to the state before the first one, so the last one's message is outdated.
  if (isRepeated) {
    replaceContents(item, cloneRecord(editSession!.before));
    settleAnew(item);
    showHint("");
  }
  let message: string | undefined;
  try {
    message = changeElement(item, field, text, elementContext()) ?? field.warning;
  } catch (error) {
    if (isRepeated) {
      control.applied = editSession!.applied;
      store(false);
    }
    if (!isTyping) refuse(control, errorText(error));
    return null;
  }
  control.applied = text;
  clearRefusal();
  if (message !== undefined) showHint(message);
  const sharesStep = editSession !== null && (field.live || isTyping);
  store(!(sharesStep && editSession!.hasUndoStep), !field.undrawn);
  if (editSession) editSession.hasUndoStep = true;
  // The new value may add or remove other fields.
  if (!isTyping) renderElementEditor();
  return message ?? "";
}

/** The form is redrawn after the rebuild, because runs get their sizes only then. */
function store(withUndoStep: boolean, isDrawn = true) {
  commitProject(withUndoStep);
  renderProjectSidebar();
  updateSelectedElementLabel();
  showTitle(selectedItem());
  if (isDrawn) requestRebuild();
}

/** True while the message line shows a validation error of this form. */
let isRefusalShown = false;

function clearRefusal() {
  if (isRefusalShown) showHint("");
  isRefusalShown = false;
}

/** Typed text stays in its field; a select or checkbox returns to the stored value. */
function refuse(control: FormControl, message: string) {
  const { input, field } = control;
  if (!input || field.kind === "choice" || field.kind === "check") {
    showValue(control, control.applied);
    showHint(message);
    isRefusalShown = true;
    return;
  }
  // Wait for the click that moved the focus: it may select another element and write a hint.
  setTimeout(() => {
    showHint(message);
    isRefusalShown = true;
    if (!input.checkVisibility()) return;
    input.setCustomValidity(message);
    // Don't steal the focus from another field.
    const focused = controlOf(document.activeElement) ?? control;
    if (focused === control) input.reportValidity();
    else showRefusal(input);
  });
}

function pressButton(field: FormField) {
  const item = itemById(shown?.itemId);
  if (!item) return;
  try {
    changeElement(item, field, "", elementContext());
  } catch (error) {
    return showHint(errorText(error));
  }
  store(true);
  renderElementEditor();
}

/** "Spremi promjene": applies and stores all pending text. Returns false when a value is rejected. */
export function applyForm(): boolean {
  if ([...controls.values()].some((control) => apply(control) === null)) return false;
  // The fields have their undo steps; what the rebuild has derived since must not make another.
  commitProject(false);
  return true;
}

/** Enter in a size field; false for any other field. */
export function commitSizeField(input: HTMLInputElement): boolean {
  const control = controls.get(input.id);
  if (control?.input !== input || !control.field.isSize) return false;
  if (apply(control) === "") showHint(`${control.field.label}: ${input.value.trim()} mm.`);
  return true;
}

function onKeyDown(event: KeyboardEvent) {
  const control = controlOf(event.target);
  if (control?.field.kind !== "number") return;
  // Keep digits and Ctrl+Z from reaching the shortcuts of the 3D view.
  if (control.field.isSize) event.stopPropagation();
  const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key];
  if (!direction || event.ctrlKey || event.altKey || event.metaKey) return;
  event.preventDefault();
  const { min = 0, max = Number.POSITIVE_INFINITY, step = 1 } = control.field;
  const next = (readNumber(textOf(control)) || 0) + direction * step;
  control.input!.value = formatNumber(clamp(next, min, max));
  apply(control, true);
}

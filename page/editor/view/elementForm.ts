import type { FormField } from "../../elements/fields/formField";
import { requestRebuild } from "../../elements/view/rebuildScene";
import { errorText } from "../../shell/errorText";
import { formatNumber, readNumber } from "../../shell/numbers";
import type { ProjectItem, ProjectRecord } from "../../shell/project/projectRecord";
import { el, control as pageControl } from "../../shell/view/dom";
import { elementContext } from "../../shell/view/elementContext";
import { tellRefusal } from "../../shell/view/installFieldMessages";
import { showHint } from "../../shell/view/messageLine";
import { commitProject } from "../../shell/view/projectStore";
import { workspace } from "../../shell/view/workspaceState";
import { itemById, selectedItem } from "../../workspace/view/itemPoints";
import { renderProjectSidebar } from "../../workspace/view/refreshWorkspace";
import { updateSelectedElementLabel } from "../../workspace/view/selection/updateSelectedElementLabel";
import { changeElement, takeOver } from "../changeElement";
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
/** Whose form it is. */
let shown: { project: ProjectRecord; itemId: string } | null = null;
/** From the moment a field gets the focus until it loses it. */
let visit: {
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

/** Puts the form into its card. What its two buttons do comes from outside. */
export function installElementForm(save: () => void, remove: (itemId: string) => void): void {
  buttons.children[0].addEventListener("click", () => shown && remove(shown.itemId));
  buttons.children[1].addEventListener("click", save);
  pageControl("editorPopup").append(empty, fields, buttons);

  fields.addEventListener("focusin", ({ target }) => startVisit(controlOf(target)));
  fields.addEventListener("input", (event) => follow(controlOf(event.target), event as InputEvent));
  fields.addEventListener("change", ({ target }) => {
    const control = controlOf(target);
    if (control && !isTyped(control.field)) apply(control);
  });
  // What is typed counts when its field is left. The browser tells of no change when the text is the
  // one that stood there before Enter stored another.
  fields.addEventListener("focusout", ({ target }) => {
    if (target === document.activeElement) return; // only the window lost the focus
    const control = controlOf(target);
    if (control) apply(control);
    visit = null;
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

/** Shows the selected element. Controls that stay keep their focus and what is being typed into them. */
export function renderElementEditor(): void {
  if (!isFormOpen()) {
    forgetRefusal();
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
    visit = null;
    shown = item ? { project, itemId: item.id } : null;
  }
  if (item) renderFields(item);
  startVisit(controlOf(document.activeElement));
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
    if (index > 0) cells.push(hairline(index));
    for (const field of group) {
      const control = keptControl(kept.get(field.id), field) ?? createControl(field);
      controls.set(field.id, control);
      cells.push(control.cell);
    }
  });
  replaceCells(cells);
  // A list whose own choice changed what it offers is a new one.
  if (focused?.input?.isConnected === false) controls.get(focused.field.id)?.input?.focus();
}

function keptControl(control: FormControl | undefined, field: FormField) {
  if (control?.shape !== shapeOf(field)) return null;
  updateControl(control, field);
  return control;
}

const hairlines: HTMLElement[] = [];
function hairline(index: number): HTMLElement {
  hairlines[index] ??= el("hr");
  return hairlines[index];
}

/** Moves no cell that stays, or its field would lose the focus. */
function replaceCells(cells: readonly Element[]) {
  const staying = new Set(cells);
  for (const cell of [...fields.children]) if (!staying.has(cell)) cell.remove();
  cells.forEach((cell, index) => {
    const there = fields.children[index];
    if (there !== cell) fields.insertBefore(cell, there ?? null);
  });
}

function startVisit(control: FormControl | undefined) {
  const item = itemById(shown?.itemId);
  if (!control || !item || visit?.fieldId === control.field.id) return;
  const { field, applied } = control;
  visit = { fieldId: field.id, before: structuredClone(item), applied, hasUndoStep: false };
}

/** What happens while the user types. */
function follow(control: FormControl | undefined, { inputType }: InputEvent) {
  if (!control?.input) return;
  const { kind, live, isSize } = control.field;
  if (kind === "decor") paintSwatch(control.input);
  // A decor taken from the list is chosen; so is a size that undo brings back in its field.
  const isChosen =
    (kind === "decor" && (!inputType || inputType === "insertReplacementText")) ||
    (isSize && inputType?.startsWith("history"));
  if (isChosen) apply(control);
  else if (live || kind === "color") apply(control, true);
}

/**
 * Does what the field says: when it is left, on Enter, on "Spremi promjene", and for live fields on
 * each key. Half a number may be refused while it is typed: that is told only when the user is done.
 */
function apply(control: FormControl, isTyping = false): boolean {
  const item = itemById(shown?.itemId);
  if (!item || !isChanged(control)) return true;
  const { field } = control;
  const text = textOf(control);
  const isVisit = field.live === true && visit !== null;
  try {
    changeElement(item, field, text, elementContext(), isVisit ? visit!.before : item);
  } catch (error) {
    if (isVisit && visit!.hasUndoStep) {
      takeOver(item, structuredClone(visit!.before));
      control.applied = visit!.applied;
      store(false);
    }
    if (!isTyping) refuse(control, errorText(error));
    return false;
  }
  control.applied = text;
  forgetRefusal();
  if (field.unstored) {
    requestRebuild();
    return true;
  }
  const sharesStep = visit !== null && (isVisit || isTyping);
  store(!(sharesStep && visit!.hasUndoStep), !field.undrawn);
  if (visit) visit.hasUndoStep = true;
  // What the choice brings can be chosen at once.
  if (!isTyping) renderElementEditor();
  return true;
}

/** After the rebuild the form is drawn anew: runs lay themselves only then. */
function store(withUndoStep: boolean, isDrawn = true) {
  commitProject(withUndoStep);
  renderProjectSidebar();
  updateSelectedElementLabel();
  showTitle(selectedItem());
  if (isDrawn) requestRebuild();
}

/** The message line still says why something was refused. */
let refusalTold = false;

function forgetRefusal() {
  if (refusalTold) showHint("");
  refusalTold = false;
}

/** A typed text stays in its field; a list goes back to what the item has. */
function refuse(control: FormControl, message: string) {
  const { input, field } = control;
  if (!input || field.kind === "choice" || field.kind === "check") {
    showValue(control, control.applied);
    showHint(message);
    return;
  }
  // By then the press that took the focus away has done its work, and another element may be chosen.
  setTimeout(() => {
    showHint(message);
    refusalTold = true;
    if (!input.checkVisibility()) return;
    input.setCustomValidity(message);
    // Whoever types on in another field is not called back.
    const focused = controlOf(document.activeElement) ?? control;
    if (focused === control) input.reportValidity();
    else tellRefusal(input);
  });
}

function pressButton(field: FormField) {
  const item = itemById(shown?.itemId);
  if (!item) return;
  changeElement(item, field, "", elementContext());
  store(true);
  renderElementEditor();
}

/** "Spremi promjene": whatever was typed and not applied yet. False when something is refused. */
export function applyForm(): boolean {
  return [...controls.values()].every((control) => apply(control));
}

/** Enter in a size field; false for any other field. */
export function commitSizeField(input: HTMLInputElement): boolean {
  const control = controls.get(input.id);
  if (control?.input !== input || !control.field.isSize) return false;
  if (apply(control)) showHint(`${control.field.label}: ${input.value.trim()} mm.`);
  return true;
}

function onKeyDown(event: KeyboardEvent) {
  const control = controlOf(event.target);
  if (control?.field.kind !== "number") return;
  // Its digits and its undo are no shortcuts of the room.
  if (control.field.isSize) event.stopPropagation();
  const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key];
  if (!direction || event.ctrlKey || event.altKey || event.metaKey) return;
  event.preventDefault();
  const { min = 0, max = Number.POSITIVE_INFINITY, step = 1 } = control.field;
  const next = (readNumber(textOf(control)) || 0) + direction * step;
  control.input!.value = formatNumber(Math.min(max, Math.max(min, next)));
  apply(control, true);
}

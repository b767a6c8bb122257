import type { Line, Sprite } from "three";
import { type Axis, axes } from "../../../elements/geometry";
import { plainNumber } from "../../../shell/numbers";
import { control } from "../../../shell/view/dom";
import { workspace } from "../../../shell/view/workspaceState";
import { typedValue } from "../../typedValue";

/** The small panel in the 3D view that shows and takes the value of every operation. */

type OperationType = "move" | "rotate" | "measure";

export const activeOperation: {
  type: OperationType | null;
  axis: Axis | null;
  value: number;
} = { type: null, axis: null, value: 0 };

const titles: Record<OperationType, string> = {
  move: "Pomicanje",
  rotate: "Zakretanje",
  measure: "Mjerenje",
};

/** The user is typing: the readout leaves the field alone until the value is applied. */
let isTyped = false;
export const isOperationValueTyped = (): boolean => isTyped;

const field = () => control<HTMLInputElement>("operationValue");

export function showOperationReadout(
  type: OperationType | null,
  value = 0,
  axis: Axis | null = null,
  focus = false,
): void {
  Object.assign(activeOperation, { type, axis, value });
  control("operationReadout").dataset.axis = axis ?? "none";
  control("operationTitle").textContent = type ? titles[type] : "Mjera operacije";
  control("operationAxis").textContent = axis ? `Magnet · ${axis.toUpperCase()} os` : "Slobodno";
  control("operationUnit").textContent = type === "rotate" ? "°" : "mm";
  for (const button of document.querySelectorAll<HTMLElement>("[data-operation-axis]")) {
    button.classList.toggle("active", button.dataset.operationAxis === axis);
  }
  if (!isTyped) {
    field().value = plainNumber(value);
    // The next digit replaces the number that is shown.
    if (document.activeElement === field()) field().select();
  }
  fadeOtherAxes(axis);
  if (!focus) return;
  requestAnimationFrame(() => {
    field().focus();
    field().select();
  });
}

/** The axis cross has a line and a letter for each axis, in their order. */
function fadeOtherAxes(axis: Axis | null) {
  workspace.axesGroup.children.forEach((object, index) => {
    const { material } = object as Line | Sprite;
    const opacity = !axis || axes[Math.floor(index / 2)] === axis ? 1 : 0.18;
    Object.assign(material, { transparent: true, opacity });
  });
}

/** Discards the typed value, so that the readout is updated again. */
export function clearTypedValue(): void {
  isTyped = false;
}

export function resetOperationValue(text = "0"): void {
  clearTypedValue();
  if (document.activeElement === field()) field().blur();
  field().value = text;
}

/** NaN for a text that is no number; an empty field is 0. */
export const readOperationValue = (): number => Number(field().value.replace(",", "."));

/** A key that was pressed outside every field is appended to the number, or begins a new one. */
export function typeIntoReadout(key: string): void {
  setTyped(typedValue(isTyped ? field().value + key : key));
}

export function deleteFromReadout(): void {
  setTyped(field().value.slice(0, -1) || "0");
}

function setTyped(text: string) {
  const input = field();
  input.value = text;
  isTyped = true;
  input.focus();
  input.setSelectionRange(text.length, text.length);
}

/** Once at the start: what is typed into the field itself follows the same rules. */
export function connectOperationField(): void {
  field().addEventListener("input", () => {
    const input = field();
    const fromEnd = input.value.length - (input.selectionEnd ?? input.value.length);
    const text = typedValue(input.value);
    if (text !== input.value) {
      input.value = text;
      const caret = Math.max(0, text.length - fromEnd);
      input.setSelectionRange(caret, caret);
    }
    isTyped = true;
  });
}

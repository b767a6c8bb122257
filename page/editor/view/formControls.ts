import type { FormField } from "../../elements/fields/formField";
import { fillDecorList, paintDecorSwatch } from "../../materials/view/decorField";
import { readNumber } from "../../shell/numbers";
import { el } from "../../shell/view/dom";
import { clearRefusal } from "../../shell/view/installFieldMessages";

type FormInput = HTMLInputElement | HTMLSelectElement;

/** The DOM elements of one form field. */
export interface FormControl {
  field: FormField;
  /**
   * A key of all the field's properties except its value. The control is reused while it is
   * unchanged.
   */
  shape: string;
  /** The cell of the grid. */
  cell: HTMLElement;
  /** None for notes and buttons. */
  input: FormInput | null;
  /** The item's value, as text. Another text in the input was typed and is not applied yet. */
  applied: string;
}

export const shapeOf = ({ value, warning, ...field }: FormField): string =>
  JSON.stringify(field.kind === "note" ? { value, ...field } : field);

export function textOf({ input, field }: FormControl): string {
  if (!input) return field.value;
  return input instanceof HTMLInputElement && input.type === "checkbox"
    ? String(input.checked)
    : input.value;
}

export const isChanged = (control: FormControl): boolean => textOf(control) !== control.applied;

export function createControl(field: FormField): FormControl {
  const input = createInput(field);
  const cell = createCell(field, input);
  cell.style.gridColumn = `span ${field.span ?? 6}`;
  const control: FormControl = { field, shape: shapeOf(field), cell, input, applied: "" };
  showValue(control, field.value);
  return control;
}

/**
 * Shows the item's value, unless the input holds unapplied text or an equivalent spelling of the
 * value.
 */
export function updateControl(control: FormControl, field: FormField): void {
  control.field = field;
  if (control.input && isChanged(control)) return;
  const text = textOf(control);
  const isTypedInto = control.input === document.activeElement && field.kind !== "choice";
  const saysTheSame = text === "" || text.trim() === field.value || sameNumber(text, field.value);
  if (!isTypedInto || !saysTheSame) showValue(control, field.value);
}

const sameNumber = (a: string, b: string) => readNumber(a) === readNumber(b);

export function showValue(control: FormControl, value: string): void {
  const { input, field } = control;
  if (input instanceof HTMLInputElement && input.type === "checkbox") {
    input.checked = value === "true";
  } else if (input) {
    input.value = value;
    clearRefusal(input);
    if (field.kind === "decor") paintSwatch(input);
  }
  // The names of catalogue articles are longer than any field.
  if (input instanceof HTMLSelectElement) input.title = input.selectedOptions[0]?.text ?? "";
  control.applied = input ? textOf(control) : value;
}

function createInput({ id, kind, options = [], disabled = false }: FormField): FormInput | null {
  switch (kind) {
    case "choice":
      return el(
        "select",
        { id, disabled },
        ...options.map(([value, label]) => el("option", { value: String(value) }, label)),
      );
    case "check":
    case "color":
      return el("input", { id, disabled, type: kind === "check" ? "checkbox" : "color" });
    case "text":
    case "number":
    case "decor":
      return el("input", {
        id,
        disabled,
        type: "text",
        inputMode: kind === "number" ? "decimal" : "text",
        autocomplete: "off",
        spellcheck: false,
        ...(kind === "decor" && {
          placeholder: "Šifra dekora",
          attributes: { list: decorList().id },
        }),
      });
    default:
      return null;
  }
}

function createCell({ id, kind, label, value }: FormField, input: FormInput | null): HTMLElement {
  switch (kind) {
    case "button":
      return el("button", { id, type: "button", className: "danger" }, label);
    case "note":
      return el("p", { id, className: "form-note" }, label && el("span", {}, label), value);
    case "check":
      return el("label", { className: "check" }, input, label);
    case "decor":
      return el(
        "label",
        {},
        label,
        el("span", { className: "decor-input" }, el("span", { className: "decor-swatch" }), input),
      );
    default:
      return el("label", {}, label, input);
  }
}

export function paintSwatch(input: FormInput): void {
  const swatch = input.parentElement?.querySelector<HTMLElement>(".decor-swatch");
  if (swatch) paintDecorSwatch(swatch, input.value.trim());
}

let sharedDecorList: HTMLDataListElement | null = null;

/** All decor fields suggest the same thousand decors: one list serves them. */
function decorList(): HTMLDataListElement {
  if (!sharedDecorList) {
    sharedDecorList = el("datalist", { id: "elementDecorList" });
    fillDecorList(sharedDecorList);
    document.body.append(sharedDecorList);
  }
  return sharedDecorList;
}

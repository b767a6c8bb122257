/*
 * Builds a text field with a list of suggestions for one KPD code. Typing formats the code,
 * reports it through `onChange` and searches again; a click or Enter on a suggestion does the same
 * with its code. `results` and `active` are shared by the key handling and the list, whose options
 * stand in the order of `results`.
 */
import { el, labelled } from "../../../shell/view/dom";
import { caretAfterFormatting, formatKpdCode, type KpdEntry } from "../../kpd/kpdSearch";
import { kpdClassification } from "../kpdClassification";

/**
 * An invoice has a picker for each line, and the ARIA attributes refer to the list and its options
 * by id, so the ids must differ.
 */
let kpdPickerCount = 0;

/** A combobox over the KPD classification. `onChange` gets the field's text, a code with its points. */
export function createKpdPicker(code: string, onChange: (code: string) => void): HTMLElement {
  const list = el("div", {
    id: `vt-kpd-${++kpdPickerCount}`,
    className: "kpd-list",
    role: "listbox",
    ariaLabel: "KPD 2025",
    tabIndex: -1,
    hidden: true,
    // The field keeps the focus, or the list would close before the click.
    onmousedown: (event) => event.preventDefault(),
  });
  const field = el("input", {
    value: formatKpdCode(code),
    placeholder: "Naziv ili početak KPD šifre",
    autocomplete: "off",
    role: "combobox",
    ariaAutoComplete: "list",
    ariaExpanded: "false",
    dataset: { field: "kpd" },
    attributes: { "aria-controls": list.id },
    oninput: handleInput,
    onfocus: suggest,
    onblur: close,
    onkeydown(event) {
      // Keys that the list has no use for keep their normal effect, such as Enter with nothing
      // highlighted.
      if (!handleKey(event.key)) return;
      // Escape would close the dialog as well, and Enter would save the invoice.
      event.preventDefault();
      event.stopPropagation();
    },
  });
  const className = el("span", { className: "kpd-name" });
  let results: KpdEntry[] = [];
  /** The place of the highlighted result; -1 for none. */
  let active = -1;

  function handleInput() {
    const { value: typed, selectionStart } = field;
    const formatted = formatKpdCode(typed);
    if (formatted !== typed) {
      // Writing `value` moves the caret, so its new place is worked out from the typed text and
      // set again.
      const caret = caretAfterFormatting(typed, selectionStart ?? typed.length);
      field.value = formatted;
      field.setSelectionRange(caret, caret);
    }
    onChange(formatted);
    void showClassName();
    void suggest();
  }

  async function showClassName() {
    const { kpdNames } = await kpdClassification();
    // Reads the field after the wait, so the name fits the current text.
    field.title = kpdNames.get(field.value) ?? "";
    className.textContent = field.title;
  }

  async function suggest() {
    const { kpdSearch } = await kpdClassification();
    results = kpdSearch(field.value);
    // Hides the old suggestions first, so the list stays closed if nothing matches or the field
    // lost the focus during the wait.
    close();
    if (results.length === 0 || document.activeElement !== field) return;
    const options = results.map((entry, index) =>
      el(
        "div",
        { id: `${list.id}-${index}`, role: "option", onclick: () => choose(entry) },
        `${entry.code} · ${entry.name}`,
      ),
    );
    list.replaceChildren(...options);
    list.hidden = false;
    list.scrollIntoView({ block: "nearest" });
    field.ariaExpanded = "true";
    highlight(-1);
  }

  function close() {
    list.hidden = true;
    field.ariaExpanded = "false";
    highlight(-1);
  }

  function highlight(index: number) {
    active = index;
    const chosen = list.children[index];
    for (const option of list.children) option.ariaSelected = String(option === chosen);
    if (!chosen) return field.removeAttribute("aria-activedescendant");
    field.setAttribute("aria-activedescendant", chosen.id);
    chosen.scrollIntoView({ block: "nearest" });
  }

  async function move(step: 1 | -1) {
    if (list.hidden) await suggest();
    if (list.hidden) return;
    // With five results and none highlighted, down gives (-1 + 1 + 5) % 5 = 0, the first. Up
    // starts from 0 and gives 4, the last; from -1 it would give 3.
    const from = active < 0 && step < 0 ? 0 : active;
    highlight((from + step + results.length) % results.length);
  }

  function choose(entry: KpdEntry) {
    field.value = entry.code;
    // Setting `value` in code fires no input event, so the change is reported here.
    onChange(entry.code);
    void showClassName();
    close();
  }

  function handleKey(key: string): boolean {
    if (key === "ArrowDown" || key === "ArrowUp") void move(key === "ArrowDown" ? 1 : -1);
    else if (key === "Escape" && !list.hidden) close();
    else if (key === "Enter" && active >= 0) choose(results[active]);
    else return false;
    return true;
  }

  // Formatting may have changed the stored code; the caller then gets the text that the field
  // shows.
  if (field.value !== code) onChange(field.value);
  void showClassName();
  const label = labelled("KPD oznaka", field);
  return el("div", { className: "kpd-picker screen-only" }, label, className, list);
}

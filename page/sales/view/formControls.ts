import { type ElementProps, el } from "../../shell/view/dom";

/** The small controls that the sales dialogs are made of. */

export type Choice = readonly [value: string, text: string];

export const input = (id: string, props: ElementProps<"input"> = {}): HTMLInputElement =>
  el("input", { id, autocomplete: "off", ...props });

export const dateInput = (id: string): HTMLInputElement => input(id, { type: "date" });

export const digitsInput = (id: string, maxLength: number): HTMLInputElement =>
  input(id, { inputMode: "numeric", maxLength });

export const optionsOf = (choices: readonly Choice[]): HTMLOptionElement[] =>
  choices.map(([value, text]) => new Option(text, value));

export const select = (id: string, choices: readonly Choice[] = []): HTMLSelectElement =>
  el("select", { id }, ...optionsOf(choices));

/** Selects the option with this value, else the first. */
export function selectValue(list: HTMLSelectElement, value = ""): void {
  list.value = value;
  if (list.selectedIndex < 0) list.selectedIndex = 0;
}

export function setChoices(list: HTMLSelectElement, choices: readonly Choice[], value = ""): void {
  list.replaceChildren(...optionsOf(choices));
  selectValue(list, value);
}

/** Hides the image when there is no picture. */
export function showPicture(image: HTMLImageElement, address: string | undefined): void {
  image.hidden = !address;
  if (address) image.src = address;
  else image.removeAttribute("src");
}

import { el } from "../../shell/view/dom";
import { decorOptions, findDecor } from "../decors/decorLibrary";

let options: DocumentFragment | null = null;

/** The library's codes with their prices, for a field's list. They are made once and copied. */
export function fillDecorList(list: HTMLDataListElement): void {
  if (!options) {
    options = document.createDocumentFragment();
    options.append(...decorOptions().map(({ value, label }) => el("option", { value }, label)));
  }
  list.replaceChildren(options.cloneNode(true));
}

/** Shows a decor's picture, else its colour; grey for a code that the library lacks. */
export function paintDecorSwatch(swatch: HTMLElement, code: string): void {
  const decor = findDecor(code);
  // Paths hold blanks, and quotes would end the address.
  swatch.style.backgroundImage = decor?.url ? `url("${encodeURI(decor.url)}")` : "";
  swatch.style.backgroundColor = decor?.url ? "" : (decor?.color ?? "#eee");
}

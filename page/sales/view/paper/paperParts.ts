import type { BusinessProfile } from "../../../shell/settingsRecords";
import { el } from "../../../shell/view/dom";
import { offerItemHtml, priceHeading, type TotalLine } from "../../documentTexts";
import type { InvoiceLine } from "../../salesRecords";
import { showPicture } from "../formControls";

/** The parts that the papers of offer and invoice share. */

/** A sibling of a field that is printed in its place. */
const printedValue = () => el("span", { className: "printed-value" });

export const paperField = (label: string, field: HTMLElement): HTMLLabelElement =>
  el("label", {}, label, field, printedValue());

export function createLetterhead(title: string, ids: { logo: string; brand: string }) {
  const logo = el("img", { id: ids.logo, alt: "" });
  const brand = el("b", { id: ids.brand });
  const advice = el("p", { className: "screen-only" }, "Podatke obrta upiši u Postavkama.");
  return {
    element: el("header", { className: "letterhead" }, logo, brand, advice, el("h2", {}, title)),
    show(business: BusinessProfile) {
      brand.textContent = business.brandName || business.name || "";
      advice.hidden = brand.textContent !== "";
      showPicture(logo, business.logo);
    },
  };
}

export const svgAddress = (svg: string): string => `data:image/svg+xml,${encodeURIComponent(svg)}`;

export function createLineTable(descriptionHeading: string, ids: { lines: string; total: string }) {
  const prices = el("th");
  const head = el("tr", {}, el("th", {}, "Br."), el("th", {}, descriptionHeading), prices);
  const rows = el("tbody", { id: ids.lines });
  const total = el("p", { id: ids.total, className: "paper-total" });
  return {
    table: el("table", { className: "paper-lines" }, el("thead", {}, head), rows),
    rows,
    total,
    showTotal(line: TotalLine, { hasVat }: { hasVat: boolean }) {
      prices.textContent = priceHeading(hasVat);
      total.replaceChildren(line.breakdown ?? "", el("b", {}, line.total));
    },
  };
}

export const numberCell = (number: number, control: HTMLElement): HTMLTableCellElement =>
  el("td", {}, el("div", { className: "line-number" }, `${number}.`, control));

interface RowParts {
  number: number;
  /** Removes the line; it is shown beside the number. */
  menu: HTMLElement;
  /** Further elements, under the description. */
  extras?: readonly HTMLElement[];
  /** Called after typing has changed the line. */
  onInput(): void;
}

/** A row whose description and price write into the line as the user types. */
export function lineRow(line: InvoiceLine, parts: RowParts): HTMLTableRowElement {
  const description = el("div", {
    className: "line-description",
    contentEditable: "plaintext-only",
    role: "textbox",
    ariaMultiLine: "true",
    ariaLabel: `Opis stavke ${parts.number}`,
    spellcheck: false,
    innerHTML: offerItemHtml(line.name),
    oninput() {
      // The browser keeps a line break of its own behind the caret.
      // biome-ignore lint/performance/useDomNodeTextContent: typed line breaks may be elements
      line.name = description.innerText.replace(/\n+$/, "");
      parts.onInput();
    },
    onblur() {
      // Switching to another window must not move the caret.
      if (document.activeElement !== description) description.innerHTML = offerItemHtml(line.name);
    },
    onkeydown(event) {
      // Here Enter begins a new text line; elsewhere in the dialog it saves.
      if (event.key === "Enter") event.stopPropagation();
    },
  });
  const price = el("input", {
    inputMode: "decimal",
    autocomplete: "off",
    ariaLabel: `Cijena stavke ${parts.number}`,
    dataset: { field: "unitPrice" },
    // Stored prices have a decimal point.
    value: line.unitPrice.replace(/^(\d+)\.(\d\d)$/, "$1,$2"),
    oninput() {
      line.unitPrice = price.value;
      parts.onInput();
    },
  });
  return el(
    "tr",
    {},
    numberCell(parts.number, parts.menu),
    el("td", {}, description, ...(parts.extras ?? [])),
    el("td", {}, price, printedValue()),
  );
}

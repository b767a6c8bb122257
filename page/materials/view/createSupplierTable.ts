import { button, el } from "../../shell/view/dom";
import { showRefusal } from "../../shell/view/installFieldMessages";
import { type SupplierKind, type SupplierRow, supplierColumns } from "../database/supplierRow";

const rowHeight = 32;
/** Rows drawn above and below the visible ones, so that the Tab key finds the next field. */
const spareRows = 6;

/** Code and name shrink, so that the prices are visible in a small window too. */
const flexibleWidths: Readonly<Record<SupplierKind, Record<string, string>>> = {
  iverali: {
    Šifra: "clamp(168px, 40vw - 272px, 300px)",
    Naziv: "clamp(180px, 40vw - 260px, 340px)",
  },
  okovi: { Šifra: "170px", Naziv: "clamp(300px, 34vw, 460px)" },
};
const widths: Readonly<Record<string, string>> = {
  Proizvođač: "96px",
  Dekor: "120px",
  Kategorija: "170px",
  "Debljina mm": "92px",
  "Dužina mm": "82px",
  "Širina mm": "80px",
  "Smjer goda": "82px",
  Jedinica: "66px",
  "Cijena EUR": "82px",
  Napomena: "460px",
};
const numbers = /mm$|EUR$/;

interface Line {
  element: HTMLElement;
  inputs: HTMLInputElement[];
  remove: HTMLElement;
}

interface TableActions {
  removeRow(place: number): void;
  /** Why the text of a typed cell can't be stored; empty when it can. */
  refusalOf(row: SupplierRow, column: string): string;
}

/**
 * A virtualised table of text fields: a price list has thousands of rows. Row elements that scroll
 * out of view are reused. Typed text is written into the row at once.
 */
export function createSupplierTable({ removeRow, refusalOf }: TableActions) {
  let rows: SupplierRow[] = [];
  let columns: readonly string[] = [];
  /** Columns that the user has typed into; what was stored before is never refused. */
  const typed = new Map<SupplierRow, Set<string>>();
  let found = { place: -1, text: "" };
  let drawn = new Map<number, Line>();

  const head = el("div", { className: "supplier-columns" });
  const body = el("div", {
    className: "supplier-rows",
    oninput: ({ target }) => {
      if (!(target instanceof HTMLInputElement)) return;
      const { row, column } = cellOf(target);
      row[column] = target.value;
      typed.set(row, (typed.get(row) ?? new Set()).add(column));
    },
    onchange: ({ target }) => {
      if (target instanceof HTMLInputElement && markRefusal(target)) showRefusal(target);
    },
    onclick: ({ target }) => {
      const place = target instanceof HTMLElement ? target.dataset.dbDelete : undefined;
      if (place !== undefined) removeRow(Number(place));
    },
    // A text that is cut off can be read whole in its tooltip.
    onpointerover: ({ target }) => {
      if (!(target instanceof HTMLInputElement)) return;
      if (target.scrollWidth > target.clientWidth) target.title = target.value;
      else target.removeAttribute("title");
    },
  });
  const emptyNote = el(
    "p",
    { className: "supplier-empty" },
    "Baza je prazna. Dodaj red, ili izvezi obrazac u Excel, ispuni ga i uvezi.",
  );
  const element = el(
    "div",
    { className: "supplier-table", onscroll: () => drawVisible() },
    head,
    body,
    emptyNote,
  );
  new ResizeObserver(() => drawVisible()).observe(element);

  const cellOf = ({ dataset: { dbRow, dbField } }: HTMLInputElement) => ({
    row: rows[Number(dbRow)],
    column: columns[Number(dbField)],
  });

  /** Turns a field red whose typed text can't be stored. */
  function markRefusal(input: HTMLInputElement): boolean {
    const { row, column } = cellOf(input);
    const refusal = typed.get(row)?.has(column) ? refusalOf(row, column) : "";
    input.setCustomValidity(refusal);
    input.classList.toggle("refused", refusal !== "");
    return refusal !== "";
  }

  function show(shownRows: SupplierRow[], kind: SupplierKind) {
    rows = shownRows;
    found = { place: -1, text: "" };
    if (columns !== supplierColumns[kind]) setColumns(kind);
    emptyNote.hidden = rows.length > 0;
    body.style.height = `${rows.length * rowHeight}px`;
    for (const [place, line] of drawn) {
      if (place < rows.length) fill(line, place);
      else {
        line.element.remove();
        drawn.delete(place);
      }
    }
    drawVisible();
  }

  function setColumns(kind: SupplierKind) {
    columns = supplierColumns[kind];
    const sizes = columns.map((column) => flexibleWidths[kind][column] ?? widths[column]);
    element.style.setProperty("--supplier-grid", `${sizes.join(" ")} 36px`);
    head.replaceChildren(
      ...columns.map((column) =>
        el("span", { className: numbers.test(column) ? "number" : "" }, column),
      ),
    );
    body.replaceChildren();
    drawn.clear();
  }

  function drawVisible() {
    const first = Math.max(0, Math.floor(element.scrollTop / rowHeight) - spareRows);
    const last = Math.min(
      rows.length - 1,
      Math.ceil((element.scrollTop + element.clientHeight) / rowHeight) + spareRows,
    );
    const kept = new Map<number, Line>();
    const free: Line[] = [];
    for (const [place, line] of drawn) {
      // The focused field is kept, wherever the table is scrolled to.
      const isInUse = line.element.contains(document.activeElement);
      if ((place >= first && place <= last) || isInUse) kept.set(place, line);
      else free.push(line);
    }
    const fresh = document.createDocumentFragment();
    let isMixed = false;
    for (let place = first; place <= last; place += 1) {
      if (kept.has(place)) continue;
      const line = free.pop() ?? createLine();
      fill(line, place);
      isMixed ||= [...kept.keys()].some((other) => other > place);
      kept.set(place, line);
      fresh.append(line.element);
    }
    for (const { element } of free) element.remove();
    // The Tab key follows the order of the document.
    if (isMixed) body.prepend(fresh);
    else body.append(fresh);
    drawn = kept;
  }

  function createLine(): Line {
    const inputs = columns.map((column, field) =>
      el("input", {
        type: "text",
        inputMode: numbers.test(column) ? "decimal" : "text",
        spellcheck: false,
        autocomplete: "off",
        // An empty price keeps its border, to show that a value is missing.
        placeholder: column === "Cijena EUR" ? " " : "",
        ariaLabel: column,
        dataset: { dbField: String(field) },
      }),
    );
    const remove = button("×", { className: "close", title: "Obriši" });
    return { element: el("div", { className: "supplier-row" }, ...inputs, remove), inputs, remove };
  }

  function fill({ element, inputs, remove }: Line, place: number) {
    element.style.top = `${place * rowHeight}px`;
    element.classList.toggle("found", place === found.place);
    remove.dataset.dbDelete = String(place);
    inputs.forEach((input, field) => {
      input.dataset.dbRow = String(place);
      input.value = rows[place][columns[field]] ?? "";
      markRefusal(input);
    });
  }

  function focusField(place: number, field: number) {
    element.scrollTop = Math.max(0, place * rowHeight - element.clientHeight / 2);
    drawVisible();
    const input = drawn.get(place)?.inputs[field];
    input?.scrollIntoView({ block: "nearest", inline: "nearest" });
    return input;
  }

  /** Shows the next row that holds the text; false when there is none. */
  function findNext(text: string): boolean {
    const wanted = text.trim().toLocaleLowerCase("hr");
    if (wanted === "") return true;
    const start = found.text === wanted ? found.place + 1 : 0;
    for (let step = 0; step < rows.length; step += 1) {
      const place = (start + step) % rows.length;
      const field = columns.findIndex((column) =>
        (rows[place][column] ?? "").toLocaleLowerCase("hr").includes(wanted),
      );
      if (field === -1) continue;
      found = { place, text: wanted };
      for (const line of drawn.values()) line.element.classList.remove("found");
      focusField(place, field);
      drawn.get(place)?.element.classList.add("found");
      return true;
    }
    return false;
  }

  /** Goes to the first typed cell that can't be stored; false when there is none. */
  function showRefused(): boolean {
    for (const [row, typedColumns] of typed) {
      const column = [...typedColumns].find((column) => refusalOf(row, column) !== "");
      const place = rows.indexOf(row);
      if (column === undefined || place === -1) continue;
      const input = focusField(place, columns.indexOf(column));
      if (input) markRefusal(input);
      input?.reportValidity();
      return true;
    }
    return false;
  }

  return {
    element,
    show,
    findNext,
    showRefused,
    forgetTyped: () => typed.clear(),
    focusRow: (place: number) => focusField(place, 0)?.focus(),
  };
}

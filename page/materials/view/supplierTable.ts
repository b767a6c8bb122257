/*
 * Shows a long list of rows in a scrolling table whose body has the full height, while elements
 * exist just for the rows near the visible part and for the row being typed into. Scrolling,
 * resizing, showing other rows and focusing a field all end in drawVisible, which compares the
 * wanted range with the map of drawn lines. Each line is bound to its place when it is drawn, so
 * after rows are added or removed the caller has to call show again.
 */
import { el } from "../../shell/view/dom";
import type { SupplierRow } from "../supplierRow";

/**
 * In pixels. The body's height, the top of a line and the range to draw are all counted from it,
 * so the style of a row has to agree.
 */
const rowHeight = 32;
/** Rows drawn above and below the visible ones, so that the Tab key finds the next field. */
const spareRows = 6;

/**
 * In pixels, by column heading; a column that isn't listed gets 120.
 */
const widths: Readonly<Record<string, number>> = {
  Šifra: 300,
  Naziv: 340,
  Proizvođač: 110,
  Dekor: 150,
  Kategorija: 170,
  "Debljina mm": 92,
  "Dužina mm": 92,
  "Širina mm": 92,
  "Smjer goda": 92,
  Jedinica: 76,
  "Cijena EUR": 92,
  Napomena: 460,
};
/**
 * Tells number columns by the end of their heading: "Debljina mm" matches, "Jedinica" doesn't. It
 * sets the class and the keyboard; the values stay text.
 */
const numbers = /mm$|EUR$/;

/**
 * A table of text fields that draws only the rows in sight: a price list has thousands. What is typed
 * goes into the row at once.
 */
export function createSupplierTable(removeRow: (place: number) => void) {
  let rows: SupplierRow[] = [];
  let columns: readonly string[] = [];
  // The last hit and the lower-case text that led to it, so that the same search goes on from
  // there.
  let found = { place: -1, text: "" };
  const drawn = new Map<number, HTMLElement>();

  const head = el("div", { className: "supplier-columns" });
  const body = el("div", { className: "supplier-rows" });
  const element = el(
    "div",
    { className: "supplier-table", onscroll: () => drawVisible() },
    head,
    body,
  );
  // A table that grows brings rows into sight without a scroll event.
  new ResizeObserver(() => drawVisible()).observe(element);

  // Keeps the caller's array and not a copy, so typing changes the caller's own rows.
  function show(shownRows: SupplierRow[], shownColumns: readonly string[]) {
    rows = shownRows;
    columns = shownColumns;
    found = { place: -1, text: "" };
    const sizes = columns.map((column) => `${widths[column] ?? 120}px`);
    // The last 36 px are for the delete button.
    element.style.setProperty("--supplier-grid", `${sizes.join(" ")} 36px`);
    head.replaceChildren(
      ...columns.map((column) =>
        el("span", { className: numbers.test(column) ? "number" : "" }, column),
      ),
    );
    body.replaceChildren();
    body.style.height = `${rows.length * rowHeight}px`;
    // Has to be emptied together with the body, or drawVisible would take the old lines for drawn
    // and skip their places.
    drawn.clear();
    drawVisible();
  }

  function drawVisible() {
    // Scrolled to 3200 px with 640 px in sight, this gives rows 94 to 126, as far as the list
    // reaches. For an empty list the last place is -1 and nothing is drawn.
    const first = Math.max(0, Math.floor(element.scrollTop / rowHeight) - spareRows);
    const last = Math.min(
      rows.length - 1,
      Math.ceil((element.scrollTop + element.clientHeight) / rowHeight) + spareRows,
    );
    for (const [place, line] of drawn) {
      // The field that is typed into stays, wherever the table is scrolled to.
      if ((place >= first && place <= last) || line.contains(document.activeElement)) continue;
      line.remove();
      drawn.delete(place);
    }
    for (let place = first; place <= last; place += 1) {
      if (drawn.has(place)) continue;
      const line = drawRow(place);
      drawn.set(place, line);
      // In the order of the table, for the Tab key.
      const next = [...body.children].find((other) => placeOf(other) > place);
      // Null appends. A line kept for its focus, or drawn before scrolling up, can come after the
      // new one, so appending alone would break the order.
      body.insertBefore(line, next ?? null);
    }
  }

  const placeOf = (line: Element) => Number((line as HTMLElement).dataset.place);

  function drawRow(place: number): HTMLElement {
    const row = rows[place];
    const fields = columns.map((column, field) =>
      el("input", {
        type: "text",
        value: row[column] ?? "",
        inputMode: numbers.test(column) ? "decimal" : "text",
        spellcheck: false,
        autocomplete: "off",
        ariaLabel: column,
        dataset: { dbRow: String(place), dbField: String(field) },
        // The row is always up to date, so a line that is scrolled away can be dropped and later
        // drawn again from it.
        oninput: (event) => {
          row[column] = (event.target as HTMLInputElement).value;
        },
      }),
    );
    const remove = el(
      "button",
      {
        type: "button",
        className: "close",
        title: "Obriši",
        dataset: { dbDelete: String(place) },
        onclick: () => removeRow(place),
      },
      "×",
    );
    return el(
      "div",
      {
        className: "supplier-row",
        style: `top: ${place * rowHeight}px`,
        dataset: { place: String(place) },
      },
      ...fields,
      remove,
    );
  }

  // Puts the row in the middle of the table: row 100 in a height of 640 px scrolls to 2880. The
  // scroll event comes later, so the lines are drawn here at once, or there would be no field to
  // return. Gives undefined for a place outside the list.
  function focusField(place: number, field: number) {
    element.scrollTop = Math.max(0, place * rowHeight - element.clientHeight / 2);
    drawVisible();
    const input = drawn.get(place)?.querySelectorAll("input")[field];
    input?.scrollIntoView({ block: "nearest", inline: "nearest" });
    return input;
  }

  /** Shows the next row that holds the text; false when there is none. */
  function findNext(text: string): boolean {
    const wanted = text.trim().toLocaleLowerCase("hr");
    // A blank search counts as found and moves nothing.
    if (wanted === "") return true;
    const start = found.text === wanted ? found.place + 1 : 0;
    for (let step = 0; step < rows.length; step += 1) {
      // Wraps round the end and visits each row once. The last hit comes last, so a text with a
      // single hit is found again and not reported as missing.
      const place = (start + step) % rows.length;
      const field = columns.findIndex((column) =>
        (rows[place][column] ?? "").toLocaleLowerCase("hr").includes(wanted),
      );
      if (field === -1) continue;
      found = { place, text: wanted };
      for (const line of drawn.values()) line.classList.remove("found");
      focusField(place, field);
      drawn.get(place)?.classList.add("found");
      return true;
    }
    return false;
  }

  return { element, show, findNext, focusRow: (place: number) => focusField(place, 0)?.focus() };
}

/*
 * Shows the receipts of a year as rows of fields that can be edited, above a line of totals. The
 * rows are kept by receipt id: `show` builds them all, while `update` adds, removes and renumbers
 * them in place, so typing is not interrupted. An entry leaves through `onChange` as a whole new
 * receipt, and the owner is expected to answer with `update` and the full list. Nothing is stored
 * here but what the fields show.
 */
import { button, el } from "../../../shell/view/dom";
import { firstFormYear, type Receipt } from "../../accounting/accountingRecords";
import { misdatedReceipts, receiptSums, receiptsOfYear } from "../../accounting/receipts";
import { formatCents, todayDate } from "../../documentTexts";
import { tableHead } from "../createBooksFrame";
import { amountField, dayField, flagField, textField } from "./entryFields";

interface ReceiptActions {
  onChange(receipt: Receipt): void;
  onRemove(receipt: Receipt): void;
}

interface ReceiptTable {
  element: HTMLElement;
  /** Replaces all rows. */
  show(receipts: readonly Receipt[], year: number): void;
  /** After an edit. Rows keep their places, also one that now belongs to another year. */
  update(receipts: readonly Receipt[], year: number): void;
  focusRow(id: string): void;
}

interface Row {
  element: HTMLElement;
  mark: HTMLElement;
  /** The receipt shown in the row's fields. */
  receipt: Receipt;
}

/**
 * Rows that wait for a payment or for its right day come first: one that is overlooked would be missing
 * from the forms.
 */
const listed = (receipts: readonly Receipt[], year: number) => [
  ...receipts.filter(({ date }) => date === ""),
  ...misdatedReceipts(receipts, todayDate(new Date())),
  ...receiptsOfYear(receipts, year),
];

export function createReceiptTable({ onChange, onRemove }: ReceiptActions): ReceiptTable {
  const rows = new Map<string, Row>();
  const body = el("tbody");
  // The spans of 5 and 2 add up to the seven headings; another column has to be added here too.
  const [sums, total] = [el("td", { colSpan: 5 }), el("td", { id: "receiptTotal", colSpan: 2 })];
  const headings = ["R. br.", "Datum uplate", "Isprava", "Opis", "Gotovina", "Iznos (€)", ""];
  const foot = el("tfoot", {}, el("tr", {}, sums, total));

  function createRow(receipt: Receipt): Row {
    const enter =
      <Name extends keyof Receipt>(name: Name) =>
      (value: Receipt[Name]) => {
        // The row takes the new value before the owner hears of it. The update that follows then
        // finds the same amount in the row and leaves the field in use alone. Starting from
        // `row.receipt` also keeps earlier entries of the row.
        row.receipt = { ...row.receipt, [name]: value };
        onChange(row.receipt);
      };
    const days = { min: `${firstFormYear}-01-01`, max: `${new Date().getFullYear()}-12-31` };
    const named = (name: keyof Receipt, ariaLabel: string) => ({ name, ariaLabel });
    // Looks the receipt up at the click, so that a removal carries the latest entries.
    const onclick = () => onRemove(row.receipt);
    const controls = [
      dayField(receipt.date, enter("date"), { ...named("date", "Datum uplate"), ...days }),
      textField(receipt.document, enter("document"), named("document", "Isprava")),
      textField(receipt.description, enter("description"), named("description", "Opis")),
      flagField(receipt.isCash, enter("isCash"), named("isCash", "Gotovina")),
      amountField(receipt.amountCents, enter("amountCents"), named("amountCents", "Iznos")),
      button("Ukloni", { className: "danger", onclick }),
    ];
    const mark = el("td");
    const cells = controls.map((control) => el("td", {}, control));
    const row = { element: el("tr", {}, mark, ...cells), mark, receipt };
    // For an id that is already there, the map keeps its place. That lets `update` replace a row
    // while it walks through the map.
    rows.set(receipt.id, row);
    return row;
  }

  /** The rest of an invoice appears under the row that was paid in part, any other row on top. */
  function insertRow(receipt: Receipt) {
    const { invoiceId } = receipt;
    // Has to be found before `createRow`, which adds the new row to the same map. Receipts without
    // an invoice match each other here, so the id is tested again below.
    const sibling = [...rows.values()].findLast((row) => row.receipt.invoiceId === invoiceId);
    const { element } = createRow(receipt);
    if (invoiceId && sibling) sibling.element.after(element);
    else body.prepend(element);
  }

  function update(receipts: readonly Receipt[], year: number) {
    const paid = receiptsOfYear(receipts, year);
    for (const receipt of listed(receipts, year)) {
      // A receipt of another year gets no new row, but a row that exists stays until its receipt
      // is gone.
      if (!rows.has(receipt.id)) insertRow(receipt);
    }
    const current = new Map(receipts.map((receipt) => [receipt.id, receipt]));
    // Only receipts that count for the year are numbered, by their place among them: the third
    // gets "3.".
    const numbers = new Map(paid.map(({ id }, place) => [id, `${place + 1}.`]));
    for (const [id, row] of rows) {
      const receipt = current.get(id);
      if (!receipt) {
        row.element.remove();
        rows.delete(id);
        continue;
      }
      // An invoice's open amount depends on its other rows.
      const shown = receipt.amountCents === row.receipt.amountCents ? row : createRow(receipt);
      // Say 100 euro are owed and 40 were paid, so a row with 60 waits. If the 40 is corrected to
      // 50, the waiting row still shows 60 and is built anew with 50.
      if (shown !== row) row.element.replaceWith(shown.element);
      shown.mark.textContent =
        numbers.get(id) ?? (receipt.date ? `u ${receipt.date.slice(0, 4)}.` : "čeka");
      shown.element.classList.toggle("uncounted", !numbers.has(id));
    }
    // Rows that wait or belong to another year are visible but not in these sums.
    const { cashCents, cashlessCents, totalCents } = receiptSums(paid);
    sums.textContent = `Gotovina ${formatCents(cashCents)} · bezgotovinski ${formatCents(cashlessCents)}`;
    total.textContent = formatCents(totalCents);
  }

  return {
    element: el("table", { id: "receiptTable" }, tableHead(headings), body, foot),
    show(receipts, year) {
      // Emptied first, or rows of the year shown before would stay in the map and be updated
      // without being on the page.
      rows.clear();
      body.replaceChildren(...listed(receipts, year).map((receipt) => createRow(receipt).element));
      update(receipts, year);
    },
    update,
    // The date is the first field of a row. An id without a row is ignored.
    focusRow: (id) => rows.get(id)?.element.querySelector("input")?.focus(),
  };
}

/*
 * Builds the cost table once and afterwards only rewrites its changing texts. While rows,
 * subtotals and the grand total are created, each registers a writer, and `show` runs them all
 * with freshly priced groups. Typed numbers leave through the actions; the caller stores them,
 * prices again and calls `show`. Price fields and amounts stay blank until the first `show`.
 */
import { formatAmount, readNumber, withoutGrouping } from "../../shell/numbers";
import { el } from "../../shell/view/dom";
import { type CostLine, costAmount, costTotal, type SupplierCosts } from "../costs/costReport";

const euro = (amount: number) => `${formatAmount(amount)} €`;

/** As typed: fittings cost hundredths of a cent, boards whole euro. */
const priceFormat = new Intl.NumberFormat("hr-HR", {
  minimumFractionDigits: 2,
  maximumFractionDigits: 4,
  useGrouping: false,
});
const percentFormat = new Intl.NumberFormat("hr-HR", { maximumFractionDigits: 2 });

/**
 * The column spans below have to add up to these eight: 8 for a supplier heading, 7 + 1 for a
 * subtotal, 6 + 2 for the total.
 */
const columns = [
  "R. br.",
  "Stavka",
  "Dobavljač",
  "Šifra dobavljača / oznaka",
  "Količina",
  "Jed. cijena (€)",
  "Rabat (%)",
  "Iznos (€)",
];

/**
 * Receives what the user typed, under the key of the cost line, so a value belongs to the line and
 * not to its place in the table.
 */
interface CostTableActions {
  /** Null: the field was emptied. */
  setPrice(lineKey: string, price: number | null): void;
  /**
   * Null removes the discount. The field itself has no upper limit: 150 gets through and is cut to
   * 100 by `setCostDiscount`.
   */
  setDiscount(lineKey: string, percent: number | null): void;
}

/**
 * The report's table. `show` writes prices and amounts into the existing rows, so that focus and
 * scroll position stay while the user goes from price to price.
 */
export function createCostTable(groups: readonly SupplierCosts[], actions: CostTableActions) {
  // Writers find their data by position. Groups passed to `show` must have the same suppliers and
  // rows in the same order as at creation, or amounts would land in the wrong row.
  const writers: ((current: readonly SupplierCosts[], isComplete: boolean) => void)[] = [];
  // Runs on across suppliers: if the first has three rows, the second starts at 4.
  let number = 0;

  const bodies = groups.map((group, groupIndex) => {
    const rows = group.rows.map((line, rowIndex) => {
      number += 1;
      const row = createCostRow(number, line, actions);
      writers.push((current) => row.show(current[groupIndex].rows[rowIndex]));
      return row.element;
    });
    const label = el("th", { colSpan: 7, scope: "row" });
    const total = el("td");
    writers.push((current) => {
      const { supplier, missing, total: sum } = current[groupIndex];
      label.textContent = `MEĐUZBROJ${missing > 0 ? " POZNATIH STAVKI" : ""} · ${supplier}`;
      total.textContent = euro(sum);
    });
    return el(
      "tbody",
      {},
      el(
        "tr",
        { className: "supplier" },
        el("th", { colSpan: 8, scope: "rowgroup" }, group.supplier),
      ),
      ...rows,
      el("tr", { className: "subtotal" }, label, total),
    );
  });

  const label = el("th", { colSpan: 6, scope: "row" });
  const total = el("td", { colSpan: 2 });
  // Takes `isComplete` from the caller rather than counting unpriced rows, because pieces left out
  // of the layout also make the total partial.
  writers.push((current, isComplete) => {
    label.textContent = isComplete ? "UKUPNO" : "UKUPNO POZNATE STAVKE";
    // The total is in whole cents: 12345 is shown as 123.45 euro.
    total.textContent = euro(costTotal(current).totalCents / 100);
  });

  const heads = columns.map((text) => el("th", { scope: "col" }, text));
  const element = el(
    "table",
    {},
    el("thead", {}, el("tr", {}, ...heads)),
    ...bodies,
    el("tfoot", {}, el("tr", {}, label, total)),
  );
  const show = (current: readonly SupplierCosts[], isComplete: boolean) => {
    for (const write of writers) write(current, isComplete);
  };
  return { element, show };
}

function createCostRow(number: number, line: CostLine, actions: CostTableActions) {
  const { key, label, supplier, supplierCode, qty, unit } = line;
  const price = createNumberField({
    name: `Cijena ${label}`,
    placeholder: "—",
    refusal: "Upiši cijenu od 0 € naviše.",
    accept: (value) => actions.setPrice(key, value),
  });
  const discount = createNumberField({
    name: `Rabat postotak ${label}`,
    placeholder: "0",
    refusal: "Upiši rabat od 0 do 100 %.",
    accept: (value) => actions.setDiscount(key, value),
  });
  const amount = el("td");
  const element = el(
    "tr",
    {},
    el("td", {}, String(number)),
    el("td", {}, label),
    el("td", {}, supplier),
    el("td", {}, supplierCode),
    el("td", {}, formatAmount(qty), " ", el("span", { className: "unit" }, unit)),
    el("td", {}, price),
    el("td", {}, discount),
    amount,
  );
  return {
    element,
    show(current: CostLine) {
      const { unitPrice, rabat } = current;
      const sum = costAmount(current);
      // Null and 0 differ: an unknown price leaves the field empty, while a price of 0 is shown as
      // 0,00.
      price.value = unitPrice === null ? "" : priceFormat.format(unitPrice);
      discount.value = rabat === 0 ? "" : percentFormat.format(rabat);
      amount.textContent = sum === null ? "—" : euro(sum);
    },
  };
}

/**
 * `accept` gets null for an emptied field or a number from 0 up; `refusal` is shown for the rest.
 */
interface NumberField {
  name: string;
  placeholder: string;
  refusal: string;
  accept(value: number | null): void;
}

/** An unreadable text stays in the field and changes nothing; an empty one removes the user's value. */
function createNumberField({ name, placeholder, refusal, accept }: NumberField) {
  const field = el("input", {
    inputMode: "decimal",
    autocomplete: "off",
    placeholder,
    ariaLabel: name,
  });
  // "change" fires when the user leaves or confirms the field, not at every key, so half-typed
  // numbers are not priced.
  field.addEventListener("change", () => {
    const value = field.value.trim() === "" ? null : readNumber(withoutGrouping(field.value));
    // A comparison with NaN is false, so text read as NaN is refused in the same way as a negative
    // number.
    if (value === null || value >= 0) return accept(value);
    field.setCustomValidity(refusal);
    field.reportValidity();
  });
  return field;
}

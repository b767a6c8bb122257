/*
 * Shows the business's registers as editable rows and reads them back through validation. The rows
 * in the page are the only state: what is added, typed or removed there is what read() finds.
 * Building and reading are tied together by the order of the columns.
 */
import type { FiscalRegister } from "../../../shell/settingsRecords";
import { button, type ElementProps, el, labelled } from "../../../shell/view/dom";
import { validateFiscalRegisters } from "../../invoiceRules/fiscalRegisters";

const digits = (maxLength: number) => ({ inputMode: "numeric", maxLength });

/**
 * readRow() assigns the inputs by position, so a column moved or added here needs the same change
 * there.
 */
const columns: readonly [keyof FiscalRegister, label: string, ElementProps<"input">][] = [
  ["name", "Naziv", { maxLength: 60 }],
  ["premise", "Oznaka poslovnog prostora", { maxLength: 20 }],
  ["device", "Naplatni uređaj", digits(20)],
  ["carryYear", "Godina prethodne evidencije", digits(4)],
  ["lastIssuedNumber", "Zadnji izdani redni broj", digits(15)],
];

/** The rows of the business's registers in the settings dialog. */
export function createRegisterList() {
  const element = el("div", { id: "businessRegisters", className: "full" });

  // The default device applies only to a new, empty row; a stored register without a device gets a
  // blank field.
  function addFiscalRegisterRow(register: Partial<FiscalRegister> = { device: "1" }) {
    const labels = columns.map(([name, label, props]) =>
      labelled(
        label,
        el("input", { name, value: register[name] ?? "", autocomplete: "off", ...props }),
      ),
    );
    // Refers to the row declared below, which exists by the time of a click.
    const onclick = () => row.remove();
    const remove = button("Ukloni", { className: "danger", onclick });
    const row = el("div", { className: "register-row" }, ...labels, remove);
    element.append(row);
    return row;
  }

  function readRow(row: Element): FiscalRegister {
    const [name, premise, device, carryYear, lastIssuedNumber] = [
      ...row.querySelectorAll("input"),
    ].map(({ value }) => value.trim());
    // The year and the number stay texts; an empty field is returned as an empty text.
    return { name, premise, device, carryYear, lastIssuedNumber };
  }

  return {
    element,
    add: () => addFiscalRegisterRow().querySelector("input")?.focus(),
    show(registers: readonly FiscalRegister[]) {
      element.replaceChildren();
      for (const register of registers) addFiscalRegisterRow(register);
    },
    /** Throws at the first invalid row. */
    read: () => validateFiscalRegisters([...element.children].map(readRow)),
  };
}

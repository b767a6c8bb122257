/*
 * Builds the labelled inputs for a trade's details and for one tax year's work periods and paid
 * tax. The entry fields check what is typed and pass on valid values, which go to `onChange` as an
 * object with just the changed property. The records passed in are read for the starting values
 * and not written to, so merging and storing a change is up to the caller.
 */
import { el, labelled } from "../../../shell/view/dom";
import type { TaxYear, TradeProfile, WorkPeriod } from "../../accounting/accountingRecords";
import { periodCount } from "../../accounting/posdHtml";
import { fieldRow } from "../createBooksFrame";
import { amountField, dayField, flagField, textField } from "./entryFields";

/** The fields that a form can't do without have this class. */
export const neededField = "needed";

export function tradeFields(
  trade: TradeProfile,
  onChange: (change: Partial<TradeProfile>) => void,
): HTMLElement[] {
  function text(name: Exclude<keyof TradeProfile, "isInAssistedArea">, label: string) {
    const props = { name, className: name === "email" ? "" : neededField };
    return labelled(
      label,
      textField(trade[name], (value) => onChange({ [name]: value }), props),
    );
  }
  const assistedArea = flagField(
    trade.isInAssistedArea,
    (isInAssistedArea) => onChange({ isInAssistedArea }),
    { name: "isInAssistedArea" },
  );
  return [
    text("ownerName", "Ime i prezime obrtnika"),
    text("ownerAddress", "Adresa prebivališta"),
    text("tradeName", "Naziv obrta"),
    text("tradeAddress", "Adresa obavljanja djelatnosti"),
    text("activityName", "Naziv djelatnosti"),
    text("activityCode", "Šifra djelatnosti"),
    el(
      "label",
      { className: "check" },
      assistedArea,
      "Vukovar, potpomognuto područje I. skupine ili otok I. skupine",
    ),
    text("email", "E-mail primatelja obrazaca"),
  ];
}

export function taxYearFields(
  year: number,
  taxYear: TaxYear,
  onChange: (change: Partial<TaxYear>) => void,
): HTMLElement[] {
  // Gives exactly `periodCount` places: missing periods become empty pairs, and surplus ones are
  // left out.
  const periods = Array.from(
    { length: periodCount },
    (_, place) => taxYear.periods[place] ?? { from: "", to: "" },
  );
  function day(place: number, end: keyof WorkPeriod) {
    // All the day fields share `periods`, so an edit builds on the earlier ones. Starting from
    // `taxYear.periods` instead, typing "do" after "od" would pass on the old "od". The caller
    // gets a copy of the array, which later edits don't touch.
    const enter = (day: string) => {
      periods[place] = { ...periods[place], [end]: day };
      onChange({ periods: [...periods] });
    };
    const props = { name: end, min: `${year}-01-01`, max: `${year}-12-31` };
    return dayField(periods[place][end], enter, props);
  }
  const [first, ...others] = periods.map((_, place) =>
    fieldRow(labelled("Djelatnost od", day(place, "from")), labelled("do", day(place, "to"))),
  );
  const taxPaid = amountField(
    taxYear.taxPaidCents,
    (taxPaidCents) => {
      // Throwing before `onChange` makes the field show the message while the caller keeps the
      // earlier amount.
      if (taxPaidCents < 0) throw new Error("Uplaćeni porez ne može biti negativan.");
      onChange({ taxPaidCents });
    },
    { name: "taxPaid", className: neededField },
  );
  const hasOthers = periods.slice(1).some(({ from, to }) => from || to);
  return [
    first,
    el("details", { open: hasOthers }, el("summary", {}, "Ostala razdoblja rada"), ...others),
    labelled("Uplaćeni paušalni porez (€)", taxPaid),
  ];
}

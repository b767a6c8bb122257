import { errorText } from "../../../shell/errorText";
import { type ElementProps, el } from "../../../shell/view/dom";
import { showRefusal } from "../../../shell/view/installFieldMessages";
import { formatDay, typedCents } from "../../documentTexts";
import { readTypedCents } from "../../invoiceRules/invoiceMoney";

/**
 * Fields that pass on each valid entry at once. A rejected one stays `:invalid` until it is
 * corrected.
 */

type Props = ElementProps<"input">;

/** `enter` throws to reject the text; the message is shown to the user. */
function entryField(props: Props, enter: (field: HTMLInputElement) => void): HTMLInputElement {
  const field = el("input", { autocomplete: "off", ...props });
  field.addEventListener("change", () => {
    try {
      enter(field);
      field.setCustomValidity("");
    } catch (error) {
      field.setCustomValidity(errorText(error));
      // A date changes with every digit: its year passes through 0002, 0020 and 0202.
      if (field.type !== "date") showRefusal(field);
    }
  });
  field.addEventListener("blur", () => {
    if (field.validity.badInput) field.setCustomValidity("Upiši cijeli datum.");
    else if (field.type === "date" && field.value === "") field.dispatchEvent(new Event("change"));
    field.classList.toggle("refused", field.validity.customError);
  });
  return field;
}

export const textField = (value: string, enter: (text: string) => void, props: Props) =>
  entryField({ value, ...props }, (field) => enter(field.value.trim()));

export const flagField = (checked: boolean, enter: (flag: boolean) => void, props: Props) =>
  entryField({ type: "checkbox", checked, ...props }, (field) => enter(field.checked));

/** May be left empty. */
export function dayField(
  value: string,
  enter: (day: string) => void,
  props: Props & { min: string; max: string },
): HTMLInputElement {
  let entered = value;
  const field = entryField({ type: "date", value, ...props }, ({ value: day, validity }) => {
    if (validity.badInput) throw new Error("Upiši cijeli datum.");
    if (validity.rangeUnderflow || validity.rangeOverflow) {
      throw new Error(`Upiši datum od ${formatDay(props.min)} do ${formatDay(props.max)}`);
    }
    if (day !== entered) enter(day);
    entered = day;
  });
  // An invoice's day can lie outside the range, and the browser's own message isn't in Croatian.
  for (const check of ["change", "blur"]) field.dispatchEvent(new Event(check));
  return field;
}

export function amountField(
  cents: number | undefined,
  enter: (cents: number) => void,
  props: Props,
): HTMLInputElement {
  const value = cents === undefined ? "" : typedCents(cents);
  return entryField({ inputMode: "decimal", value, ...props }, (field) => {
    const typed = readTypedCents(field.value);
    if (typed === null || Math.abs(typed) >= 1e11) {
      throw new Error("Upiši iznos s najviše dvije decimale, na primjer 1250,50.");
    }
    enter(typed);
    field.value = typedCents(typed);
  });
}

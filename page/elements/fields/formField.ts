import { findDecor } from "../../materials/decors/decorLibrary";
import { formatNumber, readNumber } from "../../shell/numbers";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { maxLength } from "../../shell/valueChecks";
import type { ElementContext } from "../elementFamily";
import type { OverrideFields } from "../parts/partOverrideRecords";
import type { SidePair } from "../sides";

/** A value that a list offers, with its label. */
export type FieldOption = readonly [value: string | number, label: string];

/** One control of the element form. The page draws it; `change` applies its value. */
export interface FormField<Item extends ProjectItem = ProjectItem> {
  /** The id of the control, unique within the form. */
  id: string;
  label: string;
  kind: "text" | "number" | "decor" | "choice" | "check" | "color" | "button" | "note";
  /** The text shown in the control; a checkbox is ticked when it is "true". */
  value: string;
  /** The options of a "choice" field. */
  options?: readonly FieldOption[];
  /** Bounds and step of the arrow keys; for a count they also limit typed values. */
  min?: number;
  max?: number;
  step?: number;
  /** Twelfths of the form's width; half of it when absent. */
  span?: 3 | 4 | 6 | 9 | 12;
  disabled?: boolean;
  /** A size of the element: Enter applies it, and the next one can be typed at once. */
  isSize?: boolean;
  /** The model is updated on every keystroke. */
  live?: boolean;
  /** Changing it doesn't affect the 3D model, so no rebuild is needed. */
  undrawn?: boolean;
  /** Changes every item of this type. */
  forAll?: boolean;
  /** Shown in the message line once a change was accepted; "" clears an earlier one. */
  warning?: string;
  /** The part overrides that a change of this field clears, by part key. */
  releases?: OverrideFields;
  /**
   * Writes the typed or chosen value into a copy of the item. Throws to reject the value; the message
   * is shown to the user. Absent for notes and read-only fields.
   */
  change?(copy: Item, text: string, context: ElementContext): void;
}

/** Groups are separated by a thin line. */
export type FieldGroups<Item extends ProjectItem = ProjectItem> =
  readonly (readonly FormField<Item>[])[];

type Extra<Item extends ProjectItem> = Partial<FormField<Item>> & {
  /** Called after the value was written, with the same copy. */
  after?(copy: Item): void;
};

const sizeRefusal = "Upiši ispravnu mjeru u milimetrima.";

export function readSize(text: string): number {
  const size = readNumber(text);
  if (!(size > 0 && size <= maxLength)) throw new Error(sizeRefusal);
  return size;
}

/** A size of the element, in millimetres. */
export function sizeField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  { after, ...extra }: Extra<Item> & { fallback?: number } = {},
): FormField<Item> {
  return {
    id,
    label,
    kind: "number",
    value: shownNumber(item[key] ?? extra.fallback),
    step: 10,
    isSize: true,
    ...extra,
    change(copy, text) {
      write(copy, key, readSize(text));
      after?.(copy);
    },
  };
}

/**
 * Any other measure. The bounds limit the arrow keys. A typed value is rejected, with the message
 * `refusal`, only when it is 0 or negative and below the minimum.
 */
export function measureField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  fallback: number,
  [min, max, step = 10]: readonly [min: number, max: number, step?: number],
  { after, refusal = sizeRefusal, ...extra }: Extra<Item> & { refusal?: string } = {},
): FormField<Item> {
  return {
    id,
    label,
    kind: "number",
    value: shownNumber(item[key] ?? fallback),
    min,
    max,
    step,
    live: true,
    ...extra,
    change(copy, text) {
      const value = text.trim() === "" ? 0 : readNumber(text);
      const isPossible = value > 0 || (value === 0 && min <= 0) || (value < 0 && min < 0);
      if (!isPossible) throw new Error(refusal);
      write(copy, key, value);
      after?.(copy);
    },
  };
}

type Bounds = readonly [min: number, max: number];

export function readWholeNumber(text: string, [min, max]: Bounds): number {
  const value = readNumber(text);
  if (!Number.isInteger(value) || value < min || value > max) {
    throw new Error(`Upiši cijeli broj od ${min} do ${max}.`);
  }
  return value;
}

/** A whole number whose bounds also limit typed values. It is applied when the field is left. */
export function boundedField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  fallback: number,
  [min, max]: Bounds,
  { after, ...extra }: Extra<Item> = {},
): FormField<Item> {
  return {
    id,
    label,
    kind: "number",
    value: shownNumber(item[key] ?? fallback),
    min,
    max,
    step: 1,
    ...extra,
    change(copy, text) {
      write(copy, key, readWholeNumber(text, [min, max]));
      after?.(copy);
    },
  };
}

/** A number of pieces. It is bounded because a mistyped number would fill the element with boards. */
export function countField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  fallback: number,
  max: number,
): FormField<Item> {
  return boundedField(item, id, label, key, fallback, [0, max], { live: true });
}

/**
 * One of several values; it is stored as text or number, like the first option. `fallback` is the
 * value that model and part list use when the item has none. A stored value that is no longer offered stays in
 * the list, or another one would seem to be chosen.
 */
export function choiceField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  options: readonly FieldOption[],
  fallback: string | number,
  { after, ...extra }: Extra<Item> = {},
): FormField<Item> {
  const value = String(item[key] ?? fallback);
  const isListed = options.some(([offered]) => String(offered) === value);
  return {
    id,
    label,
    kind: "choice",
    value,
    options: isListed ? options : [...options, [value, value]],
    ...extra,
    change(copy, text) {
      write(copy, key, typeof options[0][0] === "number" ? Number(text) : text);
      after?.(copy);
    },
  };
}

/** A flag of the item. */
export function checkField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  { after, ...extra }: Extra<Item> = {},
): FormField<Item> {
  return {
    id,
    label,
    kind: "check",
    value: String(Boolean(item[key])),
    span: 12,
    ...extra,
    change(copy, text) {
      write(copy, key, text === "true");
      after?.(copy);
    },
  };
}

/** Width, height and depth in one row. */
export const sizeRowFields = <Item extends ProjectItem>(item: Item): FormField<Item>[] => [
  sizeField(item, "eWidth", "Širina", "width", { span: 4 }),
  sizeField(item, "eHeight", "Visina", "height", { span: 4 }),
  sizeField(item, "eDepth", "Dubina", "depth", { span: 4 }),
];

/** Lengths and the like that a list offers in millimetres. */
export const millimetres = (sizes: readonly number[]): FieldOption[] =>
  sizes.map((size) => [size, `${size} mm`]);

export function decorField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
  fallback: string,
): FormField<Item> {
  return {
    id,
    label,
    kind: "decor",
    value: String(item[key] || fallback),
    change(copy, text) {
      const code = text.trim();
      if (!findDecor(code)) throw new Error("Odaberi dekor iz EGGER kataloga.");
      write(copy, key, code);
    },
  };
}

const shownNumber = (value: unknown) => (value === undefined ? "" : formatNumber(Number(value)));

/** The cast is safe because each field function passes the value type that its key expects. */
function write<Item extends ProjectItem>(
  item: Item,
  key: keyof Item,
  value: string | number | boolean,
) {
  item[key] = value as Item[typeof key];
}

/** Takes the values that are stored for left and right. */
export const sideOptions = (
  [left, right]: SidePair,
  leftLabel = "Lijevo",
  rightLabel = "Desno",
): FieldOption[] => [
  [left, leftLabel],
  [right, rightLabel],
];

/** Validators for the records in data files: each returns whether a value has the expected form. */

export type Check = (value: unknown) => boolean;
export const text: Check = (value) => typeof value === "string" && value !== "";
export const anyText: Check = (value) => typeof value === "string";
export const flag: Check = (value) => typeof value === "boolean";
export const size: Check = (value) => typeof value === "number" && value > 0;
export const price: Check = (value) => value === null || (typeof value === "number" && value >= 0);
export const sheet: Check = (value) =>
  Array.isArray(value) && value.length === 2 && value.every(size);
export const oneOf =
  (...values: unknown[]): Check =>
  (value) =>
    values.includes(value);
export const like =
  (pattern: RegExp): Check =>
  (value) =>
    pattern.test(String(value));
export const optional =
  (check: Check): Check =>
  (value) =>
    value === undefined || check(value);
export const list =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check);
export const map =
  (check: Check): Check =>
  (value) =>
    typeof value === "object" && value !== null && Object.values(value).every(check);
/** `notes` are optional fields that the program ignores; any other unknown field is an error. */
export const record =
  (fields: Record<string, Check>, notes: readonly string[] = []): Check =>
  (value) => {
    const cells = value as Record<string, unknown>;
    const names = new Set([...Object.keys(cells), ...Object.keys(fields)]);
    for (const note of notes) names.delete(note);
    return [...names].every((name) => fields[name]?.(cells[name]));
  };

/** The shape of a file's records, and the fields that together must be unique. */
export interface Form {
  form: Check;
  unique?: readonly string[];
}

/** Returns the malformed records and the duplicates. */
export function unfitRecords(
  records: readonly Record<string, unknown>[],
  { form, unique = [] }: Form,
): Record<string, unknown>[] {
  const keys = records.map((record) => unique.map((field) => record[field]).join(" | "));
  const isRepeated = (place: number) => unique.length > 0 && keys.indexOf(keys[place]) !== place;
  return records.filter((record, place) => !form(record) || isRepeated(place));
}

import { isRecord } from "./isRecord";

/** Tests one value from a file or the store. An absent value passes unless the check is required. */
export type Check = ((value: unknown) => boolean) & { isRequired?: true };

/** A check for each field that has one. Other fields pass, so that newer files keep theirs. */
export type FieldChecks<Fields = Record<string, unknown>> = {
  readonly [Name in keyof Fields]?: Check;
};

/** The name of the first field that fails its check; undefined when all pass. */
export function findBadField(record: object, checks: FieldChecks): string | undefined {
  return Object.keys(checks).find((name) => {
    const value = (record as Record<string, unknown>)[name];
    return value === undefined ? checks[name]?.isRequired : checks[name]?.(value) === false;
  });
}

/** One kilometre: beyond any room, and small enough to be drawn and laid out. */
export const maxLength = 1_000_000;

const between =
  (min: number, max: number): Check =>
  (value) =>
    typeof value === "number" && value >= min && value <= max;

/** The checks: `{ width: is.required(is.size), shelfCount: is.count(20), side: is.oneOf("left", "right") }`. */
export const is = {
  between,
  /** A place, offset or angle, of either sign. */
  number: between(-maxLength, maxLength),
  /** A length above 0. */
  size: between(Number.MIN_VALUE, maxLength),
  sizeOrZero: between(0, maxLength),
  count:
    (max: number): Check =>
    (value) =>
      Number.isInteger(value) && between(0, max)(value),
  text: (value: unknown): boolean => typeof value === "string",
  flag: (value: unknown): boolean => typeof value === "boolean",
  oneOf:
    (...choices: readonly unknown[]): Check =>
    (value) =>
      choices.includes(value),
  either:
    (...checks: readonly Check[]): Check =>
    (value) =>
      checks.some((check) => check(value)),
  /** Without `entry`, the list's owner checks the entries. */
  list:
    (entry: Check = () => true, maxEntries = 10_000): Check =>
    (value) =>
      Array.isArray(value) && value.length <= maxEntries && value.every((each) => entry(each)),
  record:
    (checks: FieldChecks = {}): Check =>
    (value) =>
      isRecord(value) && findBadField(value, checks) === undefined,
  /** A record with any names, whose values are all of one kind. */
  map:
    (entry: Check): Check =>
    (value) =>
      isRecord(value) && Object.values(value).every((each) => entry(each)),
  required: (check: Check): Check =>
    Object.assign((value: unknown) => check(value), { isRequired: true as const }),
};

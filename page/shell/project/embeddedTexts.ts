/**
 * Elements may carry whole 3D models as texts of many megabytes. They never change, so the store
 * keeps each once: in the project's text a reference replaces it. Every commit writes that text.
 */
const shortest = 16_384;
const mark = "\0vt-text:";

/** The record's JSON text with references; `idOf` stores a long text and returns its id. */
export function packRecord(record: unknown, idOf: (text: string) => string): string {
  // A replacer makes the text several times slower to write, and most projects need none.
  if (!hasLongText(record)) return JSON.stringify(record);
  return JSON.stringify(record, (_name, value) => (isLongText(value) ? mark + idOf(value) : value));
}

const isLongText = (value: unknown): value is string =>
  typeof value === "string" && value.length >= shortest;

const hasLongText = (value: unknown): boolean =>
  typeof value === "object" && value !== null
    ? Object.values(value).some(hasLongText)
    : isLongText(value);

/** Reads the record back. A reference whose text is lost stays as it is. */
export function unpackRecord(packed: string, textOf: (id: string) => string | undefined): unknown {
  if (referencesIn(packed).length === 0) return JSON.parse(packed);
  return JSON.parse(packed, (_name, value) =>
    typeof value === "string" && value.startsWith(mark)
      ? (textOf(value.slice(mark.length)) ?? value)
      : value,
  );
}

export function referencesIn(packed: string): string[] {
  return [...packed.matchAll(/"\\u0000vt-text:([^"\\]+)"/g)].map(([, id]) => id);
}

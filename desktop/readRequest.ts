/** Readers for what the page sends: it is unknown until read. */

export function readRecord(value: unknown): Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
}

export function readText(value: unknown): string {
  return value === undefined || value === null ? "" : String(value);
}

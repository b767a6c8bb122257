/**
 * Compares plain data by content. An undefined member counts as absent, as it does once it is stored.
 * Values that both records share, such as the frozen records and long texts of `cloneRecord`, are skipped.
 */
export function isSameRecord(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (!isObject(a) || !isObject(b)) return Object.is(a, b);
  if (Array.isArray(a) || Array.isArray(b)) {
    if (!Array.isArray(a) || !Array.isArray(b) || a.length !== b.length) return false;
    return a.every((entry, index) => isSameRecord(entry, b[index]));
  }
  for (const name in a) if (!isSameRecord(a[name], b[name])) return false;
  for (const name in b) if (!(name in a) && b[name] !== undefined) return false;
  return true;
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

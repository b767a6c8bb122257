/**
 * A deep copy of plain data. Unlike `structuredClone` it shares texts and frozen records, so copying an
 * item with megabytes of embedded models costs no more than copying any other.
 */
export function cloneRecord<Value>(value: Value): Value {
  if (typeof value !== "object" || value === null || Object.isFrozen(value)) return value;
  if (Array.isArray(value)) return value.map(cloneRecord) as Value;
  const entries = Object.entries(value).map(([name, member]) => [name, cloneRecord(member)]);
  return Object.fromEntries(entries);
}

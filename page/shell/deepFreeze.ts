/**
 * Freezes plain data in place, parent before members, so cycles end; an already frozen value is
 * skipped with everything below it.
 */
export function deepFreeze<Value>(value: Value): Value {
  if (typeof value === "object" && value !== null && !Object.isFrozen(value)) {
    Object.values(Object.freeze(value)).forEach(deepFreeze);
  }
  return value;
}

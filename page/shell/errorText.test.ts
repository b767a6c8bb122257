/*
 * Checks that isRefusal follows the chain of causes, where one fault makes the whole error a
 * fault.
 */
import { expect, test } from "vitest";
import { isRefusal } from "./errorText";

const refusal = new Error("Prvo označi zid.");
const fault = new TypeError("item is undefined");

// The DOMException is turned down by its name, "QuotaExceededError", as a refusal must be named
// "Error".
test.each([
  ["a sentence for the user", refusal, true],
  ["a refusal with its context", new Error("Element nije uvezen.", { cause: refusal }), true],
  ["a programming error", fault, false],
  ["a sentence that wraps one", new Error("Slika nije spremljena.", { cause: fault }), false],
  ["a failure of the browser", new DOMException("full", "QuotaExceededError"), false],
])("only faults belong in the console: %s", (_, error, expected) => {
  expect(isRefusal(error)).toBe(expected);
});

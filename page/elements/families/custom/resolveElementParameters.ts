import { isRecord } from "../../../shell/isRecord";
import type { ElementParameter, ParameterValues } from "./customRecords";
import {
  evaluateElementFormula,
  formulaFunctions,
  UnknownParameterError,
} from "./evaluateElementFormula";

const maxParameters = 60;
/** Of an element and of each of its parts. */
export const maxSize = 100_000;

/** The names and values of a file's parameter list; anything else in its entries is dropped. */
export function readParameters(list: unknown): ElementParameter[] {
  const refusal = "Neispravni parametri elementa.";
  if (!Array.isArray(list) || list.length > maxParameters) throw new Error(refusal);
  return list.map((entry: unknown) => {
    if (!isRecord(entry)) throw new Error(refusal);
    const { name = "", value = "" } = entry;
    const isValue = typeof value === "string" || typeof value === "number";
    if (typeof name !== "string" || !isValue) throw new Error(refusal);
    return { name, value };
  });
}

/** Computes every parameter. They may refer to each other in any order, but not in a cycle. */
export function resolveElementParameters(list: unknown): ParameterValues {
  const waiting = new Map<string, string>();
  for (const parameter of readParameters(list)) {
    const name = parameter.name.toUpperCase();
    if (!/^[A-Z]\w{0,19}$/.test(name) || waiting.has(name) || name in formulaFunctions) {
      throw new Error(`Neispravan ili ponovljen parametar: ${name.slice(0, 120)}`);
    }
    waiting.set(name, String(parameter.value));
  }

  const values: ParameterValues = {};
  while (waiting.size > 0) {
    const waitingBefore = waiting.size;
    for (const [name, formula] of waiting) {
      try {
        values[name] = evaluateElementFormula(formula, values);
        waiting.delete(name);
      } catch (error) {
        if (!(error instanceof UnknownParameterError)) throw error;
      }
    }
    if (waiting.size === waitingBefore)
      throw new Error("Parametri imaju kružnu vezu ili nepoznat naziv.");
  }

  for (const name of ["W", "H", "D", "T"]) {
    if (!(values[name] > 0 && values[name] <= maxSize))
      throw new Error(`Parametar ${name} mora biti pozitivan.`);
  }
  return values;
}

import { expect, test } from "vitest";
import { evaluateElementFormula } from "./evaluateElementFormula";
import { resolveElementParameters } from "./resolveElementParameters";

const values = { W: 600, T: 18 };
const nested = (levels: number) => `${"(".repeat(levels)}1${")".repeat(levels)}`;

test.each([
  ["w/2 - T", 282],
  ["12,5", 12.5],
  ["MAX(12,5)", 12],
  ["10-4-3+.5", 3.5],
  ["2*-3+1", -5],
  ["-7 % 3", -1],
  ["ROUND(-2.5)+ABS(-3, 7)", 1],
  ["min(1/0, 5)", 5],
  ["-10000000", -10_000_000],
  [nested(39), 1],
])("%s is %d", (formula, result) => {
  expect(evaluateElementFormula(formula, values)).toBe(result);
});

test.each([
  [" ", "Formula je prazna ili preduga."],
  ["2^3", "Nedopušten izraz: 2^3"],
  ["W − T", "Nedopušten izraz: W − T"],
  ["1,5 + 1", "Neispravna vrijednost formule: 1,5 + 1"],
  ["1e3", "Neispravna vrijednost formule: 1e3"],
  ["SQRT(-1)", "Neispravna vrijednost formule: SQRT(-1)"],
  ["10000001", "Neispravna vrijednost formule: 10000001"],
  ["(1", "Nedostaje zatvorena zagrada."],
  ["1+", "Nedostaje broj ili parametar."],
  ["constructor(1)", "Nepoznata funkcija: constructor"],
  ["__proto__", "Nepoznat parametar: __proto__"],
  ["MIN()", "Neispravni argumenti funkcije."],
  [`MIN(${Array(13).fill(1)})`, "Neispravni argumenti funkcije."],
  [nested(40), "Formula je previše ugniježđena."],
  [`${"-".repeat(40)}1`, "Formula je previše ugniježđena."],
])("%s is refused", (formula, message) => {
  expect(() => evaluateElementFormula(formula, values)).toThrow(message);
});

const resolve = (more: Record<string, unknown>) =>
  resolveElementParameters(
    Object.entries({ W: 600, H: 720, D: 560, T: 18, ...more }).map(([name, value]) => ({
      name,
      value,
    })),
  );

test("parameters refer to each other in any order", () => {
  expect(resolve({ D: "b/2", b: "A*2", A: "100" })).toMatchObject({ D: 100, B: 200 });
});

test.each([
  [{ A: "B", B: "A" }, "Parametri imaju kružnu vezu ili nepoznat naziv."],
  [{ min: 1 }, "Neispravan ili ponovljen parametar: MIN"],
  [{ w: 1 }, "Neispravan ili ponovljen parametar: W"],
  [{ T: 0 }, "Parametar T mora biti pozitivan."],
  [{ A: "1/0" }, "Neispravna vrijednost formule: 1/0"],
  [{ A: { toString: 1 } }, "Neispravni parametri elementa."],
])("the parameters %j are refused", (more, message) => {
  expect(() => resolve(more)).toThrow(message);
});

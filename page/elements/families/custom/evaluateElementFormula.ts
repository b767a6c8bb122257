import type { ParameterValues } from "./customRecords";

export const formulaFunctions: Readonly<Record<string, (...values: number[]) => number>> = {
  MIN: Math.min,
  MAX: Math.max,
  ABS: Math.abs,
  ROUND: Math.round,
  FLOOR: Math.floor,
  CEIL: Math.ceil,
  SQRT: Math.sqrt,
};

/** Parameters may refer to later ones, so their resolution retries after this error. */
export class UnknownParameterError extends Error {}

const maxLength = 300;
const maxDepth = 40;
const maxArguments = 12;
const maxResult = 10_000_000;

const tokenPattern = /\d+(?:\.\d+)?|\.\d+|[A-Za-z_]\w*|[-+*/%(),]/g;

/** Computes a formula from an element file. Files are untrusted: the text is never run as code. */
export function evaluateElementFormula(text: string, values: ParameterValues = {}): number {
  // Anywhere else a comma separates arguments.
  const formula = text.trim().replace(/^(-?\d+),(\d+)$/, "$1.$2");
  if (formula === "" || formula.length > maxLength)
    throw new Error("Formula je prazna ili preduga.");
  if (formula.replace(tokenPattern, "").trim() !== "")
    throw new Error(`Nedopušten izraz: ${formula}`);

  const tokens: string[] = formula.match(tokenPattern) ?? [];
  const result = readExpression(tokens, values);
  if (tokens.length > 0 || !(Math.abs(result) <= maxResult)) {
    throw new Error(`Neispravna vrijednost formule: ${formula}`);
  }
  return result;
}

/** Recursive descent that computes while it reads. It removes the tokens that it has read. */
function readExpression(tokens: string[], values: ParameterValues): number {
  const take = (...wanted: string[]) => (wanted.includes(tokens[0]) ? tokens.shift() : undefined);

  function expression(depth: number): number {
    let sum = term(depth);
    for (let sign = take("+", "-"); sign; sign = take("+", "-")) {
      sum += sign === "+" ? term(depth) : -term(depth);
    }
    return sum;
  }

  function term(depth: number): number {
    let result = factor(depth);
    for (let sign = take("*", "/", "%"); sign; sign = take("*", "/", "%")) {
      const operand = factor(depth);
      result = sign === "*" ? result * operand : sign === "/" ? result / operand : result % operand;
    }
    return result;
  }

  function factor(depth: number): number {
    if (depth > maxDepth) throw new Error("Formula je previše ugniježđena.");
    const token = tokens.shift() ?? "";
    if (token === "+") return factor(depth + 1);
    if (token === "-") return -factor(depth + 1);
    if (token === "(") {
      const inner = expression(depth + 1);
      if (!take(")")) throw new Error("Nedostaje zatvorena zagrada.");
      return inner;
    }
    if (/^[\d.]/.test(token)) return Number(token);
    if (!/^\w/.test(token)) throw new Error("Nedostaje broj ili parametar.");
    if (take("(")) return call(token, depth + 1);
    const value = values[token.toUpperCase()];
    if (value === undefined) throw new UnknownParameterError(`Nepoznat parametar: ${token}`);
    return value;
  }

  function call(name: string, depth: number): number {
    const compute = formulaFunctions[name.toUpperCase()];
    if (!compute) throw new Error(`Nepoznata funkcija: ${name}`);
    const operands = tokens[0] === ")" ? [] : [expression(depth)];
    while (take(",")) operands.push(expression(depth));
    if (operands.length === 0 || operands.length > maxArguments || !take(")")) {
      throw new Error("Neispravni argumenti funkcije.");
    }
    return compute(...operands);
  }

  return expression(1);
}

import { kitchenRunnerLengths } from "../units/drawers/runnerLength";

/** Runner sets FDS Classic of Forest Agram: which exist, and under which article code. */

const colorDigits: Record<string, number> = { white: 3, anthracite: 4 };
const types = ["A", "B", "D"];

/** Lengths with an article, ascending. */
export function fdsClassicLengths(opening = "soft", color = "white", type: string): number[] {
  if (!(color in colorDigits) || !types.includes(type)) return [];
  const deep = type === "D";
  let shortest = deep && color === "anthracite" ? 300 : 270;
  if (opening === "push") shortest = deep ? 350 : 300;
  return kitchenRunnerLengths.filter((length) => length >= shortest);
}

export function fdsClassicCode(
  opening = "soft",
  color = "white",
  type: string,
  length = 500,
): string {
  if (!fdsClassicLengths(opening, color, type).includes(length)) return "";
  const typeDigit = types.indexOf(type) + (opening === "push" ? 3 : 0);
  return `1000662${colorDigits[color]}${typeDigit}${kitchenRunnerLengths.indexOf(length)}0`;
}

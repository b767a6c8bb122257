/** Runner sets FDS Classic of Forest Agram: which exist, and under which article code. */

export const fdsClassicBackHeights: Record<string, number> = { A: 84, B: 146, D: 210 };

const lengths = [270, 300, 350, 400, 450, 500, 550];
const colorDigits: Record<string, number> = { white: 3, anthracite: 4 };
const types = ["A", "B", "D"];

/** Lengths with an article, ascending. */
export function fdsClassicLengths(opening = "soft", color = "white", type: string): number[] {
  if (!(color in colorDigits) || !types.includes(type)) return [];
  const deep = type === "D";
  let shortest = deep && color === "anthracite" ? 300 : 270;
  if (opening === "push") shortest = deep ? 350 : 300;
  return lengths.filter((length) => length >= shortest);
}

export function fdsClassicCode(
  opening = "soft",
  color = "white",
  type: string,
  length = 500,
): string {
  if (!fdsClassicLengths(opening, color, type).includes(length)) return "";
  const typeDigit = types.indexOf(type) + (opening === "push" ? 3 : 0);
  return `1000662${colorDigits[color]}${typeDigit}${lengths.indexOf(length)}0`;
}

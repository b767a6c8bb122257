import { withoutAccents } from "../../shell/withoutAccents";

/** A class of the Croatian classification of products: its code "NN.NN.NN" and its name. */
export type KpdClass = readonly [code: string, name: string];

export interface KpdEntry {
  code: string;
  name: string;
  digits: string;
  /** The name in search form. */
  text: string;
}

export type KpdSearch = (query: string, limit?: number) => KpdEntry[];

const digitsOf = (text: string) => text.replace(/\D/g, "");

/** Names are found by words typed without diacritics; "đ" has no decomposition. */
function normalizeKpdText(text: string): string {
  return withoutAccents(text.toLocaleLowerCase("hr")).replaceAll("đ", "d");
}

/** Searches by the start of a code, or by words of the name in any order. */
export function makeKpdSearch(table: readonly KpdClass[]): KpdSearch {
  const entries = table.map(([code, name]) => ({
    code,
    name,
    digits: digitsOf(code),
    text: normalizeKpdText(name),
  }));
  return (typed, limit = 40) => {
    const query = normalizeKpdText(typed).trim();
    if (!query) return [];
    const start = digitsOf(query);
    const words = query.split(/\s+/);
    const matches = /^[\d.\s]+$/.test(query)
      ? ({ digits }: KpdEntry) => digits.startsWith(start)
      : ({ code, text }: KpdEntry) =>
          words.every((word) => text.includes(word) || code.includes(word));
    return entries.filter(matches).slice(0, limit);
  };
}

/** Puts the points into a partial or whole code; any other text stays as it is. */
export function formatKpdCode(text: string): string {
  const digits = digitsOf(text);
  if (!/^\d[\d.\s]*$/.test(text) || digits.length > 6) return text;
  return digits.replace(/(\d\d)(?=\d)/g, "$1.");
}

/** Where the caret belongs in the formatted code: behind as many digits as before. */
export function caretAfterFormatting(typed: string, caret: number): number {
  return formatKpdCode(digitsOf(typed.slice(0, caret))).length;
}

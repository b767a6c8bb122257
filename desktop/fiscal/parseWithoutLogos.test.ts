/*
 * Checks that a record comes back with its logo texts emptied, and that damage within or behind a
 * logo still throws.
 */
import { expect, test } from "vitest";
import { parseWithoutLogos } from "./parseWithoutLogos";

const logo = `data:image/png;base64,${"iVBORw0K".repeat(20)}`;
const text = JSON.stringify({ id: "a", business: { logo, name: "Č" }, source: { logo } }, null, 2);
/**
 * Forty characters into the first logo's 160 characters of data.
 */
const within = text.indexOf("iVBORw0K") + 40;

test("a record comes without its logos", () => {
  const record = { id: "a", business: { logo: "", name: "Č" }, source: { logo: "" } };
  // The first round has to parse the logo; the second finds it among the known ones.
  for (const _ of ["new", "known"]) {
    expect(parseWithoutLogos(Buffer.from(text))).toEqual(record);
  }
});

test.each([
  ["ends in its logo", text.slice(0, within)],
  ["has zeros in its logo", `${text.slice(0, within)}\0\0${text.slice(within + 2)}`],
  ["has a lost quote", text.replace('K"', "K")],
  ["ends behind its logos", text.slice(0, -2)],
])("a file that %s is refused", (_damage, damaged) => {
  expect(() => parseWithoutLogos(Buffer.from(damaged))).toThrow(SyntaxError);
});

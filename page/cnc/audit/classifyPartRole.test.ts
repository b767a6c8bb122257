/*
 * Checks that shape outranks the name and that a wrong name is flagged. The last row shows that
 * "pod" must stand as a whole word: "Podnožje" starts with it and stays unverified.
 */
import { expect, test } from "vitest";
import { classifyPartRole } from "./classifyPartRole";

test.each([
  ["Leđa elementa", [560, 720, 3], "HARDBOARD_BACK", false],
  ["Pomična polica", [560, 720, 3], "HARDBOARD_BACK", true],
  ["Leđa", [560, 3, 720], "THIN_HORIZONTAL_PANEL", false],
  ["Leđa", [564, 18, 500], "SHELF", true],
  ["Bočna stranica 1", [18, 720, 560], "SIDE", false],
  ["Pod 2", [564, 18, 500], "BOTTOM", false],
  ["Podnožje", [564, 18, 500], "UNVERIFIED", false],
] as const)("%s of %j is %s", (name, size, role, mismatch) => {
  expect(classifyPartRole(name, size)).toMatchObject({ role, mismatch });
});

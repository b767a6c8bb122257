/*
 * Checks the shell's text, number and project helpers by comparing their results with fixed
 * values. The cases concentrate on input that users type: accents, decimal commas, blanks and
 * sizes outside the limits.
 */
import { expect, test } from "vitest";
import { escapeHtml } from "./escapeHtml";
import { formatAmount, formatNumber, readNumber } from "./numbers";
import { createProjectRecord, readRoomSize } from "./project/createProjectRecord";
import { safeFileName } from "./safeFileName";

// "č" loses its accent, but "đ" has no decomposed form and becomes a dash, which is trimmed at the
// start. A name with nothing left becomes "projekt".
for (const [name, stem, withBlanks] of [
  ["Dječja soba 2", "Djecja-soba-2", "Djecja soba 2"],
  ["Đurđevac kuhinja", "ur-evac-kuhinja", "ur-evac kuhinja"],
  ["A -- B/..\\C", "A----B-C", "A -- B-C"],
  ["đ đ", "projekt", "projekt"],
  ["", "projekt", "projekt"],
]) {
  test(`the file of "${name}" is ${stem}`, () => {
    expect([safeFileName(name), safeFileName(name, { keepBlanks: true })]).toEqual([
      stem,
      withBlanks,
    ]);
  });
}

test("typed and shown numbers are the same numbers", () => {
  for (const value of [0, 1500, -0.25, 123456.78]) {
    expect(readNumber(formatNumber(value))).toBe(value);
  }
  // Number("1e999") is Infinity, which must be refused like text.
  expect([" 3999,6 ", "3999.6", "", "a", "1,2,3", "1e999"].map(readNumber)).toEqual([
    3999.6,
    3999.6,
    ...Array(4).fill(Number.NaN),
  ]);
  expect(formatAmount(1234.5)).toBe("1.234,50");
});

test("names can't leave an attribute", () => {
  expect(escapeHtml('a < b & "c"')).toBe("a &lt; b &amp; &quot;c&quot;");
  expect(escapeHtml(null)).toBe("");
});

test("a new project is a room with two walls around its corner", () => {
  let id = 0;
  const room = { name: "", roomLength: 4000, roomWidth: 3000, roomHeight: 2600 };
  const project = createProjectRecord(
    { ...room, corpusMaterial: " ", frontMaterial: "U702 PM" },
    () => `${++id}`,
  );
  // Each wall's centre lies half its length plus half the depth from the corner: 4000 / 2 + 100 /
  // 2 = 2050.
  expect(project).toMatchObject({
    name: "Novi projekt",
    defaults: { corpusMaterial: "W960 ST7", frontMaterial: "U702 PM", wallDepth: 100 },
    items: [
      { name: "Zid · 1", x: 2050, z: 0, rotation: 0, width: 4000, height: 2600, depth: 100 },
      { name: "Zid · 2", x: 0, z: -1550, rotation: 90, width: 3000, height: 2600, depth: 100 },
    ],
  });
  // The lower limit applies before rounding: 499,9 would otherwise pass as 500.
  expect(["3999,6", "499,9", "500", "1000001", "", "x"].map(readRoomSize)).toEqual([
    4000,
    null,
    500,
    null,
    null,
    null,
  ]);
});

/*
 * Checks the generated workbooks by unzipping them and searching their sheet XML as text. One test
 * per template looks for styled cells in the whole fill-in area, and another compares column
 * widths with the codes in the decor library. The patterns depend on the attribute order that the
 * template writer produces.
 */
import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import { decorLibrary } from "../../page/materials/decors/decorLibrary";
import { orderTemplate, plainListTemplate } from "./writeTemplates";

// The export replaces cells that stand in the template and creates none: a missing one loses a part.
for (const [name, template, sheet, sheetIndex, columns, first, last] of [
  ["order form", orderTemplate, "xl/worksheets/sheet2.xml", 1, "ABCDEFGHIJKLMNOPQ", 3, 495],
  ["plain list", plainListTemplate, "xl/worksheets/sheet1.xml", 0, "ABCDEFGHIJKLM", 6, 632],
] as const)
  test(`the ${name} holds a styled cell wherever a part is written`, () => {
    const files = unzipSync(template());
    const names = [...strFromU8(files["xl/workbook.xml"]!).matchAll(/<sheet name="([^"]*)"/g)];
    expect(names[sheetIndex]![1]).toBe("Krojna lista");
    const text = strFromU8(files[sheet]!);
    // Only a style index from 1 up counts, so a cell with index 0 is reported as missing just like
    // an absent one.
    const cells = new Set(
      Array.from(text.matchAll(/<c r="([A-Z]+\d+)" s="[1-9]\d*"/g), (m) => m[1]),
    );
    const missing: string[] = [];
    for (let row = first; row <= last; row++)
      for (const column of columns) if (!cells.has(column + row)) missing.push(column + row);
    expect(missing).toEqual([]);
  });

test("the columns hold the longest built-in decor code, and its tape in two lines", () => {
  const longest = Math.max(...decorLibrary.map(({ code }) => code.length));
  const widthsOf = (template: Uint8Array, sheet: number) => {
    const text = strFromU8(unzipSync(template)[`xl/worksheets/sheet${sheet}.xml`]);
    // Only whole-number widths match; a fractional one would drop out and shift the indices used
    // below.
    return Array.from(text.matchAll(/<col [^>]*width="(\d+)"/g), ([, width]) => Number(width));
  };
  const [order, plain] = [widthsOf(orderTemplate(), 2), widthsOf(plainListTemplate(), 1)];
  expect(Math.min(order[4], plain[2])).toBeGreaterThan(longest);
  // A tape text takes the code plus 6 characters; the plain list's width of 28 offers 56 over two
  // lines.
  expect(Math.min(order[15], 2 * plain[9])).toBeGreaterThan(longest + "ABS 1 ".length);
});

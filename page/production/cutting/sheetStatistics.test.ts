/*
 * Checks the figures of one small strip layout, and that the cost basis made from such a group
 * counts its sheets without adding up their areas.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { costBasis } from "./costBasis";
import { sheetStatistics } from "./sheetStatistics";

/** Trimmed by 10 mm, 2000 × 1000 mm of the sheet can be used. */
const group = layInStrips({ material: "W960 ST7 18 mm", sheetWidth: 2020, sheetHeight: 1020 }, [
  { first: 1000, second: 300 },
  { first: 500, second: 400 },
]);

test("utilisation is the pieces' share of the trimmed sheet", () => {
  // The pieces cover 0.3 + 0.2 = 0.5 m² of the usable 2 m², hence 25 percent; their outlines are
  // 2.6 m and 1.8 m.
  expect(sheetStatistics(group)).toMatchObject({
    sheetAreaM2: 2.0604,
    pieceAreaM2: 0.5,
    utilization: 25,
    unusedAreaM2: 1.5,
    pieceOutlineM: 4.4,
  });
});

test("the cost basis holds the area of one whole sheet, however many are used", () => {
  const [sheet] = group.result.sheets;
  const twoSheets = { ...group, result: { ...group.result, sheets: [sheet, sheet] } };
  expect(costBasis([twoSheets]).materials).toMatchObject([
    { sheets: 2, sheetAreaM2: 2.0604, parts: 4 },
  ]);
});

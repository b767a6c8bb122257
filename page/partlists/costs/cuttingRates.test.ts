/*
 * Checks the rates for sawing and banding against known prices per metre, and the estimate that
 * sums them over whole layouts. The cases stand at the limits where a rate changes or ends, and
 * null is the expected answer where a service has none.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import type { OptimizedGroup } from "../../production/cutting/cuttingRecords";
import { cuttingEstimateLines, cuttingRate, edgeBandingRate } from "./cuttingRates";

// Worktop words count before the limit on thickness: 51 mm has a rate as a worktop and none as a
// board. 22 mm falls in the gap between the 18 and 25 mm rates.
for (const [service, thickness, material, rate] of [
  ["Conty", 18, "W960 ST7 18 mm", 0.89],
  ["Conty", 25, "W960 ST7 25 mm", 1.39],
  ["Conty", 18, "CONTY · 103 FS01 18 mm", 0.55],
  ["Conty", 18, "U702 PM sjaj 18 mm", 1.75],
  ["Conty", 50, "Radna ploča hrast 50 mm", 5.9],
  ["Conty", 18, "Sirovi MDF 18 mm", null],
  ["Iverpan", 18, "Optiface bijela 18 mm", 1.38],
  ["Iverpan", 38, "Radna ploča hrast 38 mm", null],
  ["Elgrad", 8, "Lesonit 8 mm", 0.31],
  ["Elgrad", 18, "W908 SM 18 mm", 0.6],
  ["Elgrad", 18, "U702 PG 18 mm", 1.69],
  ["Elgrad", 18, "W960 ST7 18 mm", 0.98],
  ["Elgrad", 22, "W960 ST7 22 mm", null],
  ["Elgrad", 50, "W960 ST7 50 mm", 2.23],
  ["Elgrad", 51, "W960 ST7 51 mm", null],
  ["Elgrad", 51, "Kuh. radna ploča 51 mm", 6.7],
  ["Pilana Horvat", 18, "W960 ST7 18 mm", null],
] as const)
  test(`${service} saws ${material} for ${rate ?? "no known price"}`, () => {
    expect(cuttingRate(thickness, material, service)).toBe(rate);
  });

// A tape of unknown thickness counts as 0, which has a rate only where thin tapes form one class.
// Boards of 7 and 61 mm lie outside the banded range.
for (const [service, board, family, tape, rate] of [
  ["Conty", 18, "MEL", 0.4, 0.77],
  ["Conty", 25, "ABS", 1, null],
  ["Conty", 38, "ABS", 2, 2.5],
  ["Conty", 18, "ABS", null, null],
  ["Iverpan", 18, "ABS", 0.8, 0.93],
  ["Iverpan", 18, "ABS", 1, 0.88],
  ["Iverpan", 18, "ABS", 0.4, null],
  ["Iverpan", 18, "MEL", 0.5, null],
  ["Elgrad", 18, "MEL", 0.4, 0.83],
  ["Elgrad", 38, "ABS", 0.8, 2.43],
  ["Elgrad", 18, "ABS", null, 0.83],
  ["Elgrad", 7, "ABS", 1, null],
  ["Elgrad", 61, "ABS", 1, null],
] as const)
  test(`${service} bands ${family} ${tape} on ${board} mm for ${rate ?? "no known price"}`, () => {
    expect(edgeBandingRate(board, family, tape, service)).toBe(rate);
  });

test("one estimate line for each thickness and rate, none for what can't be measured", () => {
  // Two strips, one cut of 2.78 m.
  const group = (material: string, supplier: string): OptimizedGroup =>
    layInStrips({ material, supplier }, [
      { first: 2780, second: 600 },
      { first: 2780, second: 500 },
    ]);
  // Without a cut tree the sheet can't be measured. The material has a rate, so it would otherwise
  // add to the first line.
  const unmeasured = group("U702 PM 18 mm", "Elgrad");
  unmeasured.result.sheets[0].cutTree = [];
  // Lines are keyed by thickness band and rate, so two decors at 0.98 share one: 2 × 15.26 = 30.52
  // m, or 29.91 €. At 0.89 the same 15.26 m cost 13.58 €.
  const lines = cuttingEstimateLines([
    group("W960 ST7 18 mm", "Elgrad"),
    group("F206 ST9 18 mm", "Elgrad"),
    group("F206 ST9 18 mm", "Conty"),
    unmeasured,
  ]);
  // 2.78 m between the strips, 2.78 m above them, 9.7 m of trim; twice for Elgrad.
  expect(
    lines.map(({ boardThicknessBand, qty, total }) => [boardThicknessBand, qty, total]),
  ).toEqual([
    ["10–18 mm", 30.52, 29.91],
    ["10–18 mm", 15.26, 13.58],
  ]);
});

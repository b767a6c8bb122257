/*
 * Checks the arithmetic behind cutting long boards: how long a piece a sheet gives, where the
 * units of a row meet, and which of those joints are used as cuts. Plain numbers go straight into
 * the functions, so no project or material is needed.
 */
import { expect, test } from "vitest";
import { runJointPositions, splitSpanAtJoints, usableStockLength } from "./stockLengths";

test("the longest piece that a sheet gives", () => {
  const stock = { sheetWidth: 2800, sheetHeight: 2070 };
  for (const [change, length] of [
    [{}, 2780],
    [{ trim: 0 }, 2800],
    // A plinth's grain runs along its height; only where that may change it uses the long side.
    [{ spanIsFirst: false }, 2780],
    [{ spanIsFirst: false, allowRotation: false }, 2050],
    [{ cross: 2100 }, 2050],
    [{ cross: 2100, allowRotation: false }, 0],
    [{ cross: 2790 }, 0],
    [{ stock: { sheetWidth: null, sheetHeight: null } }, Number.POSITIVE_INFINITY],
  ] as const) {
    // The default trim of 10 a side leaves 2780 by 2050, so a cross size of 2100 lies only along
    // 2780 and leaves 2050 for the length.
    expect(usableStockLength({ cross: 95, stock, ...change })).toBe(length);
  }
});

test("joints lie where cabinets meet", () => {
  const span = (min: number, max: number) => ({ min, max });
  expect(runJointPositions([span(600, 1200), span(0, 600)])).toEqual([600]);
  expect(runJointPositions([span(0, 600), span(602, 1200)])).toEqual([601]);
  expect(runJointPositions([span(0, 600), span(603, 1200)])).toEqual([]);
  expect(runJointPositions([span(0, 600), span(600, 1200), span(-100, 1300)])).toEqual([]);
});

test("a long span is cut at the furthest joint in reach, or not at all", () => {
  const ends = (maxLength: number) =>
    splitSpanAtJoints({ max: 5000, joints: [1200, 2400, 3600], maxLength }).map(({ max }) => max);
  expect(ends(2780)).toEqual([2400, 5000]);
  // From 1200, a reach of 2000 ends at 3200, so 2400 is next.
  expect(ends(2000)).toEqual([1200, 2400, 3600, 5000]);
  expect(ends(1000)).toEqual([5000]);
  expect(ends(0)).toEqual([5000]);
});

/*
 * Checks what a supplier bills for sheets whose pieces are placed by hand: boards by the area of
 * their strips, worktops by half or whole lengths. The expected areas are written as length times
 * height in metres, so each case shows which length was billed.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import type { Placement } from "../../production/cutting/cuttingRecords";
import { billableMaterial, billSheetStrips } from "./billableMaterial";

/**
 * The cast leaves out the other fields of a placement; the billing reads just these four.
 */
const placed = (x: number, y: number, w: number, h: number) => ({ x, y, w, h }) as Placement;

for (const [what, placements, areaM2] of [
  ["a low strip at full length", [placed(0, 0, 1200, 300)], 2.8 * 0.3],
  ["a strip of exactly 400 mm at full length", [placed(0, 0, 1200, 400)], 2.8 * 0.4],
  ["a strip of 401 mm less a rest of exactly 1000 mm", [placed(0, 0, 1800, 401)], 1.8 * 0.401],
  ["a high strip less a rest of 1600 mm", [placed(0, 0, 1200, 500)], 1.2 * 0.5],
  ["a high strip with a rest of only 900 mm", [placed(0, 0, 1900, 500)], 2.8 * 0.5],
  [
    "nothing for the kerf between two strips",
    [placed(0, 0, 9, 10), placed(0, 14, 9, 10)],
    2.8 * 0.02,
  ],
  // 300 mm with both pieces, then 200 mm with the long one alone
  [
    "each height of a strip by itself",
    [placed(0, 0, 2000, 500), placed(2004, 0, 700, 300)],
    2.8 * 0.5,
  ],
] as const)
  test(`the supplier bills ${what}`, () => {
    // On a sheet 2800 mm long, a piece of 1800 leaves a rest of exactly 1000, which is given back
    // above a height of 400. In the last case the upper 200 mm is billed at full length, because
    // that part alone is too low.
    expect(billSheetStrips({ placements: [...placements] }, 2800, 2070)).toBeCloseTo(areaM2, 9);
  });

for (const [boards, metres] of [
  [[[1800, 1500]], 4.1],
  [[[2050]], 2.05],
  [[[2400], [2400]], 8.2],
  [[[1500, 300]], 2.05],
  [[[1025, 1021]], 2.05], // with the cut between them exactly half a board
  [[[1025, 1022]], 4.1],
  [[[3000, 900], [1000]], 6.15],
] as const)
  test(`worktops of ${boards.join(" mm, and of ")} mm are bought as ${metres} m`, () => {
    const worktop = { material: "Hrast 38 mm", sheetWidth: 4100, sheetHeight: 600, trim: 0 };
    // An empty layout supplies the kerf and a sheet to copy, so that the pieces can be set by
    // hand.
    const { result, ...group } = layInStrips(worktop, []);
    const sheets = boards.map((lengths) => {
      let x = 0;
      const placements = lengths.map((length) => {
        const placement = placed(x, 0, length, 600);
        // The next piece starts after the cut. With a kerf of 4 mm, 1025 + 4 + 1021 is 2050, just
        // half of 4100; one millimetre more takes the whole board.
        x += length + result.kerf;
        return placement;
      });
      return { ...result.sheets[0]!, placements };
    });
    const laidOut = { ...group, result: { ...result, sheets } };
    // Each board is rounded by itself: 3000 and 900 take a whole 4.1 m and the 1000 on the second
    // board takes 2.05, together 6.15.
    expect(billableMaterial(laidOut, true)).toEqual({ qty: metres, unit: "m" });
  });

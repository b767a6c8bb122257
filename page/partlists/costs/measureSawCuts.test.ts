/*
 * Checks the saw's passes and metres read from small hand-made cut trees. The table covers cuts
 * that part a strip's children, and the last test covers trimming and a sheet without a tree.
 */
import { expect, test } from "vitest";
import type { CutTreeNode } from "../../production/cutting/cuttingRecords";
import { measureSawCuts } from "./measureSawCuts";

/**
 * All in millimetres, measured from the same corner as the strip itself.
 */
type Box = readonly [x: number, y: number, w: number, h: number];

/** A strip of 2800 × 600 with these children. */
const strip = (children: readonly Box[], cut = 2): CutTreeNode[] =>
  [[0, 0, 2800, 600] as const, ...children].map(([x, y, w, h], node) => ({
    ...{ node, parent: node === 0 ? null : 0, cut: node === 0 ? 1 : cut, type: -2 },
    ...{ x, y, w, h },
  }));

for (const [what, cutTree, passes, metres] of [
  [
    "two cuts part three pieces",
    strip([
      [0, 0, 796, 600],
      [800, 0, 800, 600],
      [1604, 0, 1196, 600],
    ]),
    2,
    1.2,
  ],
  [
    "neighbours within a kerf share a cut",
    strip([
      [0, 0, 796, 600],
      [800, 0, 2, 600],
      [802.5, 0, 900, 600],
    ]),
    1,
    0.6,
  ],
  [
    "pieces that no straight cut parts",
    strip([
      [0, 0, 900, 300],
      [904, 304, 900, 296],
    ]),
    0,
    0,
  ],
  [
    "stages that the saw doesn't know",
    strip(
      [
        [0, 0, 900, 600],
        [904, 0, 900, 600],
      ],
      5,
    ),
    0,
    0,
  ],
] as const)
  test(`saw cuts: ${what}`, () => {
    // The kerf of 4 is also the tolerance: starts at 800 and 802.5 count as one cut, while 800 and
    // 1604 are two cuts of 600 mm, so 1.2 m. The children have cut 2, so their metres are
    // transverse. The root has cut 1 instead of 0, so no trim is found.
    expect(measureSawCuts({ cutTree: [...cutTree] }, 4)).toMatchObject({
      ...{ passes, metres, transverseMetres: metres, longitudinalMetres: 0, trimMetres: null },
    });
  });

test("straightening a sheet's four edges counts as cutting", () => {
  const sheet = { node: 0, parent: null, cut: 0, type: -2, x: 0, y: 0, w: 2800, h: 2070 };
  // A single child gives nothing to part, so all four passes come from the 10 mm margins around
  // this plate.
  const plate = { node: 1, parent: 0, cut: 0, type: -2, x: 10, y: 10, w: 2780, h: 2050 };
  // 2 × 2.07 m across, 2 × 2.78 m along the sheet
  expect(measureSawCuts({ cutTree: [sheet, plate] })).toMatchObject({
    ...{ metres: 9.7, passes: 4, trimMetres: 9.7, trimPasses: 4, longitudinalMetres: 0 },
  });
  expect(measureSawCuts({ cutTree: [] })).toBeNull();
});

/*
 * Lays out plinths under small sample kitchens and compares where the boards run, how long they
 * are and what the part list calls them. Most cases go through `lines`, which turns each segment
 * into a text with its line and its two ends, so a wrong place, length or order of boards shows up
 * as a differing string. The later tests look at heights, cuts to stock length and plinths that
 * were cut by hand.
 */
import { expect, test } from "vitest";
import {
  alongBackWall,
  alongLeftWall,
  contextOf,
  onSlantingWall,
  partition,
  placedUnit as unit,
} from "../../../../tests/samples/sampleUnits";
import type { PlinthItem, ProjectItem } from "../../../shell/project/projectRecord";
import { layoutPlinth } from "./plinthLayout";
import { buildPlinth } from "./runLists";

const plinth: PlinthItem = { id: "p", type: "plinth", material: "W960 ST7", autoLayout: true };
/**
 * The `!` holds because each kitchen here has a unit with a plinth; without one the layout would
 * be null. `change` is laid over the automatic plinth above.
 */
const layoutOf = (items: readonly ProjectItem[], change: Partial<PlinthItem> = {}) =>
  layoutPlinth({ ...plinth, ...change }, contextOf(...items))!;

/** Along which line each board stands, and from where to where. */
const lines = (items: readonly ProjectItem[]) =>
  layoutOf(items).segments!.map(({ x, z, length, rotation }) => {
    // A row's frame has 0 or 1 quarter turns, so in these square rooms a board is turned by 0 or
    // 90, even when its units are turned by 180 or 270.
    const [line, middle] = rotation === 0 ? [`z ${z}`, x] : [`x ${x}`, z];
    return `${line}: ${middle - length / 2}..${middle + length / 2}`;
  });

// The boards stand 30 behind the carcass fronts, which are 280 from the units' middle. They end 18
// inside a bare side and at the faces of a side panel, which is at the unit's +x.
for (const [rotation, [alongX, alongZ], expected] of [
  [0, [1, 0], ["z -250: 18..600", "z -250: 618..1218"]],
  [90, [0, 1], ["x -250: 618..1200", "x -250: 0..600"]],
  [180, [1, 0], ["z 250: 0..600", "z 250: 618..1200"]],
  [270, [0, 1], ["x 250: 618..1218", "x 250: 18..600"]],
] as const) {
  test(`the plinth of a row turned by ${rotation}° stands before its own legs`, () => {
    // Centres at 300 and 918 leave 18 between two units of 600 for the side panel. At 0° the first
    // unit fills 0..600 and its panel 600..618, so the boards run 18..600 and 618..1218. At 180°
    // the panels are at the other ends, which gives 0..600 and 618..1200.
    const row = [300, 918].map((at) =>
      unit(at * alongX, at * alongZ, rotation, { dbsSide: "left" }),
    );
    expect(lines(row)).toEqual(expected);
  });
}

// In the corner cases both boards lie on lines at 550. The one that runs on goes 100 past the
// crossing, to 450; the other begins at 559, half a board's thickness from it. A bare end lies 18
// inside its unit: a unit over 640..1240 ends its board at 1222.
for (const [what, items, expected] of [
  [
    "around a corner one board runs on by 100, the other stops at its middle",
    [alongBackWall(640), alongLeftWall(20)],
    ["z 550: 450..1222", "x 550: 559..602"],
  ],
  [
    "of a divided row, the part in the corner runs on",
    [alongBackWall(640, { width: 400, dbsSide: "right" }), alongBackWall(1058), alongLeftWall(20)],
    ["z 550: 450..1040", "z 550: 1058..1640", "x 550: 559..602"],
  ],
  [
    "a peninsula that was added last leaves the corner as it is",
    [
      alongBackWall(600, { width: 2400 }),
      alongLeftWall(20),
      alongLeftWall(620),
      unit(1800, 920, 270),
    ],
    ["z 550: 450..2982", "x 550: 559..1202", "x 2050: 559..1202"],
  ],
  [
    "a wardrobe on the next wall stands before a unit, not between two",
    [
      alongBackWall(0),
      { ...alongBackWall(600), z: 310, depth: 580 },
      alongLeftWall(600, { model: "WARDROBE_LOWER" }),
    ],
    ["z 570: 18..1182"],
  ],
  [
    "a blind corner unit's row runs on",
    [
      alongLeftWall(100, { model: "LOWER_CORNER", width: 800, cornerSide: "left" }),
      alongBackWall(700),
    ],
    ["z 550: 559..1282", "x 550: 450..882"],
  ],
  [
    "there is none behind a side panel at the blind end",
    [
      alongBackWall(100, {
        ...{ model: "LOWER_CORNER", width: 800, cornerSide: "right", dbsSide: "left" },
      }),
    ],
    ["z 550: 100..882"],
  ],
  [
    "a 90° corner unit stands on the boards of its neighbours",
    [
      unit(461, 461, 90, { model: "LOWER_CORNER_90", width: 880, depth: 880 }),
      alongBackWall(900),
      alongLeftWall(900),
    ],
    ["z 550: 450..1482", "x 550: 559..1482"],
  ],
  [
    "a short row keeps its far end",
    [alongBackWall(600, { width: 300 }), alongLeftWall(700, { width: 3000 })],
    ["z 550: 450..882", "x 550: 559..3682"],
  ],
  [
    "a facing row has its own, and a way between two rows stays open",
    [alongBackWall(1300), alongLeftWall(620), unit(1600, 2300, 0)],
    ["z 550: 1318..1882", "z 2050: 1318..1882", "x 550: 638..1202"],
  ],
  [
    "beside a tall unit between two side panels",
    [
      alongBackWall(0),
      alongBackWall(618, { model: "HIGH_FRIDGE", height: 2100, dbsSide: "both" }),
      alongBackWall(1236),
    ],
    ["z 550: 18..600", "z 550: 618..1218", "z 550: 1236..1818"],
  ],
  [
    "the side panel of a mirrored unit stands at its other end",
    [alongBackWall(0), alongBackWall(618, { dbsSide: "left", flipX: true })],
    ["z 550: 18..1200"],
  ],
  [
    "under an upright profile, up to the side panel beside it",
    [
      alongBackWall(0),
      alongBackWall(665, {
        ...{ model: "HIGH_FRIDGE", height: 2100 },
        ...{ golaLeft: "none", golaRight: "C", dbsSide: "left" },
      }),
    ],
    ["z 550: 18..600", "z 550: 618..1247"],
  ],
  [
    "a wardrobe stands through it",
    [alongBackWall(0), alongBackWall(600, { model: "WARDROBE_LOWER" }), alongBackWall(1200)],
    ["z 550: 18..600", "z 550: 1200..1782"],
  ],
  [
    "a wall between two units ends the plinth, even a low one",
    [
      alongBackWall(0, { width: 1200 }),
      partition(1200, 700, 500),
      alongBackWall(1300, { width: 1200 }),
    ],
    ["z 550: 18..1200", "z 550: 1300..2482"],
  ],
  [
    "but not a shallow pillar",
    [alongBackWall(0, { width: 1200 }), partition(1200, 200), alongBackWall(1300, { width: 1200 })],
    ["z 550: 18..2482"],
  ],
  [
    "wall units that are turned in the corner above change nothing",
    [
      ...[0, 600, 1200].flatMap((from) => [alongBackWall(600 + from), alongLeftWall(600 + from)]),
      ...[190, 225].map((turn) => unit(300, 300, turn, { model: "UPPER_1", legHeight: 0 })),
    ],
    ["z 550: 450..2382", "x 550: 559..2382"],
  ],
  [
    "a gap of 1000 is closed, a wider one stays open",
    [alongBackWall(0), alongBackWall(1600), alongBackWall(3201)],
    ["z 550: 18..2182", "z 550: 3219..3783"],
  ],
] satisfies [string, ProjectItem[], string[]][]) {
  // The order of the expected strings counts too, since `toEqual` compares the arrays place by
  // place.
  test(what, () => expect(lines(items)).toEqual(expected));
}

test("a plinth as high as the lowest legs, cut where units meet", () => {
  const row = [0, 1, 2, 3, 4, 5].map((at) => alongBackWall(600 * at, { legHeight: 120 }));
  // Legs of 0 count as 100, so they are the lowest here and give 100 - 5 = 95, although the others
  // are 120 high.
  const { height, depth, segments } = layoutOf([...row, alongBackWall(3600, { legHeight: 0 })]);
  expect([height, depth]).toEqual([95, 18]);
  // The sheet is 2800 long and trimmed by 10.
  expect(segments?.map(({ length }) => length)).toEqual([2382, 1782]);
  // The layout's segments carry `runIndex` and `stockPieceIndex` because the row was divided; the
  // names below are made from these.
  const { parts } = buildPlinth({ ...plinth, height, segments });
  expect(parts.map(({ name, w, h }) => `${name}: ${w} × ${h}`)).toEqual([
    "Cokl kuhinje · krak 1 · dio 1: 2382 × 95",
    "Cokl kuhinje · krak 1 · dio 2: 1782 × 95",
  ]);
});

test("a tall unit turned between two rows has a plinth of its own", () => {
  const rows = [alongBackWall(900, { width: 1800 }), alongLeftWall(900, { width: 1200 })];
  const { segments } = layoutOf([...rows, unit(540, 540, 225, { model: "HIGH_FRIDGE" })]);
  // No board runs into another, so each row loses 18 at both of its bare sides: 1800 - 36, 1200 -
  // 36 and 600 - 36.
  expect(segments?.map(({ length }) => length)).toEqual([1764, 1164, 564]);
});

test.each([
  ["beside an appliance", [0, 1800].map((at) => alongBackWall(at, { width: 1200 })), [1782, 1182]],
  ["between upright profiles", [0, 1, 2, 3, 4].map((at) => alongBackWall(630 * at)), [2502, 582]],
])("where no units meet it is cut at the end of one: %s", (_, row, lengths) => {
  // In the first row the units fill 0..1200 and 1800..3000. The board of 18..2982 is too long for
  // one piece and no joint lies in the gap, so it is cut at 1800, the last unit end within 2780.
  // In the second, gaps of 30 part the units, and the last end within reach is 2520: 2520 - 18 =
  // 2502.
  expect(layoutOf(row).segments?.map(({ length }) => length)).toEqual(lengths);
});

test.each([0, 0.5, 32])(
  "along a wall that slants by %s° it is cut where units meet too",
  (degrees) => {
    const row = [0, 600, 1200, 1800, 2400].map((from) => alongBackWall(from));
    // The layout works in a copy of the room where the row stands square, so each angle gives the
    // cut at 2400 that a straight wall would.
    const { segments } = layoutOf(onSlantingWall(degrees, row));
    expect(segments?.map(({ length }) => length)).toEqual([2382, 582]);
  },
);

test("a plinth cut by hand keeps its length and takes its height from the legs", () => {
  // Only height and depth come back, with 150 - 5 = 145. As `toEqual` allows no further fields
  // with a value, this also shows that no width or segments would overwrite the user's own.
  const fields = layoutOf([alongBackWall(0, { legHeight: 150 })], { autoLayout: false });
  expect(fields).toEqual({ height: 145, depth: 18 });
  // A segment left over from an earlier layout must not count: the part is 2000 long, not 600.
  const segments = [{ length: 600, x: 0, z: 0, rotation: 0 }];
  const { parts } = buildPlinth({ ...plinth, autoLayout: false, width: 2000, segments });
  expect(parts.map(({ name, w }) => `${name}: ${w}`)).toEqual(["Cokl kuhinje: 2000"]);
});

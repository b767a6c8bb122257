/*
 * Pins down the pieces that a project's cabinets, walls, appliances and doors give a worktop.
 * Items built with the sample helpers go through layoutWorktop, and the resulting segments are
 * compared as covered floor rectangles or as bare sizes. Other tests take such items on to the
 * parts list, the diagonal cut or leaveAutoLayout. Where nothing slants, an expected number can be
 * added up from the places and widths of the units.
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
import type {
  CabinetItem,
  ProjectItem,
  RunSegment,
  WallItem,
  WorktopItem,
} from "../../../shell/project/projectRecord";
import { diagonalCornerWorktopCut } from "./diagonalCornerWorktopCut";
import { leaveAutoLayout } from "./leaveAutoLayout";
import { worktop } from "./worktop";
import { layoutWorktop } from "./worktopLayout";

/**
 * Automatic layout without stored segments, so the pieces have to come from the units in the
 * context. Stock length and depth are left out too, and a test that depends on them passes its
 * own.
 */
const top: WorktopItem = { id: "top", type: "worktop", thickness: 38, autoLayout: true };
/**
 * A layout of null fails here with a TypeError, before the test's own expectation, so a test that
 * expects null has to call layoutWorktop itself.
 */
const layoutOf = (items: readonly ProjectItem[], change: Partial<WorktopItem> = {}) =>
  layoutWorktop({ ...top, ...change }, contextOf(...items))!.fields;

/** The floor that a piece covers: "x from..to, z from..to". */
function covered({ x, z, rotation, length, depth = 0 }: RunSegment): string {
  // Rotation 0 puts the length along x and any other value puts it along z, so this suits rows
  // along the two axes but not slanting ones. A length of 1500 at x 750 with rotation 0 reads "x
  // 0..1500".
  const [alongX, alongZ] = rotation === 0 ? [length, depth] : [depth, length];
  const span = (middle: number, size: number) => `${middle - size / 2}..${middle + size / 2}`;
  return `x ${span(x, alongX)}, z ${span(z, alongZ)}`;
}
const coveredBy = (items: readonly ProjectItem[], change: Partial<WorktopItem> = {}) =>
  layoutOf(items, change).segments!.map(covered);

// Three units in a row. Their carcass fronts are 280 from the middle, the doors end at 300; a worktop
// deeper than the units reaches further back. The left side panel stands at the unit's +x.
for (const [rotation, straight, expected] of [
  [0, [1, 0], "x 0..1818, z -300..350"],
  [90, [0, 1], "x -300..350, z -18..1800"],
  [180, [1, 0], "x -18..1800, z -350..300"],
  [270, [0, 1], "x -350..300, z 0..1818"],
] as const) {
  test(`a row turned by ${rotation}° gets its worktop over its own fronts`, () => {
    // Units 600 wide at 300, 900 and 1500 take up 0 to 1800. All three have a left side panel, but
    // only the one at the row's end adds its 18: past 1800 where the unit's +x points along the
    // row, before 0 where it points back. The depth of 650 is counted from the doors at 300, which
    // leaves 350 on the other side of the middle.
    const row = [300, 900, 1500].map((at) =>
      unit(at * straight[0], at * straight[1], rotation, { dbsSide: "left" }),
    );
    expect(coveredBy(row, { stockDepth: 650 })).toEqual([expected]);
  });
}

// The walls' faces are x = 0 and z = 0, units stand 20 in front of them.
const alongRightWall = (from: number) => unit(3700, from + 300, 90);

/**
 * The unit is placed from 100 and ends at 900, where its neighbour starts. The expected boards
 * still begin at 0, so they also cover the 100 between the unit and the wall.
 */
const blindCorner = { model: "LOWER_CORNER", width: 800, cornerSide: "right" } as const;
const tall = { model: "HIGH_FRIDGE", height: 2100 };
/**
 * The depth of 100 lies half on either side of the centre line, so a wall at z -50 has its face at
 * z 0. The id is made from the place, which keeps walls in one list apart as long as they stand in
 * different places.
 */
const wallAt = (x: number, z: number, rotation: number, width: number): WallItem => ({
  ...{ id: `${x}|${z}`, type: "wall", x, z, rotation, width, height: 2600, depth: 100 },
});
const appliance = (x: number, height: number): ProjectItem => ({
  ...{ id: `${x}`, type: "appliance", x, z: 300, rotation: 180 },
  ...{ width: 600, height, depth: 600 },
});

// Pieces are compared in order, so a case also fixes which row comes first. In the first one,
// units from 100 to 1500 give "x 0..1500", and the left row, whose unit starts at 700, is drawn
// back to 600, the front edge of the row that goes through. In the case about gaps, 600 to 1600 is
// exactly 1000 and is bridged, while 2200 to 3201 is 1001 and stays open.
for (const [what, items, expected] of [
  [
    "a blind corner unit's row goes through to the wall",
    [alongBackWall(100, blindCorner), alongBackWall(900), alongLeftWall(700)],
    ["x 0..1500, z 0..600", "x 0..600, z 600..1300"],
  ],
  [
    "also along the other wall",
    [
      alongLeftWall(100, { ...blindCorner, cornerSide: "left" }),
      alongLeftWall(900),
      alongBackWall(700),
    ],
    ["x 600..1300, z 0..600", "x 0..600, z 0..1500"],
  ],
  [
    "without a corner unit the row along x goes through, over the unit in the corner",
    [alongLeftWall(20), alongLeftWall(620), alongBackWall(640)],
    ["x 0..1240, z 0..600", "x 0..600, z 600..1220"],
  ],
  [
    "a 90° corner unit lies in both rows, each time with one arm",
    [
      unit(461, 461, 90, { model: "LOWER_CORNER_90", width: 880, depth: 880 }),
      alongBackWall(900),
      alongLeftWall(900),
    ],
    ["x 600..1500, z 0..600", "x 0..600, z 0..1500"],
  ],
  [
    "three walls: both legs start at the row between them",
    [
      alongBackWall(100, blindCorner),
      alongBackWall(900, { width: 2400 }),
      alongLeftWall(700),
      alongRightWall(700),
    ],
    ["x 0..4000, z 0..600", "x 0..600, z 600..1300", "x 3400..4000, z 600..1300"],
  ],
  [
    "a facing row is a worktop of its own",
    [alongBackWall(800), unit(1100, 2300, 0)],
    ["x 800..1400, z 0..600", "x 800..1400, z 2000..2600"],
  ],
  [
    "units back to back have one each, also where one was drawn a little into the other",
    [unit(300, 300, 180), unit(300, -255, 0)],
    ["x 0..600, z 0..600", "x 0..600, z -555..45"],
  ],
  [
    "a way between two rows stays open",
    [alongBackWall(1300), alongLeftWall(620)],
    ["x 1300..1900, z 0..600", "x 0..600, z 620..1220"],
  ],
  [
    "a peninsula starts at the front of the row that it leaves",
    [alongBackWall(0, { width: 3000 }), unit(1500, 920, 90), unit(1500, 1520, 90)],
    ["x 0..3000, z 0..600", "x 1200..1800, z 600..1820"],
  ],
  [
    "a tall unit stands through the worktop",
    [alongBackWall(0), alongBackWall(600, tall), alongBackWall(1200), alongBackWall(1800)],
    ["x 0..600, z 0..600", "x 1200..2400, z 0..600"],
  ],
  [
    "a tall unit in the corner ends both rows",
    [alongLeftWall(20, tall), alongLeftWall(620), alongBackWall(640)],
    ["x 600..1240, z 0..600", "x 0..600, z 620..1220"],
  ],
  [
    "a tall unit beside the corner leaves it to the other row",
    [alongLeftWall(0), alongLeftWall(600), alongBackWall(620, tall), alongBackWall(1220)],
    ["x 1220..1820, z 0..600", "x 0..600, z 0..1200"],
  ],
  [
    "also when that stands 20 nearer, or the unit before it is deeper",
    [
      alongLeftWall(0),
      alongLeftWall(600),
      { ...alongLeftWall(1200), x: 320, depth: 600 },
      alongBackWall(580, tall),
      alongBackWall(1200),
    ],
    ["x 1180..1800, z 0..600", "x 40..640, z 0..1800"],
  ],
  [
    "a peninsula that was added last leaves the corner as it is",
    [
      alongBackWall(600, { width: 3000 }),
      alongLeftWall(20),
      alongLeftWall(620),
      unit(1800, 920, 270),
    ],
    ["x 0..3600, z 0..600", "x 0..600, z 600..1220", "x 1500..2100, z 600..1220"],
  ],
  [
    "also beside a corner unit",
    [
      alongBackWall(900, { width: 2400 }),
      unit(461, 461, 90, { model: "LOWER_CORNER_90", width: 880, depth: 880 }),
      alongLeftWall(900),
      unit(1800, 920, 270),
    ],
    ["x 600..3300, z 0..600", "x 0..600, z 0..1500", "x 1500..2100, z 600..1220"],
  ],
  [
    "a joint lies the other way where a side panel would get a strip of its own",
    [alongLeftWall(0, { dbsSide: "left" }), alongBackWall(600), alongBackWall(1200)],
    ["x 600..1800, z 0..600", "x 0..600, z 0..618"],
  ],
  [
    "or the end of a wide unit",
    [alongLeftWall(0, { width: 649 }), alongBackWall(600), alongBackWall(1200)],
    ["x 600..1800, z 0..600", "x 0..600, z 0..649"],
  ],
  [
    "or where a deeper unit would draw the worktop away from the corner",
    [alongLeftWall(0), alongLeftWall(600), { ...alongBackWall(600), z: 345, depth: 650 }],
    ["x 600..1200, z 90..690", "x 0..600, z 0..1200"],
  ],
  [
    "a lower unit divides its row, and the part beyond it doesn't reach the corner",
    [
      alongBackWall(0),
      alongBackWall(600, { height: 500 }),
      alongBackWall(1200),
      alongLeftWall(620),
    ],
    [
      "x 0..600, z 0..600",
      "x 600..1200, z 0..600",
      "x 1200..1800, z 0..600",
      "x 0..600, z 600..1220",
    ],
  ],
  [
    "beside the upright profiles and the side panel of a tall unit",
    [
      alongBackWall(0),
      alongBackWall(665, { ...tall, golaLeft: "L", golaRight: "C", dbsSide: "left" }),
      alongBackWall(1295),
    ],
    ["x 0..600, z 0..600", "x 1295..1895, z 0..600"],
  ],
  [
    "through no wardrobe and no Geberit cabinet, but over a low chest",
    [
      alongBackWall(0),
      alongBackWall(600, { model: "WARDROBE_LOWER", height: 1800 }),
      alongBackWall(1200),
      unit(2100, 120, 180, { model: "ORMARIC_GEBERITA", height: 900, depth: 200, legHeight: 0 }),
      alongBackWall(2400),
      alongBackWall(3000, { model: "KOMODA_LADICE", height: 450, legHeight: 0 }),
      alongBackWall(3600),
    ],
    ["x 0..600, z 0..600", "x 1200..1800, z 0..600", "x 2400..4200, z 0..600"],
  ],
  [
    "a wall between two units ends the worktop",
    [alongBackWall(0, { width: 1200 }), partition(1200, 700), alongBackWall(1300, { width: 1200 })],
    ["x 0..1200, z 0..600", "x 1300..2500, z 0..600"],
  ],
  [
    "but not a low one",
    [
      alongBackWall(0, { width: 1200 }),
      partition(1200, 700, 500),
      alongBackWall(1300, { width: 1200 }),
    ],
    ["x 0..2500, z 0..600"],
  ],
  [
    "nor a shallow pillar",
    [alongBackWall(0, { width: 1200 }), partition(1200, 200), alongBackWall(1300, { width: 1200 })],
    ["x 0..2500, z 0..600"],
  ],
  [
    "one that stands askew ends it too",
    [
      alongBackWall(0, { width: 1200 }),
      wallAt(1400, 350, 45, 700),
      alongBackWall(1600, { width: 1200 }),
    ],
    ["x 0..1200, z 0..600", "x 1600..2800, z 0..600"],
  ],
  [
    "but one across a corner only cuts off the boards that meet there",
    [
      ...[alongBackWall(1000, { width: 2400 }), alongLeftWall(1000, { width: 1200 })],
      wallAt(500, 500, 45, 1400),
    ],
    ["x 0..3400, z 0..600", "x 0..600, z 600..2200"],
  ],
  [
    "wall units that are turned in the corner above change nothing",
    [
      ...[0, 600, 1200].flatMap((from) => [alongBackWall(600 + from), alongLeftWall(600 + from)]),
      ...[190, 225].map((turn) => unit(300, 300, turn, { model: "UPPER_1", legHeight: 0 })),
    ],
    ["x 0..2400, z 0..600", "x 0..600, z 600..2400"],
  ],
  [
    "nor does a wardrobe across a free corner, though the wall behind it is nearer to it than to the row",
    [
      ...[wallAt(1550, 0, 0, 3000), wallAt(1550, -3900, 0, 3000)],
      ...[350, 950, 1550, 2150, 2750].map((x) => unit(x, -350, 0)),
      unit(2620, -3420, 315, { model: "WARDROBE_LOWER", height: 1800, depth: 500 }),
    ],
    ["x 50..3050, z -650..-50"],
  ],
  [
    "a gap of 1000 is bridged, a wider one stays open",
    [alongBackWall(0), alongBackWall(1600), alongBackWall(3201)],
    ["x 0..2200, z 0..600", "x 3201..3801, z 0..600"],
  ],
  [
    "also where a wardrobe stands across it",
    [
      alongBackWall(0),
      unit(1500, 400, 225, { model: "WARDROBE_LOWER", height: 1800 }),
      alongBackWall(2400),
    ],
    ["x 0..600, z 0..600", "x 2400..3000, z 0..600"],
  ],
  [
    "a way through a door stays open, however narrow",
    [
      alongBackWall(0),
      { id: "d", type: "roomdoor", x: 1050, z: -50, width: 800, height: 2100, depth: 80 },
      alongBackWall(1500),
    ],
    ["x 0..600, z 0..600", "x 1500..2100, z 0..600"],
  ],
  [
    "a wide gap is bridged over a cooker, but not through a fridge",
    [
      alongBackWall(0),
      appliance(1200, 850),
      alongBackWall(2000),
      appliance(2900, 1800),
      alongBackWall(3200),
    ],
    ["x 0..2600, z 0..600", "x 3200..3800, z 0..600"],
  ],
] satisfies [string, ProjectItem[], string[]][]) {
  test(what, () => expect(coveredBy(items)).toEqual(expected));
}

test("a kitchen around a corner keeps its worktop when the whole room is turned", () => {
  let items = [alongBackWall(100, blindCorner), alongBackWall(900), alongLeftWall(700)];
  let expected = [
    [0, 1500, 0, 600],
    [0, 600, 600, 1300],
  ];
  for (let turn = 1; turn < 4; turn += 1) {
    // Each pass turns the items of the pass before by another quarter: (x, z) goes to (z, -x). The
    // remainder keeps the rotation below 360, so a unit at 180 goes through 270, 0 and 90.
    items = items.map((item) => ({
      ...item,
      x: item.z,
      z: -item.x,
      rotation: (item.rotation! + 90) % 360,
    }));
    // The minus sign swaps the lower and the upper end, so [0, 1500, 0, 600] becomes [0, 600,
    // -1500, -0]. The text prints -0 as 0 and still matches.
    expected = expected.map(([x0, x1, z0, z1]) => [z0, z1, -x1, -x0]);
    const texts = expected.map(([x0, x1, z0, z1]) => `x ${x0}..${x1}, z ${z0}..${z1}`);
    // Both sides are sorted, since the turn may change which row is listed first.
    expect(coveredBy(items).toSorted()).toEqual(texts.toSorted());
  }
});

/**
 * Nothing is rounded here, so a slanting row passes only if the layout itself gives 600 and not
 * 599.9999.
 */
const sizes = (items: readonly ProjectItem[]) =>
  layoutOf(items).segments!.map(({ length, depth }) => `${length} × ${depth}`);

for (const degrees of [0.5, 12, 32, 300]) {
  test(`a wall that slants by ${degrees}° gets the worktop of a square one`, () => {
    const row = [alongBackWall(0), alongBackWall(600), alongBackWall(1200)];
    const [piece, ...others] = layoutOf(onSlantingWall(degrees, row)).segments!;
    expect(others).toEqual([]);
    // Its middle is 900 along the wall and 300 from it.
    const [middle] = onSlantingWall(degrees, [unit(900, 300, 0)]);
    const { length, depth, x, z, rotation } = piece;
    // A board turned by half a circle covers the same floor, so turns are compared modulo 180:
    // 300° counts as 120°. Length and depth have to match exactly, only the turn gets a tolerance.
    expect({ length, depth, turn: rotation % 180 }).toEqual({
      length: 1800,
      depth: 600,
      turn: expect.closeTo(degrees % 180),
    });
    expect({ x, z }).toEqual({ x: expect.closeTo(middle.x), z: expect.closeTo(middle.z) });
  });
}

test.each([2, -5, 45])("a unit turned by %s° in its row has a board of its own", (degrees) => {
  const row = [0, 600, 1200, 1800, 2400, 3000].map((from) => alongBackWall(from));
  row[2].rotation! += degrees;
  // The third unit stands at 1200 to 1800. It leaves 1200 before it and 1800 after it, and gets
  // 600 for itself.
  expect(sizes(row).toSorted()).toEqual(["1200 × 600", "1800 × 600", "600 × 600"]);
  // Here it could also take its turn from the row around the corner.
  const nearCorner = [...row.slice(1, 4), alongLeftWall(600)];
  // One of the two rows at the corner takes the corner's 600 as well and becomes 1200; the other
  // row, the turned unit and the unit beyond it stay at 600 each.
  expect(sizes(nearCorner).toSorted()).toEqual(["1200 × 600", ...Array(3).fill("600 × 600")]);
  const corner = [alongBackWall(900, { width: 1800 }), alongLeftWall(900, { width: 1200 })];
  const between = [...corner, unit(540, 540, 225)];
  // The unit across the corner has its own board, so both rows keep just the widths of their
  // units.
  expect(sizes(between)).toEqual(["1800 × 600", "1200 × 600", "600 × 600"]);
  // It was turned where it stands in another, before it is moved away.
  const inside = [alongBackWall(0), alongBackWall(600), unit(900, 300, 225)];
  // The turned unit has the same middle as the second one of the row, which must neither split the
  // row nor lengthen it.
  expect(sizes(inside)).toEqual(["1200 × 600", "600 × 600"]);
});

test("up to 15° off the square, both corners of three rows stay joined", () => {
  // Without its wall, a single unit behind would be the one that stands askew.
  const back = [alongBackWall(0, { width: 3400 }), wallAt(1700, -50, 0, 3400)];
  const left = [alongLeftWall(600), alongLeftWall(1200)];
  const right = left.map(({ z }) => unit(3100, z, 90));
  // Moving the units by -3400 before the turn and back after it makes them turn about the far end
  // of the back row instead of about x 0.
  const farCorner = (units: CabinetItem[], degrees: number) =>
    onSlantingWall(
      degrees,
      units.map((each) => ({ ...each, x: each.x - 3400 })),
    ).map((each) => ({ ...each, x: each.x + 3400 }));
  const joined = ["3400 × 600", "1200 × 600", "1200 × 600"];
  expect(sizes([...back, ...left, ...right])).toEqual(joined);
  for (const degrees of [0.7, 15]) {
    const slanting = [...onSlantingWall(degrees, left), ...farCorner(right, -degrees)];
    // Here the back row is the last in the list, yet it still has to come first in the result and
    // keep both legs.
    expect(sizes([...slanting, ...back])).toEqual(joined);
  }
});

test("a unit that stands askew in the corner leaves no strip of a worktop", () => {
  const left = [alongLeftWall(0), alongLeftWall(600), alongLeftWall(1200)];
  left[0].rotation! += 3;
  const { segments } = layoutOf([...left, alongBackWall(600), alongBackWall(1200)]);
  // The left row takes up 0 to 1800 and the back row 600 to 1800, so one board of 1800 takes the
  // corner and the other is left with 1200. Two lengths in all also mean that the unit turned by
  // 3° gets no board of its own.
  expect(segments?.map(({ length }) => length)).toEqual([1800, 1200]);
});

test.each([
  [0.5, 1508, 26, [3000, 2108, 600]],
  [-2, 1499, -84, [3002, 2099, 621]],
])("a U kitchen whose rear wall slants by %s°", (degrees, left, right, lengths) => {
  // Seen from the room, the corner unit stands on the left, and beside it are 600 for a cooker.
  const corner = unit(-461, 461, 0, { model: "LOWER_CORNER_90", width: 880, depth: 880 });
  const back = [corner, unit(-1200, 300, 180), unit(-1800, 300, 180)];
  const sides = [300, 900].flatMap((z) => [unit(-300, left + z, 90), unit(-2700, right + z, 270)]);
  // The side units reach 1200 beyond the given starts, and each leg begins at the front of the
  // rear row, 600 from its wall. At 0.5° the left leg is 1508 + 1200 - 600 = 2108. Over 3000 the
  // rear wall has moved by 3000 · tan 0.5°, about 26, so the right leg is 26 + 1200 - 26 - 600 =
  // 600.
  const { segments } = layoutOf([...onSlantingWall(degrees, back), ...sides]);
  expect(segments?.map(({ length }) => Math.round(length))).toEqual(lengths);
});

test("a slanting wall stays beside a row in its corner when the next unit along it is far away", () => {
  const row = [20, 620, 1220].map((from) => alongBackWall(from));
  const along = [wallAt(-50, 2500, 90, 5000), alongLeftWall(2400)] as CabinetItem[];
  // The 1800 is the three units alone, from 20 to 1820. The row isn't drawn on into the corner for
  // a unit that starts only at 2400, nor is it split or turned by the 8° of the wall beside it.
  expect(sizes([...row, ...onSlantingWall(8, along)])).toEqual(["1800 × 600", "600 × 600"]);
});

test("rows that slant by as much to either side get the same boards in any order", () => {
  const units = [unit(1500, 300, 177), unit(300, 900, 267), unit(1500, 1500, 183)];
  // 177 and 183 are both 3 off the square, so a direction taken from whichever unit comes first
  // would change with the order. The two results are only compared with each other, not with fixed
  // sizes.
  expect(sizes(units.toReversed()).toSorted()).toEqual(sizes(units).toSorted());
});

test("a row longer than the board is divided where units meet, and the others keep their numbers", () => {
  const long = [0, 1, 2, 3, 4, 5, 6].map((at) => alongBackWall(600 * at));
  const units = [...long, unit(1000, 2300, 0)];
  const piecesOf = (change: Partial<WorktopItem>) =>
    worktop
      .parts({ ...top, ...change }, contextOf(...units))!
      .parts.map(({ name, w }) => `${name.split(" mm · ")[1]}: ${w}`);
  // Seven units make 4200. Without a stockLength the row is cut at 3600, the last joint before its
  // end, and the facing unit stays "krak 2" although it is the third piece.
  expect(piecesOf({})).toEqual(["krak 1 · dio 1: 3600", "krak 1 · dio 2: 600", "krak 2: 600"]);
  expect(piecesOf({ stockLength: 4200 })).toEqual(["krak 1: 4200", "krak 2: 600"]);
  const segments = [{ length: 4200, depth: 600, x: 2100, z: 300, rotation: 0 }];
  // Saved segments that are to be preserved replace the whole layout: the 4200 stays uncut even
  // without a stockLength, and the facing unit gets no piece.
  expect(piecesOf({ preserveSavedSegments: true, segments })).toEqual(["krak 1: 4200"]);
});

test("a unit in an obtuse corner is covered whole, by its own row's worktop", () => {
  const back = [alongBackWall(650), alongBackWall(1250)];
  const left = [alongLeftWall(0), alongLeftWall(600)];
  for (const [degrees, expected] of [
    [10, ["1850 × 600", "600 × 600"]],
    [0, ["1850 × 600", "600 × 600"]],
    [-1, ["1850 × 600", "600 × 600"]],
    [-10, ["1250 × 600", "1200 × 600"]],
  ] as const) {
    // The back units take up 650 to 1850, the left ones 0 to 1200. A length of 1850 means that the
    // back row runs on to the corner and leaves 1200 - 600 to the left row. At -10° it is the
    // other way round: the left row keeps its 1200, and the back row starts at 600, which makes
    // 1250.
    expect(sizes([...back, ...onSlantingWall(degrees, left)])).toEqual(expected);
  }
});

test("pieces beside a tall unit keep the number of their row", () => {
  const { segments, width, depth, x, z } = layoutOf([
    alongBackWall(0),
    alongBackWall(600, tall),
    alongBackWall(1200, { width: 900 }),
    unit(1000, 2300, 0),
  ]);
  expect(segments?.map(({ index }) => index)).toEqual([1, 1, 2]);
  // The place is the mean of the three pieces' middles: x is (300 + 1650 + 1000) / 3 and z is (300
  // + 300 + 2300) / 3. The width is the length of the longest piece, not the extent of them all.
  expect({ width, depth, x, z }).toEqual({
    width: 900,
    depth: 600,
    x: 983.3333333333334,
    z: 966.6666666666666,
  });
});

test("chests and wall units get no worktop, and nothing changes without a base unit", () => {
  const others = ["KOMODA_LADICE", "ORMARIC_GEBERITA", "UPPER_1", "HIGH_OVEN", "WARDROBE_LOWER"];
  // Null is what tells the worktop's parts and drawing that there is nothing to list or draw, so
  // it must not turn into a layout with an empty list.
  expect(
    layoutWorktop(top, contextOf(...others.map((model) => unit(0, 0, 0, { model })))),
  ).toBeNull();
});

const diagonal = unit(0, 0, 0, { model: "LOWER_CORNER_DIAGONAL", width: 880, depth: 880 });

test("blanks over a diagonal corner unit hold their pieces", () => {
  for (const [size, stockDepth, main, patch] of [
    [880, 600, 1273, [922, 461]],
    [880, 920, 1273, [282, 141]],
    // 1100 wide and deep: the front edge grows by 220 √2, and the outline with it.
    [1100, 920, 1584, [593, 297]],
  ] as const) {
    // The patch fills what the main board doesn't reach, as a triangle twice as long as it is
    // deep. Another 320 of stock depth, from 600 to 920, therefore takes 320 off its depth, 461 to
    // 141, and 640 off its length, 922 to 282.
    const cut = diagonalCornerWorktopCut({ ...diagonal, width: size, depth: size }, stockDepth);
    expect(cut.mainBlank).toEqual({ length: main, depth: stockDepth });
    // Object.values follows the order in which the keys were set, so the blank has to name its
    // length before its depth.
    expect(Object.values(cut.patchBlank!)).toEqual(patch);
  }
});

test("a worktop is listed as it is drawn", () => {
  const listed = (items: ProjectItem[], change: Partial<WorktopItem>) => {
    return worktop
      .parts({ ...top, ...change }, contextOf(...items))!
      .parts.map(({ name, w, h }) => `${name}: ${w} × ${h}`);
  };
  const segments = [{ length: 1800, depth: 600, x: 0, z: 0, rotation: 0 }];
  const units = [alongBackWall(0), unit(1000, 2300, 0)];
  const name = "Radna ploča 38 mm";
  // With automatic layout the two units give two pieces, and the saved segment of 1800 is ignored.
  // Without it, the segment counts only if preserveSavedSegments is set; otherwise the item's own
  // 2000 × 650 is listed as one slab. Even an empty override for "part-1" keeps the worktop whole,
  // at its own width of 700, although autoLayout is still true.
  for (const [items, change, expected] of [
    [units, {}, [`${name} · krak 1: 600 × 600`, `${name} · krak 2: 600 × 600`]],
    [units, { autoLayout: false, width: 2000, depth: 650, segments }, [`${name}: 2000 × 650`]],
    [
      units,
      { autoLayout: false, preserveSavedSegments: true, segments },
      [`${name} · krak 1: 1800 × 600`],
    ],
    [units, { width: 700, partOverrides: { "part-1": {} } }, [`${name}: 700 × 600`]],
    [
      [diagonal],
      {},
      [
        `${name} · glavni komad (tvornički prednji rub): 1273 × 600`,
        `${name} · dodatni trokut (CNC iz restla): 922 × 461`,
      ],
    ],
  ] satisfies [ProjectItem[], Partial<WorktopItem>, string[]][]) {
    expect(listed(items, change)).toEqual(expected);
  }
});

// A bathroom base's depth includes its fronts; the wall's face is at z 0.
const wall = {
  id: "w",
  type: "wall",
  x: 2000,
  z: -50,
  width: 4000,
  height: 2600,
  depth: 100,
} as const;
const bathroom = { model: "KUPAONSKA_BAZA", height: 500, depth: 450, legHeight: 0 };
/**
 * A depth of 450 around z 245 reaches from 20 to 470. The slab over it goes back to the wall's
 * face at 0, which is why it is 470 deep and not 600.
 */
const bathroomBase = (from: number, more: Partial<CabinetItem> = {}) => ({
  ...alongBackWall(from, { ...bathroom, ...more }),
  z: 245,
});

// The number before the colon is the height of the slab's lower face. A base 500 high without legs
// gives 500, and 1000 when it hangs at y 500. A small step is levelled out: 820 and 877 become one
// slab on the higher unit, or two around a corner at the same height. The step from 820 to 500
// divides the row, and a unit far along another wall keeps its own height.
for (const [what, items, expected] of [
  ["a standing bathroom base", [bathroomBase(2000)], ["820: 600 × 600", "500: 600 × 470"]],
  [
    "one that hangs on the wall",
    [bathroomBase(600, { y: 500 })],
    ["820: 600 × 600", "1000: 600 × 470"],
  ],
  [
    "a handle-less unit, which is little higher",
    [alongBackWall(600, { height: 777 })],
    ["877: 1200 × 600"],
  ],
  [
    "one around the corner",
    [alongLeftWall(620, { height: 777 })],
    ["877: 600 × 600", "877: 620 × 600"],
  ],
  [
    "one that touches the wall",
    [{ ...alongBackWall(2000), z: 280 }],
    ["820: 600 × 600", "820: 600 × 600"],
  ],
  [
    "one on another wall",
    [alongLeftWall(2000, { height: 777 })],
    ["820: 600 × 600", "877: 600 × 600"],
  ],
] satisfies [string, CabinetItem[], string[]][]) {
  test(`each slab lies on the units under it, beside ${what}`, () => {
    const segments = layoutOf([wall, alongBackWall(0), ...items]).segments!;
    expect(
      segments.map(({ elevation, length, depth }) => `${elevation}: ${length} × ${depth}`),
    ).toEqual(expected);
  });
}

test("a slab that is cut at the wall keeps its depth when it is moved, and comes from a whole board", () => {
  const item = { ...top, ...layoutOf([wall, bathroomBase(0)]) };
  leaveAutoLayout(item);
  // 470 is the slab as it lies, 600 the board that it is cut from. Taking the stock from the
  // item's depth would ask for a board too narrow to exist as a whole one.
  expect([item.depth, worktop.stockSheet(item).sheetHeight]).toEqual([470, 600]);
});

test("a slab that was moved by hand lies on the units under it, else on the highest", () => {
  const units = [alongBackWall(0), bathroomBase(2000)];
  const slabAt = (x: number) =>
    layoutWorktop(
      { ...top, autoLayout: false, width: 600, depth: 470, x, z: 245 },
      contextOf(...units),
    )!;
  // The slab is 600 wide, so at 300 it lies over the first unit and at 2300 over the bathroom
  // base. At 5000 there is nothing below it, and the higher of the two, 820, is taken.
  expect([300, 2300, 5000].map((x) => slabAt(x).underside)).toEqual([820, 500, 820]);
});

/*
 * Checks the layout of double bottoms by the floor that the boards cover. Small builders place
 * wall units along two walls, layoutOf runs the layout on them, and covered turns the segments
 * into readable ranges. The cases go from single rows through corners to long boards, slanting
 * walls, elevations and boards that cross. Where walls slant, lengths are compared instead of
 * ranges.
 */
import { expect, test } from "vitest";
import { contextOf, onSlantingWall, placedUnit } from "../../../../tests/samples/sampleUnits";
import type { CabinetItem, DoubleBottomItem } from "../../../shell/project/projectRecord";
import { layoutDoubleBottom } from "./doubleBottomLayout";

const hung = { model: "UPPER_1", elevation: 1400, height: 700, depth: 350, legHeight: 0 };
const unit = (x: number, z: number, rotation: number, more: Partial<CabinetItem> = {}) =>
  placedUnit(x, z, rotation, { ...hung, ...more });

/**
 * The assertion holds because each test passes at least one wall unit; without any the layout is
 * null.
 */
const layoutOf = (items: CabinetItem[], change: Partial<DoubleBottomItem> = {}) =>
  layoutDoubleBottom(
    { id: "d", type: "doubleBottom", thickness: 18, material: "W960 ST7", ...change },
    contextOf(...items),
  )!;

/** The floor under each board. */
const covered = (items: CabinetItem[]) =>
  layoutOf(items).segments!.map(({ x, z, rotation, length, depth = 0, arms }) => {
    // The length runs along x at 0° and 180° and along z at 90° and 270°, so this helper suits
    // only right-angled rotations.
    const [alongX, alongZ] = rotation % 180 === 0 ? [length, depth] : [depth, length];
    const span = (middle: number, size: number) => `${middle - size / 2}..${middle + size / 2}`;
    const cut = arms ? `, arms ${arms.left} and ${arms.right}` : "";
    return `x ${span(x, alongX)}, z ${span(z, alongZ)}${cut}`;
  });

// The body is 330 deep; the board ends at its rear and 27 behind its front.
for (const [rotation, [alongX, alongZ], expected] of [
  [0, [1, 0], "x 0..1200, z -138..165"],
  [90, [0, 1], "x -138..165, z 0..1200"],
  [180, [1, 0], "x 0..1200, z -165..138"],
  [270, [0, 1], "x -165..138, z 0..1200"],
] as const) {
  test(`wall units turned by ${rotation}° get one board under their bodies`, () => {
    // The two units meet at 600, so one range from 0 to 1200 also shows that their boards were
    // joined.
    const row = [300, 900].map((at) => unit(at * alongX, at * alongZ, rotation));
    expect(covered(row)).toEqual([expected]);
  });
}

// Walls at x = 0 and z = 0.
const alongBackWall = (from: number, more?: Partial<CabinetItem>) =>
  unit(from + 300, 165, 180, more);
/**
 * The centre lies 165 from the wall, half of the 330 deep body, so the board covers 0 to 303.
 */
const alongLeftWall = (from: number) => unit(165, from + 300, 270);

/**
 * The neighbours start at 650, where the corner unit ends, and its arms are as deep as their
 * bodies.
 */
const cornerWithNeighbours = (model: string) => [
  unit(326, 326, 90, { model, width: 650, depth: 650, leftDepth: 330, rightDepth: 330 }),
  alongBackWall(650),
  alongLeftWall(650),
];

// The gap of 3 is just over the 2 that joinStrips bridges. In the case around a corner the back
// wall's board has the lower rank (10 against 11), so it goes through and the other starts at its
// front, 303.
for (const [what, items, expected] of [
  [
    "a gap between two units stays open",
    [alongBackWall(0), alongBackWall(603)],
    ["x 603..1203, z 0..303", "x 0..600, z 0..303"],
  ],
  [
    "around a corner the later board starts at the earlier one",
    [alongBackWall(0), alongLeftWall(0)],
    ["x 0..600, z 0..303", "x 0..303, z 303..600"],
  ],
  [
    "boards go on from the neighbours into a corner unit",
    cornerWithNeighbours("UPPER_CORNER_90"),
    ["x 0..303, z 0..1250", "x 303..1250, z 0..303"],
  ],
  [
    "one board fills a diagonal corner unit to its neighbours",
    cornerWithNeighbours("UPPER_DIAGONAL"),
    ["x 0..650, z 0..650, arms 303 and 303", "x 650..1250, z 0..303", "x 0..303, z 650..1250"],
  ],
] satisfies [string, CabinetItem[], string[]][]) {
  test(what, () => expect(covered(items)).toEqual(expected));
}

test("a long board is cut where two units meet", () => {
  const { segments, width, depth } = layoutOf([0, 1, 2, 3, 4].map((at) => alongBackWall(600 * at)));
  // Four units of 600 make the 2400 piece and the fifth is left over. Sorting both sides leaves
  // open which end the short piece lies at.
  expect(segments?.map(({ length }) => length).toSorted()).toEqual([2400, 600].toSorted());
  // The item takes the longest segment as its width, not the 3000 of the whole run.
  expect([width, depth]).toEqual([2400, 303]);
});

test.each([0, 0.5, 32])("also along a wall that slants by %s°", (degrees) => {
  // Six units make 3600, which is split into 2400 and 1200 whatever the slant.
  const row = [0, 1, 2, 3, 4, 5].map((at) => alongBackWall(600 * at));
  const { segments } = layoutOf(onSlantingWall(degrees, row));
  expect(segments?.map(({ length, depth }) => [length, depth])).toEqual([
    [2400, 303],
    [1200, 303],
  ]);
});

test.each([0, 0.5])("a corner unit shares its neighbours' boards, %s° out of square", (degrees) => {
  const [corner, behind, left] = cornerWithNeighbours("UPPER_CORNER_90");
  // Only the unit on the back wall is slanted. Its board must still join the corner unit's arm and
  // end at the other board: 1250 - 303 = 947. Rounding takes up the small differences that the
  // slant brings.
  const { segments } = layoutOf([...onSlantingWall(degrees, [behind]), corner, left]);
  expect(segments?.map(({ length }) => Math.round(length))).toEqual([947, 1250]);
});

test("the order in which wall units were added changes no board", () => {
  const units = cornerWithNeighbours("UPPER_CORNER_90");
  // Segments follow the order of the units, so both lists are sorted and only the boards
  // themselves are compared.
  expect(covered(units.toReversed()).toSorted()).toEqual(covered(units).toSorted());
});

test("handle-less units hang above their double bottom, the others stand on it", () => {
  // A thickness of 25 instead of the usual 18 shows that the drop follows the item: 1400 - 25 =
  // 1375.
  const elevations = (model: string) =>
    layoutOf([alongBackWall(0, { model })], { thickness: 25 }).segments?.map((s) => s.elevation);
  expect(elevations("UPPER_1")).toEqual([1400]);
  expect(elevations("GOLA_UPPER_1")).toEqual([1375]);
});

test("boards that cross away from their ends are left to the joiner", () => {
  // The unit turned by 90° has the lower rank and covers x from 462 to 765. That is the middle of
  // the joined board from 0 to 1200, which can't be shortened from either end, so a warning is
  // given.
  const crossing = [alongBackWall(0), alongBackWall(600), unit(600, 165, 90)];
  expect(layoutOf(crossing).layoutWarnings).toEqual([
    "Kutni spoj zahtijeva ručnu provjeru: ploče se preklapaju izvan završnog ruba.",
  ]);
});

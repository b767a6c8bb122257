/*
 * Releases units near walls, neighbours, a filler's end and a guide, and checks the place in plan
 * where they settle. Small builders give a default unit that touches the back wall, and each case
 * overrides the fields that matter to it. The snapping functions change the item they are given,
 * so the tests read `x` and `z` from that same object afterwards. Most cases run the whole of
 * `snapItem`; the order of faces and the guides are checked on their own functions.
 */
import { expect, test } from "vitest";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import { type SnapSurroundings, snapItem, snapToFaces, snapToGuides } from "./placementSnap";

/**
 * Its middle is at x = 2000, so it runs from 0 to 4000. A unit at 4290 overlaps that end by 10 mm,
 * less than the 20 that a face needs.
 */
const wall = { type: "wall", width: 4000, height: 2600, depth: 100, x: 2000, z: 0 } as const;
/** Its inner face at z = -50; the unit's back is at +280 of its own middle. */
const backWall: ProjectItem = { ...wall, id: "back" };
/** Its inner face at x = 50. */
const sideWall: ProjectItem = { ...wall, id: "side", x: 0, z: -2000, rotation: 90 };

const unit = (more: Partial<CabinetItem> = {}): CabinetItem => ({
  ...{ id: "unit", type: "cabinet", model: "DOOR", x: 1000, z: -330 },
  ...{ width: 600, height: 720, depth: 560, legHeight: 100 },
  ...more,
});
/**
 * Its left side is at 1700, so a 600 mm wide unit touching it stands at x = 1400. It needs its own
 * id, because snapping skips items with the id of the released one.
 */
const neighbour = (more: Partial<CabinetItem> = {}) => unit({ id: "neighbour", x: 2000, ...more });
/**
 * Without an `elevation` it hangs at 1400, above the base units but within the height of a tall
 * one.
 */
const wallUnit = { model: "UPPER_1", depth: 350, height: 700, legHeight: 0 } as const;

const around = (items: ProjectItem[]): SnapSurroundings => ({
  items,
  alignmentPointsOf: () => [],
  frontCornersOf: () => [],
});

// Name, other items, fields that differ from the default unit, expected x and z. Faces attract
// within 70 mm, front corners within 95: at x = 410 the left side is 60 mm from the face at 50 and
// moves by face, at 440 it is 90 mm away and moves by its corner.
for (const [name, others, start, end] of [
  ["back 60 mm off the wall", [backWall], { z: -390 }, [1000, -330]],
  ["back 80 mm off the wall: too far", [backWall], { z: -410 }, [1000, -410]],
  ["reaching past the wall's end by all but 10 mm", [backWall], { x: 4290, z: -350 }, [4290, -350]],
  ["against one wall, 60 mm from the next", [backWall, sideWall], { x: 410 }, [350, -330]],
  [
    "90 mm from the next wall: its front corner finds it",
    [backWall, sideWall],
    { x: 440 },
    [350, -330],
  ],
  ["pushed 180 mm into the wall", [backWall], { z: -150 }, [1000, -330]],
  ["pushed until only its front shows", [backWall], { z: 200 }, [1000, -330]],
  ["pushed so far that its middle is in the wall", [backWall], { depth: 200, z: 20 }, [1000, -150]],
  ["pushed into both walls", [backWall, sideWall], { x: 200, z: -200 }, [350, -330]],
  [
    "a corner unit pushed into the wall",
    [backWall],
    { model: "LOWER_CORNER", z: -200 },
    [1000, -330],
  ],
  ["250 mm in its neighbour", [neighbour()], { x: 1650 }, [1400, -330]],
  [
    "between two that touch",
    [neighbour(), neighbour({ id: "n2", x: 1400 })],
    { x: 1650 },
    [1650, -330],
  ],
  ["almost in its neighbour's place", [neighbour({ x: 1000 })], { x: 1020, z: -350 }, [1020, -350]],
  [
    "60 mm from the wall, 50 mm from its neighbour",
    [backWall, neighbour()],
    { x: 1350, z: -390 },
    [1400, -330],
  ],
  [
    "fronts come in line with a neighbour off the wall",
    [backWall, neighbour({ z: -350 })],
    { x: 1350 },
    [1400, -350],
  ],
  [
    "a deeper unit touches its neighbour, not the wall behind",
    [backWall, neighbour({ depth: 500, z: -300 })],
    { x: 1350 },
    [1400, -330],
  ],
  [
    "a wardrobe 30 mm in a much deeper neighbour stays at the wall",
    [backWall, neighbour({ z: -350 })],
    { model: "WARDROBE_LOWER", depth: 500, x: 1430, z: -300 },
    [1400, -300],
  ],
  [
    "60 mm from its neighbour, and touching a shallow one on the other side",
    [neighbour({ x: 1660 }), neighbour({ id: "shallow", depth: 300, x: 400.4, z: -200 })],
    {},
    [1060, -330],
  ],
  [
    "a tall unit in the end of its row, also in a wall unit above",
    [backWall, neighbour({ z: -350 }), neighbour({ ...wallUnit, id: "above", z: -235 })],
    { model: "HIGH_PANTRY", height: 2100, x: 1690, z: -350 },
    [1400, -350],
  ],
  [
    "between its row and a deeper unit, and 30 mm in that one",
    [backWall, neighbour({ z: -350 }), neighbour({ id: "deep", depth: 650, x: 800, z: -395 })],
    { x: 1370, z: -350 },
    [1400, -350],
  ],
  [
    "between its row and a deeper unit, and 160 mm in that one",
    [backWall, neighbour({ z: -350 }), neighbour({ id: "deep", depth: 650, x: 800, z: -395 })],
    { x: 1240, z: -350 },
    [1400, -350],
  ],
  [
    "200 mm in its row, and too deep to come in line before the wall",
    [backWall, neighbour({ z: -350 })],
    { depth: 650, x: 1600, z: -375 },
    [1400, -375],
  ],
  [
    "in a row at a slanting wall, and too deep to come in line",
    [{ ...backWall, x: 3000, rotation: 45 }, neighbour({ x: 2753, z: -248, rotation: 45 })],
    { depth: 600, x: 3200, z: -700, rotation: 45 },
    [3178, -672],
  ],
  [
    "beside a shallower one, and 1 mm in the slanting wall behind",
    [
      { ...backWall, x: 1871, z: 162, rotation: 33 },
      neighbour({ depth: 437, x: 1725, z: -63, rotation: 33 }),
    ],
    { depth: 513, x: 2033, z: -389, rotation: 33 },
    [2208, -421],
  ],
  [
    "a unit 50 mm in the front of another isn't pushed aside",
    [neighbour()],
    { x: 1700, z: -840 },
    [1700, -840],
  ],
  [
    "a neighbour that looks the other way is none",
    [neighbour({ rotation: 180 })],
    { x: 1350 },
    [1350, -330],
  ],
  [
    "the panel on its side touches, not the body",
    [neighbour()],
    { x: 1350, dbsSide: "left" },
    [1382, -330],
  ],
  [
    "with an upright profile the panel stands outside it",
    [neighbour({ model: "HIGH_PANTRY" })],
    { model: "HIGH_PANTRY", x: 1330, dbsSide: "left", golaRight: "C" },
    [1335, -330],
  ],
  [
    "beside a bare upright profile",
    [neighbour({ model: "HIGH_PANTRY", golaLeft: "L" })],
    { x: 1390 },
    [1370, -330],
  ],
  [
    "drawn into a wider one",
    [neighbour({ model: "HIGH_PANTRY", golaLeft: "C" })],
    { x: 1400 },
    [1353, -330],
  ],
  [
    "a wall unit's body, not its front, touches the wall",
    [backWall],
    { ...wallUnit, z: -250 },
    [1000, -215],
  ],
  [
    "a wall unit above a base unit is no neighbour",
    [neighbour(wallUnit)],
    { x: 1350 },
    [1350, -330],
  ],
] as const) {
  test(`a released unit: ${name}`, () => {
    const item = unit(start as Partial<CabinetItem>);
    // The last argument is the place before the drag, which tells from which side a wall was
    // entered. Without it, the 200 mm deep unit at z = 20 would count as standing behind the wall
    // and end at 150 instead of -150.
    snapItem(item, around([...others, item]), unit());
    expect([item.x, item.z]).toEqual(end);
  });
}

test("neither a filler's end nor a corner pulls a unit into the wall behind it", () => {
  const deep = { depth: 650, z: -375 };
  const beside = unit({ ...deep, x: 1040 });
  // From the unit's front corner at 740, -700 this is 40 mm left and 70 back, about 81 and so
  // within the radius of 85. The 70 would lead into the wall, so just the 40 along it remain.
  const fillerEnd = { x: 700, y: 100, z: -630 };
  const blindCorner = neighbour({ model: "LOWER_CORNER", x: 300 });
  const alignmentPointsOf = (item: ProjectItem) => (item === blindCorner ? [fillerEnd] : []);
  snapItem(beside, { ...around([backWall, blindCorner, beside]), alignmentPointsOf });
  expect([beside.x, beside.z]).toEqual([1000, -375]);

  // Here the front corners attract each other: the move of 40, 70 again loses its 70 at the wall.
  const turned = neighbour({ rotation: 90, x: 1620, z: -930 });
  const before = unit({ ...deep, x: 1000 }); // its front corner: 1300, -700; the other's: 1340, -630
  snapItem(before, around([backWall, turned, before]));
  expect([before.x, before.z]).toEqual([1040, -375]);
});

test("of two faces at the same distance a wall wins over a tall unit", () => {
  // By id "a" would come before "z", so the expected result needs the rule that prefers walls.
  const tall = neighbour({ id: "a", model: "HIGH_PANTRY", x: 1660 });
  const between = { ...sideWall, id: "z", x: 590 };
  const item = unit({ x: 1000 }); // 60 mm free on both sides
  expect(snapToFaces(item, around([tall, between, item]))).toBe("moved");
  expect(item.x).toBe(940);
});

test("an item's nearest point comes to lie on a guide", () => {
  const item = unit({ x: 1000.4, z: -330 });
  const guide = { a: { x: 0, z: -640 }, b: { x: 3000, z: -640 } };
  // The point is 30 mm from the guide, within the radius of 45, so z goes from -330 to -360; x
  // just loses its fraction in rounding.
  expect(snapToGuides(item, [{ x: 700, z: -610 }], [guide])).toBe(true);
  expect([item.x, item.z]).toEqual([1000, -360]);
  // In line with the guide, but 101 mm past its end, where 100 are allowed.
  expect(snapToGuides(item, [{ x: 3101, z: -640 }], [guide])).toBe(false);
});

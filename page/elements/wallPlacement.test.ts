/*
 * Checks where new elements land along a wall, in a room whose two walls meet in one corner. The
 * usual path is to orient the element on the wall, build its corner points at the origin and ask
 * for a place. As the bodies start centred on the origin, the resulting x and z are mostly the
 * body's middle.
 */
import { expect, test } from "vitest";
import type { ProjectRecord, WallItem } from "../shell/project/projectRecord";
import { point } from "./geometry";
import { orientOnWall, placeAlongWall, roomCenter } from "./wallPlacement";

const size = { height: 2600, depth: 100 };
/**
 * Runs from x 50 to 4050, with its inner face at z -50. Distances along it therefore start at x
 * 50.
 */
const long: WallItem = { id: "1", type: "wall", ...size, width: 4000, x: 2050, z: 0, rotation: 0 };
const short: WallItem = {
  id: "2",
  type: "wall",
  ...size,
  width: 3000,
  x: 0,
  z: -1550,
  rotation: 90,
};
/** The room of a new project: its corner lies at x 50, z -50. */
const room: ProjectRecord = {
  name: "Kuhinja",
  selected: null,
  items: [long, short],
  defaults: {
    corpusMaterial: "W960 ST7",
    frontMaterial: "W960 ST7",
    roomLength: 4000,
    roomWidth: 3000,
    roomHeight: 2600,
    wallDepth: 100,
  },
};

test("the room's centre comes from its sizes, else from its walls", () => {
  // Half the wall depth plus half the room: 50 + 2000 and -50 - 1500. Without sizes, the walls'
  // middles are averaged: (2050 + 0) / 2 and (0 - 1550) / 2.
  expect(roomCenter(room)).toEqual({ x: 2050, z: -1550 });
  expect(roomCenter({ ...room, defaults: undefined })).toEqual({ x: 1025, z: -775 });
  expect(roomCenter({ ...room, defaults: undefined, items: [] })).toEqual({ x: 0, z: 0 });
});

/** Corners in the room of a body standing at the origin. */
function corners(width: number, depth: number, rotation: number, at = { x: 0, z: 0 }) {
  // A quarter turn swaps width and depth, so this holds only for multiples of 90.
  const [w, d] = rotation % 180 === 0 ? [width, depth] : [depth, width];
  return [0, 720].flatMap((y) =>
    [-w / 2, w / 2].flatMap((x) => [-d / 2, d / 2].map((z) => point(at.x + x, y, at.z + z))),
  );
}

// Along the long wall, D3L gets x 50 + 300 and z -50 - 20 - 280. An upper unit has no rear gap:
// -50 - 175. A blind corner keeps 100 free: 50 + 100 + 400. The 90° corner keeps 20: 50 + 20 +
// 440.
for (const [model, wall, width, depth, expected] of [
  // rear 20 mm from the wall; the body is 18 + 2 mm deeper at the front, which does not matter here
  ["D3L", long, 600, 560, { rotation: 0, x: 350, z: -350 }],
  ["D3L", short, 600, 560, { rotation: 270, x: 350, z: -350 }],
  ["UPPER_1", long, 600, 350, { rotation: 0, x: 350, z: -225 }],
  ["LOWER_CORNER", long, 800, 560, { rotation: 0, x: 550, z: -350 }],
  // its rail ends 26 before the rear of its neighbours
  ["DISHWASHER", long, 600, 508, { rotation: 0, x: 350, z: -350 }],
  // the same distance to both walls, so that both arms' doors stand in line with their neighbours
  ["LOWER_CORNER_90", long, 880, 880, { rotation: 180, x: 510, z: -510 }],
  ["LOWER_CORNER_DIAGONAL", short, 880, 880, { rotation: 180, x: 510, z: -510 }],
] as const) {
  test(`the first ${model} along wall ${wall.id}`, () => {
    const orientation = orientOnWall({ type: "cabinet", model }, wall, room);
    const points = corners(width, depth, orientation.rotation);
    const place = placeAlongWall({ item: { x: 0, z: 0 }, orientation, points });
    expect(orientation.rotation).toBe(expected.rotation);
    expect(place.x).toBeCloseTo(expected.x, 6);
    expect(place.z).toBeCloseTo(expected.z, 6);
  });
}

test("a blind corner knows on which side its corner is", () => {
  const blind = { type: "cabinet", model: "LOWER_CORNER" } as const;
  // It is the same corner, seen from the two walls that meet in it.
  expect(orientOnWall(blind, long, room).cornerSide).toBe("left");
  expect(orientOnWall(blind, short, room).cornerSide).toBe("right");
});

/**
 * A body that begins `from` along the long wall, with its rear 20 before the wall's face.
 */
const standing = (from: number, width: number, isApart = false) => ({
  points: corners(width, 560, 0, { x: 50 + from + width / 2, z: -350 }),
  isApart,
});

test("a new cabinet stands behind the last one, else in the first gap that is wide enough", () => {
  const orientation = orientOnWall({ type: "cabinet", model: "D3L" }, long, room);
  const add = (obstacles: ReturnType<typeof standing>[]) =>
    placeAlongWall({
      item: { x: 0, z: 0 },
      orientation,
      points: corners(600, 560, 0),
      obstacles,
    }).x;
  // The gap from 600 to 1200 would fit exactly, but the end of the row comes first.
  expect(add([standing(0, 600), standing(1200, 600)])).toBeCloseTo(50 + 1800 + 300, 6);
  // This ends 0.05 past the wall, within the tolerance of 0.1. The case below, 0.2 past it, must
  // fail.
  expect(add([standing(0, 3400.05)])).toBeCloseTo(50 + 3400.05 + 300, 6);
  // The row reaches the wall's end at 4000, so gaps are tried from the start. The first 500 are
  // too short; 1100 to 1700 fits. The obstacles are deliberately out of order.
  const endsWall = [standing(3400, 600), standing(500, 600), standing(1700, 600)];
  expect(add(endsWall)).toBeCloseTo(50 + 1100 + 300, 6);
  expect(() => add([standing(0, 3400.2)])).toThrow(
    "Na odabranom zidu nema dovoljno mjesta za novi element.",
  );
});

/**
 * Takes up 1450 to 1550 along the long wall.
 */
const crossing: WallItem = { ...short, id: "3", x: 1550, z: 0 };
/** Its inner face leans over the long wall from the room's corner, at 60°. */
const leaning: WallItem = { ...short, rotation: 60, x: 756.7, z: -1374.04 };

// `from` is where the new cabinet begins along the wall. The bed shows that furniture counts as
// the row when no cabinet is there: the free stretch before it is passed over.
for (const [name, items, obstacles, from] of [
  ["before a table further along", [], [standing(0, 600), standing(2950, 600, true)], 600],
  ["beyond a table that is too near", [], [standing(0, 600), standing(1100, 600, true)], 1700],
  ["after a bed that stands there alone", [], [standing(1000, 1000, true)], 2000],
  ["at the start of an empty wall that another one crosses", [crossing], [], 0],
  ["before that wall", [crossing], [standing(0, 600)], 600],
  ["beyond it", [crossing], [standing(0, 1000)], 1550],
  ["under one that hangs above it", [{ ...crossing, y: 2000 }], [standing(0, 1000)], 1000],
  // Its front corner, 580 before the long wall, touches the other.
  ["in a corner of 60°", [leaning], [], 580 / Math.tan(Math.PI / 3)],
] as const) {
  test(`a new cabinet stands ${name}`, () => {
    const project = { ...room, items: [long, ...items] };
    const orientation = orientOnWall({ type: "cabinet", model: "D3L" }, long, project);
    const points = corners(600, 560, 0);
    const { x } = placeAlongWall({ item: { x: 0, z: 0 }, orientation, points, obstacles });
    expect(x).toBeCloseTo(50 + from + 300, 1);
  });
}

for (const [name, panelDepth, z] of [
  ["in line with the row", 600, -350],
  ["as near to the wall as its panel lets it", 630, -377],
] as const) {
  test(`a unit with a side panel of ${panelDepth} stands ${name}`, () => {
    const orientation = orientOnWall({ type: "cabinet", model: "D3L" }, long, room);
    const carcass = corners(600, 560, 0);
    // It begins 23 before the carcass.
    const points = corners(618, panelDepth, 0, { x: 9, z: -303 + panelDepth / 2 });
    // The carcass asks for a move of 350. A panel 600 deep has its rear at z 297 and needs only
    // 347 to clear the wall's face, so the row decides. At 630 its rear is at 327, and the needed
    // 377 wins.
    const place = placeAlongWall({ item: { x: 0, y: 300, z: 0 }, orientation, points, carcass });
    expect([place.x, place.y, place.z]).toEqual([350, 300, z]);
  });
}

test("a corner unit takes the free corner, although others stand along the wall", () => {
  const orientation = orientOnWall({ type: "cabinet", model: "LOWER_CORNER" }, long, room);
  const obstacles = [{ points: corners(600, 560, 0, { x: 2500, z: -350 }) }];
  const points = corners(900, 560, 0);
  const { x } = placeAlongWall({ item: { x: 0, z: 0 }, orientation, points, obstacles });
  // An ordinary cabinet would go behind the other one, at 2750. The corner unit's first choice is
  // the corner, after the 100 kept free.
  expect(x).toBeCloseTo(50 + 100 + 450, 6);
});

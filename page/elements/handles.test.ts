/*
 * Pins down where handles and locks sit on a front, and when a wardrobe has the simple lock.
 * Positions are offsets from the middle of the front, so the expected numbers follow from half its
 * width and height.
 */
import { expect, test } from "vitest";
import { type HandleFields, placeHandle, placeLock } from "./handles";
import { hasSimpleWardrobeLock, simpleLockPosition, wardrobeLockHardware } from "./simpleLock";

/**
 * Its edges lie 300 to either side of the middle and 358 above and below it.
 */
const door = { w: 600, h: 716, t: 18 };
const unit = { type: "cabinet", model: "DOOR" } as const;

// For example, y = 302 is 56 below the upper edge, and y = -299 is 59 above the lower one.
for (const [choice, size, side, expected] of [
  [{ handleModel: "milano", handleSpacing: 160, handleHPosition: "right" }, door, 0, [162, 302]],
  [{ handleModel: "gumb", handleSpacing: 320, handleVPosition: "bottom" }, door, 0, [0, -299]],
  // "left" on a pair of doors: the edges at which they meet; an offset moves both apart
  [{ handleModel: "reling", handleHPosition: "left", handleOffsetX: 20 }, door, 1, [-158, 302]],
  [{ handleModel: "reling", handleHPosition: "left", handleOffsetX: 20 }, door, -1, [158, 302]],
  // the edge profile sits on the edge itself, whatever the offset and the pair say
  [{ handleModel: "lprofil", handleOffsetY: 30 }, door, 0, [0, 358]],
  [
    { handleModel: "torino", handleOrientation: "vertical", handleHPosition: "left" },
    door,
    -1,
    [-300, 236],
  ],
  [{ handleModel: "milano" }, { w: 60, h: 716, t: 18 }, 0, null],
  [{ handleModel: "none" }, door, 0, null],
] satisfies [Partial<HandleFields>, typeof door, -1 | 0 | 1, number[] | null][]) {
  test(`handle ${JSON.stringify(choice)} on side ${side}`, () => {
    const place = placeHandle({ ...unit, ...choice }, size, side);
    // `place &&` passes null through, so cases without a handle compare with null directly.
    expect(place && [place.x, place.y]).toEqual(expected);
  });
}

test("locks: 900 mm above the floor on doors, near the upper edge on drawers", () => {
  const pedestal = { type: "cabinet", model: "WARDROBE_PEDESTAL" } as const;
  // 900 - 932 = -32, and 446 / 2 - 34 = 189.
  expect(placeLock(pedestal, { w: 446, h: 1700, t: 18 }, -932)).toEqual({ x: 189, y: -32 });
  // The height above the floor no longer counts here: 170 / 2 - 44 = 41. Opening to the right
  // mirrors x.
  expect(placeLock({ ...pedestal, opening: "right" }, { w: 446, h: 170, t: 18 }, -500)).toEqual({
    x: -189,
    y: 41,
  });
  expect(placeLock(pedestal, { w: 446, h: 70, t: 18 }, -500, true)).toEqual({ x: -179, y: -9 });
});

test("the simple lock sits on a two-door wardrobe, inside its door", () => {
  const wardrobe = { type: "cabinet", model: "WARDROBE_LOWER", vtSimpleLock: "yes" } as const;
  expect(hasSimpleWardrobeLock(wardrobe)).toBe(true);
  expect(wardrobeLockHardware(wardrobe).map(({ code, qty }) => [code, qty])).toEqual([
    ["10003240000", 1],
    ["10003201110", 2],
  ]);
  // Each change alone is enough to rule out the lock.
  for (const change of [{ doorCount: 3 }, { frontStyle: "none" }, { model: "WARDROBE_PEDESTAL" }]) {
    expect(hasSimpleWardrobeLock({ ...wardrobe, ...change })).toBe(false);
  }
  // 500 / 2 - 24 = 226, on the negative side.
  expect(simpleLockPosition(500, 2000)).toEqual({ x: -226, y: 880 });
  expect(simpleLockPosition(500, 2000, "bottom")).toEqual({ x: -226, y: 0 });
  // Both pairs of heights straddle a limit: the lower value of each no longer leaves room and
  // gives null.
  expect([1009, 1008].map((height) => simpleLockPosition(500, height, "bottom") !== null)).toEqual([
    true,
    false,
  ]);
  expect([129, 128].map((height) => simpleLockPosition(500, height) !== null)).toEqual([
    true,
    false,
  ]);
});

/*
 * Checks where handles and locks sit on a front, which handles and lock parts are bought, and how
 * a handle choice is corrected. Positions are measured in millimetres from the front's centre,
 * with y pointing up. Where no handle or lock can be placed or bought, the functions are expected
 * to return null.
 */
import { expect, test } from "vitest";
import {
  hasSimpleWardrobeLock,
  simpleLockPosition,
  wardrobeLockHardware,
} from "../../hardware/simpleLock";
import {
  type HandleFields,
  handleHardwareLine,
  normalizeHandleChoice,
  placeHandle,
  placeLock,
} from "./handles";

const door = { w: 600, h: 716, t: 18 };
const unit = { type: "cabinet", model: "DOOR" } as const;

// The door's edges lie at x = ±300 and y = ±358, so [0, 358] is its upper edge and -300 its left
// one. Sides 1 and -1 are the two doors of a pair, whose handles mirror each other at -158 and
// 158. A door only 60 mm wide gets no handle.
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
    // A null place passes through `&&` unchanged, so the last two rows require null itself.
    expect(place && [place.x, place.y]).toEqual(expected);
  });
}

// The third argument is the floor's height seen from the front's centre: -932 + 900 = -32. On
// drawers the lock lies 44 mm below the upper edge, 85 - 44 = 41 and 35 - 44 = -9. Opening to the
// right mirrors x.
test("locks: 900 mm above the floor on doors, near the upper edge on drawers", () => {
  const pedestal = { type: "cabinet", model: "WARDROBE_PEDESTAL" } as const;
  expect(placeLock(pedestal, { w: 446, h: 1700, t: 18 }, -932)).toEqual({ x: 189, y: -32 });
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
  // Each change alone must be enough to rule the lock out.
  for (const change of [{ doorCount: 3 }, { frontStyle: "none" }, { model: "WARDROBE_PEDESTAL" }]) {
    expect(hasSimpleWardrobeLock({ ...wardrobe, ...change })).toBe(false);
  }
  // By default the lock lies 120 mm below the upper edge: 1000 - 120 = 880.
  expect(simpleLockPosition(500, 2000)).toEqual({ x: -226, y: 880 });
  expect(simpleLockPosition(500, 2000, "bottom")).toEqual({ x: -226, y: 0 });
  // These heights and the next pair are the limits on either side of which the lock just fits or
  // no longer does; one millimetre less gives null.
  expect([1009, 1008].map((height) => simpleLockPosition(500, height, "bottom") !== null)).toEqual([
    true,
    false,
  ]);
  expect([129, 128].map((height) => simpleLockPosition(500, height) !== null)).toEqual([
    true,
    false,
  ]);
});

test("handles are bought for every front that opens, as the chosen article", () => {
  const size = { w: 596, h: 356 };
  // Two drawer fronts and the door make three handles. The door counts although its group is
  // "Korpus", while "Pod" in the same group and of the same size does not, so the group alone
  // cannot decide.
  const parts = [
    { group: "Fronte", name: "Fronta duboke ladice", qty: 2, ...size },
    { group: "Korpus", name: "Vrata", qty: 1, ...size },
    { group: "Fronte", name: "Vrata kutna 90° desna", qty: 1, w: 60, h: 716 }, // too narrow
    { group: "Fronte", name: "Fiksna fronta", qty: 1, ...size },
    { group: "Korpus", name: "Pod", qty: 1, ...size },
  ];
  const bought = (choice: Partial<HandleFields>) => {
    const line = handleHardwareLine({ ...unit, ...choice }, parts);
    return line && [line.qty, line.code, line.supplier, line.catalogConfirmed];
  };
  const forest = "Forest Agram";
  expect(bought({ handleModel: "milano" })).toEqual([3, "10007652655", forest, true]);
  expect(bought({ handleModel: "ukopna", handleColor: "gold" })).toEqual([
    3,
    "HR015501131",
    forest,
    true,
  ]);
  // drawn in white, but not sold in white
  expect(bought({ handleModel: "gumb", handleColor: "white" })).toEqual([3, "", "", false]);
  // Drawers open at a push only on runners that do so.
  const tipOn = { handleModel: "milano", openingType: "tipon" };
  // The door now opens at a push and needs no handle, which leaves the two drawers. With a basket
  // behind it the door gets its handle back.
  expect(bought(tipOn)?.[0]).toBe(2);
  expect(bought({ ...tipOn, accessory: "basket" })?.[0]).toBe(3);
  // Push runners free the drawers of handles as well, so nothing is left to buy and the line is
  // null. A central lock brings the two drawer handles back.
  expect(bought({ ...tipOn, drawerSystem: "fds", fdsOpening: "push" })).toBeNull();
  expect(bought({ ...tipOn, drawerSystem: "axis-pro-tipon" })).toBeNull();
  expect(bought({ ...tipOn, drawerSystem: "axis-pro-tipon", pedestalLock: "central" })?.[0]).toBe(
    2,
  );
  expect(bought({ handleModel: "milano", model: "GOLA_DOOR" })).toBeNull();
  expect(handleHardwareLine({ ...unit, handleModel: "milano" }, [])).toBeNull();
});

// A value that can be bought stays as it is, even the spacing "276" as a string; others are
// replaced, and a missing one may be filled in. An unset colour can also remain undefined, as with
// "reling".
test("a changed choice becomes one that can be bought", () => {
  for (const [choice, expected] of [
    [{ handleModel: "lprofil", handleColor: "chrome" }, ["torino", "black", 116]],
    [
      { handleModel: "lprofil", handleColor: "gold", handleSpacing: "276" },
      ["torino", "gold", "276"],
    ],
    [{ handleModel: "sira", handleColor: "white", handleSpacing: 96 }, ["madrid", "black", 128]],
    [{ handleModel: "ukopna-oval" }, ["ukopna-oval", "inox", 64]],
    [{ handleModel: "reling", handleSpacing: 32 }, ["reling", undefined, 32]],
  ] satisfies [Partial<HandleFields>, unknown[]][]) {
    // The correction is written into the item itself, so each case works on a fresh copy and reads
    // the fields afterwards.
    const item: HandleFields = { ...unit, ...choice };
    normalizeHandleChoice(item);
    expect([item.handleModel, item.handleColor, item.handleSpacing]).toEqual(expected);
  }
});

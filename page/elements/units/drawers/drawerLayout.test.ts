/*
 * Checks the front layouts of kitchen units, wardrobes and pedestals, and the drawer classes and
 * articles that follow from the front height or length. Expected values are worked out in
 * millimetres from the constants in the layout code, so changing a gap, margin or side height
 * there shifts them.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { drawerBoxNodes } from "./drawerBox";
import {
  doorHeightAboveDrawers,
  drawerFrontLayout,
  fdsSlimClass,
  fitFixedDrawerFronts,
  layoutDrawerFronts,
  layoutGolaDrawerFronts,
} from "./drawerLayout";
import { metaboxArticle, metaboxHeightTypeOf } from "./metabox";

const round = (values: readonly number[]) => values.map((value) => Number(value.toFixed(2)));

// At 500 mm three fronts would leave the upper two 121.3 mm each, below the 123.5 that type M
// needs, so the layout drops to two: 500 - 6 - 3 = 491, shared 356 to 176.
for (const [model, height, choice, heights, types] of [
  ["D3L", 720, {}, [356, 176, 176], "DMM"],
  ["D3L", 500, {}, [328.56, 162.44], "DM"],
  ["D3L", 130, {}, [124], "M"],
  ["D3L", 129, {}, [], ""], // type M needs a front of 123.5
  ["D2D", 720, { drawerSystem: "fds" }, [356, 356], "DD"],
  ["D2D", 720, { drawerSystem: "slim" }, [356, 356], "CC"],
] as const) {
  test(`fronts of ${model} at ${height} mm, ${JSON.stringify(choice)}`, () => {
    const layout = layoutDrawerFronts(model, height, choice);
    assert.deepEqual([round(layout.heights), layout.types.join("")], [heights, types]);
  });
}

// The fronts share 777 - 34 - 32 - 3 = 708 mm. The C profile's middle lies 17 mm above the lowest
// front, at 373, and its notch reaches 33.2 mm to either side.
test("GOLA fronts leave room for the profiles, and the sides are notched there", () => {
  const layout = layoutGolaDrawerFronts("GOLA_D3L", 777, {});
  assert.deepEqual([layout.heights, layout.gaps, layout.cCenter], [[356, 176, 176], [32, 3], 373]);
  assert.deepEqual(
    layout.notches.map(({ lo, hi }) => round([lo, hi])),
    [
      [728.3, 777],
      [339.8, 406.2],
    ],
  );
  // Two fronts would get 52.5 mm each, so one remains and there is no C profile between fronts.
  assert.equal(layoutGolaDrawerFronts("GOLA_D2L", 170, {}).cCenter, null);
});

const pedestal = { model: "WARDROBE_PEDESTAL", height: 620, legHeight: 80, drawerCount: 6 };

// The body is 620 - 80 - 25 = 515 mm high. Four fronts would be 125.25 mm each, under the minimum
// of 135, so three are left; a central lock takes another 70 mm. In a wardrobe 60 is raised to 80,
// while 0 counts as unset and gives 180.
for (const [item, fronts] of [
  [pedestal, [168, 168, 168]], // six fronts of 82.5 mm would be too low
  [{ ...pedestal, pedestalLock: "central" }, [144.67, 144.67, 144.67]],
  [{ ...pedestal, pedestalLock: "central", drawerFrontRoundDown: true }, [144, 144, 144]],
  [{ ...pedestal, height: 200 }, []],
  [{ model: "WARDROBE_LOWER_DRAWERS", wardrobeDrawerFronts: [60, 0] }, [80, 180]],
  [{ model: "D3L" }, []],
] as const) {
  test(`drawer fronts of ${JSON.stringify(item)}`, () => {
    assert.deepEqual(round(drawerFrontLayout(item).map(({ front }) => front)), fronts);
  });
}

// Rounding down at each step leaves the odd millimetre to the last: 445 gives 148, 148, 149. With
// nothing free, three fronts of 135 leave 95 mm over, which is an error too.
test("what the user fixed stays, the last free front takes the remainder", () => {
  const share = (usable: number, fixed: boolean[], fronts: number[]) =>
    fitFixedDrawerFronts({ usable, count: 3, minimum: 135, fixed, fronts });
  assert.deepEqual(share(500, [true], [200]), [200, 150, 150]);
  assert.deepEqual(share(445, [], []), [148, 148, 149]);
  assert.throws(() => share(500, [true], [100]), /Visina fronte 1 mora biti cijeli broj od 135/);
  assert.throws(() => share(500, [true], [300]), /ne stanu u raspoloživu visinu/);
  assert.throws(() => share(500, [true, true, true], [135, 135, 135]), /ne stanu/);
});

// Each drawer takes the default front of 180 mm plus a gap of 3.
test("the door of a wardrobe drawer unit takes what the drawers leave", () => {
  const item = { model: "WARDROBE_LOWER_DRAWERS", height: 2000, drawerCount: 2 };
  assert.equal(doorHeightAboveDrawers(item), 2000 - 4 - 2 * 183);
});

test("a drawer takes eight slots, with the catalogue's model or without", () => {
  const box = { inside: 564, frontHeight: 176, baseY: 100, z: 0, drawerSystem: "axis-pro" };
  assert.deepEqual(
    drawerBoxNodes({ ...box, length: 500 }).map(({ type }) => type),
    ["axisPro"],
  );
  assert.equal(drawerBoxNodes({ ...box, length: 250 }).length, 8);
});

// The sides of A+, B and C are 142, 193 and 225 mm high, so the classes start at 167, 218 and 250.
// A is the fallback, hence 134 still gets it.
test("FDS Slim classes begin 25 mm above their sides", () => {
  assert.deepEqual([134, 167, 217, 218, 250].map(fdsSlimClass), ["A", "A+", "A+", "B", "C"]);
});

// A length goes down to the nearest step, so 340 becomes 270. The unknown letter "X" is read as M.
for (const [metaboxHeightType, length, article] of [
  ["H", 520, { length: 500, type: "H", sideHeight: 150 }],
  ["X", 520, { length: 500, type: "M", sideHeight: 86 }],
  ["K", 340, { length: 270, type: "M", sideHeight: 86 }], // the shortest ones are made low only
] as const) {
  test(`a Metabox drawer of ${length} mm with sides "${metaboxHeightType}"`, () => {
    const heightType = metaboxHeightTypeOf({ metaboxHeightType });
    const drawer = { type: "metabox", inside: 400, baseY: 0, z: 0, finish: "#fff" } as const;
    assert.deepEqual(metaboxArticle({ ...drawer, length, heightType }), article);
  });
}

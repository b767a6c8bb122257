/*
 * Checks that cabinets come out alike in the form, the part list, the hardware and the drawing.
 * Each case overrides a few settings of a sample base unit, builds it and compares the sizes found
 * in those places. The last cases expect building to fail with a readable refusal.
 */
import { expect, test } from "vitest";
import { baseUnit, contextOf } from "../../../tests/samples/sampleUnits";
import type { CabinetItem } from "../../shell/project/projectRecord";
import { familyOf } from "../families";
import { buildElementPartList } from "../parts/buildElementPartList";
import { elementPartTags } from "../parts/partTagging";

function built(change: Partial<CabinetItem>) {
  // The changes win over the sample's settings. Tags and part list get the same item and context,
  // so a difference between them comes from the builders.
  const item = { ...baseUnit, ...change };
  const context = contextOf(item);
  const tags = elementPartTags(item, context);
  return { item, context, tags, ...buildElementPartList(item, context)! };
}

// The second value is the runner actually fitted, which may be shorter than the one asked for: a
// `drawerLength` of 550 ends up as 500 in the fifth case, and stays 550 with the other hanger.
for (const [change, runner] of [
  [{ model: "D3L", depth: 400 }, 350],
  [{ model: "D2D", depth: 525 }, 500],
  [{ model: "GOLA_D2L", height: 777, depth: 524 }, 450],
  [{ model: "GOLA_D3L", height: 777, drawerLength: 300 }, 300],
  [{ model: "D3L", drawerLength: 550 }, 500], // the back leaves 538.5 of 560
  [{ model: "D3L", drawerLength: 550, cncSettings: { hanger: "lama" } }, 550],
  [{ model: "HIGH_OVEN", height: 2100, depth: 450 }, 400],
] as const) {
  test(`${JSON.stringify(change)} is drawn, cut, ordered and shown with runners of ${runner}`, () => {
    const { item, context, tags, parts, hardware } = built(change);
    const fields = familyOf(item)!.fields!(item, context).flat();
    expect(fields.find(({ id }) => id === "eDrawerLength")?.value).toBe(String(runner));
    // The drawer's bottom is 24 shorter than its runner, so 350 gives 326 in the list, and the
    // drawing must have a part of that depth too.
    expect(parts.find(({ name }) => name === "Dno ladice")?.h).toBe(runner - 24);
    expect(tags.some(({ partBase }) => partBase.d === runner - 24)).toBe(true);
    expect(hardware.some(({ name }) => name.includes(`vodilice ${runner}`))).toBe(true);
  });
}

// One depth for each shelf, in the order in which they are listed and drawn.
for (const [change, depths] of [
  [{ shelfCount: 1 }, [520]],
  [{ shelfCount: 3 }, [461, 520, 520]], // the board before the pipes starts 482 behind the front
  [{ shelfCount: 6 }, [461, 461, 520, 520, 520, 501]], // the rail 522
  [{ shelfCount: 2, cncSettings: { hanger: "lama" } }, [461, 537]],
] as const) {
  test(`the shelves of a sink unit with ${JSON.stringify(change)} are ${depths} deep`, () => {
    const { parts, tags } = built({ model: "SINK", ...change });
    const shelves = parts.filter(({ name }) => name === "Pomična polica");
    // A line may stand for several equal shelves, so it is repeated by its quantity: 2 of 461 and
    // 3 of 520 become five entries, comparable with the drawn ones.
    expect(shelves.flatMap(({ qty, h }) => Array(qty).fill(h))).toEqual(depths);
    const drawn = tags.filter(({ fxPartName }) => fxPartName?.startsWith("Pomična polica"));
    expect(drawn.map(({ partBase }) => partBase.d)).toEqual(depths);
  });
}

test("the shelves of a room corner end 1 mm before both backs, and its hardboard is centred", () => {
  const { tags } = built({ model: "LOWER_CORNER_90", width: 880, depth: 880, shelfCount: 1 });
  // Picked by position, so this depends on the order in which the corner unit's parts are drawn.
  const [, , shelf, , , fullBack, hardboard] = tags.map(({ partBase }) => partBase);
  // Positions are the middles of parts. Taking half a thickness from the back gives its near face,
  // adding half a width to the shelf gives its end, and the difference is the gap.
  expect(fullBack.x - 9 - (shelf.x + shelf.w / 2)).toBe(1);
  expect(shelf.z - shelf.d / 2 - (hardboard.z + 1.5)).toBe(1);
  // The middle of -421 and 403 is -9. The 824 between them plus 21 for both grooves makes 845.
  expect([hardboard.x, hardboard.w]).toEqual([-9, 845]); // from -421 to 403, and a groove at each end
});

const oven = { model: "HIGH_OVEN", height: 2100 };
// Each refusal is matched by a part of its message. The 1858 mm include 100 of legs, so the body
// needs 1758 and 1721 is too low.
for (const [change, refusal] of [
  [
    { model: "LOWER_CORNER_DIAGONAL", width: 709, depth: 880, rightDepth: 753 },
    "Krak mora ostaviti otvor",
  ],
  [{ model: "LOWER_CORNER", width: 603 }, "najmanje 80 mm za vrata"],
  [{ model: "UPPER_CORNER", width: 453 }, "najmanje 80 mm za vrata"],
  [{ model: "D3L", depth: 294 }, "dubina od najmanje 295 mm"],
  [{ ...oven, height: 1721 }, "najmanje 1858 mm"], // 716 + 590 + 380, four boards and the legs
  [{ ...oven, height: 1800, shelfCount: 3 }, "Toliko polica ne stane"],
  [{ ...oven, lowerHeight: 400, drawerCount: 3 }, "Donja zona preniska"],
] as const) {
  test(`${JSON.stringify(change)} is refused`, () => {
    // Building is wrapped in a function so that `expect` can catch what it throws.
    expect(() => built(change)).toThrow(refusal);
  });
}

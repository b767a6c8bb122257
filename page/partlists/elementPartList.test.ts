/*
 * Checks that a unit's part list follows the changes made to its drawn parts. Most tests find a
 * part's key through its tags, put an override under that key, build the list again and compare it
 * with the unchanged one. Others cover runs without units to follow, decors, rounding, side
 * panels, and what the project's lists take in or refuse.
 */
import { expect, test } from "vitest";
import { sampleCabinet } from "../../scripts/gallery/sampleItems";
import { newElement } from "../../tests/samples/newElement";
import { baseUnit, contextOf } from "../../tests/samples/sampleUnits";
import { elementFamilies } from "../elements/families";
import type { PartLine } from "../elements/partListRecords";
import { applyItemDecors } from "../elements/parts/applyItemDecors";
import { buildElementPartList } from "../elements/parts/buildElementPartList";
import { expandPartLines } from "../elements/parts/expandedParts";
import { cutAxes } from "../elements/parts/partOverrides";
import { elementPartTags } from "../elements/parts/partTagging";
import type { CabinetItem, PartOverride, ProjectItem } from "../shell/project/projectRecord";
import { collectProjectPartLists, elementPartList } from "./elementPartList";
import { wholeCutSizes } from "./wholeCutSizes";

const door: CabinetItem = {
  ...baseUnit,
  model: "DOOR",
  shelfCount: 2,
  corpusMaterial: "W960 ST7",
  frontMaterial: "U702 PM",
};

const partsOf = (item: CabinetItem) => elementPartList(item, contextOf(item))!.parts;
const sizes = (lines: readonly PartLine[]) => lines.map(({ name, w, h }) => `${name} ${w}×${h}`);

/**
 * Tags number parts of the same name, as in "Pomična polica 2", so one shelf can be picked here,
 * whereas the list's lines have the bare name.
 */
const keyOf = (item: CabinetItem, line: string) =>
  elementPartTags(item, contextOf(item)).find((tag) => tag.fxPartName === line)!.partKey;

for (const [what, line, edit, expected] of [
  ["a narrower shelf", "Pomična polica 2", { w: 400 }, "Pomična polica 400×520"],
  ["a lower back", "Leđa elementa", { h: 600 }, "Leđa elementa 585×600"],
  ["a shelf that is only moved", "Pomična polica 1", { y: 50 }, "Pomična polica 563×520"],
  ["a shorter door", "Vrata", { w: 596, h: 700, d: 18 }, "Vrata 596×700"],
  ["a removed bottom", "Pod", { hidden: true }, null],
] satisfies [string, string, PartOverride, string | null][]) {
  test(`only the changed part's line changes: ${what}`, () => {
    // The baseline has an override too, though an empty one, so both lists are built for a unit
    // with overrides and can be compared line by line.
    const before = sizes(partsOf({ ...door, partOverrides: { "part-99": {} } }));
    const after = sizes(partsOf({ ...door, partOverrides: { [keyOf(door, line)]: edit } }));
    const name = line.replace(/ \d$/, "");
    const place = before.findIndex((text) => text.startsWith(name));
    if (expected === null) expect(after).toEqual(before.toSpliced(place, 1));
    else {
      // With the number cut off, the search finds the first shelf; the second one's line comes
      // right after it.
      const at = line.endsWith("2") ? place + 1 : place;
      expect(after).toEqual(before.with(at, expected));
    }
  });
}

/**
 * Picks out the fittings that depend on doors and drawers, so that the other hardware of a unit
 * doesn't have to be listed below.
 */
const bought = /šarka 110|vodilice|stranice M|stranice D|^FDS SLIM|^SPAX 3,5 × 17$/;
for (const [kind, fields, removed, expected] of [
  ["doorcab", { doorCount: 2 }, ["Vrata 2"], ["2 BLUM CLIP top BLUMOTION šarka 110°"]],
  ["highFridge", {}, ["Gornja vrata"], ["2 BLUM CLIP top BLUMOTION šarka 110°"]],
  ["highFridge", {}, ["Gornja vrata", "Donja vrata"], []],
  // The box stays, whatever closes it.
  [
    "wardrobeLowerDrawers",
    {},
    ["Fronta ladice 1", "Vrata 1", "Vrata 2"],
    Array(2).fill("1 FDS SLIM A+ 450 mm"),
  ],
  [
    "wardrobeLowerDrawers",
    { frontStyle: "none" },
    ["Fronta ladice 1", "Dno FDS SLIM 1", "Leđa FDS SLIM A+ 1"],
    ["1 FDS SLIM A+ 450 mm"],
  ],
  [
    "cabinet3",
    {},
    ["Fronta plitke ladice 1", "Dno ladice 2", "Leđa Blum Antaro M 1", "Fronta duboke ladice"],
    [
      "1 TANDEMBOX antaro stranice D 500, silk bijele",
      "1 TANDEMBOX antaro stranice M 500, silk bijele",
      "2 TANDEMBOX vodilice 500, standardni BLUMOTION",
      "20 SPAX 3,5 × 17",
    ],
  ],
] as const) {
  test(`${kind} without ${removed.join(", ")} orders ${expected.join(", ") || "no hinges"}`, () => {
    const { item, context } = newElement(kind, fields);
    const tags = elementPartTags(item, context);
    // A name without a tag makes this throw, so a renamed part can't slip through as one that was
    // simply not removed.
    const keyOfPart = (name: string) =>
      tags.find(({ fxPartName, partName }) => (fxPartName ?? partName) === name)!.partKey;
    // The keys are all read from the complete unit, before anything is hidden.
    const keys = removed.map(keyOfPart);
    item.partOverrides = Object.fromEntries(keys.map((key) => [key, { hidden: true }]));
    const lines = elementPartList(item, context)!.hardware;
    const texts = lines.map(({ qty, name }) => `${qty} ${name}`);
    expect(texts.filter((_, index) => bought.test(lines[index].name))).toEqual(expected);
  });
}

// Drawn 600 wide and rising by 564 still, it is 823.5 long and bevelled by 17.4.
test("a ceiling under a slope is cut long enough for the width typed for it", () => {
  const item = sampleCabinet("WARDROBE_LOWER", {
    ...{ width: 600, wardrobeSlope: true, wardrobeSlopeDrop: 600 },
  });
  // The ceiling is taken by its place among the tags, so this index has to follow if their order
  // changes.
  const ceiling = elementPartTags(item, contextOf(item))[3];
  // The typed 600 is the horizontal width. The slanted length over it is the root of 600² + 564²,
  // about 823.5, and the bevel's 17.4 on top gives 840.9.
  const changed = partsOf({ ...item, partOverrides: { [ceiling.partKey]: { w: 600 } } });
  expect(changed.find(({ name }) => name === "Plafon")?.w).toBeCloseTo(840.9, 1);
});

test("in every unit a smaller part changes its own line and no other", () => {
  for (const model of elementFamilies.flatMap(({ models = [] }) => models)) {
    const item = sampleCabinet(model, { dbsSide: "left" });
    const context = contextOf(item);
    // Lines are expanded to one per piece, because a tag's index points to a single piece.
    const before = expandPartLines(buildElementPartList(item, context)!.parts);
    // A negative index marks something that is drawn but has no line in the list. The others must
    // give each index from 0 up exactly once, without gaps.
    const tags = elementPartTags(item, context).filter((tag) => tag.partCalculationIndex >= 0);
    // Everything that is cut is drawn, and the other way round.
    expect(tags.map((tag) => tag.partCalculationIndex).toSorted((a, b) => a - b)).toEqual([
      ...before.keys(),
    ]);
    for (const { partKey, partBase, partCalculationIndex } of tags) {
      const { w, h, d } = partBase;
      // All three sizes shrink, since which two of them are cut depends on how the part stands.
      const edit = { w: w - 1, h: h - 1, d: d - 1 };
      const after = partsOf({ ...item, partOverrides: { [partKey]: edit } });
      // Compared by position, so the changed list must also keep the order and number of its
      // lines.
      const changed = before.filter((line, at) => line.w !== after[at].w || line.h !== after[at].h);
      expect(changed, `${model}: ${partKey}`).toEqual([before[partCalculationIndex]]);
    }
  }
});

test("a drawer bottom is cut at the size typed for it", () => {
  const unit = { ...door, model: "D3L" };
  const [bottom] = elementPartTags(unit, contextOf(unit)).filter(({ fxPartName }) =>
    fxPartName?.startsWith("Dno ladice"),
  );
  const edit = { w: 450 };
  const changed = partsOf({ ...unit, partOverrides: { [bottom.partKey]: edit } });
  const widths = changed.filter(({ name }) => name === "Dno ladice").map(({ w }) => w);
  // Only the first of the three bottoms was changed. Sorting without a comparison goes by text,
  // which works here because all widths have three digits.
  expect(widths.toSorted()).toEqual([450, 489, 489]);
});

/**
 * A saved course for a run. The two cases that use it show that stored lengths alone don't get
 * anything cut.
 */
const segments = [{ length: 1800, depth: 600, x: 0, z: 0, rotation: 0 }];

test.each<[string, ProjectItem, CabinetItem[]]>([
  ["a new plinth in an empty room", { id: "2", type: "plinth", width: 0 }, []],
  ["a worktop whose units were deleted", { id: "2", type: "worktop", segments }, []],
  ["a double bottom without wall units", { id: "2", type: "doubleBottom", segments }, [door]],
  [
    "a worktop whose only unit stands inside a tall one",
    { id: "2", type: "worktop" },
    [door, { ...door, id: "3", model: "HIGH_PANTRY", height: 2100 }],
  ],
])("what is not in the room is not cut: %s", (_, run, units) => {
  // The result is null and not a list without parts, so callers have to check for it.
  expect(elementPartList(run, contextOf(...units, run))).toBeNull();
});

test("a square side keeps its grain along its height", () => {
  // Both cut sizes are 560 and would fit either way round, so the height has to be kept on h
  // explicitly. The 18 is the thickness.
  expect(cutAxes({ w: 560, h: 560 }, { w: 18, h: 560, d: 560 })).toEqual({ w: "d", h: "h" });
  // Drawn and cut sizes needn't be equal. Both pairings are 8 mm off in sum, 5 + 3 or 2 + 6, and
  // the width stays on w.
  expect(cutAxes({ w: 475, h: 476 }, { w: 470, h: 16, d: 473 })).toEqual({ w: "w", h: "d" });
});

const line = (material: string, edges: string, more: Partial<PartLine> = {}): PartLine => ({
  group: "Korpus",
  name: "Dio",
  qty: 1,
  w: 1,
  h: 1,
  material,
  edges,
  ...more,
});

// In the lines before, W960 stands for the corpus decor and U702 for the front's. Replacing one
// after the other would fail in the second case: W960 would become U702 PM, and that would turn
// into W960 ST7 again. In the third, the new decor contains the placeholder's code and must not be
// replaced twice. A text named in finalTexts is left alone, and the finished line no longer has
// that mark.
for (const [corpus, front, before, after] of [
  [
    "H1145 ST10",
    "U708 ST9",
    line("W960 ST7 18 mm", "Prednja U702 1 mm; ostale W960 0,4 mm"),
    line("H1145 ST10 18 mm", "Prednja U708 ST9 1 mm; ostale H1145 ST10 0,4 mm"),
  ],
  // Both placeholders are also real decors.
  [
    "U702 PM",
    "W960 ST7",
    line("W960 ST7 18 mm", "Prednja U702 1 mm; ostale W960 0,4 mm"),
    line("U702 PM 18 mm", "Prednja W960 ST7 1 mm; ostale U702 PM 0,4 mm"),
  ],
  [
    "W960 SM",
    "U702 PM",
    line("W960 ST7 18 mm", "Jedna duža W960 0,4 mm"),
    line("W960 SM 18 mm", "Jedna duža W960 SM 0,4 mm"),
  ],
  // One text holds a real decor, the other a placeholder.
  [
    "H1145 ST10",
    "U708 ST9",
    line("U702 PM 18 mm", "Prednja U702 1 mm", { finalTexts: ["material"] }),
    line("U702 PM 18 mm", "Prednja U708 ST9 1 mm"),
  ],
] as const) {
  test(`decors ${corpus} and ${front}: ${before.material}, ${before.edges}`, () => {
    const list = { code: "", parts: [before], hardware: [] };
    expect(applyItemDecors(list, corpus, front).parts).toEqual([after]);
  });
}

test("whole millimetres: fronts never grow", () => {
  // Fronts are rounded down and other parts to the nearest millimetre. 176.99999999 is 177 with a
  // calculation error, and plain rounding down would lose a whole millimetre.
  for (const [group, size, whole] of [
    ["Fronte", 446.5, 446],
    ["Fronte", 176.99999999, 177],
    ["Korpus", 446.5, 447],
    ["Korpus", 238.33, 238],
  ] as const) {
    expect(wholeCutSizes({ group, w: size, h: 100 }).w).toBe(whole);
  }
});

test("side panels are cut as they stand; units in a room corner have none", () => {
  // The panels start from 25 mm on both sides, and each check changes only what it names. Equal
  // panels share one line with quantity 2.
  const dbsOf = (change: Partial<CabinetItem>) =>
    partsOf({ ...door, dbsSide: "both", dbsThickness: 25, ...change })
      .filter(({ group }) => group === "DBS")
      .map(({ qty, w, h, material }) => `${qty} × ${w}×${h} ${material}`);
  expect(dbsOf({})).toEqual(["2 × 600×820 U702 PM 25 mm"]);
  // A width typed for the panel replaces the 600 it would otherwise get; the height stays.
  expect(dbsOf({ dbsSide: "left", dbsWidth: 580 })).toEqual(["1 × 580×820 U702 PM 25 mm"]);
  expect(dbsOf({ dbsSide: "none" })).toEqual([]);
  expect(dbsOf({ model: "LOWER_CORNER_90", width: 880, depth: 880 })).toEqual([]);
});

test("only what is cut goes onto the cutting list", () => {
  const wall: ProjectItem = {
    id: "2",
    type: "wall",
    x: 0,
    z: 0,
    width: 4000,
    height: 2600,
    depth: 100,
  };
  const context = contextOf(door, wall);
  // The wall is in the room but has no list, so only the cabinet's id comes back.
  expect(collectProjectPartLists(context).map(({ itemId }) => itemId)).toEqual(["1"]);
  expect(elementPartList(wall, context)).toBeNull();
});

test("a change under a part's legacy key counts, unless its own key has one", () => {
  const shelf = elementPartTags(door, contextOf(door)).find(
    ({ fxPartName }) => fxPartName === "Pomična polica 2",
  )!;
  // The same shelf can be addressed by two keys. The edit under the older one applies by itself,
  // but gives way to 300 as soon as the part's own key has an edit.
  const legacy = { [shelf.partLegacyKey]: { w: 400 } };
  const cut = (partOverrides: CabinetItem["partOverrides"]) =>
    sizes(partsOf({ ...door, partOverrides }));
  expect(cut(legacy)).toContain("Pomična polica 400×520");
  expect(cut({ ...legacy, [shelf.partKey]: { w: 300 } })).toContain("Pomična polica 300×520");
});

test("the project's lists are refused with the name of an element whose boards have no size", () => {
  // The first unit is fine and only the second, 30 mm wide, has no room for its boards. The call
  // still fails as a whole instead of leaving that unit out, and the message starts with its name.
  const context = contextOf(door, { ...door, name: "D60", width: 30 });
  expect(() => collectProjectPartLists(context)).toThrow(
    "D60: Mjera mora ostaviti prostor za sve dijelove elementa.",
  );
});

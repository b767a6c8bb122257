/*
 * Checks how drawn panels get their keys, part-list lines, sizes, places and names. Most tests go
 * through `place`, which expands the lines to single pieces, derives a template from them and
 * passes the panels one by one to a single set of slots. The slot counter and the lines still free
 * carry over between panels, so the order of panels within a call decides the outcome. The naming
 * functions are also called directly, on hand-made sizes and on tags that `place` returned.
 */
import { expect, test } from "vitest";
import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import type { BoxPanel, Panel } from "../elementDrawing";
import { point } from "../geometry";
import type { PartLine } from "../partListRecords";
import { expandPartLines } from "./expandedParts";
import { autoGroupTemplate } from "./groupTemplates";
import { nameCornerParts, resolvePartDisplayName } from "./partNames";
import { createPartSlots } from "./partTagging";

const line = (name: string, w: number, h: number, qty = 1): PartLine => ({
  group: "Korpus",
  name,
  qty,
  w,
  h,
  material: "W960 ST7 18 mm",
  edges: "—",
});

/**
 * Without a `lineName` the panel takes no line and its index is -1. `x` matters for resizing: a
 * centre below -1 turns the default anchor from "min" to "max".
 */
const box = (lineName: string | undefined, w: number, h: number, d: number, x = 0): BoxPanel => ({
  type: "box",
  line: lineName,
  size: point(w, h, d),
  centre: point(x, 0, 0),
  material: { base: "back" },
});

function place(
  lines: PartLine[],
  panels: Panel[],
  partOverrides: Record<string, PartOverride> = {},
  type: "cabinet" | "worktop" = "cabinet",
) {
  // The template and the slots must count the same single pieces, so both get this one expansion;
  // a line with `qty` 2 fills two indices.
  const expanded = expandPartLines(lines);
  const item = { id: "a", type, partOverrides } as ProjectItem;
  const slots = createPartSlots(item, expanded, autoGroupTemplate(item, expanded).parts);
  return panels.map((panel) => slots.place(panel));
}

test("a panel is cut from the line that it names, whatever the drawing order", () => {
  const parts = place(
    [line("Polica", 563, 520), line("Leđa", 585, 715), line("Vrata", 296, 716, 2)],
    [
      box("Leđa", 585, 715, 3),
      box("Polica", 563, 18, 520),
      box(undefined, 4, 680, 4),
      box("Vrata", 296, 716, 18),
      box("Vrata", 296, 716, 18),
      box("Vrata", 296, 716, 18),
    ],
  );
  // Expanded, the shelf is 0, the back 1 and the doors 2 and 3. The unnamed panel has no line to
  // ask for, and the third door finds both door lines taken, so both get -1.
  expect(parts.map(({ tag }) => tag?.partCalculationIndex)).toEqual([1, 0, -1, 2, 3, -1]);
  // Keys stay with the slots: stored changes are found under them.
  expect(parts.map(({ tag }) => tag?.partKey).slice(0, 5)).toEqual([
    "polica-1",
    "le-a-1",
    "vrata-1-1",
    "vrata-2-1",
    "renderirani-dio-5",
  ]);
  expect(parts[0].tag?.fxPartName).toBe("Leđa");
  expect(parts[4].tag?.fxPartName).toBe("Vrata 2");
});

test("of several lines with one name a panel takes the one of its size", () => {
  const parts = place(
    [line("Fronta", 596, 176, 2), line("Fronta", 596, 356)],
    [box("Fronta", 596, 356, 18), box("Fronta", 596, 176, 18), box("Fronta", 596, 176, 18)],
  );
  expect(parts.map(({ tag }) => tag?.partCalculationIndex)).toEqual([2, 0, 1]);
});

const door = box(undefined, 600, 700, 18);

// Shrinking 600 to 400 moves the centre by 100: to +100 when the "max" edge stays, and from -200
// to -100 where "max" is the default. The L panel's body is centred at 109, and 20 mm more height
// lifts that by 10.
for (const [what, panel, edit, expected] of [
  ["never thinner than 1 mm", door, { w: 0 }, { w: 1 }],
  ["keeps the edge that is asked for", door, { w: 400, anchorX: "max" }, { x: 100 }],
  ["keeps its inner edge at -x", box(undefined, 600, 700, 18, -200), { w: 400 }, { x: -100 }],
  // The tag states an L panel's upper face and a profile's front face; the real body is anchored.
  [
    "an L panel keeps its lower face",
    {
      type: "corner",
      outline: "L",
      width: 842,
      depth: 842,
      legDepth: 540,
      legWidth: 540,
      thickness: 18,
      baseY: 100,
      material: { base: "back" },
    },
    { h: 38 },
    { y: 119 },
  ],
  [
    "a profile keeps its rear face",
    { type: "golaProfile", profile: "L", length: 600, y: 800, z: -282 },
    { d: 27 },
    { z: -278.5 },
  ],
] satisfies [string, Panel, PartOverride, Record<string, number>][]) {
  test(`a resized part: ${what}`, () => {
    // With no lines, the first slot has the key `gotovi-dio-1`; under another key the edit would
    // not be found and the panel would keep its size.
    const [{ size, centre }] = place([], [panel], { "gotovi-dio-1": edit });
    expect({ ...size, ...centre }).toMatchObject(expected);
  });
}

// One stored record is used whole: the fields of the two keys are not merged.
test("changes stored under the slot's number still apply; the part's own key wins", () => {
  const lines = [line("Pod", 564, 540)];
  const width = (overrides: Record<string, PartOverride>) =>
    place(lines, [box("Pod", 564, 18, 540)], overrides)[0].size.w;
  expect(width({ "part-1": { w: 500 } })).toBe(500);
  expect(width({ "part-1": { w: 500 }, "pod-1": { w: 510 } })).toBe(510);
});

// The stored `h` is blanked before the size is worked out, so 38 stays while the new width
// applies.
test("a worktop's thickness is no matter of one part", () => {
  const edit = { "gotovi-dio-1": { w: 1200, h: 50 } };
  expect(place([], [box(undefined, 1800, 38, 600)], edit, "worktop")[0].size).toEqual({
    w: 1200,
    h: 38,
    d: 600,
  });
});

test("parts are called what they are", () => {
  // A 3 mm high back is flat, as 3 is below both 0.23 × 500 and 40, and becomes a shelf unless its
  // name marks it as fixed. An 18 mm deep shelf is upright, within the limit of 25.
  for (const [partName, w, h, d, shown] of [
    ["Leđa elementa", 564, 3, 500, "Polica"],
    ["Fiksni međupod leđa", 564, 3, 500, "Fiksni međupod leđa"],
    ["Polica 1", 564, 720, 18, "Leđa"],
    ["Pod", 564, 18, 540, "Pod"],
  ] as const) {
    expect(resolvePartDisplayName({ partName, partBase: { w, h, d, x: 0, y: 0, z: 0 } })).toBe(
      shown,
    );
  }
  const tags = place(
    [],
    Array.from({ length: 10 }, () => box(undefined, 862, 18, 862)),
  ).map(({ tag }) => tag!);
  // This renames the tags in place. One shelf makes nine names, so the tenth tag keeps its generic
  // one.
  nameCornerParts(
    { type: "cabinet", model: "GOLA_LOWER_CORNER_90", shelfCount: 1 } as ProjectItem,
    tags,
  );
  expect(tags.map((tag) => tag.partName)).toEqual([
    "Pod",
    "Strop",
    "Pomična polica 1",
    "Lijeva stranica",
    "Desna stranica",
    "Puna leđa",
    "Lesonit",
    "Lijeva vrata",
    "Desna vrata",
    "Dio 10",
  ]);
  expect(tags[0].partFormulaText).toBe("Pod · stvarna ploča · 862 × 18 × 862 mm");
});

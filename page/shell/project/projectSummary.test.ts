/*
 * Checks that a summary prefers nominal widths and depths to the measured box, and that an offer's
 * text uses the summary's sizes and hardware only while its signature fits the project. Small
 * projects made from partial items go through buildProjectSummary with a fixed measurement. The
 * last tests give stored prices to offerPriceFromSnapshot, where an unusable one becomes an empty
 * text.
 */
import { expect, test } from "vitest";
import { computeProjectSignature } from "./computeProjectSignature";
import { offerPriceFromSnapshot } from "./offerPrice";
import type { ProjectItem, ProjectRecord } from "./projectRecord";
import { buildProjectSummary, describeProjectForOffer } from "./projectSummary";

/**
 * Each change is spread last and so overrides the cabinet's fields. Ids are the positions as
 * texts, which sourceIds refer to; the blanks in the front material must be trimmed away.
 */
const project = (...changes: object[]): ProjectRecord => ({
  id: "p",
  name: "Kuhinja",
  selected: null,
  items: changes.map((change, index) => ({
    id: `${index}`,
    type: "cabinet",
    model: "DOOR",
    width: 600,
    depth: 560,
    corpusMaterial: "W960 ST7",
    frontMaterial: " U702 PM ",
    ...change,
  })) as ProjectItem[],
});
/**
 * Unlike the cabinets' 600 and 560, so a result shows which sizes were measured.
 */
const measure = () => ({ width: 4000, height: 2300, depth: 650 });

// nominalWidth goes before width: 600 + 2 × 18 + 400 = 1036. Where doors of 1236 stand for
// cabinets 0 and 1, cabinet 2 adds its 600, giving 1836. Walls and room doors alone are never
// measured, hence null.
for (const [changes, dimensions] of [
  // two side panels of 18 mm count, the wall unit above doesn't
  [
    [{ dbsSide: "both" }, { nominalWidth: 400 }, { model: "UPPER_1" }],
    [1036, 2300, 560],
  ],
  [[{ dbsSide: "left", dbsThickness: 36 }], [636, 2300, 560]],
  [
    [{ width: 0 }, {}],
    [4000, 2300, 560],
  ], // one without a width: as measured
  // sliding doors with their side panels cover the first two wardrobes; broken ones cover none
  [
    [{}, {}, {}, { type: "slidingDoors", width: 1236, sourceIds: ["0", "1"] }],
    [1836, 2300, 560],
  ],
  [
    [{}, { type: "slidingDoors", width: 1236, sourceIds: [] }],
    [600, 2300, 560],
  ],
  [[{ type: "singlePanel", depth: 0 }], [4000, 2300, 650]],
  // a worktop cut narrower than its board at the wall
  [
    [{ depth: 430 }, { type: "worktop", depth: 600, segments: [{ depth: 470 }, { depth: 450 }] }],
    [600, 2300, 470],
  ],
  // one that was moved by hand keeps the pieces that it had
  [
    [{}, { type: "worktop", depth: 600, autoLayout: false, segments: [{ depth: 470 }] }],
    [600, 2300, 600],
  ],
  [[{ type: "wall" }, { type: "roomdoor" }], null],
] as const) {
  test(`${JSON.stringify(changes)} measures ${dimensions}`, () => {
    const summary = buildProjectSummary(project(...changes), measure);
    const { width, height, depth } = summary.dimensions ?? {};
    expect(summary.dimensions && [width, height, depth]).toEqual(dimensions);
  });
}

test("an offer describes the project as it is now", () => {
  const kitchen = project(
    {},
    { type: "wall", material: "Zid" },
    { frontStyle: "none", frontMaterial: "X" },
  );
  // A repeated name is listed once, and one with quantity 0 not at all.
  const hardware = [
    { name: "Šarka", qty: 4 },
    { name: "Šarka", qty: 2 },
    { name: "Noga", qty: 0 },
  ];
  const summary = buildProjectSummary(kitchen, measure, hardware);
  const decors = "Korpus: W960 ST7\nFronta: U702 PM";
  expect(describeProjectForOffer(kitchen, summary)).toEqual({
    name: `Kuhinja\nŠ/V/D: 1200 / 2300 / 560 mm\n${decors}\nOkovi: Šarka`,
    dimensionsAvailable: true,
  });
  // An empty list in a current summary stands; decors are taken from the project only when no
  // summary is current.
  expect(describeProjectForOffer(kitchen, { ...summary, front: [] }).name).not.toContain("Fronta");
  // The new width changes the signature, so sizes and hardware vanish while the decors come from
  // the project itself.
  kitchen.items[0].width = 601;
  expect(describeProjectForOffer(kitchen, summary)).toEqual({
    name: `Kuhinja\n${decors}`,
    dimensionsAvailable: false,
  });
});

test("a chest without doors still names the decor of its drawer fronts", () => {
  const chest = project({ frontStyle: "none", drawerCount: 1 });
  expect(buildProjectSummary(chest, measure).front).toEqual(["U702 PM"]);
});

for (const [change, price] of [
  [{}, "99.99"],
  [{ totalCents: -150 }, "-1.50"],
  [{ missing: true }, ""],
  [{ totalCents: "9999" }, ""],
  [{ signature: "12:0" }, ""],
] as const) {
  test(`a stored price with ${JSON.stringify(change)} is offered as "${price}"`, () => {
    const signature = computeProjectSignature(project({}));
    const snapshot = { signature, totalCents: 9999, missing: false, ...change };
    expect(offerPriceFromSnapshot(project({}), snapshot as never)).toBe(price);
  });
}

test("a stored price without the sliding doors is no price", () => {
  const { items, ...rest } = project({});
  const broken = {
    ...rest,
    items: [...items, { id: "doors", type: "slidingDoors", slidingError: "Razlog." } as const],
  };
  // The signature is that of the broken project, so a mismatch can't be what empties the price.
  const snapshot = { signature: computeProjectSignature(broken), totalCents: 9999 };
  expect(offerPriceFromSnapshot(broken, snapshot)).toBe("");
});

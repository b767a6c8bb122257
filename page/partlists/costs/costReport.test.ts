/*
 * Checks the way from layouts and elements to the priced report: collecting the shares, summing
 * them to lines, applying the user's prices and discounts, and grouping by supplier. Many cases
 * concern the keys under which typed prices are stored, since a changed key would lose what a user
 * has entered. The layouts come from layInStrips and the elements from sample cabinets, while the
 * fittings are mostly given as bare hardware lines. Several expected prices come from the supplier
 * data, so a new price list can change them.
 */
import { expect, test } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { mirrorAreaM2 } from "../../elements/families/mirror/mirrors";
import type { HardwareLine } from "../../elements/partListRecords";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { keysInMetres, sumCostShares } from "./costEntries";
import {
  type CostLine,
  collectJobCosts,
  groupCostLinesBySupplier,
  priceCostEntries,
} from "./costReport";
import { hardwareCosts } from "./elementCosts";

/**
 * Doors that carry an error in place of a position; the text is expected again in the problems.
 */
const hiddenDoors: ProjectItem = {
  ...{ id: "doors", type: "slidingDoors", name: "Klizna vrata" },
  slidingError: "Ormari nisu jednako visoki.",
};

/**
 * The two layouts are there in each job, so a test with elements finds their board and sawing
 * lines besides its own.
 */
const jobOf = (...items: ProjectItem[]) =>
  collectJobCosts(
    [
      layInStrips({ material: "W960 ST7 18 mm" }, [{ first: 2000, second: 500 }]),
      // The same material in another format is the same line.
      layInStrips({ material: "W960 ST7 18 mm", sheetWidth: 2070 }, [{ first: 2000, second: 500 }]),
    ],
    contextOf(...items),
  );

test("a typed price and discount count for their line alone", () => {
  const { entries } = jobOf();
  // Kind, label and unit, joined as sumCostShares does it. The kind repeats the material, hence
  // the name appears twice.
  const key = "material:W960 ST7 18 mm|W960 ST7 18 mm|m²";
  // The key "other" belongs to no line and must have no effect.
  const [board, cutting] = priceCostEntries(entries, {
    prices: { [key]: 20, other: 1 },
    discounts: { [key]: 10 },
  });
  // 2800 × 500 and 2070 × 500 mm
  expect(board).toMatchObject({ key, qty: expect.closeTo(2.435, 9), unitPrice: 20, rabat: 10 });
  // The sawing line keeps the supplier's rate and no discount, though it comes from the same
  // board.
  expect(cutting).toMatchObject({ unitPrice: 0.98, rabat: 0 });
  const [{ total }] = groupCostLinesBySupplier([board]);
  // 20 € less 10 % is 18 € per m².
  expect(total).toBeCloseTo(2.435 * 18, 9);
});

test("lines stand by supplier, and those without a price are counted, not added", () => {
  const line = { key: "", label: "", unit: "kom", supplierCode: "", rabat: 0 };
  // The spaces around a name and the one-word spelling must not open groups of their own. A price
  // of 0 is a known price, so it isn't missing.
  const lines: CostLine[] = [
    { ...line, supplier: " Elgrad ", qty: 2, unitPrice: 3 },
    { ...line, supplier: "", qty: 1, unitPrice: 0 },
    { ...line, supplier: "Čavao d.o.o.", qty: 1, unitPrice: null },
    { ...line, supplier: "Elgrad", qty: 1, unitPrice: null },
    { ...line, supplier: "Forestagram", qty: 1, unitPrice: 1 },
    { ...line, supplier: "Forest Agram", qty: 1, unitPrice: 2 },
  ];
  // Croatian order puts Č before E; a plain comparison of characters would put it last. The rows
  // keep the order and the supplier text of the input.
  expect(groupCostLinesBySupplier(lines)).toMatchObject([
    { supplier: "Bez dobavljača", total: 0, missing: 0 },
    { supplier: "Čavao d.o.o.", total: 0, missing: 1 },
    { supplier: "Elgrad", total: 6, missing: 1, rows: [lines[0], lines[3]] },
    { supplier: "Forest Agram", total: 3, rows: [lines[4], lines[5]] },
  ]);
});

test("glass is cut from no sheet and still asks for its price", () => {
  // The layouts hold no glass, so this line can come from the cabinet's part list alone.
  const { entries } = jobOf(sampleCabinet("UPPER_1", { shelfType: "glass", shelfCount: 2 }));
  expect(entries.find(({ label }) => label === "Staklo 6 mm")).toMatchObject({
    ...{ unit: "m²", unitPrice: null, qty: expect.closeTo(0.327, 3) },
  });
});

test("a lift that fits no fitting is named with its reason and is no line", () => {
  const flap = sampleCabinet("UPPER_FLAP", { name: "Napa", height: 200, width: 300 });
  const { entries, problems } = jobOf(flap);
  // The name before the colon is added by collectJobCosts, as this element has both a name and a
  // part list.
  expect(problems).toEqual([expect.stringMatching(/^Napa: BLUM HK-S: LF izvan raspona/)]);
  expect(entries.filter(({ label }) => label.includes("izvan raspona"))).toEqual([]);
});

test("sliding doors without a place are named with the reason, and have no line", () => {
  const { entries, problems } = jobOf(hiddenDoors);
  // Here no name is put in front: the element has no part list, and the sentence names it already.
  expect(problems).toEqual(["Nedostaje element „Klizna vrata”. Ormari nisu jednako visoki."]);
  expect(entries).toEqual(jobOf().entries);
});

/**
 * Fills in a blank line, so that a case states just the fields it is about, and sums the shares as
 * the report does.
 */
const hardware = (line: Partial<HardwareLine>) =>
  sumCostShares(
    hardwareCosts([{ supplier: "", code: "", name: "", qty: 1, unit: "kom", ...line }]),
  );

// Each case has its title, the changed fields and the lines expected. An array must match in
// length too, so a surplus line fails. Three single pieces become two pairs, as a pair can't be
// split. The profile costs the same either way: 3604 × 0.012 and 3.604 × 12 are both 43.248.
for (const [what, line, lines] of [
  [
    "five hangers are three left and two right ones",
    { name: "Camar nosač gornjeg elementa", qty: 5 },
    [
      {
        label: "Ovjesnik lijevi bijeli 806",
        qty: 3,
        unitPrice: 1.1875,
        supplierCode: "10009600285",
      },
      {
        label: "Ovjesnik desni bijeli 806",
        qty: 2,
        unitPrice: 1.1875,
        supplierCode: "10009600280",
      },
    ],
  ],
  [
    "a price per hundred counts per piece",
    { supplier: "Iverpan", name: "SPAX 4 × 20 za noge", qty: 40 },
    [{ qty: 40, unit: "kom", unitPrice: expect.closeTo(0.0301, 9) }],
  ],
  [
    "an article of Blum's list counts in its sales unit",
    { supplier: "Iverpan", code: "09020F800B", qty: 3 },
    [{ key: "hardware:Iverpan:09020F800B:par||par", qty: 2, unit: "par", unitPrice: 11.06 }],
  ],
  [
    "a price stored under an earlier name counts",
    { supplier: "Bastler", name: "Profil lijevi", keyName: "Profil desni", qty: 1 },
    [{ key: "hardware:Bastler:Profil desni:kom|Profil desni|kom", label: "Profil lijevi" }],
  ],
  [
    "profiles are priced by the metre",
    { supplier: "Bastler", name: "GOLA L profil", qty: 3604, unit: "mm", unitPrice: 0.012 },
    [
      {
        key: "hardware:Bastler:GOLA L profil:m|GOLA L profil|m",
        ...{ qty: 3.604, unit: "m", unitPrice: 12 },
      },
    ],
  ],
  ["nothing is bought of quantity 0", { name: "Nosač police", qty: 0 }, []],
] as const)
  test(`fittings: ${what}`, () => {
    expect(hardware(line)).toMatchObject(lines);
  });

test("equal names with different prices stay apart, each with its own typed price", () => {
  const hinge = { supplier: "", code: "", name: "Šarka", unit: "kom" };
  // The unpriced hinge stands between the others to show that it takes no price from its
  // neighbours.
  const ordered: HardwareLine[] = [
    { ...hinge, qty: 2, unitPrice: 2, hasOwnPrice: true },
    { ...hinge, qty: 3 },
    { ...hinge, qty: 4, unitPrice: 7, hasOwnPrice: true },
  ];
  // Sorting makes the result independent of the input order. The default sort compares as text,
  // which suffices for these one-digit quantities.
  const prices = (lines: HardwareLine[], typed: Record<string, number> = {}) =>
    priceCostEntries(sumCostShares(hardwareCosts(lines)), { prices: typed, discounts: {} })
      .map(({ qty, unitPrice }) => [qty, unitPrice])
      .toSorted();
  const apart = [
    [2, 2],
    [3, null],
    [4, 7],
  ];
  expect(prices(ordered)).toEqual(apart);
  expect(prices(ordered.toReversed())).toEqual(apart);

  // The first entry is the hinge at 2 €, because lines keep the order in which they first occur.
  const [cheap] = sumCostShares(hardwareCosts(ordered));
  expect(prices(ordered, { [cheap.key]: 1 })).toEqual([[2, 1], ...apart.slice(1)]);
  // Earlier versions stored a typed price for the name alone.
  const former = { [cheap.formerKey!]: 5 };
  // Alone, the line is the one that the former key can mean, so the stored 5 counts.
  expect(prices(ordered.slice(0, 1), former)).toEqual([[2, 5]]);
  // Now three lines share the former key, and the two with own prices keep them. The unpriced
  // hinge takes the 5 because that key is its present one.
  expect(prices(ordered, former)).toEqual([
    [2, 2],
    [3, 5],
    [4, 7],
  ]);
});

test("one code at two prices is two lines, and a typed price counts for both", () => {
  const handle = { supplier: "", code: "R-1", name: "Ručka", unit: "kom", hasOwnPrice: true };
  // Both shares get the same key here, without the price in it; sumCostShares still separates them
  // by their price.
  const entries = sumCostShares(
    hardwareCosts([
      { ...handle, qty: 2, unitPrice: 4.5 },
      { ...handle, qty: 3, unitPrice: 6 },
    ]),
  );
  const prices = (typed: Record<string, number>) =>
    priceCostEntries(entries, { prices: typed, discounts: {} }).map(({ unitPrice }) => unitPrice);
  expect(prices({})).toEqual([4.5, 6]);
  expect(prices({ [entries[0].key]: 5 })).toEqual([5, 5]);
});

test("a price stored for a millimetre keeps its total, unless the metre has one", () => {
  const old = { "hardware:B:L:mm|L|mm": 0.012, "hardware:B:C:mm|C|mm": 0.02, other: 5 };
  // The old price for L becomes 0.012 × 1000 = 12. That for C would become 20, but the present key
  // is written later and its 9 stays.
  expect(keysInMetres({ ...old, "hardware:B:C:m|C|m": 9 }, 1000)).toEqual({
    ...{ "hardware:B:L:m|L|m": 12, "hardware:B:C:m|C|m": 9, other: 5 },
  });
});

// The round mirror gives no size and so relies on the default: 0.2827 m² is a circle of 300 mm
// radius. The half circle has a radius of 500 mm. A panel that is no mirror counts 0.
for (const [type, size, area] of [
  ["mirrorRectangle", { width: 800, height: 500 }, 0.4],
  ["mirrorRound", {}, 0.2827],
  ["mirrorSemi", { width: 1000, height: 500 }, 0.3927],
  ["singlePanel", { width: 800, height: 500 }, 0],
] as const)
  test(`${type} has ${area} m² of glass`, () => {
    expect(mirrorAreaM2({ id: "1", type, ...size })).toBeCloseTo(area, 4);
  });

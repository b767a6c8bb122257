/*
 * Checks the drawer pedestal and the drawer-door unit from the palette item to the finished
 * output. Sample items are changed, then read back as cut lines, bought lines, drawn boxes and
 * part tags, so that drawing, cutting and ordering are compared with one another. The last group
 * enters values through the form and checks what is stored or refused.
 */
import { describe, expect, test } from "vitest";
import { boardOverlaps } from "../../../../tests/inspection/boardOverlaps";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import {
  type AnyWardrobe,
  boughtOf,
  cutOf,
  drawnOf,
  enter,
  fromPalette,
} from "../../../../tests/samples/sampleWardrobes";
import { elementPartList } from "../../../partlists/elementPartList";
import { familyOf } from "../../families";
import { elementPartTags } from "../../parts/partTagging";

type Change = Partial<AnyWardrobe>;
/**
 * Starts from the palette's values: 450 × 620 × 500 on legs of 80, with three drawers. The change
 * overrides single fields.
 */
const pedestal = (change?: Change) => fromPalette("drawerPedestal", change);
/**
 * The palette unit is 450 × 800 × 500 on legs of 80 with a TOP of 25, which leaves a body of 695.
 */
const unit = (change?: Change) => fromPalette("drawerDoorCabinet", change);

describe("a pedestal", () => {
  test("offers the part editor its boards, not the metal of its drawers", () => {
    const item = pedestal({ pedestalLock: "central" });
    const tags = elementPartTags(item, contextOf(item));
    // Six carcass boards, the TOP, the lock's strip and three drawers of three boards.
    expect(tags.filter(({ fxAssemblyPanel }) => fxAssemblyPanel)).toHaveLength(17);
    // Four further tags per drawer are left out of the part editor.
    expect(tags).toHaveLength(17 + 3 * 4);
  });

  test("with a central lock, a full back and a plinth", () => {
    const item = pedestal({
      drawerCount: 2,
      pedestalLock: "central",
      pedestalFullBack: true,
      pedestalBase: "plinth",
    });
    // The body is 620 − 80 − 25 = 515. The lock's strip takes 70 and the gaps 8, so two fronts
    // share 437, at 218.5 each. The sides measure 595, the unit's height less the TOP, so they
    // also pass the plinth.
    expect(cutOf(item)).toEqual([
      "2 Bočna stranica 480×595",
      "1 Pod 414×477",
      "2 Gornji veznik ladičara 414×100",
      "1 Puna leđa ladičara 497×414",
      "1 Fronta ladice 1 446×218.5",
      "1 Dno METABOX 1 383×426",
      "1 Leđa METABOX 1 383×86",
      "1 Fronta ladice 2 446×218.5",
      "1 Dno METABOX 2 383×426",
      "1 Leđa METABOX 2 383×86",
      "1 TOP ladičara 453×500",
      "1 Fiksna fronta centralne bravice 70 mm 446×70",
      "1 Cokl ladičara 414×80",
    ]);
    const { hardware } = elementPartList(item, contextOf(item))!;
    expect(hardware.find(({ name }) => name.startsWith("Centralna"))?.code).toBe("10003240500");
  });

  // In these rows the drawer bottom is 24 mm shorter than the runner, for example 426 for 450. A
  // shallow unit overrides the stored drawer depth: at a depth of 400 the runner drops to 350. A
  // stored depth of 480 is served by the 450 runner.
  test.each<[Change, string, number]>([
    [{}, "1 FDS SLIM A+ 450 mm", 426],
    [{ depth: 400 }, "1 FDS SLIM A+ 350 mm", 326],
    [{ depth: 330 }, "1 FDS SLIM A+ 300 mm", 276],
    [{ wardrobeDrawerDepths: [480], depth: 600 }, "1 FDS SLIM A+ 450 mm", 426],
    [
      { wardrobeDrawerDepths: [300], pedestalLock: "central" },
      "1 BLUM METABOX 320M 270 mm, par stranica/vodilica",
      246,
    ],
  ])("with %j draws, cuts and orders one drawer length", (change, runners, length) => {
    const item = pedestal(change);
    // The first bottom stands for the drawers; the rows with a single stored depth compare only
    // that drawer.
    const bottom = elementPartList(item, contextOf(item))!.parts.find(({ name }) =>
      name.startsWith("Dno"),
    )!;
    expect(boughtOf(item)).toContain(runners);
    // The cut length and the drawn depth must both equal the expected length.
    expect([bottom.h, drawnOf(item, bottom.name)[0].d]).toEqual([length, length]);
  });

  test("too low for a drawer is a carcass alone", () => {
    // At a height of 240 the body is only 135, so neither drawer parts nor runners may appear
    // among the cuts.
    expect(cutOf(pedestal({ height: 240 })).join()).not.toMatch(/ladice|SLIM/);
  });
});

// Legs come with 16 screws, and so does the caster set of 65; the set of 74 is a single line. A
// missing base counts as legs, and a plinth orders no supports.
test.each<[AnyWardrobe, string[]]>([
  [pedestal(), ["4 Noga 423 80 mm", "16 SPAX 4 × 20 za noge"]],
  [pedestal({ pedestalBase: undefined }), ["4 Noga 423 80 mm", "16 SPAX 4 × 20 za noge"]],
  [pedestal({ pedestalBase: "casters", legHeight: 74 }), ["4 Kotač namještaja 74 mm"]],
  [
    pedestal({ pedestalBase: "casters", legHeight: 65 }),
    [
      "16 SPAX 4 × 20 za noge",
      expect.stringMatching(/^2 Kotač/),
      expect.stringMatching(/^2 Kotač/),
    ],
  ],
  [pedestal({ pedestalBase: "plinth" }), []],
  [unit(), ["4 Noga 423 80 mm", "16 SPAX 4 × 20 za noge"]],
  [unit({ pedestalBase: "plinth" }), []],
])("one set of supports is ordered: %#", (item, supports) => {
  // The pattern also matches the screws "za noge", so a second set of screws would fail the test.
  expect(boughtOf(item).filter((line) => /nog|kotač/i.test(line))).toEqual(supports);
});

// Sides of class C rise 194 mm above the front's lower edge, those of class B 143 mm.
test.each([
  ["tableWithPedestal", { height: 720 }, "CCB"],
  ["tableWithPedestal", { height: 730 }, "CCB"],
  ["tableWithPedestal", { height: 750 }, "CCC"],
  ["drawerPedestal", { height: 525, drawerCount: 2 }, "CB"],
  ["drawerDoorCabinet", { upperDrawerFrontHeight: 209 }, "B"],
  ["wardrobeLowerDrawers", { wardrobeDrawerFronts: [198, 202] }, "CB"],
])("AXIS PRO drawers of %s with %j pass under the board above: %s", (kind, change, classes) => {
  // The change is spread after the system, so a row could replace it; none of these does.
  const item = fromPalette(kind, { drawerSystem: "axis-pro", ...change });
  const { nodes } = familyOf(item)!.panels(item, contextOf(item));
  // Reads the classes from the serialised nodes, in drawing order, however deep the drawers are
  // nested.
  const drawn = [...JSON.stringify(nodes).matchAll(/"drawerType":"(.)"/g)].map(([, type]) => type);
  const bought = boughtOf(item).filter((line) => line.includes("AXIS PRO"));
  const backs = cutOf(item).filter((line) => line.includes("Leđa AXIS PRO"));
  // A front of 209 leaves 209 + 2 − 18 = 193 mm of headroom under a board of 18, one short of the
  // 194 for class C, so the unit expects B.
  expect(drawn).toEqual([...classes]);
  expect(bought).toEqual(drawn.map((type) => `1 GTV AXIS PRO ${type} 450 mm`));
  // A cut line ends in the back's height: 167 for class C and 116 for class B.
  expect(backs.map((line) => line.split("×")[1])).toEqual(
    drawn.map((type) => (type === "C" ? "167" : "116")),
  );
});

describe("a drawer-door unit", () => {
  test("has one door and a full ceiling, which the full back stays under", () => {
    // Two stored doors and a missing shelf count must still give one door and one shelf.
    const item = unit({
      doorCount: 2,
      shelfCount: undefined,
      pedestalFullBack: true,
      pedestalBase: "plinth",
    });
    // The door is 695 − 7 − 180 = 508 high and the full back 695 − 36 = 659, which keeps it
    // between the bottom and the ceiling.
    expect(cutOf(item)).toEqual([
      "2 Bočna stranica 480×775",
      "1 Pod 414×477",
      "1 Plafon 414×477",
      "1 Pomična polica 413×460",
      "1 Vrata 446×508",
      "1 Puna leđa ormarića 659×414",
      "1 Pod ispod gornje ladice 414×457",
      "1 Fronta ladice 1 446×180",
      "1 Dno FDS SLIM 1 328×426",
      "1 Leđa FDS SLIM 1 317×116",
      "1 TOP ormarića 453×525",
      "1 Cokl ormarića 414×80",
    ]);
    // The stored second door adds no hinges: two are ordered, for the one real door.
    expect(boughtOf({ ...item, drawerDoorLock: "both" })).toEqual(
      expect.arrayContaining([
        "2 BLUM CLIP top BLUMOTION šarka 110°",
        "1 FDS SLIM A+ 450 mm",
        "1 Bravica za ladicu",
        "1 Bravica za vrata",
      ]),
    );
  });

  test("leaves the slot of the rear rail empty, and counts stored doors in its keys", () => {
    const item = unit({ doorCount: 2 });
    const slots = elementPartTags(item, contextOf(item)).map(
      (tag) => `${tag.partIndex} ${tag.partKey}`,
    );
    // Number 5 is missing because the empty slot takes it, and the one door holds 7 and 8. Without
    // either, stored keys would point at other parts.
    expect(slots.slice(3, 7)).toEqual([
      "4 plafon-1",
      "6 le-a-elementa-1",
      "7 vrata-1-1",
      "8 vrata-2-1",
    ]);
  });

  test("keeps room for the door under a high front", () => {
    // The entry of 600 is cut to 695 − 110 = 585, and the door keeps 695 − 7 − 585 = 103.
    expect(cutOf(unit({ upperDrawerFrontHeight: 600, shelfCount: 0 }))).toEqual(
      expect.arrayContaining(["1 Vrata 446×103", "1 Fronta ladice 1 446×585"]),
    );
  });
});

test.each([pedestal(), unit({ pedestalFullBack: true, cncSettings: { hanger: "lama" } })])(
  "the side panel of $name is as high as the unit and clears its other boards",
  (plain) => {
    // The second row combines a full back with a hanger setting, so the side panel is checked
    // against those as well.
    const item: AnyWardrobe = { ...plain, dbsSide: "left" };
    // The side panel is the last cut line, and runs the full height of the unit, TOP and supports
    // included.
    expect(cutOf(item).at(-1)).toBe(`1 Dupla bočna stranica 523×${item.height}`);
    expect(drawnOf(item, "Dupla bočna stranica")).toMatchObject([{ h: item.height, d: 523 }]);
    // Compares the drawn boards with one another; an empty list means that no two of them
    // intersect.
    expect(boardOverlaps(familyOf(item)!.panels(item, contextOf(item)).nodes)).toEqual([]);
  },
);

describe("the form", () => {
  // A new base brings its own height, so 100 becomes 65 on casters and 74 becomes 80 on legs. A
  // TOP of 100 is limited to 80. With custom fronts the two untouched ones are stored as 168, not
  // as the palette's 170.
  test.each<[Change, Record<string, string>, Change]>([
    [{ legHeight: 100 }, { ePedestalBase: "casters" }, { legHeight: 65 }],
    [{ pedestalBase: "casters", legHeight: 74 }, { ePedestalBase: "legs" }, { legHeight: 80 }],
    [{}, { ePedestalTopThickness: "100" }, { pedestalTopThickness: 80 }],
    [
      {},
      { ePedestalCustomFronts: "custom", eWdFront0: "300" },
      { wardrobeDrawerFronts: [300, 168, 168] },
    ],
    [
      { pedestalLock: "central", wardrobeDrawerDepths: [300, 450] },
      { eWardrobeDrawerCount: "2", eMetaboxHeight: "H" },
      { wardrobeDrawerDepths: [350, 450] },
    ],
  ])("of a pedestal with %j stores %j", (change, entries, stored) => {
    // Only the named fields are compared; others may change as well.
    expect(enter(pedestal(change), entries)).toMatchObject(stored);
  });

  // A height of 130 leaves the pedestal a body of 25. The unit at 300 has a body of 195, whose
  // door of 78 is under the least height of 80.
  test.each<[AnyWardrobe, Record<string, string>, string]>([
    [pedestal(), { eHeight: "130" }, "Mjera mora ostaviti prostor za sve dijelove"],
    [pedestal(), { eWidth: "130" }, "Mjera mora ostaviti prostor za korpus i vodilice"],
    // Sides of 150 mm behind fronts of 145 mm.
    [pedestal({ pedestalLock: "central" }), { eMetaboxHeight: "H" }, "Fronta ladice 1 preniska je"],
    [unit({ shelfCount: 0 }), { eHeight: "300" }, "Mjera mora ostaviti prostor za sve dijelove"],
  ])("refuses %#", (item, entries, refusal) => {
    // The entry runs inside a function so that the matcher can catch its error.
    expect(() => enter(item, entries)).toThrow(refusal);
  });
});

/*
 * Pins down the part and hardware lists of the base unit families as readable text. Every case is
 * a small change to one sample unit, sent through listOf, which finds the family, builds its list
 * and applies the drawer system. Two tables of cases compare whole lists, one for panels with the
 * unit's code and one for hardware. Two further tests look at fields that the texts leave aside:
 * the cut-out corner of 90° units and the grain of fronts.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { partTexts, round } from "../../../tests/inspection/partTexts";
import { baseUnit, contextOf } from "../../../tests/samples/sampleUnits";
import type { CabinetItem } from "../../shell/project/projectRecord";
import { familyOf } from "../families";
import { applyDrawerSystem } from "../lines/drawerLines";
import type { ElementPartList } from "../partListRecords";

/**
 * At 777 mm the drawer fronts of GOLA units keep the 356 and 176 mm they have in a plain 720 mm
 * unit, and the rest of the height goes to the profiles. A GOLA door is 32 mm lower than its
 * corpus (777 to 745), a plain one 4 mm (720 to 716).
 */
const gola = { height: 777 };
/**
 * The corpus of a blind corner unit. Its code says 900, and its fixed and moving fronts together
 * take 800 - 4 = 796 mm: 520 + 276, or 400 + 396 when the fixed front is set to 400.
 */
const blind = { width: 800 };
/**
 * The two arms of a room corner, each 20 mm less than the code names: 880 × 880 is listed as
 * 900×900, and a width of 980 as 1000×900.
 */
const room = { width: 880, depth: 880 };

/**
 * Gives the list after the drawer system has been applied, so the expected texts hold the final
 * drawer lines and not those the family returns by itself.
 */
function listOf(change: Partial<CabinetItem>): ElementPartList {
  // The merge is shallow: a change that names cncSettings replaces the sample's whole object, not
  // single settings in it.
  const item = { ...baseUnit, ...change };
  const list = familyOf(item)?.parts(item, contextOf(item));
  // Fails both when no family takes the model and when a family returns null because it cuts
  // nothing.
  assert.ok(list);
  return applyDrawerSystem(list, item);
}

/**
 * The corpus of a unit 600 wide, 720 high and 560 deep, where the boards between the sides measure
 * 600 - 2 × 18 = 564. Cases that change width, height or construction must spell out their own
 * lines, and so must sinks, which have no front rail and a bottom only 500 deep.
 */
const carcass600 = [
  "2 Bočna stranica 560×720",
  "1 Pod 564×540",
  "1 Prednji veznik 564×100",
  "1 Zadnji veznik 564×100",
];

// Drawer sizes follow the inner width and the runner: at 600 mm with 500 mm runners a bottom is
// 564 - 75 = 489 by 500 - 24 = 476, and at 605 mm with 400 mm runners 494×376. Construction B lays
// bottom and top across the sides, which shrink by two boards from 720 to 684. Two doors share the
// width rounded down: 899 / 2 - 4 gives 445. In a 90° corner the left door depends on the right
// arm's depth: 880 - 560 - 4 = 316, and 980 - 600 - 4 = 376.
for (const [change, code, parts] of [
  [
    { model: "D3L" },
    "D60 3L",
    [
      ...carcass600,
      "1 Leđa elementa 585×715",
      "1 Fronta duboke ladice 596×356",
      "2 Fronta plitke ladice 596×176",
      "3 Dno ladice 489×476",
      "2 Leđa Blum Antaro M 477×84",
      "1 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    // 605 mm rounds up; shorter runners shorten the drawer bottoms
    { model: "D2D", width: 605, drawerLength: 400 },
    "D61 2D",
    [
      "2 Bočna stranica 560×720",
      "1 Pod 569×540",
      "1 Prednji veznik 569×100",
      "1 Zadnji veznik 569×100",
      "1 Leđa elementa 590×715",
      "2 Fronta duboke ladice 601×356",
      "2 Dno ladice 494×376",
      "2 Leđa Blum Antaro D 482×199",
    ],
  ],
  [
    // bottom and top over the full width
    { model: "D3L", corpusConstruction: "B", drawerSystem: "fds" },
    "D60 3L",
    [
      "2 Bočna stranica 560×684",
      "1 Pod 600×560",
      "1 Strop 600×560",
      "1 Leđa elementa 585×679",
      "1 Fronta duboke ladice 596×356",
      "2 Fronta plitke ladice 596×176",
      "3 Dno ladice FDS Classic 478×476",
      "1 Leđa FDS Classic D 467×210",
      "2 Leđa FDS Classic A 467×84",
    ],
  ],
  [
    // every drawer keeps its bottom and back whatever its type
    { model: "D3L", shallowDrawerType: "K", deepDrawerType: "K" },
    "D60 3L",
    [
      ...carcass600,
      "1 Leđa elementa 585×715",
      "1 Fronta plitke ladice 596×356",
      "2 Fronta plitke ladice 596×176",
      "3 Dno ladice 489×476",
      "3 Leđa Blum Antaro K 477×116",
    ],
  ],
  [
    // too low for three drawers: 491 mm shared as 356 to 176
    { model: "D3L", height: 500 },
    "D60 3L",
    [
      "2 Bočna stranica 560×500",
      "1 Pod 564×540",
      "1 Prednji veznik 564×100",
      "1 Zadnji veznik 564×100",
      "1 Leđa elementa 585×495",
      "1 Fronta duboke ladice 596×328.56",
      "1 Fronta plitke ladice 596×162.44",
      "2 Dno ladice 489×476",
      "1 Leđa Blum Antaro M 477×84",
      "1 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    { model: "GOLA_D3L", ...gola },
    "GOLA D60 3L",
    [
      "2 Bočna stranica 560×777",
      "1 Pod 564×540",
      "1 Prednji veznik 564×100",
      "1 Zadnji veznik 564×100",
      "1 Leđa elementa 585×772",
      "2 Fronta plitke ladice 596×176",
      "1 Fronta duboke ladice 596×356",
      "3 Dno ladice 489×476",
      "2 Leđa Blum Antaro M 477×84",
      "1 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    { model: "GOLA_D2L", ...gola, corpusConstruction: "B" },
    "GOLA D60 2L",
    [
      "2 Bočna stranica 560×741",
      "1 Pod 600×540",
      "1 Strop 600×543",
      "1 Leđa elementa 585×736",
      "2 Fronta duboke ladice 596×356",
      "2 Dno ladice 489×476",
      "2 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    { model: "DOOR" },
    "D60 V",
    [...carcass600, "1 Pomična polica 563×520", "1 Leđa elementa 585×715", "1 Vrata 596×716"],
  ],
  [
    { model: "DOOR", width: 899, doorCount: 2, corpusConstruction: "B", shelfCount: 0 },
    "D90 V",
    [
      "2 Bočna stranica 560×684",
      "1 Pod 899×560",
      "1 Strop 899×560",
      "0 Pomična polica 862×520",
      "1 Leđa elementa 884×679",
      "2 Vrata 445×716",
    ],
  ],
  [
    { model: "DOOR", doorCount: 2, shelfCount: 3, accessory: "column" },
    "D60 V",
    [...carcass600, "0 Pomična polica 563×520", "1 Leđa elementa 585×715", "1 Vrata 596×716"],
  ],
  [
    { model: "DOOR", frontStyle: "alu" },
    "D60 V",
    [...carcass600, "1 Pomična polica 563×520", "1 Leđa elementa 585×715"],
  ],
  [
    { model: "GOLA_DOOR", ...gola, doorCount: 2 },
    "GOLA D60 2V",
    [
      "2 Bočna stranica 560×777",
      "1 Pod 564×540",
      "1 Prednji veznik 564×100",
      "1 Zadnji veznik 564×100",
      "1 Pomična polica 563×520",
      "1 Leđa elementa 585×772",
      "2 Vrata 296×745",
    ],
  ],
  [
    { model: "SINK" },
    "D60 SUDOPER",
    [
      "2 Bočna stranica 560×720",
      "1 Pod 564×500",
      "1 Zadnji veznik 564×100",
      "1 Leđa sudopera 564×250",
      "1 Pomična polica 563×520",
      "1 Vrata 596×716",
    ],
  ],
  [
    { model: "GOLA_SINK", ...gola },
    "GOLA D60 SUDOPER",
    [
      "2 Bočna stranica 560×777",
      "1 Pod 564×500",
      "1 Zadnji veznik 564×100",
      "1 Leđa sudopera 564×250",
      "1 Pomična polica 563×520",
      "1 Vrata 596×745",
    ],
  ],
  [
    { model: "LOWER_CORNER", ...blind },
    "DK 900",
    [
      "2 Bočna stranica 560×720",
      "1 Pod 764×540",
      "1 Prednji veznik 764×100",
      "1 Zadnji veznik 764×100",
      "1 Leđa elementa 785×715",
      "1 Fiksna fronta 520×716",
      "1 Pomična fronta 276×716",
      "1 Blenda u boji fronte 100×716",
      "1 Korpusni dio blende 100×716",
    ],
  ],
  [
    { model: "LOWER_CORNER_SINK", ...blind, fixedFrontWidth: 400, cornerFillerFrontWidth: 60 },
    "DK 900 SUDOPER",
    [
      "2 Bočna stranica 560×720",
      "1 Pod 764×500",
      "1 Zadnji veznik 764×100",
      "1 Leđa sudopera 764×250",
      "1 Fiksna fronta 400×716",
      "1 Pomična fronta 396×716",
      "1 Blenda u boji fronte 60×716",
      "1 Korpusni dio blende 100×716",
    ],
  ],
  [
    { model: "GOLA_LOWER_CORNER", ...blind, ...gola },
    "GOLA DK 900",
    [
      "2 Bočna stranica 560×777",
      "1 Pod 764×540",
      "1 Prednji veznik 764×100",
      "1 Zadnji veznik 764×100",
      "1 Leđa elementa 785×772",
      "1 Fiksna fronta 520×745",
      "1 Pomična fronta 276×745",
      "1 Blenda u boji fronte 100×745",
      "1 Korpusni dio blende 100×745",
    ],
  ],
  [
    { model: "LOWER_CORNER_90", ...room },
    "D KUT 90° 900×900",
    [
      "1 Bočna stranica lijeva 560×720",
      "1 Bočna stranica desna 560×720",
      "1 Pod L 842×842",
      "1 Strop L 842×842",
      "2 Pomična polica L 823×838",
      "1 Puna leđa – iveral 862×684",
      "1 Leđa – lesonit 845×715",
      "1 Vrata kutna 90° lijeva 316×716",
      "1 Vrata kutna 90° desna 296×716",
    ],
  ],
  [
    // every height follows the unit, and the arms may differ
    { model: "GOLA_LOWER_CORNER_90", ...room, width: 980, height: 700, rightDepth: 600 },
    "GOLA D KUT 90° 1000×900",
    [
      "1 Bočna stranica lijeva 560×700",
      "1 Bočna stranica desna 600×700",
      "1 Pod L 942×842",
      "1 Strop L 942×842",
      "2 Pomična polica L 923×838",
      "1 Puna leđa – iveral 862×664",
      "1 Leđa – lesonit 945×695",
      "1 Vrata kutna 90° lijeva 376×668",
      "1 Vrata kutna 90° desna 296×668",
    ],
  ],
  [
    { model: "LOWER_CORNER_DIAGONAL", ...room, shelfCount: 0 },
    "D KUT DIJAGONALNI",
    [
      "1 Bočna stranica lijeva 560×720",
      "1 Bočna stranica desna 560×720",
      "1 Pod dijagonalnog kuta 842×842",
      "1 Strop dijagonalnog kuta 842×842",
      "0 Pomična polica dijagonalnog kuta 823×838",
      "1 Puna leđa – iveral 862×684",
      "1 Leđa – lesonit 845×715",
      "1 Dijagonalna vrata 425×716",
    ],
  ],
] as [Partial<CabinetItem>, string, string[]][]) {
  // The change itself is the title, so a failing case can be found in the table by its text.
  test(`panels of ${JSON.stringify(change)}`, () => {
    const list = listOf(change);
    // The code carries the width in centimetres, rounded: 605 mm becomes D61 and 899 mm D90.
    assert.equal(list.code, code);
    // The comparison covers order and completeness too, so a new, missing or moved part fails.
    // Shelves with quantity 0 stay in the list with their size, as the column case shows: it asks
    // for three shelves and two doors but gets none and a single door. An aluminium front has no
    // panel line, since its frame is listed as hardware.
    assert.deepEqual(partTexts(list), parts);
  });
}

test("the inner corner of a 90° unit is cut out, behind the GOLA profile 17 mm more", () => {
  // Keeps the parts that have a contour, in list order, which is also what makes the non-null
  // assertions below hold. The change is spread after the room size and may override it.
  const notches = (change: Partial<CabinetItem>) =>
    listOf({ ...room, ...change })
      .parts.filter(({ cncContour }) => cncContour)
      .map(({ cncContour }) => [cncContour!.notchWidth, cncContour!.notchDepth].map(round));
  // The first two notches measure 880 - 560 - 18 = 302 on both arms; the third is 20 mm larger.
  assert.deepEqual(notches({ model: "LOWER_CORNER_90" }), [
    [302, 302],
    [302, 302],
    [322, 322],
  ]);
  // Compares the second contoured part alone: 302 + 17 = 319.
  assert.deepEqual(notches({ model: "GOLA_LOWER_CORNER_90", ...gola })[1], [319, 319]);
  // The diagonal unit has no notch: none of its parts carries a cncContour.
  assert.deepEqual(notches({ model: "LOWER_CORNER_DIAGONAL" }), []);
});

/**
 * Items without a known article code show quantity and name only. The quantity isn't always a
 * count: for GOLA profiles it is a length in millimetres, such as 600 for a unit of that width.
 */
const hardwareTexts = (change: Partial<CabinetItem>) =>
  listOf(change).hardware.map(({ qty, code, name }) => `${qty} ${code ? `${code} ` : ""}${name}`);

/**
 * The common lines of a unit on four 100 mm legs, with four screws to a leg: 4 × 4 = 16. Corner
 * units with six or five legs need 24 or 20, so they spell these lines out. The last two lines
 * join the corpus and stay when legHeight is 0, which is why cases without legs repeat them.
 */
const legs = [
  "4 10114100200 Noga 02A NR 100 mm",
  "16 SPAX 4 × 20 za noge",
  "8 Lamelo keks",
  "10 SPAX 3,5 × 50",
];

// Quantities grow with the fronts. Each drawer adds ten 3,5 × 17 screws, so three need 30 and two
// need 20. Each door here hangs on two hinges with two screws for the hinge and two for its plate,
// so a pair of doors needs 4 hinges and 8 of each screw, and a TIP-ON unit for each door. A basket
// slides, so its list has no hinges, and a sink without a front is left with the legs and corpus
// lines. The profiles of a 90° corner are as long as its openings: 980 - 560 - 18 = 402 and 880 -
// 560 - 18 = 302.
for (const [change, hardware] of [
  [
    { model: "D3L" },
    [
      "6 090ZAA532C TANDEMBOX pokrov, silk bijeli",
      "3 090ZSF35A2 TANDEMBOX prihvat fronte",
      "1 09ZRG437RS Reling TANDEMBOX antaro 500, silk bijeli",
      "1 Z30D000S TANDEMBOX prihvat leđa D, silk bijeli",
      "1 TANDEMBOX antaro stranice D 500, silk bijele",
      "2 Z30M000S TANDEMBOX prihvat leđa M, silk bijeli",
      "2 TANDEMBOX antaro stranice M 500, silk bijele",
      "3 095785001B TANDEMBOX vodilice 500, standardni BLUMOTION",
      ...legs,
      "30 SPAX 3,5 × 17",
    ],
  ],
  [
    // codes are known for white metal and 500 mm alone
    { model: "D2D", drawerColor: "anthracite", drawerLength: 450, legHeight: 0 },
    [
      "4 TANDEMBOX pokrov · antracit",
      "2 090ZSF35A2 TANDEMBOX prihvat fronte",
      "2 Reling TANDEMBOX antaro 450 · antracit",
      "2 TANDEMBOX prihvat leđa D · antracit",
      "2 TANDEMBOX antaro stranice D 450 · antracit",
      "2 TANDEMBOX vodilice 450, standardni BLUMOTION",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
      "20 SPAX 3,5 × 17",
    ],
  ],
  [
    { model: "D2D", drawerLength: 450, legHeight: 0 },
    [
      "4 090ZAA532C TANDEMBOX pokrov, silk bijeli",
      "2 090ZSF35A2 TANDEMBOX prihvat fronte",
      "2 Reling TANDEMBOX antaro 450, silk bijeli",
      "2 Z30D000S TANDEMBOX prihvat leđa D, silk bijeli",
      "2 TANDEMBOX antaro stranice D 450, silk bijele",
      "2 TANDEMBOX vodilice 450, standardni BLUMOTION",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
      "20 SPAX 3,5 × 17",
    ],
  ],
  [
    // no such set with push opening at 270 mm; a 90 mm leg has no article and no screws
    {
      model: "D2D",
      drawerSystem: "fds",
      fdsOpening: "push",
      fdsDeepType: "B",
      drawerLength: 270,
      legHeight: 90,
    },
    [
      "4 Noga elementa 90 mm",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
      "2 FDS Classic B 270 mm",
      "20 SPAX 3,5 × 17",
    ],
  ],
  [
    { model: "GOLA_D2L", ...gola, deepDrawerType: "K", legHeight: 20 },
    [
      "4 10010402500 Noga 50x17 · nazivna visina 20 mm",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
      "2 095785001B TANDEMBOX vodilice 500, standardni BLUMOTION",
      "2 TANDEMBOX antaro stranice K",
      "2 Z30K000S TANDEMBOX prihvat leđa K",
      "2 090ZSF35A2 TANDEMBOX prihvat fronte",
      "4 090ZAA532C TANDEMBOX pokrov",
      "20 SPAX 3,5 × 17",
      "600 GOLA CLAP'N'FIT L profil",
      "2 Nosač GOLA L profila",
      "600 3060193 GOLA CLAP'N'FIT C profil",
      "2 Nosač GOLA C profila",
    ],
  ],
  [
    { model: "DOOR", width: 900, doorCount: 2, frontStyle: "alu", openingType: "tipon" },
    [
      "4 BLUM CLIP top šarka bez opruge za TIP-ON vrata",
      "4 BLUM podložna pločica za TIP-ON vrata",
      "2 09956A1004 BLUM TIP-ON za vrata dugi, svijetlo bijeli, s magnetom",
      "8 SPAX 3,5 × 17 za šarke",
      "8 SPAX 4 × 20 za podložne pločice",
      "2 ALU ram s ispunom",
      ...legs,
    ],
  ],
  [
    { model: "DOOR", accessory: "basket", legHeight: 0 },
    ["1 Izvlačna košara", "8 Lamelo keks", "10 SPAX 3,5 × 50"],
  ],
  [{ model: "SINK", frontStyle: "none" }, legs],
  [
    { model: "SINK", frontStyle: "none", cncSettings: { hanger: "camar807" } },
    [...legs, "2 Camar 807 · nosač donjih elemenata"],
  ],
  [
    { model: "LOWER_CORNER", ...blind, openingType: "tipon" },
    [
      "2 BLUM CLIP top 95° spojnica za bočno pričvršćivanje (mrtvi kut)",
      "2 09173H7130 BLUM pločica za CLIP regulacijska 7130 · odmak 3 mm",
      "4 SPAX 3,5 × 17 za spojnice",
      "4 SPAX 4 × 20 za podložne pločice",
      "1 09956A1004 BLUM TIP-ON za vrata dugi, svijetlo bijeli, s magnetom",
      ...legs,
    ],
  ],
  [
    { model: "GOLA_LOWER_CORNER", ...blind, ...gola },
    [
      "2 BLUM CLIP top 95° spojnica za bočno pričvršćivanje (mrtvi kut)",
      "2 09173H7130 BLUM pločica za CLIP regulacijska 7130 · odmak 3 mm",
      "4 SPAX 3,5 × 17 za spojnice",
      "4 SPAX 4 × 20 za podložne pločice",
      ...legs,
      "800 GOLA CLAP'N'FIT L profil",
      "2 Nosač GOLA L profila",
    ],
  ],
  [
    { model: "GOLA_LOWER_CORNER_90", ...room, width: 980, ...gola },
    [
      "4 BLUM CLIP top šarka 170°",
      "4 BLUM podložna pločica za šarku",
      "8 SPAX 3,5 × 17 za šarke",
      "6 10114100200 Noga 02A NR 100 mm",
      "24 SPAX 4 × 20 za noge",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
      "402 GOLA CLAP'N'FIT L profil",
      "2 Nosač GOLA L profila",
      "302 GOLA CLAP'N'FIT L profil",
      "2 Nosač GOLA L profila",
    ],
  ],
  [
    { model: "LOWER_CORNER_DIAGONAL", ...room },
    [
      "2 BLUM CLIP top BLUMOTION šarka 110°",
      "2 BLUM podložna pločica za šarku",
      "4 SPAX 3,5 × 17 za šarke",
      "4 SPAX 4 × 20 za podložne pločice",
      "5 10114100200 Noga 02A NR 100 mm",
      "20 SPAX 4 × 20 za noge",
      "8 Lamelo keks",
      "10 SPAX 3,5 × 50",
    ],
  ],
] as [Partial<CabinetItem>, string[]][]) {
  test(`hardware of ${JSON.stringify(change)}`, () => {
    // Order counts here as well, so the hardware has to keep its sequence of groups, not just its
    // quantities.
    assert.deepEqual(hardwareTexts(change), hardware);
  });
}

test("every front runs its grain as the unit's fronts do", () => {
  // One model for each way of building fronts: drawers, doors, blind corner, 90° corner and
  // diagonal corner.
  for (const model of ["D3L", "DOOR", "LOWER_CORNER", "LOWER_CORNER_90", "LOWER_CORNER_DIAGONAL"]) {
    // All five models get the 880 mm room size, which the corner units need and the straight ones
    // accept.
    const { parts } = listOf({ model, ...room, frontGrain: "horizontal" });
    // Fronts are found by their decor because their names differ between families. This relies on
    // the sample unit's front decor starting with U702; any other part in that decor is checked as
    // well.
    const fronts = parts.filter(({ material }) => material.startsWith("U702"));
    // Without this check a changed sample decor would leave the loop below empty and the test
    // would pass without comparing anything.
    assert.ok(fronts.length > 0);
    // The part's name is the failure message, since the loop covers several parts of each model.
    for (const { name, grain } of fronts) assert.equal(grain, "Vodoravno", name);
  }
});

/*
 * Builds the part lists of sample kitchen units and compares them with lists spelled out as text,
 * first the panels, then the hardware. A helper lays a few changed fields over a stored sample
 * unit, gives the result a project context and returns its finished list. Two tables turn their
 * rows into one test each; the tests between them hold rules that cut across models, such as
 * double bottoms, glass shelves and grain. Lines are compared in order and with their quantities,
 * so a line that moves, changes its name or vanishes at quantity 0 fails as surely as a wrong
 * size.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { partTexts, round } from "../../../tests/inspection/partTexts";
import { contextOf, tallUnit, wallUnit } from "../../../tests/samples/sampleUnits";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import type { ElementPartList } from "../partListRecords";
import { buildElementPartList } from "../parts/buildElementPartList";

/**
 * For corner units with a fixed front. That front (370 mm) and the moving one (326 mm) fill 700 −
 * 4 = 696 mm. Two doors share the 326 mm with 4 mm between them: (326 − 4) / 2 = 161 mm.
 */
const blind = { width: 700 };
/**
 * For corner units that run along two walls, so width and depth are both outer lengths. The
 * bottoms and tops expected for them lose 38 mm each way: 650 − 38 = 612.
 */
const room = { width: 650, depth: 650 };
/**
 * This item stands beside the unit in the project and is no field of the unit, so a body can learn
 * of it only through the context.
 */
const overDoubleBottom: ProjectItem = { id: "2", type: "doubleBottom", thickness: 18 };

/**
 * Gives the finished list of a sample unit with some fields changed. Further project items reach
 * the list by way of the context alone.
 */
function listOf(change: Partial<CabinetItem>, ...others: ProjectItem[]): ElementPartList {
  // The text may stand anywhere in the name, so GOLA_UPPER_1 starts from the wall unit as well.
  // Everything else starts from the tall unit, also a dishwasher: without the height in its row it
  // would take over that of a tall unit.
  const base = change.model?.includes("UPPER") ? wallUnit : tallUnit;
  // The change comes last and wins over the sample. The spread makes a new object, so the samples
  // stay as they are for the cases that follow.
  const item = { ...base, ...change };
  // The changed item is also the one that enters the context. With the plain sample there, the
  // context would describe another unit than the one whose list is built.
  const list = buildElementPartList(item, contextOf(item, ...others));
  // A unit for which no list comes back fails here, not later with a type error, and the assertion
  // narrows the type for the return.
  assert.ok(list);
  return list;
}

for (const [change, code, parts] of [
  [
    { model: "UPPER_1" },
    "G60 1V",
    [
      "2 Bočna stranica 330×700",
      "1 Pod 564×310",
      "1 Strop 564×310",
      "2 Pomična polica 563×290",
      "1 Leđa elementa 585×695",
      "1 Vrata 596×696",
    ],
  ],
  [
    // a shallow unit keeps boards that can be sawn
    { model: "UPPER_2", width: 899, depth: 110, doorCount: 2, shelfCount: 0 },
    "G90 2V",
    [
      "2 Bočna stranica 100×700",
      "1 Pod 863×80",
      "1 Strop 863×80",
      "0 Pomična polica 862×60",
      "1 Leđa elementa 884×695",
      "2 Vrata 445×696",
    ],
  ],
  [
    { model: "UPPER_1", corpusConstruction: "B", frontStyle: "alu" },
    "G60 1V",
    [
      "2 Bočna stranica 330×664",
      "1 Pod 600×330",
      "1 Strop 600×330",
      "2 Pomična polica 563×290",
      "1 Leđa elementa 585×659",
    ],
  ],
  [
    { model: "UPPER_FLAP", height: 501 },
    "G60 otklopni",
    [
      "2 Bočna stranica 330×501",
      "1 Pod 564×310",
      "1 Strop 564×310",
      "1 Strop 2 564×310",
      "2 Pomična polica 563×290",
      "1 Leđa elementa 585×496",
      "2 Otklopna fronta 596×246.5",
    ],
  ],
  [
    // both flaps fold together: no shelf between them, and room for the arms
    { model: "UPPER_FLAP", height: 501, liftSystem: "HF", hfArmClearance: 80 },
    "G60 otklopni",
    [
      "2 Bočna stranica 330×501",
      "1 Pod 564×310",
      "1 Strop 564×310",
      "2 Pomična polica 563×210",
      "1 Leđa elementa 585×496",
      "2 Otklopna fronta 596×247",
    ],
  ],
  [
    { model: "GOLA_UPPER_1" },
    "GOLA G60 1V",
    [
      "2 Bočna stranica 330×680",
      "1 Pod 564×310",
      "1 Strop 564×310",
      "2 Pomična polica 563×290",
      "1 Leđa elementa 585×675",
      "1 Vrata 596×696",
    ],
  ],
  [
    { model: "GOLA_UPPER_2", corpusConstruction: "B", doorCount: 2 },
    "GOLA G60 2V",
    [
      "2 Bočna stranica 330×644",
      "1 Pod 600×310",
      "1 Strop 600×310",
      "2 Pomična polica 563×290",
      "1 Leđa elementa 585×639",
      "2 Vrata 296×696",
    ],
  ],
  [
    { model: "UPPER_CORNER", ...blind },
    "GK 700",
    [
      "2 Bočna stranica 330×700",
      "1 Pod 664×310",
      "1 Strop 664×310",
      "2 Pomična polica 663×290",
      "1 Leđa elementa 685×695",
      "1 Fiksna fronta kutnog gornjeg 370×696",
      "1 Pomična fronta kutnog gornjeg 326×696",
    ],
  ],
  [
    { model: "GOLA_UPPER_CORNER", ...blind, cornerDoorMode: "two" },
    "GOLA GK 700",
    [
      "2 Bočna stranica 330×680",
      "1 Pod 664×310",
      "1 Strop 664×310",
      "2 Pomična polica 663×290",
      "1 Leđa elementa 685×675",
      "1 Fiksna fronta kutnog gornjeg 370×696",
      "2 Pomična fronta kutnog gornjeg 161×696",
    ],
  ],
  [
    { model: "UPPER_CORNER_90", ...room },
    "G KUT 90°",
    [
      "1 Bočna stranica lijeva 330×700",
      "1 Bočna stranica desna 330×700",
      "1 Pod L gornjeg kuta 612×612",
      "1 Strop L gornjeg kuta 612×612",
      "2 Pomična polica L gornjeg kuta 593×608",
      "1 Puna leđa G kuta – iveral 632×664",
      "1 Leđa G kuta – lesonit 615×695",
      "1 Vrata G kut 90° lijeva 316×696",
      "1 Vrata G kut 90° desna 296×696",
    ],
  ],
  [
    // arms of 350 mm; the body begins 20 mm higher
    { model: "GOLA_UPPER_CORNER_90", ...room },
    "GOLA G KUT 90°",
    [
      "1 Bočna stranica lijeva 350×680",
      "1 Bočna stranica desna 350×680",
      "1 Pod L gornjeg kuta 612×612",
      "1 Strop L gornjeg kuta 612×612",
      "2 Pomična polica L gornjeg kuta 593×608",
      "1 Puna leđa G kuta – iveral 632×644",
      "1 Leđa G kuta – lesonit 615×675",
      "1 Vrata G kut 90° lijeva 296×696",
      "1 Vrata G kut 90° desna 276×696",
    ],
  ],
  [
    { model: "UPPER_DIAGONAL", ...room, shelfCount: 0 },
    "GKD 650×650",
    [
      "1 Bočna stranica lijeva 330×700",
      "1 Bočna stranica desna 330×700",
      "1 Pod dijagonalnog G kuta 612×612",
      "1 Strop dijagonalnog G kuta 612×612",
      "0 Pomična polica dijagonalnog G kuta 593×608",
      "1 Leđa kutnog dijagonalnog – iveral 632×664",
      "1 Leđa kutnog dijagonalnog – lesonit 615×695",
      "1 Dijagonalna vrata 45° 425×696",
    ],
  ],
  [
    { model: "HIGH_PANTRY" },
    "V VR",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Leđa elementa 585×2095",
      "4 Pomična polica 563×520",
      "1 Donja vrata 596×716",
      "1 Gornja vrata 596×1376",
    ],
  ],
  [
    { model: "HIGH_PANTRY", golaLeft: "L", corpusConstruction: "B", interiorType: "column" },
    "V VR",
    [
      "1 Bočna stranica 543×2064",
      "1 Bočna stranica bez GOLA profila 560×2064",
      "1 Pod 600×540",
      "1 Strop 600×540",
      "1 Leđa elementa 585×2059",
      "0 Pomična polica 563×520",
      "1 Donja vrata 596×745",
      "1 Gornja vrata 596×1347",
    ],
  ],
  [
    // an appliance is 600 mm wide, whatever is stored
    { model: "HIGH_FRIDGE", width: 800 },
    "V HL",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Dodatni strop hladnjaka 564×540",
      "1 Gornja leđa hladnjaka 585×289",
      "1 Donja vrata 596×716",
      "1 Gornja vrata 596×1376",
    ],
  ],
  [
    // stored with 12 mm above the appliance: no room for another board
    { model: "HIGH_FRIDGE", fridgeHeight: 2070 },
    "V HL",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "0 Dodatni strop hladnjaka 564×540",
      "0 Gornja leđa hladnjaka 585×12",
      "1 Donja vrata 596×716",
      "1 Gornja vrata 596×1376",
    ],
  ],
  [
    { model: "HIGH_OVEN" },
    "V PEĆ+MIC",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Strop ispod pećnice 564×540",
      "1 Strop između pećnice i mikrovalne 564×540",
      "1 Strop iznad mikrovalne 564×540",
      "1 Donja leđa ladica 585×711",
      "1 Gornja leđa 585×352",
      "1 Fronta duboke ladice 596×356",
      "1 Fronta duboke ladice 596×356",
      "1 Gornja vrata 596×370",
      "2 Dno ladice 489×476",
      "2 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    // the lowest front takes what a higher zone gives; shelves above the microwave are cut too
    { model: "HIGH_OVEN", drawerCount: 3, lowerHeight: 800, microOpening: 0, shelfCount: 2 },
    "V PEĆ+MIC",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Strop ispod pećnice 564×540",
      "1 Strop između pećnice i mikrovalne 564×540",
      "0 Strop iznad mikrovalne 564×540",
      "1 Donja leđa ladica 585×795",
      "1 Gornja leđa 585×666",
      "1 Fronta plitke ladice 596×176",
      "1 Fronta plitke ladice 596×176",
      "1 Fronta duboke ladice 596×440",
      "1 Gornja vrata 596×684",
      "2 Pomična polica 563×520",
      "3 Dno ladice 489×476",
      "2 Leđa Blum Antaro M 477×84",
      "1 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    // behind a horizontal profile: fronts of 350 + 176 + 169 in a zone of 736, no upright profile
    { model: "HIGH_OVEN", drawerCount: 3, ovenHorizontalGola: "LC", verticalGola: "L" },
    "V PEĆ+MIC",
    [
      "2 Bočna stranica 560×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Strop ispod pećnice 564×523",
      "1 Strop između pećnice i mikrovalne 564×540",
      "1 Strop iznad mikrovalne 564×540",
      "1 Donja leđa ladica 585×731",
      "1 Gornja leđa 585×332",
      "1 Fronta plitke ladice 596×176",
      "1 Fronta plitke ladice 596×169",
      "1 Fronta duboke ladice 596×350",
      "1 Gornja vrata 596×350",
      "3 Dno ladice 489×476",
      "2 Leđa Blum Antaro M 477×84",
      "1 Leđa Blum Antaro D 477×199",
    ],
  ],
  [
    { model: "HIGH_OVEN", drawerCount: 0, golaLeft: "C", golaRight: "L" },
    "V PEĆ+MIC",
    [
      "2 Bočna stranica 543×2100",
      "1 Pod 564×540",
      "1 Strop 564×540",
      "1 Strop ispod pećnice 564×540",
      "1 Strop između pećnice i mikrovalne 564×540",
      "1 Strop iznad mikrovalne 564×540",
      "1 Donja leđa ladica 585×731",
      "1 Gornja leđa 585×332",
      "1 Donja vrata 596×745",
      "0 Dno ladice 489×476",
      "1 Gornja vrata 596×350",
    ],
  ],
  [
    { model: "DISHWASHER", height: 720 },
    "D60 PERILICA",
    ["1 Veznik perilice 600×100", "1 Fronta perilice 596×716"],
  ],
  [
    { model: "GOLA_DISHWASHER", height: 777, width: 450 },
    "GOLA D45 PERILICA",
    ["1 Veznik perilice 450×100", "1 Fronta perilice 446×745"],
  ],
] as [Partial<CabinetItem>, string, string[]][]) {
  // The changed fields make up the title, so a failure names its row. Two rows with equal changes
  // would get equal titles.
  test(`panels of ${JSON.stringify(change)}`, () => {
    // Sizes follow from the outer ones. For 600×700 mm in the first row: bottom 600 − 36 = 564,
    // shelf 1 mm less, back 600 − 15 = 585 by 700 − 5 = 695, door 596×696, which is 4 mm less each
    // way. In construction B the bottom and top take the full 600 mm and the sides shrink to 700 −
    // 36 = 664. A GOLA wall body loses 20 mm of height (680), while its door keeps 696.
    const list = listOf(change);
    // In the codes of straight wall units and dishwashers the width is given in whole centimetres:
    // 899 mm reads as 90, 450 mm as 45. Corner units show millimetres, and the tall units' codes
    // hold no width.
    assert.equal(list.code, code);
    // A line with quantity 0 is expected to stay in the list, as the shelf does at a shelfCount of
    // 0. Drawer fronts and the 4 mm gaps between them fill the lower zone: at a lowerHeight of 800
    // they are 440 + 176 + 176 + 2 × 4.
    assert.deepEqual(partTexts(list), parts);
  });
}

// The board's 18 mm come off the height of the body: 700 − 18 = 682 for the sides, and 682 − 5 =
// 677 for the hardboard back.
test("a double bottom shortens the bodies that stand on it, and no other", () => {
  // Picks sides and backs by name, in list order. Both spellings of "leđa" are needed, since the
  // word opens some names and stands inside others. Two equal sides share one line and so give one
  // height.
  const heights = (model: string) =>
    listOf({ model, ...room }, overDoubleBottom)
      .parts.filter(({ name }) => /stranica|Leđa|leđa/.test(name))
      .map(({ h }) => h);
  // One line for the pair of sides, then the back. The 650 mm depth is passed to this straight
  // unit too, but the heights do not depend on it.
  assert.deepEqual(heights("UPPER_1"), [682, 677]);
  // Left and right side have lines of their own here. The back in carcass board fits between
  // bottom and top, 682 − 36 = 646, and the hardboard one follows with 677.
  assert.deepEqual(heights("UPPER_CORNER_90"), [682, 682, 646, 677]);
  assert.deepEqual(heights("UPPER_DIAGONAL"), [682, 682, 646, 677]);
  // This body already begins 20 mm higher, so an 18 mm board fits below it and the sides stay at
  // 680. Subtracting the thickness here as well would shorten the body twice.
  assert.deepEqual(heights("GOLA_UPPER_1"), [680, 675]);
  // A tall unit is not affected by the double bottom: its sides keep 2100 mm, and the back above
  // the appliance keeps 289 mm.
  assert.deepEqual(heights("HIGH_FRIDGE"), [2100, 289]);
});

// Three parts carry a contour: bottom, top and shelf, in that order. For the first two, 612 − 302
// leaves arms of 310 mm, the depth of a straight unit's bottom. The shelf is cut out 20 mm
// further, as a straight unit's shelf is 20 mm shallower than its bottom.
test("the inner corner of a 90° wall unit is cut out", () => {
  // The filter keeps only parts with a contour, which is what makes the non-null assertions in the
  // mapping hold.
  const notches = listOf({ model: "UPPER_CORNER_90", ...room })
    .parts.filter(({ cncContour }) => cncContour)
    .map(({ cncContour }) => [cncContour!.notchWidth, cncContour!.notchDepth].map(round));
  assert.deepEqual(notches, [
    [302, 302],
    [302, 302],
    [322, 322],
  ]);
});

// Material and sheet flag are checked together, because a shelf with the right material but no
// flag would still count as a part cut from a sheet.
test("glass shelves are bought, not cut from sheets", () => {
  for (const model of ["UPPER_1", "UPPER_CORNER", "UPPER_CORNER_90", "UPPER_DIAGONAL"]) {
    const { parts } = listOf({ model, ...room, shelfType: "glass" });
    // Corner units add words to the shelf's name, so only its beginning is compared. A missing
    // shelf gives undefined and fails the next assertion, whose message names the model.
    const shelf = parts.find(({ name }) => name.startsWith("Pomična polica"));
    assert.equal(shelf?.material, "Staklo 6 mm", model);
    assert.equal(shelf?.notFromSheet, true, model);
  }
});

// Runs through wall and tall units, because a front built apart from the common ones could easily
// miss the unit's setting.
test("every front runs its grain as the unit's fronts do", () => {
  const models = ["UPPER_FLAP", "UPPER_CORNER", "UPPER_CORNER_90", "UPPER_DIAGONAL"];
  // The model name decides which sample is used, so the first four start from the wall unit and
  // the others from the tall one.
  for (const model of [...models, "HIGH_FRIDGE", "HIGH_PANTRY", "HIGH_OVEN", "DISHWASHER"]) {
    const { parts } = listOf({ model, frontGrain: "horizontal" });
    const fronts = parts.filter(({ group }) => group === "Fronte");
    // A unit without fronts would pass the loop below without a single check.
    assert.ok(fronts.length > 0);
    for (const { name, grain } of fronts) assert.equal(grain, "Vodoravno", name);
  }
});

// The profile takes 17 mm off the depth of its side: 560 gives 543, and 600 gives 583. The second
// case shows that the note follows the unit's depth.
test("the note beside a GOLA profile names the depth that is cut", () => {
  // The side with the profile comes first in the list, before the one without. A profile set as
  // golaLeft is described as "desna" in the note, just as golaRight yields a "lijevi" profile in
  // the hardware.
  const side = (depth: number) => listOf({ model: "HIGH_PANTRY", depth, golaLeft: "L" }).parts[0];
  assert.equal(side(560).note, "Uz GOLA profil: desna L · dubina 543 mm");
  assert.equal(side(600).note, "Uz GOLA profil: desna L · dubina 583 mm");
});

/**
 * Kept apart from the rails below because other lines, such as the LED lights, can come between
 * the two groups.
 */
const hangers = [
  "2 Nosač gornjih elemenata Camar",
  "1 103343173 Camar pokrivna ploča lijeva · bijela 806",
  "1 103343174 Camar pokrivna ploča desna · bijela 806",
];
/**
 * The biscuits belong to the joints and not to the hanger: they remain when LAMA hangers replace
 * the Camar set.
 */
const rails = ["2 Camar šina za gornji element", "4 SPAX 4 × 30 za Camar nosače", "8 Lamelo keks"];
/**
 * The quantity of a profile is its length in millimetres, here the unit's width of 600. Each of
 * the two comes with two holders.
 */
const ovenProfiles = [
  "600 GOLA CLAP'N'FIT L profil vodoravni ispod pećnice",
  "2 Nosač GOLA L profila",
  "600 GOLA CLAP'N'FIT C profil vodoravni ispod pećnice",
  "2 Nosač GOLA C profila",
];
/**
 * Four screws go into each leg, hence 16 for four legs.
 */
const tallLegs = [
  "4 10114100200 Noga 02A NR 100 mm",
  "16 SPAX 4 × 20 za noge",
  "8 Lamelo keks",
  "10 SPAX 3,5 × 50",
];
/**
 * Plates match the hinges one to one, and hinge and plate take two screws each: 4 hinges need 4
 * plates, 8 screws and 8 more. Sets are listed door by door and not added up, so a pantry expects
 * the 2 hinges of its 716 mm door and then the 4 of its 1376 mm door.
 */
const hinges = (count: number) => [
  `${count} BLUM CLIP top BLUMOTION šarka 110°`,
  `${count} BLUM podložna pločica za šarku`,
  `${2 * count} SPAX 3,5 × 17 za šarke`,
  `${2 * count} SPAX 4 × 20 za podložne pločice`,
];

for (const [change, hardware] of [
  [
    { model: "UPPER_2", doorCount: 2, ledSide: "both", frontStyle: "alu" },
    [
      ...hangers,
      "2 LED rasvjeta u boku elementa",
      ...rails,
      "8 SPAX 3,5 × 50",
      "8 Nosač police",
      ...hinges(4),
      "2 ALU ram s ispunom",
    ],
  ],
  [
    // no flap, nothing that lifts it
    { model: "UPPER_FLAP", frontStyle: "none", shelfType: "glass", shelfCount: 1 },
    [...hangers, ...rails, "8 SPAX 3,5 × 50", "4 Nosač za staklenu policu"],
  ],
  [
    { model: "UPPER_CORNER", ...blind, cornerDoorMode: "two" },
    [...hangers, ...rails, "8 SPAX 3,5 × 50", "8 Nosač police", ...hinges(4)],
  ],
  [
    { model: "UPPER_DIAGONAL", ...room },
    [
      "2 BLUM CLIP top kutna šarka 45°",
      "2 BLUM podložna pločica za šarku",
      "4 SPAX 3,5 × 17 za šarke",
      ...hangers,
      ...rails,
      "10 SPAX 3,5 × 50",
    ],
  ],
  [
    // in place of the Camar set
    { model: "UPPER_1", shelfCount: 0, cncSettings: { hanger: "lama" } },
    ["2 LAMA nosač", "8 Lamelo keks", "8 SPAX 3,5 × 50", "0 Nosač police", ...hinges(2)],
  ],
  [{ model: "HIGH_PANTRY" }, [...tallLegs, ...hinges(2), ...hinges(4)]],
  [
    { model: "HIGH_PANTRY", interiorType: "drawers", internalDrawerM: 2, internalDrawerD: 1 },
    [...tallLegs, ...hinges(2), ...hinges(4), "2 Unutarnja ladica M", "1 Unutarnja ladica D"],
  ],
  [
    { model: "HIGH_PANTRY", golaRight: "C", golaColor: "black", interiorType: "column" },
    [
      ...tallLegs,
      ...hinges(2),
      ...hinges(4),
      "1 Izvlačna kolona",
      "2100 GOLA CLAP'N'FIT C profil vertikalni – lijevi · crna",
      "2 Nosač GOLA C profila",
    ],
  ],
  [
    { model: "HIGH_OVEN", drawerSystem: "fds", drawerLength: 450 },
    ["2 10006623240 FDS Classic D 450 mm · Soft Close · bijela", ...tallLegs, ...hinges(2)],
  ],
  [
    { model: "HIGH_OVEN", ovenHorizontalGola: "LC", drawerSystem: "fds" },
    [
      "2 10006623250 FDS Classic D 500 mm · Soft Close · bijela",
      ...tallLegs,
      ...ovenProfiles,
      "1 09956A1004 BLUM TIP-ON za vrata dugi, svijetlo bijeli, s magnetom – iznad mikrovalne",
      "2 BLUM CLIP top šarka bez opruge za TIP-ON vrata",
      "2 BLUM podložna pločica za TIP-ON vrata",
    ],
  ],
  [
    // 596 × 370 × 18 mm weigh 2.86 kg, on 374 mm: LF 1069
    { model: "HIGH_OVEN", drawerSystem: "fds", topDoorType: "flap" },
    [
      "2 10006623250 FDS Classic D 500 mm · Soft Close · bijela",
      ...tallLegs,
      "1 20K2E00.06 BLUM AVENTOS HK-S spremnik energije – 20K2E00.06",
      "2 09175H3100 BLUM HK-S prihvat fronte – pločica CLIP 3100",
    ],
  ],
  [
    // nothing is left above the appliances for a door
    { model: "HIGH_OVEN", ovenHorizontalGola: "LC", drawerSystem: "fds", height: 1742 },
    ["2 10006623250 FDS Classic D 500 mm · Soft Close · bijela", ...tallLegs, ...ovenProfiles],
  ],
  [
    { model: "GOLA_DISHWASHER", height: 777 },
    ["2 Lamelo keks", "2 SPAX 3,5 × 50", "600 GOLA CLAP'N'FIT L profil", "2 Nosač GOLA L profila"],
  ],
] as [Partial<CabinetItem>, string[]][]) {
  // The rows show what a choice replaces. Shelf supports come four to a shelf, so two shelves need
  // 8. Behind horizontal profiles the oven unit's top door gets a TIP-ON and hinges without a
  // spring in place of the usual set.
  test(`hardware of ${JSON.stringify(change)}`, () => {
    const lines = listOf(change).hardware;
    // Lines without an article code show just quantity and name. The code is put in only when
    // there is one, so that no stray blank or "undefined" enters the text.
    assert.deepEqual(
      lines.map(({ qty, code, name }) => `${qty} ${code ? `${code} ` : ""}${name}`),
      hardware,
    );
  });
}

/*
 * Checks wardrobes from the palette through what they produce: cut boards, bought hardware, drawn
 * boards, part keys and stored form values. Each sample starts from one of the palette's kinds and
 * gets a few changed properties, so the expected sizes rest on the defaults there, such as 1800
 * high, 500 deep and 80 mm legs. Tests of stacked units also pass the neighbours into the context,
 * because doors, locks and side panels depend on them.
 */
import { describe, expect, test } from "vitest";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import {
  type AnyWardrobe,
  boughtOf,
  cutOf,
  drawnOf,
  enter,
  fieldOf,
  fromPalette,
} from "../../../../tests/samples/sampleWardrobes";
import { elementPartList } from "../../../partlists/elementPartList";
import { itemVerticalRange } from "../../../workspace/itemFootprint";
import { needsMeasuring } from "../../../workspace/selectionEnvelope";
import { elementPartTags } from "../../parts/partTagging";
import { splitEdgeTapes } from "../../parts/splitEdgeTapes";

type Change = Partial<AnyWardrobe>;
const lower = (change?: Change) => fromPalette("wardrobeLower", change);
const withDrawers = (change?: Change) => fromPalette("wardrobeLowerDrawers", change);
/**
 * 1880 is the default lower unit's 80 mm legs plus its 1800 body, so the top unit stands on it.
 */
const top = (change?: Change) => fromPalette("wardrobeTop", { y: 1880, ...change });
/**
 * Over the default width of 600, a drop of 300 is a slope of 0.5.
 */
const sloped = (change?: Change) =>
  lower({ wardrobeSlope: true, wardrobeSlopeDrop: 300, ...change });

describe("the part list", () => {
  test("of a new wardrobe", () => {
    // Bottom and ceiling are 600 − 2 × 18 = 564 wide. The sides are 480 deep because they start 20
    // behind the item's front, and the 3 mm back takes the bottom to 477. Each door is 4 less than
    // its half of the width and than the body's height.
    expect(cutOf(lower())).toEqual([
      "2 Bočna stranica 480×1800",
      "1 Pod 564×477",
      "1 Plafon 564×477",
      "1 Pomična polica 563×460",
      "1 Leđa elementa 585×1795",
      "2 Vrata 296×1796",
    ]);
    // The rod is counted in metres, 0.564 being the inside width.
    expect(boughtOf(lower({ accessory: "rod" }))).toEqual([
      "10 BLUM CLIP top BLUMOTION šarka 110°",
      "10 BLUM podložna pločica za šarku",
      "20 SPAX 3,5 × 17 za šarke",
      "20 SPAX 4 × 20 za podložne pločice",
      "0.564 Garderobni štap",
      "2 Nosač garderobne cijevi RT03",
      "4 Noga 423 80 mm",
      "16 SPAX 4 × 20 za noge",
      "8 Lamelo keks",
      "12 SPAX 3,5 × 50",
    ]);
  });

  test.each([
    ["W960 ST7", "ABS 1"],
    ["H1180 ST37", "ABS 1 H1180 ST37"],
  ])("orders the sides' front tape in the decor of fronts in %s", (frontMaterial, tape) => {
    const item = lower({ corpusMaterial: "W960 ST7", frontMaterial });
    const [sides] = elementPartList(item, contextOf(item))!.parts;
    // The first value is the front edge. Its tape names the decor when that differs from the
    // carcass' own; the other three edges stay the same.
    expect(Object.values(splitEdgeTapes(sides))).toEqual([tape, "MEL 0,4", "MEL 0,4", "MEL 0,4"]);
  });

  test("with drawers, a full back, a TOP board and a plinth", () => {
    const item = withDrawers({
      ...{ wardrobeFullBack: true, wardrobeTop: true, wardrobeBase: "plinth" },
      ...{
        drawerSystem: "axis-pro",
        wardrobeDrawerFronts: [240, 180],
        wardrobeDrawerDepths: [550, 380],
      },
    });
    // With a plinth the sides reach the floor, 1800 + 80 = 1880. The two fronts and their gaps
    // take 426 from the doors' 1796, leaving 1370. Drawer bottoms are 564 − 75 = 489 wide and 24
    // shorter than their runners: 426 for 450 and 326 for 350.
    expect(cutOf(item)).toEqual([
      "2 Bočna stranica 480×1880",
      "1 Pod 564×477",
      "1 Prednji gornji veznik ormara 564×100",
      "1 Pomična polica 563×440",
      "1 Puna leđa ormara 564×1782",
      "2 Vrata 296×1370",
      "1 Fronta ladice 1 596×240",
      "1 Dno AXIS PRO 1 489×426",
      "1 Leđa AXIS PRO D 1 477×199",
      "1 Fronta ladice 2 596×180",
      "1 Dno AXIS PRO 2 489×326",
      "1 Leđa AXIS PRO B 2 477×116",
      "1 Dodatni pod iznad gornje ladice 564×457",
      "1 Stražnji gornji veznik ormara 564×100",
      "1 TOP ormara 603×505",
      "1 Cokl ormara 564×80",
    ]);
    // Neither 550 mm runners fit, nor are 380 mm ones made.
    expect(boughtOf(item).filter((line) => /GTV|Nog/.test(line))).toEqual([
      "1 GTV AXIS PRO D 450 mm",
      "1 GTV AXIS PRO B 350 mm",
    ]);
    // The model shows the bottom at the same size as it is cut.
    expect(drawnOf(item, "Dno AXIS PRO 1")).toMatchObject([{ w: 489, d: 426 }]);
  });

  test.each<[Change, string[]]>([
    [{ wardrobeFullBack: true }, ["1 Puna leđa ormara 564×1764"]],
    [{ doorCount: 1 }, ["1 Vrata 596×1796"]],
    [{ width: 901 }, ["2 Vrata 446×1796"]],
    [
      { corpusConstruction: "B", wardrobeTop: true, wardrobeBase: "plinth" },
      ["2 Bočna stranica 480×1764", "1 Plafon 600×477", "1 Cokl ormara 600×80"],
    ],
  ])("with %j", (change, lines) => {
    // Lines not named in a row go unchecked. A full back stands between bottom and ceiling, 1800 −
    // 36 = 1764. In construction B the ceiling spans all 600 and the sides shrink to 1764 instead.
    expect(cutOf(lower(change))).toEqual(expect.arrayContaining(lines));
  });

  test("under a slope", () => {
    const item = sloped();
    // A sloped board's blank follows its higher end. The right side is 1500 at its outer face and
    // 18 × 0.5 = 9 more at its inner one, hence 1509. The ceiling is 564 × √1.25 + 9 = 639.57
    // long.
    expect(cutOf(item)).toEqual([
      "1 Desna bočna stranica 480×1509",
      "1 Lijeva bočna stranica 480×1800",
      "1 Pod 564×477",
      "1 Plafon 639.57×477",
      "1 Pomična polica 563×460",
      "1 Leđa elementa 585×1790.95",
      "1 Desna vrata 296×1645",
      "1 Lijeva vrata 296×1795",
    ]);
    // The side called right is the one at negative x, and a positive drop lowers it.
    expect(drawnOf(item, "Desna bočna stranica")).toMatchObject([{ x: -291, h: 1509 }]);
    // A negative drop lowers the left side instead: 1800 + 80 − 300 = 1580 at its outer face and
    // 1589 inside. The second part is that side and the fourth the ceiling.
    const mirrored = sloped({ wardrobeSlopeDrop: -300, wardrobeBase: "plinth" });
    const notes = elementPartList(mirrored, contextOf(mirrored))?.parts.map(({ note }) => note);
    expect(notes?.[1]).toBe("Lijevo 1580.0 mm · desno 1589.0 mm");
    expect(notes?.[3]).toBe("Nagib 26.57° · krajevi okomiti u sklopu");
  });

  // At 45° the bevelled ends take the board's thickness, and each length is √2 times the level one.
  test.each<[Change, string[]]>([
    [{}, ["1 Plafon 815.62×477", "1 Leđa elementa 585×1786.46"]],
    [{ corpusConstruction: "B" }, ["1 Plafon 866.53×477"]],
    [
      { wardrobeTop: true, wardrobeTopThickness: 25 },
      [
        "1 Prednji gornji veznik ormara 815.62×100",
        "1 Stražnji gornji veznik ormara 815.62×100",
        "1 TOP ormara 877.77×505",
      ],
    ],
  ])("under a slope of 45° with %j", (change, lines) => {
    // A drop as large as the width makes 45°. Thus the ceiling is 564 × √2 + 18 = 815.62 and the
    // 25 mm TOP board 603 × √2 + 25 = 877.77.
    const item = sloped({ wardrobeSlopeDrop: -600, ...change });
    expect(cutOf(item)).toEqual(expect.arrayContaining(lines));
  });

  test("has its grain as the model shows it, in the item's own decors", () => {
    const decors = { corpusMaterial: "U702 PM", frontMaterial: "W960 ST7" };
    const item = withDrawers({
      ...decors,
      frontGrain: "horizontal",
      corpusConstruction: "B",
      wardrobeTop: true,
    });
    const { parts } = elementPartList(item, contextOf(item))!;
    for (const [name, decor] of [
      ["Plafon", "U702 PM"],
      ["TOP ormara", "U702 PM"],
      ["Vrata", "W960 ST7"],
      ["Fronta ladice 1", "W960 ST7"],
    ]) {
      const line = parts.find((each) => each.name === name);
      // The list writes the grain in words and the model as a code, so each is checked in its own
      // form.
      expect(line).toMatchObject({ material: `${decor} 18 mm`, grain: "Vodoravno" });
      expect(drawnOf(item, name)[0].material).toEqual({ decor, grain: "horizontal" });
    }
  });
});

// Shelves are first spread over the whole body: one lies at 80 + 1800 / 2 = 980. When the lowest
// of them would meet the floor above the drawers, all are spread anew between 445 and 1880, which
// puts four of them 287 apart.
test.each([
  [1, [980]],
  // The lowest of four would lie at 440, in the floor above the drawers, whose middle is at 445.
  [4, [732, 1019, 1306, 1593]],
])("%i shelves above two drawers lie at %j", (shelfCount, heights) => {
  expect(drawnOf(withDrawers({ shelfCount }), "Pomična polica").map(({ y }) => y)).toEqual(heights);
});

// The lift is 650 high, or 100 less than a low body, and stands in its middle.
test.each<[Change, number[]]>([
  [{}, [1592.5]],
  [{ wardrobeSlope: true, wardrobeSlopeDrop: 200, shelfCount: 2 }, [1357.01, 1509.02]],
  [{ height: 700, shelfCount: 3 }, []],
])("with %j the shelves above a lift lie at %j", (change, heights) => {
  const item = lower(change);
  const withLift = lower({ ...change, accessory: "lift" });
  // In the first row the lift ends at 980 + 325 = 1305, and the shelf lies midway from there to
  // 1880, at 1592.5.
  const levels = drawnOf(withLift, "Pomična polica").map(({ y }) => Math.round(100 * y) / 100);
  expect(levels).toEqual(heights);
  // The form shows the shelves that were placed, so three chosen in the 700 high body read as 0.
  expect(fieldOf(withLift, "eShelfCount")?.value).toBe(String(heights.length));
  const keysOf = (each: AnyWardrobe) =>
    elementPartTags(each, contextOf(each))
      .filter(({ fxPartName }) => !fxPartName?.includes("polica"))
      .map(({ partKey }) => partKey);
  // A lift may displace shelves, but the keys of all other parts must stay as they are without it.
  expect(keysOf(withLift)).toEqual(keysOf(item));
});

describe("doors that include the top unit", () => {
  // The pattern leaves out "Desna vrata", so a sloped wardrobe is represented by its left door
  // alone.
  const doorsAndLocks = (item: AnyWardrobe, ...others: AnyWardrobe[]) => {
    const context = contextOf(item, ...others);
    const lines = [...cutOf(item, context), ...boughtOf(item, context)];
    return lines.filter((line) => /^\d+ (Vrata|Lijeva vrata|HB-01)/.test(line));
  };
  const ownDoors = ["2 Vrata 296×496", "1 HB-01 bravica za vrata, nikal"];

  test.each<[string, Change, Change, string, string[]]>([
    ["cover it within 30 mm", {}, { x: 30 }, "2 Vrata 296×2296", []],
    ["miss it further away", {}, { x: 30.1 }, "2 Vrata 296×1796", ownDoors],
    [
      "cover it above a level slope",
      { wardrobeSlope: true, wardrobeSlopeDrop: 0 },
      {},
      "1 Lijeva vrata 296×2296",
      [],
    ],
    ["end at a TOP board", { wardrobeTop: true }, {}, "2 Vrata 296×1796", ownDoors],
    [
      "end at a slope",
      { wardrobeSlope: true, wardrobeSlopeDrop: 300 },
      {},
      "1 Lijeva vrata 296×1795",
      ownDoors,
    ],
  ])("%s", (_, lowerChange, topChange, lowerDoors, topDoors) => {
    const below = lower({ doorsIncludeTop: true, ...lowerChange });
    const above = top({ vtSimpleLock: "yes", ...topChange });
    // Doors that cover both units are 1800 + 500 − 4 = 2296 high. The top unit then lists neither
    // doors nor lock, although its own lock is switched on.
    expect(doorsAndLocks(below, above)).toEqual([lowerDoors]);
    expect(doorsAndLocks(above, below)).toEqual(topDoors);
    const { wardrobeTop, wardrobeSlopeDrop } = lowerChange;
    // A drop of 0 counts as level, so the choice stays open there. A top unit that is too far away
    // doesn't disable it either.
    expect(fieldOf(below, "eDoorsIncludeTop")?.disabled).toBe(!!(wardrobeTop || wardrobeSlopeDrop));
  });

  test("leave a second top unit its own", () => {
    const stack = [lower({ doorsIncludeTop: true }), top()];
    // Both top units are equally near in plan, so the lower one at 1880 is taken and this one at
    // 2380 keeps its doors.
    expect(doorsAndLocks(top({ id: "second", y: 2380 }), ...stack)).toEqual(["2 Vrata 296×496"]);
  });
});

test("a top unit without a shelf count has no shelf, and its parts keep their stored keys", () => {
  const item = top({ shelfCount: undefined });
  expect(cutOf(item).join()).not.toContain("polica");
  const keys = elementPartTags(item, contextOf(item)).map(({ partKey }) => partKey);
  // The first four keys belong to the sides, bottom and ceiling. The back and two doors remain,
  // yet the first of their keys is a shelf's, because one shelf is still counted and moves the
  // names along by one.
  expect(keys.slice(4)).toEqual(["pomicna-polica-1", "le-a-elementa-1", "vrata-1-1"]);
});

describe("decorative side panels", () => {
  const panelsOf = (item: AnyWardrobe, ...others: AnyWardrobe[]) =>
    drawnOf(item, "Dupla bočna stranica", contextOf(item, ...others)).map(({ x, h, d }) => [
      x,
      h,
      d,
    ]);
  const tall = {
    height: 2200,
    dbsSide: "both",
    dbsIncludeTop: true,
    frontMaterial: "H1145 ST10",
  } as const;

  test("include the top unit where a sheet is long enough", () => {
    // The panels stand outside the 600 wide body, at 300 + 9. Their height is 80 + 2200 + 500 =
    // 2780. The top unit's `y` of 1880 doesn't matter, since units are matched in plan.
    expect(panelsOf(lower(tall), top())).toEqual([
      [309, 2780, 523],
      [-309, 2780, 523],
    ]);
    expect(panelsOf(top(), lower(tall))).toEqual([]);
  });

  test("else the top unit lists the upper pieces that it lacks, in the lower unit's decor", () => {
    // One millimetre more would make the panel 2781, which is too long for a sheet, so the lower
    // unit's panels end at 2280.
    const [below, above] = [lower(tall), top({ height: 501, dbsSide: "left" })];
    expect(panelsOf(below, above)).toEqual([
      [309, 2280, 523],
      [-309, 2280, 523],
    ]);
    // One piece is the top unit's own left panel in its own decor; the other fills the side where
    // it has none.
    expect(elementPartList(above, contextOf(below, above))?.parts.slice(-2)).toMatchObject([
      { qty: 1, w: 523, h: 501, material: "W960 ST7 18 mm" },
      { qty: 1, w: 523, h: 501, material: "H1145 ST10 18 mm" },
    ]);
  });

  test("follow a slope", () => {
    // The heights are those of the body's outer edges, 80 + 1800 and 300 less, though the panels
    // stand beyond them.
    expect(panelsOf(sloped({ dbsSide: "both" }))).toEqual([
      [309, 1880, 523],
      [-309, 1580, 523],
    ]);
  });
});

describe("the form", () => {
  // The total height is what the form keeps: 2400 − 100 − 18 leaves a body of 2282, and a 150 mm
  // leg turns 1800 into 1730. In the last row the doors are 1013 − 4 = 1009 high, just enough for
  // a lock measured from the bottom.
  test.each<[AnyWardrobe, Record<string, string>, Change]>([
    [lower(), { eHeight: "2400", eLeg: "100", eWardrobeTop: "true" }, { height: 2282 }],
    [lower({ wardrobeTop: true }), { eWardrobeTopThickness: "25,5" }, { height: 1792.5 }],
    [lower(), { eSupportModel0: "10114100202" }, { height: 1730, legHeight: 150 }],
    [lower({ doorCount: 1 }), { eWidth: "601" }, { doorCount: 2 }],
    [
      sloped({ width: 1000, legHeight: 100 }),
      { eWardrobeLeftHeight: "2000", eWardrobeRightHeight: "2400" },
      { height: 2300, wardrobeSlopeDrop: 400 },
    ],
    [
      withDrawers(),
      { eWardrobeDrawerCount: "3", eWdFront2: "250" },
      { wardrobeDrawerFronts: [180, 180, 250] },
    ],
    [
      lower({ height: 1013 }),
      { eVtLock: "yes", eVtLockReference: "bottom" },
      { vtLockReference: "bottom" },
    ],
  ])("stores %#", (item, entries, stored) => {
    expect(enter(item, entries)).toMatchObject(stored);
  });

  // At the limits, 116 less 80 mm legs leaves exactly the 36 of two boards, and a width of 36
  // leaves no inside. Field `eWdFront1` counts from 0, so its message names drawer 2. A height of
  // 1378 leaves doors of 1008 above the drawers, one too few for the lock.
  test.each<[AnyWardrobe, Record<string, string>, string]>([
    [lower(), { eHeight: "116" }, "Ukupna visina mora ostaviti više od 36 mm"],
    [lower({ wardrobeTop: true }), { eWardrobeTopThickness: "0" }, "Upiši ispravnu debljinu"],
    [sloped(), { eWardrobeLeftHeight: "110" }, "Provjeri obje visine stranica."],
    [sloped(), { eWidth: "36" }, "Širina mora ostaviti prostor za kosi strop."],
    [sloped(), { eFrontStyle: "alu" }, "Za kosu frontu odaberi klasična vrata"],
    [
      sloped({ wardrobeSlopeDrop: 1730, shelfCount: 0 }),
      { eLeg: "100" },
      "Na nižoj strani mora ostati",
    ],
    [
      withDrawers({ shelfCount: 0 }),
      { eHeight: "440" },
      "Mjera mora ostaviti prostor za sve dijelove",
    ],
    [withDrawers(), { eDepth: "300" }, "Mjera mora ostaviti prostor za korpus i vodilice"],
    [withDrawers(), { eWdFront1: "80" }, "Fronta ladice 2 preniska je za odabranu ladicu."],
    // The wardrobe is high enough, but its doors above the drawers are not.
    [
      withDrawers({ height: 1378 }),
      { eVtLock: "yes", eVtLockReference: "bottom" },
      "Vrata su preniska",
    ],
  ])("refuses %#", (item, entries, refusal) => {
    expect(() => enter(item, entries)).toThrow(refusal);
  });
});

test("the workspace counts the TOP board", () => {
  const item = lower({ wardrobeTop: true, wardrobeTopThickness: 25 });
  // From the floor: 80 + 1800 + 25.
  expect(itemVerticalRange(item)).toEqual([0, 1905]);
  expect([item, lower()].map(needsMeasuring)).toEqual([true, false]);
});

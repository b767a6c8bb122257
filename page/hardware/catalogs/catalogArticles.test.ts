/*
 * Runs the catalogue lookups against the project's own data: Forest Agram articles, GTV drawer
 * sets, casters, legs, wardrobe rods and HOME BOX frames. Several groups loop over a table of
 * inputs and expected results, with one test for each row. Where a row expects an empty code, no
 * article may be found. The HOME BOX tests build their items through a helper that works out the
 * height first, because the layout hangs everything from it.
 */
import { expect, test } from "vitest";
import type { HardwareLine } from "../../elements/partListRecords";
import type { CatalogAccessoryItem } from "../../shell/project/projectRecord";
import { matchAxisProArticle } from "../prices/matchAxisProArticle";
import {
  type ForestCodeContext,
  resolveForestCatalogCode,
} from "../prices/resolveForestCatalogCode";
import { wardrobeRodHardware } from "../wardrobeRod";
import { axisProDrawerCatalog } from "./axisProArticles";
import {
  basketModelCatalog,
  buildCatalogAccessoryPartList,
  homeboxAccessoryHeight,
  homeboxFrameLayout,
} from "./basketModelCatalog";
import { casterPairFor65 } from "./forestHardwareCatalog";
import { chestLevelingLeg } from "./furnitureLegCatalog";

/**
 * The empty code leaves only the name to search by, and the unusual status shows whether a lookup
 * keeps what the line already says.
 */
const line = {
  supplier: "Iverpan",
  code: "",
  name: "",
  qty: 1,
  unit: "set",
  status: "svoj status",
};
const centralLock = "Centralna bravica s ključem i spojna šipka za sve ladice";
/**
 * Both values are the largest in the table that still bring the lock: 5 drawers or a body of 601
 * find nothing.
 */
const pedestal = { drawerCount: 4, bodyHeight: 600 };

// Near misses stand beside the hits: letter case counts in a name, a leg height may be text, and a
// runner set needs a length and colour that exist together.
for (const [name, context, code] of [
  [centralLock, pedestal, "10003240500"],
  [centralLock, { ...pedestal, drawerCount: 5 }, ""],
  [centralLock, { ...pedestal, bodyHeight: 601 }, ""],
  [centralLock, {}, ""],
  ["Bravica za ladicu", {}, "10003240000"],
  ["bravica za ladicu", {}, ""],
  ["Nogica namještaja", { legHeight: "80" }, "10014101050"],
  ["Nogica namještaja", { legHeight: 70 }, ""],
  ["FDS SLIM A+ 450 mm", { drawerColor: "anthracite" }, "10006634375"],
  ["FDS SLIM B 400 mm", { drawerColor: "white" }, "10006634120"],
  ["FDS SLIM B 400 mm", { drawerColor: "grey" }, ""],
  ["FDS SLIM B 320 mm", { drawerColor: "white" }, ""],
] as [string, ForestCodeContext, string][]) {
  test(`"${name}" ${JSON.stringify(context)} is article "${code}"`, () => {
    const found = resolveForestCatalogCode({ ...line, name }, context);
    // A miss must hand back the line with its own supplier and status, not a half-filled article.
    if (code === "") expect(found).toEqual({ ...line, name });
    else expect(found).toMatchObject({ code, supplier: "Forest Agram", catalogConfirmed: true });
  });
}

// The supplier decides whether a known code is taken over: "Nije odabran" gives way to Forest
// Agram, while GTV stays and the same code is not confirmed.
for (const [change, expected] of [
  [
    { code: "10014101040", supplier: "Nije odabran" },
    {
      supplier: "Forest Agram",
      catalogSource: "Forest Katalog 2025, 15.19",
      status: "svoj status",
    },
  ],
  [
    { code: "10010402300", supplier: "FA" },
    { supplier: "FA", catalogConfirmed: undefined },
  ],
  [
    { code: "10014101040", supplier: "GTV" },
    { supplier: "GTV", catalogConfirmed: undefined },
  ],
  [{ code: "10014610170", supplier: "" }, { catalogSource: "Forest webshop" }],
] as [Partial<HardwareLine>, Partial<HardwareLine>][]) {
  test(`code ${change.code} of "${change.supplier}"`, () => {
    const found = resolveForestCatalogCode({ ...line, ...change });
    for (const [field, value] of Object.entries(expected)) {
      // Comparing field by field lets an expected undefined pass when the field is absent, too;
      // toMatchObject would demand that it exists.
      expect(found[field as keyof HardwareLine], field).toBe(value);
    }
  });
}

test("only pedestals on 65 mm casters have a pair of their own", () => {
  expect(casterPairFor65("65")?.map(({ code, qty }) => [code, qty])).toEqual([
    ["10002305220", 2],
    ["10002305230", 2],
  ]);
  // A missing height becomes NaN in Number(), so it ends in null just like 64 and 0.
  expect([64, 0, undefined].map(casterPairFor65)).toEqual([null, null, null]);
});

// Importing the leg catalogue already throws if the leg's id is gone, so only its height is left
// to check.
test("chests stand 17 mm above the floor", () => {
  expect(chestLevelingLeg.height).toBe(17);
});

// The rod's quantity is its length in metres, 964 mm giving 0.964. Another accessory, a zero
// length or a pedestal each suffice to bring no lines.
for (const [accessory, length, model, bought] of [
  ["rod", 964, "WARDROBE", [0.964, 2]],
  ["lift", 964, "WARDROBE", []],
  ["rod", 0, "WARDROBE", []],
  ["rod", 964, "WARDROBE_PEDESTAL", []],
] as const) {
  test(`"${accessory}" of ${length} mm in ${model} brings ${bought.length} lines`, () => {
    expect(wardrobeRodHardware(accessory, length, model).map(({ qty }) => qty)).toEqual(bought);
  });
}

// Names match in any letter case but need "GTV". A code already on the line wins over the name and
// keeps its spelling: the last row stays "voaxpkpl350b", although the first finds VOAXPKPL350B1
// for the same name.
for (const [change, drawerColor, code] of [
  [{ name: "GTV AXIS PRO B 350 mm" }, undefined, "VOAXPKPL350B1"],
  [{ name: "gtv axis pro push to open c 450 mm" }, "anthracite", "VOAXPP20450C"],
  [{ name: "GTV AXIS PRO Push to Open A 250 mm" }, undefined, ""],
  [{ name: "AXIS PRO C 450 mm" }, undefined, ""],
  [{ name: "GTV AXIS PRO B 350 mm" }, "grey", ""],
  [{ name: "Ladica", code: "VOAXPKPL45069" }, "white", "VOAXPKPL45069"],
  [{ name: "GTV AXIS PRO B 350 mm", code: "voaxpkpl350b" }, undefined, "voaxpkpl350b"],
] as const) {
  test(`${JSON.stringify(change)} in ${drawerColor} is set "${code}"`, () => {
    expect(matchAxisProArticle({ ...line, ...change }, { drawerColor }).code).toBe(code);
  });
}

const unpriced = axisProDrawerCatalog.find(({ mpc }) => mpc === null);
// Skipped once every set in the data has a price, so the non-null assertion below is reached only
// when one was found.
test.skipIf(!unpriced)("a set without a known price says nothing about one", () => {
  const match = matchAxisProArticle({ ...line, code: unpriced!.code });
  expect(match).toMatchObject({ supplier: "Eurolam", catalogConfirmed: true });
  expect([match.unitPrice, match.priceConfirmed, match.priceSource]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

/**
 * Height is set last and overrides any in `change`; it is the greater of the frame's height and
 * that of the chosen insert.
 */
function frame(code: string, change: Partial<CatalogAccessoryItem> = {}) {
  const item: CatalogAccessoryItem = {
    id: "okvir",
    type: "catalogAccessory",
    catalogModelId: `basket_homebox_${code}`,
    ...change,
  };
  return { ...item, height: homeboxAccessoryHeight(item) };
}

// Holders share the width left after 32 mm at each side: 564 - 64 = 500. The first of six stands
// at (0.5 / 6 - 0.5) * 500 = -208.3, the second at -125, and the rest mirror them about the
// centre.
test("six trouser holders spread over a frame of 600 and are bought in one line", () => {
  const item = frame("10009702010", { width: 564, depth: 455, frameInsertCode: "10009702500" });
  const [drawn, ...holders] = homeboxFrameLayout(item)!;
  expect(drawn.center).toEqual({ x: 0, y: 38, z: 0 });
  expect(holders.map(({ center }) => Math.round(center.x))).toEqual([
    -208, -125, -42, 42, 125, 208,
  ]);
  expect(
    buildCatalogAccessoryPartList(item)?.hardware.map(({ name, qty, unit }) => [name, qty, unit]),
  ).toEqual([
    ["HOME BOX okvir 600", 1, "gar"],
    ["HOME BOX držač hlača", 6, "kom"],
  ]);
});

test("a basket hangs in its own frame only", () => {
  const item = frame("10009702020", { frameInsertCode: "10009702320" });
  expect(item.height).toBe(145);
  // Frame and basket both have their top at 145, so the centres are 145 - 76 / 2 = 107 and 145 -
  // 145 / 2 = 72.5.
  expect(homeboxFrameLayout(item)?.map(({ center }) => center.y)).toEqual([107, 72.5]);
  // This basket names another frame as compatible, so it is not chosen and the height falls back
  // to the frame's own 76.
  expect(frame("10009702020", { frameInsertCode: "10009702300" }).height).toBe(76);
});

test("what Forest Agram does not sell is listed by its name alone", () => {
  const coded = basketModelCatalog.filter(({ kind, name }) => {
    const item = { id: "1", type: "catalogAccessory", catalogModelId: kind } as const;
    const [line] = buildCatalogAccessoryPartList(item)!.hardware;
    // With a string, toMatch looks for a substring: the listed name is the model's name cut at " ·
    // ".
    expect(name).toMatch(line.name);
    return line.code !== "";
  });
  // Comparing sets proves two things: no kitchen model has a code, and at least one wardrobe model
  // does.
  expect(new Set(coded.map(({ category }) => category))).toEqual(new Set(["wardrobe"]));
});

/*
 * Checks which colours and spacings a handle model is offered in, how an unsuitable choice is
 * corrected, and which handles are bought for a unit's fronts. The cases start from one plain
 * cabinet and override its handle fields. One test takes its handle from the catalogue itself and
 * depends on what the data holds.
 */
import { expect, test } from "vitest";
import {
  canHaveHandle,
  type HandleFields,
  handleArticleFor,
  handleColorsFor,
  handleHardwareLine,
  handleSpacingsFor,
  normalizeHandleChoice,
} from "../../elements/units/handles";
import { handleCatalog } from "./handleCatalog";

const unit: HandleFields = { type: "cabinet", model: "DOOR" };
const size = { w: 596, h: 716 };
/**
 * Only the two doors should count: the fixed front shares their group and the carcass panel their
 * size, so a looser filter would give 3 or 4 instead of 2.
 */
const fronts = [
  { group: "Fronte", name: "Vrata", qty: 2, ...size },
  { group: "Fronte", name: "Fiksna fronta", qty: 1, ...size },
  { group: "Korpus", name: "Pod", qty: 1, ...size },
];

test("what each handle is offered in", () => {
  const offered = (handleModel: string) => [
    handleColorsFor({ ...unit, handleModel }),
    handleSpacingsFor({ ...unit, handleModel }),
  ];
  // Order is compared as well: colours as the catalogue lists them, spacings ascending.
  expect(offered("madrid")).toEqual([
    ["black", "gold"],
    [128, 160, 192, 224, 320, 448],
  ]);
  expect(offered("torino")[0]).toEqual(["black", "inox", "gold"]);
  expect(offered("torino")[1]).not.toContain(128);
  expect(offered("reling")[1]).toHaveLength(14);
  expect(offered("ukopna-oval")[1]).toEqual([64]);
});

// "lprofil" turns into "torino", which has no spacing of 128 and so gets 116, while 500 is kept.
// Colours and spacings that a model lacks are replaced, as white and 999 are for "milano"; a valid
// choice stays untouched.
for (const [choice, expected] of [
  [{ handleModel: "lprofil", handleSpacing: 128 }, ["torino", "black", 116]],
  [{ handleModel: "lprofil", handleColor: "gold", handleSpacing: 500 }, ["torino", "gold", 500]],
  [{ handleModel: "milano", handleColor: "white", handleSpacing: 999 }, ["milano", "chrome", 128]],
  [{ handleModel: "reling", handleColor: "white", handleSpacing: 32 }, ["reling", "white", 32]],
] as [Partial<HandleFields>, unknown[]][]) {
  test(`${JSON.stringify(choice)} becomes ${expected}`, () => {
    // The choice is corrected in place, so each case needs a copy to leave the shared `unit` as it
    // was.
    const item = { ...unit, ...choice };
    normalizeHandleChoice(item);
    expect([item.handleModel, item.handleColor, item.handleSpacing]).toEqual(expected);
  });
}

test("handles are bought for every front that opens", () => {
  const line = (choice: Partial<HandleFields>) =>
    handleHardwareLine({ ...unit, ...choice }, fronts);
  // No colour or spacing is given here, so the article found also fixes the defaults.
  expect(line({ handleModel: "reling" })).toMatchObject({
    code: "10007650836",
    qty: 2,
    supplier: "Forest Agram",
    catalogConfirmed: true,
  });
  // no article of that colour
  expect(line({ handleModel: "gumb", handleColor: "white" })).toMatchObject({
    name: "Gumb",
    supplier: "",
    catalogConfirmed: false,
  });
  // Push-to-open fronts, GOLA units and units without a handle model buy nothing, which is null
  // and not a line of quantity 0.
  expect(line({ handleModel: "reling", openingType: "tipon" })).toBeNull();
  expect(line({ handleModel: "reling", model: "GOLA_DOOR" })).toBeNull();
  expect(line({})).toBeNull();
  const square = { ...unit, handleModel: "ukopna-square", handleColor: "gold", handleSpacing: 320 };
  expect(handleArticleFor(square)?.code).toBe("HR015501131");
});

const uncoded = handleCatalog.find(({ code }) => code === "");
// Runs only while the catalogue holds a handle with an empty code.
test.skipIf(!uncoded)("a handle whose code nobody knows is not confirmed", () => {
  const { model, color, spacing, name } = uncoded!;
  const choice = { handleModel: model, handleColor: color, handleSpacing: spacing };
  expect(handleHardwareLine({ ...unit, ...choice }, fronts)).toMatchObject({
    name,
    code: "",
    catalogConfirmed: false,
  });
});

// The two chests differ in their drawer system alone, so that is what decides.
test("chests take handles on FDS Slim drawers only", () => {
  const chest = { ...unit, model: "KOMODA_LADICE" };
  expect(canHaveHandle({ ...chest, drawerSystem: "fds-slim" })).toBe(true);
  expect(canHaveHandle({ ...chest, drawerSystem: "axis-pro-tipon" })).toBe(false);
});

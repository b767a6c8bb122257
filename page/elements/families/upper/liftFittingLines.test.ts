/*
 * Checks the purchase lines that liftFittingLines gives for a wall unit with flaps. Each case
 * changes a few fields of one 500 mm high sample unit, lets flapLayout work out the flaps of the
 * changed unit, and looks at the resulting lines, mostly as short texts of quantity and code.
 * Unless a case sets a weight, it is estimated from the size of the front, so the expected codes
 * depend on the sample's width as well as on the ranges.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { wallUnit } from "../../../../tests/samples/sampleUnits";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { liftFittingLines } from "./liftFittingLines";
import { flapLayout } from "./upperFronts";

const unit: CabinetItem = { ...wallUnit, model: "UPPER_FLAP", height: 500 };

/**
 * The flaps are laid out after the change, because height decides how many there are and HF
 * narrows the gap between them. flapLayout gives null for a model without flaps, so the assertion
 * stops such a sample early.
 */
const linesOf = (change: Partial<CabinetItem>) => {
  const item = { ...unit, ...change };
  const flaps = flapLayout(item);
  assert.ok(flaps);
  return liftFittingLines(item, flaps);
};
/**
 * A line without a code is shown by its name, which is where the reason of an impossible fitting
 * stands.
 */
const texts = (change: Partial<CabinetItem>) =>
  linesOf(change).map(({ qty, code, name }) => `${qty} ${code || name}`);

for (const [change, expected] of [
  // 596 × 496 × 18 mm weigh 3.83 kg: LF 1916
  [{}, ["1 20K2E00.06", "2 09175H3100"]],
  [{ openingType: "tipon" }, ["1 20K2E00T06", "2 09175H3100", "1 09956A1004"]],
  [{ liftSystem: "HK" }, ["1 22K2710", "1 20S4200", "1 22K8000"]],
  [
    { liftSystem: "HK", frontStyle: "alu", handleWeightKg: 2 },
    ["1 22K2910", "1 20S4200A", "1 22K8000"],
  ],
  [{ liftSystem: "HK", height: 400, frontWeightKg: 18 }, ["1 22K2910", "1 20S4200", "1 22K8000"]],
  [
    { liftSystem: "HK", height: 400, frontWeightKg: 18.01 },
    [
      "0 BLUM HK top: Dva HK top mehanizma podržavaju najviše 18 kg fronte; potreban zaseban projektni proračun",
    ],
  ],
  [
    // two flaps: each closes half of the unit and has its own fittings; 300 mm × 2.27 kg: LF 681
    { height: 600 },
    ["2 20K2C00.06", "4 09175H3100"],
  ],
  // 350 mm × 2.67 kg: LF 935
  [{ liftSystem: "HK", height: 700 }, ["2 22K2510", "2 20S4200", "2 22K8000"]],
  [
    // what can't be had is not had twice
    { height: 1300 },
    ["0 BLUM HK-S: HK-S: visina korpusa najviše 600 mm"],
  ],
  [
    { liftSystem: "XS", height: 700, openingType: "tipon" },
    [
      "4 20K1101T",
      "4 20K5101",
      "4 20K4101",
      "2 956.1004",
      "4 BLUM CLIP top šarka bez opruge za TIP-ON vrata",
      "4 BLUM podložna pločica za TIP-ON vrata",
      "8 SPAX 3,5 × 17 za šarke",
      "8 SPAX 4 × 20 za podložne pločice",
    ],
  ],
  [
    { liftSystem: "XS", frontWeightKg: -1, frontStyle: "none" },
    ["0 HK-XS: Nevaljane mjere ili težina fronte"],
  ],
  [
    // 2 × 2.60 kg on 700 mm
    { liftSystem: "HF", height: 700, width: 600 },
    [
      "1 BLUM AVENTOS HF – odabrati spremnik prema LF 3643",
      "1 09020F800B",
      "1 BLUM AVENTOS HF teleskopske poluge – odgovarajuća izvedba prema visini",
      "2 0970T5550T",
      "2 0978Z5500T",
    ],
  ],
  [
    // One flap of 3.72 kg on 500 mm: nothing joins it to another.
    { liftSystem: "HF", height: 500, width: 600 },
    [
      "1 BLUM AVENTOS HF – odabrati spremnik prema LF 1862",
      "1 09020F800B",
      "1 BLUM AVENTOS HF teleskopske poluge – odgovarajuća izvedba prema visini",
      "2 0970T5550T",
    ],
  ],
  [{ liftSystem: "HL", height: 700 }, ["2 Blum HL okov za otklopna vrata"]],
] as [Partial<CabinetItem>, string[]][]) {
  test(`fittings of a flap ${JSON.stringify(change)}`, () => {
    assert.deepEqual(texts(change), expected);
  });
}

test("with two fittings the ranges of HK-XS double, and the strongest unit is taken", () => {
  // The LF of 1916 lies in both 1000–3000 and 1600–3600, the doubled ranges of the last two units.
  assert.equal(linesOf({ liftSystem: "XS" })[0].code, "20K1501");
  // A single fitting reaches only 1800, so the first line carries the reason instead of a code.
  assert.equal(linesOf({ liftSystem: "XS", hkxsSides: 1 })[0].name.slice(0, 6), "HK-XS:");
});

test("a fitting that does not exist is marked for the papers", () => {
  assert.deepEqual(
    [{}, { height: 1300 }].map((change) => linesOf(change)[0].impossible ?? false),
    [false, true],
  );
});

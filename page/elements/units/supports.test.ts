/*
 * Checks the choice of legs and casters from the offer to the finished hardware list. Options are
 * built from a few price rows and the real catalogue, and default lists from the helpers that
 * supply an element's own legs and casters. These shared fixtures then go through mode, options,
 * form rows, validation and the final replacement.
 */
import { expect, test } from "vitest";
import { casterPairFor65 } from "../../hardware/catalogs/forestHardwareCatalog";
import { legAndFixingLines } from "../lines/legLines";
import type { ElementPartList, HardwareLine } from "../partListRecords";
import {
  applySupportSelection,
  currentSupportRows,
  type SupportRow,
  supportMode,
  supportOptions,
  validateSupportRows,
} from "./supports";

const leg65 = "10014101040";
const leg80 = "10014101050";
const looseLeg = "10014101100";
const legSet = "10014101800";
const caster = "10002305220";
const casterWithBrake = "10002305230";

/**
 * An empty `Naziv` makes the option fall back to the catalogue's name.
 */
const row = (code: string, price = "") => ({ Šifra: code, Naziv: "", "Cijena EUR": price });
const legs = supportOptions(
  "legs",
  [leg65, leg80, looseLeg, legSet].map((code) => row(code)),
);
const casters = supportOptions("casters", [row(caster, "12,50"), row(casterWithBrake, "abc")]);

const listOf = (hardware: HardwareLine[]): ElementPartList => ({ code: "", parts: [], hardware });
const unit = { type: "cabinet", model: "DOOR", legHeight: 65 } as const;
const pedestal = { ...unit, model: "WARDROBE_PEDESTAL", pedestalBase: "casters" };
const onLegs = listOf(legAndFixingLines(65));
const onCasters = listOf(casterPairFor65(65)!);

// Each null case breaks one condition: a plinth under a pedestal, no leg height, no support line
// in the list, or a type that offers no choice.
test("who may choose legs or casters", () => {
  for (const [item, list, mode] of [
    [unit, onLegs, "legs"],
    [pedestal, onCasters, "casters"],
    [{ ...pedestal, pedestalBase: "plinth" }, onCasters, null],
    [{ ...unit, legHeight: 0 }, onLegs, null],
    [unit, listOf([]), null],
    [{ ...unit, type: "bedFrame" }, onLegs, null],
  ] as const) {
    expect(supportMode(item, list)).toBe(mode);
  }
});

test("only articles of the price book are offered, with their mounting height", () => {
  // The result follows the catalogue's order, not that of the price rows, so the caster with the
  // brake comes first. Its price "abc" can't be parsed and becomes null, yet the article is still
  // offered.
  expect(casters.map(({ height, price }) => [height, price])).toEqual([
    [65, null],
    [65, 12.5],
  ]);
  expect(legs.find(({ code }) => code === legSet)?.piecesPerUnit).toBe(4);
  expect(supportOptions("legs", [])).toEqual([]);
});

test("the form starts with what the element brings, and that passes its own check", () => {
  const own = currentSupportRows(pedestal, onCasters, casters);
  expect(own.map(({ qty }) => qty)).toEqual([2, 2]);
  expect(validateSupportRows(own, casters)).toBe("");
  expect(currentSupportRows(unit, onLegs, legs)).toEqual([{ code: leg65, qty: 4 }]);
  // Without a matching option the row keeps the quantity of the element's own line, but its code
  // becomes the placeholder.
  expect(currentSupportRows(unit, onLegs, [])).toEqual([{ code: "__default", qty: 4 }]);
});

// The checks run in this order: quantities, at least one chosen row, known articles, equal
// heights. The placeholder passes the first two and fails at the third, as no option has its code.
for (const [rows, message] of [
  [[{ code: leg65, qty: 2.5 }], "Upiši cijelu količinu od 0 do 100."],
  [[{ code: leg65, qty: 101 }], "Upiši cijelu količinu od 0 do 100."],
  [[{ code: "", qty: 0 }], "Odaberi barem jednu nogicu ili kotač."],
  [[{ code: "__default", qty: 3 }], "Odaberi model i cijelu količinu od 1 do 100."],
  [
    [
      { code: leg65, qty: 2 },
      { code: leg80, qty: 2 },
    ],
    "Odabrani kotači moraju imati jednaku ugradbenu visinu.",
  ],
] satisfies [SupportRow[], string][]) {
  test(`${JSON.stringify(rows)} is refused`, () => {
    expect(validateSupportRows(rows, legs)).toBe(message);
  });
}

const screws = "SPAX 4 × 20 za noge";

// Screws are four per leg, so 6 legs give 24 and 2 + 3 give 20. An unknown code fails validation,
// which leaves the default 4 legs and 16 screws. Null means that the screw line is gone.
for (const [what, rows, chosen, screwCount] of [
  ["more legs need more screws", [{ code: leg65, qty: 6 }], { [leg65]: 6 }, 24],
  ["a leg with its own fixing needs none", [{ code: looseLeg, qty: 4 }], { [looseLeg]: 4 }, null],
  [
    "rows of one article count together",
    [
      { code: leg80, qty: 2 },
      { code: leg80, qty: 3 },
    ],
    { [leg80]: 5 },
    20,
  ],
  ["an article that is gone leaves the list alone", [{ code: "1", qty: 4 }], { [leg65]: 4 }, 16],
] satisfies [string, SupportRow[], Record<string, number>, number | null][]) {
  test(what, () => {
    // The mode has to equal what `supportMode` finds for the unit, or the list would come back
    // unchanged. `previousHeight` plays no part in the result.
    const supportSelection = { mode: "legs" as const, rows, previousHeight: 100 };
    const { hardware } = applySupportSelection(onLegs, { ...unit, supportSelection }, legs);
    // Screws and biscuits carry no code here, so this leaves just the legs.
    const standing = hardware.filter(({ code }) => code !== "");
    expect(Object.fromEntries(standing.map(({ code, qty }) => [code, qty]))).toEqual(chosen);
    expect(hardware.find(({ name }) => name === screws)?.qty ?? null).toBe(screwCount);
    // Lines that have nothing to do with supports must survive the replacement.
    expect(hardware.some(({ name }) => name === "Lamelo keks")).toBe(true);
  });
}

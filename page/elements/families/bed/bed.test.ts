/*
 * Checks the bed through sample elements: which boards and hardware it lists, where they are
 * drawn, and how its form changes or refuses values. Most cases start from the default bed
 * (mattress 2000 × 900, headboard 800, footboard 400, sides 200, boards of 18) and override a few
 * fields. Expected numbers follow from the layout formulas, so a changed clearance or thickness
 * shows up here first. The form cases enter a value under a field's id, then look at the changed
 * item or at the refusal text.
 */
import { expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";
import { drawnOf } from "../../../../tests/samples/sampleWardrobes";
import { bedDrawerDepthLimits } from "./bedDrawerLayout";
import type { BedItem } from "./bedItem";

const bed = (fields: object = {}) => newElement("bedFrame", fields);
const sides = ["1 Desna stranica kreveta 2000×200", "1 Lijeva stranica kreveta 2000×200"];

test("a plain bed is four boards and four brackets, and its drawing gives it its size", () => {
  const { item, parts, hardware, nodes } = bed();
  expect(parts()).toEqual([...sides, "1 Uzglavlje 939×800", "1 Uznožje 939×400"]);
  expect(hardware()).toEqual(["4 Kutnik za krevet 130 mm"]);
  // The size is written to the item while it is drawn, so this call has to come before the size is
  // checked.
  nodes();
  expect(item).toMatchObject({ width: 939, height: 800, depth: 2036 });
});

// Eleven is two layers for each side, two for the footboard, and five headboard pieces: a full
// board and four bands. The upright bands are 600 high because the top and bottom bands take 100
// each from 800.
test("a frame of 36 mm is eleven boards of 18; only the upright bands have an upright grain", () => {
  const { parts } = bed({ bedThickness: 36, bedEdgeThickness: 2 }).list();
  expect(parts).toHaveLength(11);
  for (const line of parts) {
    expect(line).toMatchObject({ material: "W960 ST7 18 mm", edges: "Sve četiri strane ABS 2 mm" });
  }
  expect(parts.filter(({ grain }) => grain !== "Vodoravno")).toMatchObject([
    { name: "Uzglavlje · desna traka", w: 100, h: 600 },
    { name: "Uzglavlje · lijeva traka", w: 100, h: 600 },
  ]);
});

// With legs of 150 the box walls are min(150, 150 - 50) - 18 = 82 high. Each end gives up 60 + 5
// mm, which leaves 2000 - 130 = 1870 for the bottom.
test("on legs the footboard is as high as the sides, and the drawer's box stays clear of the leg", () => {
  const { parts, hardware } = bed({ bedLegs: true, bedLegHeight: 150, bedDrawerSide: "left" });
  expect(parts().slice(3)).toEqual([
    "1 Uznožje 939×200",
    "1 Pod ladice kreveta 1870×450",
    "1 Bočna stranica ladice 1 450×82",
    "1 Bočna stranica ladice 2 450×82",
    "1 Prednja stranica okvira ladice 1834×82",
    "1 Stražnja stranica ladice 1834×82",
    "1 Fronta ladice kreveta 1990×140",
  ]);
  expect(hardware()).toEqual([
    "2 Kutnik za krevet 130 mm",
    "2 Okrugla noga kreveta Ø60 × 150 mm · srebrna",
    "2 Kutnik za krevet s rupom za nogu",
    "6 Gumeni kotačić fiksni",
  ]);
  expect(bed({ bedDrawerSide: "left" }).parts()[4]).toBe("1 Pod ladice kreveta 1975×450");
});

test.each([
  [{ bedDrawerMount: "casters" }, 34, 1975],
  [{ bedDrawerMount: "runners" }, 20, 2175],
  // An older bed: the form refuses runners with legs.
  [{ bedDrawerMount: "runners", bedLegs: true }, 20, 1975],
])("under a mattress of 2200, a drawer with %j lies at %i and is %i long", (fields, y, length) => {
  // Casters and beds on legs stop at 1975, while runners without legs use the whole 2200 - 25 =
  // 2175.
  const { item, context } = bed({ bedDrawerSide: "left", mattressLength: 2200, ...fields });
  const [bottom] = drawnOf(item, "Pod ladice kreveta", context);
  expect([bottom.y - bottom.h / 2, bottom.d]).toEqual([y, length]);
});

test("slat supports are fir; a mattress over 1200 gets a central beam", () => {
  const fir = (fields: object) =>
    bed(fields)
      .list()
      .parts.filter(({ notFromSheet }) => notFromSheet);
  expect(fir({ bedSlatSupportAxis: 25, mattressWidth: 1200 })).toHaveLength(2);
  // The opening is 200, so the supports end at 240, and the beam's legs are 240 - 45 = 195 long.
  const wide = { bedSlatSupport: true, mattressWidth: 1400 };
  expect(fir(wide).slice(1)).toMatchObject([
    { name: "Nosač podnice lijevi", w: 1850, h: 30, thickness: 25 },
    { name: "Srednji nosač podnice", w: 1990, h: 45, thickness: 80 },
    { name: "Noga srednjeg nosača", qty: 2, w: 195, h: 45 },
  ]);
  expect(bed(wide).hardware()).toContain("1 Nosač srednje letve 3892.0000.30");
});

test.each([
  [{}, [92, 800, 450]],
  [{ bedDrawerMount: "runners" }, [600, 650, 650]],
  [{ mattressWidth: 1400, bedSlatSupport: true }, [92, 660, 660]],
])("drawer depths with %j", (fields, [minimum, maximum, preferred]) => {
  // For the wide bed with a beam, (1400 - 80) / 2 = 660 caps both the maximum and the preferred
  // half width of 700.
  expect(bedDrawerDepthLimits(bed(fields).item as BedItem)).toEqual({
    minimum,
    maximum,
    preferred,
  });
});

const drawer = { bedDrawerSide: "right" };
const runners = { bedDrawerMount: "runners" };

test.each([
  [{}, "bed-bedSideHeight", 250, { footboardHeight: 450 }],
  [drawer, "eBedDrawerMount", "runners", { bedDrawerDepth: 650 }],
  [{ bedDrawerDepth: 800, mattressWidth: 700 }, "eBedDrawerSide", "left", { bedDrawerDepth: 700 }],
  [{ bedLegs: true, ...runners }, "eBedDrawerSide", "left", { bedDrawerMount: "casters" }],
  [{ ...drawer, bedLegs: true, ...runners }, "eBedDrawerSide", "left", runners],
])("with %j, %s = %s gives %j", (fields, id, text, changed) => {
  // In the third case a stored depth of 800 shrinks to the 700 mm mattress as the drawer returns.
  // The last two differ in whether the bed had a drawer before: a new one on legs falls back to
  // casters, an existing one keeps its runners.
  const { item, enter } = bed(fields);
  enter(id, text);
  expect(item).toMatchObject(changed);
});

test.each([
  [{}, "bed-bedSideHeight", 601, "Provjeri visine ploča."],
  [
    { bedThickness: 36, bedSideHeight: 150, footboardHeight: 200 },
    "bed-headboardHeight",
    200,
    "Provjeri visine ploča.",
  ],
  [{}, "bed-mattressLength", "1999,5", "Upiši cijeli broj od 1 do 10000."],
  [
    drawer,
    "bed-footboardHeight",
    268,
    "Ova mjera ne ostavlja dovoljno prostora za postojeću ladicu.",
  ],
  [{ bedSlatSupport: true }, "bed-bedSideHeight", 39, "Nosači podnice moraju stati"],
  [
    { footboardHeight: 200 },
    "eBedLegs",
    true,
    "Ispod stranica mora ostati prostora za noge kreveta.",
  ],
  [{ ...drawer, bedLegs: true }, "eBedLegHeight", 60, "Visina noge mora odgovarati"],
  [
    { footboardHeight: 200, mattressWidth: 1400 },
    "eBedSlatSupport",
    true,
    "Nema dovoljno prostora za nosače",
  ],
  [
    { ...drawer, mattressWidth: 1400, bedDrawerDepth: 700 },
    "eBedSlatSupport",
    true,
    "Smanji dubinu ladice",
  ],
  [
    { footboardHeight: 260 },
    "eBedDrawerSide",
    "left",
    "Otvor ispod stranice premalen je za ladicu.",
  ],
  [
    { ...drawer, mattressWidth: 500 },
    "eBedDrawerMount",
    "runners",
    "Za odabrani okov nema dovoljno prostora",
  ],
  [
    { ...drawer, bedLegs: true },
    "eBedDrawerMount",
    "runners",
    "Vodilice ladice drže se za uznožje",
  ],
  [{ ...drawer, ...runners }, "eBedLegs", true, "Vodilice ladice drže se za uznožje"],
  [drawer, "eBedDrawerDepth", 50, "Unesi dubinu ladice od 92 do 800 mm."],
])("with %j, %s = %s is refused", (fields, id, text, refusal) => {
  // Several values sit right at a limit. A side of 601 lifts the footboard to 801, above the
  // headboard's 800. A footboard of 268 leaves an opening of 68, where the box walls come to 18 -
  // 18 = 0. With a footboard of 200 the opening is 0, so the beam's legs would be -5 long.
  expect(() => bed(fields).enter(id, text)).toThrow(refusal);
});

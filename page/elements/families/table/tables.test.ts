/*
 * Checks the three table kinds through sample elements: what they list as parts and hardware, and
 * which entries they refuse. A sample is built from a kind and some starting fields, then changed
 * with `enter`, which takes a field id and a value as the form would. Parts are compared as text
 * lines of quantity, name and size, so a change of name, order or rounding breaks these tests as
 * much as a wrong dimension does.
 */
import { describe, expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";
import { partGrainAxes } from "../../../hardware/partText";
import { splitEdgeTapes } from "../../parts/splitEdgeTapes";
import { legsDoNotFit } from "./chipboardTableGeometry";

test("metal feet shorten a table's legs and bring their fittings", () => {
  const plain = newElement("chipboardTable");
  // The rail fills the gap between the legs: 1200 less two side overhangs of 30 and two legs of 18
  // gives 1104.
  expect(plain.parts()).toEqual([
    "2 Noga 725×550",
    "1 Zadnji veznik 1104×100",
    "1 Ploča stola 1200×600",
  ]);
  expect(plain.hardware()).toEqual([]);
  const onFeet = newElement("chipboardTable", { footEnabled: true });
  expect(onFeet.parts()[0]).toBe("2 Noga 695×550");
  expect(onFeet.hardware()).toContain("4 Nivel vijak");
});

test.each(["chipboardTable", "tableWithPedestal"])(
  "%s: a leg's grain and two tapes run along its height",
  (kind) => {
    const [leg] = newElement(kind).list().parts;
    expect(partGrainAxes(leg).first).toBe(725);
    // Three edges are taped and one stays bare; the comparison depends on the order of the keys
    // that `splitEdgeTapes` returns.
    expect(Object.values(splitEdgeTapes(leg))).toEqual(["ABS 2", "ABS 2", "ABS 2", ""]);
  },
);

test("a vanity table's drawer is cut and bought for its height and depth", () => {
  const { parts, hardware, enter } = newElement("vanityTable");
  enter("eVanityDrawer", "yes");
  // The first three lines are legs, rail and top. The shell is 128 high, its least height, and 350
  // − 20 = 330 deep, which takes a 300 mm runner and so a bottom of 290.
  expect(parts().slice(3)).toEqual([
    "2 Stranica kućišta ladice 128×330",
    "1 Dno kućišta ladice 464×330",
    "1 Fronta ladice 496×128",
    "1 Dno FDS SLIM 1 389×290",
    "1 Leđa FDS SLIM A 1 377×68",
  ]);
  expect(hardware()).toEqual(["1 SLIM DF-A 300 mm, mat bijela"]);
  enter("eDepth", 600);
  enter("eVanityDrawerDepth", 450);
  enter("eVanityDrawerHeight", 200);
  // A shell 430 deep takes the 400 mm runner. Its height of 200 leaves 182 above the bottom,
  // enough for the 142 side of type A+ but not for the 193 of B.
  expect(parts().slice(-2)).toEqual(["1 Dno FDS SLIM 1 389×390", "1 Leđa FDS SLIM A+ 1 377×100"]);
});

describe("the desk", () => {
  // A line gives width × height, so the piece after the sign is the front's height.
  const fronts = (parts: string[]) =>
    parts.filter((line) => line.includes("Fronta ladice")).map((line) => line.split("×")[1]);

  test("lists its own boards, then a pedestal without top, shelf or doors, in its decors", () => {
    const { parts, list } = newElement("tableWithPedestal", { frontMaterial: "H1145 ST10" });
    expect(parts().slice(0, 4)).toEqual([
      "1 Noga stola 725×550",
      "1 Zadnji veznik 872×100",
      "1 Ploča stola 1400×600",
      "2 Bočna stranica 480×645",
    ]);
    expect(fronts(parts())).toEqual(["211", "211", "211"]);
    expect(
      [...list().parts, ...list().hardware].filter(({ name }) =>
        /TOP|polic|vrata|šark/i.test(name),
      ),
    ).toEqual([]);
    expect(list().parts.find(({ name }) => name === "Fronta ladice 1")?.material).toBe(
      "H1145 ST10 18 mm",
    );
  });

  test("orders white runners by their code until another colour is chosen", () => {
    const runners = newElement("tableWithPedestal")
      .list()
      .hardware.filter(({ name }) => name.startsWith("FDS"));
    expect(runners).toHaveLength(3);
    for (const { catalogName } of runners) expect(catalogName).toContain("bijela");
  });

  test("keeps a typed front and shares the rest; the last free front takes the remainder", () => {
    const { parts, enter } = newElement("tableWithPedestal");
    enter("eWdFront0", 201);
    // Here 201 + 216 + 217 = 634. The free fronts share 433, and the odd millimetre goes to the
    // last one, while equal fronts are rounded down to 211 each.
    expect(fronts(parts())).toEqual(["201", "216", "217"]);
    enter("ePedestalCustomFronts", "equal");
    expect(fronts(parts())).toEqual(["211", "211", "211"]);
  });

  test("stores the leg height that it is built with", () => {
    const { item, enter } = newElement("tableWithPedestal", { legHeight: 100 });
    enter("eLegHeight", 0);
    expect(item).toMatchObject({ legHeight: 80 });
  });
});

test.each([
  ["chipboardTable", { width: 300 }, "eSideOverhang", 132, legsDoNotFit],
  ["vanityTable", { vanityDrawer: true, depth: 600 }, "eSideOverhang", 490, legsDoNotFit],
  ["tableWithPedestal", {}, "eWidth", 378, legsDoNotFit], // no rail is left beside the pedestal
  ["chipboardTable", { depth: 500 }, "eFrontOverhang", 433, "Noge su preplitke za zadnji veznik."],
  [
    "vanityTable",
    { vanityDrawer: true },
    "eVanityDrawerDepth",
    380,
    "Ormarić s frontom dubine 380 mm ne stane",
  ],
  [
    "vanityTable",
    { depth: 450 },
    "eVanityDrawer",
    "yes",
    "Ormarić s frontom dubine 350 mm ne stane",
  ],
  [
    "tableWithPedestal",
    {},
    "eWdFront1",
    600,
    "Visina fronte 2 mora biti cijeli broj od 135 do 500 mm.",
  ],
  ["tableWithPedestal", {}, "eWdFront1", 400, "Unesene visine fronti ne stanu"],
])("%s with %j refuses %s = %s", (kind, fields, id, text, refusal) => {
  // `toThrow` with a string looks for a part of the message, so a row may give just its beginning.
  // In the last row 400 is within the allowed range, but would leave 234 for two fronts.
  expect(() => newElement(kind, fields).enter(id, text)).toThrow(refusal);
});

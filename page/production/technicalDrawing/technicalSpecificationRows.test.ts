/*
 * Checks the specification rows of small sample projects, and the sorting of hardware names by
 * itself. Each project case builds items, turns their rows into an object keyed by label and
 * compares that. `toEqual` also proves that no further row appears, while `toMatchObject` looks
 * only at the labels it names.
 */
import { expect, test } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { newItem } from "../../editor/newItem";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { sortHardwareNames } from "./sortHardwareNames";
import { technicalSpecificationRows } from "./technicalSpecificationRows";

/**
 * The object drops the order of the rows, so these tests do not check it.
 */
const rowsOf = (...items: ProjectItem[]) =>
  Object.fromEntries(technicalSpecificationRows(items, contextOf(...items)));
const itemOf = (kind: string) => newItem(kind, kind, null, { x: 0, z: 0 }, contextOf().project);
const white = "W960 ST7 18mm - Egger";

test("a kitchen lists each decor and system once, and no drawer among its backs", () => {
  const rows = rowsOf(
    sampleCabinet("D3L", { handleModel: "reling" }),
    sampleCabinet("DOOR", { frontMaterial: "U702 ST9" }),
    { id: "top", type: "worktop", material: "F206 ST9" },
  );
  // No COKL here: without a plinth its value is empty, and the row is filtered out.
  expect(rows).toEqual({
    KORPUS: white,
    FRONTE: `${white} / U702 ST9 18mm - Egger`,
    LEĐA: "Bijeli lesonit 3 mm",
    "RADNA PLOČA": "F206 ST9",
    "SPOJNICE VRATA": "Blum-blumotion",
    LADICE: "Blum Antaro",
    // The legs once, in the customer's words.
    OSTALO: expect.stringMatching(
      /^((?!Noga).)* \/ Nogice 100 mm \(4 kom\/element\) \/ ručkica po izboru$/,
    ),
  });
});

test("a single pedestal has rows of its own", () => {
  const pedestal = { ...sampleCabinet("WARDROBE_PEDESTAL"), pedestalBase: "casters" };
  // A pedestal joins OSTALO with a comma, a project with a slash.
  expect(rowsOf({ ...pedestal, pedestalLock: "central" })).toMatchObject({
    LEĐA: "Lesonit 3 mm",
    LADICE: "Blum METABOX",
    OSTALO: "Kotači, Bravica centralno zakl.",
  });
});

test("tables, bases and mirrors", () => {
  expect(
    rowsOf(itemOf("tableWithPedestal"), itemOf("mirrorRound"), itemOf("vanityBulb")),
  ).toMatchObject({
    "KONSTRUKCIJA STOLA": expect.stringContaining(white),
    "FRONTA LADICE": white,
    OSTALO: expect.stringMatching(/^Okruglo ogledalo 600 × 600 mm \/ Žarulja Ø50 mm \(1 kom\)/),
  });
  // Without cabinets KORPUS and FRONTE disappear. The base beside the panel turns the label PLOČE
  // into PLOČA STOLA.
  expect(rowsOf(itemOf("blazicMax300"), itemOf("singlePanel"))).toEqual({
    "METALNO POSTOLJE": "Metalno postolje MAX Ø300",
    "PLOČA STOLA": white,
  });
});

// Each case gives the names and the expected `other`. In the second, only the first Vodilica
// stays.
test.each([
  [["Vijak za šarku", "Garderobni štap"], []],
  [["Vodilica 450", "TANDEMBOX antaro M", "Vodilica 500"], ["Vodilica 450"]],
  [
    ["Camar 806 (lijevi)", "Donji nosač Camar"],
    ["Nosač gornjih elemenata Camar", "Nosač donjih elemenata Camar"],
  ],
  [
    ["AVENTOS HK – XS", "Aventos HK top", "Aventos HL"],
    ["Aventos HK-XS Blum", "Aventos HK top Blum", "Aventos Blum"],
  ],
])("the fittings %j are listed as %j", (names, other) => {
  expect(sortHardwareNames(names, { hasRod: false }).other).toEqual(other);
});

/*
 * Checks the decor library against the built-in catalogues and supplier rows, then the arithmetic
 * that lays a decor's picture on boards. Labels and prices are read from `priced`, which is filled
 * once when the module loads; the lookups by code use the library itself.
 */
import { expect, test } from "vitest";
import { supplierRows } from "../database/supplierDatabase";
import {
  attachDecorPrices,
  decorColorRgb,
  decorLibrary,
  decorOptions,
  findDecor,
  findDecorIgnoringCase,
  listBoardDecors,
} from "./decorLibrary";
import { decorTileSizeMm, panelUv, scaleBoxUvToTile, squareCrop } from "./decorTile";

const priced = listBoardDecors();
// The result is not used: the call writes the prices into the listed records, so it has to run
// before a label is made.
attachDecorPrices(priced, supplierRows("iverali::Iverpan"));
const pricedDecor = (code: string) => priced.find((decor) => decor.code === code);

test("the first record with a code wins, and a featured decor takes EGGER's picture", () => {
  expect(decorLibrary[0]).toMatchObject({
    code: "W960 ST7",
    name: "Klasična bijela",
    url: "/decors/egger26/W960_ST7.png",
  });
  expect(decorLibrary.filter(({ code }) => code === "W960 ST7")).toHaveLength(1);
  expect(findDecor("U11102 SD")?.category).toBe("Pfleiderer iveral");
  expect(findDecor("w960 st7")).toBeUndefined();
  expect(findDecorIgnoringCase("w960 st7")).toBe(decorLibrary[0]);
});

// W960 ST7 is offered at 21.62, which is its price at 18 mm in the next test.
test.each([
  ["W960 ST7", "Materijal · 21.62 €/m²"],
  ["U702 PM", "Materijal · 57.17 €/m²"],
  ["U702 ST9", "Materijal · 25.74 €/m²"],
  ["W1100 PG", "PerfectSense · cijena nije povezana"],
  ["103 FS01", "Falco LOVE iveral · 18.40 €/m²"],
  ["F76160 SE", "Pfleiderer iveral · cijena nije povezana"], // only the price of grade P3 is known
  ["IVERPAN · 21251101PE", "Iverpan · 21_IP_KAINDL_ANTIFINGER · 16.75 €/m²"],
  ["IVERPAN · 23501570OM", "Iverpan · 21_IP_KAINDL_ANTIFINGER · 97.51 €/m²"],
])("%s is offered as %s", (code, label) => {
  expect(decorOptions(priced).find(({ value }) => value === code)?.label).toBe(label);
});

test("EGGER decors know their price at every thickness", () => {
  expect(pricedDecor("W960 ST7")?.pricesByThickness).toEqual({
    10: 19.73,
    12: 21.15,
    16: 21.35,
    18: 21.62,
    25: 28.25,
    38: 42.44,
  });
});

// The flag must be a real false for an unturned picture, since `toBe` does not take undefined for
// it.
test.each([
  ["Mocha trešnja", true],
  ["Pijesak Sanremo", true],
  ["Mat kashmir", false],
  ["Santorini mramor", false],
])("the picture of NETT FRONT %s is turned: %s", (name, turned) => {
  expect(findDecor(`NETT FRONT · ${name}`)?.horizontalGrain).toBe(turned);
});

test("documents draw a decor in its own or its picture's colour, an unknown one grey", () => {
  expect(decorColorRgb("U702 ST9")).toEqual([0xb9, 0xac, 0xa0]);
  const [red, green, blue] = decorColorRgb("H7586 ST17");
  expect(red > green && green > blue, "brown").toBe(true);
  expect(decorColorRgb("nema")).toEqual([217, 217, 217]);
});

// A code is found despite small letters and underscores, but a picture's path must match in
// capitals too.
test.each([
  ["w960__st7", undefined, { x: 1000, y: 990 }],
  ["F229 ST75", "/decors/F229 ST75 Cremona Marble.jpg", { x: 1000, y: (1000 * 1087) / 768 }],
  ["F229 ST75", "/decors/f229 st75 cremona marble.jpg", null],
])("tile of %s with picture %s", (code, url, tile) => {
  expect(decorTileSizeMm(code, url)).toEqual(tile);
});

test("a 600 × 720 front shows its decor at true scale", () => {
  // A box has 24 corners, four to a face, with two numbers each. All start at 1, so the results
  // are the bare factors: 18 / 1000 = 0.018 and 720 / 900 = 0.8 on the side, 18 / 900 = 0.02 on
  // the top.
  const uv = Array.from({ length: 24 }, () => [1, 1]).flat();
  scaleBoxUvToTile(uv, 600, 720, 18, { x: 1000, y: 900 });
  expect(uv.slice(0, 2)).toEqual([0.018, 0.8]); // a side face spans depth and height
  expect(uv.slice(16, 18)).toEqual([0.6, 0.02]); // the top spans width and depth
  expect(uv.slice(32, 34)).toEqual([0.6, 0.8]);
});

// The point is the panel's middle, so the right pair of axes gives 0.5 twice: for "side", depth
// 200 / 400 and height 100 / 200. Without a tile the panel's own size is the divisor.
test("a shaped panel takes its coordinates from the plane it stands in", () => {
  const size = { w: 100, h: 200, d: 400 };
  const uv = (orientation: string, tile: { x: number; y: number } | null) => [
    ...panelUv([50, 100, 200], { orientation, size }, tile),
  ];
  expect(uv("front", null)).toEqual([0.5, 0.5]);
  expect(uv("side", { x: 400, y: 200 })).toEqual([0.5, 0.5]);
  expect(uv("horizontal", { x: 100, y: 400 })).toEqual([0.5, 0.5]);
});

test("a front's picture is cropped to its middle", () => {
  // The side is 0.64 of the shorter edge, 600, and the rest is halved: (1000 - 384) / 2 = 308 and
  // (600 - 384) / 2 = 108.
  expect(squareCrop(1000, 600)).toEqual({ side: 384, left: 308, top: 108 });
});

/*
 * Brands unzipped workbooks and checks the resulting XML and the links between the parts. Picture
 * drawing is mocked, so the tests cover structure: element order, relationship targets, paper
 * choice and margins. One case starts from the library's own sheet, the other from a handwritten
 * one.
 */
import { write } from "@e965/xlsx";
import { strFromU8, strToU8, unzipSync } from "fflate";
import { expect, test, vi } from "vitest";
import { buildCostSheetWorkbook } from "../buildCostSheetWorkbook";
import { brandWorkbookForPrint } from "./brandWorkbookForPrint";

vi.mock("../../../sales/view/loadProgramLogo", () => ({ loadProgramLogo: async () => "" }));
// The real renderer needs image decoding and an `OffscreenCanvas`; here one byte takes the place
// of each picture.
vi.mock("./renderPrintBrandImages", () => ({
  renderPrintBrandImages: async () => ({ bytes: strToU8("H"), footerBytes: strToU8("F") }),
}));

const options = { landscape: true, fitWidth: true };
const firstSheet = "xl/worksheets/sheet1.xml";
/**
 * Unzips a new workbook at each call, because branding changes the parts it is given.
 */
const costSheet = () =>
  unzipSync(
    new Uint8Array(write(buildCostSheetWorkbook({ lines: [], gaps: [] }), { type: "array" })),
  );

test("print settings keep the format's order, also when a workbook is branded twice", async () => {
  const once = await brandWorkbookForPrint(costSheet(), {}, options);
  const parts = await brandWorkbookForPrint(once, {}, options);
  const xml = strFromU8(parts[firstSheet]);
  // Collects the names of the opening tags in order, so an element doubled by the second run would
  // show up too.
  const ordered = /<(sheetPr|sheetData|page\w+|headerFooter|ignoredErrors|legacyDrawingHF)\b/g;
  expect([...xml.matchAll(ordered)].map(([, name]) => name).join(" ")).toBe(
    "sheetPr pageSetUpPr sheetData pageMargins pageSetup headerFooter ignoredErrors legacyDrawingHF",
  );
  expect(xml).toContain(
    '<pageSetup paperSize="9" orientation="landscape" fitToWidth="1" fitToHeight="0"/>',
  );
  // Resolves each `../` target to its full path in the package, for comparison with the keys of
  // `parts`.
  const targets = (path: string) =>
    [...strFromU8(parts[path]).matchAll(/Target="\.\.\/([^"]+)"/g)].map(([, to]) => `xl/${to}`);
  const linked = [
    ...targets("xl/worksheets/_rels/sheet1.xml.rels"),
    ...targets("xl/drawings/_rels/vt-print-1.vml.rels"),
  ];
  // A single drawing after two runs shows that the relationship was replaced. The names carry the
  // landscape size, 297 × 210.
  expect(linked).toEqual([
    "xl/drawings/vt-print-1.vml",
    "xl/media/vt-print-297x210.png",
    "xl/media/vt-footer-297x210.png",
  ]);
  expect(Object.keys(parts)).toEqual(expect.arrayContaining(linked));
});

test("a sheet keeps its own paper and its wider margins", async () => {
  // Differs from the options on purpose: portrait, another paper, a fixed scale, and a bottom
  // margin below the least one.
  const own =
    '<worksheet><sheetPr codeName="A"/><sheetData/><pageMargins left="1" top="1.2" bottom="0.5"/><pageSetup paperSize="8" scale="80" orientation="portrait"/></worksheet>';
  const parts = await brandWorkbookForPrint(
    { ...costSheet(), [firstSheet]: strToU8(own) },
    {},
    options,
  );
  // The path is an array because the dot in ".png" would otherwise be read as a step into a nested
  // object.
  expect(parts).toHaveProperty(["xl/media/vt-print-297x420.png"]);
  expect(strFromU8(parts[firstSheet])).toContain(
    '<sheetPr codeName="A"><pageSetUpPr fitToPage="1"/></sheetPr><sheetData/>' +
      '<pageMargins left="1" top="1.2" bottom="0.65" header="0.197" footer="0.197"/>' +
      '<pageSetup paperSize="8" orientation="portrait" fitToWidth="1" fitToHeight="0"/>',
  );
});

/*
 * Checks the JSON files that lie beside it against forms put together from small checks. Files
 * that are lists of records go through `forms` and `unfitRecords`, which also gets the fields that
 * must be unique; files with a structure of their own are checked as one value in the loop further
 * down. A last test compares two files with each other, because a form sees only one file at a
 * time. Each file is read inside the test that needs it, so a file that can't be read fails that
 * test and not the loading of the whole suite.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import {
  anyText,
  type Form,
  flag,
  like,
  list,
  map,
  oneOf,
  optional,
  price,
  record,
  size,
  text,
  unfitRecords,
} from "../../tests/inspection/recordChecks";

/**
 * The form of the data files. A workshop's own full list may replace any of them: this check, run with
 * the other tests, names the record that doesn't fit.
 */

const date = like(/^\d{4}-\d\d-\d\d$/);
/**
 * Accepts an empty text, or a slash followed by at least one character with no whitespace or
 * double quote. So "/a/b" and "" fit, while "/", "a/b" and a full address with its scheme don't.
 */
const path = like(/^(\/[^\s"]+)?$/);
const model = like(/^\/models\/.+\.glb$/);
/**
 * Shared by articles, prices and baskets, so a new unit has to be added here before a data file
 * may use it. `handles` is narrower and takes "kom" alone.
 */
const unit = oneOf("kom", "par", "set", "komplet", "gar", "m", "c");
const box = { width: size, height: size, depth: size };
const colorPair = record({ black: text, grey: text });
/**
 * The constructor does the checking: a text that isn't a valid regular expression throws a
 * SyntaxError instead of giving `false`. The comparison turns a successful compile into `true`,
 * since `source` is never empty, not even for an empty pattern.
 */
const pattern = (value: unknown) => typeof value === "string" && new RegExp(value).source !== "";
/**
 * Used for three lists of `iverpanHardwarePrices`: `singleVariants`, `confirmed` and `liftPrices`.
 * The price is required here, whereas an entry of `namePatterns` may lack one and so has its own
 * form.
 */
const pricedCode = record({
  code: text,
  unitPrice: size,
  priceUnit: unit,
  supplierCode: optional(text),
  checkedAt: optional(date),
});

/** Where a model came from and how it was converted. */
const modelNotes = [
  "sourceFile",
  "sourceSha256",
  "sourceFormat",
  "sourceComponent",
  "sourceTransform",
  "meshes",
  "triangles",
  "sourceMeshes",
  "materialsWithTextures",
  "missingTextures",
  "planarTextureCoordinates",
  "tessellationUnit",
  "linearDeflectionMm",
  "geometryManufacturer",
  "geometrySystem",
  "geometryArticleCodes",
  "geometrySourceFiles",
  "machiningReference",
  "catalogSource",
  "catalogPage",
  "pdfPage",
  "widthRangeMm",
];

/**
 * Each key is a file name without ".json" and also the title of its test, so renaming a file means
 * renaming its key. `unique` lists the fields that tell records apart: one handle model may come
 * in several colours and spacings, so `handles` needs all three.
 */
const forms: Record<string, Form> = {
  appliances: {
    form: record(
      { kind: like(/^appliance_/), name: text, category: text, url: model, ...box },
      modelNotes,
    ),
    unique: ["kind"],
  },
  axisProArticles: {
    form: record({
      code: text,
      name: text,
      height: size,
      length: size,
      color: oneOf("white", "anthracite"),
      motion: oneOf("soft", "push"),
      mpc: price,
      sourceUrl: path,
      unit,
      sourceUnit: text,
      supplier: oneOf("Eurolam"),
      manufacturer: text,
      checkedAt: date,
    }),
    unique: ["code"],
  },
  baskets: {
    form: record(
      {
        kind: like(/^basket_/),
        name: text,
        category: oneOf("kitchen", "wardrobe"),
        url: model,
        ...box,
        libraryOnly: optional(flag),
        supplier: optional(text),
        supplierCode: optional(text),
        unit: optional(unit),
        homeboxRole: optional(oneOf("frame", "jewellery", "rod", "rattan", "wire", "shoe")),
        cabinetType: optional(size),
        compatibleFrameCode: optional(text),
        recommendedQtyByFrame: optional(map(size)),
        geometryRole: optional(text),
      },
      modelNotes,
    ),
    unique: ["kind"],
  },
  extraPriceRows: {
    form: map(anyText),
    unique: ["Šifra"],
  },
  forestArticles: {
    form: record({
      code: like(/^\d{11}$/),
      name: text,
      category: text,
      page: like(/^(\d+\.\d+|webshop)?$/),
      pdfPage: optional((value) => value === null || size(value)),
      details: anyText,
      manufacturer: anyText,
      unit,
      height: optional(size),
      diameter: optional(size),
      capacity: optional(size),
      brake: optional(flag),
      system: optional(oneOf("slim")),
      type: optional(oneOf("A", "A+", "B", "C")),
      length: optional(size),
      color: optional(oneOf("white", "anthracite")),
      sourceUrl: optional(path),
      stockLengthMm: optional(size),
    }),
    unique: ["code"],
  },
  forestVpcPrices: {
    form: record({ code: text, name: text, vpc: size, purchaseUnit: text, unitsPerPurchase: size }),
    unique: ["code"],
  },
  furnitureLegs: {
    form: record({
      id: text,
      name: text,
      manufacturerCode: text,
      supplierCode: text,
      material: text,
      ...box,
      diameter: optional(size),
      nominalHeight: optional(size),
      loadCapacityKg: optional(size),
      adjustable: optional(flag),
      adjustmentMm: optional(size),
      maxQuantityPerItem: optional(size),
      screws: optional(record({ name: text, quantityPerLeg: size })),
      model,
      groups: list(text),
    }),
    unique: ["id"],
  },
  handles: {
    form: record({
      model: text,
      code: anyText,
      name: text,
      color: oneOf("chrome", "inox", "black", "gold"),
      // Zero is let through explicitly, before `size` is asked; other values are left to `size`.
      spacing: (value) => value === 0 || size(value),
      mpc: price,
      unit: oneOf("kom"),
      detailId: anyText,
      checkedAt: date,
    }),
    unique: ["model", "color", "spacing"],
  },
  metalTableBases: {
    form: record({
      id: text,
      supplier: oneOf("Blažič"),
      name: text,
      family: text,
      ...box,
      legCodes: colorPair,
      codeVerification: colorPair,
      includedParts: list(text),
      connectorCode: text,
      defaultConnectorCode: text,
      connectorCodeVerification: text,
      connectors: map(text),
      componentCodes: map(text),
      internalAssemblyCode: text,
      supplierPartsCodeSchema: text,
    }),
    unique: ["id"],
  },
};

/**
 * Resolves the file from this test's own folder, so the directory in which the tests are started
 * doesn't matter. Nothing is cached, and `forestArticles` is read and parsed again for the price
 * test.
 */
const readData = (name: string) =>
  JSON.parse(readFileSync(join(import.meta.dirname, `${name}.json`), "utf8"));

// Each `[name, form]` pair becomes one test, and `%s` takes the name. Comparing with an empty
// list, not a count, makes a failure print the unfit entries.
test.each(Object.entries(forms))("%s holds records of its form", (name, form) => {
  expect(unfitRecords(readData(name), form)).toEqual([]);
});

// These files hold one object instead of a list of records, so the form is applied to the whole
// content and answers with a single true or false.
for (const [name, form] of Object.entries({
  blumPriceBook: record({
    checkedAt: date,
    records: list(
      record({ sku: text, name: text, unit, mpc: size, url: path, aliases: list(text) }),
    ),
  }),
  forestPriceBook: record({
    checkedAt: date,
    priceBasis: text,
    prices: map(
      record({
        mpc: size,
        salesUnit: unit,
        detailId: like(/^\d+$/),
        checkedAt: optional(date),
        regularVpc: optional(size),
      }),
    ),
  }),
  iverpanHardwarePrices: record({
    singleVariants: list(pricedCode),
    confirmed: list(pricedCode),
    namePatterns: list(
      record({
        pattern,
        code: anyText,
        supplier: optional(text),
        unitPrice: optional(size),
        priceUnit: optional(unit),
      }),
    ),
    liftPages: list(record({ code: text, url: path })),
    liftPrices: list(pricedCode),
    liftFamilies: list(record({ pattern, url: path, fromPrice: size, unit })),
  }),
  shopAddresses: map(like(/^(https:\/\/.+)?$/)),
})) {
  test(`${name} has its form`, () => expect(form(readData(name))).toBe(true));
}

// The check runs one way: an article may lack a price, but a price without an article fails. With
// articles A and B and prices for A and C, the filter leaves ["C"].
test("a price stands beside an article of the catalogue", () => {
  const codes = new Set(readData("forestArticles").map(({ code }: { code: string }) => code));
  const priced = Object.keys(readData("forestPriceBook").prices);
  expect(priced.filter((code) => !codes.has(code))).toEqual([]);
});

/*
 * Checks the JSON files of materials that lie beside it, and the pictures they name. Lists of
 * records are matched against `forms`, which gives the checks for the fields and the fields that
 * keep records apart; the Kaindl price book has a wrapper around its records and so gets a test of
 * its own. The last test leaves the data folder: it collects the picture paths from several files
 * and compares them with the asset folder and the stored image sizes, which the form of a single
 * record can't do.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { supplierColumns } from "../../page/materials/database/supplierRow";
import {
  anyText,
  type Check,
  type Form,
  flag,
  like,
  list,
  map,
  oneOf,
  optional,
  price,
  record,
  sheet,
  size,
  text,
  unfitRecords,
} from "../../tests/inspection/recordChecks";

/**
 * The form of the data files. A workshop's own full list may replace any of them: this check, run with
 * the other tests, names the record that doesn't fit.
 */

const picture = like(/^\/(decors|vendor-corpus)\/.+\.(jpg|png)$/i);
/**
 * Both numbers are required. It serves the two measures of a `vendorTextureCorpus` record,
 * `corpusTileMm` and `sourceTextureMm`.
 */
const pair = record({ x: size, y: size });
/**
 * Puts the code and the fixed supplier in front of the fields that differ between the Elgrad
 * files. The given fields are spread last, so one named `code` or `supplier` would replace the
 * common check.
 */
const elgrad = (fields: Record<string, Check>) =>
  record({ code: text, supplier: oneOf("Elgrad"), ...fields }, ["sourcePage"]);

/** The records of each file, and the fields in which no two of them may agree. */
const forms: Record<string, Form> = {
  featuredDecors: {
    form: record({
      code: text,
      name: text,
      url: optional(picture),
      color: optional(like(/^#[0-9a-f]{6}$/)),
      roughness: size,
      price,
      dimensions: optional(text),
    }),
    unique: ["code"],
  },
  eggerDecors: {
    form: record({
      code: like(/^[FHUW]\d{3,4} [A-Z]{2}\d{0,2}$/),
      name: text,
      category: oneOf("Reprodukcije materijala", "Uni dekori", "Drvni dekori", "PerfectSense"),
      url: picture,
      source: text,
      dimensions: optional(text),
    }),
    unique: ["code"],
  },
  nettFrontDecors: {
    form: record({
      code: like(/^NETT FRONT · /),
      name: text,
      supplier: oneOf("Forest Agram"),
      category: text,
      url: picture,
      roughness: size,
      price,
    }),
    unique: ["code"],
  },
  contyRetailPriceList: {
    form: record({
      code: text,
      articleCode: text,
      structure: text,
      name: text,
      category: text,
      supplier: oneOf("Conty"),
      dimensions: like(/^\d+(\/\d+)?x\d+ mm$/),
      prices: map(price),
      source: text,
    }),
    unique: ["code", "category"],
  },
  vendorTextureCorpus: {
    form: record({
      code: like(/^(CONTY|IVERPAN) · /),
      sourceCode: text,
      name: text,
      category: text,
      supplier: oneOf("Conty", "Iverpan"),
      url: picture,
      price: oneOf(null),
      roughness: size,
      thicknesses: list(like(/^\d+(\.\d+)?$/)),
      corpusTileMm: pair,
      sourceTextureMm: pair,
    }),
    unique: ["code"],
  },
  elgradBoards: {
    form: elgrad({ thicknessMm: size, priceEurM2: size, name: optional(text), formatMm: sheet }),
    unique: ["code", "thicknessMm"],
  },
  elgradDecorBoards: {
    form: elgrad({ thicknessMm: size, priceEurM2: size }),
    unique: ["code", "thicknessMm"],
  },
  elgradTapes: {
    form: elgrad({ dimension: like(/^(laser)?[\d.]+\/\d+$/), priceEurPerM: size }),
    unique: ["code", "dimension"],
  },
  elgradWorktops: {
    form: elgrad({ widthMm: size, thicknessMm: size, priceEurPerM: size }),
    unique: ["code", "widthMm", "thicknessMm"],
  },
  elgradWorktopsB: {
    form: elgrad({ widthMm: size, thicknessMm: size, priceEurPerM: size }),
    unique: ["code", "widthMm", "thicknessMm"],
  },
  iverpanBoards: {
    form: record({
      catalogCode: text,
      finish: anyText,
      name: text,
      formatMm: sheet,
      source: text,
      page: size,
      kind: oneOf("board", "worktop", "wall"),
      core: text,
      thicknessMm: size,
      unit: oneOf("m²", "m"),
      mpc: price,
      decorCode: text,
      decorName: optional(text),
      preferredSku: optional(text),
      priceOrigin: optional(oneOf("web", "existing-stock")),
      url: optional(text),
      minimumAreaM2: optional(size),
      wholeSheet: optional(flag),
    }),
  },
  iverpanTapes: {
    form: record(
      {
        catalogCode: text,
        finish: anyText,
        widths: list(size),
        tapeThicknessMm: size,
        laser: flag,
        mpc: price,
        decorCode: text,
        source: text,
        page: optional(size),
      },
      ["name", "formatMm", "kind", "core", "unit"],
    ),
  },
  contySupplierRows: {
    form: record(Object.fromEntries(supplierColumns.iverali.map((column) => [column, anyText]))),
    unique: ["Šifra"],
  },
  vendorFormats: {
    form: record({
      code: like(/^(CONTY|IVERPAN) · /),
      supplier: oneOf("Conty", "Iverpan"),
      aliases: list(text),
      formats: list(
        record({ thicknessMm: size, formatMm: sheet, supplierCode: anyText }, ["source"]),
      ),
    }),
    unique: ["code"],
  },
};

/**
 * Paths start at this test's folder, not at the working directory. A missing file or broken JSON
 * throws inside the test that asked for it, so the remaining files are still checked.
 */
const readData = (name: string) =>
  JSON.parse(readFileSync(join(import.meta.dirname, `${name}.json`), "utf8"));

// One test per file, titled with the file's name, so a failure says at once which file to open.
test.each(Object.entries(forms))("%s holds records of its form", (name, form) => {
  expect(unfitRecords(readData(name), form)).toEqual([]);
});

// The records lie under `records`, beside the date of the check, so the file doesn't fit the plain
// lists in `forms`. The form is applied to each record directly, and no uniqueness is checked
// here.
test("the Kaindl boards hold records of their form", () => {
  const { checkedAt, records } = readData("kaindlPriceBook");
  const form = record({
    decorCode: text,
    sku: text,
    name: text,
    manufacturer: text,
    thicknessMm: size,
    formatMm: sheet,
    unit: oneOf("m²"),
    mpc: size,
    url: anyText,
  });
  expect(checkedAt).toMatch(/^\d{4}-\d\d-\d\d$/);
  // Inside the callback `record` is the entry under test and hides the imported function, which
  // has already done its work in building `form`. Unfit entries stay in the list and are printed
  // on failure.
  expect(records.filter((record: unknown) => !form(record))).toEqual([]);
});

test("every picture that a decor names is served, with its size", () => {
  const assets = join(import.meta.dirname, "../../assets");
  const sizes = JSON.parse(
    readFileSync(join(import.meta.dirname, "../assetImageSizes.json"), "utf8"),
  );
  // The listing gives paths relative to `assets` and without a leading slash, while the data files
  // write "/decors/…". The added slash makes the two comparable: "decors/a.jpg" becomes
  // "/decors/a.jpg".
  const files = new Set(
    readdirSync(assets, { recursive: true, encoding: "utf8" }).map((file) => `/${file}`),
  );
  // The four decor files hold records with a `url`, while the two Conty files map keys straight to
  // paths, hence `Object.values`. A `url` is optional in `featuredDecors`; a decor without one
  // gives `undefined` and is dropped, so it doesn't count as a missing picture.
  const named = [
    ...["featuredDecors", "eggerDecors", "nettFrontDecors", "vendorTextureCorpus"].flatMap((name) =>
      readData(name).map(({ url }: { url?: string }) => url),
    ),
    ...Object.values(readData("contyLocalImages")),
    ...Object.values(readData("contyCatalogImages")),
  ].filter((url) => url !== undefined);
  // A path stays in the list if its file is absent or if it has no entry in the sizes, so adding a
  // picture means updating both places. The lookup is exact: "/decors/A.jpg" isn't found when the
  // folder holds "a.jpg", though `picture` accepts the extension in either case.
  expect(named.filter((url) => !files.has(url) || !sizes[url])).toEqual([]);
});

/*
 * Prices hardware lines with priceHardware and compares chosen fields of the result, first with
 * the built-in supplier tables, then with tables in which a row was changed, added or replaced.
 * Most tests come from lists of cases laid over a shared base line, and the altered tables enter
 * through the second argument, a function that gives the rows of a group. The later tests follow a
 * line through neighbouring steps: finding an article by name before pricing, pricing a line
 * twice, and summing the lines of several elements. Expected prices rest on the built-in lists, so
 * an edit there can change results here without any change to the logic.
 */
import { expect, test } from "vitest";
import { supplierRows } from "../../materials/database/supplierDatabase";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { matchAxisProArticle } from "./matchAxisProArticle";
import type { PricedHardwareLine } from "./pricedHardwareLine";
import { aggregateHardwareLines, priceHardware } from "./priceHardware";
import { resolveForestCatalogCode } from "./resolveForestCatalogCode";

/**
 * Base for the cases, which are spread over it. The unusual status makes it visible whether a
 * line's own status survived: withFoundPrice keeps it, while withoutPrice and a price from Blum's
 * list replace it.
 */
const blum = {
  supplier: "Iverpan",
  code: "",
  name: "",
  qty: 1,
  unit: "kom",
  status: "svoj status",
};
/**
 * The confirmation matters: openTables gives a Forest Agram line no tables without it, so the same
 * code with catalogConfirmed false ends as missing_price.
 */
const forest = { ...blum, supplier: "Forest Agram", catalogConfirmed: true };
/**
 * Repeats the text in matchBlumCatalogPrice instead of importing it, so new wording there has to
 * be entered here too.
 */
const exactBlum = "Iverpan MPC – potvrđena točna šifra i prodajna jedinica";
/**
 * The same text as in withoutPrice, kept in step by hand.
 */
const noPrice = "Nedostaje MPC ili poveznica na točan artikl";
const pickVariant = "Iverpan: točna cijena odabrane varijante nije potvrđena; provjeriti poveznicu";

// Each pair holds the changes to the base line and the fields to compare. For 090ZSF35A2 the line
// counts pairs and the list pieces, so the factor is 2: 0.6 a piece becomes 1.2 a pair. For
// 09020F800B it is the reverse: a pair at 11.06 times 0.5 makes 5.53 a piece. A line's own 5 per
// "kom" becomes 10 per "par", but 5 per "m" can't be converted, so the list match is dropped and
// blumCatalogMatched stays undefined.
for (const [change, expected] of [
  // Blum's price list: by its codes and by the maker's, in the unit of the line
  [
    { code: "20F2200.05", blumCode: "20F2200.05", unit: "set" },
    { supplierCode: "0920F22005", unitPrice: 59.73, pricingState: "confirmed", status: exactBlum },
  ],
  [
    { code: "090ZSF35A2", name: "TANDEMBOX prihvat fronte", qty: 3, unit: "par" },
    { unitPrice: 1.2, priceUnit: "par", sourceUnitPrice: 0.6, sourceQtyPerItem: 2 },
  ],
  [{ code: "09020F800B" }, { unitPrice: 5.53, sourceUnitPrice: 11.06, sourceQtyPerItem: 0.5 }],
  [{ code: "20F2500.05" }, { unitPrice: 31.3, sourceUnitPrice: 62.6 }],
  [
    { code: "09173H7100", name: "lijevi i desni", unit: "set" },
    { unitPrice: 1.46, sourceQtyPerItem: 2 },
  ],
  [
    { code: "09173H7100", unit: "set" },
    { unitPrice: 0.73, blumCatalogMatched: undefined },
  ],
  [
    { code: "320N2700C", unit: "set" },
    { pricingState: "missing_price", status: noPrice },
  ],
  [{ code: "nepoznato", blumCode: "09175H3100" }, { blumCatalogMatched: undefined }],
  [
    { code: "09175H3100", supplier: "Eurolam" },
    { blumCatalogMatched: undefined, unitPrice: 0.7 },
  ],
  // a price that the line brings along stays its own
  [
    { code: "320M5000C", unit: "set", unitPrice: 9.49 },
    { unitPrice: 9.49, pricingState: "provided_price", status: "svoj status" },
  ],
  [{ code: "090ZSF35A2", unit: "par", unitPrice: 5, priceUnit: "kom" }, { unitPrice: 10 }],
  [
    { code: "090ZSF35A2", unit: "par", unitPrice: 5, priceUnit: "m" },
    { blumCatalogMatched: undefined },
  ],
  [
    { code: "20K2B00.06", unit: "par", unitPrice: 30 },
    { unitPrice: 30, pricingState: "provided_price", status: "svoj status", salesUnit: "par" },
  ],
  // lift fittings in the web shop
  [
    { code: "20K2E00.06", unit: "par" },
    { unitPrice: 27.43, priceCheckedAt: "2026-10-20", supplierCode: "09020K2E01" },
  ],
  [
    { code: "22K2510", unit: "set" },
    { unitPrice: 65.7, priceCheckedAt: "2026-10-14" },
  ],
  [
    { code: "20K2B00.06", unit: "par" },
    { unitPrice: null, pricingState: "needs_exact_variant_price", status: pickVariant },
  ],
  [
    { name: "BLUM AVENTOS HF teleskopske poluge – odgovarajuća izvedba prema visini" },
    { indicativeFromPrice: 34.63, salesUnit: "komplet", unitsPerPackage: 2, unitPrice: null },
  ],
  [
    { code: "20K1101" },
    { unitPrice: 13.16, pricingState: "confirmed", manualVariantSelectionRequired: false },
  ],
  [{ name: "BLUM AVENTOS HF – odabrati spremnik prema LF 5100" }, { status: noPrice }],
  // the names of part lists
  [
    { supplier: "Nije odabran", name: "SPAX 4 × 20 za podložne pločice", priceUnit: "c" },
    { supplier: "Iverpan", code: "03S1014020", unitPrice: 3.01, priceUnit: "c" },
  ],
  [
    { name: "BLUM podložna pločica za šarku" },
    { code: "09173H7100", unitPrice: 0.73, blumCatalogMatched: undefined },
  ],
  [{ name: "TANDEMBOX antaro stranice D 500, silk bijele", unit: "par" }, { unitPrice: 20.41 }],
  [
    { name: "TANDEMBOX antaro stranice D 500 · antracit" },
    { code: "", pricingState: "missing_price" },
  ],
  // Forest Agram's list without VAT
  [
    { supplier: "Nije odabran", name: "Lamelo keks", status: "dobavljač nije povezan" },
    { code: "10003320200", unitPrice: 0.0304, status: "Forest Agram VPC bez rabata + PDV 25%" },
  ],
  [
    { ...forest, code: "10009600285" },
    { unitPrice: 1.1875, status: "svoj status" },
  ],
  [{ ...forest, code: "10009600285", unitPrice: 2 }, { unitPrice: 2 }],
  // the workshop's tables
  [
    { ...forest, code: "10003240000" },
    { unitPrice: 3.6, pricingState: "confirmed", status: "svoj status", priceConfirmed: true },
  ],
  [{ ...forest, code: "10003201110" }, { unitPrice: 0.65 }], // bolt of the simple wardrobe lock
  [{ ...forest, code: "10006634040", unit: "set" }, { unitPrice: 27.6 }],
  [
    { ...forest, code: "10006634040" },
    { pricingState: "missing_price", status: noPrice },
  ],
  [{ ...forest, code: "10003240000", catalogConfirmed: false }, { pricingState: "missing_price" }],
  [{ ...forest, code: "10014101040", selectedSupport: true, unitPrice: 7 }, { unitPrice: 0.95 }],
  [
    { ...forest, code: "noga bez retka", selectedSupport: true, unitPrice: 7 },
    { unitPrice: null, pricingState: "missing_price", priceConfirmed: false },
  ],
  // wardrobe rod: sold by 3 m, charged by the metre
  [
    { supplier: "Forest Agram", code: "10009705030", qty: 1.164, unit: "m", status: undefined },
    {
      unitPrice: 1.9,
      pricingState: "confirmed",
      status: "Korisnički potvrđena MPC s PDV-om",
      unitsPerPurchase: 3,
    },
  ],
  [
    { supplier: "FA", code: "10015511605" },
    { unitPrice: 0.275, supplier: "Forest Agram" },
  ],
] as [Partial<PricedHardwareLine>, Partial<PricedHardwareLine>][]) {
  test(`price of ${JSON.stringify(change)}`, () => {
    const priced = priceHardware({ ...blum, ...change });
    // A key listed with the value undefined is still an entry here, so such a case does check that
    // the field was not set.
    for (const [field, value] of Object.entries(expected)) {
      const actual = priced[field as keyof PricedHardwareLine];
      // Factors and division leave rounding noise in prices, hence the tolerance. An expected null
      // is no number and is compared exactly, so a missing price can't pass as 0.
      if (typeof value === "number") expect(actual, field).toBeCloseTo(value, 6);
      else expect(actual, field).toBe(value);
    }
  });
}

/** The built-in tables with the price that the workshop typed for one article. */
function withPrice(group: string, code: string, change: SupplierRow) {
  // Changed rows are copies, because the built-in rows are shared with the other tests. A change
  // may also replace Šifra, which gives the table a second row for another article. If no row has
  // the code, the table stays as it was.
  const rows = supplierRows(group).map((row) => (row.Šifra === code ? { ...row, ...change } : row));
  // Other groups keep their built-in rows, since pricing one line may ask for several tables.
  return (wanted: string) => (wanted === group ? rows : supplierRows(wanted));
}

// The cells are what the workshop typed, the last value the expected price. "KOM" and "kom." still
// count as the line's unit, "pak" does not, and then the result is null. An emptied price also
// gives null rather than the built-in 0.7. Zero is a valid price, while -1 counts as none.
for (const [group, code, cells, line, price] of [
  ["okovi::Blum", "09175H3100", { "Cijena EUR": "0,75" }, { code: "09175H3100" }, 0.75],
  ["okovi::Blum", "09175H3100", { "Cijena EUR": "" }, { code: "09175H3100" }, null],
  ["okovi::Blum", "09175H3100", { Jedinica: "KOM" }, { code: "09175H3100" }, 0.7],
  ["okovi::Blum", "09175H3100", { Jedinica: "kom." }, { code: "09175H3100" }, 0.7],
  [
    "okovi::Eurolam",
    "VOAXPKPL250A",
    { Jedinica: "KPL" },
    { code: "VOAXPKPL250A", supplier: "Eurolam", unit: "set", catalogConfirmed: true },
    28.16,
  ],
  ["okovi::Blum", "09175H3100", { Jedinica: "pak" }, { code: "09175H3100" }, null],
  // of two rows with one code the later counts
  ["okovi::Blum", "09175H3100", { Šifra: "0970T5550T" }, { code: "0970T5550T" }, 2.25],
  ["okovi::Ostali", "10114100200", { "Cijena EUR": "0" }, { ...forest, code: "10114100200" }, 0],
  [
    "okovi::Ostali",
    "10003240000",
    { "Cijena EUR": "-1" },
    { ...forest, code: "10003240000" },
    null,
  ],
] as const) {
  test(`${code} costs what the workshop says: ${JSON.stringify(cells)}`, () => {
    const rowsOf = withPrice(group, code, cells);
    // A missing price may be null or undefined; both are compared as null.
    expect(priceHardware({ ...blum, ...line }, rowsOf).unitPrice ?? null).toBe(price);
  });
}

/**
 * The undefined overrides the confirmation spread from forest, so this line reaches priceHardware
 * unconfirmed.
 */
const classic = { ...forest, catalogConfirmed: undefined, code: "10006623050", unit: "set" };
/**
 * Ordered in millimetres but priced by the metre: 9.99 / 1000 = 0.00999. The cases expect this for
 * a row in "m", in "mm" or without a unit.
 */
const golaProfile = { code: "3060193", unit: "mm" };
/**
 * Brings its own 9.49, which a price typed by the user beats unless hasOwnPrice is set. Its row
 * stands under the list's code 09320M500, and its "par" fits the line's "set" because both are
 * pack units.
 */
const metabox = { code: "320M5000C", unit: "set", unitPrice: 9.49 };
// Columns are the title, the table after "okovi::", the added row, the line and the expected
// price. A row without a price gets 9,99. Prices per hundred are divided: 9.99 / 100 = 0.0999 for
// a screw. Where the row's unit doesn't fit, as "kom" for a "set", the line keeps its built-in
// 66.01.
for (const [what, group, row, line, price] of [
  ["a known name", "Blum", { Šifra: "09173H7100" }, { name: "BLUM podložna pločica" }, 9.99],
  ["a checked lift", "Ostali", { Šifra: "22k2710" }, { code: "22K2710", unit: "set" }, 9.99],
  ["a list price", "FDS", { Šifra: "10006623050", Jedinica: "SET" }, classic, 9.99],
  ["no price", "FDS", { Šifra: "10006623030" }, { ...classic, code: "10006623030" }, 9.99],
  ["a code of no catalogue", "Ostali", { Šifra: "K0000000037" }, { code: "K0000000037" }, 9.99],
  ["a price in the part list", "Blum", { Šifra: "09320M500", Jedinica: "par" }, metabox, 9.99],
  // the part list's price, because the row has its built-in one
  ["an untouched row", "Blum", { Šifra: "09320M500", "Cijena EUR": "12,80" }, metabox, 9.49],
  ["an imported element", "Blum", { Šifra: "09320M500" }, { ...metabox, hasOwnPrice: true }, 9.49],
  [
    "an imported screw",
    "Ostali",
    { Šifra: "03S1014020" },
    { name: "SPAX 4 × 20", unitPrice: 0.05, hasOwnPrice: true },
    0.05,
  ],
  // units
  ["100 screws", "Ostali", { Šifra: "03S1014020", Jedinica: "c" }, { name: "SPAX 4 × 20" }, 0.0999],
  ["a metre", "Ostali", { Šifra: "3060193", Jedinica: "m" }, golaProfile, 0.00999],
  ["a metre without a unit", "Ostali", { Šifra: "3060193" }, golaProfile, 0.00999],
  ["a metre as ordered", "Ostali", { Šifra: "3060193", Jedinica: "mm" }, golaProfile, 0.00999],
  [
    "a pack of 100",
    "Ostali",
    { Šifra: "EU013600002", Jedinica: "pak" },
    { name: "Nosač police" },
    0.0999,
  ],
  [
    "another unit",
    "Ostali",
    { Šifra: "22K2710", Jedinica: "kom" },
    { code: "22K2710", unit: "set" },
    66.01,
  ],
] as [string, string, SupplierRow, Partial<PricedHardwareLine>, number][]) {
  test(`what the user entered, and ${what}`, () => {
    const table = `okovi::${group}`;
    // The row goes last because the later of two rows with one code counts. Spreading it after the
    // default lets a case set its own price, such as 12,80.
    const rows = [...supplierRows(table), { "Cijena EUR": "9,99", ...row }];
    const priced = priceHardware({ ...blum, ...line }, (wanted) =>
      wanted === table ? rows : supplierRows(wanted),
    );
    expect(priced.unitPrice).toBeCloseTo(price, 6);
  });
}

test("of two suppliers' prices under one code, that of the line's own supplier counts", () => {
  const priceIn = (price: string) => [{ Šifra: "10114100200", "Cijena EUR": price }];
  // Both tables hold the code, and a Forest Agram line must take 1,11 from "okovi::Ostali". Groups
  // outside the map give an empty table.
  const tables = new Map([
    ["okovi::Blum", priceIn("2,22")],
    ["okovi::Ostali", priceIn("1,11")],
  ]);
  const line = { ...forest, code: "10114100200" };
  expect(priceHardware(line, (group) => tables.get(group) ?? []).unitPrice).toBe(1.11);
});

test("a row that the workshop added prices an article that no list knows", () => {
  const line = { ...blum, code: "095785001B", name: "TANDEMBOX vodilice 500", unit: "par" };
  // Blum's table shrinks to this one row. As the price list doesn't know the article, the price
  // has to come from priceFromTables, which openTables allows for lines without a price or a list
  // match.
  const priceAt = (row: SupplierRow) =>
    priceHardware(line, (group) => (group === "okovi::Blum" ? [row] : supplierRows(group)));
  // The row's code has a dot that the line's lacks; the lookup must still join them.
  const row = { Šifra: "0957.85001B", Jedinica: "par", "Cijena EUR": "24,5" };
  expect(priceAt(row)).toMatchObject({ unitPrice: 24.5, pricingState: "confirmed" });
  // A price per piece is not converted for a pair on this path: isSameUnit fails and the line
  // stays without a price.
  expect(priceAt({ ...row, Jedinica: "kom" })).toMatchObject({ unitPrice: null, status: noPrice });
});

test("a drawer set of Eurolam costs what the workshop's table says, or nothing", () => {
  const line = { ...blum, supplier: "GTV", name: "GTV AXIS PRO B 350 mm", unit: "set" };
  const article = matchAxisProArticle(line);
  // The article already carries 35.59, so the checks below show that the table overrides an
  // existing price. openTables needs catalogConfirmed for this supplier.
  expect(article).toMatchObject({
    code: "VOAXPKPL350B1",
    unitPrice: 35.59,
    catalogConfirmed: true,
  });
  const priceAt = (price: string) =>
    priceHardware(article, withPrice("okovi::Eurolam", article.code, { "Cijena EUR": price }));
  expect(priceAt("40,5")).toMatchObject({
    unitPrice: 40.5,
    pricingState: "confirmed",
    status: "Šifra i MPC potvrđeni u Eurolam webshopu; 2026-11-02",
  });
  // An emptied cell must clear the 35.59 instead of falling back to it; priceFromTables calls
  // withoutPrice for Eurolam lines.
  expect(priceAt("")).toMatchObject({ unitPrice: null, priceConfirmed: false, status: noPrice });
});

test("a line priced twice does not take the table's price for its own", () => {
  const once = priceHardware({ ...blum, code: "09175H3100" });
  const rowsOf = withPrice("okovi::Blum", "09175H3100", { "Cijena EUR": "0.9" });
  // The first pass leaves a unitPrice on the line, which would look like its own price.
  // matchBlumCatalogPrice therefore trusts blumProvidedPrice on a line already matched, and takes
  // the new 0.9.
  expect(priceHardware(once, rowsOf)).toMatchObject({ unitPrice: 0.9, blumProvidedPrice: false });
});

test("equal lines of several elements are one line, other prices stay apart", () => {
  const hinge = { ...blum, name: "BLUM CLIP top BLUMOTION šarka 110°", qty: 4 };
  const own = { ...blum, name: "Vijak", unitPrice: 1 };
  const lists = [{ hardware: [hinge, own] }, { hardware: [{ ...own, unitPrice: 2 }, hinge] }];
  const sums = aggregateHardwareLines(lists);
  // The unit price is part of the key, so the screws at 1 and 2 stay apart, while the hinges add
  // up to 4 + 4 = 8. Sums keep the order in which their first line appeared.
  expect(sums.map(({ qty, unitPrice }) => [qty, unitPrice])).toEqual([
    [8, 4.09],
    [1, 1],
    [1, 2],
  ]);
  // Summing adds to qty on the priced line itself, so priceHardware must return a new object;
  // otherwise the part list's own hinge would grow to 8.
  expect(hinge.qty).toBe(4);
});

test("legs named by their height are priced like chosen ones", () => {
  const line = { ...blum, supplier: "", name: "Nogica namještaja", qty: 4 };
  // Height 65 leads to code 10014101040, and the resolver also sets the supplier and the
  // confirmation that the tables require. Its status survives pricing, although it says that the
  // catalogue gives no price.
  const priced = priceHardware(resolveForestCatalogCode(line, { legHeight: 65 }));
  expect(priced).toMatchObject({
    code: "10014101040",
    unitPrice: 0.95,
    status: "Kataloška šifra potvrđena; cijena nije navedena u katalogu",
  });
});

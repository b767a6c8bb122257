/*
 * Gathers the built-in rows of the hardware tables, with the rules by which stored rows are
 * corrected or retired. The row lists are built once, when the module loads, and each `rows`
 * function hands out the same array again. Forest's rows are split by category: drawer systems go
 * to `okovi::FDS`, the others to `okovi::Ostali` together with the handles and the latch. That
 * second table has two seeds, since its extra rows follow other rules than the catalogue's.
 */
import type { SupplierRow } from "../materials/database/supplierRow";
import type { SupplierSeed } from "../materials/database/supplierSeed";
import { axisProSupplierRows } from "./catalogs/axisProArticles";
import { basketModelCatalog } from "./catalogs/basketModelCatalog";
import { handleSupplierRows } from "./catalogs/handleCatalog";
import { blazicTableLegSets, metalBaseSupplierRows } from "./catalogs/metalTableBases";
import { forestSupplierRows } from "./forestSupplierRows";
import { blumSupplierRows } from "./prices/blumPriceBook";
import { builtInExtraPriceRows } from "./prices/extraPrices";
import { simpleLockLatchRow } from "./simpleLock";

type Row = Readonly<SupplierRow>;

/**
 * Must equal the catalogue's category to the letter, or the drawer rows would land in
 * `okovi::Ostali`.
 */
const drawerCategory = "Sustavi ladica";
const forestRows = forestSupplierRows();
const otherRows = [
  ...forestRows.filter(({ Kategorija }) => Kategorija !== drawerCategory),
  ...handleSupplierRows(),
  simpleLockLatchRow,
];
/**
 * The note that each article has without a price, built by the same function as the seed's. A
 * stored note equal to it was not edited by the user.
 */
const unpricedNotes = new Map(
  forestSupplierRows(false).map(({ Šifra, Napomena }) => [Šifra, Napomena]),
);
const basketCodes = new Set(basketModelCatalog.map(({ supplierCode }) => supplierCode));

/**
 * Earlier versions brought baskets in another unit, articles without their prices, and bolts for the
 * left door, as it is seen from behind.
 */
function correctForestRow(stored: Row, seed: Row): SupplierRow {
  // Holds only the cells to replace; left empty, it asks for no correction.
  const cells: SupplierRow = {};
  if (basketCodes.has(seed.Šifra)) cells.Jedinica = seed.Jedinica;
  // A missing or empty price cell counts as unpriced, while a typed "0" is a non-empty text and
  // counts as a price. Only the note is settled here; the price is not among the returned cells.
  const getsPrice = !stored["Cijena EUR"] && seed["Cijena EUR"] !== "";
  if (getsPrice && stored.Napomena === unpricedNotes.get(seed.Šifra))
    cells.Napomena = seed.Napomena;
  if (stored.Napomena?.endsWith(" na lijevim vratima.")) cells.Napomena = seed.Napomena;
  return cells;
}

/**
 * Shared by both Forest seeds, so a code retired here is retired in both tables.
 */
const forest = {
  retired: ["10003212095", "10002301501"],
  corrections: correctForestRow,
};
const extraRows = [...builtInExtraPriceRows, ...metalBaseSupplierRows(blazicTableLegSets)];
const axisProRows = axisProSupplierRows();
const drawerRows = forestRows.filter(({ Kategorija }) => Kategorija === drawerCategory);
const blumRows = blumSupplierRows();

/** Built-in hardware rows of the supplier database. Each catalogue adds its line. */
export const hardwareSeeds: readonly SupplierSeed[] = [
  {
    group: "okovi::Ostali",
    rows: () => extraRows,
    appendOnly: true,
    retired: ["VT-RUC-GUMB", "VT-RUC-RELING", "VT-RUC-SIRA", "VT-RUC-UKOPNA", "VT-RUC-LPROFIL"],
  },
  { group: "okovi::Eurolam", rows: () => axisProRows },
  { ...forest, group: "okovi::FDS", rows: () => drawerRows },
  { ...forest, group: "okovi::Ostali", rows: () => otherRows },
  { group: "okovi::Blum", rows: () => blumRows },
];

import { parseSizeNumber } from "../sizeNumber";

/** One supplier article. Every value is a text; an empty one means "not given". */
export type SupplierRow = { [column: string]: string };

/** "iverali": boards and edge tapes, "okovi": hardware. */
export type SupplierKind = "iverali" | "okovi";

/** Rows by group key. */
export type SupplierDatabase = { [group: string]: readonly Readonly<SupplierRow>[] };

/** The order of the editor's columns and of the workbook's. */
export const supplierColumns: Readonly<Record<SupplierKind, readonly string[]>> = {
  iverali: [
    "Šifra",
    "Naziv",
    "Proizvođač",
    "Dekor",
    "Debljina mm",
    "Dužina mm",
    "Širina mm",
    "Smjer goda",
    "Jedinica",
    "Cijena EUR",
    "Napomena",
  ],
  okovi: ["Šifra", "Naziv", "Proizvođač", "Kategorija", "Jedinica", "Cijena EUR", "Napomena"],
};

/** The shared file takes no table with more rows, and then nothing of the other tables either. */
export const maxSupplierRows = 20_000;

export function supplierGroupKey(kind: SupplierKind, supplier: string): string {
  return `${kind}::${supplier}`;
}

const isTape = /^\s*(ABS|MEL)\b/i;

/** Whether a row is an edge tape, not a board. */
export function isTapeRow(row: Readonly<SupplierRow>): boolean {
  return isTape.test(row.Šifra ?? "");
}

/** Codes are one article when they differ in capitals and outer blanks only. */
export function normalizeCatalogKey(value: unknown): string {
  return value === null || value === undefined ? "" : String(value).trim().toLocaleUpperCase("hr");
}

/** In millimetres; null for a row without one. */
export const rowThickness = (row: Readonly<SupplierRow>): number | null =>
  parseSizeNumber(row["Debljina mm"]);

/** Whether two rows with one code are different articles. A row without a thickness may be any of them. */
export const isOtherThickness = (row: Readonly<SupplierRow>, other: Readonly<SupplierRow>) =>
  Math.abs((rowThickness(row) ?? Number.NaN) - (rowThickness(other) ?? Number.NaN)) > 1e-4;

const otherUnitNames = new Map([
  ["m2", "m²"],
  ["m1", "m"],
  ["m'", "m"],
  ["komad", "kom"],
  ["pcs", "kom"],
  ["kpl", "komplet"],
  ["kmpl", "komplet"],
]);

/** The unit as the program writes it: suppliers have "KOM", "kom." or "KPL". */
export function rowUnit({ Jedinica = "" }: Readonly<SupplierRow>): string {
  const unit = Jedinica.trim().toLowerCase().replace(/\.$/, "");
  return otherUnitNames.get(unit) ?? unit;
}

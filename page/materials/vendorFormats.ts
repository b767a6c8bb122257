import formatTable from "../../data/materials/vendorFormats.json";
import { isTapeRow, rowThickness, rowUnit, type SupplierRow } from "./database/supplierRow";
import { parseSizeNumber } from "./sizeNumber";

/** In which sheet sizes a supplier sells a decor, by thickness. */
interface VendorFormatRecord {
  code: string;
  supplier: string;
  /** Other names under which the decor is found. */
  aliases: readonly string[];
  formats: readonly {
    thicknessMm: number;
    /** Either side may come first. */
    formatMm: readonly number[];
    supplierCode: string;
  }[];
}

/** Sheet size in millimetres, the long side first. */
export type SheetSize = readonly [long: number, short: number];

type BoardGrade = "P2" | "P3";

const vendorFormatCatalog: readonly VendorFormatRecord[] = formatTable;

export function normalizeFormatKey(value: unknown): string {
  return (value === null || value === undefined ? "" : String(value))
    .trim()
    .replace(/_/g, " ")
    .replace(/\s+/g, " ")
    .toUpperCase();
}

/** One decor has several records when it comes in grades. */
const vendorFormatIndex = indexFormats(vendorFormatCatalog);

function indexFormats(catalog: readonly VendorFormatRecord[]): Map<string, VendorFormatRecord[]> {
  const index = new Map<string, VendorFormatRecord[]>();
  for (const record of catalog) {
    const names = [
      record.code.replace(/^\w+\s*·\s*/, ""),
      ...record.aliases,
      ...record.formats.map(({ supplierCode }) => supplierCode).filter((code) => code !== ""),
    ];
    for (const name of names) {
      const key = `${record.supplier}|${normalizeFormatKey(name)}`;
      const records = index.get(key);
      if (!records) index.set(key, [record]);
      else if (!records.includes(record)) records.push(record);
    }
  }
  return index;
}

export function sameThickness(a: unknown, b: unknown): boolean {
  const first = parseSizeNumber(a) ?? 0;
  return first > 0 && Math.abs(first - (parseSizeNumber(b) ?? 0)) < 1e-4;
}

export function orientedFormat(a: unknown, b: unknown): SheetSize | null {
  const first = parseSizeNumber(a) ?? 0;
  const second = parseSizeNumber(b) ?? 0;
  return first > 0 && second > 0 ? [Math.max(first, second), Math.min(first, second)] : null;
}

export const rowFormat = (row: Readonly<SupplierRow>): SheetSize | null =>
  orientedFormat(row["Dužina mm"], row["Širina mm"]);

/** Whether a row's price can be that of a sheet: the row names the same size, or none. */
export function mayBeOfSheet(row: Readonly<SupplierRow>, sheet: SheetSize | null): boolean {
  const format = rowFormat(row);
  return !format || !sheet || singleFormat([format, sheet]) !== null;
}

/** The one size of the list; null when there is none or they differ. */
export function singleFormat(formats: readonly (SheetSize | null)[]): SheetSize | null {
  const known = formats.filter((format) => format !== null);
  const [first] = known;
  return first && known.every(([long, short]) => long === first[0] && short === first[1])
    ? first
    : null;
}

function boardGrade(text: string): BoardGrade | null {
  return (text.match(/\bP[23]\b/)?.[0] as BoardGrade | undefined) ?? null;
}

/** Records of a decor code, another name of it or an article code that come in this thickness. */
export function vendorFormatCandidates(
  key: unknown,
  supplier: string,
  thickness: unknown,
): readonly VendorFormatRecord[] {
  const records = vendorFormatIndex.get(`${supplier}|${normalizeFormatKey(key)}`) ?? [];
  return records.filter(({ formats }) =>
    formats.some(({ thicknessMm }) => sameThickness(thicknessMm, thickness)),
  );
}

export function uniqueCatalogFormat(
  records: readonly VendorFormatRecord[],
  thickness: unknown,
  grade: BoardGrade | null = null,
): SheetSize | null {
  return singleFormat(
    records
      .filter(({ code }) => grade === null || boardGrade(normalizeFormatKey(code)) === grade)
      .flatMap(({ formats }) => formats)
      .filter(({ thicknessMm }) => sameThickness(thicknessMm, thickness))
      .map(({ formatMm: [a, b] }) => orientedFormat(a, b)),
  );
}

export function catalogFormatOfRow(row: Readonly<SupplierRow>, supplier: string): SheetSize | null {
  const thickness = rowThickness(row);
  const byCode = vendorFormatCandidates(row.Šifra, supplier, thickness);
  const records =
    byCode.length > 0 ? byCode : vendorFormatCandidates(row.Dekor, supplier, thickness);
  const grade = boardGrade(`${normalizeFormatKey(row.Šifra)} ${normalizeFormatKey(row.Naziv)}`);
  return uniqueCatalogFormat(records, thickness, grade);
}

/**
 * Rows of boards whose sheet size is missing get the one that the vendor's table gives. A size that
 * the user typed stays, and so does the way round it suggests.
 */
export function fillMissingSheetFormats(
  rows: readonly Readonly<SupplierRow>[],
  supplier: string,
): { rows: readonly Readonly<SupplierRow>[]; changed: boolean; filled: number } {
  let filled = 0;
  const result = rows.map((row) => {
    if (!["m²", "m"].includes(rowUnit(row)) || isTapeRow(row)) return row;
    const length = parseSizeNumber(row["Dužina mm"]);
    const width = parseSizeNumber(row["Širina mm"]);
    if (length !== null && width !== null) return row;
    if ((length !== null && !(length > 0)) || (width !== null && !(width > 0))) return row;
    const format = catalogFormatOfRow(row, supplier);
    if (!format) return row;
    const [long, short] = format;
    const [across, up] = length === short || width === long ? [short, long] : [long, short];
    if ((length !== null && length !== across) || (width !== null && width !== up)) return row;
    filled += 1;
    return {
      ...row,
      "Dužina mm": length === null ? String(across) : row["Dužina mm"],
      "Širina mm": width === null ? String(up) : row["Širina mm"],
    };
  });
  return { rows: result, changed: filled > 0, filled };
}

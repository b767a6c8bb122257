import { type CellObject, read, SSF, utils, type WorkBook, write } from "@e965/xlsx";
import type { SupplierRow } from "./supplierRow";
import { verifiedArchive } from "./verifiedArchive";

/** The sheet that an export writes and an import looks for. */
const sheetName = "Baza";

/** Cells that are shown rounded or with grouped thousands: 5.43 as "5", 1234.5 as "1,235". */
const measures = new Set(["Debljina mm", "Dužina mm", "Širina mm", "Cijena EUR"]);
const codes = new Set(["Šifra", "Dekor"]);

const sheetSides = new Set(["Dužina mm", "Širina mm"]);
/** The start of a side such as "2.800" or "2,800.00": no sheet is 2.8 mm long. */
const groupedThousands = /^(\s*\d)[.,](?=\d{3}(?!\d))/;

export interface SupplierSheet {
  columns: string[];
  /** Cells in the order of the columns. */
  lines: string[][];
}

export function readSupplierWorkbook(bytes: Uint8Array): SupplierSheet {
  const workbook = readSpreadsheet(verifiedArchive(bytes));
  const sheet = workbook.Sheets[sheetName] ?? workbook.Sheets[workbook.SheetNames[0] ?? ""];
  if (!sheet) throw new Error("Radna knjiga nema listova.");
  // The first line that holds anything names the columns.
  const [header, ...rows] = (sheet["!data"] ?? []).filter((row) => row?.some((cell) => cell?.v));
  const columns = Array.from(header ?? [], (cell) => (cell ? utils.format_cell(cell).trim() : ""));
  const date1904 = workbook.Workbook?.WBProps?.date1904;
  const textOf = (cell: CellObject | undefined, column: string) => {
    if (cell?.t !== "n") {
      const text = cell ? withoutControls(utils.format_cell(cell)) : "";
      return sheetSides.has(column) ? text.replace(groupedThousands, "$1") : text;
    }
    if (codes.has(column)) return typedAsDate(cell, date1904) ?? allDigits(cell);
    if (measures.has(column)) return typedAsDate(cell, date1904) ?? String(cell.v);
    return utils.format_cell(cell);
  };
  return {
    columns,
    lines: rows.map((row) => columns.map((column, place) => textOf(row[place], column))),
  };
}

/** Spreadsheets take a typed "12.5" for the 12th of May, and "12.99" for December 1999. */
function typedAsDate({ v, z }: CellObject, date1904?: boolean): string | null {
  const format = String(z ?? "").replace(/\[[^\]]*\]/g, ""); // "[$-41A]" is a language
  if (!SSF.is_date(format)) return null;
  const { y, m, d }: { y: number; m: number; d: number } = SSF.parse_date_code(v, { date1904 });
  return /d/i.test(format) ? `${d}.${m}` : `${m}.${String(y).slice(-2)}`;
}

/** A long code is shown as "3.85E+12" or "10,006,623", a short one may have zeros at the start. */
function allDigits(cell: CellObject): string {
  const shown = utils.format_cell(cell).replace(/\D/g, "");
  return Number(shown) === cell.v ? shown : String(cell.v);
}

/** Other programs write control characters as "_x000d_" when they save an exported table. */
const withoutControls = (text: string) =>
  text.replace(/\r\n?/g, "\n").replace(/[^\P{Cc}\t\n]/gu, "");

/** The library's own messages are in English. */
function readSpreadsheet(bytes: Uint8Array): WorkBook {
  try {
    // Text files and web pages are often named ".xls". Without `raw`, their "12,50" becomes 1250.
    return read(bytes, { type: "array", dense: true, cellNF: true, raw: true });
  } catch (cause) {
    throw new Error("Datoteka nije Excel radna knjiga.", { cause });
  }
}

/** The table as a workbook, which is also the form for the next import. */
export function writeSupplierWorkbook(
  rows: readonly Readonly<SupplierRow>[],
  columns: readonly string[],
): Uint8Array {
  const lines = rows.map((row) => columns.map((column) => withoutControls(row[column] ?? "")));
  const sheet = utils.aoa_to_sheet([[...columns], ...lines]);
  sheet["!cols"] = columns.map((column, place) => {
    const longest = lines.reduce(
      (length, line) => Math.max(length, line[place].length),
      column.length,
    );
    return { wch: Math.min(60, longest + 1) };
  });
  const workbook = utils.book_new();
  utils.book_append_sheet(workbook, sheet, sheetName);
  return new Uint8Array(write(workbook, { type: "array", bookType: "xlsx", compression: true }));
}

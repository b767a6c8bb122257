import { read, utils, type WorkBook, write } from "@e965/xlsx";
import type { SupplierRow } from "./supplierRow";
import { verifiedArchive } from "./verifiedArchive";

/** The sheet that an export writes and an import looks for. */
const sheetName = "Baza";

/**
 * Cells that are shown rounded or with grouped thousands: 5.43 as "5", 1234.5 as "1,235". Their value
 * counts; everywhere else the shown text does, which keeps the zeros at the start of codes.
 */
const measures = new Set(["Debljina mm", "Dužina mm", "Širina mm", "Cijena EUR"]);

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
  return {
    columns,
    lines: rows.map((row) =>
      columns.map((column, place) => {
        const cell = row[place];
        if (!cell) return "";
        return measures.has(column) && cell.t === "n" ? String(cell.v) : utils.format_cell(cell);
      }),
    ),
  };
}

/** The library's own messages are in English. */
function readSpreadsheet(bytes: Uint8Array): WorkBook {
  try {
    return read(bytes, { type: "array", dense: true });
  } catch (cause) {
    throw new Error("Datoteka nije Excel radna knjiga.", { cause });
  }
}

/** The table as a workbook, which is also the form for the next import. */
export function writeSupplierWorkbook(
  rows: readonly Readonly<SupplierRow>[],
  columns: readonly string[],
): Uint8Array {
  const lines = rows.map((row) => columns.map((column) => row[column] ?? ""));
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

import { typedCents } from "../../page/sales/documentTexts";
import {
  type Direction,
  directionLabels,
  type InvoiceData,
  partnerOf,
  typeLabel,
} from "../../page/sales/office/officeRecords";

/** One document of an export. */
export interface ExportRow extends InvoiceData {
  direction: Direction;
  /** Each with its name in the archive and its place on the disk. */
  files: { entry: string; path: string }[];
}

const columns: Record<string, (row: ExportRow) => string | number | undefined> = {
  Smjer: (row) => directionLabels[row.direction],
  Broj: (row) => row.number,
  Datum: (row) => row.issueDate,
  Partner: (row) => partnerOf(row, row.direction).name,
  "OIB partnera": (row) => partnerOf(row, row.direction).oib,
  Osnovica: (row) => row.netCents,
  PDV: (row) => row.vatCents,
  Ukupno: (row) => row.totalCents,
  Valuta: (row) => row.currency,
  Vrsta: (row) => typeLabel(row.type),
  Datoteke: (row) => row.files.map(({ entry }) => entry).join(" | "),
  Napomena: (row) => (row.files.length > 0 ? "" : "Službena kopija nije spremljena u VT-u"),
};

/** CSV as a Croatian Excel expects it: a byte order mark, semicolons and decimal commas. */
export function overviewTable(rows: readonly ExportRow[]): string {
  const lines = [
    Object.keys(columns),
    ...rows.map((row) => Object.values(columns).map((column) => column(row))),
  ];
  return `\ufeff${lines.map((values) => values.map(cell).join(";")).join("\r\n")}`;
}

/** A number is cents. The apostrophe keeps a spreadsheet from running a partner's name as a formula. */
function cell(value: string | number | undefined): string {
  const text =
    typeof value === "number" ? typedCents(value) : (value ?? "").replace(/^[=+\-@\t\r]/, "'$&");
  return `"${text.replaceAll('"', '""')}"`;
}

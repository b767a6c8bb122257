import { type CellObject, read, type WorkBook, type WorkSheet } from "@e965/xlsx";
import type { EdgeTapeSlots } from "../../elements/partListRecords";
import { verifiedArchive } from "../../materials/database/verifiedArchive";
import { readNumber } from "../../shell/numbers";

/** One row of a cutting list from outside the project. */
export interface ImportedCutListRow {
  /** "uvoz-" and the row's number in the sheet. */
  id: string;
  name: string;
  first: number;
  second: number;
  qty: number;
  material: string;
  /** 0 for an empty cell, null for a text that is no number. */
  thickness: number | null;
  edgeTape: EdgeTapeSlots;
}

const headerRows = 2;
/** Every copy becomes a record and a drawn piece: one mistyped quantity would freeze the window. */
const maxPieces = 10_000;

/** The rows of a workbook file with the layout of the "PW" cutting list. */
export function readCutList(bytes: Uint8Array): ImportedCutListRow[] {
  const archive = verifiedArchive(bytes);
  let workbook: WorkBook;
  try {
    workbook = read(archive, { type: "array" });
  } catch (error) {
    throw new Error("Datoteka je oštećena ili nije Excel radna knjiga.", { cause: error });
  }
  return importCutListSheet(workbook);
}

export function importCutListSheet(workbook: WorkBook): ImportedCutListRow[] {
  const sheet = workbook.Sheets["Krojna lista"];
  if (!sheet) throw new Error('Nedostaje list "Krojna lista" u VT Excel datoteci.');
  const rows = rowsWithQuantity(sheet)
    .map((number) => readRow(sheet, number))
    .filter(({ first, second, qty }) => first > 0 && second > 0 && qty > 0 && qty % 1 === 0);
  if (rows.length === 0) {
    throw new Error("U radnom listu nisu pronađeni komadi s dimenzijama i količinama.");
  }
  if (pieceCount(rows) > maxPieces)
    throw new Error(`Krojna lista ima više od ${maxPieces} komada.`);
  return rows;
}

export const pieceCount = (rows: readonly { qty: number }[]): number =>
  rows.reduce((sum, { qty }) => sum + qty, 0);

/** Walks the cells that exist: the range that a file claims may span a million rows. */
const rowsWithQuantity = (sheet: WorkSheet): number[] =>
  Object.keys(sheet)
    .map((address) => Number(/^H(\d+)$/.exec(address)?.[1]))
    .filter((number) => number > headerRows)
    .sort((a, b) => a - b);

function readRow(sheet: WorkSheet, number: number): ImportedCutListRow {
  const text = (column: string) => {
    const cell: CellObject | undefined = sheet[column + number];
    // The value of an error cell is its numeric error code.
    return cell?.t === "e" ? "" : String(cell?.v ?? "");
  };
  const thickness = parseCutListNumber(text("F"));
  return {
    id: `uvoz-${number}`,
    name: text("G").trim() || `Komad ${number - headerRows}`,
    first: parseCutListNumber(text("I")),
    second: parseCutListNumber(text("J")),
    qty: parseCutListNumber(text("H")),
    material: text("E").trim(),
    thickness: Number.isNaN(thickness) ? null : thickness,
    edgeTape: {
      "Prva mjera 1": text("L"),
      "Prva mjera 2": text("M"),
      "Druga mjera 1": text("N"),
      "Druga mjera 2": text("O"),
    },
  };
}

const parseCutListNumber = (text: string): number => (text.trim() === "" ? 0 : readNumber(text));

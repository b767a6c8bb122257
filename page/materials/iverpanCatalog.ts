import boardList from "../../data/materials/iverpanBoards.json";
import sourceDates from "../../data/materials/iverpanSourceDates.json";
import tapeList from "../../data/materials/iverpanTapes.json";
import kaindl from "../../data/materials/kaindlPriceBook.json";
import type { SupplierRow } from "./database/supplierRow";
import { parseSizeNumber } from "./sizeNumber";

/** A board of the web shop, with the retail price that the shop showed. */
interface KaindlBoard {
  decorCode: string;
  sku: string;
  name: string;
  manufacturer: string;
  thicknessMm: number;
  formatMm: readonly number[];
  unit: string;
  mpc: number;
  /** Product page; empty while it is not known. */
  url: string;
}

export interface IverpanListBoard {
  catalogCode: string;
  finish: string;
  name: string;
  formatMm: readonly number[];
  /** The price-list document. */
  source: string;
  page: number;
  kind: "board" | "worktop" | "wall";
  core: string;
  thicknessMm: number;
  /** "m²" for boards, "m" for worktops and wall panels. */
  unit: string;
  /** Euro per unit; null while it is not known. */
  mpc: number | null;
  decorCode: string;
  preferredSku?: string;
  priceOrigin?: "web" | "existing-stock";
  url?: string;
  minimumAreaM2?: number;
  /** Sold only in whole lengths. */
  wholeSheet?: boolean;
}

export interface IverpanTape {
  catalogCode: string;
  finish: string;
  widths: readonly number[];
  tapeThicknessMm: number;
  laser: boolean;
  mpc: number | null;
  /** The board that the tape goes with. */
  decorCode: string;
  source: string;
  page?: number;
}

/** An article of the merged board list. */
type IverpanBoard = KaindlBoard | (IverpanListBoard & { sku: string });

const kaindlPriceBook: { checkedAt: string; records: readonly KaindlBoard[] } = kaindl;

export const iverpanPriceLists = {
  boards: boardList as readonly IverpanListBoard[],
  tapes: tapeList as readonly IverpanTape[],
  sourceDates: sourceDates as Readonly<Record<string, string | undefined>>,
};

export function sameMeasure(value: unknown, measure: number): boolean {
  const number = parseSizeNumber(value);
  // Corpus thicknesses carry single-precision rounding: 19.2000007629395.
  return number !== null && Math.abs(number - measure) < 1e-5;
}

/** Stock code of a board; an empty finish leaves two blanks before the bar, as stored rows have it. */
export function iverpanBoardSku(board: IverpanListBoard): string {
  if (board.preferredSku) return board.preferredSku;
  if (/^[A-Z0-9]{8,}$/i.test(board.catalogCode)) return board.catalogCode;
  const { catalogCode, finish, core, formatMm, thicknessMm } = board;
  return `${catalogCode} ${finish} | ${core} ${formatMm.join(" × ")} × ${thicknessMm} mm`.trim();
}

export function iverpanTapeSku(tape: IverpanTape): string {
  const { catalogCode, finish, widths, tapeThicknessMm, laser } = tape;
  return `ABS ${catalogCode} ${finish} | ${widths.join("/")} × ${tapeThicknessMm} mm${laser ? " Laser" : ""}`
    .replace(/\s+/g, " ")
    .trim();
}

/** The source of the price; for a row without a price, the source of the article. */
export function iverpanPriceNote(record: IverpanListBoard | IverpanTape): string {
  const origin = "priceOrigin" in record ? record.priceOrigin : undefined;
  if (origin === "web") return webPriceNote(("url" in record && record.url) || "");
  if (origin === "existing-stock") {
    return "MPC · Iverpan Corpus 24.09.2026 · postojeća potvrđena cijena";
  }
  const place = record.page === undefined ? record.source : `${record.source}, str. ${record.page}`;
  const parts = [iverpanPriceLists.sourceDates[record.source], place];
  if (record.mpc !== null) parts.unshift("MPC = VPC × 1,25");
  return parts.filter((part) => part !== undefined).join(" · ");
}

function webPriceNote(url: string): string {
  return ["MPC s PDV-om", kaindlPriceBook.checkedAt, url].filter((part) => part !== "").join(" · ");
}

/** The web shop's boards, then what the price lists have beyond them. */
export const iverpanBoards: readonly IverpanBoard[] = mergeBoardLists(
  kaindlPriceBook.records,
  iverpanPriceLists.boards,
);

export function mergeBoardLists(
  web: readonly KaindlBoard[],
  listed: readonly IverpanListBoard[],
): IverpanBoard[] {
  const webThicknesses = new Map<string, number[]>();
  for (const { decorCode, thicknessMm } of web) {
    webThicknesses.set(decorCode, [...(webThicknesses.get(decorCode) ?? []), thicknessMm]);
  }
  return [
    ...web,
    ...listed
      .filter(
        ({ decorCode, thicknessMm }) =>
          !webThicknesses.get(decorCode)?.some((thickness) => sameMeasure(thickness, thicknessMm)),
      )
      .map((board) => ({ ...board, sku: iverpanBoardSku(board) })),
  ];
}

/** Rows of the supplier database's Iverpan table; of equal codes the first one stays. */
export function iverpanCatalogSupplierRows(
  boards: readonly IverpanBoard[] = iverpanBoards,
  tapes: readonly IverpanTape[] = iverpanPriceLists.tapes,
): SupplierRow[] {
  const rows = new Map<string, SupplierRow>();
  for (const row of [...boards.map(boardRow), ...tapes.map(tapeRow)]) {
    if (!rows.has(row.Šifra)) rows.set(row.Šifra, row);
  }
  return [...rows.values()];
}

function boardRow(board: IverpanBoard): SupplierRow {
  const listed = "kind" in board;
  return {
    Šifra: board.sku,
    Naziv: listed && board.kind === "board" ? nameWithThickness(board) : board.name,
    Proizvođač: listed ? "" : board.manufacturer,
    Dekor: board.decorCode,
    "Debljina mm": String(board.thicknessMm),
    "Dužina mm": String(board.formatMm[0]),
    "Širina mm": String(board.formatMm[1]),
    "Smjer goda": "",
    Jedinica: board.unit,
    "Cijena EUR": board.mpc === null ? "" : String(board.mpc),
    Napomena: listed ? iverpanPriceNote(board) : webPriceNote(board.url),
  };
}

/** A price-list name may state the thickness of the row that it was printed in. */
function nameWithThickness({ name, thicknessMm }: IverpanListBoard): string {
  const size = /\d+\s*x\s*\d+\s*mm\b/i.exec(name);
  const thickness = /\d+(?:[.,]\d+)?\s*mm\b/i.exec(name);
  if (!thickness) return name;
  // "HDF 3 CRNI NK 2800 x 2070 mm": the only number before "mm" is the sheet's width.
  if (size && thickness.index >= size.index) {
    return name.replace(/^(\S+\s+)\d+(?:[.,]\d+)?(?=\s)/, `$1${thicknessMm} mm`);
  }
  return name.replace(thickness[0], `${thicknessMm} mm`);
}

function tapeRow(tape: IverpanTape): SupplierRow {
  const { catalogCode, finish, widths, tapeThicknessMm, laser, mpc } = tape;
  return {
    Šifra: iverpanTapeSku(tape),
    Naziv: `ABS ${catalogCode} ${finish} ${widths.join("/")} × ${tapeThicknessMm} mm${laser ? " Laser" : ""}`,
    Proizvođač: "",
    Dekor: `${catalogCode} ${finish}`,
    "Debljina mm": String(tapeThicknessMm),
    "Dužina mm": "",
    "Širina mm": widths.join("/"),
    "Smjer goda": "",
    Jedinica: "m",
    "Cijena EUR": mpc === null ? "" : String(mpc),
    Napomena: iverpanPriceNote(tape),
  };
}

/** The fields that decide how much of a board sold by the running metre is billed. */
interface BillableBoard {
  unit?: string;
  formatMm?: readonly [number, number] | null;
  wholeSheet?: boolean;
  minimumAreaM2?: number | null;
}

/** Billed running metres of a worktop or wall panel. */
export function iverpanBillableLength(lengthM: number, board: BillableBoard | null): number {
  if (board?.unit !== "m" || !board.formatMm) return lengthM;
  const stockLengthM = Math.max(...board.formatMm) / 1000;
  const widthM = Math.min(...board.formatMm) / 1000;
  if (board.wholeSheet) return Math.ceil((lengthM - 1e-9) / stockLengthM) * stockLengthM;
  return board.minimumAreaM2 ? Math.max(lengthM, board.minimumAreaM2 / widthM) : lengthM;
}

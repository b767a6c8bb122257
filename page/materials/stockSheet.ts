import type { ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { countingRows } from "./database/createRowIndex";
import { supplierRows } from "./database/supplierDatabase";
import { isTapeRow, rowThickness, rowUnit, type SupplierRow } from "./database/supplierRow";
import { hasUserPrice, isAddedRow } from "./database/userPrices";
import { contyRetailPriceList, isEggerDecor } from "./decors/decorCatalogs";
import { findDecorIgnoringCase } from "./decors/decorLibrary";
import { elgradBoardPriceList } from "./elgradPrices";
import {
  type BoardSupplier,
  readMaterialText,
  splitSupplierPrefix,
  withoutThickness,
  writtenThicknessMm,
} from "./materialText";
import { parsePrice } from "./sizeNumber";
import { lookupIverpanBoardByArea, lookupIverpanBoardByLength } from "./supplierPrices";
import {
  catalogFormatOfRow,
  mayBeOfSheet,
  normalizeFormatKey,
  orientedFormat,
  rowFormat,
  type SheetSize,
  sameThickness,
  singleFormat,
  uniqueCatalogFormat,
  vendorFormatCandidates,
} from "./vendorFormats";
import { isWhiteBackPanelMaterial, whiteBackPanelDefaults } from "./whiteBackPanel";

type Rows = readonly Readonly<SupplierRow>[];

/** The sheet that a material is cut from. */
export interface StockSheet {
  /** Long side; null when no single format is known, and `supplier` then holds the reason. */
  sheetWidth: number | null;
  sheetHeight: number | null;
  supplier: string;
  /** Without a format: the supplier's table of boards and the "Šifra" of the row that would give one. */
  missingRow?: { supplier: string; code: string };
  /** Euro per m², for the white back panel. */
  unitPrice?: number;
  stockCode?: string;
  whiteBack?: true;
  /** Where the sheet comes with finished edges, nothing is trimmed. */
  trim?: number;
}

const sheet = ([long, short]: SheetSize, supplier: string): StockSheet => ({
  sheetWidth: long,
  sheetHeight: short,
  supplier,
});

const namesOf = (row: Readonly<SupplierRow>) => [row.Naziv, row.Dekor, row.Šifra].join(" ");

/** The white 3 mm hardboard of a supplier, overridden by the user's own row. */
export function resolveWhiteBackPanelStock(
  material: string,
  supplier: string | null,
  rows: Rows = [],
): StockSheet | null {
  const panel = whiteBackPanelDefaults.get(supplier ?? "");
  if (!supplier || !panel || !isWhiteBackPanelMaterial(material)) return null;
  const table = `iverali::${supplier}`;
  const isOfStockCode = (row: Readonly<SupplierRow>) =>
    upperCode(row.Šifra ?? "") === upperCode(panel.stockCode);
  const found = countingRows(table, rows).filter(
    (row) =>
      ["", "m²"].includes(rowUnit(row)) &&
      (isOfStockCode(row)
        ? [null, 3].includes(rowThickness(row))
        : rowThickness(row) === 3 &&
          ((supplier === "Conty" && row.Dekor === "CONTY-MAT-11-0-2") ||
            isWhiteBackPanelMaterial(`${namesOf(row)} 3 mm`))),
  );
  const [row] = found;
  const namedSize = row && rowFormat(row);
  const size = namedSize ?? ([panel.sheetWidth, panel.sheetHeight] as const);
  const added = found.filter((row) => isAddedRow(table, row) && hasUserPrice(table, row));
  let own = added.filter((row) => mayBeOfSheet(row, size));
  if (own.length === 0 && supplier === "Conty" && !namedSize) {
    // Conty's table names no sheet size, so the user's may differ a little from the assumed one.
    own = added.filter((row) =>
      rowFormat(row)?.every((side, index) => Math.abs(side - size[index]) <= 100),
    );
  }
  const priced = own.find(isOfStockCode) ?? own[0] ?? row;
  return {
    ...sheet(size, supplier),
    unitPrice: (priced && parsePrice(priced["Cijena EUR"])) ?? panel.unitPrice,
    stockCode: priced?.Šifra ?? panel.stockCode,
    whiteBack: true,
  };
}

/** The one sheet size of a board; null when the supplier sells it in none or in several. */
export function resolveSheetFormat(
  material: string,
  supplier: string | null,
  rows: Rows = [],
): StockSheet | null {
  const board = readMaterialText(material);
  const seller = board?.supplier ?? supplier;
  if (!board || !seller) return null;
  const { thicknessMm } = board;
  const key = normalizeFormatKey(board.decor);
  const records = vendorFormatCandidates(key, seller, thicknessMm);
  const names = new Set([
    key,
    ...records.flatMap(({ aliases }) => aliases.map((alias) => normalizeFormatKey(alias))),
  ]);
  const boards = rows.filter(
    (row) =>
      sameThickness(row["Debljina mm"], thicknessMm) &&
      ["m²", "m"].includes(rowUnit(row)) &&
      !isTapeRow(row),
  );
  const formatOf = (row: Readonly<SupplierRow>) =>
    rowFormat(row) ?? catalogFormatOfRow(row, seller);
  // A row that was added for its price alone doesn't hide the board's sheet.
  const boardsNamed = (isName: (name: string) => boolean, columns: readonly string[]) =>
    boards.filter(
      (row) =>
        columns.some((column) => isName(normalizeFormatKey(row[column]))) &&
        (!isAddedRow(`iverali::${seller}`, row) || formatOf(row) !== null),
    );
  const codes = [key, normalizeFormatKey(splitSupplierPrefix(material).decor)];
  const ofCode = boardsNamed((name) => codes.includes(name), ["Šifra"]);
  const found =
    ofCode.length > 0 ? ofCode : boardsNamed((name) => names.has(name), ["Dekor", "Šifra"]);
  if (found.length === 0) {
    const format = uniqueCatalogFormat(records, thicknessMm);
    return format && sheet(format, seller);
  }
  const own = found.filter(
    (row) => seller === "Conty" && isAddedRow("iverali::Conty", row) && rowFormat(row),
  );
  const formats = (own.length > 0 ? own : found).map(formatOf);
  const format = formats.includes(null) ? null : singleFormat(formats);
  return format && sheet(format, seller);
}

/** White or other 3 mm hardboard; null for everything else. */
function resolveHardboardStock(material: string, supplier: string): StockSheet | null {
  const rows = supplierRows(`iverali::${supplier}`);
  const white = resolveWhiteBackPanelStock(material, supplier, rows);
  if (white) return white;
  if (!/\b(lesonit|hdf)\b/i.test(material) || writtenThicknessMm(material) !== 3) return null;
  const row = rows.find((row) => {
    const text = namesOf(row);
    return rowThickness(row) === 3 && /\b(lesonit|hdf)\b/i.test(text) && /bijel/i.test(text);
  });
  const format = row && rowFormat(row);
  if (format) return sheet(format, supplier);
  return supplier === "Elgrad" ? sheet([2800, 2070], supplier) : null;
}

const upperCode = (decor: string) => decor.trim().toUpperCase();

function isBoardSupplier(text: unknown): text is BoardSupplier {
  return text === "Elgrad" || text === "Conty" || text === "Iverpan";
}

const elgradCodes = new Set(elgradBoardPriceList.map(({ code }) => code.toUpperCase()));
const contyByCode = new Map(
  contyRetailPriceList.toReversed().map((decor) => [decor.code.toUpperCase(), decor]),
);

/** Boards that no supplier is known for are looked up in this one's table. */
const defaultSupplier = "Elgrad";

/** The sheet of any material text; without a known format both sizes are null. */
export function lookupBoardStock(material: string, supplier: string | null): StockSheet {
  const prefixed = splitSupplierPrefix(material);
  let seller = prefixed.supplier ?? supplier;
  const hardboard = resolveHardboardStock(material, seller ?? defaultSupplier);
  if (hardboard) return hardboard;

  const exactCode = upperCode(withoutThickness(prefixed.decor));
  const code = upperCode(exactCode.replace(/_/g, " "));
  if (!prefixed.supplier) {
    const decorSupplier = findDecorIgnoringCase(code)?.supplier;
    if (isBoardSupplier(decorSupplier)) seller = decorSupplier;
    else if (elgradCodes.has(code) || isEggerDecor(code)) seller = "Elgrad";
  }
  const table = seller ?? defaultSupplier;
  const rows = countingRows(`iverali::${table}`, supplierRows(`iverali::${table}`));
  const known = resolveSheetFormat(material, table, rows);
  if (known) return known;

  if (seller === "Iverpan") {
    const match =
      lookupIverpanBoardByArea(material, rows) ?? lookupIverpanBoardByLength(material, rows);
    const format = match?.formatMm && orientedFormat(...match.formatMm);
    if (format) return sheet(format, "Iverpan");
  }
  const decor = withoutThickness(prefixed.decor).trim();
  // The decor's row of another thickness may have its code already.
  const isTaken = rows.some(({ Šifra }) => upperCode(Šifra ?? "") === upperCode(decor));
  const unknownSheet = (reason: string): StockSheet => ({
    sheetWidth: null,
    sheetHeight: null,
    supplier: reason,
    missingRow: { supplier: table, code: isTaken ? prefixed.decor.trim() : decor },
  });
  if (seller === "Iverpan" || seller === "Conty") {
    return unknownSheet("format nije upisan ili nije jednoznačan za ovu debljinu");
  }
  return (
    catalogSheet(exactCode, readMaterialText(material)?.thicknessMm, seller) ??
    unknownSheet("format nije upisan u katalog za ovu debljinu")
  );
}

/** From Elgrad's price list, else from the size text of a decor such as "2800x2070 mm". */
function catalogSheet(
  code: string,
  thicknessMm: number | undefined,
  seller: string | null,
): StockSheet | null {
  const priced = elgradBoardPriceList.find(
    (board) =>
      board.code.toUpperCase() === code &&
      (thicknessMm === undefined || board.thicknessMm === thicknessMm),
  );
  const decor = findDecorIgnoringCase(code) ?? contyByCode.get(code);
  const sizes =
    priced?.formatMm ??
    /(\d{3,5})\s*[x×/]\s*(\d{3,5})/i.exec(decor?.dimensions ?? "")?.slice(1) ??
    [];
  const format = orientedFormat(sizes[0], sizes[1]);
  // The seller's name decides whose prices the cost report takes.
  return format && sheet(format, priced?.supplier ?? decor?.supplier ?? seller ?? "katalog dekora");
}

/** Worktops are cut from boards of their own depth. */
export function worktopFactoryFormat(stockDepth = 600, stockLength = 4100): StockSheet {
  return {
    sheetWidth: Math.max(1, stockLength),
    sheetHeight: Math.max(1, stockDepth),
    trim: 0,
    supplier: "tvornički format radne ploče",
  };
}

/** Stored projects may name a supplier in fields that the program itself no longer writes. */
function fieldText(record: object | undefined, field: string): string {
  return String((record && Reflect.get(record, field)) ?? "").trim();
}

/** The supplier of the boards of an element's carcass; null when it is unknown. */
export function detectBoardSupplier(
  item: ProjectItem | undefined,
  project: ProjectRecord,
): string | null {
  const { defaults } = project;
  const corpus = fieldText(item, "corpusMaterial") || fieldText(defaults, "corpusMaterial");
  const { supplier } = splitSupplierPrefix(corpus);
  if (supplier) return supplier;
  const code = upperCode(withoutThickness(corpus));
  if (isEggerDecor(code)) return "Elgrad";
  const decorSupplier = findDecorIgnoringCase(code)?.supplier;
  if (isBoardSupplier(decorSupplier)) return decorSupplier;

  const stated = [
    fieldText(item, "corpusSupplier"),
    fieldText(item, "supplier"),
    fieldText(defaults, "corpusSupplier"),
    fieldText(defaults, "supplier"),
    fieldText(project, "materialSupplier"),
  ].find((name) => /^(elgrad|conty|iverpan)$/i.test(name));
  if (stated) return stated;

  const listed = (["Elgrad", "Conty", "Iverpan"] as const).find((name) =>
    supplierRows(`iverali::${name}`).some((row) => upperCode(row.Šifra ?? "") === code),
  );
  if (listed) return listed;
  if (elgradCodes.has(code)) return "Elgrad";
  return contyByCode.has(code) ? "Conty" : null;
}

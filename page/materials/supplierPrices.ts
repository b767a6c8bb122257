import { createRowIndex } from "./database/createRowIndex";
import {
  isTapeRow,
  normalizeCatalogKey,
  rowThickness,
  rowUnit,
  type SupplierRow,
} from "./database/supplierRow";
import { isAddedRow } from "./database/userPrices";
import { iverpanBoards, iverpanPriceLists, iverpanTapeSku, sameMeasure } from "./iverpanCatalog";
import {
  type BoardSupplier,
  type MaterialText,
  readMaterialText,
  readTapeText,
  splitSupplierPrefix,
  type TapeText,
} from "./materialText";
import { parsePrice, parseSizeNumber } from "./sizeNumber";
import { mayBeOfSheet, normalizeFormatKey, rowFormat, type SheetSize } from "./vendorFormats";

/**
 * Finds the supplier's article for the text of a board or tape. Every lookup returns exactly one article
 * or none: a wrong price is worse than a missing one. Only melamine may get the price of a similar tape.
 */

type Row = Readonly<SupplierRow>;
type Rows = readonly Row[];

export interface SupplierPriceMatch {
  supplier: BoardSupplier;
  supplierCode: string;
  /** Euro per unit; null when the article has no price. */
  unitPrice: number | null;
}

export interface BoardMatch extends SupplierPriceMatch {
  unit: "m²" | "m";
  formatMm: SheetSize | null;
  minimumAreaM2?: number | null;
  wholeSheet?: boolean;
}

interface TapeMatch extends SupplierPriceMatch {
  width: number;
  thickness: number;
  /** The price is that of the nearest thickness, `sourceThickness`. */
  estimated?: true;
  sourceThickness?: number;
}

const priceOf = (row: Row) => parsePrice(row["Cijena EUR"]);
const thicknessOf = (row: Row) => rowThickness(row) ?? 0;
const isPerArea = (row: Row) => ["", "m²"].includes(rowUnit(row));
const only = <Item>(items: readonly Item[]) => (items.length === 1 ? items[0] : null);

/** The items whose value is the lowest; differences below `tolerance` do not count. */
function lowest<Item>(items: readonly Item[], value: (item: Item) => number, tolerance = 0) {
  const limit = Math.min(...items.map(value)) + tolerance;
  return items.filter((item) => value(item) <= limit);
}

/** Several sheet sizes of a board at one price leave no doubt about it. */
const onlyPriced = (rows: Rows): Row | null =>
  rows.every((row) => priceOf(row) === priceOf(rows[0])) ? (rows[0] ?? null) : null;

const addedWithPrice = (group: string, rows: Rows): Rows =>
  rows.filter((row) => isAddedRow(group, row) && priceOf(row) !== null);

/** Of the rows of one decor and size, those that the user added count before the built-in ones. */
function countingArticles(group: string, rows: Rows): Rows {
  const builtIn = rows.filter((row) => !isAddedRow(group, row));
  return [addedWithPrice(group, rows), builtIn].find((rows) => rows.length > 0) ?? rows;
}

const isLaser = (row: Row) => /\blaser/i.test(`${row.Šifra} ${row.Naziv}`);

/** A tape that the user added may have any code. */
const isTapeOf = (group: string, row: Row) =>
  (isAddedRow(group, row) ? !isLaser(row) : isTapeRow(row)) && ["", "m"].includes(rowUnit(row));

/** Undefined where neither code nor name says it: the tape may be either. */
const familyOf = ({ Šifra, Naziv }: Row) =>
  /(?<![A-Z])(ABS|MEL)(?:AMIN|(?![A-Z]))/i.exec(`${Šifra} ${Naziv}`)?.[1].toUpperCase();
const isOfFamily = (row: Row, family: TapeText["family"]) => (familyOf(row) ?? family) === family;

/** A tape's row may list several widths: "22/43". */
const widthsOf = (row: Row) =>
  (row["Širina mm"] ?? "").split("/").flatMap((width) => parseSizeNumber(width) ?? []);
/** Infinite when no width suits. */
const narrowestOf = (widths: readonly number[], suitable: readonly number[]) =>
  Math.min(...widths.filter((width) => suitable.includes(width)));

function tapeMatch(supplier: BoardSupplier, row: Row, width: number, tape: TapeText): TapeMatch {
  return {
    supplier,
    supplierCode: row.Šifra,
    width,
    thickness: tape.thicknessMm,
    unitPrice: priceOf(row),
  };
}

// --- Conty

const contyTable = "iverali::Conty";
const contyKey = (decor: string) => decor.replace(/_/g, " ").trim().toUpperCase();
const contyRowsOfDecor = createRowIndex(contyTable, (row) => contyKey(row.Dekor ?? ""));
/** A row that the workshop added for a missing sheet size has the decor or the material as its code. */
const contyRowsOfCode = createRowIndex(contyTable, (row) => contyKey(row.Šifra ?? ""));

export function lookupContyBoardPrice(material: string, rows: Rows): SupplierPriceMatch | null {
  const board = readMaterialText(material);
  if (!board || (board.supplier !== null && board.supplier !== "Conty")) return null;
  const key = contyKey(board.decor);
  const named = new Set([
    ...contyRowsOfDecor(rows, key),
    ...contyRowsOfCode(rows, key),
    ...contyRowsOfCode(rows, contyKey(splitSupplierPrefix(material).decor)),
  ]);
  const found = [...named].filter(
    (row) => isPerArea(row) && thicknessOf(row) === board.thicknessMm,
  );
  const row = only(countingArticles(contyTable, found));
  return row && { supplier: "Conty", supplierCode: row.Šifra, unitPrice: priceOf(row) };
}

/** Tapes wide enough for a board of this thickness. */
function contyTapeWidths(boardMm: number): readonly number[] {
  if (boardMm <= 18) return [23];
  if (boardMm <= 25) return [28];
  return boardMm <= 38 ? [42, 43, 44] : [];
}

export function lookupContyEdgeTape(
  material: string,
  tapeText: string,
  rows: Rows,
): TapeMatch | null {
  const board = readMaterialText(material);
  const tape = readTapeText(tapeText);
  if (!board || !tape || !(board.thicknessMm > 0) || !(tape.thicknessMm > 0)) return null;
  const decor = contyKey(splitSupplierPrefix(tape.decor || board.decor).decor);
  const widths = contyTapeWidths(board.thicknessMm);
  const widthOf = (row: Row) => narrowestOf(widthsOf(row), widths);
  const tapes = contyRowsOfDecor(rows, decor).filter(
    (row) => isTapeOf(contyTable, row) && Number.isFinite(widthOf(row)),
  );

  const ofSize = tapes.filter(
    (row) => isOfFamily(row, tape.family) && thicknessOf(row) === tape.thicknessMm,
  );
  const exact = lowest(countingArticles(contyTable, ofSize), widthOf);
  if (exact.length > 1) return null;
  const found = exact.length === 1 ? tapeMatch("Conty", exact[0], widthOf(exact[0]), tape) : null;
  if (tape.family === "ABS" || (found && found.unitPrice !== null)) return found;

  const priced = tapes.filter((row) => thicknessOf(row) > 0 && priceOf(row) !== null);
  const distance = (row: Row) => Math.abs(thicknessOf(row) - tape.thicknessMm);
  const nearest = countingArticles(contyTable, lowest(priced, distance, 1e-9));
  const row = only(lowest(nearest, widthOf));
  return (
    row && {
      ...tapeMatch("Conty", row, widthOf(row), tape),
      estimated: true,
      sourceThickness: thicknessOf(row),
    }
  );
}

// --- Iverpan

const iverpanTable = "iverali::Iverpan";
const rowsOfCode = createRowIndex(iverpanTable, (row) => normalizeCatalogKey(row.Šifra));
const rowsOfDecor = createRowIndex(iverpanTable, (row) => normalizeCatalogKey(row.Dekor));

/** The built-in boards under their decor and under their article code. */
const boardsByKey = groupByKeys(iverpanBoards, ({ decorCode, sku }) => [decorCode, sku]);
const tapesByDecor = groupByKeys(iverpanPriceLists.tapes, ({ decorCode }) => [decorCode]);

function groupByKeys<Item>(items: readonly Item[], keys: (item: Item) => readonly string[]) {
  const groups = new Map<string, Item[]>();
  for (const item of items) {
    for (const key of new Set(keys(item).map(normalizeCatalogKey))) {
      groups.set(key, [...(groups.get(key) ?? []), item]);
    }
  }
  return groups;
}

export function lookupIverpanBoardByArea(material: string, rows: Rows): BoardMatch | null {
  return lookupIverpanBoard(material, rows, "m²");
}

/** Worktops and wall panels, sold by the running metre. */
export function lookupIverpanBoardByLength(material: string, rows: Rows): BoardMatch | null {
  return lookupIverpanBoard(material, rows, "m");
}

function lookupIverpanBoard(material: string, rows: Rows, unit: "m²" | "m"): BoardMatch | null {
  const board = readMaterialText(material);
  if (!board || board.supplier === "Conty" || board.supplier === "Elgrad") return null;
  const key = normalizeCatalogKey(board.decor);
  const catalog = (boardsByKey.get(key) ?? []).filter(
    (entry) => sameMeasure(entry.thicknessMm, board.thicknessMm) && entry.unit === unit,
  );
  const ofSize = (candidates: Rows) =>
    candidates.filter(
      (row) =>
        (unit === "m" ? rowUnit(row) === "m" : isPerArea(row)) &&
        sameMeasure(row["Debljina mm"], board.thicknessMm),
    );
  const ofCodes = (codes: Iterable<string>) =>
    ofSize([...codes].flatMap((code) => rowsOfCode(rows, code)));
  const ofDecors = (decors: Iterable<string>) =>
    ofSize([...decors].flatMap((decor) => rowsOfDecor(rows, decor)));

  const named = ofCodes([key, normalizeCatalogKey(splitSupplierPrefix(material).decor)]);
  const codes = new Set(catalog.map(({ sku }) => normalizeCatalogKey(sku)));
  const article = only(
    named.length > 0 ? named : codes.size > 0 ? ofCodes(codes) : ofDecors([key]),
  );
  const decors = new Set([key, ...catalog.map(({ decorCode }) => normalizeCatalogKey(decorCode))]);
  const added = [named, ofDecors(decors)]
    .map((rows) => addedWithPrice(iverpanTable, rows))
    .map((rows) => rows.filter((row) => mayBeOfSheet(row, article && rowFormat(article))))
    .find((rows) => rows.length > 0);
  const priced = added ? onlyPriced(added) : article;
  const row = priced ?? article;
  if (!row) return null;
  const match: BoardMatch = {
    supplier: "Iverpan",
    supplierCode: row.Šifra,
    unit,
    unitPrice: priced && priceOf(priced),
    formatMm: rowFormat(article ?? row),
  };
  if (unit === "m²") return match;
  const [first] = catalog;
  const listed = first && "kind" in first ? first : null;
  return {
    ...match,
    minimumAreaM2: listed?.minimumAreaM2 ?? null,
    wholeSheet: listed?.wholeSheet ?? false,
  };
}

function iverpanTapeWidths(boardMm: number): readonly number[] {
  if (boardMm <= 20) return [22, 23];
  if (boardMm <= 25) return [28];
  return boardMm <= 38 ? [42, 43, 44] : [];
}

interface TapeArticle {
  /** Null for a built-in tape whose row the user deleted. */
  row: Row | null;
  thicknessMm: number;
  /** The narrowest that covers the board. */
  width: number;
  /** The user added its row. */
  isAdded: boolean;
}

/** Iverpan's tapes in the wanted decor that are wide enough, in every thickness. */
function iverpanTapes(board: MaterialText, tape: TapeText, rows: Rows): TapeArticle[] {
  const key = normalizeCatalogKey(board.decor);
  const boards = (boardsByKey.get(key) ?? []).filter(({ thicknessMm }) =>
    sameMeasure(thicknessMm, board.thicknessMm),
  );
  const decors = new Set(boards.map(({ decorCode }) => normalizeCatalogKey(decorCode)));
  const ownDecor = normalizeCatalogKey(splitSupplierPrefix(tape.decor).decor);
  const boardNames = new Set([
    key,
    ...decors,
    ...boards.map(({ sku }) => normalizeCatalogKey(sku)),
  ]);
  const isOtherDecor = ownDecor !== "" && !boardNames.has(ownDecor);
  const listed = isOtherDecor ? [] : [...decors].flatMap((decor) => tapesByDecor.get(decor) ?? []);
  const names = new Set([
    ...(isOtherDecor ? [ownDecor] : [key, ...decors]),
    ...listed.map(({ catalogCode, finish }) => normalizeCatalogKey(`${catalogCode} ${finish}`)),
  ]);
  const ofDecor = [...names].flatMap((name) => rowsOfDecor(rows, name));
  const added = addedWithPrice(iverpanTable, ofDecor)
    .filter((row) => isTapeOf(iverpanTable, row))
    .filter((row) => isOfFamily(row, tape.family) || tape.family === "MEL");

  const widths = iverpanTapeWidths(board.thicknessMm);
  return [
    ...listed
      .filter(({ laser }) => !laser)
      .map((listed) => ({
        row: only(rowsOfCode(rows, normalizeCatalogKey(iverpanTapeSku(listed)))),
        thicknessMm: listed.tapeThicknessMm,
        width: narrowestOf(listed.widths, widths),
        isAdded: false,
      })),
    ...added.map((row) => ({
      row,
      thicknessMm: thicknessOf(row),
      width: narrowestOf(widthsOf(row), widths),
      isAdded: true,
    })),
  ].filter(({ width }) => Number.isFinite(width));
}

export function lookupIverpanEdgeTape(
  material: string,
  tapeText: string,
  rows: Rows,
): TapeMatch | null {
  const board = readMaterialText(material);
  const tape = readTapeText(tapeText);
  if (!board || !tape || board.supplier === "Conty" || board.supplier === "Elgrad") return null;
  const articles = iverpanTapes(board, tape, rows);
  const melamineOrAll = lowest(articles, ({ row }) => (row && familyOf(row) === "MEL" ? 0 : 1));
  const distance = ({ thicknessMm }: TapeArticle) => Math.abs(thicknessMm - tape.thicknessMm);
  const ofThickness =
    tape.family === "ABS"
      ? articles.filter(({ thicknessMm }) => sameMeasure(thicknessMm, tape.thicknessMm))
      : lowest(melamineOrAll, distance, 1e-9);
  const addedOrAll = lowest(ofThickness, ({ isAdded }) => (isAdded ? 0 : 1));
  const candidates = lowest(addedOrAll, ({ width }) => width);

  const row = only([...new Set(candidates.map(({ row }) => row))]);
  if (!row || !isTapeOf(iverpanTable, row)) return null;
  const [{ width, thicknessMm, isAdded }] = candidates;
  const isEstimated =
    tape.family === "MEL" && !(isAdded && sameMeasure(thicknessMm, tape.thicknessMm));
  return {
    ...tapeMatch("Iverpan", row, width, tape),
    ...(isEstimated && { estimated: true, sourceThickness: thicknessMm }),
  };
}

// --- Elgrad

const elgradTable = "iverali::Elgrad";
const elgradRowsOfCode = createRowIndex(elgradTable, ({ Šifra }) => normalizeFormatKey(Šifra));
const elgradRowsOfDecor = createRowIndex(elgradTable, ({ Dekor }) => normalizeFormatKey(Dekor));

interface ElgradArticle {
  /** As the cost report shows it: "W960 ST7 18 mm" or "W960 ST7 ABS 0.8/23". */
  code: string;
  /** The decor as the material and as Elgrad's lists write it. */
  decors: readonly string[];
  unit: "m²" | "m";
  /** Several where the wanted tape is sold in another thickness; the first one counts before the next. */
  thicknessesMm: readonly number[];
  /** Of tapes. */
  family?: TapeText["family"];
  /** Of tapes and worktops. */
  suitsWidth?(widthMm: number): boolean;
}

/**
 * The workshop's own price for a board, tape or worktop of Elgrad, whose built-in lists are no part of
 * the table. A row is found by the article's code, or by its decor and size.
 */
export function lookupElgradArticle(article: ElgradArticle, rows: Rows): SupplierPriceMatch | null {
  const { code, decors, unit, thicknessesMm, family, suitsWidth } = article;
  const widthOf = (row: Row) =>
    suitsWidth ? Math.min(...widthsOf(row).filter((width) => suitsWidth(width))) : 0;
  const thicknessPlace = (row: Row) =>
    thicknessesMm.findIndex((mm) => sameMeasure(row["Debljina mm"], mm));
  const ofKey = (text: string, index: typeof elgradRowsOfCode) => {
    const key = normalizeFormatKey(text);
    const found = key === "" ? [] : index(rows, key);
    return found
      .filter((row) => ["", unit].includes(rowUnit(row)) && !isLaser(row))
      .filter((row) => !family || isOfFamily(row, family));
  };

  const ofCode = ofKey(code, elgradRowsOfCode).filter(
    (row) => widthsOf(row).length === 0 || Number.isFinite(widthOf(row)),
  );
  const ofDecor = decors
    .flatMap((decor) => [...ofKey(decor, elgradRowsOfDecor), ...ofKey(decor, elgradRowsOfCode)])
    .filter((row) => thicknessPlace(row) !== -1 && Number.isFinite(widthOf(row)));
  const found = [ofCode, ofDecor]
    .map((rows) => addedWithPrice(elgradTable, rows))
    .find((rows) => rows.length > 0);
  if (!found) return null;
  const nearest = lowest(lowest(found, thicknessPlace), widthOf);
  const row = onlyPriced(nearest);
  return {
    supplier: "Elgrad",
    supplierCode: nearest[0].Šifra,
    unitPrice: row && priceOf(row),
  };
}

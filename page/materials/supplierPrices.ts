import { isOwnContyRow } from "./contySheetRows";
import { createRowIndex } from "./database/createRowIndex";
import { isTapeRow, normalizeCatalogKey, type SupplierRow } from "./database/supplierRow";
import {
  type IverpanTape,
  iverpanBoards,
  iverpanPriceLists,
  iverpanTapeSku,
  sameMeasure,
} from "./iverpanCatalog";
import {
  type BoardSupplier,
  readMaterialText,
  readTapeText,
  splitSupplierPrefix,
  type TapeText,
} from "./materialText";
import { parsePrice, parseSizeNumber } from "./sizeNumber";

/**
 * Finds the supplier's article for the text of a board or tape. Every lookup returns exactly one
 * article or none: a wrong price is worse than a missing one. Only MEL tapes are estimated, and
 * marked so.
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
  /** Length and width of the sheet as the row has them. */
  formatMm: readonly [number, number] | null;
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

const unitOf = (row: Row) => (row.Jedinica ?? "").trim().toLowerCase();
const isPerArea = (row: Row) => ["m²", "m2"].includes(unitOf(row));
const only = <Item>(items: readonly Item[]) => (items.length === 1 ? items[0] : null);

/** The items whose value is the lowest; differences below `tolerance` do not count. */
function lowest<Item>(items: readonly Item[], value: (item: Item) => number, tolerance = 0) {
  const limit = Math.min(...items.map(value)) + tolerance;
  return items.filter((item) => value(item) <= limit);
}

// --- Conty

const contyKey = (decor: string) => decor.replace(/_/g, " ").trim().toUpperCase();
const contyRowsOfDecor = createRowIndex((row) => (row.Dekor ?? "").trim().toUpperCase());
/** A row that the workshop added for a missing sheet size has the decor as its code. */
const contyRowsOfCode = createRowIndex((row) => contyKey(row.Šifra ?? ""));

/** The workshop's own row counts before a built-in one. */
export function lookupContyBoardPrice(material: string, rows: Rows): SupplierPriceMatch | null {
  const board = readMaterialText(material);
  if (!board || (board.supplier !== null && board.supplier !== "Conty")) return null;
  const key = contyKey(board.decor);
  const named = new Set([...contyRowsOfDecor(rows, key), ...contyRowsOfCode(rows, key)]);
  const found = [...named].filter(
    (row) => isPerArea(row) && parseSizeNumber(row["Debljina mm"]) === board.thicknessMm,
  );
  const own = found.filter((row) => isOwnContyRow(row) && parsePrice(row["Cijena EUR"]) !== null);
  const builtIn = found.filter((row) => !isOwnContyRow(row));
  const row = only([own, builtIn, found].find((rows) => rows.length > 0) ?? []);
  return (
    row && {
      supplier: "Conty",
      supplierCode: row.Šifra,
      unitPrice: parsePrice(row["Cijena EUR"]),
    }
  );
}

/** Tapes wide enough for a board of this thickness. */
function contyTapeWidths(boardMm: number): readonly number[] {
  if (boardMm <= 18) return [23];
  if (boardMm <= 25) return [28];
  return boardMm <= 38 ? [42, 43, 44] : [];
}

const rowWidth = (row: Row) => parseSizeNumber(row["Širina mm"]) ?? 0;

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
  const tapes = contyRowsOfDecor(rows, decor).filter(
    (row) => isTapeRow(row) && unitOf(row) === "m" && widths.includes(rowWidth(row)),
  );
  const thicknessOf = (row: Row) => parseSizeNumber(row["Debljina mm"]) ?? 0;

  const exact = lowest(
    tapes.filter((row) => isOfFamily(row, tape) && thicknessOf(row) === tape.thicknessMm),
    rowWidth,
  );
  if (exact.length > 1) return null;
  const found = exact.length === 1 ? tapeMatch("Conty", exact[0], tape) : null;
  if (tape.family === "ABS" || (found && found.unitPrice !== null)) return found;

  const priced = tapes.filter(
    (row) => thicknessOf(row) > 0 && parsePrice(row["Cijena EUR"]) !== null,
  );
  const distance = (row: Row) => Math.abs(thicknessOf(row) - tape.thicknessMm);
  const nearest = only(lowest(lowest(priced, distance, 1e-9), rowWidth));
  return (
    nearest && {
      ...tapeMatch("Conty", nearest, tape),
      estimated: true,
      sourceThickness: thicknessOf(nearest),
    }
  );
}

const isOfFamily = (row: Row, { family }: TapeText) =>
  new RegExp(`^\\s*${family}\\b`, "i").test(row.Šifra ?? "");

function tapeMatch(supplier: BoardSupplier, row: Row, tape: TapeText): TapeMatch {
  return {
    supplier,
    supplierCode: row.Šifra,
    width: rowWidth(row),
    thickness: tape.thicknessMm,
    unitPrice: parsePrice(row["Cijena EUR"]),
  };
}

// --- Iverpan

const rowsOfCode = createRowIndex((row) => normalizeCatalogKey(row.Šifra));
const rowsOfDecor = createRowIndex((row) => normalizeCatalogKey(row.Dekor));
const rowsOfExactCode = createRowIndex((row) => row.Šifra ?? "");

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
  const fitting = (candidates: Rows) =>
    candidates.filter(
      (row) =>
        (unit === "m" ? unitOf(row) === "m" : isPerArea(row)) &&
        sameMeasure(row["Debljina mm"], board.thicknessMm),
    );

  let found = fitting(rowsOfCode(rows, key));
  if (found.length === 0) {
    const codes = new Set(catalog.map(({ sku }) => normalizeCatalogKey(sku)));
    found = fitting(
      codes.size > 0
        ? [...codes].flatMap((code) => rowsOfCode(rows, code))
        : rowsOfDecor(rows, key),
    );
  }
  const row = only(found);
  if (!row) return null;
  const length = parseSizeNumber(row["Dužina mm"]) ?? 0;
  const width = parseSizeNumber(row["Širina mm"]) ?? 0;
  const match: BoardMatch = {
    supplier: "Iverpan",
    supplierCode: row.Šifra,
    unit,
    unitPrice: parsePrice(row["Cijena EUR"]),
    formatMm: length > 0 && width > 0 ? [length, width] : null,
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

export function lookupIverpanEdgeTape(
  material: string,
  tapeText: string,
  rows: Rows,
): TapeMatch | null {
  const board = readMaterialText(material);
  const tape = readTapeText(tapeText);
  if (!board || !tape || board.supplier === "Conty" || board.supplier === "Elgrad") return null;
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
  if (ownDecor !== "" && !boardNames.has(ownDecor)) return null;

  const widths = iverpanTapeWidths(board.thicknessMm);
  const tapes = [...decors].flatMap((decor) => tapesByDecor.get(decor) ?? []);

  if (tape.family === "MEL") {
    const names = new Set([
      key,
      ...decors,
      ...tapes.map(({ catalogCode, finish }) => normalizeCatalogKey(`${catalogCode} ${finish}`)),
    ]);
    const own = lowest(
      [...names]
        .flatMap((name) => rowsOfDecor(rows, name))
        .filter(
          (row) =>
            isOfFamily(row, tape) &&
            row.Jedinica === "m" &&
            sameMeasure(row["Debljina mm"], tape.thicknessMm) &&
            widths.includes(rowWidth(row)),
        ),
      rowWidth,
    );
    if (own.length > 1) return null;
    if (own.length === 1 && parsePrice(own[0]["Cijena EUR"]) !== null) {
      return tapeMatch("Iverpan", own[0], tape);
    }
  }

  const narrowest = (listed: IverpanTape) =>
    Math.min(...listed.widths.filter((width) => widths.includes(width)));
  const usable = tapes.filter(
    (listed) => !listed.laser && listed.widths.some((width) => widths.includes(width)),
  );
  const ofThickness =
    tape.family === "ABS"
      ? usable.filter(({ tapeThicknessMm }) => sameMeasure(tapeThicknessMm, tape.thicknessMm))
      : lowest(usable, ({ tapeThicknessMm }) => Math.abs(tapeThicknessMm - tape.thicknessMm), 1e-9);
  const candidates = lowest(ofThickness, narrowest);
  const code = only([...new Set(candidates.map(iverpanTapeSku))]);
  const row = code && only(rowsOfExactCode(rows, code).filter(({ Jedinica }) => Jedinica === "m"));
  if (!row) return null;
  const [listed] = candidates;
  return {
    supplier: "Iverpan",
    supplierCode: row.Šifra,
    width: narrowest(listed),
    thickness: tape.thicknessMm,
    unitPrice: parsePrice(row["Cijena EUR"]),
    ...(tape.family === "MEL" && {
      estimated: true as const,
      sourceThickness: listed.tapeThicknessMm,
    }),
  };
}

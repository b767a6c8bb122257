import backPanels from "../../data/materials/elgradBackPanels.json";
import boards from "../../data/materials/elgradBoards.json";
import decorBoards from "../../data/materials/elgradDecorBoards.json";
import tapes from "../../data/materials/elgradTapes.json";
import worktops from "../../data/materials/elgradWorktops.json";
import worktopsB from "../../data/materials/elgradWorktopsB.json";

/**
 * Retail prices of the board supplier Elgrad, in euro with VAT. They are no part of the user's table,
 * whose rows count before them.
 */

interface ElgradBoard {
  /** Decor and surface, such as "W960 ST7"; capitals and blanks count. */
  code: string;
  thicknessMm: number;
  priceEurM2: number;
  supplier: string;
  name?: string;
  formatMm: readonly number[];
}

export const elgradBoardPriceList: readonly ElgradBoard[] = boards;

const priceMap = <Row>(
  rows: readonly Row[],
  key: (row: Row) => string,
  price: (row: Row) => number,
) => {
  const prices = new Map<string, number>();
  for (const row of rows) if (!prices.has(key(row))) prices.set(key(row), price(row));
  return prices;
};

const boardPrices = priceMap(
  [...elgradBoardPriceList, ...decorBoards],
  ({ code, thicknessMm }) => `${code}|${thicknessMm}`,
  ({ priceEurM2 }) => priceEurM2,
);
const tapePrices = priceMap(
  tapes,
  ({ code, dimension }) => `${code}|${dimension}`,
  ({ priceEurPerM }) => priceEurPerM,
);
const worktopPrices = priceMap(
  [...worktops, ...worktopsB],
  ({ code, widthMm, thicknessMm }) => `${code}|${widthMm}|${thicknessMm}`,
  ({ priceEurPerM }) => priceEurPerM,
);

/** Per m² of board. */
export function elgradBoardPrice(code: string, thicknessMm: number): number | null {
  return boardPrices.get(`${code}|${thicknessMm}`) ?? null;
}

/** Per metre of tape; the dimension is thickness and width, such as "0.8/23". */
export function elgradTapePrice(code: string, dimension: string): number | null {
  return tapePrices.get(`${code}|${dimension}`) ?? null;
}

/** All widths in which tapes of this thickness are sold, the narrowest first. */
export function elgradTapeWidths(thicknessMm: number): number[] {
  const sizes = tapes.map(({ dimension }) => dimension.split("/").map(Number));
  const widths = sizes.filter(([thickness]) => thickness === thicknessMm).map(([, width]) => width);
  return [...new Set(widths)].sort((a, b) => a - b);
}

/** Per running metre of worktop. */
export function elgradWorktopPrice(code: string, widthMm: number, thicknessMm = 38): number | null {
  return worktopPrices.get(`${code}|${widthMm}|${thicknessMm}`) ?? null;
}

/** Per m² of 18 mm board, for the decor library. */
export const elgradBoard18Prices: ReadonlyMap<string, number> = new Map(
  elgradBoardPriceList
    .filter(({ thicknessMm }) => thicknessMm === 18)
    .map(({ code, priceEurM2 }) => [code, priceEurM2]),
);

/** Per m² of 3 mm hardboard, by kind. */
export const elgradBackPanelPrices: Readonly<Record<string, number | undefined>> = backPanels;

import { forestCatalogByCode } from "../../../hardware/catalogs/forestHardwareCatalog";
import { stockFitEpsilon } from "../runs/stockLengths";

/** A piece of a rail, and the article that it is cut from. */
export interface RailPiece {
  code: string;
  length: number;
  stockLength: number;
}

const stockOf = (pieces: readonly RailPiece[]) =>
  pieces.reduce((sum, { stockLength }) => sum + stockLength, 0);

/**
 * A rail is joined only where two wardrobes meet. The best composition buys the least length, then has
 * the fewest pieces, then the longest first piece.
 */
export function composeRailPieces(
  totalLength: number,
  joints: readonly number[],
  codes: readonly string[],
): RailPiece[] {
  const stock = codes
    .map((code) => ({ code, stockLength: forestCatalogByCode(code)?.stockLengthMm ?? 0 }))
    .sort((a, b) => a.stockLength - b.stockLength);
  // For each point, the best way from there to the end; the farthest points come first.
  const bestFrom = new Map<number, RailPiece[]>([[totalLength, []]]);
  for (const start of [0, ...joints].toReversed()) {
    const [best] = [...bestFrom]
      .flatMap(([end, rest]) => {
        const length = end - start;
        const article = stock.find(({ stockLength }) => stockLength >= length - stockFitEpsilon);
        return article ? [[{ ...article, length }, ...rest]] : [];
      })
      .sort((a, b) => stockOf(a) - stockOf(b) || a.length - b.length);
    if (best) bestFrom.set(start, best);
  }
  const pieces = bestFrom.get(0);
  if (!pieces) {
    throw new Error("Vodilica se ne može složiti od dostupnih duljina na spojevima ormara.");
  }
  return pieces;
}

/** How many bars give these pieces, by first fit decreasing. */
export function countProfileStockPieces(lengths: readonly number[], stockLength: number): number {
  const remainders: number[] = [];
  for (const length of lengths.toSorted((a, b) => b - a)) {
    if (length > stockLength + stockFitEpsilon) {
      throw new Error("Profil je kraći od potrebnog komada.");
    }
    const bar = remainders.findIndex((remainder) => remainder >= length - stockFitEpsilon);
    if (bar < 0) remainders.push(stockLength - length);
    else remainders[bar] -= length;
  }
  return remainders.length;
}

/*
 * Writes the pattern text for one sheet, and separately checks pattern text that may come from
 * elsewhere. Writing groups the pieces into strips by their extent along x, then walks each strip
 * along y. On both levels a running position turns a gap into waste and an overlap into an error.
 * The check knows nothing of sheets: it tests characters and brackets, splits the text into tokens
 * and then applies the rules between neighbouring tokens.
 */
import { threeDecimals } from "../../shell/arithmetic";
import type { SawPiece, SawSheet } from "./sawInterchange";

/**
 * A sheet's cuts as CADmatic reads them: strips along the board, each closed by "/", with part numbers
 * in between. "M12.5" is waste, "(3)" a piece narrower than its strip, "3!" one on a turned board.
 */

const tolerance = 0.002;

interface Strip {
  start: number;
  end: number;
  pieces: SawPiece[];
}

export function buildPtn3Pattern(
  sheet: SawSheet,
  pieces: readonly SawPiece[],
  partNumbers: ReadonlyMap<string, number>,
  { rotateBoard = false } = {},
): string {
  const { stockWidth, stockHeight, trim, kerf } = sheet;
  if (pieces.length === 0) throw new Error("PTN3: ploča bez komada");
  if (!(trim >= 0 && kerf >= 0 && Math.min(stockWidth, stockHeight) > 2 * trim)) {
    throw new Error("PTN3: neispravan format");
  }
  const segments: string[] = [];
  // The earliest place for the next strip: the trim at first, then one kerf after the previous
  // strip's end.
  let next = trim;
  for (const strip of lengthwiseStrips(sheet, pieces)) {
    if (strip.start < next - tolerance) throw new Error("PTN3: preklapanje uzdužnih traka");
    // After a strip that ends at 710 with kerf 4, `next` is 714; a strip at 726.5 is preceded by
    // "M12.5". A gap before the first strip is refused instead.
    if (strip.start > next + tolerance) {
      if (segments.length === 0) {
        throw new Error("PTN3: nepoznat početni otpad prije uzdužnih traka");
      }
      segments.push(waste(strip.start - next));
    }
    segments.push(stripEntries(strip, sheet, partNumbers, rotateBoard).join(","));
    next = strip.end + kerf;
  }
  return segments.map((segment) => `${segment}/`).join("");
}

const waste = (length: number) => `M${threeDecimals(length)}`;

function lengthwiseStrips(sheet: SawSheet, pieces: readonly SawPiece[]): Strip[] {
  const { stockWidth, stockHeight, trim } = sheet;
  const strips: Strip[] = [];
  // Going by x, the piece that opens a strip is its leftmost, so `start` stays valid and only
  // `end` has to grow.
  for (const piece of pieces.toSorted((a, b) => a.x - b.x || a.y - b.y)) {
    const [start, end] = [piece.x, piece.x + piece.width];
    const isInside =
      start >= trim - tolerance &&
      piece.y >= trim - tolerance &&
      end <= stockWidth - trim + tolerance &&
      piece.y + piece.height <= stockHeight - trim + tolerance;
    if (!isInside) throw new Error("PTN3: komad izvan ploče");
    // Sharing an edge doesn't count as touching. A piece that reaches into two strips can't be
    // written in either.
    const touched = strips.filter(
      (strip) => Math.min(end, strip.end) - Math.max(start, strip.start) > tolerance,
    );
    if (touched.length > 1) throw new Error("PTN3: komad prelazi više uzdužnih traka");
    const [strip] = touched;
    if (!strip) {
      strips.push({ start, end, pieces: [piece] });
      continue;
    }
    strip.end = Math.max(strip.end, end);
    strip.pieces.push(piece);
  }
  return strips.sort((a, b) => a.start - b.start);
}

function stripEntries(
  strip: Strip,
  { trim, kerf }: SawSheet,
  partNumbers: ReadonlyMap<string, number>,
  rotateBoard: boolean,
): string[] {
  const entries: string[] = [];
  let next = trim;
  for (const piece of strip.pieces.toSorted((a, b) => a.y - b.y)) {
    if (piece.y < next - tolerance) throw new Error("PTN3: preklapanje poprečnih komada");
    if (piece.y > next + tolerance) entries.push(waste(piece.y - next));
    // Narrower pieces are allowed only when they begin at the strip's own start, leaving the rest
    // at its far side.
    if (Math.abs(piece.x - strip.start) > tolerance) {
      throw new Error("PTN3: pomaknuti recut još nema potvrđen HOMAG zapis; izvoz blokiran");
    }
    // An unknown piece becomes 0 and is refused by the same range check. The limit of 999 matches
    // the three digits that `token` accepts.
    const number = partNumbers.get(piece.pieceId) ?? 0;
    if (number < 1 || number > 999) throw new Error("PTN3: nema oznake komada");
    const entry = rotateBoard ? `${number}!` : `${number}`;
    // In a strip that ends at 710, a piece ending at 610 is written in parentheses.
    const isNarrower = piece.x + piece.width < strip.end - tolerance;
    entries.push(isNarrower ? `(${entry})` : entry);
    next = piece.y + piece.height + kerf;
  }
  return entries;
}

interface ValidPattern {
  pattern: string;
  hasHeadCuts: boolean;
  hasRecuts: boolean;
  hasRotation: boolean;
}

/**
 * The sticky flag makes each match begin exactly at `lastIndex`, so an unreadable character stops
 * the reading and isn't skipped.
 */
const token =
  /[1-9]\d{0,2}!?|M\d+(?:\.\d+)?|\+(?:\d+(?:\.\d+)?)?|\*\d+|X\d+|T\d+(?:\.\d+)?|[(),/]/y;

/** Accepts what the saw's format allows, which is more than `buildPtn3Pattern` writes. */
export function validatePtn3Pattern(text: string): ValidPattern {
  const pattern = text.replace(/^PTN3,/i, "").trim();
  if (!/^[\d.,!*/+()XTM\s-]{1,10000}$/.test(pattern)) {
    throw new Error("PTN3: nepoznat znak ili neispravna duljina");
  }
  if (!hasBalancedBrackets(pattern)) throw new Error("PTN3: neuravnotežene zagrade");

  const tokens = readTokens(pattern.replace(/\s/g, ""));
  tokens.forEach((current, index) => {
    const previous = tokens[index - 1] ?? "";
    if (current.startsWith("*") && !/\d|\/$/.test(previous)) {
      throw new Error("PTN3: ponavljanje bez prethodne operacije");
    }
    if (current === "+" && (previous === "" || previous === "/" || previous === ",")) {
      throw new Error("PTN3: čeoni rez bez prethodne operacije");
    }
  });
  // The first token exists, because the character check demands at least one character of the
  // trimmed text.
  if (tokens[0]!.startsWith("+")) throw new Error("PTN3: čeoni rez bez početnog dijela");
  if (!tokens.some((current) => /^[1-9]/.test(current))) {
    throw new Error("PTN3: nema gotovih komada");
  }
  return {
    pattern,
    hasHeadCuts: tokens.some((current) => current.startsWith("+")),
    hasRecuts: pattern.includes("("),
    hasRotation: pattern.includes("!"),
  };
}

function readTokens(text: string): string[] {
  const tokens: string[] = [];
  // The expression is shared, and after a complete read its `lastIndex` stays at the end of that
  // text.
  token.lastIndex = 0;
  while (token.lastIndex < text.length) {
    const found = token.exec(text);
    if (!found) throw new Error("PTN3: nepotpun ili nepoznat zapis");
    tokens.push(found[0]);
  }
  return tokens;
}

export function hasBalancedBrackets(text: string): boolean {
  let depth = 0;
  for (const sign of text) {
    if (sign === "(") depth += 1;
    if (sign === ")") depth -= 1;
    // Without this early exit ")(" would pass, since its depth also ends at 0.
    if (depth < 0) return false;
  }
  return depth === 0;
}

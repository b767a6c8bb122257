import type { SawPiece, SawSheet } from "./sawInterchange";

const tolerance = 0.002;

type Rectangle = Pick<SawPiece, "x" | "y" | "width" | "height">;

export interface OrientedBoard {
  sheet: SawSheet;
  pieces: readonly SawPiece[];
  rotateBoard: boolean;
}

/**
 * The saw's patterns run strip by strip along the board. Where the pieces lie in rows across it, the
 * board is handed over turned, so that the rows become the strips.
 */
export function orientBoardForSaw(sheet: SawSheet, pieces: readonly SawPiece[]): OrientedBoard {
  const stand = (a: Rectangle, b: Rectangle) =>
    Math.abs(a.y - b.y) < tolerance && a.x + a.width <= b.x + tolerance;
  const hasNeighbours = pieces.some((a) => pieces.some((b) => a !== b && stand(a, b)));
  if (!hasNeighbours || !isHorizontalStripLayout(pieces)) {
    return { sheet, pieces, rotateBoard: false };
  }
  return {
    sheet: { ...sheet, stockWidth: sheet.stockHeight, stockHeight: sheet.stockWidth },
    pieces: pieces.map((piece) => ({
      ...piece,
      x: piece.y,
      y: piece.x,
      width: piece.height,
      height: piece.width,
    })),
    rotateBoard: true,
  };
}

/** True when the pieces form at least two separate rows across the sheet. */
function isHorizontalStripLayout(pieces: readonly Rectangle[]): boolean {
  const rows: { start: number; end: number; pieces: Rectangle[] }[] = [];
  for (const piece of pieces) {
    const end = piece.y + piece.height;
    const touched = rows.filter(
      (row) => piece.y < row.end - tolerance && end > row.start + tolerance,
    );
    if (touched.length > 1) return false;
    const [row] = touched;
    if (!row) {
      rows.push({ start: piece.y, end, pieces: [piece] });
      continue;
    }
    const overlaps = row.pieces.some(
      (other) =>
        piece.x < other.x + other.width - tolerance && piece.x + piece.width > other.x + tolerance,
    );
    if (overlaps) return false;
    row.start = Math.min(row.start, piece.y);
    row.end = Math.max(row.end, end);
    row.pieces.push(piece);
  }
  rows.sort((a, b) => a.start - b.start);
  const areApart = rows.every((row, i) => i === 0 || row.start >= rows[i - 1]!.end - tolerance);
  return areApart && rows.length >= 2;
}

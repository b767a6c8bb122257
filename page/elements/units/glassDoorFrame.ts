import { board, drawBoard } from "../boards";
import type { BoxPanel } from "../elementDrawing";

/** Door of glass in an aluminium frame, around its centre. The frame is bought whole, so it has no lines. */
export function glassDoorFrame(width: number, height: number, x = 0, y = 0, z = 0): BoxPanel[] {
  const bar = Math.min(28, width * 0.12, height * 0.12);
  const upright = height - 2 * bar;
  const barX = (width - bar) / 2;
  const barY = (height - bar) / 2;
  const frame = [
    board(width, bar, 20, x, y + barY, z),
    board(width, bar, 20, x, y - barY, z),
    board(bar, upright, 20, x - barX, y, z),
    board(bar, upright, 20, x + barX, y, z),
  ];
  const glass = board(Math.max(4, width - 2 * bar), Math.max(4, upright), 6, x, y, z);
  return [
    ...frame.map((part) => drawBoard(part, { base: "dark" })),
    drawBoard(glass, { base: "glass" }),
  ];
}

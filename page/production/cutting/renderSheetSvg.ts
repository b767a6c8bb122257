import { type EdgeTapeSlots, edgeSlots } from "../../elements/partListRecords";
import { clamp, twoDecimals } from "../../shell/arithmetic";
import { escapeHtml } from "../../shell/escapeHtml";
import type { CutSheet, Placement } from "./cuttingRecords";

/** The drawing stands upright: the sheet's width runs to the right, its length down the page. */
interface DrawnPiece {
  x: number;
  y: number;
  w: number;
  h: number;
  name: string;
  edgeTape: EdgeTapeSlots;
  /** True when the edges along `first` are the left and right ones. */
  firstIsUpright: boolean;
}

/**
 * A sheet as markup, in millimetres. Colours are written inline: the printed page has none of the
 * window's styles.
 */
export function renderSheetSvg(sheet: CutSheet, trim: number, material: string): string {
  const { width: length, height: width, placements } = sheet;
  const edge = Math.max(0, Math.min(trim, Math.min(width, length) / 4));
  const trimLine =
    edge > 0
      ? `<path d="M${edge} ${edge}V${length - edge}" stroke="#d12f17" stroke-width="2.5" vector-effect="non-scaling-stroke"/>`
      : "";
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" class="optimizer-sheet-svg" role="img" aria-label="Uspravni prikaz ploče, duljina okomito i ishodište gore lijevo" viewBox="0 0 ${width} ${length}">` +
    `<rect width="${width}" height="${length}" fill="#eeeae0" stroke="#173e31" stroke-width="8"/>` +
    placements.map((placement, index) => pieceMarkup(placement, index, material)).join("") +
    `${trimLine}</svg>`
  );
}

function pieceMarkup(placement: Placement, index: number, material: string): string {
  const piece: DrawnPiece = {
    x: placement.y,
    y: placement.x,
    w: placement.h,
    h: placement.w,
    name: placement.name,
    edgeTape: placement.edgeTape,
    firstIsUpright: !placement.rotated,
  };
  const { x, y, w, h } = piece;
  const edgeLabels = sheetPieceEdgeLabels(piece, material);
  const sizeLabel = sheetPieceSizeLabel({ ...piece, hasEdgeLabels: edgeLabels !== "" });
  return (
    `<g data-optimizer-piece-key="${escapeHtml(placement.optimizerKey)}" data-optimizer-piece-index="${index}">` +
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="#ffffff" stroke="#173e31" stroke-width="5"/>` +
    `${sizeLabel}${edgeLabels}</g>`
  );
}

const text = (x: number, y: number, attributes: string, content: string) =>
  `<text x="${twoDecimals(x)}" y="${twoDecimals(y)}" text-anchor="middle" fill="#13251f" ${attributes}>${escapeHtml(content)}</text>`;

/** The width that the labels of two opposite edges take from a narrow piece. */
const edgeLabelRoom = 56;

/** Size and name, as far as they fit: across, else the size upright, else nothing. */
export function sheetPieceSizeLabel(
  piece: Pick<DrawnPiece, "x" | "y" | "w" | "h" | "name"> & { hasEdgeLabels?: boolean },
): string {
  const { x, y, w, h, hasEdgeLabels } = piece;
  const size = `${Math.round(w)} × ${Math.round(h)}`;
  const needed = size.length * 18 + 18;
  const [middleX, middleY] = [x + w / 2, y + h / 2];
  const font = `font-size="36" font-weight="700"`;
  // Edge labels would cover the first and last digit: "180 × 596" would read "80 × 59".
  const fitsOnlyUpright =
    hasEdgeLabels && w < needed + edgeLabelRoom && h >= needed + edgeLabelRoom;
  if (w >= needed && h >= 54 && !fitsOnlyUpright) {
    const hasName = w >= 260 && h >= 105;
    return hasName
      ? nameLabel(piece, middleX, middleY - 16) + text(middleX, middleY + 26, font, size)
      : text(middleX, middleY + 10, font, size);
  }
  if (h >= needed && w >= 54) {
    const turn = `dominant-baseline="central" transform="rotate(-90 ${twoDecimals(middleX)} ${twoDecimals(middleY)})"`;
    return text(middleX, middleY, `${font} ${turn}`, size);
  }
  return "";
}

/**
 * As much of the name as fits between the labels of the left and right edges. On a piece that is high
 * enough, a long "<element> · <part>" takes two lines, the last one at `y`.
 */
function nameLabel(
  { name, w, h }: Pick<DrawnPiece, "name" | "w" | "h">,
  x: number,
  y: number,
): string {
  const room = Math.floor((w - 76) / 17);
  const halves = name.length > room && h >= 220 ? /^(.+) · (.+)$/.exec(name) : null;
  const lines = halves?.slice(1) ?? [name];
  return lines
    .map((line, index) => {
      const shown = line.length > room ? `${line.slice(0, room - 1).trimEnd()}…` : line;
      return text(
        x,
        y - 34 * (lines.length - 1 - index),
        `font-size="27" font-weight="600"`,
        shown,
      );
    })
    .join("");
}

/** Tape of each edge: "ABS isti" in the board's own decor, else "ABS U702". */
export function sheetPieceEdgeLabels(
  piece: Pick<DrawnPiece, "x" | "y" | "w" | "h" | "edgeTape" | "firstIsUpright">,
  material: string,
): string {
  const { x, y, w, h, edgeTape, firstIsUpright } = piece;
  const size = clamp(0.09 * Math.min(w, h), 11, 24);
  const inset = size * 0.8;
  const left = { x: x + inset, y: y + h / 2, turn: -90 };
  const right = { x: x + w - inset, y: y + h / 2, turn: 90 };
  const top = { x: x + w / 2, y: y + inset, turn: 0 };
  const bottom = { x: x + w / 2, y: y + h - inset, turn: 0 };
  const places = firstIsUpright ? [left, right, top, bottom] : [top, bottom, left, right];
  const boardDecor = decorCode(material);
  return edgeSlots
    .map((slot, index) => {
      const tape = edgeTape[slot]?.trim() ?? "";
      const isAbs = /^ABS\b/i.test(tape);
      if (!isAbs && !/^MEL\b/i.test(tape)) return "";
      const decor = decorCode(tape);
      const word = decor === "" || decor === boardDecor ? "isti" : decor;
      const place = places[index]!;
      const turn = place.turn
        ? ` transform="rotate(${place.turn} ${twoDecimals(place.x)} ${twoDecimals(place.y)})"`
        : "";
      const halo = twoDecimals(Math.max(1, size * 0.12));
      const font = `font-size="${twoDecimals(size)}" font-weight="${isAbs ? 700 : 400}"`;
      const look = `${font} dominant-baseline="central" stroke="#ffffff" stroke-width="${halo}" paint-order="stroke"`;
      return text(place.x, place.y, look + turn, `${isAbs ? "ABS" : "mel"} ${word}`);
    })
    .join("");
}

/** "H1180 ST37" of a material or tape text; a surface counts only with a number. */
function decorCode(value: string): string {
  const code = /\b[A-Z]\d{3,4}(?:\s+[A-Z]{1,3}\d{1,2})?\b/.exec(value.toUpperCase())?.[0] ?? "";
  return code.replace(/\s+/g, " ");
}

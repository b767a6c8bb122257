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
  return (
    `<g data-optimizer-piece-key="${escapeHtml(placement.optimizerKey)}" data-optimizer-piece-index="${index}">` +
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="#ffffff" stroke="#173e31" stroke-width="5"/>` +
    `${sheetPieceSizeLabel(piece)}${sheetPieceEdgeLabels(piece, material)}</g>`
  );
}

const text = (x: number, y: number, attributes: string, content: string, name = "") =>
  `<text x="${twoDecimals(x)}" y="${twoDecimals(y)}" text-anchor="middle" fill="#13251f" ${attributes}>` +
  `${name && `<tspan ${nameFont}>${escapeHtml(name)}</tspan> `}${escapeHtml(content)}</text>`;

/** Labels of the edges grow with the piece. */
const edgeLabelSize = ({ w, h }: Pick<DrawnPiece, "w" | "h">) =>
  clamp(0.09 * Math.min(w, h), 11, 24);

const [nameFont, sizeFont] = [
  `font-size="27" font-weight="600"`,
  `font-size="36" font-weight="700"`,
];
const nameLetterWidth = 17;
/** The name above the size, and both in one line; a shortened name is at least eight letters long. */
const [stackedHeight, lineHeight, leastNameWidth] = [68, 30, 9 * nameLetterWidth];
/** On a strip: half the length of an edge's label, and what the piece's outline takes. */
const [edgeLabelReach, outline] = [55, 5];

/**
 * Name and size between the labels of the edges, which would cover digits: "260 × 1430" would read
 * "60 × 143". They stand across or upright, whichever way they are larger. A strip has no room between the
 * labels of its long edges, so they stand beside these.
 */
export function sheetPieceSizeLabel(
  piece: Pick<DrawnPiece, "x" | "y" | "w" | "h" | "name">,
): string {
  const { x, y, w, h, name } = piece;
  const size = `${Math.round(w)} × ${Math.round(h)}`;
  // Digits of the paper's bold font; the window's are narrower.
  const sizeWidth = 22.7 * (size.length - 3) + 50;
  const edges = 2.8 * edgeLabelSize(piece);
  const [across, down] = [w - edges, h - edges];
  const [besideAcross, besideDown] = [across, down].map((room) => room / 2 - edgeLabelReach);
  const middle = { x: x + w / 2, y: y + h / 2 };
  const left = { ...middle, x: middle.x - edgeLabelReach - besideAcross / 2 };
  const above = { ...middle, y: middle.y - edgeLabelReach - besideDown / 2 };
  const upright = " rotate(-90)";
  const { scale, length, height, isStacked, turn, at } = [
    { isStacked: true, length: across, height: down, turn: "", at: middle },
    { isStacked: true, length: down, height: across, turn: upright, at: middle },
    { isStacked: false, length: across, height: down, turn: "", at: middle },
    { isStacked: false, length: down, height: across, turn: upright, at: middle },
    { isStacked: false, length: besideAcross, height: h - outline, turn: "", at: left },
    { isStacked: false, length: besideDown, height: w - outline, turn: upright, at: above },
  ]
    .map((layout) => {
      const needed = layout.isStacked
        ? { length: sizeWidth, height: stackedHeight }
        : { length: sizeWidth + leastNameWidth, height: lineHeight };
      const scale = Math.min(1, layout.length / needed.length, layout.height / needed.height);
      return { ...layout, scale };
    })
    .reduce((best, layout) => (layout.scale > best.scale ? layout : best));
  if (scale <= 0) return "";
  const place = `translate(${twoDecimals(at.x)} ${twoDecimals(at.y)})${turn}`;
  const room = length / scale;
  const content = isStacked
    ? nameLines(name, room, height / scale - stackedHeight)
        .map((line, index, { length }) => text(0, -10 - 34 * (length - 1 - index), nameFont, line))
        .join("") + text(0, 32, sizeFont, size)
    : text(0, 13, sizeFont, size, shortened(name, room - sizeWidth));
  return `<g transform="${place} scale(${twoDecimals(scale)})">${content}</g>`;
}

/** A long "<element> · <part>" takes two lines where there is height for them. */
function nameLines(name: string, width: number, freeHeight: number): string[] {
  const halves =
    name.length * nameLetterWidth > width && freeHeight >= 68 ? /^(.+) · (.+)$/.exec(name) : null;
  return (halves?.slice(1) ?? [name]).map((line) => shortened(line, width));
}

function shortened(name: string, width: number): string {
  const letters = Math.floor(width / nameLetterWidth);
  return name.length > letters ? `${name.slice(0, letters - 1).replace(/[ ·]+$/, "")}…` : name;
}

/** Tape of each edge: "ABS isti" in the board's own decor, else "ABS U702". */
export function sheetPieceEdgeLabels(
  piece: Pick<DrawnPiece, "x" | "y" | "w" | "h" | "edgeTape" | "firstIsUpright">,
  material: string,
): string {
  const { x, y, w, h, edgeTape, firstIsUpright } = piece;
  const size = edgeLabelSize(piece);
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

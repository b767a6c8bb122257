import type { jsPDF } from "jspdf";
import { oneDecimal } from "../../shell/arithmetic";
import { decimalComma } from "../../shell/numbers";
import { dimensionLabel, drawDimensionLine } from "../pdf/drawDimensionLine";
import { drawLine, type PaperPoint, setFont, setPen } from "../pdf/paper";
import type { DimensionCandidate } from "./dimensionCandidates";
import type { View, ViewLayout } from "./layOutView";
import type { DimensionRow } from "./stackDimensionRows";

interface Overall {
  width: number;
  height: number;
  /** Where the overall height begins and ends on paper. */
  topY: number;
  baseY: number;
  /** The ends of all edges on paper; extension lines start at one of them. */
  corners: readonly PaperPoint[];
  longestExtension: number;
}

/** A dimension on paper that runs along one of its axes, at `at` on the other. */
interface PlacedDimension {
  along: "x" | "y";
  at: number;
  ends: number[];
  length: number;
  /** The points from which extension lines lead to it. */
  origins: PaperPoint[];
  side: -1 | 1;
  labelCenter?: number;
}

const extensionColor = [210, 110, 110] as const;
const extensionWidth = 0.07;
const overshoot = 1.2;

export const lengthText = (length: number): string => decimalComma(oneDecimal(length));

/** The dimensions in the rows and the two overall ones, from the drawing outwards. */
export const placeDimensions = (
  layout: ViewLayout,
  sizes: View["sizes"],
  overall: Overall,
): PlacedDimension[] => [
  ...rowDimensions(layout, sizes, overall.baseY),
  ...overallDimensions(layout, sizes, overall),
];

export function drawExtensionLines(document: jsPDF, dimensions: readonly PlacedDimension[]): void {
  setPen(document, extensionWidth, extensionColor);
  for (const { along, at, origins } of dimensions) {
    const across = acrossOf(along);
    for (const origin of origins) {
      drawLine(document, origin, {
        ...origin,
        [across]: at + overshoot * Math.sign(at - origin[across]),
      });
    }
  }
}

export function drawDimensions(
  document: jsPDF,
  dimensions: readonly PlacedDimension[],
  fontSize: number,
): void {
  // Outer rows first: on A3 their ticks reach into the labels of the row before, which must cover them.
  for (const { along, at, ends, length, side, labelCenter = null } of dimensions.toReversed()) {
    const [x1, y1, x2, y2] = ends.flatMap((end) => (along === "x" ? [end, at] : [at, end]));
    const text = lengthText(length);
    drawDimensionLine(
      document,
      x1,
      y1,
      x2,
      y2,
      text,
      along === "y",
      side,
      labelCenter,
      true,
      fontSize,
    );
  }
}

const acrossOf = (along: "x" | "y") => (along === "x" ? "y" : "x");

function overallDimensions(
  { drawing, horizontalRows, verticalRows }: ViewLayout,
  { overall: offset, pitch }: View["sizes"],
  { width, height, topY, baseY, corners, longestExtension }: Overall,
): PlacedDimension[] {
  const beyond = (rows: DimensionRow[]) => offset + Math.floor(rows.length / 2) * pitch;
  const placed = (
    along: "x" | "y",
    at: number,
    ends: number[],
    length: number,
  ): PlacedDimension => {
    const distance = (corner: PaperPoint) => Math.abs(corner[acrossOf(along)] - at);
    const origins = ends.flatMap((end) =>
      corners
        .filter((corner) => Math.abs(corner[along] - end) <= 0.01)
        .sort((p, q) => distance(p) - distance(q))
        .slice(0, 1)
        .filter((nearest) => distance(nearest) >= 0.6 && distance(nearest) <= longestExtension),
    );
    return { along, at, ends, length, origins, side: -1 };
  };
  return [
    placed("x", drawing.y - beyond(horizontalRows), [drawing.x, drawing.x + drawing.width], width),
    placed("y", drawing.x - beyond(verticalRows), [topY, baseY], height),
  ];
}

function rowDimensions(
  { drawing, horizontalRows, verticalRows, toPaper }: ViewLayout,
  { firstRow, pitch }: View["sizes"],
  baseY: number,
): PlacedDimension[] {
  const placed = (along: "x" | "y", rows: DimensionRow[], before: number, after: number) =>
    rows.flatMap((row, index) => {
      const side = index % 2 === 0 ? 1 : -1;
      const at = (side > 0 ? after : before) + side * (firstRow + Math.floor(index / 2) * pitch);
      return row.map(({ dimension: { a, b, length }, labelCenter }): PlacedDimension => {
        const origins = [toPaper(a), toPaper(b)];
        const ends = origins.map((origin) => origin[along]);
        return { along, at, ends, length, origins, side, labelCenter };
      });
    });
  return [
    ...placed("x", horizontalRows, drawing.y, Math.max(drawing.y + drawing.height, baseY)),
    ...placed("y", verticalRows, drawing.x, drawing.x + drawing.width),
  ];
}

/** Where along its line a label is tried, so that those of parallel edges don't cover each other. */
const labelShares = [0.5, 0.3, 0.7, 0.15, 0.85];
const labelHeight = 3.2;
/** From a slanted edge to its line. */
const alignedPitch = 4;

/** The lengths of slanted edges, each on a line beside its edge. */
export function drawAlignedDimensions(
  document: jsPDF,
  edges: readonly DimensionCandidate[],
  { toPaper }: ViewLayout,
  fontSize: number,
): void {
  setPen(document, extensionWidth, extensionColor);
  setFont(document, fontSize, "bold");
  const labels: (PaperPoint & { text: string; width: number })[] = [];
  for (const { a, b, length } of edges) {
    const [p, q] = [toPaper(a), toPaper(b)];
    const [dx, dy] = [q.x - p.x, q.y - p.y];
    const distance = Math.hypot(dx, dy);
    if (distance < 0.5) continue;
    const at = (share: number, offset: number) => ({
      x: p.x + share * dx - (offset * dy) / distance,
      y: p.y + share * dy + (offset * dx) / distance,
    });
    const text = dimensionLabel(lengthText(length));
    const width = document.getTextWidth(text) + 1.2;
    const isFree = ({ x, y }: PaperPoint) =>
      labels.every(
        (other) =>
          Math.abs(x - other.x) >= (width + other.width) / 2 ||
          Math.abs(y - other.y) >= labelHeight,
      );
    // Where no place is free, the line moves further out.
    const findPlace = (offset: number): { offset: number; place: PaperPoint } => {
      const place = labelShares.map((share) => at(share, offset)).find(isFree);
      return place ? { offset, place } : findPlace(offset + alignedPitch);
    };
    const { offset, place } = findPlace(alignedPitch);
    labels.push({ text, width, ...place });

    // An extension line and its tick are one stroke.
    for (const end of [0, 1]) drawLine(document, at(end, 0), at(end, offset + overshoot));
    drawLine(document, at(0, offset), at(1, offset));
  }
  for (const { text, width, x, y } of labels) {
    document
      .setFillColor(255, 255, 255)
      .rect(x - width / 2, y - labelHeight / 2, width, labelHeight, "F");
    document.text(text, x, y, { align: "center", baseline: "middle" });
  }
}

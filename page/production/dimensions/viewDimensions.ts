import type { jsPDF } from "jspdf";
import { roundToTenth } from "../models/modelRecords";
import { dimensionLabel, drawDimensionLine } from "../pdf/drawDimensionLine";
import { drawLine, type PaperPoint, setFont, setPen } from "../pdf/paper";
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

export const lengthText = (length: number): string => String(roundToTenth(length));

/** The two overall dimensions and those in the rows. */
export const placeDimensions = (
  layout: ViewLayout,
  sizes: View["sizes"],
  overall: Overall,
): PlacedDimension[] => [
  ...overallDimensions(layout, sizes, overall),
  ...rowDimensions(layout, sizes, overall.baseY),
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
  for (const { along, at, ends, length, side, labelCenter = null } of dimensions) {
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

/** The length of a slanted edge, on a line 4 mm beside it. */
export function drawAlignedDimension(
  document: jsPDF,
  [p, q]: readonly [PaperPoint, PaperPoint],
  length: number,
  fontSize: number,
): void {
  const distance = Math.hypot(q.x - p.x, q.y - p.y);
  if (distance < 0.5) return;
  const beside = ({ x, y }: PaperPoint, share: number) => ({
    x: x - (4 * share * (q.y - p.y)) / distance,
    y: y + (4 * share * (q.x - p.x)) / distance,
  });
  setPen(document, extensionWidth, extensionColor);
  // The extension line and its tick are one stroke.
  for (const end of [p, q]) drawLine(document, end, beside(end, 1.3));
  drawLine(document, beside(p, 1), beside(q, 1));

  const label = dimensionLabel(lengthText(length));
  const { x, y } = beside({ x: (p.x + q.x) / 2, y: (p.y + q.y) / 2 }, 1);
  setFont(document, fontSize, "bold");
  const width = document.getTextWidth(label) + 1.2;
  document.setFillColor(255, 255, 255).rect(x - width / 2, y - 1.6, width, 3.2, "F");
  document.text(label, x, y, { align: "center", baseline: "middle" });
}

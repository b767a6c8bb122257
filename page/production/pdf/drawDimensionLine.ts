import type { jsPDF } from "jspdf";
import { type PaperPoint, setFont, setPen } from "./paper";

const tick = 1.5;
const plainFontSize = 7.4;
/** The height of the font's digits in millimetres for each point of its size. */
const digitHeight = 0.257;

export const dimensionLabel = (value: string): string => `${value} mm`;

/**
 * A line with a tick at each end and the label "<value> mm". A vertical line's label lies on its left
 * for a negative `side`, centred at the y `labelPosition`. The technical style is thin and red.
 */
export function drawDimensionLine(
  document: jsPDF,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  value: string,
  vertical = false,
  side = -1,
  labelPosition: number | null = null,
  technical = false,
  fontSize = plainFontSize,
): void {
  if (technical) {
    setPen(document, 0.09, [190, 60, 60]);
    setFont(document, fontSize, "bold");
  } else {
    setPen(document, 0.18);
    setFont(document, Math.hypot(x2 - x1, y2 - y1) < 15 ? 6 : plainFontSize, "bold");
  }
  document.line(x1, y1, x2, y2);
  const [dx, dy] = vertical ? [tick, 0] : [0, tick];
  document.line(x1 - dx, y1 - dy, x1 + dx, y1 + dy).line(x2 - dx, y2 - dy, x2 + dx, y2 + dy);

  const label = dimensionLabel(value);
  const middle = { x: (x1 + x2) / 2, y: (y1 + y2) / 2 };
  document.setFillColor(255, 255, 255);
  if (vertical) {
    const y = labelPosition ?? middle.y;
    if (Math.abs(y - middle.y) > 0.1) document.line(x1, middle.y, x1, y);
    drawUprightLabel(document, label, { x: x1 + (side < 0 ? -1.8 : 1.8), y });
  } else {
    const ascent = technical ? (2.7 * fontSize) / plainFontSize : 2.7;
    const width = document.getTextWidth(label) + 1.2;
    const baseline = middle.y + 0.7;
    // A deeper ground under a small label would touch the digits of the next row.
    const descent = fontSize < plainFontSize ? 0.4 : 1.1;
    document.rect(middle.x - width / 2, baseline - ascent, width, ascent + descent, "F");
    document.text(label, middle.x, baseline, { align: "center" });
  }
}

/** jsPDF aligns a text before it turns it, so the centring is done here. */
function drawUprightLabel(document: jsPDF, label: string, { x, y }: PaperPoint): void {
  const length = document.getTextWidth(label);
  const size = document.getFontSize();
  const height = digitHeight * size;
  // Small labels lie in rows so close that a wider ground would hide the next row's line.
  const ground = size < plainFontSize ? height + 0.2 : 3;
  document.rect(x - ground / 2, y - length / 2 - 0.8, ground, length + 1.6, "F");
  document.text(label, x + height / 2, y + length / 2, { angle: 90 });
}

import type { jsPDF } from "jspdf";

/** Places on paper are millimetres from the page's top left corner; font sizes are points. */
export interface PaperPoint {
  x: number;
  y: number;
}

export interface PaperBox extends PaperPoint {
  width: number;
  height: number;
}

type Color = readonly [red: number, green: number, blue: number];

export const grey = (level: number): Color => [level, level, level];

export function setPen(document: jsPDF, lineWidth: number, color: Color = grey(0)): void {
  document.setLineWidth(lineWidth).setDrawColor(...color);
}

export function setFont(
  document: jsPDF,
  size: number,
  face: "normal" | "bold" = "normal",
  color: Color = grey(0),
): void {
  document
    .setFont("VTCro", face)
    .setFontSize(size)
    .setTextColor(...color);
}

export function drawLine(document: jsPDF, from: PaperPoint, to: PaperPoint): void {
  document.line(from.x, from.y, to.x, to.y);
}

export const pdfText = (value: unknown): string => String(value ?? "");

/** The text's lines at the current font. */
export const splitText = (document: jsPDF, text: string, width: number): string[] =>
  document.splitTextToSize(text, width);

/** One centred line at the current font, made smaller where it would be wider than `maxWidth`. */
export function drawCentredLine(
  document: jsPDF,
  text: string,
  { x, y }: PaperPoint,
  maxWidth: number,
): void {
  const size = document.getFontSize();
  document.setFontSize(size * Math.min(1, maxWidth / document.getTextWidth(text)));
  document.text(text, x, y, { align: "center" }).setFontSize(size);
}

/** Yields to the event loop between two pages, so that the window stays responsive. */
export const yieldToWindow = (): Promise<void> => new Promise((resume) => setTimeout(resume));

/*
 * Draws a ruled table of labels and values, wrapped to the widths of its two columns. The rows are
 * first measured at falling font sizes and then drawn at the size found. Measuring and drawing
 * share `splitAt` and `rowHeight`, so the lines drawn are those that were measured.
 */
import type { jsPDF } from "jspdf";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { grey, type PaperBox, setFont, setPen, splitText } from "../pdf/paper";
import { isTable, type SpecificationRow } from "./technicalSpecificationRows";

const margin = 1.8;

/** Takes the largest font from 8 pt down at which the rows fit the box. */
export function drawSpecificationTable(
  document: jsPDF,
  items: readonly ProjectItem[],
  rows: readonly SpecificationRow[],
  { x, y, width, height }: PaperBox,
): void {
  // The labels of tables are longer.
  const labelWidth = items.some(isTable) ? Math.min(0.42 * width, 33) : Math.min(0.36 * width, 31);
  // A box 87 wide without tables gives labels 31, which leaves 27.4 for their text and 52.4 for
  // the values. The lower limits keep a narrow box from leaving no room for text.
  const columns = [
    { left: x, face: "bold", textWidth: Math.max(10, labelWidth - 2 * margin) },
    {
      left: x + labelWidth,
      face: "normal",
      textWidth: Math.max(12, width - labelWidth - 2 * margin),
    },
  ] as const;
  const splitAt = (size: number) =>
    rows.map((row) =>
      columns.map(({ face, textWidth }, column) => {
        // Set before splitting, as the width of a text depends on size and face.
        setFont(document, size, face);
        return splitText(document, row[column], textWidth);
      }),
    );
  const heightAt = (size: number) =>
    splitAt(size).reduce((sum, cells) => sum + rowHeight(cells, size), 0);
  // Counted in whole tenths of a point, so that steps of 0.2 pt add up without rounding errors. At
  // 2 pt the search ends, even if the rows are still too high.
  let tenths = 80;
  while (tenths > 20 && heightAt(tenths / 10) > Math.max(9, height)) tenths -= 2;
  const size = tenths / 10;

  setPen(document, 0.18, grey(150));
  let top = y;
  for (const cells of splitAt(size)) {
    if (top > y) document.line(x, top, x + width, top);
    for (const [column, { left, face }] of columns.entries()) {
      setFont(document, size, face);
      for (const [number, line] of cells[column].entries()) {
        document.text(line, left + margin, top + size * (0.4625 + number * lineStep));
      }
    }
    top += rowHeight(cells, size);
  }
  // The frame closes at the last row, not at the bottom of the box.
  document.rect(x, y, width, top - y).line(x + labelWidth, y, x + labelWidth, top);
}

/** In millimetres for each point of the font's size. */
const lineStep = 0.5;

/**
 * The cell with more lines sets the height: two lines at 8 pt take 8 * (2 * 0.5 + 0.25) = 10 mm.
 */
const rowHeight = (cells: readonly string[][], size: number) =>
  size * (Math.max(...cells.map(({ length }) => length)) * lineStep + 0.25);

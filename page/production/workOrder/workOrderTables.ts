import type { jsPDF } from "jspdf";
import { type ElementPartList, edgeSlots, type PartLine } from "../../elements/partListRecords";
import { partGrainAxes } from "../../hardware/partText";
import { wholeCutSizes } from "../../partlists/wholeCutSizes";
import { clamp, threeDecimals } from "../../shell/arithmetic";
import { decimalComma } from "../../shell/numbers";
import { type PaperBox, setFont, setPen, splitText } from "../pdf/paper";

type Row = string[];

/** The boards to cut and the fittings to buy, as the other lists name them. */
export type WorkOrderList = Pick<ElementPartList, "parts" | "hardware">;

/**
 * The cells of the two tables. Sizes are those of the cutting list, the one along the grain first. A
 * fitting that doesn't exist stays: its name gives the reason.
 */
export function workOrderTableRows(list: WorkOrderList): { parts: Row[]; hardware: Row[] } {
  const parts = list.parts.filter(({ qty }) => qty > 0);
  const hardware = list.hardware.filter(({ qty, impossible }) => qty > 0 || impossible);
  return {
    parts: parts.map((line) => {
      const { first, second } = partGrainAxes({ ...line, ...wholeCutSizes(line) });
      return [line.name, `${first} x ${second}`, edgesText(line), quantityText(line.qty), "kom"];
    }),
    hardware: hardware.map(({ name, code, qty, unit }) => [
      name,
      code,
      quantityText(qty),
      unit || "kom",
    ]),
  };
}

/** Rods are sold by the metre, so three decimals are whole millimetres. */
const quantityText = (qty: number) => decimalComma(threeDecimals(qty));

/** Tapes that were changed on a single part are only in `edgeTapes`. */
function edgesText({ edges, edgeTapes }: PartLine): string {
  if (!edgeTapes) return edges === "—" ? "" : edges;
  return edgeSlots
    .filter((slot) => edgeTapes[slot])
    .map((slot) => `${slot}: ${edgeTapes[slot]}`)
    .join("; ");
}

const tableGap = 3;
const bandHeight = 7;
const padding = 0.7;

interface Table {
  title: string;
  x: number;
  columnWidths: number[];
  /** Of a row with one line of text. */
  rowHeight: number;
  lineStep: number;
  fontSize: number;
  /** The lines of each cell of each row. */
  rows: string[][][];
}

/**
 * Draws the parts and the fittings side by side. For rows that don't fit, `addPage` starts a further
 * page and returns the y at which the tables go on; they end at the same height there.
 */
export function drawWorkOrderTables(
  document: jsPDF,
  list: WorkOrderList,
  x: number,
  y: number,
  width: number,
  height: number,
  addPage: () => number,
): void {
  const { parts, hardware } = workOrderTableRows(list);
  const box = { x, y, width: (width - tableGap) / 2, height };
  const rightBox = { ...box, x: x + box.width + tableGap };
  let tables = [
    { title: "DIJELOVI", ...layOutTable(document, parts, [0.29, 0.18, 0.34, 0.1, 0.09], box) },
    { title: "OKOVI", ...layOutTable(document, hardware, [0.48, 0.28, 0.14, 0.1], rightBox) },
  ];
  for (let top = y; ; top = addPage()) {
    tables = tables
      .map((table) => ({ ...table, rows: drawTable(document, table, top, y + height) }))
      .filter(({ rows }) => rows.length > 0);
    if (tables.length === 0) return;
  }
}

function layOutTable(
  document: jsPDF,
  rows: readonly Row[],
  columnShares: readonly number[],
  { x, width, height }: PaperBox,
): Omit<Table, "title"> {
  const columnWidths = columnShares.map((share) => share * width);
  const layOut = (rowHeight: number) => {
    const fontSize = clamp(rowHeight + 1, 4.7, 6.2);
    setFont(document, fontSize);
    const split = (text: string, column: number) =>
      splitText(document, text, columnWidths[column] - 2 * padding);
    const lineStep = 1.3 + 0.21 * rowHeight;
    return {
      x,
      columnWidths,
      rowHeight,
      lineStep,
      fontSize,
      rows: rows.map((row) => row.map(split)),
    };
  };
  const room = Math.max(8, height - bandHeight);
  const fits = (table: Omit<Table, "title">) =>
    table.rows.reduce((sum, cells) => sum + heightOf(cells, table), 0) <= room + 0.01;
  let table = layOut(clamp(room / Math.max(1, rows.length), 3.4, 5.2));
  // A few rows alone on a further page are overlooked, so the lines move closer first.
  while (!fits(table) && table.rowHeight > 2.8)
    table = layOut(Math.max(2.8, table.rowHeight - 0.3));
  return fits(table) ? table : layOut(3.4);
}

const heightOf = (
  cells: string[][],
  { rowHeight, lineStep }: Pick<Table, "rowHeight" | "lineStep">,
) => rowHeight + lineStep * (Math.max(...cells.map(({ length }) => length)) - 1);

/** Returns the rows that did not fit above `bottom`. The first is always drawn, so every page makes progress. */
function drawTable(document: jsPDF, table: Table, top: number, bottom: number): Table["rows"] {
  const { title, x, columnWidths, rowHeight, lineStep, fontSize, rows } = table;
  const width = columnWidths.reduce((sum, column) => sum + column);
  setPen(document, 0.25);
  document.setFillColor(245, 245, 245).rect(x, top, width, bandHeight, "FD");
  setFont(document, 7, "bold");
  document.text(title, x + width / 2, top + 4.8, { align: "center" });
  let y = top + bandHeight;
  if (rows.length === 0) {
    setFont(document, 6);
    document.rect(x, y, width, 6).text("-", x + 2, y + 4);
  }

  setFont(document, fontSize);
  for (const [index, cells] of rows.entries()) {
    const height = heightOf(cells, table);
    if (index > 0 && y + height > bottom + 0.01) return rows.slice(index);
    let left = x;
    for (const [column, lines] of cells.entries()) {
      document.rect(left, y, columnWidths[column], height);
      for (const [number, line] of lines.entries()) {
        document.text(line, left + padding, y + 0.68 * rowHeight + number * lineStep);
      }
      left += columnWidths[column];
    }
    y += height;
  }
  return [];
}

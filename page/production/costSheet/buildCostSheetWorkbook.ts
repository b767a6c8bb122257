/*
 * Lays the cost report out as rows of one sheet: two headings, a blank row, the column titles, a
 * block for each supplier, the total and the notes on gaps. Rows are only ever appended, and the
 * length of the list gives both the merged ranges and the cell addresses in the formulas. Formulas
 * are stored with computed values, so a reader that does not calculate still shows amounts.
 */
import { type CellObject, type Range, utils, type WorkBook } from "@e965/xlsx";
import {
  type CostLine,
  costAmount,
  groupCostLinesBySupplier,
  type PricedJob,
} from "../../partlists/costs/costReport";

type Cell = CellObject | string | number | null;

const columns = [
  ["R. br.", 8],
  ["Stavka", 62],
  ["Dobavljač", 20],
  ["Šifra dobavljača / oznaka", 30],
  ["Količina", 17],
  ["Jed. cijena (€)", 19],
  ["Rabat (%)", 14],
  ["Iznos (€)", 20],
] as const;
/**
 * The formulas name columns E to H by letter, so a change in the order of `columns` must be
 * carried over to them.
 */
const amountColumn = columns.length - 1;
const quantityColumn = 4;
/** The library writes no alignment; this number format fills a text's cell from the left. */
const rightAligned = (text: string): Cell => ({ t: "s", v: text, z: "* @" });
const euro = '#,##0.00" €"';

/** The cost report as a workbook whose amounts and sums are formulas. */
export function buildCostSheetWorkbook({ lines, gaps }: PricedJob, projectName = ""): WorkBook {
  const rows: Cell[][] = [];
  const merges: Range[] = [];
  // Must run before the row is pushed: `rows.length` is then that row's index, counted from 0.
  const mergeNextRow = (lastColumn: number) =>
    merges.push({ s: { r: rows.length, c: 0 }, e: { r: rows.length, c: lastColumn } });
  const addHeading = (text: string) => {
    mergeNextRow(amountColumn);
    rows.push([text]);
  };
  // The label spans the first seven columns: one label cell and six empty ones put the sum in
  // column H.
  const addSum = (label: string, formula: string, value: number) => {
    mergeNextRow(amountColumn - 1);
    const gap = Array<Cell>(amountColumn - 1).fill(null);
    rows.push([rightAligned(label), ...gap, { t: "n", v: value, f: formula, z: euro }]);
  };

  addHeading("TROŠKOVNIK");
  addHeading(projectName);
  // These are rows 3 and 4. The project name takes row 2 even when empty, so the print title's
  // `$4` stays right.
  rows.push(
    [],
    columns.map(([title], index) => (index < quantityColumn ? title : rightAligned(title))),
  );

  const groups = groupCostLinesBySupplier(lines);
  const subtotalCells: string[] = [];
  let lineNumber = 0;
  for (const { supplier, rows: supplierLines, total, missing } of groups) {
    addHeading(supplier);
    // Formulas count rows from 1, so the next row to be pushed is number `rows.length + 1`.
    const firstRow = rows.length + 1;
    for (const line of supplierLines) rows.push(lineCells(line, ++lineNumber, rows.length + 1));
    const label = missing > 0 ? "MEĐUZBROJ POZNATIH STAVKI" : "MEĐUZBROJ";
    // Before the push, `rows.length` is the last line's row; after it, the subtotal's own. With
    // the supplier in row 5 and two lines, that gives `SUM(H6:H7)` and then H8.
    addSum(label, `SUM(H${firstRow}:H${rows.length})`, total);
    subtotalCells.push(`H${rows.length}`);
    rows.push([]);
  }
  // Adds the subtotals only, so no line counts twice. `SUM()` without arguments is not a valid
  // formula, hence "0".
  addSum(
    gaps.length === 0 ? "UKUPNO" : "UKUPNO POZNATE STAVKE",
    groups.length > 0 ? `SUM(${subtotalCells.join(",")})` : "0",
    groups.reduce((sum, { total }) => sum + total, 0),
  );
  gaps.forEach(addHeading);

  const sheet = utils.aoa_to_sheet(rows);
  sheet["!merges"] = merges;
  sheet["!cols"] = columns.map(([, characters]) => ({ wch: characters }));
  const workbook = utils.book_new(sheet, "Troškovnik");
  // Row 4 is printed at the top of every page.
  const headRow = { Name: "_xlnm.Print_Titles", Ref: "Troškovnik!$4:$4", Sheet: 0 };
  workbook.Workbook = { Names: [headRow] };
  return workbook;
}

/**
 * The cells must follow the order of `columns`; `row` is the sheet's row number, counted from 1,
 * on which the line will stand.
 */
function lineCells(line: CostLine, number: number, row: number): Cell[] {
  const { label, supplier, supplierCode, qty, unit, unitPrice, rabat } = line;
  const amount = costAmount(line);
  // A rabat of 20 is stored as 0.2 for the percent format. Without an amount the stored value is
  // empty text, as the formula gives without a price, and `SUM` skips text.
  return [
    { t: "n", v: number, z: "0_W" }, // "_W" leaves a letter's width before the label
    label,
    supplier,
    supplierCode,
    { t: "n", v: qty, z: `0.00" ${unit.replaceAll('"', "")}"` },
    unitPrice === null ? null : { t: "n", v: unitPrice, z: euro },
    { t: "n", v: rabat / 100, z: "0.00%" },
    {
      t: amount === null ? "s" : "n",
      v: amount ?? "",
      f: `IF(ISNUMBER(F${row}),E${row}*F${row}*(1-G${row}),"")`,
      z: euro,
    },
  ];
}

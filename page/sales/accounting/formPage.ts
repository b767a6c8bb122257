/*
 * Builds the HTML of the annual forms from strings, working outwards: cells are joined into rows,
 * rows go into a titled table, and the tables become the body of a printable A4 page. The cell
 * helpers escape their text, while the row, table and page helpers insert the markup they receive
 * unchanged. Text must therefore pass through a cell helper before it reaches them, and must not
 * be escaped beforehand, or it would be escaped twice.
 */
import { escapeHtml } from "../../shell/escapeHtml";
import { formatAmount } from "../../shell/numbers";
import { paperFontCss } from "../../shell/paperFontCss";
import type { Receipt, TaxYear, TradeProfile } from "./accountingRecords";

/** Markup shared by the two annual forms. Arguments are text unless their name says `html`. */

export interface AnnualData {
  year: number;
  oib: string;
  trade: TradeProfile;
  /**
   * Only the tax report reads this; the book of receipts prints without it.
   */
  taxYear: TaxYear;
  /** Those of the year, in order. */
  receipts: readonly Receipt[];
}

/**
 * The fixed table layout makes the column widths hold whatever the cells contain, so long words
 * have to break anywhere. Rows do not split between pages, and the sum row avoids starting a page
 * apart from the last receipt.
 */
const style = `
  ${paperFontCss}
  body { margin: 0 0.3mm; font: 9pt/1.25 "VT Paper", sans-serif; }
  h1 { margin: 3mm 0 1mm; font-size: 12pt; text-align: center; }
  p { margin: 0; }
  table { width: 100%; margin-top: 2.5mm; border-collapse: collapse; table-layout: fixed; }
  tr { break-inside: avoid; }
  th, td, caption { padding: 1mm 1.5mm; border: 0.5pt solid; overflow-wrap: anywhere; }
  caption { border-bottom: 0; background: #e6e6e6; font-size: 8.5pt; font-weight: bold; text-align: left; }
  th { font-size: 7.5pt; font-weight: normal; }
  th[scope="row"] { text-align: left; }
  .mark { font-weight: bold; text-align: right; }
  .unit { font-size: 8pt; text-align: right; }
  .amount { text-align: right; white-space: nowrap; }
  .fine { font-size: 7.5pt; }
  p.fine { margin-top: 1.5mm; }
  .centred { text-align: center; white-space: nowrap; }
  .sum > * { font-size: 9pt; font-weight: bold; }
  .sum { break-before: avoid; }
  .signature { display: flex; justify-content: space-between; margin-top: 14mm; font-size: 7.5pt; break-inside: avoid; }
  .signature > p { width: 65mm; padding-top: 1mm; border-top: 0.5pt solid; text-align: center; }`;

export function formPage(name: string, title: string, form: AnnualData, bodyHtml: string): string {
  // Ends at the content property, so that each margin box below can add its own text.
  const footer = `font: 7.5pt "VT Paper", sans-serif; content:`;
  return `<!doctype html><html lang="hr"><head><meta charset="utf-8"><title>${name} ${form.year}</title>
<style>
  @page {
    size: A4; margin: 12mm 14mm 16mm;
    @bottom-left { ${footer} "${name} ${form.year}. · OIB ${form.oib}"; }
    @bottom-right { ${footer} "Stranica " counter(page) " od " counter(pages); }
  }${style}
</style></head><body>
<p class="mark">Obrazac ${name}</p><h1>${escapeHtml(title)}</h1><p class="unit">iznosi u eurima i centima</p>
${bodyHtml}</body></html>`;
}

/** A heading over rows with these column widths in millimetres; the other columns share the rest. */
export function section(
  heading: string,
  widths: readonly (number | null)[],
  rowsHtml: string,
): string {
  // Widths of 84 and null give one column of 84 mm and one that takes what is left. An empty list
  // sets no widths, and the columns of the first row share the table evenly.
  const columns = widths.map((width) => (width ? `<col style="width:${width}mm">` : "<col>"));
  // An empty heading stays an empty string, so the table gets no caption.
  const caption = heading && `<caption>${escapeHtml(heading)}</caption>`;
  return `<table>${caption}<colgroup>${columns.join("")}</colgroup>${rowsHtml}</table>`;
}

export const row = (...cellsHtml: string[]): string => `<tr>${cellsHtml.join("")}</tr>`;

export const columnHeading = (text: string): string => `<th>${escapeHtml(text)}</th>`;

export const rowHeading = (text: string): string => `<th scope="row">${escapeHtml(text)}</th>`;

export const textCell = (text: string): string => `<td>${escapeHtml(text)}</td>`;

export const finePrint = (tag: "td" | "p", text: string): string =>
  `<${tag} class="fine">${escapeHtml(text)}</${tag}>`;

/** An empty cell keeps the height of a line, for writing by hand. */
export const centredCell = (text: string): string =>
  `<td class="centred">${escapeHtml(text) || "&nbsp;"}</td>`;

/**
 * Undefined leaves the cell blank, while zero is printed as an amount. Callers pass this function
 * straight to map, so a second parameter would receive the index.
 */
export const amountCell = (cents?: number): string =>
  `<td class="amount">${cents === undefined ? "&nbsp;" : formatAmount(cents / 100)}</td>`;

/** One row for each label. */
export const textRows = (texts: Record<string, string>): string =>
  Object.entries(texts)
    .map(([label, text]) => row(rowHeading(label), textCell(text)))
    .join("");

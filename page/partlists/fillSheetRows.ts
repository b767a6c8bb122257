import { escapeSheetXml } from "../hardware/partText";

/** Values of one worksheet row by column letter; a missing or empty one leaves an empty cell. */
export type SheetRow = Readonly<Record<string, string | number | undefined>>;

export interface SheetRange {
  firstRow: number;
  lastRow: number;
  lastColumn: string;
}

/**
 * Writes rows into the existing cells of a worksheet. Cells keep their style and lose what the
 * template held; everything outside the range stays as it is.
 */
export function fillSheetRows(
  xml: string,
  rows: readonly SheetRow[],
  { firstRow, lastRow, lastColumn }: SheetRange,
): string {
  return xml.replace(
    /(<row\b[^>]*?\br="(\d+)"[^>]*(?<!\/)>)([\s\S]*?)(?=<\/row>)/g,
    (whole, start: string, number: string, cells: string) => {
      const row = Number(number);
      if (row < firstRow || row > lastRow) return whole;
      const values = rows[row - firstRow] ?? {};
      return start + fillCells(cells, values, lastColumn);
    },
  );
}

function fillCells(cells: string, values: SheetRow, lastColumn: string): string {
  return cells.replace(
    /<c\b([^>]*?)(?:\/>|(?<!\/)>[\s\S]*?<\/c>)/g,
    (whole, attributes: string) => {
      const reference = /\br="([A-Z])(\d+)"/.exec(attributes);
      if (!reference || reference[1] > lastColumn) return whole;
      const style = /\bs="\d+"/.exec(attributes)?.[0];
      const start = `<c r="${reference[1]}${reference[2]}"${style ? ` ${style}` : ""}`;
      return cellXml(start, values[reference[1]]);
    },
  );
}

/** Other characters make the whole sheet unreadable. */
const forbiddenInXml = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu;

function cellXml(start: string, value: string | number | undefined): string {
  if (value === undefined || value === "") return `${start}/>`;
  if (typeof value === "number") return `${start}><v>${value}</v></c>`;
  const text = escapeSheetXml(value.replace(forbiddenInXml, ""));
  return `${start} t="inlineStr"><is><t xml:space="preserve">${text}</t></is></c>`;
}

import { read, utils } from "@e965/xlsx";
import type { KpdClass } from "./kpdSearch";

const refusal = "U datoteci nema KPD šifri. Odaberi tablicu KPD 2025 iz aplikacije KLASUS.";

/** Reads the statistics office's spreadsheet, or a JSON list of pairs. Sorted, each code once. */
export function readKpdTable(bytes: Uint8Array): KpdClass[] {
  let rows: unknown[][];
  try {
    const text = new TextDecoder().decode(bytes).trimStart();
    rows = text.startsWith("[") ? JSON.parse(text).filter(Array.isArray) : spreadsheetRows(bytes);
  } catch (error) {
    throw new Error(refusal, { cause: error });
  }
  const names = new Map<string, string>();
  for (const [fullCode, name] of rows) {
    // The spreadsheet puts the section's letter in front, and lists the levels above the classes too.
    const code = /^[A-Z]?(\d\d\.\d\d\.\d\d)$/.exec(String(fullCode).trim())?.[1];
    if (code && typeof name === "string") names.set(code, name.replace(/\s+/g, " ").trim());
  }
  if (names.size === 0) throw new Error(refusal);
  return [...names].sort(([a], [b]) => a.localeCompare(b));
}

/** The headings are below several rows of titles. */
function spreadsheetRows(bytes: Uint8Array): unknown[][] {
  const [sheet] = Object.values(read(bytes, { type: "array" }).Sheets);
  const rows = utils.sheet_to_json<unknown[]>(sheet, { header: 1 });
  const columnOf = (heading: string) =>
    rows
      .map((row) => row.findIndex((cell) => String(cell).trim() === heading))
      .find((column) => column >= 0) ?? -1;
  const [code, name] = [columnOf("Potpuna šifra"), columnOf("Hrv6")];
  return rows.map((row) => [row[code], row[name]]);
}

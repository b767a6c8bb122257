import { read } from "@e965/xlsx";
import { verifiedArchive } from "../../materials/database/verifiedArchive";
import type { KpdClass } from "./kpdSearch";

/** The office's table has a few megabytes, and the host does nothing else while it reads one. */
const maxTableBytes = 30_000_000;

const refusal = "U datoteci nema KPD šifri. Odaberi tablicu KPD 2025 iz aplikacije KLASUS.";

/** Reads the statistics office's spreadsheet, or a JSON list of pairs. Sorted, each code once. */
export function readKpdTable(bytes: Uint8Array): KpdClass[] {
  const verified = verifiedArchive(bytes, maxTableBytes);
  let rows: unknown[][];
  try {
    const text = new TextDecoder().decode(verified).trimStart();
    rows = text.startsWith("[")
      ? JSON.parse(text).filter(Array.isArray)
      : spreadsheetRows(verified);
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
  const [sheet] = Object.values(read(bytes, { type: "array", dense: true }).Sheets);
  // Without gaps: the range that a file claims may span a million rows.
  const rows = (sheet["!data"] ?? []).filter(Boolean);
  const columnOf = (heading: string) =>
    rows
      .map((row) => row.findIndex((cell) => String(cell?.v).trim() === heading))
      .find((column) => column >= 0) ?? -1;
  const [code, name] = [columnOf("Potpuna šifra"), columnOf("Hrv6")];
  return rows.map((row) => [row[code]?.v, row[name]?.v]);
}

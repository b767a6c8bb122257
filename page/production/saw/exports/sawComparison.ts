/*
 * Wraps the text of a chosen SAW file in an export that parses it, compares it with the current
 * layout and saves the result as JSON. Parsing waits until `write`, so a malformed file fails
 * there and not when the export is created.
 */
import { compareWithSawFile } from "../compareWithSawFile";
import { readSawFile } from "../readSawFile";
import type { SawFile } from "../sawExport";

/** The comparison of the layout with the text of a SAW file that the user chose. */
export const sawComparison = (sawText: string): SawFile => ({
  kind: "json",
  fileName: (project) => `${project}-USPOREDBA-SAW.json`,
  failure: "SAW usporedba nije uspjela",
  withoutLayout: "Prvo optimiziraj ili učitaj VT raspored.",
  write(layout) {
    const comparison = compareWithSawFile(layout, readSawFile(sawText));
    const text = JSON.stringify(comparison, null, 2);
    const { partsMatch, sheetFormatsMatch } = comparison;
    // A difference isn't an error: the same JSON is saved either way, and the warning only tells
    // which half disagrees.
    if (partsMatch && sheetFormatsMatch) return { text };
    const parts = partsMatch ? "svi komadi odgovaraju" : "različiti komadi/količine";
    const formats = sheetFormatsMatch ? "format ploča odgovara" : "format ploča se razlikuje";
    return {
      text,
      warning: `SAW usporedba spremljena: ${parts}, ${formats}. PTN3 nije dekodiran.`,
    };
  },
});

/*
 * Tells whether a saw file describes the same parts and board sizes as a layout. Pieces and file
 * parts are tallied in one map under a key of name and size, and entries with unequal tallies
 * become the differences. Sheets are checked separately against the set of board sizes in the
 * file. Both checks use the same size key, which puts the shorter side first.
 */
import type { SawFileData } from "./readSawFile";
import type { SawInterchange } from "./sawInterchange";

export interface SawReferenceComparison {
  schema: "veltrano-saw-reference-comparison";
  version: 1;
  source: string;
  vtSheets: number;
  /**
   * Counts the file's patterns as listed; it is reported beside `vtSheets` but not compared with
   * it.
   */
  sawPatternEntries: number;
  vtPieces: number;
  sawPieces: number;
  /** Ids of the sheets whose format the file has no board for. */
  mismatchedSheets: string[];
  /** Parts whose count in the layout (`vt`) is not that in the file (`saw`). */
  differences: { key: string; vt: number; saw: number }[];
  partsMatch: boolean;
  sheetFormatsMatch: boolean;
  patterns: { number: number; format: string; ptn3: string }[];
  positionsComparable: false;
  machineReady: false;
  note: string;
}

/** Compares parts and board formats, however they are turned. Cut positions are not compared. */
export function compareWithSawFile(
  { sheets, pieces }: SawInterchange,
  { boards, parts, patterns }: SawFileData,
): SawReferenceComparison {
  // An empty layout is refused, since it would otherwise yield a report with nothing to compare.
  if (sheets.length === 0 || pieces.length === 0) {
    throw new Error("Najprije napravi VT krojnu shemu");
  }
  const counts = new Map<string, SawReferenceComparison["differences"][number]>();
  // Returns the entry held in the map, so that the callers' `+=` changes the stored tally.
  const countOf = (name: string, a: number, b: number) => {
    const key = `${name}|${sizeKey(a, b)}`;
    const count = counts.get(key) ?? { key, vt: 0, saw: 0 };
    counts.set(key, count);
    return count;
  };
  for (const { name, width, height } of pieces) countOf(name, width, height).vt += 1;
  for (const { name, length, width, quantity } of parts) {
    countOf(name, length, width).saw += quantity;
  }
  // Map keys are unique, so the sort needs no case for equal keys. Comparing with `<` keeps the
  // order the same in every locale.
  const differences = [...counts.values()]
    .filter(({ vt, saw }) => vt !== saw)
    .sort((a, b) => (a.key < b.key ? -1 : 1));

  const formats = new Set(boards.map(({ length, width }) => sizeKey(length, width)));
  // Works in one direction: a board in the file that no sheet uses is not reported.
  const mismatchedSheets = sheets
    .filter(({ stockWidth, stockHeight }) => !formats.has(sizeKey(stockWidth, stockHeight)))
    .map(({ sheetId }) => sheetId);

  return {
    schema: "veltrano-saw-reference-comparison",
    version: 1,
    source: "SAW BRD2/PNL2/PTN2/PTNR/PTN3",
    vtSheets: sheets.length,
    sawPatternEntries: patterns.length,
    vtPieces: pieces.length,
    sawPieces: parts.reduce((sum, { quantity }) => sum + quantity, 0),
    mismatchedSheets,
    differences,
    partsMatch: differences.length === 0,
    sheetFormatsMatch: mismatchedSheets.length === 0,
    patterns: patterns.map(({ format, pattern }, index) => ({
      number: index + 1,
      format,
      ptn3: pattern,
    })),
    positionsComparable: false,
    machineReady: false,
    note: "Usporedba komada i formata je pouzdana. PTN3 nije dekodiran; isti broj ploča ne dokazuje jednak redoslijed rezova.",
  };
}

/**
 * 720 x 560 and 560 x 720 both give `560.000x720.000`. The three decimals also absorb tiny
 * rounding remainders that would otherwise split one size into two.
 */
const sizeKey = (a: number, b: number) =>
  `${Math.min(a, b).toFixed(3)}x${Math.max(a, b).toFixed(3)}`;

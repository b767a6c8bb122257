/*
 * Reads boards, parts and patterns from the text of a SAW file and refuses a file whose data is
 * incomplete or inconsistent. One pass over the lines fills the three lists and ignores other
 * records. The checks follow afterwards, since part numbers can be judged only against the full
 * part list. PTNR patterns are parsed for their part numbers; PTN3 text is passed on undecoded.
 */
import { hasBalancedBrackets } from "./ptn3Pattern";

/** The boards, parts and pattern texts of a SAW file, in the file's order. */
export interface SawFileData {
  boards: { code: string; length: number; width: number; thickness: number; material: string }[];
  /** Patterns refer to a part by its position here, from 1. */
  parts: {
    name: string;
    material: string;
    length: number;
    width: number;
    quantity: number;
    grain: number;
  }[];
  patterns: { header: string; pattern: string; format: "PTN3" | "PTNR" }[];
}

export function readSawFile(text: string): SawFileData {
  const data = readRecords(text);
  const { boards, parts, patterns } = data;
  if (boards.length === 0 || parts.length === 0) throw new Error("SAW nema BRD2 i PNL2 podatke");
  // An empty text is what `readRecords` leaves when no pattern record followed the header.
  if (patterns.some(({ pattern }) => pattern === "")) {
    throw new Error("SAW ima PTN2 bez PTNR/PTN3 zapisa");
  }
  for (const { pattern, format } of patterns) {
    if (format === "PTNR" && parsePtnrPattern(pattern).some((number) => number > parts.length)) {
      throw new Error("PTNR: oznaka komada izvan PNL2 raspona");
    }
  }
  const measures = [
    ...boards.flatMap(({ length, width }) => [length, width]),
    ...parts.flatMap(({ length, width, quantity }) => [length, width, quantity]),
  ];
  // A missing field was read as 0 and a non-numeric one as NaN; both fail here.
  if (!measures.every((value) => value > 0 && Number.isFinite(value))) {
    throw new Error("SAW ima neispravne dimenzije ili količine");
  }
  return data;
}

function readRecords(file: string): SawFileData {
  const data: SawFileData = { boards: [], parts: [], patterns: [] };
  // Trimming also removes carriage returns and the byte-order mark.
  for (const line of file.split("\n").map((line) => line.trim())) {
    const fields = line.split(",");
    const text = (index: number) => fields[index] ?? "";
    const number = (index: number) => Number(text(index));
    const [record] = fields;
    if (record === "BRD2") {
      data.boards.push({
        code: text(1),
        length: number(2),
        width: number(3),
        thickness: number(6),
        material: text(7),
      });
    } else if (record === "PNL2") {
      data.parts.push({
        name: text(1),
        material: text(2),
        length: number(3),
        width: number(4),
        quantity: number(5),
        grain: number(6),
      });
    } else if (record === "PTN2") {
      data.patterns.push({ header: line, pattern: "", format: "PTN3" });
    } else if (record === "PTN3" || record === "PTNR") {
      // A pattern belongs to the latest PTN2 line, whose provisional text and format it replaces,
      // so the order of lines matters.
      const entry = data.patterns.at(-1);
      if (!entry) throw new Error(`${record} bez PTN2`);
      // The pattern contains commas itself, so the split fields are joined again.
      entry.pattern = fields.slice(1).join(",");
      entry.format = record;
    }
  }
  return data;
}

/** The part numbers in a PTNR pattern. Decimals and numbers after "+", "-" or "*" are sizes or counts. */
export function parsePtnrPattern(text: string): number[] {
  const pattern = text.trim();
  if (!/^[\d\s(),!+.*/-]+$/.test(pattern)) throw new Error("PTNR: nedopušten znak");
  if (!hasBalancedBrackets(pattern)) throw new Error("PTNR: nezatvorene zagrade");
  // The lookbehind keeps a match from starting inside a number or its decimals. "1,(2)+12.5*3"
  // gives 1 and 2: 12.5 and 3 follow a sign and are dropped.
  const numbers = [...pattern.matchAll(/([+*-]\s*)?(?<![\d.])(\d+)(\.\d*)?/g)]
    .filter(([, sign, , decimals]) => !sign && !decimals)
    .map(([, , digits]) => Number(digits));
  if (numbers.length === 0 || numbers.includes(0)) throw new Error("PTNR: nedostaju oznake komada");
  return numbers;
}

import type { PartLine } from "../elements/partListRecords";
import { decorLibrary } from "../materials/decors/decorLibrary";
import { writtenThicknessMm } from "../materials/materialText";
import { escapeHtml } from "../shell/escapeHtml";

/** Reads the short Croatian texts of a part list: decor, thickness, tape and grain. */

const shortCode = /\b[A-Z]\d{3,4}(?:[\s_-]+[A-Z]{1,3}\d{1,2})?/i;

/** First code such as "W960 ST7" in a text, in capitals; a surface without digits is left out. */
export function extractDecorCode(text: string): string {
  return shortCode.exec(text)?.[0].toUpperCase() ?? "";
}

/** "W960" of "W960 ST7". */
function decorBaseCode(text: string): string {
  return /^[A-Z]\d{3,4}/.exec(extractDecorCode(text))?.[0] ?? "";
}

interface NamedDecor {
  code: string;
  /** The whole code identifies the decor: "U11026 HG" differs from "U11027 HG". */
  whole: boolean;
}

const wordsOf = (text: string) => text.toUpperCase().replace(/_/g, " ").trim().split(/\s+/);

const libraryCodes = new Map<string, string>();
let longestCode = 0;
for (const { code } of decorLibrary) {
  for (const name of [code, code.replace(/^[^·]*·\s*/, "")]) {
    const words = wordsOf(name);
    if (!libraryCodes.has(words.join(" "))) libraryCodes.set(words.join(" "), code);
    longestCode = Math.max(longestCode, words.length);
  }
}

/** The longest library code that occurs in the text, with or without its supplier's prefix. */
function findLibraryCode(text: string): string | null {
  const words = wordsOf(text.replace(/[;,]/g, " "));
  let found = "";
  for (let start = 0; start < words.length; start += 1) {
    for (let end = start + 1; end <= Math.min(words.length, start + longestCode); end += 1) {
      const group = words.slice(start, end).join(" ");
      if (group.length > found.length && libraryCodes.has(group)) found = group;
    }
  }
  return libraryCodes.get(found) ?? null;
}

function findDecorInText(text: string): NamedDecor {
  const libraryCode = findLibraryCode(text);
  if (libraryCode !== null) {
    const bare = libraryCode.replace(/^[^·]*·\s*/, "");
    // EGGER's codes: boards and tapes of one number go together whatever their surface.
    return /^[WUFH]\d{3,4}(?!\d)/.test(bare)
      ? { code: extractDecorCode(bare), whole: false }
      : { code: libraryCode, whole: true };
  }
  const longCode = /\b[A-Za-z]\d{5}(?!\d)(?:[ _-]+[A-Z]{2}(?:\/[A-Z]{2})?\b)?/.exec(text)?.[0];
  return longCode
    ? { code: longCode.toUpperCase(), whole: true }
    : { code: extractDecorCode(text), whole: false };
}

/** The decor that a material or an edge note names, as lists and labels write it; empty when none. */
export function recogniseDecor(text: string): string {
  return findDecorInText(text).code;
}

function isSameDecor(a: string, b: string): boolean {
  const [first, second] = [findDecorInText(a), findDecorInText(b)];
  return first.whole || second.whole
    ? first.code === second.code
    : decorBaseCode(first.code) === decorBaseCode(second.code);
}

/** "ABS 1", "MEL 0,4" or, for a tape of another decor than the board, "ABS 2 U702". */
function formatTapeLabel(thickness: number, tapeDecor: string, boardMaterial: string): string {
  const size = String(thickness).replace(".", ",");
  const label = `${thickness <= 0.5 ? "MEL" : "ABS"} ${size}`;
  if (tapeDecor === "" || isSameDecor(tapeDecor, boardMaterial)) return label;
  return `${label} ${recogniseDecor(tapeDecor) || tapeDecor}`;
}

/** Label of the tape that a piece of an edge note names; empty when it states no thickness. */
export function edgeTapeLabel(tapeText: string, boardMaterial: string, fallbackDecor = ""): string {
  const thickness = writtenThicknessMm(tapeText);
  if (!thickness) return "";
  return formatTapeLabel(thickness, recogniseDecor(tapeText) || fallbackDecor, boardMaterial);
}

/** Letter of a tape in the cutting list: A and M in the board's decor, D and E in another one. */
export function edgeBandCodeLetter(tapeLabel: string): "A" | "D" | "M" | "E" | "" {
  const label = tapeLabel.toUpperCase();
  const tape = /\b(?:ABS|MEL)\s+\d+(?:[.,]\d*)?/.exec(label);
  const rest = tape ? label.slice(tape.index + tape[0].length) : "";
  const ownDecor = rest.replace(/^\s*MM\b/, "").trim() !== "";
  if (/\bABS\b/.test(label)) return ownDecor ? "D" : "A";
  if (/\bMEL\b|MELAMIN/.test(label)) return ownDecor ? "E" : "M";
  return "";
}

interface GrainAxes {
  /** Size along the grain. */
  first: number;
  second: number;
  firstAxis: "w" | "h";
}

/** The cut sizes in grain order; parts that lie have their grain along the width. */
export function partGrainAxes({
  name,
  grain,
  w,
  h,
}: Pick<PartLine, "name" | "grain" | "w" | "h">): GrainAxes {
  const lies = grain ? grain === "Vodoravno" : /pod|strop|veznik|polic|dno ladice/i.test(name);
  return lies ? { first: w, second: h, firstAxis: "w" } : { first: h, second: w, firstAxis: "h" };
}

/** 18 of "W960 ST7 18 mm", 0 without a thickness. */
export function materialThicknessMm(material: string): number {
  return Number(/(\d+(?:[.,]\d+)?) mm/.exec(material)?.[1].replace(",", ".") ?? 0);
}

export function escapeSheetXml(value: unknown): string {
  return escapeHtml(value).replaceAll("'", "&apos;");
}

/** An element code in a file name: unlike `safeFileName` it keeps Croatian letters. */
export function safeFileNamePart(text: string): string {
  return text.replace(/[^a-zA-Z0-9čćžšđČĆŽŠĐ_-]+/g, "-");
}

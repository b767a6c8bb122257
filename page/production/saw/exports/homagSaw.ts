/*
 * Writes a layout as the text of a CADmatic saw program. Materials are first renamed so that each
 * has one board size, then equal pieces are gathered into numbered parts, and each sheet is turned
 * into a pattern that refers to those numbers. Boards and parts are referred to by position, so
 * the order of their lines must agree with the numbers used in the patterns. Unplaced pieces,
 * mixed settings within a material or a pattern that fails its checks stop the export with an
 * error.
 */
import { errorText } from "../../../shell/errorText";
import { piecesOn } from "../guillotinePlan";
import { type OrientedBoard, orientBoardForSaw } from "../orientBoardForSaw";
import { buildPtn3Pattern, validatePtn3Pattern } from "../ptn3Pattern";
import { matchReferenceHodogram, type ReferenceHodogram } from "../referenceHodogram";
import type { SawExport } from "../sawExport";
import type { SawInterchange, SawPiece, SawSheet } from "../sawInterchange";

/**
 * One list serves both as the type and as the check at run time.
 */
export const cadmaticProfiles = ["CAD3", "CAD3R", "CAD4", "CAD5"] as const;
export type CadmaticProfile = (typeof cadmaticProfiles)[number];

export interface HomagSawProgram {
  text: string;
  patterns: number;
  /**
   * One entry for each sheet, in sheet order, with null where no reference matched.
   */
  referenceHodograms: (ReferenceHodogram | null)[];
  verified: false;
  warning: string;
}

/** Of a material or a part, in characters. */
const longestName = 50;

interface Part {
  number: number;
  /**
   * The first of the equal pieces, which stands for them all.
   */
  piece: SawPiece;
  quantity: number;
}

export const homagSaw: SawExport = {
  control: "exportSawPtnr",
  label: "HOMAG / HOLZMA (.saw)",
  kind: "program",
  // The saw's control shows 20 characters.
  fileName: (project) => `${project.slice(0, 20)}.saw`,
  failure: "PTNR proba nije uspjela",
  write: (layout, options) => ({ text: writeHomagSaw(layout, options).text }),
};

/** A trial program for CADmatic: boards, parts, and for every sheet a pattern of straight strips. */
export function writeHomagSaw(
  interchange: SawInterchange,
  { profile = "CAD4" }: { profile?: CadmaticProfile } = {},
): HomagSawProgram {
  const { unplaced, projectName } = interchange;
  // Must come first: parts, boards and patterns below all rely on the new material names.
  const { sheets, pieces } = nameMaterialsBySize(interchange);
  if (!cadmaticProfiles.includes(profile)) throw new Error("HOMAG: nepoznati CADmatic profil");
  if (sheets.length === 0 || unplaced.length > 0) throw new Error("HOMAG: nepotpun raspored");

  const { parts, partNumbers } = numberParts(pieces);
  // A material's place in this list, counted from 1, is its number in the PTN2 lines. The board
  // lines are made from the same list and so keep that order.
  const materials = [...new Set(sheets.map(({ material }) => material))];
  const referenceHodograms = sheets.map((sheet) =>
    matchReferenceHodogram(sheet, piecesOn(sheet, pieces)),
  );
  const patterns = sheets.map((sheet, index) => {
    const board = orientBoardForSaw(sheet, piecesOn(sheet, pieces));
    const text = patternOf(board, partNumbers);
    const { pattern } = validatePtn3Pattern(text);
    if (referenceHodograms[index]) checkReferencePattern(pattern);
    // The slash after the last strip would leave an empty segment. `3,4/5/` counts as two segments
    // and three entries.
    const segments = pattern.split("/").filter((segment) => segment !== "");
    const entries = segments.flatMap((segment) => segment.split(","));
    const material = materials.indexOf(sheet.material) + 1;
    const turned = board.rotateBoard ? "1" : "";
    const ending = profile === "CAD5" ? ",,2" : "";
    return [
      `PTN2,${material},${turned},1,1,0:00,0:00,${segments.length},${entries.length},0,0${ending}`,
      `PTN3,${pattern}`,
    ];
  });

  const boards = materials.map((material) =>
    boardLines(sheets.filter((sheet) => sheet.material === material)),
  );
  const project = sawText(projectName, 20);
  // Part lines carry no number of their own, so they must stay in the order in which the parts
  // were numbered.
  const lines = [
    "1,0",
    "",
    `BRD1,${project}`,
    ...boards.map(({ board }) => board),
    "",
    `PNL1,${project}`,
    ...parts.map(partLine),
    "",
    ...boards.map(({ material }) => material),
    "",
    ...patterns.flat(),
    "",
    "INFO1,,,,",
    "", // the last line ends too
  ];
  return {
    text: lines.join("\r\n"),
    patterns: patterns.length,
    referenceHodograms,
    verified: false,
    warning:
      "Probni HOMAG SAW: provjeren je samo dvostupanjski PTN3 raspored; strojna kompatibilnost i recut nisu potvrđeni.",
  };
}

/**
 * The saw's patterns have two stages of cuts; for a layout with three, the error message names the
 * alternative.
 */
function patternOf(board: OrientedBoard, partNumbers: ReadonlyMap<string, number>): string {
  const { sheet, pieces } = board;
  try {
    return buildPtn3Pattern(sheet, pieces, partNumbers, board);
  } catch (cause) {
    // Only a three-stage layout gets the advice to change the setting; other errors pass through
    // unchanged. The original error stays attached as the cause.
    if (!sheet.layoutStrategy.includes("3 faze")) throw cause;
    throw new Error(
      `${errorText(cause)} Materijal ${sheet.material} složen je u tri faze rezanja. ` +
        "U Postavkama odaberi „Jednostavnije rezanje” i klikni Optimiziraj.",
      { cause },
    );
  }
}

/**
 * The saw knows one board size for each material. Two suppliers' boards of one material become two
 * materials, with their sizes in their names.
 */
function nameMaterialsBySize({ sheets, pieces }: SawInterchange) {
  const sizeOf = ({ stockWidth, stockHeight }: SawSheet) => `${stockWidth}x${stockHeight}`;
  const named = sheets.map((sheet) => {
    const alike = sheets.filter(({ material }) => material === sheet.material);
    // Sizes are compared as written, so 2800x2070 and 2070x2800 count as two. A material with a
    // single size keeps its name.
    if (alike.every((other) => sizeOf(other) === sizeOf(sheet))) return sheet;
    const ending = ` ${sizeOf(sheet)}`;
    return {
      ...sheet,
      material: sheet.material.slice(0, longestName - ending.length) + ending,
    };
  });
  // Pieces take the name from the sheet they lie on, so each piece's `sheetId` must be among the
  // sheets.
  const materials = new Map(named.map(({ sheetId, material }) => [sheetId, material]));
  return {
    sheets: named,
    pieces: pieces.map((piece) => ({ ...piece, material: materials.get(piece.sheetId)! })),
  };
}

/** Equal pieces are one part; the saw knows parts by their number. */
function numberParts(pieces: readonly SawPiece[]) {
  const parts = new Map<string, Part>();
  const partNumbers = new Map<string, number>();
  for (const piece of pieces) {
    const { name, material, width, height, grain } = piece;
    // JSON keeps the fields apart even if a name contains a comma. Width and height are not
    // interchangeable here: 720 x 560 and 560 x 720 become two parts.
    const key = JSON.stringify([name, material, width, height, grain]);
    // A new part gets the next free number, so numbers run from 1 without gaps, in the order of
    // the map.
    const part = parts.get(key) ?? { number: parts.size + 1, piece, quantity: 0 };
    part.quantity += 1;
    parts.set(key, part);
    partNumbers.set(piece.pieceId, part.number);
  }
  return { parts: [...parts.values()], partNumbers };
}

function partLine({ piece, quantity }: Part): string {
  const { name, material, width, height } = piece;
  const texts = `${sawText(name, longestName)},${sawText(material, longestName)}`;
  return `PNL2,${texts},${width},${height},${quantity},0,,,,,1,${width},${height}`;
}

/** The board and material lines of one material, whose sheets must all be alike. */
function boardLines(sheets: readonly SawSheet[]): { board: string; material: string } {
  // The list must not be empty; the caller filters by a material taken from the sheets themselves,
  // so there is at least one.
  const [{ material, stockWidth, stockHeight, thickness, kerf, trim }] = sheets as [SawSheet];
  if (!thickness) throw new Error("HOMAG: nije poznata debljina materijala");
  const settingsOf = (sheet: SawSheet) => [sheet.thickness, sheet.kerf, sheet.trim].join();
  // One line holds the thickness, kerf and trim for the whole material, so sheets that differ in
  // any of them cannot share it.
  if (sheets.some((sheet) => settingsOf(sheet) !== settingsOf(sheets[0]!))) {
    throw new Error(`HOMAG: neujednačeni parametri materijala ${material}`);
  }
  const name = sawText(material, longestName);
  return {
    board: `BRD2,${name}/01,${stockWidth},${stockHeight},${sheets.length},0,${thickness},${name},`,
    material: `MAT2,${name},${name},${thickness},0,1,${kerf},${kerf},${kerf},,,,${trim},${trim},${trim},${trim},,,,`,
  };
}

/** The sheet with confirmed cuts has two strips of seven pieces, three of them cut once more. */
function checkReferencePattern(pattern: string): void {
  const strips = pattern.split("/").filter((strip) => strip !== "");
  const entries = strips.flatMap((strip) => strip.split(",")).filter((entry) => /\d/.test(entry));
  const recuts = entries.filter((entry) => entry.startsWith("("));
  // `1,(2),3/(4),5,6,(7)/` would pass this count: two strips, seven entries with a digit, three of
  // them opening with a bracket.
  if (strips.length !== 2 || entries.length !== 7 || recuts.length !== 3) {
    throw new Error("HOMAG: PTN3 nije usklađen s potvrđenim hodogramom 15 rezova");
  }
}

/** Printable ASCII without commas: the saw's control reads nothing else. */
function sawText(text: string, length: number): string {
  // Accents are split off and dropped before other characters become `_`, or each accent would
  // leave one behind. `Čelo, đ 18` becomes `Celo  _ 18`: `đ` has no accent to split off, and the
  // comma turns into a second space. Commas need their own step because they are printable ASCII,
  // yet they separate the fields of a line.
  return text
    .normalize("NFKD")
    .replace(/[\u0300-\u036f]/g, "")
    .replace(/[^ -~]/g, "_")
    .replace(/,/g, " ")
    .trim()
    .slice(0, length);
}

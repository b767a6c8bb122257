/*
 * Turns the certificate rows of the solver's chosen answer into sheets with their pieces, cut tree
 * and utilisation. The rows are in solver units and are divided by the job's scale, while the
 * job's own sizes are used as millimetres. The placed pieces are counted against the job's copies
 * before anything is returned, so an incomplete answer ends in an error and not in a short plan.
 */
import { threeDecimals } from "../../shell/arithmetic";
import type {
  CutSheet,
  CutTreeNode,
  CuttingPiece,
  CuttingResult,
  Placement,
} from "./cuttingRecords";
import type { CuttingJob, CuttingStrategy, SolverCandidate } from "./optimizeCutting";
import { type CertificateRow, copiesOf, isPieceRow, type SolverAnswer } from "./solverAnswer";

/** Converts the chosen answer into sheets in millimetres. Throws unless every piece lies on one. */
export function cuttingResult(
  job: CuttingJob,
  { answer, rows, stages }: SolverCandidate,
  strategy: CuttingStrategy,
): CuttingResult {
  const { group, copies, width, height, kerf, trim, scale } = job;
  // At a scale of 10, 10132 units become 1013.2 mm.
  const millimetres = (units: string | undefined) => threeDecimals(Number(units) / scale);
  const sheets = new Map<number, CutSheet>();
  for (const row of rows) {
    // Plates count from 0 in the rows and from 1 in the layout.
    const index = Number(row.PLATE_ID) + 1;
    const sheet = sheets.get(index) ?? emptySheet(index, width, height, trim);
    sheets.set(index, sheet);
    const rectangle = {
      x: millimetres(row.X),
      y: millimetres(row.Y),
      w: millimetres(row.WIDTH),
      h: millimetres(row.HEIGHT),
    };
    sheet.cutTree.push(treeNode(row, rectangle));
    // For a piece, TYPE is its position in `copies`. Rests and rectangles that are cut further
    // have negative types and stay in the tree only.
    const piece = isPieceRow(row) ? copies[Number(row.TYPE)] : undefined;
    if (!piece) continue;
    for (let copy = 0; copy < copiesOf(row); copy += 1) {
      sheet.placements.push(placePiece(piece, rectangle));
      sheet.usedArea += rectangle.w * rectangle.h;
    }
  }
  // Sheets without a piece are dropped and the others keep their index, so positions in the array
  // and indexes can differ.
  const filled = [...sheets.values()]
    .filter(({ placements }) => placements.length > 0)
    .sort((a, b) => a.index - b.index);
  for (const sheet of filled) sheet.utilization = (100 * sheet.usedArea) / sheet.usableArea;

  const placed = filled.reduce((sum, { placements }) => sum + placements.length, 0);
  if (placed !== copies.length) {
    throw new Error(`Nepotpuni rezultat: ${placed}/${copies.length} komada (${group.material}).`);
  }
  return {
    sheetWidth: width,
    sheetHeight: height,
    kerf,
    trim,
    sheets: filled,
    unplaced: [],
    strategy: `PackingSolver WASM (${strategy}; ${stages} faze)`,
    certificate: certificateInMillimetres(answer, rows, scale),
  };
}

/**
 * The trim comes off all four sides: 2800 × 2070 with 10 mm leaves 2780 × 2050.
 */
const emptySheet = (index: number, width: number, height: number, trim: number): CutSheet => ({
  index,
  width,
  height,
  placements: [],
  cutTree: [],
  usedArea: 0,
  usableArea: (width - 2 * trim) * (height - 2 * trim),
  utilization: 0,
});

type Rectangle = Pick<Placement, "x" | "y" | "w" | "h">;

/**
 * An empty PARENT becomes null. The fields are texts, so a parent "0" is kept as node 0.
 */
const treeNode = (row: CertificateRow, rectangle: Rectangle): CutTreeNode => ({
  node: Number(row.NODE_ID),
  parent: row.PARENT ? Number(row.PARENT) : null,
  cut: Number(row.CUT),
  type: Number(row.TYPE),
  ...rectangle,
});

function placePiece(piece: CuttingPiece, rectangle: Rectangle): Placement {
  const { first, second } = piece;
  // A 720 × 560 piece that takes w 560 and h 720 is rotated. A square one counts as not rotated,
  // as its sizes can't tell.
  const rotated = first !== second && rectangle.w === second && rectangle.h === first;
  return { ...piece, ...rectangle, rotated };
}

/**
 * Keeps the header's columns and their order, and divides just the four lengths by the scale.
 */
function certificateInMillimetres(
  { certificate }: SolverAnswer,
  rows: readonly CertificateRow[],
  scale: number,
): string {
  const header = certificate.trim().split(/\r?\n/)[0]!;
  const lengths = new Set(["X", "Y", "WIDTH", "HEIGHT"]);
  const lines = rows.map((row) =>
    header
      .split(",")
      .map((column) =>
        lengths.has(column) ? threeDecimals(Number(row[column]) / scale) : row[column],
      )
      .join(","),
  );
  return [header, ...lines].join("\n");
}

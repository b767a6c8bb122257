/*
 * Finds out whether each sheet's pieces can be separated by straight cuts from edge to edge, and
 * lists those cuts. Geometry is checked first; then the usable region is divided recursively,
 * taking the most balanced candidate cut of both axes and treating its two sides in the same way.
 * The result is a tree whose leaves hold one piece each, flattened afterwards into a numbered
 * list. A sheet that can't be divided gives a plan with a reason, while unplaced pieces and
 * invalid geometry throw.
 */
import { threeDecimals } from "../../shell/arithmetic";
import type { SawInterchange, SawPiece, SawSheet } from "./sawInterchange";

/** A rectangle of the sheet: x runs along `stockWidth`, y along `stockHeight`, from the top left. */
export interface Region {
  x: number;
  y: number;
  w: number;
  h: number;
}

export interface Cut {
  /** "x": a cut across x, over the region's whole height. */
  axis: "x" | "y";
  /** Where the blade's band begins. */
  positionMm: number;
  kerfMm: number;
  region: Region;
  /**
   * All pieces of the region as it is before this cut, on both sides of the band.
   */
  pieceIdsBefore?: string[];
  number?: number;
}

interface SplitNode {
  cut: Cut;
  /** Before the band. */
  first: CutNode;
  second: CutNode;
}

interface PieceLeaf {
  pieceId: string;
  region: Region;
}

interface WasteLeaf {
  waste: true;
  region: Region;
}

export type CutNode = SplitNode | PieceLeaf | WasteLeaf;

export interface SheetCutPlan {
  sheetId: string;
  feasible: boolean;
  reference: "gore-lijevo";
  stock: { width: number; height: number; trim: number; kerf: number };
  cuts: Cut[];
  /** Of a feasible plan. */
  tree?: CutNode;
  note?: string;
  /** Of an infeasible one. */
  reason?: string;
}

export interface NeutralCutPlan {
  schema: "veltrano-neutral-cut-plan";
  version: 1;
  projectName: string;
  plans: SheetCutPlan[];
  allFeasible: boolean;
  machineReady: false;
  warning: string;
}

/**
 * Slack for floating-point sums such as 881.8 + 867; without it, pieces exactly one kerf apart
 * could be refused.
 */
const tolerance = 0.0001;

export function buildNeutralCutPlan(interchange: SawInterchange): NeutralCutPlan {
  const { projectName, sheets, pieces, unplaced } = interchange;
  if (unplaced.length > 0) throw new Error("Postoje neraspoređeni komadi");
  const plans = sheets.map((sheet) => planGuillotineCuts(sheet, piecesOn(sheet, pieces)));
  // An infeasible sheet stays in the list and only clears `allFeasible`. The length test there is
  // needed because `every` is true for an empty list.
  return {
    schema: "veltrano-neutral-cut-plan",
    version: 1,
    projectName,
    plans,
    allFeasible: plans.length > 0 && plans.every(({ feasible }) => feasible),
    machineReady: false,
    warning:
      "NIJE SAW PTN3 I NIJE STROJNI PROGRAM. Rezovi su kandidat za provjeru u CadLink / programu pile.",
  };
}

export const piecesOn = ({ sheetId }: SawSheet, pieces: readonly SawPiece[]): SawPiece[] =>
  pieces.filter((piece) => piece.sheetId === sheetId);

/**
 * The trim comes off all four sides: 2800 × 2070 with trim 10 leaves 2780 × 2050, starting at 10,
 * 10.
 */
export const usableRegion = ({ stockWidth, stockHeight, trim }: SawSheet): Region => ({
  x: trim,
  y: trim,
  w: stockWidth - 2 * trim,
  h: stockHeight - 2 * trim,
});

/** Separates a sheet's pieces by edge-to-edge cuts; the plan is infeasible when that can't be done. */
function planGuillotineCuts(sheet: SawSheet, pieces: readonly SawPiece[]): SheetCutPlan {
  checkGeometry(sheet, pieces);
  const { sheetId, stockWidth, stockHeight, trim, kerf } = sheet;
  const tree = divide(usableRegion(sheet), pieces, kerf);
  const plan = {
    sheetId,
    feasible: tree !== null,
    reference: "gore-lijevo",
    stock: { width: stockWidth, height: stockHeight, trim, kerf },
  } as const;
  if (!tree) {
    const ids = pieces.map(({ pieceId }) => pieceId).join(", ");
    return { ...plan, cuts: [], reason: `Nema ravnog razdjelnog reza za ${ids}` };
  }
  const cuts = cutsOf(tree);
  // The list and the tree share their cut objects, so numbering the list also numbers the tree.
  cuts.forEach((cut, index) => {
    cut.number = index + 1;
  });
  return {
    ...plan,
    cuts,
    tree,
    note: "Provjerena samo geometrijska podjela ravnim rezovima. Provjeriti sposobnosti konkretne pile, redoslijed krajcanja i oslonce.",
  };
}

/** The cuts of a tree: a split's own, then those of its first part, then of its second. */
export function cutsOf(node: CutNode): Cut[] {
  return "cut" in node ? [node.cut, ...cutsOf(node.first), ...cutsOf(node.second)] : [];
}

function checkGeometry(sheet: SawSheet, pieces: readonly SawPiece[]): void {
  const { stockWidth, stockHeight, trim, kerf } = sheet;
  const usable = usableRegion(sheet);
  // The condition is negated as a whole so that NaN is refused too; `w <= 0` would let it pass.
  if (!(usable.w > 0 && usable.h > 0 && stockWidth > 0 && stockHeight > 0)) {
    throw new Error("Neispravan format ploče ili parametri reza");
  }
  for (const { pieceId, x, y, width, height } of pieces) {
    const isInside =
      x >= trim - tolerance &&
      y >= trim - tolerance &&
      x + width <= usable.x + usable.w + tolerance &&
      y + height <= usable.y + usable.h + tolerance;
    if (!isInside || !(width > 0 && height > 0)) {
      throw new Error(`Komad ${pieceId} izlazi iz ploče ili krajcanja`);
    }
  }
  pieces.forEach((a, index) => {
    for (const b of pieces.slice(index + 1)) {
      // Below 0 the overlap is the gap between the two.
      const alongX = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
      const alongY = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
      // Two positive overlaps mean that the rectangles intersect. One positive and one negative
      // mean that they face each other across a gap of `-less`. Two negative ones mean that they
      // lie diagonally and need no gap here.
      const [less, more] = alongX < alongY ? [alongX, alongY] : [alongY, alongX];
      if (less > tolerance) {
        throw new Error(`Preklapanje komada: ${a.pieceId} i ${b.pieceId}`);
      }
      // Pieces that end at 510 and begin at 513 give -3 along x. With a kerf of 4 the gap of 3 is
      // too small, so the pair is refused.
      if (more > tolerance && -less < kerf - tolerance) {
        throw new Error(`Nema prostora za rez između ${a.pieceId} i ${b.pieceId}`);
      }
    }
  });
}

interface Candidate {
  cut: Cut;
  regions: [Region, Region];
  pieces: [SawPiece[], SawPiece[]];
  /**
   * Difference between the piece counts of the two sides: 0 is an even split, and one piece cut
   * off from five gives 3.
   */
  balance: number;
}

/**
 * Null when no cut runs through. One candidate is enough: any subset of separable pieces is separable
 * too, so if the best cut fails, every other one does.
 */
function divide(region: Region, pieces: readonly SawPiece[], kerf: number): CutNode | null {
  // A single piece ends the recursion, and its leaf keeps the whole region, including any offcut
  // around the piece. An empty list finds no candidate below and gives null.
  if (pieces.length === 1) return { pieceId: pieces[0]!.pieceId, region };
  // The evenest split wins, then "y" before "x", then the lower position. The fixed tie-breaks
  // make the result independent of the order in which candidates were found.
  const [best] = [
    ...candidates(region, pieces, kerf, "x"),
    ...candidates(region, pieces, kerf, "y"),
  ].sort(
    (a, b) =>
      a.balance - b.balance ||
      b.cut.axis.localeCompare(a.cut.axis) ||
      a.cut.positionMm - b.cut.positionMm,
  );
  if (!best) return null;
  const first = divide(best.regions[0], best.pieces[0], kerf);
  // The second side is tried only when the first succeeded; a null from either side makes the
  // whole region null.
  const second = first && divide(best.regions[1], best.pieces[1], kerf);
  return first && second && { cut: best.cut, first, second };
}

function candidates(
  region: Region,
  pieces: readonly SawPiece[],
  kerf: number,
  axis: "x" | "y",
): Candidate[] {
  const endOf = (piece: SawPiece) => piece[axis] + (axis === "x" ? piece.width : piece.height);
  // Sorted by start, every piece from index `count` on begins no earlier than that one, so a
  // single gap tells whether a cut can pass.
  const sorted = pieces.toSorted((a, b) => a[axis] - b[axis]);
  const found: Candidate[] = [];
  let end = Number.NEGATIVE_INFINITY;
  for (let count = 1; count < sorted.length; count += 1) {
    // The furthest end so far, not the last piece's end: an earlier, longer piece may reach beyond
    // it.
    end = Math.max(end, endOf(sorted[count - 1]!));
    const gap = sorted[count]![axis] - end;
    if (gap + tolerance < kerf) continue;
    // The band is centred in the gap. Between 710 and 726.5 with kerf 4 the spare 12.5 is halved,
    // and the cut begins at 716.25.
    const positionMm = threeDecimals(end + (gap - kerf) / 2);
    found.push({
      cut: {
        axis,
        positionMm,
        kerfMm: kerf,
        region: { ...region },
        pieceIdsBefore: pieces.map(({ pieceId }) => pieceId),
      },
      regions: splitRegion(region, axis, positionMm, kerf),
      pieces: [sorted.slice(0, count), sorted.slice(count)],
      balance: Math.abs(sorted.length - 2 * count),
    });
  }
  return found;
}

/**
 * The kerf belongs to neither part. A region from 10 with width 2780, cut at 510 with kerf 4,
 * gives 10 with width 500 and 514 with width 2276.
 */
export function splitRegion(
  region: Region,
  axis: "x" | "y",
  position: number,
  kerf: number,
): [Region, Region] {
  const size = axis === "x" ? "w" : "h";
  const end = region[axis] + region[size];
  return [
    { ...region, [size]: threeDecimals(position - region[axis]) },
    {
      ...region,
      [axis]: threeDecimals(position + kerf),
      [size]: threeDecimals(end - position - kerf),
    },
  ];
}

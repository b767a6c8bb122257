/*
 * Turns a guillotine plan into a diagnostic report of the straight cuts on each sheet. A sheet's
 * cut tree is first extended until each piece found in it stands alone, and the piece ids are then
 * checked against the layout. From that one extended tree come both the numbered list of
 * operations and a second list that takes the strips off first. A sheet without a tree, or one
 * whose check throws, gets an error entry in place of findings.
 */
import { threeDecimals } from "../../shell/arithmetic";
import { errorText } from "../../shell/errorText";
import {
  buildNeutralCutPlan,
  type Cut,
  type CutNode,
  cutsOf,
  type NeutralCutPlan,
  piecesOn,
  type Region,
  type SheetCutPlan,
  splitRegion,
  usableRegion,
} from "./guillotinePlan";
import { matchReferenceHodogram, type ReferenceHodogram } from "./referenceHodogram";
import type { SawInterchange, SawPiece, SawSheet } from "./sawInterchange";

export interface CutAudit {
  schema: "veltrano-cut-audit";
  version: 1;
  projectName: string;
  sheets: AuditSheet[];
  machineReady: false;
  warning: string;
}

interface AuditSheetHead {
  sheetId: string;
  feasible: boolean;
  /**
   * Counts the cuts of the plan as given. `isolationCutCount` counts those of the extended tree,
   * which also has the cuts around single pieces.
   */
  geometricSplitCount: number;
  kerfMm: number;
  trimMm: number;
  coordinateSystem: string;
  machineReady: false;
}

interface AuditFindings {
  homagReference15: ReferenceHodogram | null;
  stripFirstSequence: StripFirstSequence;
  isolationCutCount: number;
  isolationAxisX: number;
  isolationAxisY: number;
  wasteLeaves: number;
  partsFound: number;
  operations: AuditOperation[];
  note: string;
}

/**
 * `isolationValid` appears only when freeing or checking the pieces threw, not when the plan had
 * no tree to begin with.
 */
type AuditSheet = AuditSheetHead & (AuditFindings | { error: string; isolationValid?: false });

type ResultKind = "waste" | "part" | "intermediate";

interface SawOperation {
  number: number;
  axis: "x" | "y";
  positionMm: number;
  kerfMm: number;
  cutLengthMm: number;
  region: Region;
}

interface AuditOperation extends SawOperation {
  kind: "geometric-split";
  firstResult: ResultKind;
  secondResult: ResultKind;
}

interface StripFirstSequence {
  operations: (SawOperation & {
    stage: "odvajanje-strafa" | "obrada-strafa";
    source: "geometry";
  })[];
  stripSeparationCount: number;
  totalGeometricCuts: number;
  trimRequiredMm: number;
  trimOperationsVerified: false;
  readyForMachine: false;
  note: string;
}

/**
 * In millimetres. Margins up to this size count as no margin, so rounding remainders do not call
 * for a cut.
 */
const tolerance = 0.002;

/** The straight cuts that free every piece of a layout, sheet by sheet. */
export function buildCutAudit(
  interchange: SawInterchange,
  { plans }: NeutralCutPlan = buildNeutralCutPlan(interchange),
): CutAudit {
  return {
    schema: "veltrano-cut-audit",
    version: 1,
    projectName: interchange.projectName,
    sheets: plans.map((plan, index) => {
      // Plans and sheets are paired by position, so a plan passed in must list its sheets in the
      // interchange's order.
      const sheet = interchange.sheets[index]!;
      return auditSheet(plan, sheet, piecesOn(sheet, interchange.pieces));
    }),
    machineReady: false,
    warning:
      "SAMO DIJAGNOSTIKA: geometrijski rezovi, ne CADmatic hodogram; bez nametanja 15 rezova na drugi raspored.",
  };
}

function auditSheet(plan: SheetCutPlan, sheet: SawSheet, pieces: readonly SawPiece[]): AuditSheet {
  const head: AuditSheetHead = {
    sheetId: plan.sheetId,
    feasible: plan.feasible,
    geometricSplitCount: plan.cuts.length,
    kerfMm: sheet.kerf,
    trimMm: sheet.trim,
    coordinateSystem: "X = duljina ploče (okomito dolje), Y = širina (udesno), početak gore lijevo",
    machineReady: false,
  };
  if (!plan.tree) return { ...head, error: plan.reason! };
  try {
    return { ...head, ...findings(plan.tree, sheet, pieces) };
  } catch (error) {
    // One sheet's failure leaves the others their audit.
    return { ...head, error: errorText(error), isolationValid: false };
  }
}

function findings(tree: CutNode, sheet: SawSheet, pieces: readonly SawPiece[]): AuditFindings {
  const isolated = isolatePieces(tree, sheet, pieces);
  const nodes = nodesOf(isolated);
  const found = nodes.flatMap((node) => ("pieceId" in node ? node.pieceId : []));
  const expected = pieces.map(({ pieceId }) => pieceId);
  // Sorting makes the order of the tree irrelevant, while a missing, foreign or doubled id still
  // changes the joined text. `toSorted` copies, so neither list is reordered.
  if (found.toSorted().join() !== expected.toSorted().join()) {
    throw new Error("Broj ili oznake gotovih komada se ne slažu");
  }
  const splits = nodes.filter((node) => "cut" in node);
  return {
    homagReference15: matchReferenceHodogram(sheet, pieces),
    stripFirstSequence: buildStripFirstSequence(isolated, sheet),
    isolationCutCount: splits.length,
    isolationAxisX: splits.filter(({ cut }) => cut.axis === "x").length,
    isolationAxisY: splits.filter(({ cut }) => cut.axis === "y").length,
    wasteLeaves: nodes.filter((node) => "waste" in node).length,
    partsFound: found.length,
    operations: splits.map(({ cut, first, second }, index) => ({
      ...sawOperation(cut, index),
      kind: "geometric-split",
      firstResult: resultKind(first),
      secondResult: resultKind(second),
    })),
    note: "Geometrijsko izoliranje svih komada bez krajcanja rubova; nije fizički hod pile. Krajcanje i smjer uvlačenja nisu izvedeni iz postojećeg JSON-a.",
  };
}

/**
 * A cut comes before everything inside its two results. Numbering the operations in this order
 * therefore never cuts a region before the cut that creates it.
 */
const nodesOf = (node: CutNode): CutNode[] =>
  "cut" in node ? [node, ...nodesOf(node.first), ...nodesOf(node.second)] : [node];

/**
 * A result that is cut again is intermediate, even if all that follows is trimming waste from one
 * piece.
 */
const resultKind = (node: CutNode): ResultKind =>
  "cut" in node ? "intermediate" : "waste" in node ? "waste" : "part";

const sawOperation = ({ axis, positionMm, kerfMm, region }: Cut, index: number): SawOperation => ({
  number: index + 1,
  axis,
  positionMm,
  kerfMm,
  cutLengthMm: axis === "x" ? region.h : region.w,
  region,
});

/** Cuts each piece free of the rest of its region: left, top, right, then bottom. */
function isolatePieces(node: CutNode, sheet: SawSheet, pieces: readonly SawPiece[]): CutNode {
  // Builds new nodes and leaves the plan's own tree as it was, since the caller may still use it.
  // Existing cuts are kept, and only leaves that hold a piece grow further.
  if ("cut" in node) {
    const first = isolatePieces(node.first, sheet, pieces);
    return { cut: node.cut, first, second: isolatePieces(node.second, sheet, pieces) };
  }
  const piece = "pieceId" in node && pieces.find(({ pieceId }) => pieceId === node.pieceId);
  return piece ? freePiece(piece, node.region, sheet.kerf) : node;
}

function freePiece(piece: SawPiece, region: Region, kerf: number): CutNode {
  const { pieceId, x, y, width, height } = piece;
  // Before the piece, the cut starts one kerf early so that the blade ends at the piece's edge;
  // after it, the cut starts at the edge. With a kerf of 4, a piece from 50 to 550 is cut at 46
  // and at 550.
  const sides = [
    { axis: "x", margin: x - region.x, position: x - kerf, wasteFirst: true },
    { axis: "y", margin: y - region.y, position: y - kerf, wasteFirst: true },
    { axis: "x", margin: region.x + region.w - x - width, position: x + width, wasteFirst: false },
    {
      axis: "y",
      margin: region.y + region.h - y - height,
      position: y + height,
      wasteFirst: false,
    },
  ] as const;
  // Takes one side at a time. The recursion then looks at the smaller region, where that side's
  // margin must be gone, and it ends when no side has a margin left.
  const side = sides.find(({ margin }) => margin > tolerance);
  if (!side) return { pieceId, region: { x, y, w: width, h: height } };
  const { axis, margin, position, wasteFirst } = side;
  // The blade needs its full width beside the piece. With a kerf of 4, a margin of 3 is refused,
  // while a margin of exactly 4 passes and leaves waste of no width.
  if (margin < kerf - tolerance) {
    throw new Error(`Nema mjesta za rez odvajanja komada ${pieceId}`);
  }
  // Only the reported position is rounded. The split below uses the exact one, so rounding does
  // not add up over nested cuts.
  const cut: Cut = { axis, positionMm: threeDecimals(position), kerfMm: kerf, region };
  const [before, after] = splitRegion(region, axis, position, kerf);
  return wasteFirst
    ? { cut, first: { waste: true, region: before }, second: freePiece(piece, after, kerf) }
    : { cut, first: freePiece(piece, before, kerf), second: { waste: true, region: after } };
}

/** The same cuts in a joiner's order: first all strips off the sheet, then strip by strip. */
function buildStripFirstSequence(isolated: CutNode, sheet: SawSheet): StripFirstSequence {
  const usableWidth = usableRegion(sheet).w;
  const separations: Cut[] = [];
  const strips: CutNode[] = [];
  // Follows the `second` branch for as long as the cuts run across the whole usable width. The
  // first cut of another kind ends the walk, and what is left then counts as the last strip.
  let rest = isolated;
  while (
    "cut" in rest &&
    rest.cut.axis === "y" &&
    Math.abs(rest.cut.region.w - usableWidth) <= tolerance
  ) {
    separations.push(rest.cut);
    strips.push(rest.first);
    rest = rest.second;
  }
  // With three strips, operations 1 and 2 separate them, and the cuts inside strips one, two and
  // three follow. If the first cut is along `x`, there are no separations and all cuts fall in the
  // second stage.
  const cuts = [...separations, ...[...strips, rest].flatMap(cutsOf)];
  return {
    operations: cuts.map((cut, index) => ({
      ...sawOperation(cut, index),
      stage: index < separations.length ? "odvajanje-strafa" : "obrada-strafa",
      source: "geometry",
    })),
    stripSeparationCount: separations.length,
    totalGeometricCuts: cuts.length,
    trimRequiredMm: sheet.trim,
    trimOperationsVerified: false,
    readyForMachine: false,
    note: "Redoslijed iz geometrijskog stabla: odvajanje primarnih štrafova pa obrada pojedinog štrafa. Nisu dodani nepotvrđeni rezovi krajcanja, fizička okretanja ni strojne koordinate.",
  };
}

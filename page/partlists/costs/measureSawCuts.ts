import type {
  CutSheet,
  CutTreeNode,
  OptimizedGroup,
} from "../../production/cutting/cuttingRecords";
import { sum, threeDecimals } from "../../shell/arithmetic";

/** The panel saw's cuts on one sheet. */
export interface CutMetrics {
  /** Trim passes included. */
  metres: number;
  passes: number;
  /** Cuts along the sheet, which separate the strips. */
  longitudinalMetres: number;
  transverseMetres: number;
  /** Metres by cutting stage, 1 to 4. */
  byStage: Record<number, number>;
  estimated: true;
  /** Null when the cut tree has no trimmed plate. */
  trimMetres: number | null;
  trimPasses?: number;
}

/** Reads the saw's passes from a sheet's cut tree; null for a sheet without one. */
export function measureSawCuts(
  { cutTree }: Pick<CutSheet, "cutTree">,
  kerf = 4,
): CutMetrics | null {
  if (!cutTree?.length) return null;
  const childrenOf = new Map<number, CutTreeNode[]>();
  for (const child of cutTree) {
    if (child.parent === null || child.cut < 0) continue;
    const siblings = childrenOf.get(child.parent);
    if (siblings) siblings.push(child);
    else childrenOf.set(child.parent, [child]);
  }
  const tolerance = Math.max(0.1, kerf || 0);

  const byStage: Record<number, number> = {};
  let passes = 0;
  for (const node of cutTree) {
    const cuts = cutsOfNode(node, childrenOf.get(node.node) ?? [], tolerance);
    if (!cuts) continue;
    passes += cuts.passes;
    byStage[cuts.stage] = (byStage[cuts.stage] ?? 0) + cuts.metres;
  }
  const { 1: longitudinal = 0, ...crossCuts } = byStage;
  const transverse = sum(Object.values(crossCuts));

  const trim = measureTrim(cutTree, childrenOf);
  return {
    metres: threeDecimals(longitudinal + transverse + (trim?.trimMetres ?? 0)),
    passes: passes + (trim?.trimPasses ?? 0),
    longitudinalMetres: threeDecimals(longitudinal),
    transverseMetres: threeDecimals(transverse),
    byStage,
    estimated: true,
    ...(trim ?? { trimMetres: null }),
  };
}

/** The passes that divide a rectangle into its children; null when nothing is cut here. */
function cutsOfNode(node: CutTreeNode, allChildren: readonly CutTreeNode[], tolerance: number) {
  const children = allChildren.filter(({ w, h }) => w > 0 && h > 0);
  if (children.length < 2) return null;
  const stage = Math.min(...children.map(({ cut }) => cut));
  if (stage < 1 || stage > 4) return null;

  const columns = new Set(children.map(({ x }) => x)).size;
  const rows = new Set(children.map(({ y }) => y)).size;
  if (columns === rows) return null;
  const [axis, span, cutLength] =
    columns > rows ? (["x", node.w, node.h] as const) : (["y", node.h, node.w] as const);
  const [start, end] = [node[axis] + tolerance, node[axis] + span - tolerance];
  const positions: number[] = [];
  for (const { [axis]: position } of children) {
    // Neighbours a kerf apart lie on both sides of one cut.
    const isTaken = positions.some((taken) => Math.abs(taken - position) <= tolerance);
    if (position > start && position < end && !isTaken) positions.push(position);
  }
  return { stage, passes: positions.length, metres: (positions.length * cutLength) / 1000 };
}

/** The passes that straighten the sheet's edges. */
function measureTrim(
  cutTree: readonly CutTreeNode[],
  childrenOf: ReadonlyMap<number, readonly CutTreeNode[]>,
) {
  const sheet = cutTree.find(({ parent, cut }) => parent === null && cut === 0);
  const plate = childrenOf.get(sheet?.node ?? -1)?.find((p) => p.cut === 0 && p.w > 0 && p.h > 0);
  if (!sheet || !plate) return null;
  const passes = [
    { margin: plate.x - sheet.x, length: sheet.h },
    { margin: sheet.x + sheet.w - plate.x - plate.w, length: sheet.h },
    { margin: plate.y - sheet.y, length: plate.w },
    { margin: sheet.y + sheet.h - plate.y - plate.h, length: plate.w },
  ].filter(({ margin }) => margin > 0.01);
  const length = passes.reduce((sum, pass) => sum + pass.length, 0);
  return { trimMetres: Math.round(length) / 1000, trimPasses: passes.length };
}

/** Worktops are cut across: once for each piece, and each length once to square its end. */
export function estimateSawMetres({
  sheetHeight,
  result: { sheets },
}: Pick<OptimizedGroup, "sheetHeight" | "result">): number {
  const pieces = sheets.reduce((sum, { placements }) => sum + placements.length, 0);
  return ((sheets.length + pieces) * (sheetHeight ?? 0)) / 1000;
}

import { type AxisIndex, type Face, faceAxes, type Uv, type Xyz } from "../faces";
import { type JobOperation, lamelloSlot } from "../job/jobRecords";
import { roundTo } from "../measures";

/** One kind of machine program. */
export interface CncFormat {
  id: string;
  name: string;
  ext: string;
  /** The machine has drills that enter a panel's edges. */
  drillsEdges: boolean;
  /** Shown before an export with edge drillings. */
  edgeDrillingCaution?: string;
  write(program: CncProgram): string;
}

/** A panel as it lies on the machine: `length` along X, `width` along Y, `thin` along Z. */
export interface PanelPlan {
  thicknessAxis: AxisIndex;
  thin: number;
  broadAxes: readonly [AxisIndex, AxisIndex];
  length: number;
  width: number;
}

export interface PanelPoint {
  x: number;
  y: number;
  z: number;
  /** The same point along the part's own axes, from its minimum corner. */
  coords: Xyz;
}

export interface ProgramStep {
  op: JobOperation;
  loc: PanelPoint;
  /** On a broad face, not on an edge. */
  broad: boolean;
}

/** The machining of one face of one part. A face's Lamello slots are a program of their own. */
export interface CncProgram {
  partId: string;
  face: Face;
  plan: PanelPlan;
  operations: ProgramStep[];
  lamelloEdgeSimulation: boolean;
}

export const slotHalfLength = lamelloSlot.nominalBiscuitLengthMm / 2;

export const formatCncNumber = (value: number | null): string => `${roundTo(value ?? 0, 3)}`;

export const programText = (lines: readonly string[]): string => `${lines.join("\r\n")}\r\n`;

/** A straight pass of a cutter, with its numbers as they are written. */
export interface CutPath {
  kind: "slot" | "groove";
  start: string[];
  end: string[];
  width: string;
  depth: string;
}

/** Null for a drilling. A slot in an edge is laid along X: it can only be simulated. */
export function cutPath({ op, broad }: ProgramStep): CutPath | null {
  const path = (kind: CutPath["kind"], ends: readonly Uv[], width: number): CutPath => {
    const [start, end] = ends.map((at) => at.map(formatCncNumber));
    return { kind, start, end, width: formatCncNumber(width), depth: formatCncNumber(op.depthMm) };
  };
  if (op.type === "rear_groove") return path("groove", op.segmentUvMm ?? [], op.widthMm ?? 0);
  if (op.type !== "biscuit_slot") return null;
  const [u, v] = op.uvFromMinEdgeMm;
  const ends = [v - slotHalfLength, v + slotHalfLength].map(
    (at): Uv => (broad ? [u, at] : [at, u]),
  );
  return path("slot", ends, lamelloSlot.cutterWidthMm);
}

/** An edge face, named after the machine's axes. */
export function edgeOf({ face, plan }: CncProgram): "X-" | "X+" | "Y-" | "Y+" {
  const { axis, sign } = faceAxes[face];
  return `${axis === plan.broadAxes[0] ? "X" : "Y"}${sign > 0 ? "+" : "-"}`;
}

/*
 * Sorts the operations of a valid job into programs for one format, and keeps a reason for each
 * one that it leaves out. For each setup it first finds the board's thickness axis, then places
 * each operation on the flat board, and only then judges it, because the checks need both results.
 * Accepted steps are collected in a map by face, with biscuit slots apart from the other work. An
 * operation ends either in one program or in the skipped list, while an invalid job, missing sizes
 * or an unknown face throw and give no plan.
 */
import {
  type AxisIndex,
  areSizes,
  type Face,
  faceAxes,
  faceKey,
  faceSize,
  isFace,
  isOnFace,
  isUv,
} from "../faces";
import { cncFormatOf } from "../formats";
import {
  type CncFormat,
  type CncProgram,
  type PanelPlan,
  type PanelPoint,
  type ProgramStep,
  slotHalfLength,
} from "../formats/cncProgram";
import {
  type CncFaceSetup,
  isValidJob,
  type JobOperation,
  type NeutralCncJob,
} from "../job/jobRecords";
import { entryOf, isBetween, isPositive } from "../measures";

type SkipReason =
  | "MISSING_TOOLPATH_GEOMETRY"
  | "DEPTH_OUTSIDE_STOCK"
  | "EDGE_DRILL_UNSUPPORTED"
  | "UNSUPPORTED_GEOMETRY"
  | "UNSUPPORTED_TYPE";

export interface SkippedOperation {
  partId: string;
  face: Face;
  type: string;
  reason: SkipReason;
  sourceIndex?: number;
}

export interface CncProgramPlan {
  format: string;
  programs: CncProgram[];
  skipped: SkippedOperation[];
  totalOperations: number;
}

/**
 * Slots and grooves are judged before this set is consulted; a type that is missing here, such as
 * "blum_cup_35", is skipped as unsupported.
 */
const drillingTypes = new Set([
  "screw_through",
  "dowel",
  "dowel_side",
  "dowel_end",
  "pilot",
  "runner_pilot_5",
  "cam_housing",
  "cam_bolt_pilot",
  "cam_bolt_channel",
]);

/** A through hole may go this far beyond the panel. */
const breakthrough = 2;
/**
 * In mm, and for biscuit slots only; a rear groove may be as deep as the board is thick.
 */
const deepestSlot = 15;

/** Groups the operations that the format can carry into programs, and lists the rest with a reason. */
export function planCncPrograms(job: NeutralCncJob | null, formatId: string): CncProgramPlan {
  const format = cncFormatOf(formatId);
  if (!isValidJob(job)) throw new Error("CNC nalog nije geometrijski potvrđen");
  const programs = new Map<string, CncProgram>();
  const skipped: SkippedOperation[] = [];
  for (const setup of job.setups) {
    const { partId, face } = setup;
    const plan = partThicknessPlan(setup);
    for (const op of setup.operations) {
      const loc = faceOperationPoint(op, setup, plan);
      // A face is broad when it lies across the thickness axis: with sizes 18 × 720 × 560 those
      // are X- and X+, and the other four are edges.
      const step = { op, loc, broad: faceAxes[face].axis === plan.thicknessAxis };
      const reason = skipReason(step, setup, plan, format);
      if (reason) {
        skipped.push({ partId, face, type: op.type, reason, sourceIndex: op.sourceIndex });
        continue;
      }
      const lamelloEdgeSimulation = op.type === "biscuit_slot";
      const create = (): CncProgram => ({
        partId,
        face,
        plan,
        operations: [],
        lamelloEdgeSimulation,
      });
      // The flag is part of the key, so a face with both holes and biscuit slots gives two
      // programs, and the flag holds for all steps of a program.
      entryOf(programs, `${faceKey(setup)}:${lamelloEdgeSimulation}`, create).operations.push(step);
    }
  }
  return {
    format: formatId,
    programs: [...programs.values()],
    skipped,
    totalOperations: job.operationCount,
  };
}

export function partThicknessPlan({ partDimensionsMm: sizes }: CncFaceSetup): PanelPlan {
  if (!areSizes(sizes)) throw new Error("Nedostaju dimenzije ploče");
  const thin = Math.min(...sizes);
  // Of equally small sizes the first counts: 50 × 50 × 700 has its thickness along axis 0, a
  // length of 50 and a width of 700.
  const thicknessAxis = sizes.indexOf(thin) as AxisIndex;
  const [first, second] = ([0, 1, 2] as const).filter((axis) => axis !== thicknessAxis);
  return {
    thicknessAxis,
    thin,
    broadAxes: [first, second],
    length: sizes[first],
    width: sizes[second],
  };
}

export function faceOperationPoint(
  { uvFromMinEdgeMm }: JobOperation,
  { face, partDimensionsMm }: CncFaceSetup,
  { broadAxes, thicknessAxis }: PanelPlan,
): PanelPoint {
  if (!isFace(face)) throw new Error("Nepoznata ploha");
  const { axis, sign, u, v } = faceAxes[face];
  const coords: [number, number, number] = [0, 0, 0];
  [coords[u], coords[v]] = uvFromMinEdgeMm;
  // The point lies on the face itself: on X+ of a board 18 mm thick along x its x is 18, on X- it
  // is 0.
  coords[axis] = sign > 0 ? partDimensionsMm[axis] : 0;
  return { x: coords[broadAxes[0]], y: coords[broadAxes[1]], z: coords[thicknessAxis], coords };
}

function skipReason(
  { op, loc, broad }: ProgramStep,
  { face, partDimensionsMm: sizes }: CncFaceSetup,
  plan: PanelPlan,
  format: CncFormat,
): SkipReason | null {
  const { type, depthMm, diameterMm, segmentUvMm = [] } = op;
  const size = faceSize(sizes, face);
  const isOnPanel = isOnFace([loc.x, loc.y], [plan.length, plan.width]);
  const depthFits = (most: number) => isPositive(depthMm) && depthMm <= most;

  if (type === "biscuit_slot") {
    // The writers lay every slot along v.
    const [u, v] = op.uvFromMinEdgeMm;
    // v is the middle of the slot, so half a slot must fit on both sides of it.
    const fits = u >= 0 && isBetween(v, slotHalfLength, size[1] - slotHalfLength);
    if (op.slotDirection === "u" || !fits || !depthFits(deepestSlot))
      return "MISSING_TOOLPATH_GEOMETRY";
    return isOnPanel ? null : "UNSUPPORTED_TYPE";
  }
  if (type === "rear_groove") {
    if (!isPositive(op.widthMm) || !isPositive(op.lengthMm)) return "MISSING_TOOLPATH_GEOMETRY";
    const hasPath =
      segmentUvMm.length === 2 && segmentUvMm.every((end) => isUv(end) && isOnFace(end, size));
    // A groove needs a path of exactly two ends on the face; without a segment the empty default
    // fails here.
    return broad && hasPath && depthFits(plan.thin) && isOnPanel ? null : "UNSUPPORTED_TYPE";
  }
  if (!drillingTypes.has(type) || !isPositive(diameterMm) || !isPositive(depthMm))
    return "UNSUPPORTED_TYPE";
  // Only a hole through the broad face may leave the board: 18 mm allow 20. An edge hole has the
  // board's full size in its direction. The 0.01 added below absorbs rounding.
  const stock = broad ? plan.thin + breakthrough : sizes[faceAxes[face].axis];
  if (!depthFits(stock + 0.01)) return "DEPTH_OUTSIDE_STOCK";
  // Comes after the slots have returned, so a format that can't drill edges still gets slots in
  // edges.
  if (!broad && !format.drillsEdges) return "EDGE_DRILL_UNSUPPORTED";
  return isOnPanel ? null : "UNSUPPORTED_GEOMETRY";
}

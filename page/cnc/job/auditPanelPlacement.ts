/*
 * Converts operations from face points to points on the machine's table, using a setup that says
 * how the face lies there. The part, point and segment are checked first, then the setup, and
 * `place` converts last; the first failing check gives the verdict. A face without a setup is
 * reported as SETUP_REQUIRED, with no origin assumed for it.
 */
import type { Diagnostic } from "../audit/auditRecords";
import {
  faceKey,
  faceSize,
  inwardDirection,
  isOnFace,
  isUv,
  isXyz,
  partSizesOf,
  type SizedPart,
  type Uv,
  type Xyz,
} from "../faces";
import { isPositive, roundAll } from "../measures";
import {
  auditEach,
  type OperationRecord,
  type ReferenceOperation,
  type Verdict,
} from "./jobRecords";

/** How one face of a part lies on the machine's table. */
export interface FaceMachineSetup {
  /**
   * Where the minimum corner of the panel's outline lies on the table after mirroring and turning.
   */
  originMm: Uv;
  /**
   * Turns of 90 degrees from +X towards +Y, 0 to 3; absent means 0.
   */
  quarterTurns?: number;
  /**
   * Flips the face along u before it is turned.
   */
  mirrorU?: boolean;
  /**
   * Extent along X and Y from the table's zero. Without it, the panel's reach isn't checked.
   */
  workAreaMm?: Uv | null;
  /**
   * The tool's direction along the part's own axes. When given, it must be a unit step along one
   * axis, into the face.
   */
  toolApproachLocal?: Xyz | null;
}

export interface PlacementAudit extends Diagnostic {
  operationCount: number;
  transformedCount: number;
  /**
   * Leaves out operations that merely lack a setup; those are still in `records`.
   */
  issues: OperationRecord[];
  records: OperationRecord[];
}

const transformed = "TRANSFORMED_UNCERTIFIED";
const setupRequired = "SETUP_REQUIRED";

/** Carries each operation onto the machine's table. `setups` is keyed by "<partId>:<face>". */
export function auditPanelPlacement(
  parts: readonly SizedPart[],
  operations: readonly ReferenceOperation[],
  setups: Readonly<Record<string, FaceMachineSetup | undefined>> = {},
): PlacementAudit {
  const records = auditEach(operations, (operation) => {
    // A missing segment counts as an empty one, which passes the checks below.
    const { face, uvFromMinEdgeMm: uv, segmentUvMm: segment = [] } = operation;
    const sizes = partSizesOf(parts, operation);
    if (!sizes) return { status: "INVALID_PART_OR_FACE" };
    if (!isUv(uv)) return { status: "INVALID_UV" };
    if (!segment.every(isUv)) return { status: "INVALID_SEGMENT" };
    const faceDimensionsMm = faceSize(sizes, face);
    if (![uv, ...segment].every((at) => isOnFace(at, faceDimensionsMm)))
      return { status: "OUT_OF_BOUNDS" };
    const setup = setups[faceKey(operation)];
    if (!setup) return { status: setupRequired, faceDimensionsMm };
    // `setupIssue` gives null for a usable setup, and only then does `place` run.
    return setupIssue(setup, inwardDirection(face)) ?? place(operation, faceDimensionsMm, setup);
  });
  return {
    status: "READ_ONLY_PLACEMENT_NOT_MACHINE_READY",
    machineReady: false,
    operationCount: operations.length,
    transformedCount: records.filter(({ status }) => status === transformed).length,
    issues: records.filter(({ status }) => status !== transformed && status !== setupRequired),
    records,
    notes: [
      "Bez eksplicitnog položaja plohe ne pretpostavlja se nulta točka.",
      "Pretvorene koordinate nisu odobrene za CNC stroj ni izvoz.",
    ],
  };
}

function setupIssue(setup: FaceMachineSetup, expectedApproachLocal: Xyz): Verdict | null {
  const { originMm, quarterTurns = 0, mirrorU = false, toolApproachLocal, workAreaMm } = setup;
  if (!isUv(originMm) || ![0, 1, 2, 3].includes(quarterTurns) || typeof mirrorU !== "boolean") {
    return { status: "INVALID_SETUP" };
  }
  if (toolApproachLocal) {
    // A malformed vector is treated as having no steps, so the next line refuses it along with
    // zero and diagonal vectors.
    const steps = isXyz(toolApproachLocal) ? toolApproachLocal.filter((step) => step !== 0) : [];
    if (steps.length !== 1 || Math.abs(steps[0]) !== 1) return { status: "INVALID_TOOL_APPROACH" };
    // Face X+ is entered along [-1, 0, 0], so [1, 0, 0] is well formed but comes from the wrong
    // side.
    if (toolApproachLocal.some((step, axis) => step !== expectedApproachLocal[axis])) {
      return { status: "WRONG_FACE_APPROACH", expectedApproachLocal, toolApproachLocal };
    }
  }
  const isValidArea = !workAreaMm || (isUv(workAreaMm) && workAreaMm.every(isPositive));
  return isValidArea ? null : { status: "INVALID_WORK_AREA" };
}

function place(
  operation: ReferenceOperation,
  faceDimensionsMm: Uv,
  setup: FaceMachineSetup,
): Verdict {
  const {
    originMm,
    quarterTurns = 0,
    mirrorU = false,
    workAreaMm = null,
    toolApproachLocal = null,
  } = setup;
  const [width, height] = faceDimensionsMm;
  // Mirrors, then turns, then shifts by the origin; another order would give other points. On a
  // 720 x 560 face, [10, 20] mirrored has u = 710, and one quarter turn makes it [560 - 20, 710] =
  // [540, 710].
  const onTable = ([given, v]: Uv): Uv => {
    const u = mirrorU ? width - given : given;
    // Indexed by `quarterTurns`, which `setupIssue` has limited to 0 to 3. Each row keeps a point
    // of the panel at zero or above, so the origin stays the outline's minimum corner.
    const [x, y] = [
      [u, v],
      [height - v, u],
      [width - u, height - v],
      [v, width - u],
    ][quarterTurns];
    return roundAll([originMm[0] + x, originMm[1] + y] as const, 4);
  };
  const corners: Uv[] = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
  ];
  const panelCornersMm = corners.map(onTable);
  const points = {
    machinePointMm: onTable(operation.uvFromMinEdgeMm),
    machineSegmentMm: operation.segmentUvMm?.map(onTable) ?? null,
  };
  // The operation lies on the panel, so it is inside the work area whenever the panel is.
  if (workAreaMm && !panelCornersMm.every((corner) => isOnFace(corner, workAreaMm))) {
    // The corners go along with the failure to show how far the panel reaches past the area.
    return { status: "PANEL_OUTSIDE_WORK_AREA", ...points, workAreaMm, panelCornersMm };
  }
  return {
    status: transformed,
    faceDimensionsMm,
    ...points,
    panelCornersMm,
    workAreaMm,
    rotationDegrees: 90 * quarterTurns,
    mirrorU,
    approachDirection: toolApproachLocal
      ? "LOCAL_VECTOR_SPECIFIED_MACHINE_UNVERIFIED"
      : "UNVERIFIED",
    expectedApproachLocal: inwardDirection(operation.face),
    toolApproachLocal,
    machineDatum: "EXTERNAL_SETUP_UNVERIFIED",
  };
}

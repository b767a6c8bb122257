/*
 * Turns a flat list of operations into one job grouped by part and face. The face plan decides
 * which setups exist and in what order; each setup then collects its own operations by matching
 * face keys, while their defects go into one shared error list. The errors from the plan and from
 * the coordinate audit are added before the status is derived, because a single entry in that list
 * is enough to block the job. Operations with defects still appear in their setup.
 */
import { faceKey, isUv, partById, type SizedPart } from "../faces";
import { isPositive, roundAll } from "../measures";
import { auditLocalFaceCoordinates } from "./auditLocalFaceCoordinates";
import {
  emptySetup,
  type JobOperation,
  jobStatus,
  lamelloSlot,
  type NeutralCncJob,
  neutralJobSchema,
  type ReferenceOperation,
} from "./jobRecords";
import { planFaceSetups } from "./planFaceSetups";

const pathTypes = ["biscuit_slot", "rear_groove"];
const holeTypes = [
  "screw_through",
  "dowel",
  "pilot",
  "cam_housing",
  "cam_bolt_channel",
  "runner_pilot_5",
];

/** The job of operations that rules generated. Every defect becomes an error and blocks the job. */
export function buildNeutralCncJob(
  parts: readonly SizedPart[],
  operations: readonly ReferenceOperation[],
): NeutralCncJob {
  const plan = planFaceSetups(parts, operations);
  const errors: NeutralCncJob["errors"] = [];
  const setups = plan.faces.map(({ partId, face }) => {
    // The part must exist here, since a face enters the plan only after its part's sizes were
    // found.
    const setup = emptySetup(partId, face, partById(parts, partId)!.dimensionsMm);
    operations.forEach((operation, index) => {
      if (faceKey(operation) !== faceKey(setup)) return;
      // `index` is the place in the full input list, not within the setup, so it agrees with
      // `sourceIndex` and with the plan's issues.
      errors.push(...operationErrors(operation).map((error) => ({ index, ...error })));
      setup.operations.push(jobOperation(operation, index));
    });
    return setup;
  });
  errors.push(...plan.issues);
  // Adds one summary entry on top of the plan's own issues: 10 operations with 2 unplaceable ones
  // give 2 issues and this error.
  if (plan.plannedCount < operations.length) errors.push({ issue: "UNPLANNED_OPERATIONS" });
  const { issueCount } = auditLocalFaceCoordinates(parts, operations);
  if (issueCount > 0) errors.push({ issue: "LOCAL_COORDINATE_ERRORS", count: issueCount });

  return {
    schema: neutralJobSchema,
    status: jobStatus(errors),
    machineReady: false,
    canEmitMachineCode: false,
    operationCount: operations.length,
    setupCount: setups.length,
    setups,
    errors,
    missingMachineSettings: [
      "machine model",
      "postprocessor",
      "machine datum",
      "fixtures",
      "tool orientation",
      "tool library",
    ],
    notes: [
      "Koordinate su lokalne na plohi, u mm; nisu strojne koordinate.",
      "Ovaj manifest nije izvršiv CNC program i ne smije se slati na stroj.",
    ],
  };
}

function operationErrors(operation: ReferenceOperation): { issue: string; type?: string }[] {
  const { type, uvFromMinEdgeMm, depthMm, diameterMm, lengthMm } = operation;
  // Slots and grooves are paths, so their diameter may be null; every other type needs a positive
  // one, even an unsupported type.
  const isPath = pathTypes.includes(type);
  return [
    !isPath && !holeTypes.includes(type) && { issue: "UNSUPPORTED_OPERATION", type },
    !isUv(uvFromMinEdgeMm) && { issue: "INVALID_UV" },
    !isPositive(depthMm) && { issue: "INVALID_DEPTH" },
    !isPath && !isPositive(diameterMm) && { issue: "INVALID_DIAMETER" },
    type === "rear_groove" && !isPositive(lengthMm) && { issue: "MISSING_GROOVE_LENGTH" },
  ].filter((error) => error !== false);
}

function jobOperation(operation: ReferenceOperation, sourceIndex: number): JobOperation {
  const { type, uvFromMinEdgeMm, diameterMm, depthMm, lengthMm, widthMm, segmentUvMm } = operation;
  // Optional fields are spread in only when present, so the job has no keys holding undefined. The
  // slot specification is copied to keep jobs from sharing one object.
  return {
    sourceIndex,
    type,
    uvFromMinEdgeMm: roundAll(uvFromMinEdgeMm, 3),
    diameterMm,
    depthMm,
    ...(lengthMm !== undefined && { lengthMm }),
    ...(widthMm !== undefined && { widthMm }),
    ...(type === "biscuit_slot" && { slotSpecification: { ...lamelloSlot } }),
    ...(segmentUvMm && { segmentUvMm: segmentUvMm.map((end) => roundAll(end, 3)) }),
  };
}

/*
 * Groups operations by part and face, so that each face in use gets one entry with its size,
 * inward direction and counts. An operation whose part or face gives no sizes becomes an issue
 * instead of an entry. The planned count is therefore the input count less the issues, and callers
 * can compare the two to notice what was left out.
 */
import type { Diagnostic } from "../audit/auditRecords";
import {
  type Face,
  faceKey,
  faceSize,
  faces,
  inwardDirection,
  partSizesOf,
  type SizedPart,
  type Uv,
  type Xyz,
} from "../faces";
import { entryOf } from "../measures";
import type { ReferenceOperation } from "./jobRecords";

interface PlannedFace {
  partId: string;
  face: Face;
  faceSizeMm: Uv;
  expectedInwardLocal: Xyz;
  operationCount: number;
  byType: Record<string, number>;
  requiresSetup: true;
}

export interface FaceSetupPlan extends Diagnostic {
  operationCount: number;
  plannedCount: number;
  setupCount: number;
  faces: PlannedFace[];
  issues: { index: number; partId: string; face: Face; issue: "INVALID_PART_OR_FACE" }[];
  requiredBeforeMachineExport: string[];
}

/** Lists the faces that must be laid on the machine, with the number of operations on each. */
export function planFaceSetups(
  parts: readonly SizedPart[],
  operations: readonly ReferenceOperation[],
): FaceSetupPlan {
  const planned = new Map<string, PlannedFace>();
  const issues: FaceSetupPlan["issues"] = [];
  operations.forEach((operation, index) => {
    const { partId, face, type } = operation;
    const sizes = partSizesOf(parts, operation);
    // Returning here keeps the operation out of every count but the total `operationCount`.
    if (!sizes) {
      issues.push({ index, partId, face, issue: "INVALID_PART_OR_FACE" });
      return;
    }
    // The first operation on a face creates the entry with zero counts; later ones with the same
    // key get that entry back, so the increments below add up.
    const entry = entryOf(
      planned,
      faceKey(operation),
      (): PlannedFace => ({
        partId,
        face,
        faceSizeMm: faceSize(sizes, face),
        expectedInwardLocal: inwardDirection(face),
        operationCount: 0,
        byType: {},
        requiresSetup: true,
      }),
    );
    entry.operationCount += 1;
    entry.byType[type] = (entry.byType[type] ?? 0) + 1;
  });
  // Sorted by part id, then by the order of `faces`, so the result doesn't depend on the order of
  // the operations.
  const sorted = [...planned.values()]
    .sort(
      (a, b) => a.partId.localeCompare(b.partId) || faces.indexOf(a.face) - faces.indexOf(b.face),
    )
    .map((entry) => {
      // Type names are sorted too, which gives the rebuilt record a stable key order.
      const counts = Object.entries(entry.byType).sort(([a], [b]) => a.localeCompare(b));
      return { ...entry, byType: Object.fromEntries(counts) };
    });
  return {
    status: "SETUP_PLAN_ONLY_NOT_MACHINE_READY",
    machineReady: false,
    operationCount: operations.length,
    plannedCount: operations.length - issues.length,
    setupCount: sorted.length,
    faces: sorted,
    issues,
    requiredBeforeMachineExport: [
      "Machine model and supported postprocessor",
      "Machine datum and fixture for each accessible face",
      "Panel rotation and mirroring",
      "Tool axis, tool library, clearance and cutter path verification",
    ],
    notes: ["Ovo je popis operacija po plohama, nije strojni program."],
  };
}

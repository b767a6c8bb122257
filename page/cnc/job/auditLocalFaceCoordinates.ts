/*
 * Compares the two positions that an operation carries, on the face and in the part, and reports
 * whether they agree. `judge` converts the local point to a face point, then measures the gap
 * between the two and the distance from the face's plane; the exported function counts the
 * verdicts. `machineReady` stays false even when everything agrees.
 */
import type { Diagnostic } from "../audit/auditRecords";
import {
  facePoint,
  faceSize,
  isOnFace,
  isUv,
  isXyz,
  partSizesOf,
  planeOffset,
  type SizedPart,
  uvDistance,
} from "../faces";
import { roundAll, roundTo } from "../measures";
import {
  auditEach,
  type OperationRecord,
  type ReferenceOperation,
  type Verdict,
} from "./jobRecords";

export interface CoordinateAudit extends Diagnostic {
  operationCount: number;
  consistentCount: number;
  /**
   * Counts the records with any other status than GEOMETRY_CONSISTENT, so it and `consistentCount`
   * add up to the number of records.
   */
  issueCount: number;
  records: OperationRecord[];
}

const consistent = "GEOMETRY_CONSISTENT";
/**
 * In millimetres, both for the gap along the face and for the distance from its plane.
 */
const tolerance = 0.01;

/** Checks that the face point and the local point of each operation are the same point. */
export function auditLocalFaceCoordinates(
  parts: readonly SizedPart[],
  operations: readonly ReferenceOperation[],
): CoordinateAudit {
  const records = auditEach(operations, (operation) => judge(parts, operation));
  const consistentCount = records.filter(({ status }) => status === consistent).length;
  return {
    status: "READ_ONLY_GEOMETRY_NOT_MACHINE_READY",
    machineReady: false,
    operationCount: operations.length,
    consistentCount,
    issueCount: records.length - consistentCount,
    records,
    notes: [
      "Plohe su lokalne osi ploča; nisu potvrđene strojne površine.",
      "Smjer alata, nulta točka i rotacija na stroju nisu određeni.",
      "Nema izmjena postojećih CNC oznaka i nema strojnog izvoza.",
    ],
  };
}

function judge(parts: readonly SizedPart[], operation: ReferenceOperation): Verdict {
  const { face, uvFromMinEdgeMm, localPointMm } = operation;
  const sizes = partSizesOf(parts, operation);
  // Must come first: `faceSize` and `facePoint` look up the face and index the sizes without
  // checking them.
  if (!sizes) return { status: "INVALID_PART_OR_FACE" };
  if (!isUv(uvFromMinEdgeMm) || !isXyz(localPointMm)) return { status: "INVALID_COORDINATES" };
  const faceDimensionsMm = faceSize(sizes, face);
  // On an 18 x 720 x 560 part, [9, -350, -260] on X+ gives [-350 + 360, -260 + 280] = [10, 20]. A
  // stated point of [10.1, 20] is then 0.1 off, above the tolerance.
  const calculatedUvMm = roundAll(facePoint(sizes, face, localPointMm), 4);
  const uvMismatchMm = roundTo(uvDistance(calculatedUvMm, uvFromMinEdgeMm), 4);
  const normalOffsetMm = roundTo(planeOffset(sizes, face, localPointMm), 4);

  // The first failing check decides, so a point outside the face is OUT_OF_BOUNDS even if it also
  // disagrees with the local point. The bounds get no tolerance. The measured values are returned
  // whatever the status.
  let status = consistent;
  if (!isOnFace(uvFromMinEdgeMm, faceDimensionsMm)) status = "OUT_OF_BOUNDS";
  else if (uvMismatchMm > tolerance) status = "UV_LOCAL_MISMATCH";
  else if (Math.abs(normalOffsetMm) > tolerance) status = "OFF_FACE_PLANE";
  return {
    status,
    uvFromMinEdgeMm,
    faceDimensionsMm,
    calculatedUvMm,
    uvMismatchMm,
    normalOffsetMm,
    approachDirection: "UNVERIFIED",
    machineDatum: "UNVERIFIED",
  };
}

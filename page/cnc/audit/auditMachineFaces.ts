/*
 * Turns preview markers into a report of where each one lies on a face of its part. Every marker
 * is first linked to a part, then restated in face coordinates with flags; the linked ones are
 * counted by face and part, and unresolved or misplaced ones become blocking issues.
 * `operationIndex`, the marker's place in the input, ties an issue to its operation. The report
 * never declares anything ready for a machine.
 */
import {
  type Face,
  faceKey,
  facePoint,
  faceSize,
  isOnFace,
  planeOffset,
  type SizedPart,
  type Uv,
} from "../faces";
import { entryOf, isPositive, roundAll, roundTo } from "../measures";
import { diagnosticOnly, type LinkedMarker, type PreviewMarkerLink } from "./auditRecords";
import { linkTolerance, resolveLink } from "./linkMarker";

/**
 * A marker whose link was resolved. Its `status` is what tells it from an unresolved record in
 * `operations`.
 */
interface ReviewedMarker
  extends Pick<LinkedMarker, "partId" | "type" | "face" | "diameterMm" | "depthMm"> {
  operationIndex: number;
  manufacturingId?: string;
  planeDimensionsMm: Uv;
  facePointMm: Uv;
  /**
   * Taken as an absolute value, so it doesn't tell on which side of the face the point lies.
   */
  distanceFromGeometricFaceMm: number;
  flags: string[];
  status: "diagnostic-only";
}

export interface MachineFaceAudit {
  status: typeof diagnosticOnly;
  /**
   * The literal `false` types here and below keep any result from claiming a readiness or a check
   * that the audit doesn't make.
   */
  machineReady: false;
  coordinateConvention: string;
  faceDefinition: string;
  faceOrientationVerified: false;
  toolApproachVerified: false;
  workpieceOriginVerified: false;
  summary: Record<string, number>;
  faces: { manufacturingId?: string; face: Face; operationCount: number }[];
  perPart: { manufacturingId?: string; partId: string; faces: Partial<Record<Face, number>> }[];
  operations: (ReviewedMarker | { operationIndex: number; status: "unresolved" })[];
  issues: { severity: "blocking"; operationIndex: number; [detail: string]: unknown }[];
}

/** Restates every marker in face coordinates and flags what stops it from being machined. */
export function auditMachineFaces(
  parts: readonly SizedPart[],
  markers: readonly PreviewMarkerLink[],
): MachineFaceAudit {
  // One record for each marker, in input order: an unresolved marker keeps its place, so that an
  // index here equals `operationIndex`.
  const operations = markers.map((marker, operationIndex) => {
    const link = resolveLink(parts, marker);
    return link
      ? review(link, link.part, operationIndex)
      : { operationIndex, status: "unresolved" as const };
  });
  const reviewed = operations.filter((record) => record.status === "diagnostic-only");
  // A record gives one issue at most, so the length of this list is the number of markers that
  // block.
  const issues = operations.flatMap(blockingIssues);

  const faces = new Map<string, MachineFaceAudit["faces"][number]>();
  // Made for all parts beforehand, so a part without markers is still listed, with empty `faces`.
  const perPart = parts.map(({ manufacturingId, id }) => ({
    manufacturingId,
    partId: id,
    faces: {} as Partial<Record<Face, number>>,
  }));
  for (const record of reviewed) {
    const { manufacturingId, partId, face } = record;
    const entry = entryOf(faces, faceKey(record), () => ({
      manufacturingId,
      face,
      operationCount: 0,
    }));
    entry.operationCount += 1;
    // The running count overwrites the one before: three records under one face key write 1, 2 and
    // 3, and 3 stays. The `!` relies on every linked part being among `parts`.
    perPart.find((part) => part.partId === partId)!.faces[face] = entry.operationCount;
  }
  // A record counts once under each of its flags, so these counts can overlap and needn't add up
  // to the reviewed total.
  const flagged = (flag: string) => reviewed.filter(({ flags }) => flags.includes(flag)).length;

  return {
    status: diagnosticOnly,
    machineReady: false,
    coordinateConvention:
      "Pomoćne 2D koordinate od minimalne lokalne osi plohe; nisu potvrđeno ishodište stroja",
    faceDefinition: "Plohe su lokalne plohe 3D komada. Smjer ulaska alata nije potvrđen.",
    faceOrientationVerified: false,
    toolApproachVerified: false,
    workpieceOriginVerified: false,
    summary: {
      partCount: parts.length,
      visualOperationCount: markers.length,
      reviewedCount: reviewed.length,
      missingDepthCount: flagged("missing-depth"),
      operationsRequiringPathGeometryCount: flagged("requires-path-geometry"),
      geometricBlockingIssueCount: issues.length,
    },
    faces: [...faces.values()],
    perPart,
    operations,
    issues,
  };
}

function review(link: LinkedMarker, part: SizedPart, operationIndex: number): ReviewedMarker {
  const { partId, type, face, localPointMm, diameterMm, depthMm } = link;
  const sizes = part.dimensionsMm;
  const planeDimensionsMm = roundAll(faceSize(sizes, face), 4);
  const facePointMm = roundAll(facePoint(sizes, face, localPointMm), 4);
  // Rounded before it is compared with the tolerance, so that the flag agrees with the distance in
  // the report.
  const distance = roundTo(Math.abs(planeOffset(sizes, face, localPointMm)), 4);
  // Judged by the type's name alone, in any letter case. A groove without a diameter thus gets
  // "requires-path-geometry" but not "missing-diameter".
  const isPath = /groove|slot|channel|pocket|contour/i.test(type);
  // The keys become the flags, in this order. The last one applies to every marker, so `flags` is
  // never empty and can't be read as a sign of failure.
  const checks = {
    "point-outside-face": !isOnFace(facePointMm, planeDimensionsMm, 0.1),
    "point-not-on-face": distance > linkTolerance,
    "missing-depth": !isPositive(depthMm),
    "missing-diameter": !isPositive(diameterMm) && !isPath,
    "requires-path-geometry": isPath,
    "approach-direction-unverified": true,
  };
  return {
    operationIndex,
    manufacturingId: part.manufacturingId,
    partId,
    type,
    face,
    planeDimensionsMm,
    facePointMm,
    distanceFromGeometricFaceMm: distance,
    diameterMm,
    depthMm,
    flags: Object.entries(checks).flatMap(([flag, applies]) => (applies ? [flag] : [])),
    status: "diagnostic-only",
  };
}

function blockingIssues(
  record: MachineFaceAudit["operations"][number],
): MachineFaceAudit["issues"] {
  const blocking = { severity: "blocking", operationIndex: record.operationIndex } as const;
  if (record.status === "unresolved") {
    return [{ ...blocking, issue: "Oznaka nema potvrđenu ploču, plohu ili točku" }];
  }
  // Only the two "point-" flags block. A marker in its right place without a depth keeps
  // "missing-depth" in its record and in the summary, but raises no issue.
  const flags = record.flags.filter((flag) => flag.startsWith("point-"));
  return flags.length > 0 ? [{ ...blocking, partId: record.partId, flags }] : [];
}

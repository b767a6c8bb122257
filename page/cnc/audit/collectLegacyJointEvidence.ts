/*
 * Collects the linked markers as evidence of existing joints and suggests which two belong
 * together. Each marker whose part is known becomes a record listing the other panels close to it;
 * the rest become findings. Records are then compared two by two, and those close enough on
 * neighbouring panels form a potential pair. Nothing here confirms a joint, which the statuses
 * repeat at each level.
 */
import { partById, type SizedPart } from "../faces";
import { roundTo } from "../measures";
import {
  type CandidateFace,
  type Diagnostic,
  diagnosticOnly,
  type PreviewMarkerLink,
} from "./auditRecords";

interface EvidenceRecord
  extends Pick<
    PreviewMarkerLink,
    "face" | "type" | "positionInElementMm" | "diameterMm" | "depthMm"
  > {
  /** The marker's place in the audit's list. */
  index: number;
  partId: string;
  manufacturingId: string | null;
  /**
   * Faces of other panels within `pairDistance` of the marker. `pairOf` uses them as the sign that
   * two panels touch.
   */
  counterpartCandidates: Pick<CandidateFace, "partId" | "face" | "distanceMm">[];
  joinStatus: "OBSERVED_PREVIEW_NOT_VERIFIED";
}

interface PotentialPair {
  /**
   * Places in the marker list, not in `operations`, which is shorter when some markers are
   * unlinked.
   */
  operationIndices: [number, number];
  partIds: [string, string];
  distanceMm: number;
  status: "POTENTIAL_JOINT_EVIDENCE_NOT_VERIFIED";
}

/**
 * `observedCount` and `unlinkedCount` together equal the number of markers given.
 */
export interface JointEvidence extends Diagnostic {
  observedCount: number;
  unlinkedCount: number;
  potentialPairCount: number;
  operations: EvidenceRecord[];
  potentialPairs: PotentialPair[];
  findings: { index: number; issue: string }[];
}

/** Two markers on different parts that are this close are the halves of one connector. */
export const pairDistance = 2;

export function collectLegacyJointEvidence(
  parts: readonly SizedPart[],
  markers: readonly PreviewMarkerLink[],
): JointEvidence {
  const operations: EvidenceRecord[] = [];
  const findings: JointEvidence["findings"] = [];
  markers.forEach((marker, index) => {
    const part = partById(parts, marker.partId);
    if (part) operations.push(evidenceRecord(parts, part, marker, index));
    else findings.push({ index, issue: "CNC oznaka nema potvrđen identitet ploče" });
  });
  // Looks only at later records, so two markers are compared once and the earlier index comes
  // first. One marker may still appear in several pairs.
  const potentialPairs = operations.flatMap((earlier, at) =>
    operations.slice(at + 1).flatMap((later) => pairOf(earlier, later) ?? []),
  );
  return {
    status: diagnosticOnly,
    machineReady: false,
    observedCount: operations.length,
    unlinkedCount: findings.length,
    potentialPairCount: potentialPairs.length,
    operations,
    potentialPairs,
    findings,
    notes: [
      "Podaci su preuzeti iz postojećeg 3D CNC prikaza; nijedna nova rupa ili utor nisu generirani.",
      "Kandidati spojeva nisu potvrđeni konstrukcijski spojevi i ne smiju se koristiti za izvoz.",
    ],
  };
}

function evidenceRecord(
  parts: readonly SizedPart[],
  part: SizedPart,
  marker: PreviewMarkerLink,
  index: number,
): EvidenceRecord {
  const { face, type, positionInElementMm, diameterMm, depthMm } = marker;
  // Leaves out the marker's own part and ids that are not in `parts`.
  const counterpartCandidates = marker.candidateFaces
    .filter(
      ({ partId, distanceMm }) =>
        partId !== part.id && partById(parts, partId) && distanceMm <= pairDistance,
    )
    .map(({ partId, face, distanceMm }) => ({ partId, face, distanceMm }));
  return {
    index,
    partId: part.id,
    manufacturingId: part.manufacturingId ?? null,
    face,
    type,
    positionInElementMm,
    diameterMm,
    depthMm,
    counterpartCandidates,
    joinStatus: "OBSERVED_PREVIEW_NOT_VERIFIED",
  };
}

const liesBeside = (record: EvidenceRecord, other: EvidenceRecord) =>
  record.counterpartCandidates.some(({ partId }) => partId === other.partId);

function pairOf(a: EvidenceRecord, b: EvidenceRecord): PotentialPair | null {
  // One side naming the other as a neighbour is enough, since a marker may sit too far from the
  // other panel to list it.
  if (!liesBeside(a, b) && !liesBeside(b, a)) return null;
  const differences = a.positionInElementMm.map((at, axis) => at - b.positionInElementMm[axis]);
  // Straight-line distance: offsets of 1.5 mm on two axes give about 2.12 mm and are rejected,
  // though each alone is below 2.
  const distanceMm = roundTo(Math.hypot(...differences), 4);
  if (distanceMm > pairDistance) return null;
  return {
    operationIndices: [a.index, b.index],
    partIds: [a.partId, b.partId],
    distanceMm,
    status: "POTENTIAL_JOINT_EVIDENCE_NOT_VERIFIED",
  };
}

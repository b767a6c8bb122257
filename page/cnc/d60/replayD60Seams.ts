/*
 * Feeds pairs of preview markers back through the joint engine and counts how many come out again.
 * Each usable pair of a seam becomes one joint, with a side for each marker made from the marker's
 * own face point and depth. The engine runs once over all joints, then each source marker is
 * looked up among the generated operations by joint and part and compared. The outcome is
 * advisory: machineReady stays false whatever the counts are.
 */
import type { Diagnostic, LinkedMarker, PreviewMarkerLink } from "../audit/auditRecords";
import {
  type CncJoint,
  type JointEngineOperation,
  type JointFinding,
  type JointSide,
  replayOperationKinds,
  runJointEngine,
} from "../audit/jointEngine";
import { resolveLink } from "../audit/linkMarker";
import { faceAxes, facePoint, type SizedPart } from "../faces";
import { roundAll, roundTo } from "../measures";
import type { SeamMap } from "./buildD60SeamMap";

export interface SeamReplay extends Diagnostic {
  sourcePairCount: number;
  /**
   * Pairs handed to the engine, whether or not its output then matched; with the skipped ones they
   * make up sourcePairCount.
   */
  reproducedJointCount: number;
  sourceOperationCount: number;
  generatedOperationCount: number;
  matchingOperationCount: number;
  mismatchCount: number;
  maximumPreviewFaceOffsetMm: number;
  surfaceOffsetCount: number;
  skipped: { indices: number[]; reason: string }[];
  findings: JointFinding[];
  mismatches: { sourceIndex: number; partId: string; reason: string }[];
}

interface Source {
  index: number;
  link: LinkedMarker;
  side: JointSide;
}

/** Checks that the joint engine, given the markers' face points, reproduces the markers. */
export function replayD60Seams(
  parts: readonly SizedPart[],
  markers: readonly PreviewMarkerLink[],
  { seams }: Pick<SeamMap, "seams">,
): SeamReplay {
  const joints: (CncJoint & { sources: Source[] })[] = [];
  const skipped: SeamReplay["skipped"] = [];
  for (const { id, kind, matchedOperations } of seams) {
    for (const { indices } of matchedOperations) {
      // An unusable marker yields nothing, so the list falls below two and the whole pair is
      // skipped. Two markers on one part are skipped as well, since the lookup by joint and part
      // below could not tell them apart.
      const sources = indices.flatMap((index) => sourceOf(parts, markers[index], index) ?? []);
      if (sources.length === 2 && sources[0].link.partId !== sources[1].link.partId) {
        const sides = sources.map(({ side }) => side);
        joints.push({ id: `${id}-pair-${joints.length + 1}`, kind, sides, sources });
      } else skipped.push({ indices, reason: "Nije moguće reproducirati obje izvorne oznake" });
    }
  }

  const engine = runJointEngine(parts, joints);
  const results = joints.flatMap(({ id, sources }) =>
    sources.map(({ index, link }) => {
      const generated = engine.operations.find(
        ({ jointId, partId }) => jointId === id && partId === link.partId,
      );
      const { axis } = faceAxes[link.face];
      // Measured along the axis that reproduces() leaves out, so a marker 0.5 mm off its face can
      // still match and show up only here. Without a generated operation the offset is 0 and the
      // marker is reported as a mismatch instead.
      const offset = generated
        ? Math.abs(generated.localPointMm[axis] - link.localPointMm[axis])
        : 0;
      return {
        index,
        link,
        matches: !!generated && reproduces(generated, link),
        offset: roundTo(offset, 4),
      };
    }),
  );
  const mismatches = results
    .filter(({ matches }) => !matches)
    .map(({ index, link }) => ({
      sourceIndex: index,
      partId: link.partId,
      reason: "Generirana oznaka nije jednaka izvornoj",
    }));
  // The leading 0 in Math.max keeps the largest offset at 0 when no pair was replayed; Math.max of
  // nothing would give -Infinity.
  return {
    status: "ADVISORY_REPLAY_NOT_MACHINE_READY",
    machineReady: false,
    sourcePairCount: joints.length + skipped.length,
    reproducedJointCount: joints.length,
    sourceOperationCount: results.length,
    generatedOperationCount: engine.operationCount,
    matchingOperationCount: results.length - mismatches.length,
    mismatchCount: mismatches.length,
    maximumPreviewFaceOffsetMm: Math.max(0, ...results.map(({ offset }) => offset)),
    surfaceOffsetCount: results.filter(({ offset }) => offset > 0.01).length,
    skipped,
    findings: engine.findings,
    mismatches,
    notes: [
      "Replay obuhvaća samo postojeće uparene oznake iz 3D prikaza.",
      "Neupare(ne) i vodilične oznake ostaju u starom CNC prikazu.",
      "Odstupanje od idealne ravnine plohe posebno se bilježi, ne prikriva.",
      "Koordinate stroja, orijentacija i putanje glodanja još nisu potvrđene.",
    ],
  };
}

function sourceOf(
  parts: readonly SizedPart[],
  marker: PreviewMarkerLink,
  index: number,
): Source | null {
  const link = resolveLink(parts, marker);
  const type = replayOperationKinds[marker.type];
  // Only a missing depth is refused here; a depth of 0 goes on to the engine.
  if (!link || !type || link.depthMm === null) return null;
  const { part, partId, face, localPointMm, depthMm } = link;
  const uvMm = roundAll(facePoint(part.dimensionsMm, face, localPointMm), 4);
  return { index, link, side: { partId, face, operations: [{ type, uvMm, depthMm }] } };
}

function reproduces(generated: JointEngineOperation, link: LinkedMarker): boolean {
  const { u, v } = faceAxes[link.face];
  const differences = [
    generated.depthMm - (link.depthMm ?? 0),
    ...[u, v].map((axis) => generated.localPointMm[axis] - link.localPointMm[axis]),
  ];
  // Face and diameter must be equal exactly. The limit for depth and position lies just above
  // 0.01, so a difference of 0.01 mm passes and one of 0.012 mm does not.
  return (
    generated.face === link.face &&
    generated.diameterMm === link.diameterMm &&
    differences.every((difference) => Math.abs(difference) < 0.011)
  );
}

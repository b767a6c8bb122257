/*
 * Compares generated operations with the preview markers on the same face and reports how well
 * each agrees. Markers that resolve to a listed part go into a set, and the operations then take
 * their turn in order, each looking for the nearest marker of a fitting type. Only a full match
 * removes its marker from the set, so one marker can't confirm two operations, while a marker that
 * disagreed stays available to later ones.
 */
import type { Diagnostic, LinkedMarker, PreviewMarkerLink } from "../audit/auditRecords";
import { resolveLink } from "../audit/linkMarker";
import {
  type Face,
  faceKey,
  facePoint,
  isUv,
  partSizesOf,
  planeOffset,
  type SizedPart,
  type Uv,
  uvDistance,
} from "../faces";
import type { ReferenceOperation } from "../job/jobRecords";
import { leastBy, roundTo } from "../measures";

interface ComparedOperation {
  partId: string;
  face: Face;
  type: string;
  generatedUvMm: Uv;
  status: string;
  deltaUvMm: number | null;
  planeOffsetMm: number | null;
  previewType: string | null;
}

export interface PreviewComparison extends Diagnostic {
  /**
   * Includes operations that could not be compared, so it can exceed the matched and mismatched
   * counts together.
   */
  generatedCount: number;
  matchedCount: number;
  mismatchedCount: number;
  matches: ComparedOperation[];
}

/** The markers' types for a generated type, where they are not the same. */
const markerTypes: Readonly<Record<string, string[] | undefined>> = {
  dowel: ["dowel_side", "dowel_end", "dowel"],
  pilot: ["cam_bolt_pilot"],
};

const match = "MATCH_WITHIN_1MM";

export function compareWithPreviewMarkers(
  parts: readonly SizedPart[],
  generated: readonly ReferenceOperation[],
  markers: readonly PreviewMarkerLink[],
): PreviewComparison {
  const unmatched = new Set(markers.flatMap((marker) => resolveLink(parts, marker) ?? []));
  const matches: ComparedOperation[] = [];
  for (const operation of generated) {
    const { partId, face, type, uvFromMinEdgeMm: uv } = operation;
    const sizes = partSizesOf(parts, operation);
    // An operation whose part is not in the list or that has no valid position is left out of the
    // matches.
    if (!sizes || !isUv(uv)) continue;
    // Rounded before it is compared with the 1 mm limit, so 1.00004 becomes 1 and still passes.
    const delta = (link: LinkedMarker) =>
      roundTo(uvDistance(facePoint(sizes, face, link.localPointMm), uv), 4);
    const candidates = [...unmatched].filter(
      (link) =>
        faceKey(link) === faceKey(operation) && (markerTypes[type] ?? [type]).includes(link.type),
    );
    // Nearness alone picks the marker. Diameter and depth are judged afterwards and don't send the
    // search on to the next one.
    const nearest = leastBy(candidates, delta);
    const status = nearest ? statusOf(operation, nearest, delta(nearest)) : "NO_PREVIEW_CANDIDATE";
    if (nearest && status === match) unmatched.delete(nearest);
    matches.push({
      partId,
      face,
      type,
      generatedUvMm: uv,
      status,
      deltaUvMm: nearest ? delta(nearest) : null,
      planeOffsetMm: nearest
        ? roundTo(Math.abs(planeOffset(sizes, face, nearest.localPointMm)), 4)
        : null,
      previewType: nearest?.type ?? null,
    });
  }
  // An operation without any candidate counts as mismatched.
  const matchedCount = matches.filter(({ status }) => status === match).length;
  return {
    status: "READ_ONLY_COMPARISON_NOT_MACHINE_READY",
    machineReady: false,
    generatedCount: generated.length,
    matchedCount,
    mismatchedCount: matches.length - matchedCount,
    matches,
    notes: [
      "Usporedba geometrijskih 2D koordinata s tolerancijom 1 mm; ne potvrđuje smjer ulaza alata.",
      "Odmak vizualne oznake od ravnine plohe evidentira se zasebno; nije uklonjen ili normaliziran.",
      "Postojeće CNC operacije nisu izmijenjene.",
    ],
  };
}

/**
 * Reports the first difference in the order position, diameter, depth, so a marker that is off in
 * several ways shows only one status.
 */
function statusOf(operation: ReferenceOperation, link: LinkedMarker, delta: number): string {
  if (delta > 1) return "POSITION_MISMATCH";
  if (link.diameterMm !== operation.diameterMm) return "DIAMETER_MISMATCH";
  // A marker without a depth is not held against the operation. For a depth of 12, a marker of
  // 12.04 passes and one of 12.1 doesn't.
  const depthDiffers = link.depthMm !== null && Math.abs(link.depthMm - operation.depthMm) > 0.05;
  return depthDiffers ? "DEPTH_MISMATCH" : match;
}

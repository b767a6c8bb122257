/*
 * Builds a neutral job from preview markers by finding the part and face of each. A marker ends as
 * an operation in its face's setup, as an error for unusable sizes or a point outside the face, or
 * as unresolved when it has no link or stands off the plane. `addMarker` fills these three
 * collections, and the job is put together after the last marker.
 */
import type { PreviewMarkerLink } from "../audit/auditRecords";
import { resolveLink } from "../audit/linkMarker";
import {
  areSizes,
  faceKey,
  facePoint,
  faceSize,
  isOnFace,
  planeOffset,
  type SizedPart,
} from "../faces";
import { entryOf, roundAll, roundTo } from "../measures";
import {
  type CncFaceSetup,
  emptySetup,
  jobStatus,
  type NeutralCncJob,
  neutralJobSchema,
} from "./jobRecords";

/**
 * How far, in millimetres, a marker may stand off its face to either side.
 */
const planeTolerance = 0.05;

/** The job of the markers that lie on one face of one part; the others are listed as unresolved. */
export function buildLinkedMarkerJob(
  parts: readonly SizedPart[],
  markers: readonly PreviewMarkerLink[],
): NeutralCncJob {
  // Keyed by part and face, so markers on the same face share a setup. A Map keeps insertion
  // order, which sets the order of `setups`.
  const setups = new Map<string, CncFaceSetup>();
  const errors: NeutralCncJob["errors"] = [];
  const unresolved: NonNullable<NeutralCncJob["unresolved"]> = [];

  // Pushes are returned just to leave early; `forEach` ignores the value. `index` is the marker's
  // place in the input.
  const addMarker = (marker: PreviewMarkerLink, index: number) => {
    const { type, diameterMm, depthMm, slotDirection } = marker;
    const link = resolveLink(parts, marker);
    if (!link) return unresolved.push({ index, type, reason: "UNRESOLVED_PART_FACE" });
    const { partId, face, localPointMm } = link;
    const sizes = link.part.dimensionsMm;
    if (!areSizes(sizes)) return errors.push({ index, reason: "INVALID_DIMENSIONS" });
    const uvFromMinEdgeMm = roundAll(facePoint(sizes, face, localPointMm), 3);
    if (!isOnFace(uvFromMinEdgeMm, faceSize(sizes, face)))
      return errors.push({ index, reason: "OUT_OF_BOUNDS" });
    // Rounding removes floating-point noise at the limit: 9.05 - 9 comes out slightly above 0.05
    // and would be refused without it.
    if (roundTo(Math.abs(planeOffset(sizes, face, localPointMm)), 6) > planeTolerance) {
      return unresolved.push({ index, type, reason: "OFF_FACE_PLANE" });
    }
    return entryOf(setups, faceKey(link), () => emptySetup(partId, face, sizes)).operations.push({
      sourceIndex: index,
      type,
      uvFromMinEdgeMm,
      diameterMm,
      depthMm,
      source: "linked-3d-preview",
      machineVerified: false,
      ...(slotDirection && { slotDirection }),
    });
  };
  markers.forEach(addMarker);

  // `operationCount` can be found by subtraction because a marker adds exactly one error,
  // unresolved entry or operation. Unresolved markers aren't passed to `jobStatus`.
  return {
    schema: neutralJobSchema,
    status: jobStatus(errors),
    errors,
    setups: [...setups.values()],
    operationCount: markers.length - errors.length - unresolved.length,
    unresolved,
    visualMarkerCount: markers.length,
    source: "geometry-linked-3d-markers",
    machineReady: false,
    notes: [
      "Ovaj nalog sadrži samo prostorno jednoznačne CNC oznake.",
      "Nepovezane oznake navedene su u unresolved i nisu strojni kod.",
    ],
  };
}

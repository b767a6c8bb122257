import { axes, type Point3 } from "../../elements/geometry";
import {
  faceAxes,
  faces,
  isFace,
  isXyz,
  partById,
  planeOffset,
  type SizedPart,
  type Xyz,
} from "../faces";
import { leastBy, roundAll, roundTo } from "../measures";
import { type PartBox, toOwnFrame } from "../partBox";
import type {
  CandidateFace,
  LinkedMarker,
  ManufacturingPart,
  ModelMarker,
  PreviewMarkerLink,
} from "./auditRecords";

interface AuditedPanel {
  box: PartBox;
  part: ManufacturingPart;
}

/** A marker further than this from a face doesn't belong to it. */
export const linkTolerance = 4;
/** Of two faces, the nearer one is chosen only when it is nearer by more than this. */
const clearLead = 1.5;

export const toXyz = ({ x, y, z }: Point3): Xyz => roundAll([x, y, z] as const, 4);

/** Finds the face on which a marker lies. A joint's markers are near two panels: the name decides. */
export function linkMarker(
  marker: ModelMarker,
  panels: readonly AuditedPanel[],
): PreviewMarkerLink {
  const { operation, position, slotAxis } = marker;
  const candidates = panels
    .flatMap((panel) => candidateFace(marker, panel) ?? [])
    .sort((a, b) => Number(b.nameMatched) - Number(a.nameMatched) || a.distanceMm - b.distanceMm);
  const [first, second] = candidates;
  const isClear =
    !second ||
    (first.nameMatched && !second.nameMatched) ||
    second.distanceMm - first.distanceMm > clearLead;
  const chosen = isClear ? candidates.at(0) : undefined;
  const link: PreviewMarkerLink = {
    type: operation.type,
    partName: operation.partName,
    positionInElementMm: toXyz(position),
    potentialPartIds: candidates.map(({ partId }) => partId),
    candidateFaces: candidates,
    partId: chosen?.partId ?? null,
    face: chosen?.face ?? null,
    localPointMm: chosen?.localPointMm ?? null,
    linkStatus: chosen ? "geometric-preview" : "unresolved",
    diameterMm: operation.diameter ?? null,
    depthMm: operation.depth ?? null,
    previewOnly: true,
    verifiedForMachine: false,
  };
  if (chosen && slotAxis) {
    const { box } = panels.find(({ part }) => part.id === chosen.partId)!;
    const uAxis = box.own.axes[axes[faceAxes[chosen.face].u]];
    link.slotDirection = Math.abs(uAxis[slotAxis]) > 0.5 ? "u" : "v";
  }
  return link;
}

function candidateFace(marker: ModelMarker, { box, part }: AuditedPanel): CandidateFace | null {
  const sizes = part.dimensionsMm;
  const localPointMm = toXyz(toOwnFrame(box, marker.position));
  if (localPointMm.some((at, axis) => Math.abs(at) > sizes[axis] / 2 + linkTolerance)) return null;
  const distances = faces.map((face) => ({
    face,
    distanceMm: roundTo(Math.abs(planeOffset(sizes, face, localPointMm)), 3),
  }));
  const nearest = leastBy(distances, ({ distanceMm }) => distanceMm)!;
  if (nearest.distanceMm > linkTolerance) return null;
  const nameMatched = [box.name, part.name].includes(marker.operation.partName);
  return { partId: part.id, ...nearest, nameMatched, localPointMm };
}

/** The marker with its part; null when it is unresolved or its part is not in the list. */
export function resolveLink<Part extends SizedPart>(
  parts: readonly Part[],
  link: PreviewMarkerLink,
): (LinkedMarker & { part: Part }) | null {
  const { face, localPointMm } = link;
  const part = partById(parts, link.partId);
  if (!part || !isFace(face) || !isXyz(localPointMm)) return null;
  return { ...link, partId: part.id, face, localPointMm, part };
}

/*
 * Groups pairs of existing operations into seams, where a seam holds the connectors of one family
 * between the same two parts. Each potential pair is looked up among the operations, then either
 * rejected and counted or added to its seam. The result is evidence only: it reads the operations
 * and neither adds nor changes one.
 */
import type { Diagnostic } from "../audit/auditRecords";
import { type JointEvidence, pairDistance } from "../audit/collectLegacyJointEvidence";
import { type Face, partById, type SizedPart } from "../faces";
import { entryOf } from "../measures";

/**
 * Both halves of a connector map to one family, so dowel_side pairs with dowel_end. A type that is
 * not listed has no family, and its pair is rejected.
 */
export const jointFamilies: Readonly<Record<string, string | undefined>> = {
  dowel_side: "dowel",
  dowel_end: "dowel",
  screw_through: "screw",
  screw_pilot: "screw",
  biscuit_slot: "lamello",
  cam_housing: "cam",
  cam_bolt_channel: "cam",
  cam_bolt_pilot: "cam",
};

/** The connectors of one kind between two parts. */
interface Seam {
  id: string;
  partIds: string[];
  manufacturingIds: (string | null)[];
  kind: string;
  matchedOperations: {
    indices: number[];
    types: string[];
    faces: (Face | null)[];
    distanceMm: number;
  }[];
  evidenceOnly: true;
  verified: false;
}

export interface SeamMap extends Diagnostic {
  model: string | null;
  applicable: boolean;
  seams: Seam[];
  rejectedPairs: number;
  /**
   * This count and the next are present only for an applicable model.
   */
  seamCount?: number;
  matchedPairCount?: number;
}

/**
 * The whole name must match, in either case: "LOWER_D3L" and "d60_3l" do, "GOLA_D3L" doesn't.
 */
const d60Models = /^(LOWER_(D3L|D2D|DOOR)|D3L|D2D|D60_(3L|2D|DOOR))$/i;

export function buildD60SeamMap(
  model: string | undefined,
  parts: readonly SizedPart[],
  { operations, potentialPairs }: Pick<JointEvidence, "operations" | "potentialPairs">,
): SeamMap {
  const map: SeamMap = {
    status: "ADVISORY_ONLY_NOT_MACHINE_READY",
    machineReady: false,
    model: model ?? null,
    applicable: d60Models.test(model ?? ""),
    seams: [],
    rejectedPairs: 0,
    notes: [
      "Spojevi se grupiraju samo iz postojećih CNC parova; nisu potvrđena konstrukcijska pravila.",
      "Ovaj prikaz ne dodaje niti mijenja CNC operacije.",
    ],
  };
  if (!map.applicable) return map;

  const seams = new Map<string, Seam>();
  for (const { operationIndices: indices, distanceMm } of potentialPairs) {
    // Operations on a part that is not in the list drop out here, which leaves the pair with fewer
    // than two parts.
    const pair = operations.filter(
      ({ index, partId }) => indices.includes(index) && partById(parts, partId),
    );
    // Sorting gives a pair the same key whichever of its parts comes first.
    const partIds = [...new Set(pair.map(({ partId }) => partId))].sort();
    const [kind, otherKind] = pair.map(({ type }) => jointFamilies[type]);
    // Two operations on the same part leave one id in the set and are rejected too.
    if (partIds.length !== 2 || !kind || kind !== otherKind || distanceMm > pairDistance) {
      map.rejectedPairs += 1;
      continue;
    }
    // Ids are numbered in the order in which seams are found. The sorting by parts and kind comes
    // later, so the ids need not ascend in the result.
    const seam = entryOf(
      seams,
      `${partIds}|${kind}`,
      (): Seam => ({
        id: `d60-evidence-${seams.size + 1}`,
        partIds,
        manufacturingIds: partIds.map((id) => partById(parts, id)?.manufacturingId ?? null),
        kind,
        matchedOperations: [],
        evidenceOnly: true,
        verified: false,
      }),
    );
    const [types, faces] = [pair.map(({ type }) => type), pair.map(({ face }) => face)];
    seam.matchedOperations.push({ indices, types, faces, distanceMm });
  }
  map.seams = [...seams.values()].sort(
    (a, b) =>
      a.partIds.join("|").localeCompare(b.partIds.join("|")) || a.kind.localeCompare(b.kind),
  );
  return {
    ...map,
    seamCount: seams.size,
    matchedPairCount: potentialPairs.length - map.rejectedPairs,
  };
}

/*
 * Places the connectors of a table in its own coordinates: rail to legs, then top to legs, then
 * top to rail. Each joint is spaced along its length, and every position is turned into a point
 * that both boards share. Two holes are recorded for that point, with opposite normals, but it
 * counts as one connector.
 */
import type { ChipboardTableGeometry } from "../../elements/families/table/chipboardTableGeometry";
import { type Point3, point } from "../../elements/geometry";
import { isJointMode } from "../cncSettings";
import { unitVector } from "../partBox";
import {
  type Connector,
  type ConnectorKind,
  connectorSpacing,
  connectorsOf,
  spacedPositions,
  withoutClashes,
} from "./connectorSpacing";

export interface TableJoineryHole extends Point3 {
  part: string;
  kind: ConnectorKind;
  /** Points out of the drilled face. */
  normal: Point3;
}

export interface TableJoinery {
  holes: TableJoineryHole[];
  /** Connectors by "<joint>:<kind>". */
  counts: Record<string, number>;
  readyForMachine: false;
}

const rail = "Zadnji veznik";
const top = "Ploča stola";
const legs = [
  { leg: "Desna noga", sign: -1 },
  { leg: "Lijeva noga", sign: 1 },
];

export function tableJoineryHoles(
  table: ChipboardTableGeometry,
  railMode = "standard",
  topMode = "dowel_glue",
): TableJoinery {
  if (!isJointMode(railMode)) throw new Error("Nepoznat spoj veznika");
  // A screw would show in the top.
  if (topMode !== "dowel_glue" && topMode !== "dowel_cam") {
    throw new Error("Gornja ploča: samo tipl ili tipl/ekscentar");
  }
  const { legThickness, legSpan, legDepth, backHeight } = table;
  const underside = table.footHeight + table.legHeight;
  const railZ = table.depth / 2 - table.backRecess - legThickness / 2;
  const railLength = legSpan - 2 * legThickness;
  // The z of the legs' front edge; z grows towards the back, so `along` is added to it.
  const legFront = table.frontOverhang / 2 - legDepth / 2;

  const holes: TableJoineryHole[] = [];
  const counts: Record<string, number> = {};
  /** `normal` belongs to the first of the two parts. */
  const join = (
    joint: string,
    kind: ConnectorKind,
    at: Point3,
    normal: Point3,
    parts: string[],
  ) => {
    // Subtracting from 0 avoids the -0 that plain negation would give, which strict comparisons
    // such as `toEqual` tell apart from 0.
    const back = point(0 - normal.x, 0 - normal.y, 0 - normal.z);
    holes.push(
      { part: parts[0], kind, ...at, normal },
      { part: parts[1], kind, ...at, normal: back },
    );
    counts[`${joint}:${kind}`] = (counts[`${joint}:${kind}`] ?? 0) + 1;
  };

  const up = unitVector("y", 1);
  for (const { leg, sign } of legs) {
    for (const { kind, along } of tableConnectors(backHeight, railMode)) {
      // The rail's connectors are spaced over its height, upwards from its lower edge.
      const at = point((sign * railLength) / 2, underside - backHeight + along, railZ);
      join("noga–veznik", kind, at, unitVector("x", -sign), [leg, rail]);
    }
  }
  for (const { leg, sign } of legs) {
    for (const { kind, along } of tableConnectors(legDepth, topMode)) {
      // Centred in the leg's thickness: half of `legSpan` less half a leg from the middle.
      const at = point((sign * (legSpan - legThickness)) / 2, underside, legFront + along);
      join("ploča–noga", kind, at, up, [leg, top]);
    }
  }
  for (const { kind, along } of tableConnectors(railLength, topMode)) {
    join("ploča–veznik", kind, point(along - railLength / 2, underside, railZ), up, [rail, top]);
  }
  return { holes, counts, readyForMachine: false };
}

/** A table's dowels are further apart than a cabinet's. */
function tableConnectors(length: number, mode: string): Connector[] {
  const holes = connectorSpacing(length, mode)?.holes;
  // Replaced before the clash check, so that the new places are the ones compared with the cams.
  // For 550 mm in `dowel_cam` mode the dowels are at 20, 275 and 530; the one at 275 then gives
  // way to a cam.
  if (holes?.dowel) holes.dowel = spacedPositions(length, 20, mode === "dowel_cam" ? 190 : 160);
  return connectorsOf(withoutClashes(holes));
}

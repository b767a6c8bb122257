import { arcsByRadius } from "../../cuts/arcs";
import { type OutlineSplit, splitOutlineByPath } from "../../cuts/splitOutline";
import type { PlanPoint } from "../../geometry";

type ArcCuts = Record<"left" | "right", OutlineSplit | null>;

/** The cuts along the two arcs of a radius, by their side seen from the start. Throws when neither fits. */
export function arcsInside(
  outline: PlanPoint[],
  start: PlanPoint,
  end: PlanPoint,
  radius: number,
): ArcCuts {
  const cuts: ArcCuts = { left: null, right: null };
  for (const arc of arcsByRadius(start, end, radius)) {
    const { x, z } = arc[Math.floor(arc.length / 2)];
    const cross = (end.x - start.x) * (z - start.z) - (end.z - start.z) * (x - start.x);
    try {
      cuts[cross < 0 ? "left" : "right"] = splitOutlineByPath(outline, arc);
    } catch {
      // This arc leaves the panel; the other one may still fit.
    }
  }
  if (!cuts.left && !cuts.right) throw new Error("Luk zadanog radijusa izlazi iz ploče.");
  return cuts;
}

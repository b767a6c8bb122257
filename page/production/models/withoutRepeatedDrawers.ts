/*
 * Drops the inner parts of drawers that repeat an earlier one. Each drawer's inner parts become a
 * text signature, and the first drawer with a signature is kept. Elements aren't told apart, so
 * the parts passed in should belong to one element.
 */
import { axes, type Point3 } from "../../elements/geometry";
import { oneDecimal } from "../../shell/arithmetic";
import { boundsOf, type ConstructionPart } from "./modelRecords";

/** Of an element's identical drawers only the first keeps its inner parts; all fronts stay. */
export function withoutRepeatedDrawers(parts: readonly ConstructionPart[]): ConstructionPart[] {
  const inner = parts.filter(({ drawerInternal }) => drawerInternal);
  const firstBySignature = new Map<string, ConstructionPart["drawer"]>();
  // A Set keeps the order of insertion, so the first drawer in `parts` wins.
  for (const drawer of new Set(inner.map((part) => part.drawer))) {
    const signature = signatureOf(inner.filter((part) => part.drawer === drawer));
    if (!firstBySignature.has(signature)) firstBySignature.set(signature, drawer);
  }
  const kept = new Set(firstBySignature.values());
  return parts.filter(({ drawer, drawerInternal }) => !drawerInternal || kept.has(drawer));
}

/** Equal for parts that differ only by their common position. */
function signatureOf(parts: readonly ConstructionPart[]): string {
  // Subtracting the common minimum makes drawers at different heights equal. The sorting below
  // removes the order of ends, edges and parts.
  const { min } = boundsOf(parts.flatMap(({ edges }) => edges.flat()));
  const pointText = (point: Point3) =>
    axes.map((axis) => oneDecimal(point[axis] - min[axis])).join();
  const partText = ({ edges }: ConstructionPart) =>
    edges
      .map((edge) => edge.map(pointText).sort().join(" "))
      .sort()
      .join(";");
  return parts.map(partText).sort().join("|");
}

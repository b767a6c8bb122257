import { isPlanPoint, type Point3 } from "../elements/geometry";
import { asList } from "../shell/asList";
import type { ProjectRecord } from "../shell/project/projectRecord";

/** A construction line through `a` and `b`, laid parallel to an edge. */
export interface MeasureGuide {
  id: string;
  a: Point3;
  b: Point3;
  /** From the edge that it was laid from. */
  distance: number;
  /** Of the face that it was started on; a guide laid from this one stays in that face. */
  surfaceNormal: Point3 | null;
}

/** Older guides have no height: they lie just above the floor. */
const floorHeight = 4;

function readPoint(value: unknown): Point3 | null {
  if (!isPlanPoint(value)) return null;
  const { x, y = floorHeight, z } = value as Point3;
  return Number.isFinite(y) ? { x, y, z } : null;
}

/** The guides that can be drawn and snapped to. Unreadable ones stay in the project, unused. */
export function readGuides({ guides }: ProjectRecord): MeasureGuide[] {
  return asList(guides).flatMap((guide) => {
    const [a, b] = [readPoint(guide?.a), readPoint(guide?.b)];
    if (!a || !b) return [];
    return { ...guide, id: String(guide.id), a, b, surfaceNormal: readPoint(guide.surfaceNormal) };
  });
}

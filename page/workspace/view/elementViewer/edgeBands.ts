import { type Intersection, type Mesh, type Ray, Vector3 } from "three";
import { LineMaterial } from "three/addons/lines/LineMaterial.js";
import { LineSegments2 } from "three/addons/lines/LineSegments2.js";
import { LineSegmentsGeometry } from "three/addons/lines/LineSegmentsGeometry.js";
import { axes } from "../../../elements/geometry";
import { type EdgeSlot, edgeSlots } from "../../../elements/partListRecords";
import { blankBoundsOf } from "../../../elements/view/buildCutPanelGeometry";
import { type EdgeLayout, tapeKind } from "../../edgeLayout";

/** The four edges of one part, with their tapes drawn on it. */
export interface EdgeBands {
  /** The edge within `reach` of the ray, taped or not; `hit` is the first part that the ray meets. */
  slotAt(ray: Ray, hit: Intersection | undefined, reach: number): EdgeSlot | null;
  remove(): void;
}

type Segment = readonly [Vector3, Vector3];

const bandMaterial = (color: string) =>
  new LineMaterial({
    ...{ color, linewidth: 3, transparent: true, depthWrite: false, toneMapped: false },
    ...{ polygonOffset: true, polygonOffsetFactor: -2, polygonOffsetUnits: -8 },
  });
const bandMaterials = { ABS: bandMaterial("#005fff"), MEL: bandMaterial("#ffc400") };

export function showEdgeBands(part: Mesh, layout: EdgeLayout): EdgeBands {
  const edges = edgeSlots.map((slot) => ({ slot, segments: arrisesOf(part, layout, slot) }));
  const lines = edges.flatMap(({ slot, segments }) => {
    const kind = tapeKind(layout.tapes[slot]);
    if (!kind) return [];
    const positions = segments.flat().flatMap((end) => end.toArray());
    const geometry = new LineSegmentsGeometry().setPositions(positions);
    const line = new LineSegments2(geometry, bandMaterials[kind]);
    line.renderOrder = 4; // over the outlines
    part.add(line);
    return [line];
  });

  return {
    slotAt(ray, hit, reach) {
      // The part's own faces may lie just in front of its edges; any other part hides them.
      const farthest = hit ? hit.distance + (hit.object === part ? reach : 0) : Infinity;
      const onRay = new Vector3();
      let nearest: EdgeSlot | null = null;
      let least = reach ** 2;
      for (const { slot, segments } of edges) {
        for (const segment of segments) {
          const [from, to] = segment.map((end) => part.localToWorld(end.clone()));
          const distance = ray.distanceSqToSegment(from, to, onRay);
          if (distance >= least || onRay.distanceTo(ray.origin) > farthest) continue;
          [nearest, least] = [slot, distance];
        }
      }
      return nearest;
    },
    remove() {
      for (const line of lines) line.removeFromParent().geometry.dispose();
    },
  };
}

/** The two long sides of one narrow face, in the part's own frame. */
function arrisesOf({ geometry }: Mesh, { first, second }: EdgeLayout, slot: EdgeSlot): Segment[] {
  const { min, max } = blankBoundsOf(geometry);
  const index = edgeSlots.indexOf(slot);
  const [run, across] = index < 2 ? [first, second] : [second, first];
  const thin = axes.find((axis) => axis !== first && axis !== second)!;
  const side = index % 2 === 0 ? min : max;
  const corner = (end: Vector3, face: Vector3) =>
    Object.assign(new Vector3(), { [run]: end[run], [across]: side[across], [thin]: face[thin] });
  return [min, max].map((face) => [corner(min, face), corner(max, face)]);
}

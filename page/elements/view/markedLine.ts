/*
 * Makes a Three.js line from points and a colour; the geometry is looked up by the points' JSON
 * text and the material by the colour, so similar lines can share them.
 */
import { BufferGeometry, Line, LineBasicMaterial, Vector3 } from "three";
import type { MarkedLine } from "../elementDrawing";
import { createBuildCache } from "./buildResources";

const geometries = createBuildCache<BufferGeometry>();
const materials = createBuildCache<LineBasicMaterial>();

export function markedLine({ points, color }: MarkedLine): Line {
  return new Line(
    geometries(JSON.stringify(points), () =>
      new BufferGeometry().setFromPoints(points.map((point) => new Vector3().copy(point))),
    ),
    materials(color, () => new LineBasicMaterial({ color, toneMapped: false })),
  );
}

/*
 * Builds the three.js meshes of a custom element's panels, and the outline of bent ones. Flat
 * shapes are first described as points in the x-y plane, with `second` across and `first` up, then
 * extruded by their thickness and turned into place. Rectangles use a plain box, and bent panels
 * take their triangles from a shared mesh function, which also supplies the lines of the outline.
 */
import {
  BoxGeometry,
  BufferGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  Matrix4,
  Shape,
  Vector2,
} from "three";
import { bentPanelMesh } from "../bentPanelMesh";
import type { EvaluatedPart, FacePoint } from "../customRecords";
import { slopeDrop } from "../evaluatePiecewrightElement";

/**
 * Steps of an arc, whether it is a half or a full turn.
 */
const curveSegments = 128;

/** Turns a plate that lies in the x-y plane. None of them mirrors, so the faces keep pointing outwards. */
const orientations = {
  front: new Matrix4(),
  side: new Matrix4().makeRotationY(Math.PI / 2),
  horizontal: new Matrix4().set(0, 1, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0, 0, 0, 0, 1),
};

/** The mesh of a panel about its middle. Cut panels and profile doors keep their place in the uncut box. */
export function buildPartShapeGeometry(part: EvaluatedPart, detail = 1): BufferGeometry {
  const { shape, size, orientation, thickness, doorOutline = [] } = part;
  if (shape === "rectangle") return new BoxGeometry(size.w, size.h, size.d);
  if (shape === "curved") return bentGeometry(part, detail);
  // The door's outline is its cross-section, so it is extruded over `first` and then tipped until
  // that length stands upright.
  if (shape === "profileDoor") return extrude(doorOutline, part.first).rotateX(Math.PI / 2);
  return extrude(flatOutline(part), thickness).applyMatrix4(orientations[orientation]);
}

function extrude(outline: readonly FacePoint[], depth: number): BufferGeometry {
  const shape = new Shape(outline.map(([x, y]) => new Vector2(x, y)));
  // Extrusion starts at z = 0; moving it back by half the depth puts the plate's middle at the
  // origin, which the later turn relies on.
  return new ExtrudeGeometry(shape, { depth, bevelEnabled: false }).translate(0, 0, -depth / 2);
}

function flatOutline(part: EvaluatedPart): FacePoint[] {
  const { shape, cutContour, blank, cutAngle } = part;
  // Contour points are fractions of the blank: x scales with its `second`, y with its `first`.
  if (cutContour && blank) return cutContour.map(([x, y]) => [x * blank.second, y * blank.first]);
  const [x, y] = [part.second / 2, part.first / 2];
  // A full turn ends where it began, so the repeated last point is left out.
  if (shape === "circle") return arc(x, y, 0, 2 * Math.PI).slice(0, -1);
  // The centre lies on the bottom edge and the arc rises by the full height. Closing the shape
  // draws the straight edge.
  if (shape === "semicircle") return arc(x, 2 * y, -y, Math.PI);
  const bottom: FacePoint[] = [
    [-x, -y],
    [x, -y],
  ];
  // The arc's centre is half a width below the top. It runs from right to left, continuing from
  // the bottom right corner without crossing the shape.
  if (shape === "arch") return [...bottom, ...arc(x, x, y - x, Math.PI)];
  const low = y - slopeDrop(part);
  return [...bottom, [x, cutAngle < 0 ? y : low], [-x, cutAngle < 0 ? low : y]];
}

const arc = (across: number, up: number, centreY: number, sweepRad: number) =>
  Array.from({ length: curveSegments + 1 }, (_, step): FacePoint => {
    const angleRad = (sweepRad * step) / curveSegments;
    return [across * Math.cos(angleRad), centreY + up * Math.sin(angleRad)];
  });

function bentGeometry(part: EvaluatedPart, detail: number): BufferGeometry {
  const { positions, indices } = bentPanelMesh(part, detail);
  // Normals depend on the triangles, so the index has to be set before they are computed.
  const geometry = centred(positions).setIndex(indices);
  geometry.computeVertexNormals();
  return geometry;
}

/** The outline of a bent panel. Searching its many triangles for creases would take seconds. */
export function buildBentPanelEdges(part: EvaluatedPart, detail: number): BufferGeometry {
  const { positions, edges } = bentPanelMesh(part, detail);
  // Gives each line its own pair of points instead of shared ones.
  return centred(positions).setIndex(edges).toNonIndexed();
}

const centred = (positions: number[]) =>
  new BufferGeometry().setAttribute("position", new Float32BufferAttribute(positions, 3)).center();

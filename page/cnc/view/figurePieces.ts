/*
 * Turns the figure of a CNC marker into three.js geometries about the marker's origin.
 * figurePieces picks the builder: round figures are modelled facing +z and turned by facing, slots
 * get a full frame of their own, and grooves and notches are built directly along the axes. Each
 * piece passes through paint, which leaves position, RGBA colour and an index. Within a result,
 * translucent bodies stand before the marks that cover them.
 */
import {
  BoxGeometry,
  BufferGeometry,
  CircleGeometry,
  Color,
  CylinderGeometry,
  EdgesGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  Matrix4,
  Quaternion,
  RingGeometry,
  Shape,
  ShapeGeometry,
  Vector3,
} from "three";
import type { Point3 } from "../../elements/geometry";
import type { ConnectorKind } from "../joints/connectorSpacing";
import { thirdAxis, unitVector } from "../partBox";
import type { Groove, MarkerFigure } from "../preview/cncMarker";

/** The geometry of a figure about its marker's position. Colour and opacity are in the vertices. */
export interface FigurePieces {
  surfaces: BufferGeometry[];
  lines: BufferGeometry[];
}

const cut = "#360909";
const rim = "#ff2828";
const tableRim = "#e22b26";
const rimWidth = 0.85;
const tableHoleRadii: Record<ConnectorKind, number> = {
  cam: 7.5,
  biscuit: 3,
  screw: 2.5,
  dowel: 4,
};
const grooveColors = {
  rear_groove: { mouth: "#15495a", outline: "#16b9e8", body: "#176e86" },
  led_groove: { mouth: "#135b40", outline: "#43ffab", body: "#1b8859" },
};

/** Nothing is tested for depth, so later pieces cover earlier ones: bodies come before face marks. */
export function figurePieces(look: MarkerFigure): FigurePieces {
  switch (look.figure) {
    case "hole":
      return facing(look.normal, holePieces(look.diameter / 2, look.depth));
    case "slot":
      return slotPieces(look);
    case "exitRing":
      return facing(look.normal, [paint(new RingGeometry(2.1, 2.55, 32), "#c92525")]);
    case "tableHole": {
      const radius = tableHoleRadii[look.kind];
      const ring = new RingGeometry(radius, radius + rimWidth, 24);
      // The ring alone is thinner than a pixel when the whole table is in view.
      const edges = paint(new EdgesGeometry(ring), tableRim);
      return facing(look.normal, [paint(ring, tableRim)], [edges]);
    }
    case "groove":
      return groovePieces(look.groove);
    case "notch": {
      const points = [new Vector3(0, 0, look.depth), new Vector3(), new Vector3(-look.width, 0, 0)];
      return { surfaces: [], lines: [paint(polyline(points), "#ffc52b")] };
    }
  }
}

/** Leaves only positions and colours, so that all pieces can be merged. */
function paint(geometry: BufferGeometry, color: string, opacity = 1): BufferGeometry {
  const { count } = geometry.attributes.position;
  const rgba = [...new Color(color).toArray(), opacity];
  geometry.deleteAttribute("normal").deleteAttribute("uv");
  geometry.setAttribute("color", new Float32BufferAttribute(Array(count).fill(rgba).flat(), 4));
  // Geometries can be merged only when all of them have an index or none has, so an unindexed one
  // gets 0, 1, 2 and so on.
  return geometry.index ? geometry : geometry.setIndex([...Array(count).keys()]);
}

/**
 * Makes pairs for line segments: A, B, C becomes A, B, B, C. After slice(1), points[index] is the
 * point before `end`.
 */
const polyline = (points: readonly Vector3[]) =>
  new BufferGeometry().setFromPoints(points.slice(1).flatMap((end, index) => [points[index], end]));

/** Turns pieces that were made facing +z. */
function facing(
  normal: Point3,
  surfaces: BufferGeometry[],
  lines: BufferGeometry[] = [],
): FigurePieces {
  // The normal must have unit length. The roll about the normal is left open, which round figures
  // don't show but a slot would.
  const turn = new Quaternion().setFromUnitVectors(
    new Vector3(0, 0, 1),
    new Vector3().copy(normal),
  );
  for (const piece of [...surfaces, ...lines]) piece.applyQuaternion(turn);
  return { surfaces, lines };
}

function holePieces(radius: number, depth: number): BufferGeometry[] {
  const marks = [
    paint(new CircleGeometry(radius, 40).translate(0, 0, 0.15), cut),
    paint(new RingGeometry(radius, radius + rimWidth, 40).translate(0, 0, 0.25), rim),
  ];
  if (depth <= 0) return marks;
  // A three.js cylinder stands along y about its centre, so it is laid along z and moved back by
  // half: a depth of 12 spans -12 to 0.
  const body = new CylinderGeometry(radius, radius, depth, 32, 1, true).rotateX(Math.PI / 2);
  return [paint(body.translate(0, 0, -depth / 2), "#8d2424", 0.23), ...marks];
}

function slotPieces({
  normal,
  axis,
  depth,
}: Extract<MarkerFigure, { figure: "slot" }>): FigurePieces {
  // Two half circles of radius 2 about x = 25 and x = -25, joined by straight sides: 54 long and 4
  // high.
  const stadium = new Shape()
    .absarc(25, 0, 2, -Math.PI / 2, Math.PI / 2)
    .absarc(-25, 0, 2, Math.PI / 2, -Math.PI / 2)
    .closePath() as Shape;
  const curveSegments = 4;
  const body = new ExtrudeGeometry(stadium, { depth, bevelEnabled: false, curveSegments });
  // ExtrudeGeometry puts its lids into the first group and the side walls into the second. It has
  // no index, so start and count are vertices of three numbers each. Split, the two can differ in
  // colour and opacity.
  const [caps, walls] = body.translate(0, 0, -depth).groups.map(({ start, count }) => {
    const positions = body.attributes.position.array.slice(3 * start, 3 * (start + count));
    return new BufferGeometry().setAttribute("position", new Float32BufferAttribute(positions, 3));
  });
  const mouth = new ShapeGeometry(stadium, curveSegments).translate(0, 0, 0.15);
  const outline = polyline(
    stadium.getPoints(curveSegments).map(({ x, y }) => new Vector3(x, y, 0.25)),
  );

  const [along, outward] = [unitVector(axis, 1), normal].map((each) => new Vector3().copy(each));
  // outward × along completes a right-handed frame, so nothing is mirrored: with along = x and
  // outward = z it gives y. This holds only while the slot's axis is perpendicular to its normal.
  const frame = new Matrix4().makeBasis(along, outward.clone().cross(along), outward);
  const surfaces = [paint(caps, "#260d0d", 0.38), paint(walls, "#8b3838", 0.72), paint(mouth, cut)];
  return {
    surfaces: surfaces.map((surface) => surface.applyMatrix4(frame)),
    lines: [paint(outline, rim).applyMatrix4(frame)],
  };
}

function groovePieces({
  type,
  axis,
  normalAxis,
  normalSign,
  width,
  depth,
  length,
}: Groove): FigurePieces {
  const colors = grooveColors[type];
  const box = (thickness: number) => {
    const size = { [axis]: length, [thirdAxis(axis, normalAxis)]: width, [normalAxis]: thickness };
    return new BoxGeometry(size.x, size.y, size.z);
  };
  // Sinks the box behind the face: with normalSign 1 and a depth of 8 the centre moves by -4, so
  // the body spans -8 to 0.
  const { x, y, z } = unitVector(normalAxis, (-normalSign * depth) / 2);
  const body = box(depth).translate(x, y, z);
  const lines = [paint(new EdgesGeometry(body), colors.outline, 0.8)];
  const surfaces = [paint(body, colors.body, 0.2)];
  // Seen from above, the mouth of a groove under a top would look like one cut into its upper face.
  if (type === "led_groove" || normalAxis !== "y" || normalSign > 0) {
    lines.push(paint(new EdgesGeometry(box(0.65)), colors.outline));
    surfaces.push(paint(box(0.65), colors.mouth, 0.86));
  }
  return { surfaces, lines };
}

/*
 * Keeps the measurements and the snap marker of a 3D view and paints them as SVG shapes laid over
 * it. The setters change the state and raise a revision number. The next `draw` compares that
 * number, the view's size and the camera matrices with those of its last run and stops if nothing
 * differs. Otherwise it projects the world points to pixels and replaces the whole content of the
 * SVG. Shapes that depend on a point without a pixel are left out.
 */
import { type BufferAttribute, type Camera, type Mesh, Plane, Triangle, Vector3 } from "three";
import type { Axis } from "../../elements/geometry";
import { clamp } from "../../shell/arithmetic";
import { svgElement } from "../../shell/view/dom";
import { axisColor } from "../axis";
import { formatMeasure } from "../formatMeasure";
import { type Pixel, Screen } from "./screen";
import type { SnapKind, SnapResult } from "./snapping/snapResult";

export interface Measurement {
  start: Vector3;
  end: Vector3;
  axis: Axis | null;
}

const snapKindLabels: Record<Exclude<SnapKind, "axis">, string> = {
  guide: "Oznaka metra",
  intersection: "Sjecište oznaka",
  vertex: "Vrh",
  midpoint: "Sredina brida",
  edge: "Brid",
  face: "Ploha",
  perpendicular: "Okomito na plohu",
  outside: "Okomica pada izvan plohe",
};
const plainColor = "#246ac2";
/**
 * A kind without an entry, such as a guide or a face, gets `plainColor`. A snap with an axis takes
 * the colour of that axis instead.
 */
const snapKindColors: Partial<Record<SnapKind, string>> = {
  vertex: "#187e36",
  midpoint: "#16789c",
  edge: "#b15f0a",
  outside: "#9b2424",
};

/**
 * Draws measurements and the marker under the pointer over a 3D view. It only draws; the tools handle
 * the input. Call `draw` in every frame; a still view costs one comparison.
 */
export class MeasureOverlay {
  hover: SnapResult | null = null;
  draft: Measurement | null = null;
  finished: Measurement[] = [];
  /**
   * Part of the key in `draw`. Code that changes `hover`, `draft` or `finished` directly must
   * raise it too, or the change stays unseen until the camera or the size changes.
   */
  revision = 0;
  readonly svg: SVGElement;
  private lastDraw = "";

  constructor(
    readonly element: HTMLElement,
    readonly camera: Camera,
  ) {
    this.svg = svgElement("svg", {
      "data-measure-overlay": "",
      "aria-hidden": "true",
      style:
        "position:absolute;inset:0;width:100%;height:100%;overflow:hidden;pointer-events:none;z-index:4",
    });
    element.append(this.svg);
  }

  setHover(snap: SnapResult | null): void {
    this.hover = snap;
    this.revision += 1;
  }

  /**
   * Null for either point removes the draft. The points are cloned, so a caller may go on changing
   * its own vectors.
   */
  setDraft(start: Vector3 | null, end: Vector3 | null, axis: Axis | null = null): void {
    this.draft = start && end ? { start: start.clone(), end: end.clone(), axis } : null;
    this.revision += 1;
  }

  finish(start: Vector3, end: Vector3, axis: Axis | null = null): void {
    this.finished.push({ start: start.clone(), end: end.clone(), axis });
    this.draft = null;
    this.hover = null;
    this.revision += 1;
  }

  /** Drops what is in progress; finished measurements stay. */
  cancel(): void {
    // The move tool's `draw` calls this each time while that tool is disabled and nothing is
    // dragged. An idle call must therefore leave the revision alone, or every frame would redraw.
    if (this.hover || this.draft) this.revision += 1;
    this.hover = null;
    this.draft = null;
  }

  clear(): void {
    this.cancel();
    this.finished = [];
    this.revision += 1;
    this.svg.replaceChildren();
  }

  draw(): void {
    const { clientWidth: width, clientHeight: height } = this.element;
    // The matrices must be current before they go into the key, or a camera moved since the last
    // frame would look still.
    this.camera.updateMatrixWorld();
    const matrices = [this.camera.matrixWorld, this.camera.projectionMatrix];
    const key = [this.revision, width, height, ...matrices.flatMap((m) => m.elements)].join();
    if (key === this.lastDraw) return;
    this.lastDraw = key;
    this.svg.setAttribute("viewBox", `0 0 ${width} ${height}`);
    if (!this.hover && !this.draft && this.finished.length === 0) {
      this.svg.replaceChildren();
      return;
    }
    const screen = new Screen(this.camera, this.element);
    const shapes = [
      ...this.finished.flatMap((measurement) => drawMeasurement(measurement, "#405951", screen)),
      ...(this.draft ? drawMeasurement(this.draft, "#185dcb", screen) : []),
    ];
    const hover = this.hover && drawHover(this.hover, screen);
    // SVG paints in document order: the tinted face lies under the measurements, the marker and
    // its label over them.
    this.svg.replaceChildren(...(hover?.below ?? []), ...shapes, ...(hover?.above ?? []));
  }
}

function drawMeasurement(
  { start, end, axis }: Measurement,
  plain: string,
  screen: Screen,
): SVGElement[] {
  const [a, b] = [screen.project(start), screen.project(end)];
  if (!a || !b) return [];
  const color = axis ? axisColor(axis) : plain;
  const middle = { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
  return [
    // A light rim keeps the line visible on a dark worktop.
    drawLine(a, b, "#fff", 4, { "stroke-opacity": 0.7 }),
    drawLine(a, b, color, 2),
    ...[a, b].map(({ x, y }) =>
      svgElement("circle", { cx: x, cy: y, r: 4, fill: "#fff", stroke: color, "stroke-width": 2 }),
    ),
    ...drawLabel(formatMeasure(start.distanceTo(end)), middle, color, screen),
  ];
}

const drawLine = (a: Pixel, b: Pixel, color: string, width: number, more = {}) =>
  svgElement("line", {
    ...{ x1: a.x, y1: a.y, x2: b.x, y2: b.y, stroke: color, "stroke-width": width },
    ...more,
  });

/** The width is taken from the number of characters: measuring text in every frame is slow. */
function drawLabel(text: string, at: Pixel, color: string, { width, height }: Screen) {
  const textWidth = 7.5 * text.length;
  // Twelve pixels to the right of the point, but kept within the view. Six characters count as 45
  // pixels, so in a view 400 wide x is at most 340 and the box, from 335 to 390, still fits. In a
  // very narrow view the left limit of 6 wins.
  const x = Math.min(Math.max(6, at.x + 12), Math.max(6, width - textWidth - 15));
  // The baseline of the text. The box reaches from 17 above it to 6 below, so these limits leave 6
  // pixels free at the top and 2 at the bottom.
  const y = clamp(at.y - 14, 23, height - 8);
  return [
    svgElement("rect", {
      ...{ x: x - 5, y: y - 17, width: textWidth + 10, height: 23, rx: 3 },
      ...{ fill: "#fff", "fill-opacity": 0.95, stroke: color },
    }),
    svgElement(
      "text",
      {
        ...{ x, y, fill: color, "font-size": 13, "font-weight": 700 },
        "font-family": "Arial,sans-serif",
      },
      text,
    ),
  ];
}

function drawHover(hover: SnapResult, screen: Screen) {
  const at = screen.project(hover.point);
  if (!at) return null;
  const { kind, axis, a, b, normal } = hover;
  const color = axis ? axisColor(axis) : (snapKindColors[kind] ?? plainColor);
  const label = kind === "axis" ? `${axis?.toUpperCase()} os` : snapKindLabels[kind];
  const above: SVGElement[] = [];
  const [from, to] = [a && screen.project(a), b && screen.project(b)];
  if (from && to) above.push(drawLine(from, to, color, 3));
  if (normal) {
    // Grows with the distance to the camera, so that a perspective view shows the dashed line at a
    // similar size near and far: 60 units long from 1000 away, 300 from 5000.
    const length = 0.06 * hover.point.distanceTo(screen.camera.position);
    const tip = screen.project(hover.point.clone().addScaledVector(normal, length));
    if (tip) above.push(drawLine(at, tip, color, 2, { "stroke-dasharray": "4 3" }));
  }
  above.push(
    svgElement("rect", {
      ...{ x: at.x - 5, y: at.y - 5, width: 10, height: 10 },
      ...{ fill: "#fff", stroke: color, "stroke-width": 2 },
    }),
    ...drawLabel(label, at, color, screen),
  );
  const face = hitFacePath(hover, screen);
  const below = face ? [svgElement("path", { d: face, fill: color, "fill-opacity": 0.1 })] : [];
  return { below, above };
}

/** The whole flat face that was hit: every triangle of the mesh in its plane. */
function hitFacePath({ kind, hit }: SnapResult, screen: Screen): string | null {
  if (!hit?.face || (kind !== "face" && kind !== "perpendicular" && kind !== "outside"))
    return null;
  const { geometry, matrixWorld } = hit.object as Mesh;
  const positions = geometry.getAttribute("position") as BufferAttribute;
  const { index } = geometry;
  const corner = (at: number) =>
    new Vector3().fromBufferAttribute(positions, index ? index.getX(at) : at);
  const { a, b, c } = hit.face;
  // The indices of the hit face already name vertices, so they are read directly; `corner` would
  // send them through the geometry's index a second time.
  const [p, q, r] = [a, b, c].map((at) => new Vector3().fromBufferAttribute(positions, at));
  const plane = new Triangle(p, q, r).getPlane(new Plane());
  const triangles: string[] = [];
  for (let at = 0; at < (index?.count ?? positions.count); at += 3) {
    const corners = [corner(at), corner(at + 1), corner(at + 2)];
    // Plane and corners are both in the mesh's own frame here. The test has to come before
    // `applyMatrix4`, which turns the corners themselves into world points.
    if (corners.some((point) => Math.abs(plane.distanceToPoint(point)) > 0.001)) continue;
    const pixels = corners.map((point) => screen.project(point.applyMatrix4(matrixWorld)));
    if (pixels.every((pixel) => pixel !== null)) {
      triangles.push(`M${pixels.map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`).join("L")}Z`);
    }
  }
  return triangles.join("") || null;
}

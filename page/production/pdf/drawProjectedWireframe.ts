/*
 * Projects edges onto a plane, scales them into a box on the page and returns the placement, so
 * that a caller can put labels at the same points through `toPaper`. Without edges nothing is
 * drawn and the result is null.
 */
import type { jsPDF } from "jspdf";
import type { Point3 } from "../../elements/geometry";
import { baseColors, boundsOf, sizeOn, type ViewSegments } from "../models/modelRecords";
import { obliqueProjection, type Projection } from "../models/projections";
import { drawLine, type PaperBox, type PaperPoint, setPen } from "./paper";

/** Where a wireframe landed on paper. */
export interface WireframePlacement {
  left: number;
  top: number;
  width: number;
  height: number;
  toPaper(point: Point3): PaperPoint;
}

/** Draws the edges as large as the box allows, centred in it. */
export function drawProjectedWireframe(
  document: jsPDF,
  edges: ViewSegments | null,
  box: PaperBox,
  projection?: Projection,
): WireframePlacement | null {
  if (!edges?.segments.length) return null;
  const project = projection ?? obliqueProjection(edges.bounds);
  const extent = boundsOf(edges.segments.flat().map((end) => ({ ...project(end), z: 0 })));
  // At least 1, so that a flat view doesn't divide by zero.
  const [across, up] = [Math.max(1, sizeOn(extent, "x")), Math.max(1, sizeOn(extent, "y"))];
  // The tighter side decides: 600 by 820 in a box of 100 by 82 gives 0.1, so the drawing is 60
  // wide with 20 free on each side.
  const scale = Math.min(box.width / across, box.height / up);
  const [width, height] = [across * scale, up * scale];
  const left = box.x + (box.width - width) / 2;
  const top = box.y + (box.height - height) / 2;

  const toPaper = (point: Point3): PaperPoint => {
    const { x, y } = project(point);
    // Paper y grows downwards, so the highest point lands at `top`.
    return { x: left + (x - extent.min.x) * scale, y: top + (extent.max.y - y) * scale };
  };

  for (const [index, [from, to]] of edges.segments.entries()) {
    const color = edges.segmentBaseColors?.[index];
    // The pen is set only where the colour changes between neighbouring edges.
    if (index === 0 || color !== edges.segmentBaseColors?.[index - 1]) {
      setPen(document, 0.13, color ? baseColors[color] : undefined);
    }
    drawLine(document, toPaper(from), toPaper(to));
  }
  setPen(document, 0.13);
  return { left, top, width, height, toPaper };
}

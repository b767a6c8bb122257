import type { jsPDF } from "jspdf";
import type { Axis, Point3 } from "../../elements/geometry";
import type { ProjectItem } from "../../shell/project/projectRecord";
import {
  type Bounds,
  type ConstructionPart,
  isSame,
  sizeOn,
  type ViewSegments,
} from "../models/modelRecords";
import { dimensionLabel } from "../pdf/drawDimensionLine";
import { drawLine, type PaperPoint, setFont, setPen } from "../pdf/paper";
import {
  type DimensionCandidate,
  type DimensionLayout,
  dimensionCandidates,
  dimensionViewOf,
  inPlaneEdgeLengths,
} from "./dimensionCandidates";
import { dimensionSizes, layOutView, type ViewLayout } from "./layOutView";
import {
  drawAlignedDimensions,
  drawDimensions,
  drawExtensionLines,
  lengthText,
  placeDimensions,
} from "./viewDimensions";

interface ViewOptions {
  dimensionLayout: DimensionLayout;
  items: readonly ProjectItem[];
  constructionParts: readonly ConstructionPart[];
  compactDimensions?: boolean;
}

/** Printed just above the view's box, where both paper formats have a free line. */
const omissionNote = "Zbog manjka prostora izostavljene su manje važne kote.";

/** Draws the edges along one axis of the room, with every dimension that belongs to this view. */
export function drawOrthographicView(
  document: jsPDF,
  edges: ViewSegments,
  x: number,
  width: number,
  y: number,
  height: number,
  horizontalAxis: Axis,
  verticalAxis: Axis,
  options: ViewOptions,
): void {
  const { bounds } = edges;
  const sizes = options.compactDimensions ? dimensionSizes.compact : dimensionSizes.full;
  const { base, top } = overallHeight(bounds, verticalAxis, options.items);
  setFont(document, sizes.fontSize, "bold");
  const layout = layOutView({
    box: { x, y, width, height },
    bounds,
    sizes,
    floorGap: bounds.min[verticalAxis] - base,
    horizontal: {
      axis: horizontalAxis,
      candidates: candidatesOf(
        horizontalAxis,
        [bounds.min[horizontalAxis], bounds.max[horizontalAxis]],
        options,
      ),
    },
    vertical: {
      axis: verticalAxis,
      candidates: [...candidatesOf(verticalAxis, [base, top], options), ...pedestalLegs(options)],
    },
    labelWidth: cachedByLength(
      (length) => document.getTextWidth(dimensionLabel(lengthText(length))) + 2,
    ),
  });

  const paperY = (value: number) => layout.toPaper({ ...bounds.min, [verticalAxis]: value }).y;
  const dimensions = placeDimensions(layout, sizes, {
    width: Math.max(1, sizeOn(bounds, horizontalAxis)),
    height: top - base,
    topY: paperY(top),
    baseY: paperY(base),
    corners: edges.segments.flat().map(layout.toPaper),
    longestExtension: Math.max(width, height),
  });
  // Extension lines lie lowest: they run along edges and across the labels of inner rows.
  drawExtensionLines(document, dimensions);
  drawEdges(document, edges, layout);
  drawDimensions(document, dimensions, sizes.fontSize);
  const slanted = inPlaneEdgeLengths(options.constructionParts, horizontalAxis, verticalAxis);
  drawAlignedDimensions(document, slanted, layout, sizes.fontSize);
  if (layout.omitsDimensions) {
    setFont(document, 7);
    document.text(omissionNote, x + width - 2, y - 3, { align: "right" });
  }
}

/** Labels are measured in every pass of the layout, and measuring text is slow. */
function cachedByLength(measure: (length: number) => number) {
  const widths = new Map<number, number>();
  return ({ length }: DimensionCandidate) => {
    if (!widths.has(length)) widths.set(length, measure(length));
    return widths.get(length)!;
  };
}

/** Each axis appears in two views of a drawing, and the search compares every part with every other. */
const candidateCache = new WeakMap<object, Partial<Record<Axis, DimensionCandidate[]>>>();

/** The view's candidates on one axis, without those that repeat the overall dimension's ends. */
function candidatesOf(
  axis: Axis,
  [from, to]: readonly [number, number],
  { constructionParts, dimensionLayout }: ViewOptions,
): DimensionCandidate[] {
  const byAxis = candidateCache.get(constructionParts) ?? {};
  candidateCache.set(constructionParts, byAxis);
  byAxis[axis] ??= dimensionCandidates(constructionParts, axis);
  return byAxis[axis]
    .filter((candidate) => dimensionViewOf(candidate, axis) === dimensionLayout)
    .filter(({ a, b }) => !(isSame(a[axis], from) && isSame(b[axis], to)));
}

/** Heights count from the floor, also for what hangs on a wall. */
function overallHeight({ min, max }: Bounds, axis: Axis, items: readonly ProjectItem[]) {
  if (axis !== "y") return { base: min[axis], top: max[axis] };
  const pedestal = singlePedestal(items);
  if (!pedestal) return { base: Math.min(0, min.y), top: max.y };
  const base = pedestal.y ?? 0;
  return { base, top: base + (pedestal.height || 620) };
}

const singlePedestal = ([item, ...others]: readonly ProjectItem[]) =>
  others.length === 0 && item?.type === "cabinet" && item.model === "WARDROBE_PEDESTAL"
    ? item
    : null;

function pedestalLegs({
  items,
  dimensionLayout,
  constructionParts,
}: ViewOptions): DimensionCandidate[] {
  const pedestal = singlePedestal(items);
  if (dimensionLayout !== "front" || !pedestal?.legHeight) return [];
  const { id: itemId, y: base = 0, legHeight } = pedestal;
  const b = constructionParts
    .flatMap(({ edges }) => edges.flat())
    .find(({ y }) => isSame(y, base + legHeight));
  if (!b) return [];
  const a: Point3 = { ...b, y: base };
  return [{ a, b, length: legHeight, kind: "base", itemId, drawerInternal: false }];
}

function drawEdges(document: jsPDF, edges: ViewSegments, { toPaper, drawing }: ViewLayout): void {
  const solid = new Map<string, PaperPoint[]>();
  const dashed = new Map<string, PaperPoint[]>();
  for (const [index, segment] of edges.segments.entries()) {
    // Edges that coincide on paper are drawn once: two dashed lines would fill each other's gaps.
    const ends = segment
      .map(toPaper)
      .sort((p, q) => (Math.abs(p.x - q.x) > 1e-4 ? p.x - q.x : p.y - q.y));
    const key = ends.map(({ x, y }) => `${x.toFixed(3)} ${y.toFixed(3)}`).join();
    (edges.shelfEdges?.[index] || edges.fullBackEdges?.[index] ? dashed : solid).set(key, ends);
  }
  setPen(document, 0.4);
  for (const [from, to] of solid.values()) drawLine(document, from, to);
  document.rect(drawing.x, drawing.y, drawing.width, drawing.height);
  setPen(document, 0.18);
  document.setLineDashPattern([1.6, 1], 0);
  for (const [from, to] of dashed.values()) drawLine(document, from, to);
  document.setLineDashPattern([], 0);
}

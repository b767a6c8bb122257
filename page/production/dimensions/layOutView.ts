import type { Axis, Point3 } from "../../elements/geometry";
import { oneDecimal } from "../../shell/arithmetic";
import { type Bounds, sizeOn } from "../models/modelRecords";
import type { PaperBox, PaperPoint } from "../pdf/paper";
import type { DimensionCandidate } from "./dimensionCandidates";
import { type DimensionRow, stackDimensionRows } from "./stackDimensionRows";

/** Distances on paper. The overall dimensions lie above and to the left, so those margins are wider. */
export const dimensionSizes = {
  full: { pitch: 5.2, firstRow: 6, overall: 7, fontSize: 7.4, least: 12, before: 13, after: 8 },
  compact: {
    pitch: 2.8,
    firstRow: 2.5,
    overall: 3.5,
    fontSize: 6.5,
    least: 6,
    before: 6,
    after: 4,
  },
} as const;

interface ViewDirection {
  axis: Axis;
  candidates: readonly DimensionCandidate[];
}

/** Both coordinates grow against the paper's: to the left and upwards. */
export interface View {
  box: PaperBox;
  bounds: Bounds;
  horizontal: ViewDirection;
  vertical: ViewDirection;
  /** The distance from the lowest point down to the floor, which the overall height includes. */
  floorGap: number;
  sizes: (typeof dimensionSizes)[keyof typeof dimensionSizes];
  labelWidth(candidate: DimensionCandidate): number;
}

interface Placement {
  /** The drawn extent of the edges. */
  drawing: PaperBox;
  scale: number;
  toPaper(point: Point3): PaperPoint;
}

/** Rows alternate between the two sides: even ones lie below and to the right. */
interface Rows {
  horizontalRows: DimensionRow[];
  verticalRows: DimensionRow[];
}

export interface ViewLayout extends Placement, Rows {
  /** Some measures found no room and are not shown at all. */
  omitsDimensions: boolean;
}

const passes = 8;
/** Dimension rows may shrink the drawing to this share of the scale that it has without them. */
const smallestShare = 0.55;

/**
 * Fits the drawing and its dimension rows into the view's box. A kitchen has more dimensions than a
 * sheet can hold; it then shows each measure once and leaves out the least important ones.
 */
export function layOutView(view: View): ViewLayout {
  const limits = rowLimits(view);
  const stack = (placement: Placement): Rows => {
    const { drawing, toPaper } = placement;
    const range = { min: drawing.y + 2, max: drawing.y + drawing.height - 2 };
    return {
      horizontalRows: limitedRows(view.horizontal, limits.horizontal, (candidates) =>
        stackDimensionRows(candidates, (point) => toPaper(point).x, view.labelWidth),
      ),
      verticalRows: limitedRows(view.vertical, limits.vertical, (candidates) =>
        stackDimensionRows(candidates, (point) => toPaper(point).y, view.labelWidth, range),
      ),
    };
  };
  // The rows decide the scale, and the scale decides which labels fit into one row.
  let reserved = [0, 0];
  let placement = place(view, 0, 0);
  let rows = stack(placement);
  for (let pass = 1; ; pass++) {
    const needed = [rows.horizontalRows.length, rows.verticalRows.length];
    if (pass >= passes && needed.every((count, axis) => count <= reserved[axis])) break;
    // Scale and rows can alternate for ever; after the regular passes the margins only grow.
    reserved =
      pass < passes ? needed : needed.map((count, axis) => Math.max(count, reserved[axis]));
    placement = place(view, reserved[0], reserved[1]);
    rows = stack(placement);
  }
  const omitsDimensions =
    omitsAny(view.horizontal, rows.horizontalRows) || omitsAny(view.vertical, rows.verticalRows);
  return { ...placement, ...rows, omitsDimensions };
}

/** Candidates with the same ends on the axis are one measure. */
const endsOn = (axis: Axis, { a, b }: DimensionCandidate) =>
  [a, b].map((point) => oneDecimal(point[axis])).join();

function omitsAny({ axis, candidates }: ViewDirection, rows: readonly DimensionRow[]): boolean {
  const shown = new Set(rows.flat().map(({ dimension }) => endsOn(axis, dimension)));
  return candidates.some((candidate) => !shown.has(endsOn(axis, candidate)));
}

function place(view: View, horizontalRows: number, verticalRows: number): Placement {
  const { box, bounds, horizontal, vertical, floorGap } = view;
  const { pitch, least, before, after } = view.sizes;
  const marginBefore = (rows: number) => Math.max(least, Math.floor(rows / 2) * pitch + before);
  const rowsAfter = (rows: number) => Math.ceil(rows / 2) * pitch + after;
  const [left, top] = [marginBefore(verticalRows), marginBefore(horizontalRows)];
  const freeWidth = Math.max(10, box.width - left - Math.max(least, rowsAfter(verticalRows)));
  const heightAbove = (bottom: number) => Math.max(10, box.height - top - bottom);
  const [width, height] = extentsOf(view);
  const scale = Math.min(
    freeWidth / width,
    heightAbove(least) / height,
    heightAbove(rowsAfter(horizontalRows)) / (height + floorGap),
  );
  const freeHeight = heightAbove(Math.max(least, rowsAfter(horizontalRows) + floorGap * scale));
  const drawing = {
    x: box.x + left + (freeWidth - width * scale) / 2,
    y: box.y + top + (freeHeight - height * scale) / 2,
    width: width * scale,
    height: height * scale,
  };
  const along = ({ axis }: ViewDirection, point: Point3) =>
    scale * (bounds.max[axis] - point[axis]);
  return {
    drawing,
    scale,
    toPaper: (point) => ({
      x: drawing.x + along(horizontal, point),
      y: drawing.y + along(vertical, point),
    }),
  };
}

const extentsOf = ({ bounds, horizontal, vertical }: View) =>
  [horizontal, vertical].map(({ axis }) => Math.max(1, sizeOn(bounds, axis)));

/** The space available around the drawing at its smallest scale. */
interface Limit {
  rows: number;
  /** The length that is drawn one millimetre long. */
  shortest: number;
}

function rowLimits(view: View): { horizontal: Limit; vertical: Limit } {
  const { pitch, before, after } = view.sizes;
  const scale = smallestShare * place(view, 0, 0).scale;
  const [width, height] = extentsOf(view);
  const limitIn = (room: number) => ({
    rows: Math.max(0, Math.floor((room - before - after) / pitch)),
    shortest: 1 / scale,
  });
  return {
    horizontal: limitIn(view.box.height - (height + view.floorGap) * scale),
    vertical: limitIn(view.box.width - width * scale),
  };
}

const importance = { base: 0, part: 1, gap: 2, offset: 3 } as const;

function limitedRows(
  { axis, candidates }: ViewDirection,
  limit: Limit,
  stack: (candidates: readonly DimensionCandidate[]) => DimensionRow[],
): DimensionRow[] {
  const all = stack(candidates);
  if (all.length <= limit.rows) return all;
  const byImportance = candidates
    .filter(({ length }) => length >= limit.shortest)
    .sort((p, q) => importance[p.kind] - importance[q.kind] || q.length - p.length);
  const byEnds = new Map<string, DimensionCandidate>();
  for (const candidate of byImportance) {
    const ends = endsOn(axis, candidate);
    if (!byEnds.has(ends)) byEnds.set(ends, candidate);
  }
  // Short dimensions belong next to the drawing, long ones further out.
  return stack([...byEnds.values()])
    .slice(0, limit.rows)
    .reverse();
}

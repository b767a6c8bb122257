/*
 * Finds the lengths worth showing on a drawing of construction parts. For one axis it first
 * collects the parts' own lengths, then compares parts pairwise for clear gaps and set-backs,
 * probing them with lines along the axis. Everything passes through one list that drops repeats
 * within an element, so the order of adding decides which candidate stays. Slanted edges are
 * collected separately for each view, by their true length.
 */
import { type Axis, middleOn, type Point3 } from "../../elements/geometry";
import { oneDecimal } from "../../shell/arithmetic";
import {
  type Bounds,
  type ConstructionPart,
  isSame,
  type Segment,
  tolerance,
} from "../models/modelRecords";
import { axisRayHits, otherAxes } from "./axisRayHits";

export interface DimensionCandidate {
  /** `a` is not after `b` on the dimension's axis. */
  a: Point3;
  b: Point3;
  length: number;
  /** A part's length, the clear gap between parallel panels, a set-back, or a pedestal's legs. */
  kind: "part" | "gap" | "offset" | "base";
  /**
   * Measures between two elements are booked to the first one of the pair.
   */
  itemId: string;
  drawerInternal: boolean;
}

export type DimensionLayout = "front" | "plan" | "side";

/**
 * Shorter measures than this are dropped.
 */
const shortest = 0.5;
/** Further apart than this, the ends of two parts in line are no set-back of one from the other. */
const longestSetBack = 50;

/** Everything worth a dimension along one axis; an element gives each measure once. */
export function dimensionCandidates(
  parts: readonly ConstructionPart[],
  axis: Axis,
): DimensionCandidate[] {
  const { candidates, add, hasPartBetween } = createCandidateList(axis);
  // Part lengths must come before the pairs: they take precedence over gaps and set-backs with the
  // same ends, and `hasPartBetween` looks them up.
  for (const part of parts) {
    for (const ends of partLengths(part, axis)) add(part, "part", ends);
  }

  const [u, v] = otherAxes[axis];
  const overlaps = (first: ConstructionPart, second: ConstructionPart, on: Axis) =>
    overlapOn(first.bounds, second.bounds, on) > tolerance;
  // Parts inside a drawer give their own lengths but are not paired with others. They can still
  // block a gap, since `inLine` is taken from all parts.
  const outer = parts.filter(({ drawerInternal }) => !drawerInternal);
  for (const [index, first] of outer.entries()) {
    const inLine = parts.filter((other) => overlaps(first, other, u) && overlaps(first, other, v));
    for (const second of outer.slice(index + 1)) {
      const [onU, onV] = [overlaps(first, second, u), overlaps(first, second, v)];
      // Parts that overlap on neither cross axis lie diagonally to each other and have no common
      // measure.
      if (!onU && !onV) continue;
      const pair = { first, second, axis };
      if (!isParallel(pair)) {
        // Overlap on both cross axes means one part lies in line with the other; with overlap on
        // one, they can only touch on the other axis.
        const offsets = onU && onV ? setBacksInLine(pair) : setBacksSideBySide(pair, onU ? v : u);
        for (const ends of offsets) add(first, "offset", ends);
      } else if (onU && onV) {
        const gap = clearGap(pair, inLine);
        // Within one element the list itself drops such a gap. Between two, the spanning board may
        // belong to the second, whose lengths the list doesn't compare with the first's.
        const isPartLength = (ends: Segment) =>
          first.itemId !== second.itemId &&
          [first, second].some(({ itemId }) => hasPartBetween(itemId, ends));
        if (gap && !isPartLength(gap)) add(first, "gap", gap);
      }
    }
  }
  return candidates;
}

/** The one view that shows a candidate of this axis. */
export function dimensionViewOf(
  { kind, drawerInternal }: DimensionCandidate,
  axis: Axis,
): DimensionLayout {
  if (drawerInternal) return axis === "x" ? "plan" : "side";
  if (axis !== "z") return "front";
  return kind === "part" ? "plan" : "side";
}

/** The true lengths of the edges that lie slanted in the plane of a view, each once for an element. */
export function inPlaneEdgeLengths(
  parts: readonly ConstructionPart[],
  horizontal: Axis,
  vertical: Axis,
): DimensionCandidate[] {
  // The axis that is neither horizontal nor vertical, along which the view looks.
  const depthAxis = otherAxes[horizontal].find((axis) => axis !== vertical)!;
  const found = new Map<string, DimensionCandidate>();
  for (const { shape, edges, itemId, drawerInternal } of parts) {
    if (shape !== "panel") continue;
    for (const [a, b] of edges) {
      const keeps = (axis: Axis) => isSame(a[axis], b[axis]);
      // An edge that changes in depth would appear shortened, and one that keeps either view axis
      // is no slanted edge.
      if (!keeps(depthAxis) || keeps(horizontal) || keeps(vertical)) continue;
      const length = Math.hypot(b.x - a.x, b.y - a.y, b.z - a.z);
      const key = `${itemId}|${oneDecimal(length)}`;
      if (length < shortest || found.has(key)) continue;
      found.set(key, { a, b, length, kind: "part", itemId, drawerInternal });
    }
  }
  return [...found.values()];
}

function createCandidateList(axis: Axis) {
  const candidates: DimensionCandidate[] = [];
  const keys = new Set<string>();
  const partsByItem = new Map<string, Segment[]>();
  return {
    candidates,
    add(part: ConstructionPart, kind: DimensionCandidate["kind"], [from, to]: Segment) {
      const { itemId, drawerInternal } = part;
      const [a, b] = from[axis] <= to[axis] ? [from, to] : [to, from];
      const length = b[axis] - a[axis];
      // The inside of a drawer goes to other views than the rest, so its measures are compared
      // only among themselves.
      const owner = `${itemId}|${drawerInternal}`;
      // An element shows a length once per kind, wherever it occurs: two sides 720 high give one
      // candidate.
      const lengthKey = `${owner}|${kind}|${oneDecimal(length)}`;
      // Leaves out the kind, so a gap with the same ends as a part's length is dropped too.
      const endsKey = `${owner}|${oneDecimal(a[axis])}|${oneDecimal(b[axis])}`;
      if (length < shortest || keys.has(lengthKey) || keys.has(endsKey)) return;
      keys.add(lengthKey).add(endsKey);
      candidates.push({ a, b, length, kind, itemId, drawerInternal });
      if (kind === "part") partsByItem.set(itemId, [...(partsByItem.get(itemId) ?? []), [a, b]]);
    },
    hasPartBetween: (itemId: string, [from, to]: Segment) =>
      partsByItem
        .get(itemId)
        ?.some(([a, b]) => isSame(a[axis], from[axis]) && isSame(b[axis], to[axis])),
  };
}

function partLengths(part: ConstructionPart, axis: Axis): Segment[] {
  if (part.shape === "cylinder") {
    // A cylinder is measured through its centre instead of along its edges, which keeps a lying
    // rod to its own axis.
    const ends = passage(part, axis, centreOf(part.bounds));
    return ends ? [ends] : [];
  }
  // An edge runs along the axis when both of its other coordinates stay the same.
  return part.edges.filter(([a, b]) => otherAxes[axis].every((on) => isSame(a[on], b[on])));
}

interface Pair {
  first: ConstructionPart;
  second: ConstructionPart;
  axis: Axis;
}

const isParallel = ({ first, second }: Pair) =>
  first.normalAxes.some((axis) => second.normalAxes.includes(axis));

/** From the exit of one part to the entry of the other, unless one of `inLine` lies between them. */
function clearGap(pair: Pair, inLine: readonly ConstructionPart[]): Segment | null {
  const { first, second, axis } = pair;
  const point = overlapCentre(pair);
  const passages = [passage(first, axis, point), passage(second, axis, point)];
  if (!passages[0] || !passages[1]) return null;
  // The pair comes in the order of the parts, so it is sorted by entry: sides at 0 to 18 and 582
  // to 600 leave the gap from 18 to 582.
  const [near, far] =
    passages[0][0][axis] < passages[1][0][axis]
      ? [passages[0], passages[1]]
      : [passages[1], passages[0]];
  // Moving both limits inwards keeps the two parts themselves, which are also in `inLine`, from
  // blocking their own gap.
  const start = near[1][axis] + tolerance;
  const end = far[0][axis] - tolerance;
  // Parts that touch or overlap have no gap.
  if (start >= far[0][axis]) return null;
  // The comparison of bounds is quick and rules out most parts. The ray then decides, since a line
  // can pass through a part's bounds without meeting a face.
  const blocks = (other: ConstructionPart) => {
    const { min, max } = other.bounds;
    return (
      max[axis] > start &&
      min[axis] < end &&
      otherAxes[axis].every((on) => min[on] < point[on] && point[on] < max[on]) &&
      axisRayHits(other, axis, point).some((hit) => hit[axis] > start && hit[axis] < end)
    );
  };
  return inLine.some(blocks) ? null : [near[1], far[0]];
}

/** For a part that lies within another one of its element, such as a back in its groove. */
function setBacksInLine(pair: Pair): Segment[] {
  const { first, second, axis } = pair;
  if (first.itemId !== second.itemId) return [];
  const point = overlapCentre(pair);
  const [p, q] = [passage(first, axis, point), passage(second, axis, point)];
  if (!p || !q || !isNested(p, q, axis)) return [];
  // A back at 540 to 543 in a side of 0 to 560 gives 540 and 17, and only 17 remains.
  return endToEnd(p, q).filter((ends) => lengthOn(ends, axis) <= longestSetBack);
}

/** For a part that butts against another one, such as a shelf against a side. */
function setBacksSideBySide(pair: Pair, touchAxis: Axis): Segment[] {
  const { first, second, axis } = pair;
  const span = ({ bounds }: ConstructionPart) => [bounds.min, bounds.max] as const;
  // An overlap of zero means that the two boxes meet face to face.
  const touches = isSame(overlapOn(first.bounds, second.bounds, touchAxis), 0);
  if (!touches || !isNested(span(first), span(second), axis)) return [];
  // The centre of the overlap lies on the shared face, so each part is probed through its own
  // middle instead.
  const [p, q] = [first, second].map((part) =>
    passage(part, axis, { ...overlapCentre(pair), [touchAxis]: middleOn(part.bounds, touchAxis) }),
  );
  if (!p || !q) return [];
  // A shelf from 25 to 500 against a side of 560 has the limit 280, so 25 and 60 both stay.
  const limit = Math.max(lengthOn(p, axis), lengthOn(q, axis)) / 2;
  return endToEnd(p, q).filter((ends) => lengthOn(ends, axis) < limit);
}

/** Entry and exit of a line that crosses the part exactly once. */
function passage(part: ConstructionPart, axis: Axis, point: Point3): Segment | null {
  const hits = axisRayHits(part, axis, point);
  // A miss gives no hits and a line through a recess can give four; neither has one clear entry
  // and exit.
  return hits.length === 2 ? [hits[0], hits[1]] : null;
}

function isNested(p: Segment, q: Segment, axis: Axis): boolean {
  // The tolerance lets parts with flush ends count as nested.
  const contains = (outer: Segment, inner: Segment) =>
    outer[0][axis] <= inner[0][axis] + tolerance && outer[1][axis] >= inner[1][axis] - tolerance;
  return contains(p, q) || contains(q, p);
}

/**
 * Pairs entry with entry and exit with exit, which gives the set-back at either end.
 */
const endToEnd = (p: Segment, q: Segment): Segment[] => [
  [p[0], q[0]],
  [p[1], q[1]],
];

const lengthOn = ([a, b]: Segment, axis: Axis) => Math.abs(b[axis] - a[axis]);

/** Negative for boxes that are apart. */
const overlapOn = (a: Bounds, b: Bounds, axis: Axis) =>
  Math.min(a.max[axis], b.max[axis]) - Math.max(a.min[axis], b.min[axis]);

function overlapCentre({ first: { bounds: a }, second: { bounds: b } }: Pair): Point3 {
  // Also works for boxes that are apart: 0 to 18 and 582 to 600 overlap by -564, and 582 - 282 =
  // 300 is the middle between them.
  const middle = (on: Axis) => Math.max(a.min[on], b.min[on]) + overlapOn(a, b, on) / 2;
  return { x: middle("x"), y: middle("y"), z: middle("z") };
}

const centreOf = (bounds: Bounds): Point3 => ({
  x: middleOn(bounds, "x"),
  y: middleOn(bounds, "y"),
  z: middleOn(bounds, "z"),
});

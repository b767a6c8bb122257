import { type Axis, type Point3, planCross, planDelta, planLength } from "../geometry";
import type { Hole, LineCut, PanelCut } from "./panelCutRecords";
import { lineCutEnds, type Outline, outlineEdges, splitOutlineByPath } from "./splitOutline";

/** The box of a part before any cut. */
interface Blank {
  min: Point3;
  max: Point3;
}

/** The axes of a panel: `u` and `v` span its broad face. */
interface PanelFrame {
  thin: Axis;
  u: Axis;
  v: Axis;
}

/** A panel's face after its cuts. */
interface CutFace {
  outline: Outline;
  holes: readonly Hole[];
}

const frames: readonly PanelFrame[] = [
  { thin: "x", u: "y", v: "z" },
  { thin: "y", u: "z", v: "x" },
  { thin: "z", u: "x", v: "y" },
];

/** Null unless both sizes of the face are more than twice the thickness. */
export function thinPanelFrame({ min, max }: Blank): PanelFrame | null {
  const size = (axis: Axis) => max[axis] - min[axis];
  return frames.find(({ thin, u, v }) => Math.min(size(u), size(v)) > 2 * size(thin)) ?? null;
}

/** A hole as a rectangle with half sizes `a` and `b`, grown by the radius `r`. */
const extentOf = (hole: Hole) =>
  hole.kind === "rectangle" ? { a: hole.w / 2, b: hole.h / 2, r: 0 } : { a: 0, b: 0, r: hole.r };

/** A hole may touch neither the outline nor another hole. */
export function holeFitsPanel(hole: Hole, outline: Outline, accepted: readonly Hole[]): boolean {
  const { a, b, r } = extentOf(hole);
  const isProper = [hole.x, hole.y, a, b, r].every(Number.isFinite) && Math.min(a, b) + r > 0;
  const centre = { x: hole.x, z: hole.y };
  const isInside = outlineEdges(outline).every(({ from, direction }) => {
    const length = planLength(direction);
    const reach = Math.abs(direction.z) * a + Math.abs(direction.x) * b + length * r;
    return length < 1e-7 || planCross(direction, planDelta(centre, from)) > reach;
  });
  return isProper && isInside && accepted.every((other) => areApart(hole, other));
}

function areApart(first: Hole, second: Hole): boolean {
  const [p, q] = [extentOf(first), extentOf(second)];
  const gapU = Math.max(0, Math.abs(first.x - second.x) - p.a - q.a);
  const gapV = Math.max(0, Math.abs(first.y - second.y) - p.b - q.b);
  return Math.hypot(gapU, gapV) > p.r + q.r;
}

/** The outline that a straight cut leaves. */
export function applyLineCut(outline: Outline, cut: LineCut, accepted: readonly Hole[]): Outline {
  const ends = lineCutEnds(outline, cut.start, cut.end);
  const [smaller, larger] = splitOutlineByPath(outline, ends).regions;
  const kept = cut.remove === "smaller" ? larger : smaller;
  if (!accepted.every((hole) => holeFitsPanel(hole, kept, []))) {
    throw new Error("Odabrani rez mora ostaviti postojeće otvore cijelima.");
  }
  return kept;
}

/** Whether a new cut can follow the earlier ones. A straight cut that can't throws its reason. */
export function cutFitsPanel(
  cut: PanelCut,
  blank: Blank,
  frame: PanelFrame,
  earlier: readonly PanelCut[] = [],
): boolean {
  return withCut(cutFace(blank, frame, earlier) ?? blankFace(blank, frame), cut) !== null;
}

/** The face after all cuts that still fit, in their order; null when none does. */
export function cutFace(
  blank: Blank,
  frame: PanelFrame,
  cuts: readonly PanelCut[],
): CutFace | null {
  let face: CutFace | null = null;
  for (const cut of cuts.filter(({ thin }) => thin === frame.thin)) {
    try {
      face = withCut(face ?? blankFace(blank, frame), cut) ?? face;
    } catch {
      // The part was resized since this straight cut was made. The later cuts still apply.
    }
  }
  return face;
}

function withCut({ outline, holes }: CutFace, cut: PanelCut): CutFace | null {
  if (cut.kind === "line") return { outline: applyLineCut(outline, cut, holes), holes };
  return holeFitsPanel(cut, outline, holes) ? { outline, holes: [...holes, cut] } : null;
}

const blankFace = ({ min, max }: Blank, { u, v }: PanelFrame): CutFace => ({
  outline: [
    { x: min[u], z: min[v] },
    { x: max[u], z: min[v] },
    { x: max[u], z: max[v] },
    { x: min[u], z: max[v] },
  ],
  holes: [],
});

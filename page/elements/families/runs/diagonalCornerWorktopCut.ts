import { clamp } from "../../../shell/arithmetic";
import type { CabinetItem, WorktopCutBlank } from "../../../shell/project/projectRecord";
import { type PlanPoint, planDelta, planDot } from "../../geometry";
import { rangeOf } from "../../ranges";
import { baseSize } from "../../units/baseUnit";

/**
 * The worktop of a kitchen that is one diagonal corner unit: a main piece as deep as the board, whose
 * finished front edge lies over the door, and a triangle behind it.
 */
export interface DiagonalWorktopCut {
  /** Outlines in the unit's own frame. */
  main: PlanPoint[];
  patch: PlanPoint[];
  /** Ends of the front edge. */
  front: [PlanPoint, PlanPoint];
  mainBlank: WorktopCutBlank;
  patchBlank: WorktopCutBlank | null;
}

export function diagonalCornerWorktopCut(unit: CabinetItem, stockDepth = 920): DiagonalWorktopCut {
  const { width, depth } = baseSize(unit);
  const [w, d] = [width, depth].map((size) => Math.max(200, size + 20) / 2);
  const [blankW, blankD] = [width, depth].map((size) => Math.max(200, size - 38) / 2);
  const shift = { x: w - blankW - 18, z: blankD + 18 - d };
  const within = (value: number, limit: number) => clamp(value, -limit, limit);
  const armX = within(w - (unit.rightDepth || 560) - 40, w);
  const armZ = within((unit.leftDepth || 560) + 40 - d, d);
  const outline = [
    { x: -w, z: -d },
    { x: w, z: -d },
    { x: w, z: d },
    { x: armX, z: d },
    { x: -w, z: armZ },
  ].map(({ x, z }) => ({ x: x + shift.x, z: z + shift.z }));

  const [, corner, , start, end] = outline;
  const along = planDelta(end, start);
  const length = Math.hypot(along.x, along.z);
  const direction = { x: along.x / length, z: along.z / length };
  const side = { x: direction.z, z: -direction.x };
  const rearwards = planDot(planDelta(corner, start), side) < 0 ? -1 : 1;
  const behindBoard = (point: PlanPoint) =>
    stockDepth - rearwards * planDot(planDelta(point, start), side);

  const main = clipPolygonToHalfPlane(outline, behindBoard);
  const patch = clipPolygonToHalfPlane(outline, behindBoard, false);
  const diagonal = Math.SQRT1_2;
  const patchLength = extent(patch, { x: diagonal, z: diagonal });
  const patchDepth = extent(patch, { x: diagonal, z: -diagonal });
  return {
    main,
    patch,
    front: [start, end],
    mainBlank: { length: extent(main, direction), depth: stockDepth },
    patchBlank:
      patchLength > 1 && patchDepth > 1 ? { length: patchLength, depth: patchDepth } : null,
  };
}

/** Whole millimetres that hold the outline, measured along a direction. */
function extent(outline: readonly PlanPoint[], direction: PlanPoint): number {
  if (outline.length === 0) return 0;
  const { min, max } = rangeOf(...outline.map((point) => planDot(point, direction)));
  return Math.ceil(max - min - 1e-6);
}

/** The part of a closed outline where the function is not negative, or that where it is not positive. */
function clipPolygonToHalfPlane(
  outline: readonly PlanPoint[],
  distance: (point: PlanPoint) => number,
  keepPositive = true,
): PlanPoint[] {
  const inside = (value: number) => (keepPositive ? value >= -1e-7 : value <= 1e-7);
  return outline.flatMap((point, index) => {
    const next = outline[(index + 1) % outline.length];
    const [here, there] = [distance(point), distance(next)];
    const kept = inside(here) ? [point] : [];
    if (inside(here) === inside(there)) return kept;
    const share = here / (here - there);
    return [
      ...kept,
      { x: point.x + (next.x - point.x) * share, z: point.z + (next.z - point.z) * share },
    ];
  });
}

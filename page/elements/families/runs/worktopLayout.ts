import type { CabinetItem, RunSegment, WorktopItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { baseSize } from "../../units/baseUnit";
import { dbsThicknessOf } from "../../units/decorativeSidePanels";
import { type DiagonalWorktopCut, diagonalCornerWorktopCut } from "./diagonalCornerWorktopCut";
import {
  type CornerEnd,
  cornersOf,
  type KitchenRow,
  lineAlong,
  type RowUnit,
  rowsOf,
  rowUnits,
} from "./kitchenRows";
import {
  boxBetweenFrames,
  middleOf,
  outOfFrame,
  overlapOf,
  type Range,
  rangeOf,
} from "./planGeometry";

/** A worktop's position, and the derived fields that the layout writes into its item. */
export interface WorktopLayout {
  /** Height of its lower face: the worktop lies on the highest unit. */
  underside: number;
  fields: Partial<WorktopItem>;
  /** Over one diagonal corner unit alone. */
  diagonal?: { unit: CabinetItem; cut: DiagonalWorktopCut };
}

/** Fronts are 20 thick, and the worktop ends above their faces. */
const frontOverhang = 20;
const stockDepths = [600, 650, 900, 920];

export const worktopThickness = ({ thickness, height }: WorktopItem): number =>
  thickness || height || 38;

/** The pieces over the rows; none for a worktop that is one slab of the item's own size. */
export function worktopSegments(item: WorktopItem): readonly RunSegment[] {
  const isManual = item.autoLayout === false && !item.preserveSavedSegments;
  return isManual ? [] : (item.segments ?? []);
}

/** Null without a unit to lie on; the item then stays as it is. */
export function layoutWorktop(item: WorktopItem, context: ElementContext): WorktopLayout | null {
  const { project, familyOf } = context;
  const units = project.items.filter(
    (unit): unit is CabinetItem => familyOf(unit)?.carriesWorktop === true,
  );
  if (units.length === 0) return null;
  const underside = Math.max(...units.map(topOf));
  const height = worktopThickness(item);
  const depth = stockDepths.find((known) => known === Number(item.stockDepth)) ?? 600;

  const [unit] = units;
  if (units.length === 1 && unit.model === "LOWER_CORNER_DIAGONAL" && item.autoLayout !== false) {
    const cut = diagonalCornerWorktopCut(unit, depth);
    return {
      underside,
      diagonal: { unit, cut },
      fields: {
        height,
        depth,
        width: cut.mainBlank.length,
        segments: [],
        preserveSavedSegments: false,
        diagonalCutParts: {
          main: cut.mainBlank,
          patch: cut.patchBlank,
          operations: [
            { part: "glavni", type: "contour_cut", points: cut.main },
            { part: "dodatni", type: "contour_cut", points: cut.patch },
          ],
          frontEdge: "tvornički obrađen; ne glodati",
        },
      },
    };
  }

  const isKept = item.preserveSavedSegments && item.segments?.length;
  // An older project changed the worktop as one slab, before it had an automatic layout.
  const isOneSlab = !Array.isArray(item.segments) && item.partOverrides?.["part-1"] !== undefined;
  const fields = { height, diagonalCutParts: undefined };
  if (isKept || item.autoLayout === false || isOneSlab) return { underside, fields };

  const segments = layoutSegments(units, context, depth);
  const width = Math.max(0, ...segments.map(({ length }) => length));
  return {
    underside,
    fields: { ...fields, ...meanPlace(segments), segments, width, depth },
  };
}

/** A bathroom base may hang on the wall. */
function topOf(unit: CabinetItem): number {
  const { height, legHeight } = baseSize(unit);
  return (unit.y ?? 0) + legHeight + height;
}

/** The middle of a layout, used as the item's position. */
export function meanPlace(segments: readonly RunSegment[]): { x?: number; z?: number } {
  if (segments.length === 0) return {};
  const mean = (axis: "x" | "z") =>
    segments.reduce((sum, segment) => sum + segment[axis], 0) / segments.length;
  return { x: mean("x"), z: mean("z") };
}

const withPanels = (item: CabinetItem): RowUnit[] =>
  rowUnits(item, (hasPanel) => (hasPanel ? dbsThicknessOf(item) : 0));

const frontEdge = ({ front, facing }: KitchenRow) => front + facing * frontOverhang;

function layoutSegments(
  units: readonly CabinetItem[],
  { project, familyOf }: ElementContext,
  depth: number,
): RunSegment[] {
  const rows = rowsOf(units.flatMap(withPanels));
  const spans = new Map(rows.map((row) => [row, row.along]));
  const endTo = ({ row, outward }: CornerEnd, end: number) => {
    const { min, max } = spans.get(row)!;
    spans.set(row, outward === 1 ? { min: end, max } : { min, max: end });
  };
  for (const { through, other } of cornersOf(rows)) {
    const { near, wall, outward } = through;
    const reachesWall = through.hasCornerUnit || outward * (wall - near) >= 0;
    if (!reachesWall) endTo(through, wall);
    endTo(other, lineAlong(other.row, frontEdge(through.row)));
  }

  const tallUnits = project.items
    .filter((item): item is CabinetItem => familyOf(item)?.isTall === true)
    .flatMap(withPanels);
  return rows
    .map((row) => ({ row, pieces: withoutTallUnits(spans.get(row)!, row, tallUnits) }))
    .filter(({ pieces }) => pieces.length > 0)
    .flatMap(({ row, pieces }, index) =>
      pieces.map((piece) => ({
        index: index + 1,
        length: Math.round(piece.max - piece.min),
        depth,
        ...outOfFrame(row.turns, {
          u: middleOf(piece),
          v: frontEdge(row) - (row.facing * depth) / 2,
        }),
        rotation: 90 * row.turns,
      })),
    );
}

/** Tall units interrupt the worktop. A remaining piece without a base unit below it is dropped. */
function withoutTallUnits(span: Range, row: KitchenRow, tallUnits: readonly RowUnit[]): Range[] {
  let pieces = [span];
  for (const { turns, along, across, facing } of tallUnits) {
    const front = facing === 1 ? across.max : across.min;
    const v = rangeOf(across.min, across.max, front + facing * frontOverhang);
    const tall = boxBetweenFrames(turns, row.turns, { u: along, v });
    if (overlapOf(tall.v, rangeOf(row.front, row.rear)) <= 1) continue;
    pieces = pieces.flatMap((piece) =>
      overlapOf(piece, tall.u) <= 0
        ? [piece]
        : [
            { min: piece.min, max: tall.u.min },
            { min: tall.u.max, max: piece.max },
          ],
    );
  }
  return pieces.filter((piece) => row.units.some(({ body }) => overlapOf(body, piece) > 1));
}

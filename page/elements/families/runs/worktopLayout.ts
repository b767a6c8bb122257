import { type StockSheet, worktopFactoryFormat } from "../../../materials/stockSheet";
import type { CabinetItem, RunSegment, WorktopItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import type { PlanPoint } from "../../geometry";
import { middleOf, overlapOf, type Range } from "../../ranges";
import { sidePanelReach } from "../../units/decorativeSidePanels";
import { isWall } from "../../wallPlacement";
import { type DiagonalWorktopCut, diagonalCornerWorktopCut } from "./diagonalCornerWorktopCut";
import { endAtCorners, furthest, lineAlong } from "./endAtCorners";
import { canEndRun, type FloorItem, floorItems, frontDepth, reachInRow } from "./floorItems";
import {
  divideRow,
  type KitchenRow,
  type RowUnit,
  rowsOf,
  rowUnits,
  topOf,
  wallGap,
} from "./kitchenRows";
import { boxBetweenFrames, quarterTurns } from "./planGeometry";
import { joinsRow, placeInRoom, type SquaredRoom, squareRoom } from "./squaredRoom";
import { splitSpanAtJoints } from "./stockLengths";

/** A worktop's position, and the derived fields that the layout writes into its item. */
export interface WorktopLayout {
  /** Height of the lower face of a slab that isn't one of `fields.segments`. */
  underside: number;
  fields: Partial<WorktopItem>;
  /** Over one diagonal corner unit alone. */
  diagonal?: { unit: CabinetItem; cut: DiagonalWorktopCut };
}

const stockDepths = [600, 650, 900, 920];

/** The factory board that a worktop is cut from. */
export function worktopBoard({ stockDepth, stockLength, depth = 0 }: WorktopItem): StockSheet {
  const boardDepth = stockDepth || stockDepths.find((known) => known >= depth) || depth;
  return worktopFactoryFormat(boardDepth, stockLength);
}

export const worktopThickness = ({ thickness, height }: WorktopItem): number =>
  thickness || height || 38;

/** Null without a unit to lie on; the item then stays as it is. */
export function layoutWorktop(item: WorktopItem, context: ElementContext): WorktopLayout | null {
  const units = worktopUnits(context);
  if (units.length === 0) return null;
  const underside = undersideOf(item, units);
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

  const kept = item.preserveSavedSegments ? (item.segments ?? []) : [];
  // An older project changed the worktop as one slab, before it had an automatic layout.
  const isOneSlab = !Array.isArray(item.segments) && item.partOverrides?.["part-1"] !== undefined;
  const fields = { height, diagonalCutParts: undefined };
  if (kept.length > 0) {
    const segments = kept.map((piece) => ({ ...piece, elevation: undersideOf(piece, units) }));
    return { underside, fields: { ...fields, segments } };
  }
  if (item.autoLayout === false || isOneSlab) return { underside, fields };

  const maxLength = worktopBoard(item).sheetWidth ?? undefined;
  const segments = layoutSegments(squareRoom(context), { thickness: height, depth, maxLength });
  const width = Math.max(0, ...segments.map(({ length }) => length));
  return {
    underside,
    fields: { ...fields, ...meanPlace(segments), segments, width, depth },
  };
}

const worktopUnits = ({ project, familyOf }: ElementContext): CabinetItem[] =>
  project.items.filter((unit): unit is CabinetItem => familyOf(unit)?.carriesWorktop === true);

/** The top of the highest unit under a slab, or of all units for one that lies beside them. */
function undersideOf(
  slab: Partial<RunSegment> & { width?: number },
  units: readonly CabinetItem[],
): number {
  const { x = 0, z = 0, rotation, length = slab.width ?? 0, depth = 0 } = slab;
  const boxOf = (width: number, depth: number, turn: number | undefined, at: PlanPoint) =>
    boxBetweenFrames(quarterTurns(turn), 0, { u: rangeAround(width), v: rangeAround(depth) }, at);
  const own = boxOf(length, depth, rotation, { x, z });
  const under = units.filter((unit) => {
    const { u, v } = boxOf(unit.width, unit.depth, unit.rotation, unit);
    return Math.min(overlapOf(u, own.u), overlapOf(v, own.v)) > 1;
  });
  return Math.max(...(under.length > 0 ? under : units).map(topOf));
}

const rangeAround = (size: number) => ({ min: -size / 2, max: size / 2 });

/** The middle of a layout, used as the item's position. */
export function meanPlace(segments: readonly RunSegment[]): { x?: number; z?: number } {
  if (segments.length === 0) return {};
  const mean = (axis: "x" | "z") =>
    segments.reduce((sum, segment) => sum + segment[axis], 0) / segments.length;
  return { x: mean("x"), z: mean("z") };
}

const frontEdge = ({ front, facing }: KitchenRow) => front + facing * frontDepth;

const shortestPiece = 50;

/** Tops that differ by more carry slabs of their own. */
const highestStep = 100;

function layoutSegments(
  room: SquaredRoom,
  { thickness, depth, maxLength }: { thickness: number; depth: number; maxLength?: number },
): RunSegment[] {
  const surroundings = floorItems(room);
  const { familyOf } = room;
  const isStep = (a: RowUnit, b: RowUnit) => Math.abs(a.top - b.top) > highestStep;
  const isObstacle = (floorItem: FloorItem, part: KitchenRow) => {
    const tops = part.units.map(({ top }) => top);
    const highest = Math.max(...tops);
    if (!canEndRun(floorItem) || floorItem.bottom >= highest + thickness) return false;
    if (!familyOf(floorItem.item)?.carriesWorktop) return floorItem.top > Math.min(...tops) + 1;
    return floorItem.top > highest + highestStep + 1 || !joinsRow(part, floorItem);
  };
  const rows = rowsOf(
    worktopUnits(room).flatMap((unit) =>
      rowUnits(unit, room, (side) => sidePanelReach(unit, side)),
    ),
  ).flatMap((row, index) =>
    divideRow(row, surroundings, { isStep, isObstacle }).map((part) => ({
      ...part,
      index: index + 1,
    })),
  );

  const undersides = new Map<KitchenRow, number>(rows.map((row) => [row, highestTop(row.units)]));
  const corners = endAtCorners(rows, {
    through: ({ through }) =>
      through.hasCornerUnit ? through.near : furthest(through, through.wall),
    other: ({ through, other }) => lineAlong(other.row, frontEdge(through.row)),
    canMeet: (a, b) => Math.abs(undersides.get(a)! - undersides.get(b)!) <= highestStep,
    shortest: shortestPiece,
    rearEdge: (row) => frontEdge(row) - row.facing * depth,
  });
  // Slabs that meet lie at one height, also around several corners.
  for (const _ of corners) {
    for (const { through, other } of corners) {
      const both = Math.max(undersides.get(through.row)!, undersides.get(other.row)!);
      undersides.set(through.row, both).set(other.row, both);
    }
  }
  // Where a slab goes on over the last unit of the other row, nothing remains of that row's own.
  const slabs = rows.filter(({ along }) => along.max - along.min > 1);
  return slabs.flatMap((row): RunSegment[] => {
    const elevation = undersides.get(row)!;
    const walls = surroundings.filter(({ item, top }) => isWall(item) && top > elevation);
    const cutDepth = Math.min(depth, roomBehind(row, walls));
    const joints = unitEnds(
      row.units.map(({ along }) => along),
      row.along,
    );
    const pieces = splitSpanAtJoints({ ...row.along, joints, maxLength });
    return pieces.map((piece, at) => {
      const { rotation, ...place } = placeInRoom(row, {
        u: middleOf(piece),
        v: frontEdge(row) - (row.facing * cutDepth) / 2,
      });
      return {
        index: row.index,
        length: Math.round(piece.length),
        depth: cutDepth,
        ...place,
        elevation,
        rotation,
        ...(pieces.length > 1 && { stockPieceIndex: at + 1 }),
      };
    });
  });
}

/** Where a run can be divided: at the ends of its units, but not along another unit. */
export function unitEnds(spans: readonly Range[], along: Range): number[] {
  return spans
    .flatMap(({ min, max }) => [min, max])
    .filter((end) => Math.min(end - along.min, along.max - end) >= shortestPiece)
    .filter((end) => !spans.some(({ min, max }) => min < end - 1 && max > end + 1));
}

/**
 * From the front edge to the wall, where units are so shallow that the narrowest factory board doesn't
 * fit. Units that touch the wall keep a whole board: it overhangs their fronts by a little more.
 */
function roomBehind(row: KitchenRow, walls: readonly FloorItem[]): number {
  const along = { min: row.along.min + 1, max: row.along.max - 1 };
  const distances = walls
    .flatMap((wall) => reachInRow(wall, row, "v", along) ?? [])
    .map(({ min, max }) => (row.facing === 1 ? max : min))
    .filter((face) => row.facing * (row.rear - face) > -1)
    .map((face) => row.facing * (frontEdge(row) - face));
  const room = Math.round(Math.min(...distances));
  return room < stockDepths[0] - wallGap ? room : Number.POSITIVE_INFINITY;
}

const highestTop = (units: readonly { top: number }[]) => Math.max(...units.map(({ top }) => top));

/*
 * Works out the height of the plinth and the boards that stand before the legs of the kitchen's
 * rows. The units are first gathered into rows in a squared copy of the room, then the rows are
 * divided at obstacles, ended at corners and cut to stock length, and the pieces are placed back
 * in the real room. `endAtCorners` changes the rows in place, so it has to run after the division
 * and before the cutting.
 */
import { sixDecimals } from "../../../shell/arithmetic";
import {
  type CabinetItem,
  defaultDecor,
  type PlinthItem,
  type ProjectItem,
  type RunSegment,
} from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { middleOf } from "../../ranges";
import { cornerPanelSpan, isRoomCorner } from "../../units/cornerUnits";
import { sidePanelReach } from "../../units/decorativeSidePanels";
import { verticalGolaReach } from "../../units/verticalGola";
import { type CornerEnd, endAtCorners, lineAlong } from "./endAtCorners";
import { canEndRun, type FloorItem, floorItems } from "./floorItems";
import { divideRow, type KitchenRow, plinthLine, rowsOf, rowUnits } from "./kitchenRows";
import { joinsRow, placeInRoom, squareRoom } from "./squaredRoom";
import {
  maxStockLength,
  runJointPositions,
  splitSpanAtJoints,
  stockFitEpsilon,
} from "./stockLengths";
import { meanPlace, unitEnds } from "./worktopLayout";

export const plinthThickness = 18;

export function plinthMaterial(item: PlinthItem, { project }: ElementContext): string {
  return item.material || project.defaults?.frontMaterial || defaultDecor;
}

/** The fields that the layout writes into the plinth; null without a unit to stand under. */
export function layoutPlinth(
  item: PlinthItem,
  context: ElementContext,
): Partial<PlinthItem> | null {
  const units = plinthUnits(context);
  if (units.length === 0) return null;
  // Legs of 120 and 0 give 100 - 5 = 95, since missing or zero legs count as 100. The check for no
  // units must stay above, as the minimum of nothing is Infinity.
  const height = Math.max(1, Math.min(...units.map(({ legHeight }) => legHeight || 100)) - 5);
  const fields = { height, depth: plinthThickness };
  // Without segments and width in the result, the caller's merge leaves the item's own ones as
  // they are.
  if (item.autoLayout === false || item.preserveSavedSegments) return fields;

  const room = squareRoom(context);
  const surroundings = floorItems(room);
  // Only what reaches below the plinth's top can end it. A unit with a plinth of its own still
  // ends this one when it stands too askew to join the row.
  const isObstacle = (floorItem: FloorItem, part: KitchenRow) =>
    floorItem.bottom < height &&
    (floorItem.isSidePanel ||
      (canEndRun(floorItem) &&
        !(standsOnPlinth(floorItem.item, context) && joinsRow(part, floorItem))));
  const rows = rowsOf(
    plinthUnits(room).flatMap((unit) => rowUnits(unit, room, (side) => plinthGrowth(unit, side))),
  ).flatMap((row) => divideRow(row, surroundings, { isObstacle }));
  // With the crossing at 550, the long role can end at 450 and the short one at 559.
  const cornerEnd = (end: CornerEnd, crossed: CornerEnd, role: "long" | "short") => {
    const { min, max } = cornerPanelSpan({
      ...end.row.along,
      intersection: lineAlong(end.row, plinthLine(crossed.row)),
      outwardDirection: end.outward,
      role,
      overlap: 100,
      thickness: plinthThickness,
    });
    return end.outward === 1 ? min : max;
  };
  endAtCorners(rows, {
    through: ({ through, other }) =>
      through.passes ? through.near : cornerEnd(through, other, "long"),
    other: ({ through, other }) => cornerEnd(other, through, "short"),
    shortest: 20,
  });

  const material = `${plinthMaterial(item, context)} ${plinthThickness} mm`;
  const maxLength = maxStockLength(item, material, height, false, context);
  // Rows of 1 or less are dropped before numbering, so the row numbers have no gaps.
  const segments = rows
    .filter(({ along }) => along.max - along.min > 1)
    .flatMap((row, index): RunSegment[] => {
      const bodies = row.units.map(({ body }) => body);
      const divide = (joints: readonly number[]) =>
        splitSpanAtJoints({ ...row.along, joints, maxLength });
      const atJoints = divide(runJointPositions(bodies));
      // Too few units meet where appliances or upright profiles stand between them.
      const isTooLong = atJoints.some(({ length }) => length > maxLength + stockFitEpsilon);
      // With units at 0..1200 and 1800..3000, no joint is within reach, so the unit ends serve and
      // the cut falls at 1800.
      const pieces = isTooLong ? divide(unitEnds(bodies, row.along)) : atJoints;
      // An undivided board is rounded to whole millimetres; pieces of a divided row keep their
      // decimals and alone get a `runIndex`.
      return pieces.map((piece, at) => ({
        index: index + 1,
        length: pieces.length === 1 ? Math.round(piece.length) : sixDecimals(piece.length),
        ...placeInRoom(row, { u: middleOf(piece), v: plinthLine(row) }),
        ...(pieces.length > 1 && { runIndex: index + 1, stockPieceIndex: at + 1 }),
      }));
    });
  // The width is that of the longest piece, or 0 when every row was dropped.
  const width = Math.max(0, ...segments.map(({ length }) => length));
  return { ...fields, ...meanPlace(segments), segments, width };
}

const plinthUnits = ({ project, familyOf }: ElementContext): CabinetItem[] =>
  project.items.filter((unit): unit is CabinetItem => familyOf(unit)?.standsOnPlinth === true);

/** It ends 18 inside a bare side, and at the inner face of a side panel. */
const plinthGrowth = (unit: CabinetItem, side: -1 | 1) =>
  sidePanelReach(unit, side) === 0 ? -18 : verticalGolaReach(unit, side);

/** Units in a room's corner stand on the plinths of their neighbours. */
const standsOnPlinth = (item: ProjectItem, { familyOf }: ElementContext) =>
  familyOf(item)?.standsOnPlinth === true || isRoomCorner(item);

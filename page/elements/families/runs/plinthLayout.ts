import {
  type CabinetItem,
  defaultDecor,
  type PlinthItem,
  type RunSegment,
} from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { cornerPanelSpan } from "../../units/cornerUnits";
import {
  type CornerEnd,
  cornersOf,
  type KitchenRow,
  lineAlong,
  rowsOf,
  rowUnits,
} from "./kitchenRows";
import { middleOf, outOfFrame } from "./planGeometry";
import { maxStockLength, runJointPositions, splitSpanAtJoints } from "./stockLengths";
import { meanPlace } from "./worktopLayout";

export const plinthThickness = 18;
/** The plinth stands behind the carcass fronts. */
const setBack = 30;

export function plinthMaterial(item: PlinthItem, { project }: ElementContext): string {
  return item.material || project.defaults?.frontMaterial || defaultDecor;
}

/** The fields that the layout writes into the plinth; null without a unit to stand under. */
export function layoutPlinth(
  item: PlinthItem,
  context: ElementContext,
): Partial<PlinthItem> | null {
  const units = context.project.items.filter(
    (unit): unit is CabinetItem => context.familyOf(unit)?.standsOnPlinth === true,
  );
  if (units.length === 0) return null;
  const height = Math.max(1, Math.min(...units.map(({ legHeight }) => legHeight || 100)) - 5);
  const fields = { height, depth: plinthThickness };
  if (item.autoLayout === false) return fields;

  const rows = rowsOf(units.flatMap((unit) => rowUnits(unit, (hasPanel) => (hasPanel ? 18 : -18))));
  const spans = new Map(rows.map((row) => [row, row.along]));
  const endAtCorner = (end: CornerEnd, other: CornerEnd, role: "long" | "short") =>
    spans.set(
      end.row,
      cornerPanelSpan({
        ...spans.get(end.row),
        intersection: lineAlong(end.row, frontLine(other.row)),
        outwardDirection: end.outward,
        role,
        overlap: 100,
        thickness: plinthThickness,
      }),
    );
  for (const { through, other } of cornersOf(rows)) {
    if (!through.passes) endAtCorner(through, other, "long");
    endAtCorner(other, through, "short");
  }

  const material = `${plinthMaterial(item, context)} ${plinthThickness} mm`;
  const maxLength = maxStockLength(item, material, height, false, context);
  const segments = rows
    .filter((row) => spans.get(row)!.max - spans.get(row)!.min > 1)
    .flatMap((row, index): RunSegment[] => {
      const joints = runJointPositions(row.units.map(({ body }) => body));
      const pieces = splitSpanAtJoints({ ...spans.get(row)!, joints, maxLength });
      return pieces.map((piece, at) => ({
        index: index + 1,
        length: pieces.length === 1 ? Math.round(piece.length) : piece.length,
        ...outOfFrame(row.turns, { u: middleOf(piece), v: frontLine(row) }),
        rotation: 90 * row.turns,
        ...(pieces.length > 1 && { runIndex: index + 1, stockPieceIndex: at + 1 }),
      }));
    });
  const width = Math.max(0, ...segments.map(({ length }) => length));
  return { ...fields, ...meanPlace(segments), segments, width };
}

const frontLine = ({ front, facing }: KitchenRow) => front - facing * setBack;

import { threeDecimals } from "../../shell/arithmetic";
import {
  type CabinetItem,
  type DbsSide,
  defaultDecor,
  type Grain,
  type ProjectRecord,
} from "../../shell/project/projectRecord";
import { type Board, board, drawBoard } from "../boards";
import type { DrawingNode } from "../elementDrawing";
import type { ElementContext } from "../elementFamily";
import { planAdvance, planAxes, planDot } from "../geometry";
import { reachWithin } from "../planBox";
import { overlapOf, rangeAt } from "../ranges";
import { isWall, wallBox } from "../wallPlacement";
import { cornerSideSign, isRoomCorner } from "./cornerUnits";
import { extraFloorOf, isUpperUnit, upperDepthSpan } from "./upperUnits";
import { verticalGolaReach, verticalGolaSides } from "./verticalGola";

/** A panel in the fronts' decor against one or both sides of an element. */
export interface DecorativeSidePanelSpec {
  /** Height of its lower edge in the element's frame. */
  baseY: number;
  height: number;
  depth: number;
  /** Middle of the depth in the element's frame. */
  center: number;
  thickness: number;
  /** Decor code. */
  material: string;
  grain: Grain;
  /** Distance from the element's side, where a TOP board overhangs it. */
  clearance?: number;
  /** +1 is at local +x. */
  sides: readonly (-1 | 1)[];
}

const sidesOf: Readonly<Record<DbsSide, readonly (-1 | 1)[]>> = {
  none: [],
  left: [1],
  right: [-1],
  both: [1, -1],
};

export function dbsThicknessOf({ dbsThickness }: { dbsThickness?: unknown }): number {
  const thickness = Number(dbsThickness);
  return thickness > 0 && Number.isFinite(thickness) ? thickness : 18;
}

/** The "left" panel is at +x: the element's front faces -z. */
function dbsSideSign(side: string | undefined): -1 | 0 | 1 {
  return side === "left" ? 1 : side === "right" ? -1 : 0;
}

/** The depth of every panel before it followed the unit. Stored projects hold it without anyone's choice. */
const formerDepth = 600;

/** A panel covers the fronts and ends just before the wall, which is 20 behind the unit. */
const addedDepth = 40;

/** The fronts stand within the depth of these units. */
const isFlushModel = (model: string) => ["KUPAONSKA_BAZA", "ORMARIC_GEBERITA"].includes(model);

/** The panel follows the unit's depth, unless the user typed another. */
export function dbsPanelDepthSpan({
  model = "",
  depth = 560,
  frontStyle = "solid",
  dbsWidth = formerDepth,
}: Partial<Pick<CabinetItem, "model" | "depth" | "frontStyle" | "dbsWidth">>): {
  panelDepth: number;
  front: number;
  center: number;
} {
  const unitDepth = Math.max(1, depth);
  const frontThickness = frontStyle === "alu" ? 20 : 18;
  const span = (panelDepth: number, front: number) => ({
    panelDepth,
    front,
    center: front + panelDepth / 2,
  });
  if (model.includes("UPPER")) return span(unitDepth, upperDepthSpan(unitDepth).front);
  const front = -unitDepth / 2 - frontThickness - 5;
  if (model.startsWith("WARDROBE")) return span(unitDepth + frontThickness + 5, front);
  const typed = dbsWidth === formerDepth ? 0 : dbsWidth;
  return isFlushModel(model)
    ? span(typed || unitDepth, -unitDepth / 2)
    : span(typed || unitDepth + addedDepth, front);
}

export function decorativeSidePanelSpecs(
  item: CabinetItem,
  context: ElementContext,
): DecorativeSidePanelSpec[] {
  const panels = context.familyOf(item)?.sidePanels?.(item, context) ?? plainSidePanels(item);
  return panels.flatMap((panel) => endAtWall(panel, item, context.project));
}

/** A panel that would reach into the wall behind its unit ends there. */
function endAtWall(
  panel: DecorativeSidePanelSpec,
  item: CabinetItem,
  project: ProjectRecord,
): DecorativeSidePanelSpec[] {
  const front = panel.center - panel.depth / 2;
  const rear = item.depth / 2;
  if (front + panel.depth <= rear) return [panel];
  const { x: left, z: back } = planAxes(item.rotation ?? 0);
  const high = rangeAt((item.y ?? 0) + panel.baseY + panel.height / 2, panel.height);
  const walls = project.items
    .filter(isWall)
    .filter(({ y = 0, height }) => overlapOf({ min: y, max: y + height }, high) > 0);
  const pieces = panel.sides.map((side) => {
    const strip = rangeAt(planDot(item, left) + panelX(item, panel, side), panel.thickness - 0.1);
    const faces = walls
      .map((wall) => reachWithin(wallBox(wall), back, { ...strip, across: left }))
      .map((reach) => (reach?.min ?? Number.POSITIVE_INFINITY) - planDot(item, back))
      .filter((face) => face > 0);
    const end = Math.min(front + panel.depth, ...faces.map((face) => Math.max(face, rear)));
    const depth = threeDecimals(end - front);
    return { ...panel, sides: [side], depth, center: front + depth / 2 };
  });
  const isSame = pieces.every(({ depth }) => depth === pieces[0].depth);
  return isSame ? [{ ...pieces[0], sides: panel.sides }] : pieces;
}

/** The middle of a panel beside its unit: outside an upright profile. */
const panelX = (item: CabinetItem, panel: DecorativeSidePanelSpec, side: -1 | 1): number =>
  side *
  ((item.width + panel.thickness) / 2 + (verticalGolaReach(item, side) || panel.clearance || 0));

export const noCornerDbs = "Kutni element nema DBS.";

/** The panels of a kitchen unit: from the floor to the top of the carcass. */
export function plainSidePanels(item: CabinetItem): DecorativeSidePanelSpec[] {
  const sides = sidesOf[item.dbsSide ?? "none"];
  // Units in a room's corner have no free side; older projects may still have chosen one.
  if (sides.length === 0 || isRoomCorner(item)) return [];
  const { panelDepth, center } = dbsPanelDepthSpan(item);
  const legHeight = item.legHeight ?? (isUpperUnit(item) ? 0 : 100);
  return [
    {
      baseY: 0,
      height: item.height + legHeight,
      depth: panelDepth,
      center,
      thickness: dbsThicknessOf(item),
      material: item.frontMaterial ?? defaultDecor,
      grain: item.frontGrain ?? "vertical",
      sides,
    },
  ];
}

/** One decorative side panel, in its element's frame. */
interface StandingSidePanel extends Board {
  side: -1 | 1;
  panel: DecorativeSidePanelSpec;
}

/** Where an element's side panels stand: outside its sides and their upright profiles. */
export function standingSidePanels(
  item: CabinetItem,
  context: ElementContext,
): StandingSidePanel[] {
  const extraFloor = extraFloorOf(item, context.project);
  return decorativeSidePanelSpecs(item, context).flatMap((panel) =>
    panel.sides.map((side) => {
      const { baseY, height, depth, center, thickness } = panel;
      const x = panelX(item, panel, side);
      const y = baseY + height / 2 - extraFloor;
      return { ...board(thickness, height, depth, x, y, center), side, panel };
    }),
  );
}

export const decorativeSidePanelNodes = (
  item: CabinetItem,
  context: ElementContext,
): DrawingNode[] =>
  standingSidePanels(item, context).map(({ panel: { material: decor, grain }, ...body }) =>
    drawBoard(body, { decor, grain }, { line: "Dupla bočna stranica", technicalRole: "dbs" }),
  );

/** How far a decorative side panel protrudes on a side; 0 without one. */
export function sidePanelReach(item: CabinetItem, side: -1 | 1): number {
  const { dbsSide = "none" } = item;
  if (dbsSide !== "both" && dbsSide !== (side === 1 ? "left" : "right")) return 0;
  return dbsThicknessOf(item) + verticalGolaReach(item, side);
}

/** How far an upright profile and a decorative side panel protrude on a side together. */
export const sideReach = (item: CabinetItem, side: -1 | 1): number =>
  sidePanelReach(item, side) || verticalGolaReach(item, side);

/**
 * How far a unit's body lies from its record along +x. A mirrored unit is drawn within the same limits, so
 * the panel or profile on its one side moves its body to the other.
 */
export const bodyShift = (unit: CabinetItem): number =>
  unit.flipX ? sideReach(unit, 1) - sideReach(unit, -1) : 0;

/** A unit that looks like the mirrored one, without being mirrored. */
export function unmirrored(unit: CabinetItem): CabinetItem {
  const { left: golaRight, right: golaLeft } = verticalGolaSides(unit);
  const { dbsSide = "none" } = unit;
  return {
    ...unit,
    ...planAdvance(unit, planAxes(unit.rotation ?? 0).x, bodyShift(unit)),
    ...{ flipX: false, golaLeft, golaRight },
    cornerSide: cornerSideSign(unit) === 1 ? "right" : "left",
    dbsSide: dbsSide === "left" ? "right" : dbsSide === "right" ? "left" : dbsSide,
  };
}

/**
 * How far its panel has moved an element along its own +x, in a project of the time when the panel took
 * its room from the element.
 */
export const dbsShift = (item: Pick<CabinetItem, "dbsSide" | "dbsThickness">): number =>
  -dbsSideSign(item.dbsSide) * dbsThicknessOf(item);

export function setDbsSide(item: CabinetItem, side: DbsSide): void {
  item.dbsSide = side;
  item.dbsOrientationVersion = 2;
}

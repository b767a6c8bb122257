import {
  type CabinetItem,
  type DbsSide,
  defaultDecor,
  type Grain,
} from "../../shell/project/projectRecord";
import { board, drawBoard } from "../boards";
import type { DrawingNode } from "../elementDrawing";
import type { ElementContext } from "../elementFamily";
import { planAxes } from "../geometry";
import { isRoomCorner } from "./cornerUnits";
import { extraFloorOf, isUpperUnit, upperDepthSpan } from "./upperUnits";
import { hasVerticalGola, verticalGolaSides } from "./verticalGola";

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

export function dbsPanelDepthSpan({
  model = "",
  depth = 560,
  frontStyle = "solid",
  dbsWidth = 600,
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
  return model.startsWith("WARDROBE")
    ? span(unitDepth + frontThickness + 5, front)
    : span(Math.max(1, dbsWidth || 600), front);
}

export function decorativeSidePanelSpecs(
  item: CabinetItem,
  context: ElementContext,
): DecorativeSidePanelSpec[] {
  return context.familyOf(item)?.sidePanels?.(item, context) ?? plainSidePanels(item);
}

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

/** The width of the profile between the element's side and the panel. */
const verticalGolaWidth = 30;

export function decorativeSidePanelNodes(
  item: CabinetItem,
  context: ElementContext,
): DrawingNode[] {
  const profiles = hasVerticalGola(item) ? verticalGolaSides(item) : null;
  const extraFloor = extraFloorOf(item, context.project);
  return decorativeSidePanelSpecs(item, context).flatMap((panel) =>
    panel.sides.map((side) => {
      const { baseY, height, depth, center, thickness, clearance = 0 } = panel;
      // The left profile is at -x, where the right panel is.
      const profile = side === 1 ? profiles?.right : profiles?.left;
      const gap = (profile ?? "none") === "none" ? clearance : verticalGolaWidth;
      const x = side * (item.width / 2 + thickness / 2 + gap);
      return drawBoard(
        board(thickness, height, depth, x, baseY + height / 2 - extraFloor, center),
        { decor: panel.material, grain: panel.grain },
        { line: "Dupla bočna stranica", technicalRole: "dbs" },
      );
    }),
  );
}

/**
 * How far a decorative side panel protrudes on a side; 0 without one. The panel called "left" and the
 * upright profile called "right" are both at +1: they are matched by the sign, never by the name.
 */
export function sidePanelReach(item: CabinetItem, side: -1 | 1): number {
  const { dbsSide = "none" } = item;
  if (dbsSide !== "both" && dbsSide !== (side === 1 ? "left" : "right")) return 0;
  const profiles = hasVerticalGola(item) ? verticalGolaSides(item) : null;
  const profile = (side === 1 ? profiles?.right : profiles?.left) ?? "none";
  return dbsThicknessOf(item) + (profile === "none" ? 0 : verticalGolaWidth);
}

/** How far its panel has moved an element along its own +x; see `setDbsSide`. */
export const dbsShift = (item: Pick<CabinetItem, "dbsSide" | "dbsThickness">): number =>
  -dbsSideSign(item.dbsSide) * dbsThicknessOf(item);

/** Chooses the panel's side and moves the element, so that its outer edge stays where it was. */
export function setDbsSide(item: CabinetItem, side: DbsSide): void {
  const shift = dbsShift({ ...item, dbsSide: side }) - dbsShift(item);
  const { x: across } = planAxes(item.rotation ?? 0);
  item.x = Math.round(item.x + across.x * shift);
  item.z = Math.round(item.z + across.z * shift);
  item.dbsSide = side;
  item.dbsOrientationVersion = 2;
}

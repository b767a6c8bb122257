import { familyOf } from "../elements/families";
import { type PlanPoint, type Point3, planAxes } from "../elements/geometry";
import { blindCornerModels, isRoomCorner, roomCornerModels } from "../elements/units/cornerUnits";
import { sideReach } from "../elements/units/decorativeSidePanels";
import { isUpperUnit } from "../elements/units/upperUnits";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import { isCabinet } from "./itemFootprint";

export const isBlindCorner = ({ model = "" }: ProjectItem): boolean => blindCornerModels.has(model);
export const isLowerRoomCorner = ({ model = "" }: ProjectItem): boolean =>
  roomCornerModels.has(model);

/** Height of a cabinet's side snap points in the room. */
export function cabinetSideSnapY(item: CabinetItem): number {
  const { model = "", elevation = 1400, y = 0, legHeight = 0 } = item;
  if (!isUpperUnit(item)) return y + legHeight;
  return elevation + y + (model.startsWith("GOLA_UPPER") ? 20 : 0);
}

/** Where a neighbour's side can meet this cabinet: the front edges of its two free sides. */
export function cabinetSideSnapPoints(item: ProjectItem): Point3[] {
  if (!isCabinet(item)) return [];
  const local = isRoomCorner(item)
    ? roomCornerEnds(item)
    : ([-1, 1] as const).map((side) => ({
        x: side * ((item.width ?? 1) / 2 + sideReach(item, side)),
        z: familyOf(item)?.sideFrontZ?.(item, side) ?? -item.depth / 2,
      }));
  const y = cabinetSideSnapY(item);
  return local.map((point) => ({ ...toRoom(item, point), y }));
}

/** The free ends of the two arms. */
function roomCornerEnds(item: CabinetItem): PlanPoint[] {
  const [size, arm] = isUpperUnit(item) ? [650, 350] : [880, 560];
  const width = Math.max(200, (item.width ?? size) - 38);
  const depth = Math.max(200, (item.depth ?? size) - 38);
  const left = item.leftDepth ?? item.sideDepth ?? arm;
  const right = item.rightDepth ?? item.sideDepth ?? arm;
  return [
    { x: -width / 2 - 18, z: -depth / 2 + left - 20 },
    { x: width / 2 - (right - 20), z: depth / 2 + 18 },
  ];
}

/** A point of the item's own frame in the room's plan. */
function toRoom({ x = 0, z = 0, rotation = 0 }: ProjectItem, local: PlanPoint): PlanPoint {
  const axes = planAxes(rotation);
  return {
    x: x + axes.x.x * local.x + axes.z.x * local.z,
    z: z + axes.x.z * local.x + axes.z.z * local.z,
  };
}

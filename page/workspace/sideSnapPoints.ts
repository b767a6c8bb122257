import { type PlanPoint, type Point3, planAxes } from "../elements/geometry";
import {
  blindCornerModels,
  roomCornerModels,
  upperRoomCornerModels,
} from "../elements/units/cornerUnits";
import { hasVerticalGola, verticalGolaSides } from "../elements/units/verticalGola";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import { isCabinet, sidePanelReach } from "./itemFootprint";

export const isBlindCorner = ({ model = "" }: ProjectItem): boolean => blindCornerModels.has(model);
export const isLowerRoomCorner = ({ model = "" }: ProjectItem): boolean =>
  roomCornerModels.has(model);
export const isRoomCorner = (item: ProjectItem): boolean =>
  isLowerRoomCorner(item) || upperRoomCornerModels.has(item.model ?? "");

/** Height of a cabinet's side snap points in the room. */
export function cabinetSideSnapY({ model = "", elevation = 1400, y = 0, ...item }: CabinetItem) {
  if (!model.includes("UPPER")) return y + (item.legHeight ?? 0);
  return elevation + y + (model.startsWith("GOLA_UPPER") ? 20 : 0);
}

/** Front edge of a side, in the cabinet's own frame. */
function cabinetSideSnapZ(item: CabinetItem, side: -1 | 1): number {
  const { model = "", depth = 560 } = item;
  if (model.startsWith("HIGH")) {
    const profiles = hasVerticalGola(item) ? verticalGolaSides(item) : null;
    const profile = side === 1 ? profiles?.right : profiles?.left;
    return -depth / 2 + ((profile ?? "none") === "none" ? 0 : 17);
  }
  if (model.startsWith("WARDROBE")) return -depth / 2 + 20;
  if (/UPPER/.test(model) && !/CORNER|DIAGONAL/.test(model)) return -Math.max(100, depth - 20) / 2;
  return -depth / 2;
}

/** Where a neighbour's side can meet this cabinet: the front edges of its two free sides. */
export function cabinetSideSnapPoints(item: ProjectItem): Point3[] {
  if (!isCabinet(item)) return [];
  const local = isRoomCorner(item)
    ? roomCornerEnds(item)
    : ([-1, 1] as const).map((side) => ({
        x: side * ((item.width ?? 1) / 2 + sidePanelReach(item, side)),
        z: cabinetSideSnapZ(item, side),
      }));
  const y = cabinetSideSnapY(item);
  return local.map((point) => ({ ...toRoom(item, point), y }));
}

/** The free ends of the two arms. */
function roomCornerEnds(item: CabinetItem): PlanPoint[] {
  const isUpper = item.model?.includes("UPPER");
  const [size, arm] = isUpper ? [650, 350] : [880, 560];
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

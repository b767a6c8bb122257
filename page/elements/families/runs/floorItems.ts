import type { CabinetItem, ProjectItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { standingSidePanels } from "../../units/decorativeSidePanels";
import { isUpperUnit } from "../../units/upperUnits";
import { verticalGolaReach } from "../../units/verticalGola";
import { boxBetweenFrames, type FrameBox, quarterTurns } from "./planGeometry";

/** Furniture or an appliance that a run passes under or over, or ends at. */
export interface FloorItem {
  item: ProjectItem;
  /** Seen from above, in the frames of rows along x and along z. */
  boxes: readonly [FrameBox, FrameBox];
  bottom: number;
  top: number;
  isSidePanel?: boolean;
}

/** Fronts are 20 thick, and the worktop ends above their faces. */
export const frontDepth = 20;

/** From a unit's middle to the front of its carcass. */
export const carcassFront = (unit: CabinetItem, { familyOf }: ElementContext): number =>
  unit.depth / 2 - (familyOf(unit)?.depthIncludesFronts ? frontDepth : 0);

/** Everything but wall units. Side panels have boxes of their own, as they are deeper than their unit. */
export function floorItems(context: ElementContext): FloorItem[] {
  return context.project.items.flatMap((item): FloorItem[] => {
    const { width = 0, height = 0, depth = 0, x = 0, y = 0, z = 0 } = item;
    const turns = quarterTurns(item.rotation);
    const place = (box: FrameBox, bottom: number, top: number): FloorItem => ({
      item,
      boxes: [boxBetweenFrames(turns, 0, box, { x, z }), boxBetweenFrames(turns, 1, box, { x, z })],
      bottom: y + bottom,
      top: y + top,
    });
    if (item.type === "appliance" || item.type === "customAssembly") {
      const v = { min: -depth / 2, max: depth / 2 };
      return [place({ u: { min: -width / 2, max: width / 2 }, v }, 0, height)];
    }
    if (item.type !== "cabinet" || isUpperUnit(item)) return [];
    const legs = context.familyOf(item)?.heightIncludesLegs ? 0 : (item.legHeight ?? 100);
    const body = {
      u: {
        min: -width / 2 - verticalGolaReach(item, -1),
        max: width / 2 + verticalGolaReach(item, 1),
      },
      v: { min: -carcassFront(item, context) - frontDepth, max: depth / 2 },
    };
    const panels = standingSidePanels(item, context).map(({ size, centre }) => ({
      ...place(
        {
          u: { min: centre.x - size.x / 2, max: centre.x + size.x / 2 },
          v: { min: centre.z - size.z / 2, max: centre.z + size.z / 2 },
        },
        centre.y - size.y / 2,
        centre.y + size.y / 2,
      ),
      isSidePanel: true,
    }));
    return [place(body, 0, legs + height), ...panels];
  });
}

/** An appliance of this height has no worktop over it. */
const freeStandingHeight = 950;

export const isFreeStanding = ({ item, bottom, top }: FloorItem): boolean =>
  item.type === "appliance" && bottom < 100 && top > freeStandingHeight;

import { threeDecimals } from "../../../shell/arithmetic";
import type { CabinetItem, ProjectItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { planAxes } from "../../geometry";
import { reachWithin } from "../../planBox";
import { overlapOf, type Range } from "../../ranges";
import { standingSidePanels } from "../../units/decorativeSidePanels";
import { isUpperUnit } from "../../units/upperUnits";
import { verticalGolaReach } from "../../units/verticalGola";
import { trackDepth } from "../sliding/planSlidingDoors";
import { boxBetweenFrames, type FrameBox, quarterTurns } from "./planGeometry";
import {
  type PlanTurn,
  placeSeenFrom,
  type RowFrame,
  type SquaredRoom,
  sharesCorner,
} from "./squaredRoom";

/** Furniture, an appliance, a wall or a door that a run goes over or ends at. */
export interface FloorItem {
  item: ProjectItem;
  /** How it was squared up. */
  turn: PlanTurn;
  /** Seen from above, in the item's own frame. */
  box: FrameBox;
  /** The same in the frames of rows along x and along z, for a row to which the item stands square. */
  boxes: readonly FrameBox[];
  bottom: number;
  top: number;
  isSidePanel?: boolean;
}

const directions = { u: { x: 1, z: 0 }, v: { x: 0, z: 1 } };

/**
 * How far an item reaches along a row, `u`, or across it, `v`, within a strip that runs the other way. Null
 * for one beside the strip.
 */
export function reachInRow(
  floorItem: FloorItem,
  row: RowFrame,
  axis: "u" | "v",
  { min, max }: Range,
): Range | null {
  const other = axis === "u" ? "v" : "u";
  if (sharesCorner(row, floorItem)) {
    const box = floorItem.boxes[row.turns];
    return overlapOf(box[other], { min, max }) < 0 ? null : box[axis];
  }
  const { rotation, ...place } = placeSeenFrom(row, floorItem);
  const { x: left, z: back } = planAxes(rotation);
  const box = { left, back, across: floorItem.box.u, deep: floorItem.box.v };
  const strip = { across: directions[other], min: min - place[other], max: max - place[other] };
  const reach = reachWithin(box, directions[axis], strip);
  const inRow = (value: number) => threeDecimals(place[axis] + value);
  return reach && { min: inRow(reach.min), max: inRow(reach.max) };
}

/** Fronts are 20 thick, and the worktop ends above their faces. */
export const frontDepth = 20;

/** From a unit's middle to the front of its carcass. */
export const carcassFront = (unit: CabinetItem, { familyOf }: ElementContext): number =>
  unit.depth / 2 - (familyOf(unit)?.depthIncludesFronts ? frontDepth : 0);

/**
 * Standing cabinets, appliances, imported elements, sliding doors, walls and doorways. Side panels have
 * boxes of their own, as they are deeper than their unit.
 */
export function floorItems(context: SquaredRoom): FloorItem[] {
  return context.project.items.flatMap((item): FloorItem[] => {
    const { width = 0, height = 0, depth = 0, x = 0, y = 0, z = 0 } = item;
    const turns = quarterTurns(item.rotation);
    const place = (box: FrameBox, bottom: number, top: number): FloorItem => ({
      item,
      turn: context.turnOf(item),
      box,
      boxes: [0, 1].map((rowTurns) => boxBetweenFrames(turns, rowTurns, box, { x, z })),
      bottom: y + bottom,
      top: y + top,
    });
    const u = { min: -width / 2, max: width / 2 };
    if (["appliance", "customAssembly", "wall"].includes(item.type)) {
      return [place({ u, v: { min: -depth / 2, max: depth / 2 } }, 0, height)];
    }
    if (item.type === "roomdoor") {
      // It stands within its wall; the way through it goes on into the room.
      const reach = depth / 2 + 100;
      return [place({ u, v: { min: -reach, max: reach } }, 0, height)];
    }
    if (item.type === "slidingDoors" && !item.slidingError) {
      // Its place is the middle of the wardrobes.
      const v = { min: -(depth + trackDepth) / 2, max: (depth - trackDepth) / 2 };
      return [place({ u, v }, 0, height)];
    }
    if (item.type !== "cabinet" || isUpperUnit(item)) return [];
    const legs = context.familyOf(item)?.heightIncludesLegs ? 0 : (item.legHeight ?? 100);
    const body = {
      u: {
        min: u.min - verticalGolaReach(item, -1),
        max: u.max + verticalGolaReach(item, 1),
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

/** A standing appliance of this height has no worktop over it. */
const tallAppliance = 950;

/** Furniture, walls and tall appliances: no run goes through them. */
export const canEndRun = ({ item, bottom, top }: FloorItem): boolean =>
  ["cabinet", "slidingDoors", "wall"].includes(item.type) ||
  (item.type === "appliance" && bottom < 100 && top > tallAppliance);

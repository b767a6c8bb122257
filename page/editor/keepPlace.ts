import { familyOf } from "../elements/families";
import { type PlanPoint, planAdvance, planAxes, planDelta, planDot } from "../elements/geometry";
import { type Range, rangeAt } from "../elements/ranges";
import { cornerSideSign, isRoomCorner } from "../elements/units/cornerUnits";
import { sixDecimals } from "../shell/arithmetic";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet, itemFootprintFrame, itemVerticalRange } from "../workspace/itemFootprint";
import { restsOn } from "../workspace/stackOnWardrobe";
import {
  isInside,
  nearestNeighbour,
  standingBodies,
  standingBody,
  takesRoom,
} from "../workspace/standingBody";

/** Units stand up to this far from the walls and neighbours beside them. */
const besideReach = 25;
/** Pipes and rails take this much behind a unit that stands before a wall. */
const behindReach = 100;

/**
 * Moves a piece of furniture whose width or depth was changed, so that it doesn't grow into its neighbour or
 * its wall. `copy` is the changed piece.
 */
export function keepPlace(item: ProjectItem, copy: ProjectItem, project: ProjectRecord): void {
  const growth = growthOf(item, copy, project);
  if (!growth) return;
  const [wider, deeper] = [lengthOf(growth.x), lengthOf(growth.z)];
  const stack = stackOf(item, project);
  const { x, z } = planAxes(item.rotation ?? 0);
  // Two units of a stack that get the same size stand on each other exactly, as sliding doors need them.
  const ontoStack = (size: "width" | "depth", axis: PlanPoint) => {
    const twin = stack.find((other) => other[size] === copy[size]);
    return twin && planDot(planDelta(twin, placeOf(copy)), axis);
  };
  const fixed = fixedEnds(item, growth, stack, project);
  const aside = wider && (ontoStack("width", x) ?? (fixed.x ? -growth.x[fixed.x] : 0));
  const back = deeper && (ontoStack("depth", z) ?? (fixed.z ? -growth.z[fixed.z] : 0));
  const place = planAdvance(planAdvance(placeOf(copy), x, aside), z, back);
  Object.assign(copy, { x: sixDecimals(place.x), z: sixDecimals(place.z) });
  if (!isCabinet(copy)) return;
  // A corner unit's size with its distance from the walls.
  if (copy.nominalWidth) copy.nominalWidth += wider;
  if (copy.nominalDepth) copy.nominalDepth += deeper;
}

/** A hob or sink lies in the worktop on the unit. */
const worktopReach = 60;

/** Appliances and baskets stay in the middle of the unit that they stand in or lie on. */
export function carryContents(
  item: ProjectItem,
  changed: ProjectItem,
  items: readonly ProjectItem[],
): void {
  // A mirrored unit's record also moves with its side panels, while its body stays.
  const isResized = changed.width !== item.width || changed.depth !== item.depth;
  if (!isCabinet(item) || !isResized) return;
  const shift = planDelta(placeOf(changed), placeOf(item));
  const { centre, axisX, axisZ, hx, hz } = itemFootprintFrame(item);
  const [bottom, top] = itemVerticalRange(item);
  const isAtUnit = (level: number) => level >= bottom && level <= top + worktopReach;
  for (const content of items) {
    if (content.type !== "appliance" && content.type !== "catalogAccessory") continue;
    const offset = planDelta(placeOf(content), centre);
    const isInside =
      Math.abs(planDot(offset, axisX)) < hx &&
      Math.abs(planDot(offset, axisZ)) < hz &&
      isAtUnit(itemVerticalRange(content)[0]);
    if (isInside) Object.assign(content, planAdvance(placeOf(content), shift, 1));
  }
}

const placeOf = ({ x = 0, z = 0 }: ProjectItem): PlanPoint => ({ x, z });

/** How far the ends of a piece move along its axes while its record keeps its place. */
interface Growth {
  x: Range;
  z: Range;
}

/** Null for a change that leaves width and depth, and for what is no furniture. */
function growthOf(item: ProjectItem, copy: ProjectItem, project: ProjectRecord): Growth | null {
  const [before, after] = [item, copy].map((piece) => extentOf(piece, project));
  if (!before || !after) return null;
  const moved = (axis: "x" | "z") => ({
    min: sixDecimals(after[axis].min - before[axis].min),
    max: sixDecimals(after[axis].max - before[axis].max),
  });
  const growth = { x: moved("x"), z: moved("z") };
  return lengthOf(growth.x) === 0 && lengthOf(growth.z) === 0 ? null : growth;
}

function extentOf(item: ProjectItem, project: ProjectRecord): Record<"x" | "z", Range> | null {
  const { width = 0, depth = 0 } = item;
  const family = familyOf(item);
  if (isCabinet(item) || family?.isTable) return { x: rangeAt(0, width), z: rangeAt(0, depth) };
  // The size of a bed follows from its mattress, that of a customer's element from its parts.
  const body = family?.isCut && takesRoom(item) ? standingBody(item, project) : null;
  return body && { x: body.across, z: body.deep };
}

const lengthOf = ({ min, max }: Range) => sixDecimals(max - min);

/** The wardrobes and top units that stand on each other with this one. */
const stackOf = (item: ProjectItem, { items }: ProjectRecord): CabinetItem[] =>
  isCabinet(item)
    ? items.filter(isCabinet).filter((other) => restsOn(other, item) || restsOn(item, other))
    : [];

/** The end that keeps its place along each axis; none where the piece grows to both sides. */
function fixedEnds(
  item: ProjectItem,
  growth: Growth,
  stack: readonly CabinetItem[],
  project: ProjectRecord,
): Partial<Record<"x" | "z", keyof Range>> {
  // Its backs are at +x and -z.
  if (isRoomCorner(item)) return { x: "max", z: "min" };
  const own = new Set<ProjectItem>([item, ...stack]);
  const isBeside = (other: ProjectItem) =>
    !own.has(other) && !(other.type === "slidingDoors" && other.sourceIds?.includes(item.id));
  const others = standingBodies(project.items.filter(isBeside), project);
  // What stands beside one of two equally wide units also limits the other.
  const column = [item, ...stack.filter(({ width }) => width === item.width)];
  const bodies = column.flatMap((piece) => standingBody(piece, project) ?? []);
  // A shelf or a divider stays in the middle of its unit.
  const isShelf = bodies.some((own) => others.some(({ body }) => isInside(own, body)));
  if (!isCabinet(item) && isShelf) return {};
  const isNear = (side: "left" | "right" | "back", reach: number) =>
    bodies.some((body) => {
      const neighbour = nearestNeighbour(body, side, others);
      return neighbour !== null && neighbour.gap <= reach;
    });
  // A gap that half the growth fills exactly is meant to be filled.
  const limits = (side: "left" | "right", grown: number) =>
    isNear(side, Math.max(besideReach, grown - 1));
  const besides = () => {
    // One that got too wide draws back from the neighbour that it reached into.
    const isInLeft = isNear("left", -1);
    if (lengthOf(growth.x) < 0 && isInLeft !== isNear("right", -1)) return isInLeft ? "min" : "max";
    if (limits("left", growth.x.max)) return "max";
    return limits("right", -growth.x.min) ? "min" : undefined;
  };
  const cornerEnd = () => (cornerSideSign(item as CabinetItem) === 1 ? "max" : "min");
  return {
    x: familyOf(item)?.isCorner ? cornerEnd() : besides(),
    z: isNear("back", Math.max(behindReach, growth.z.max)) ? "max" : undefined,
  };
}

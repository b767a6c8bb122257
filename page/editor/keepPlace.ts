import { type PlanPoint, planAdvance, planAxes, planDelta, planDot } from "../elements/geometry";
import { cornerSideSign, isRoomCorner } from "../elements/units/cornerUnits";
import { sixDecimals } from "../shell/arithmetic";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet, isStraightCabinet } from "../workspace/itemFootprint";
import { restsOn } from "../workspace/stackOnWardrobe";
import { nearestNeighbour, standingBodies } from "../workspace/standingBody";

/** Units stand up to this far from the walls and neighbours beside them. */
const besideReach = 25;
/** Pipes and rails take this much behind a unit that stands before a wall. */
const behindReach = 100;

/**
 * Moves a unit whose width or depth was changed, so that it doesn't grow into its neighbour or its wall.
 * `copy` is the changed unit.
 */
export function keepPlace(item: ProjectItem, copy: ProjectItem, project: ProjectRecord): void {
  if (!isCabinet(item) || !isCabinet(copy)) return;
  const [wider, deeper] = [copy.width - item.width, copy.depth - item.depth];
  if (wider === 0 && deeper === 0) return;
  const { items } = project;
  const stack = items
    .filter(isCabinet)
    .filter((other) => restsOn(other, item) || restsOn(item, other));
  const { x, z } = planAxes(item.rotation ?? 0);
  // Two units of a stack that get the same size stand on each other exactly, as sliding doors need them.
  const ontoStack = (size: "width" | "depth", axis: PlanPoint) => {
    const twin = stack.find((other) => other[size] === copy[size]);
    return twin && planDot(planDelta(twin, copy), axis);
  };
  const fixed = fixedEnds(item, { wider, deeper }, stack, project);
  const aside = wider && (ontoStack("width", x) ?? (-fixed.x * wider) / 2);
  const back = deeper && (ontoStack("depth", z) ?? (-fixed.z * deeper) / 2);
  const place = planAdvance(planAdvance(copy, x, aside), z, back);
  Object.assign(copy, { x: sixDecimals(place.x), z: sixDecimals(place.z) });
  // A corner unit's size with its distance from the walls.
  if (copy.nominalWidth) copy.nominalWidth += wider;
  if (copy.nominalDepth) copy.nominalDepth += deeper;
}

/**
 * The end that keeps its place along each of the unit's axes; 0 where it grows by these sizes to both
 * sides.
 */
function fixedEnds(
  item: CabinetItem,
  { wider, deeper }: Record<"wider" | "deeper", number>,
  stack: readonly CabinetItem[],
  project: ProjectRecord,
): Record<"x" | "z", -1 | 0 | 1> {
  // Its backs are at +x and -z.
  if (isRoomCorner(item)) return { x: 1, z: -1 };
  const own = new Set<ProjectItem>([item, ...stack]);
  const isBeside = (other: ProjectItem) =>
    !own.has(other) && !(other.type === "slidingDoors" && other.sourceIds?.includes(item.id));
  const others = standingBodies(project.items.filter(isBeside), project);
  // What stands beside one of two equally wide units also limits the other.
  const column = [item, ...stack.filter(({ width }) => width === item.width)];
  const bodies = standingBodies(column, project);
  const isNear = (side: "left" | "right" | "back", reach: number) =>
    bodies.some(({ body }) => {
      const neighbour = nearestNeighbour(body, side, others);
      return neighbour !== null && neighbour.gap <= reach;
    });
  // A gap that half the growth fills exactly is meant to be filled.
  const beside = Math.max(besideReach, wider / 2 - 1);
  const besides = () => (isNear("left", beside) ? 1 : isNear("right", beside) ? -1 : 0);
  return {
    x: isStraightCabinet(item) ? besides() : cornerSideSign(item),
    z: isNear("back", Math.max(behindReach, deeper / 2)) ? 1 : 0,
  };
}

import type { DrawingNode } from "../elements/elementDrawing";
import type { ElementContext, ElementFamily } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import { type Point3, planAxes, planDot, point } from "../elements/geometry";
import { panelBox } from "../elements/parts/partPlacement";
import { ownPanels } from "../elements/parts/partTagging";
import { type PlanBox, reachAlong, reachWithin } from "../elements/planBox";
import { middleOf, overlapOf, type Range, rangeAt, rangeOf } from "../elements/ranges";
import { cornerFillerAlignmentPoints } from "../elements/units/cornerUnits";
import { sideReach, standingSidePanels } from "../elements/units/decorativeSidePanels";
import { isWall, wallBox } from "../elements/wallPlacement";
import { cloneRecord } from "../shell/cloneRecord";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet, itemFootprintFrame, itemVerticalRange } from "./itemFootprint";
import { itemToRoom, turned } from "./selectionEnvelope";
import { isBlindCorner } from "./sideSnapPoints";

/** The room that an element takes. */
export interface StandingBody extends PlanBox {
  high: Range;
}

export interface Standing {
  item: ProjectItem;
  body: StandingBody;
}

/** False for walls and their openings, and for boards laid along units, which end a little after them. */
export const takesRoom = (item: ProjectItem): boolean =>
  !["wall", "window", "roomdoor"].includes(item.type) && !familyOf(item)?.followsOthers?.(item);

/**
 * With its fronts, and as wide as with its decorative side panels. Null for what takes no room of its own.
 */
export function standingBody(item: ProjectItem, project: ProjectRecord): StandingBody | null {
  const [min, max] = itemVerticalRange(item);
  const high = { min, max };
  if (isWall(item)) return { ...wallBox(item), high };
  if (isCabinet(item)) {
    const { centre, axisX: left, axisZ: back, hx, hz, ...frame } = itemFootprintFrame(item);
    const middle = planDot(centre, back);
    // The filler before a blind corner ends at the neighbour's side.
    const filler = isBlindCorner(item) ? cornerFillerAlignmentPoints(item) : [];
    const front = Math.max(frame.front, ...filler.map(({ z }) => -z));
    const deep = { min: middle - front, max: middle + hz };
    return { left, back, across: rangeAt(planDot(centre, left), 2 * hx), deep, high };
  }
  const family = familyOf(item);
  if (!family || !(takesRoom(item) || item.type === "slidingDoors")) return null;
  const corners = drawnCorners(item, family, project);
  if (corners.length === 0) return null;
  const inRoom = corners.map((corner) => itemToRoom(item, corner));
  const { x: left, z: back } = planAxes(item.rotation ?? 0);
  return {
    left,
    back,
    across: rangeOf(...inRoom.map((corner) => planDot(corner, left))),
    deep: rangeOf(...inRoom.map((corner) => planDot(corner, back))),
    high: rangeOf(...inRoom.map(({ y }) => y)),
  };
}

// How boards are split among sheets doesn't matter here.
const contextOf = (project: ProjectRecord): ElementContext => ({
  project,
  familyOf,
  optimizerTrim: 0,
  isGrainLocked: () => false,
});

/** The decorative side panels on a unit. Each has a depth of its own. */
export function sidePanelBodies(unit: CabinetItem, project: ProjectRecord) {
  const body = standingBody(unit, project)!;
  return standingSidePanels(unit, contextOf(project)).map(({ side, size, centre }) => {
    // A top unit's body doesn't include the upper pieces of its wardrobe's panels.
    const outwards = (unit.width - size.x) / 2 + (sideReach(unit, side) || size.x);
    const x = planDot(unit, body.left) + side * outwards;
    // A mirrored unit is drawn within the same limits.
    const across = rangeAt(unit.flipX ? 2 * middleOf(body.across) - x : x, size.x);
    const deep = rangeAt(planDot(unit, body.back) + centre.z, size.z);
    return { side, body: { ...body, across, deep } };
  });
}

/** None for an element that can't be built now. */
function drawnCorners(item: ProjectItem, family: ElementFamily, project: ProjectRecord): Point3[] {
  try {
    // Drawing may write derived fields.
    return family.panels(cloneRecord(item), contextOf(project)).nodes.flatMap(cornersOf);
  } catch {
    return [];
  }
}

/** The corners of the boxes around a node's bodies, in the frame that holds it. */
function cornersOf(node: DrawingNode): Point3[] {
  if (node.type === "group") {
    const { at, turn = 0, turnZ = 0 } = node;
    return node.children.flatMap(cornersOf).map((corner) => {
      const { x, y, z } = turned(corner, point(0, turn, turnZ));
      return point(at.x + x, at.y + y, at.z + z);
    });
  }
  if (node.type === "model" || node.type === "embeddedModel") {
    return boxCorners(node.size, node.centre, "turn" in node ? node.turn : undefined);
  }
  return ownPanels(node).flatMap((panel) => {
    const { base, centre } = panelBox(panel);
    const size = point(base.w, base.h, base.d);
    return boxCorners(size, centre, panel.type === "box" ? panel.turn : undefined);
  });
}

function boxCorners(size: Point3, centre: Point3, turn = point(0, 0, 0)): Point3[] {
  const ends = [-0.5, 0.5];
  return ends.flatMap((x) =>
    ends.flatMap((y) =>
      ends.map((z) => {
        const corner = turned(point(x * size.x, y * size.y, z * size.z), turn);
        return point(corner.x + centre.x, corner.y + centre.y, corner.z + centre.z);
      }),
    ),
  );
}

/** What takes room there: the elements, and once more the side panels on them. */
export function standingBodies(items: readonly ProjectItem[], project: ProjectRecord): Standing[] {
  return items.flatMap((item) => {
    const body = standingBody(item, project);
    if (!body) return [];
    const panels = isCabinet(item) ? sidePanelBodies(item, project) : [];
    return [body, ...panels.map((panel) => panel.body)].map((each) => ({ item, body: each }));
  });
}

/** Whether a body lies in another, as a shelf does in its unit. */
export function isInside(body: StandingBody, { left, back, across, deep, high }: StandingBody) {
  const isBetween = (own: Range, outer: Range) =>
    own.min >= outer.min - touch && own.max <= outer.max + touch;
  return (
    isBetween(body.high, high) &&
    isBetween(reachAlong(body, left), across) &&
    isBetween(reachAlong(body, back), deep)
  );
}

interface Neighbour {
  item: ProjectItem;
  /** Negative for one that reaches into the body. */
  gap: number;
}

/** Bodies that share less than this only touch. */
export const touch = 1;

/** What stands nearest on one side of a body, at its height. */
export function nearestNeighbour(
  body: StandingBody,
  side: "left" | "right" | "back" | "front",
  others: readonly Standing[],
): Neighbour | null {
  const [forward, along, reach, breadth] =
    side === "back" || side === "front"
      ? [body.back, body.left, body.deep, body.across]
      : [body.left, body.back, body.across, body.deep];
  const sign = side === "right" || side === "front" ? -1 : 1;
  const edge = sign === 1 ? reach.max : -reach.min;
  const direction = { x: sign * forward.x, z: sign * forward.z };
  const strip = { across: along, min: breadth.min + touch, max: breadth.max - touch };
  let nearest: Neighbour | null = null;
  for (const { item, body: other } of others) {
    if (overlapOf(other.high, body.high) <= touch) continue;
    const place = reachWithin(other, direction, strip);
    // The rest is behind the body, or inside it.
    if (!place || place.min <= sign * middleOf(reach) || place.max <= edge + touch) continue;
    if (!nearest || place.min - edge < nearest.gap) nearest = { item, gap: place.min - edge };
  }
  return nearest;
}

import type { DrawingNode } from "../elements/elementDrawing";
import type { ElementFamily } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import { type PlanPoint, type Point3, planAxes, planDot, point } from "../elements/geometry";
import { panelBox } from "../elements/parts/partPlacement";
import { ownPanels } from "../elements/parts/partTagging";
import { middleOf, overlapOf, type Range, rangeOf } from "../elements/ranges";
import { cornerFillerAlignmentPoints } from "../elements/units/cornerUnits";
import { isWall } from "../elements/wallPlacement";
import { cloneRecord } from "../shell/cloneRecord";
import type { ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet, itemFootprintFrame, itemVerticalRange } from "./itemFootprint";
import { itemToRoom, turned } from "./selectionEnvelope";
import { isBlindCorner } from "./sideSnapPoints";
import { wallPlan } from "./wallOutline";

/** The room that an element takes: a box along two directions of the plan, measured from the room's origin. */
export interface StandingBody {
  /** To the left of someone who stands before the element. */
  left: PlanPoint;
  back: PlanPoint;
  across: Range;
  deep: Range;
  high: Range;
}

export interface Standing {
  item: ProjectItem;
  body: StandingBody;
}

const around = (middle: number, half: number): Range => ({
  min: middle - half,
  max: middle + half,
});

/** False for walls and their openings, and for boards laid along units, which end a little after them. */
export const takesRoom = (item: ProjectItem): boolean =>
  !["wall", "window", "roomdoor"].includes(item.type) && !familyOf(item)?.followsOthers?.(item);

/** With its fronts and decorative side panels. Null for what takes no room of its own. */
export function standingBody(item: ProjectItem, project: ProjectRecord): StandingBody | null {
  const [min, max] = itemVerticalRange(item);
  const high = { min, max };
  if (isWall(item)) {
    const { centre, along: left, across: back, halfLength, halfDepth } = wallPlan(item);
    const across = around(planDot(centre, left), halfLength);
    return { left, back, across, deep: around(planDot(centre, back), halfDepth), high };
  }
  if (isCabinet(item)) {
    const { centre, axisX: left, axisZ: back, hx, hz, ...frame } = itemFootprintFrame(item);
    const middle = planDot(centre, back);
    // The filler before a blind corner ends at the neighbour's side.
    const filler = isBlindCorner(item) ? cornerFillerAlignmentPoints(item) : [];
    const front = Math.max(frame.front, ...filler.map(({ z }) => -z));
    const deep = { min: middle - front, max: middle + hz };
    return { left, back, across: around(planDot(centre, left), hx), deep, high };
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

/** None for an element that can't be built now. */
function drawnCorners(item: ProjectItem, family: ElementFamily, project: ProjectRecord): Point3[] {
  // How boards are split among sheets doesn't matter here.
  const context = { project, familyOf, optimizerTrim: 0, isGrainLocked: () => false };
  try {
    // Drawing may write derived fields.
    return family.panels(cloneRecord(item), context).nodes.flatMap(cornersOf);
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

export function standingBodies(items: readonly ProjectItem[], project: ProjectRecord): Standing[] {
  return items.flatMap((item) => {
    const body = standingBody(item, project);
    return body ? [{ item, body }] : [];
  });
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
  side: "left" | "right" | "back",
  others: readonly Standing[],
): Neighbour | null {
  const [forward, along, reach, breadth] =
    side === "back"
      ? [body.back, body.left, body.deep, body.across]
      : [body.left, body.back, body.across, body.deep];
  const sign = side === "right" ? -1 : 1;
  const edge = sign === 1 ? reach.max : -reach.min;
  const strip = { min: breadth.min + touch, max: breadth.max - touch };
  let nearest: Neighbour | null = null;
  for (const { item, body: other } of others) {
    if (overlapOf(other.high, body.high) <= touch) continue;
    const outline = footprintOf(other).map((corner) => ({
      u: sign * planDot(corner, forward),
      v: planDot(corner, along),
    }));
    const places = placesWithin(outline, strip);
    const near = Math.min(...places);
    // The rest is behind the body, or inside it.
    if (near <= sign * middleOf(reach) || Math.max(...places) <= edge + touch) continue;
    if (!nearest || near - edge < nearest.gap) nearest = { item, gap: near - edge };
  }
  return nearest;
}

const footprintOf = ({ left, back, across, deep }: StandingBody): PlanPoint[] =>
  [
    [across.min, deep.min],
    [across.max, deep.min],
    [across.max, deep.max],
    [across.min, deep.max],
  ].map(([u, v]) => ({ x: left.x * u + back.x * v, z: left.z * u + back.z * v }));

/** Where the part of an outline that lies within a strip has its corners along it. */
function placesWithin(outline: readonly { u: number; v: number }[], strip: Range): number[] {
  return outline.flatMap((corner, index) => {
    const last = outline.at(index - 1)!;
    const crossings = [strip.min, strip.max]
      .filter((v) => (corner.v - v) * (last.v - v) < 0)
      .map((v) => corner.u + ((last.u - corner.u) * (v - corner.v)) / (last.v - corner.v));
    const isInside = corner.v >= strip.min && corner.v <= strip.max;
    return isInside ? [corner.u, ...crossings] : crossings;
  });
}

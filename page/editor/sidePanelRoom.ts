import { doorPanelThickness } from "../elements/families/sliding/findWardrobeRun";
import {
  planSlidingDoors,
  type SlidingDoorPlan,
  trackDepth,
} from "../elements/families/sliding/planSlidingDoors";
import { planAdvance, planAxes, planDistance, planDot } from "../elements/geometry";
import { reachAlong } from "../elements/planBox";
import { bodyShift, setDbsSide, sideReach } from "../elements/units/decorativeSidePanels";
import { verticalGolaReach } from "../elements/units/verticalGola";
import { sixDecimals } from "../shell/arithmetic";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet } from "../workspace/itemFootprint";
import {
  nearestNeighbour,
  type Standing,
  type StandingBody,
  sidePanelBodies,
  standingBodies,
  standingBody,
  touch,
} from "../workspace/standingBody";

interface Lack {
  missing: number;
  /** What stands there, in the genitive. */
  from: string;
}

interface PanelLack extends Lack {
  /** What has no room. */
  what: "DBS" | "GOLA profil";
}

function lackBeside(
  body: StandingBody,
  side: "left" | "right" | "front",
  needed: number,
  others: readonly Standing[],
): Lack | null {
  const neighbour = nearestNeighbour(body, side, others);
  const missing = neighbour ? Math.ceil(sixDecimals(needed - neighbour.gap)) : 0;
  if (!neighbour || missing <= touch) return null;
  const { type, name = "" } = neighbour.item;
  return { missing, from: type === "wall" ? "zida" : `elementa „${name || "bez naziva"}”` };
}

const refusalOf = ({ what, missing, from }: PanelLack) =>
  new Error(`Uz element nema mjesta za ${what}. Odmakni ga ${missing} mm od ${from}.`);

const shifted = (unit: CabinetItem, distance: number) => {
  const { x, z } = planAdvance(unit, planAxes(unit.rotation ?? 0).x, distance);
  return { x: sixDecimals(x), z: sixDecimals(z) };
};

/**
 * Call it for the changed copy of a unit: its body stays where it was, whatever side panels and upright
 * profiles it got or lost. Returns what stands in the way of new or thicker ones.
 */
function fitPanels(item: CabinetItem, copy: CabinetItem, project: ProjectRecord): PanelLack[] {
  const drift = bodyShift(item) - bodyShift(copy);
  if (drift !== 0) Object.assign(copy, shifted(copy, drift));
  const grown = ([1, -1] as const).filter((side) => sideReach(copy, side) > sideReach(item, side));
  if (grown.length === 0) return [];
  const carcass = {
    ...{ ...copy, ...shifted(copy, bodyShift(copy)) },
    ...({ dbsSide: "none", golaLeft: "none", golaRight: "none" } as const),
  };
  const body = standingBody(carcass, project)!;
  const panels = sidePanelBodies(copy, project);
  const isBeside = ({ id }: ProjectItem) => id !== item.id;
  const others = standingBodies(project.items.filter(isBeside), project);
  return grown.flatMap((side) => {
    const isLeft = (side === 1) !== (copy.flipX === true);
    const { deep } = panels.find((panel) => panel.side === side)?.body ?? body;
    const reach = sideReach(copy, side);
    const lack = lackBeside({ ...body, deep }, isLeft ? "left" : "right", reach, others);
    const isProfile = verticalGolaReach(copy, side) > verticalGolaReach(item, side);
    return lack ? { ...lack, what: isProfile ? "GOLA profil" : "DBS" } : [];
  });
}

/** Gives a unit its first side panel, on the left where that side is free. Throws when neither is. */
export function addSidePanel(unit: CabinetItem, project: ProjectRecord): void {
  if ((unit.dbsSide ?? "none") !== "none") return;
  const choices = (["left", "right"] as const).map((side) => {
    const copy = { ...unit };
    setDbsSide(copy, side);
    const [lack] = fitPanels(unit, copy, project);
    return { copy, lack };
  });
  const [best] = choices.toSorted((a, b) => (a.lack?.missing ?? 0) - (b.lack?.missing ?? 0));
  if (best.lack) throw refusalOf(best.lack);
  Object.assign(unit, best.copy);
}

/** Throws when a side panel or upright profile of a changed unit would grow into what stands beside it. */
export function fitSidePanels(item: ProjectItem, copy: ProjectItem, project: ProjectRecord): void {
  if (!isCabinet(item) || !isCabinet(copy)) return;
  const [lack] = fitPanels(item, copy, project);
  if (lack) throw refusalOf(lack);
}

/** Throws when new sliding doors would stand in what is before or beside their wardrobes. */
export function requireDoorRoom(plan: SlidingDoorPlan, project: ProjectRecord): void {
  const text = missingDoorRoom(plan, project);
  if (text) throw new Error(text);
}

/** Says how much room existing sliding doors lack before or beside their wardrobes. */
export function doorRoomWarning(item: ProjectItem, project: ProjectRecord): string {
  if (item.type !== "slidingDoors" || item.slidingError) return "";
  const others = project.items.filter((other) => other !== item);
  return missingDoorRoom(planSlidingDoors(item, project), { ...project, items: others });
}

/** It may belong to the doors: a mirror on a leaf, a mask above them, a plinth behind them. */
const isThinBoard = ({ item, body: { across, deep, high } }: Standing) =>
  !isCabinet(item) &&
  item.type !== "wall" &&
  [across, deep, high].some(({ min, max }) => sixDecimals(max - min) <= 40);

function missingDoorRoom(plan: SlidingDoorPlan, project: ProjectRecord): string {
  const { run, frontZ, frameDepth, frameHeight } = plan;
  const { x: left, z: back } = planAxes(run.anchor.rotation ?? 0);
  const [middle, front] = [planDot(run, left), planDot(run, back) + frontZ];
  const base = run.anchor.y ?? 0;
  const body = {
    ...{ left, back },
    across: { min: middle - run.width / 2, max: middle + run.width / 2 },
    deep: { min: front, max: front + frameDepth },
    high: { min: base, max: base + frameHeight },
  };
  // Measuring an element takes time, and this runs after every change.
  const mayTouch = ({ x = 0, z = 0, width = 0, depth = 0 }: ProjectItem) =>
    planDistance(run, { x, z }) < 500 + (run.width + width + depth) / 2;
  const isBeside = (item: ProjectItem) => !run.sourceIds.includes(item.id) && mayTouch(item);
  const others = standingBodies(project.items.filter(isBeside), project);
  const wardrobes = { ...body, deep: { ...body.deep, min: front + trackDepth } };
  // A slanting wall beside the run may also reach before it.
  const isBefore = (other: Standing) => reachAlong(other.body, back).max < planDot(run, back);
  const inWay = others.filter((other) => isBefore(other) && !isThinBoard(other));
  const before = lackBeside(wardrobes, "front", trackDepth, inWay);
  if (before) {
    return `Klizna vrata nemaju mjesta. Između ormara i ${before.from} nedostaje ${before.missing} mm.`;
  }
  for (const side of ["left", "right"] as const) {
    const lack = lackBeside(body, side, doorPanelThickness, others);
    if (!lack) continue;
    return `Bočna ploča kliznih vrata nema mjesta. Odmakni ormare ${lack.missing} mm od ${lack.from}.`;
  }
  return "";
}

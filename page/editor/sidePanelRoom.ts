import { doorPanelThickness } from "../elements/families/sliding/findWardrobeRun";
import type { SlidingDoorPlan } from "../elements/families/sliding/planSlidingDoors";
import { planAxes, planDot } from "../elements/geometry";
import { setDbsSide, sidePanelReach } from "../elements/units/decorativeSidePanels";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { isCabinet } from "../workspace/itemFootprint";
import {
  nearestNeighbour,
  type Standing,
  standingBodies,
  standingBody,
} from "../workspace/standingBody";

/** Boards that share less than this only touch. */
const touch = 1;

/** How much room a unit's side panel lacks, and the refusal that names what stands there. */
interface Lack {
  missing: number;
  refusal: string;
}

const othersThan = (item: ProjectItem, project: ProjectRecord) =>
  standingBodies(
    project.items.filter(({ id }) => id !== item.id),
    project,
  );

function lackBeside(
  unit: CabinetItem,
  side: -1 | 1,
  others: readonly Standing[],
  project: ProjectRecord,
): Lack | null {
  const body = standingBody({ ...unit, dbsSide: "none" }, project);
  const neighbour = body && nearestNeighbour(body, side === 1 ? "left" : "right", others);
  const missing = neighbour ? Math.ceil(sidePanelReach(unit, side) - neighbour.gap) : 0;
  if (!neighbour || missing <= touch) return null;
  const refusal = `Uz element nema mjesta za DBS. Odmakni ga ${missing} mm od ${nameFrom(neighbour.item)}.`;
  return { missing, refusal };
}

/** In the genitive, as after "od". */
const nameFrom = ({ type, name = "" }: ProjectItem) =>
  type === "wall" ? "zida" : `elementa „${name || "bez naziva"}”`;

/** Gives a unit its first side panel, on the left where that side is free. Throws when neither is. */
export function addSidePanel(unit: CabinetItem, project: ProjectRecord): void {
  if ((unit.dbsSide ?? "none") !== "none") return;
  const others = othersThan(unit, project);
  const lacks = (["left", "right"] as const).map((dbsSide) => {
    const lack = lackBeside({ ...unit, dbsSide }, dbsSide === "left" ? 1 : -1, others, project);
    return { dbsSide, refusal: "", missing: 0, ...lack };
  });
  const [best] = lacks.toSorted((a, b) => a.missing - b.missing);
  if (best.refusal) throw new Error(best.refusal);
  setDbsSide(unit, best.dbsSide);
}

/** Throws when a side panel would grow into what stands beside the unit. `copy` is the changed unit. */
export function requirePanelRoom(
  item: ProjectItem,
  copy: ProjectItem,
  project: ProjectRecord,
): void {
  if (!isCabinet(item) || !isCabinet(copy)) return;
  for (const side of [1, -1] as const) {
    if (sidePanelReach(copy, side) <= sidePanelReach(item, side)) continue;
    const lack = lackBeside(copy, side, othersThan(item, project), project);
    if (lack) throw new Error(lack.refusal);
  }
}

/** Throws when a side panel of new sliding doors would stand in what is beside their wardrobes. */
export function requireDoorPanelRoom(plan: SlidingDoorPlan, project: ProjectRecord): void {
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
  const isBeside = ({ id }: ProjectItem) => !run.sourceIds.includes(id);
  const others = standingBodies(project.items.filter(isBeside), project);
  for (const side of ["left", "right"] as const) {
    const neighbour = nearestNeighbour(body, side, others);
    const missing = neighbour ? Math.ceil(doorPanelThickness - neighbour.gap) : 0;
    if (!neighbour || missing <= touch) continue;
    throw new Error(
      `Bočna ploča kliznih vrata nema mjesta. Odmakni ormare ${missing} mm od ${nameFrom(neighbour.item)}.`,
    );
  }
}

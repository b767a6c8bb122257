import type { ElementContext } from "../../page/elements/elementFamily";
import {
  type PlanPoint,
  planAdvance,
  planAxes,
  planDelta,
  planDot,
} from "../../page/elements/geometry";
import { isRoomCorner } from "../../page/elements/units/cornerUnits";
import { elementPartList } from "../../page/partlists/elementPartList";
import type { CabinetItem, ProjectItem, RunSegment } from "../../page/shell/project/projectRecord";

/**
 * What is wrong with the worktops, plinths and double bottoms of a room, as sentences: units without
 * their worktop, boards too short to use, and boards that depend on the order of the elements. Call it
 * after a rebuild.
 */
export function runFaults(context: ElementContext): string[] {
  const { project, familyOf } = context;
  const items = project.items.toReversed();
  const reordered = { ...context, project: { ...project, items } };
  return project.items
    .filter((item) => familyOf(item)?.isRun)
    .flatMap((run) => {
      const [boards, others] = [context, reordered].map((each) => boardsOf(run, each));
      return [
        ...(run.type === "worktop" ? bareUnits(run.segments, context) : []),
        ...boards.filter(({ w }) => w < shortest[run.type]!).map(({ text }) => `${text} is a stub`),
        ...(textsOf(boards) === textsOf(others)
          ? []
          : [`${textsOf(boards)}; in another order ${textsOf(others)}`]),
      ];
    });
}

const shortest: Readonly<Record<string, number>> = { worktop: 50, plinth: 20, doubleBottom: 20 };

const boardsOf = (run: ProjectItem, context: ElementContext) =>
  (elementPartList(structuredClone(run), context)?.parts ?? []).map(({ w, h }) => ({
    w,
    text: `${run.type} ${w} × ${h}`,
  }));
const textsOf = (boards: readonly { text: string }[]) =>
  boards
    .map(({ text }) => text)
    .toSorted()
    .join(", ");

function bareUnits(slabs: readonly RunSegment[] = [], { project, familyOf }: ElementContext) {
  // A diagonal corner unit alone has a worktop of its own shape.
  if (slabs.length === 0) return [];
  return project.items
    .filter((item): item is CabinetItem => familyOf(item)?.carriesWorktop === true)
    .flatMap((unit) => {
      const bare = placesOn(unit).filter((place) => !slabs.some((slab) => isUnder(slab, place)));
      return bare.length === 0 ? [] : [`${unit.id} ${unit.name} is bare in ${bare.length} places`];
    });
}

/** Along the whole width of a unit, near its front; along both arms of one in a corner. */
function placesOn(unit: CabinetItem): PlanPoint[] {
  const { x, z } = planAxes(unit.rotation ?? 0);
  const along = (size: number) =>
    Array.from({ length: 21 }, (_, step) => (size / 2 - 2) * (step / 10 - 1));
  const at = (u: number, v: number) => planAdvance(planAdvance(unit, x, u), z, v);
  const [width, depth] = [unit.width, unit.depth];
  return isRoomCorner(unit)
    ? [
        ...along(width).map((u) => at(u, 100 - depth / 2)),
        ...along(depth).map((v) => at(width / 2 - 100, v)),
      ]
    : along(width).flatMap((u) => [at(u, 50 - depth / 2), at(u, 250 - depth / 2)]);
}

function isUnder({ length, depth = 0, rotation, ...middle }: RunSegment, place: PlanPoint) {
  const axes = planAxes(rotation);
  const way = planDelta(place, middle);
  return (
    Math.abs(planDot(way, axes.x)) <= length / 2 + 1 && Math.abs(planDot(way, axes.z)) <= depth / 2
  );
}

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
import { sampleCabinet } from "../../scripts/gallery/sampleItems";

/**
 * What is wrong with the worktops, plinths and double bottoms of a room, as sentences: units without
 * their worktop, boards too short to use, and boards that change with the order of the elements, with the
 * angle of the whole room or with furniture that stands apart from every row. Call it after a rebuild.
 */
export function runFaults(context: ElementContext): string[] {
  const { items } = context.project;
  return items
    .filter((item) => context.familyOf(item)?.isRun)
    .flatMap((run) => {
      const boardsAmong = (all: ProjectItem[]) =>
        boardsOf(run, { ...context, project: { ...context.project, items: all } });
      const boards = boardsAmong(items);
      const apart = run.type === "doubleBottom" ? [acrossRoom] : [acrossRoom, inCorner];
      const twins = [
        { of: "in another order", others: boardsAmong(items.toReversed()), tolerance: 0 },
        {
          of: "beside furniture that is turned",
          others: boardsAmong([...items, ...apart]),
          tolerance: 0,
        },
        ...[0.7, 32].map((degrees) => ({
          of: `beside such furniture, in a room turned by ${degrees}°`,
          others: boardsAmong([...items, ...apart].map((item) => turned(item, degrees))),
          tolerance: 3,
        })),
      ];
      return [
        ...(run.type === "worktop" ? bareUnits(run.segments, context) : []),
        ...boards
          .filter(({ w }) => w < shortest[run.type]!)
          .map((board) => `${textOf([board])} is a stub`),
        ...twins
          .filter(({ others, tolerance }) => !areSame(boards, others, tolerance))
          .map(({ of, others }) => `${run.type} ${textOf(boards)}; ${of} ${textOf(others)}`),
      ];
    });
}

const shortest: Readonly<Record<string, number>> = { worktop: 50, plinth: 20, doubleBottom: 20 };

/** Neither has boards of its own in these runs. */
const acrossRoom = sampleCabinet("WARDROBE_LOWER", { id: "a", x: 2000, z: -2600, rotation: 45 });
const inCorner = sampleCabinet("UPPER_1", { id: "b", x: 450, z: -450, rotation: 10 });

function turned(item: ProjectItem, degrees: number): ProjectItem {
  const { x, z, rotation = 0 } = item;
  if (x === undefined || z === undefined) return item;
  const axes = planAxes(degrees);
  const place = planAdvance({ x: x * axes.x.x, z: x * axes.x.z }, axes.z, z);
  return { ...item, ...place, rotation: rotation + degrees } as ProjectItem;
}

interface Board {
  w: number;
  h: number;
}

/** The longest first. */
const boardsOf = (run: ProjectItem, context: ElementContext): Board[] =>
  (elementPartList(structuredClone(run), context)?.parts ?? []).toSorted(
    (a, b) => b.w - a.w || b.h - a.h,
  );

const areSame = (boards: readonly Board[], others: readonly Board[], tolerance: number) =>
  boards.length === others.length &&
  boards.every(({ w, h }, index) => {
    const other = others[index];
    return Math.max(Math.abs(w - other.w), Math.abs(h - other.h)) <= tolerance;
  });

const textOf = (boards: readonly Board[]) => boards.map(({ w, h }) => `${w} × ${h}`).join(", ");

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

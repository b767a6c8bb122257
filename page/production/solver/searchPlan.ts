import { beamSearch } from "./beamSearch";
import { type Board, type CuttingProblem, largestRest, type Stages } from "./cuttingProblem";
import { fillBoard } from "./fillBoard";
import { leastBoards } from "./leastBoards";
import { mixBoards } from "./mixBoards";
import { guides, layoutSize, type RepackedLayout, repackBoards } from "./repackBoards";
import { seededRandom } from "./seededRandom";

/** A piece of work for one thread; its result depends on nothing else. */
export type SearchTask = FillTask | ImproveTask | BoundTask;

/** Fills one board as full as possible. */
interface FillTask {
  readonly type: "fill";
  readonly stages: Stages;
}

/** Packs boards of a layout anew to save one, or on `fewest` boards to leave a larger rest. */
interface ImproveTask {
  readonly type: "improve";
  readonly stages: Stages;
  readonly seed: number;
  readonly fewest: number;
  /** Without a layout to start from the task builds its own. */
  readonly start?: readonly Board[];
  /** Boards of earlier layouts, from which the task may put together a better start. */
  readonly pool?: readonly Board[];
  readonly work: number;
}

/** Proves how many boards are needed at least; `enough` is all that one wants to know. */
interface BoundTask {
  readonly type: "bound";
  readonly enough: number;
  readonly work: number;
}

/** The proven number of boards for a bound task. */
export type TaskResult = RepackedLayout | number;

export type Layouts = Partial<Record<Stages, readonly Board[]>>;

export type SearchPlan = Generator<readonly SearchTask[], Layouts, readonly TaskResult[]>;

export function runSearchTask(
  problem: CuttingProblem,
  task: SearchTask,
  late: () => boolean,
): TaskResult {
  if (task.type === "fill") {
    return { layout: [fillBoard(problem, task.stages)], seen: [] };
  }
  const budget = { left: task.work, late };
  if (task.type === "bound") return leastBoards(problem, task.enough, budget);
  const { stages, seed, fewest } = task;
  const random = seededRandom(seed);
  const mixed = task.pool && mixBoards(problem, task.pool, { stages, random, budget });
  const start = mixed?.layout ?? task.start ?? buildLayout(problem, stages, seed);
  const { layout, seen } = repackBoards(problem, start, { stages, seed, fewest, budget });
  return { layout, seen: [...(mixed?.seen ?? []), ...seen] };
}

/** A first whole layout within a few milliseconds; it is finished however late it is. */
function buildLayout(problem: CuttingProblem, stages: Stages, seed: number): readonly Board[] {
  const layout = beamSearch(
    problem,
    problem.kinds.map((kind) => kind.count),
    {
      stages,
      guide: guides[seed % guides.length]!,
      width: 10,
      fullBoards: Number.POSITIVE_INFINITY,
      maxWaste: Number.POSITIVE_INFINITY,
      maxHeight: problem.height,
      lastBoard: "area",
      budget: { left: Number.POSITIVE_INFINITY, late: () => false },
    },
  );
  if (!layout) throw new Error("Krojenje nije uspjelo: komad ne stane na ploču.");
  return layout;
}

/** About the work that one thread does in a millisecond. */
const workPerMs = 30_000;
/** Layouts that are improved side by side, however many threads share them. */
const streamCount = 8;

/** The search for one number of stages. */
interface Search {
  readonly stages: Stages;
  /** The layout of each stream. */
  layouts: (readonly Board[] | undefined)[];
  best: readonly Board[] | undefined;
  /** Every board seen, by the pieces on it. */
  readonly pool: Map<string, Board>;
  /** Size of the smallest layout, and when it was found. */
  size: number;
  improved: number;
  /** When the search turned from saving boards to the largest rest. */
  turned: number | undefined;
}

/**
 * Decides what is searched: yields rounds of tasks, takes their results in the same order and
 * returns the best layout for each number of stages. First boards are saved, until a bound proves
 * that none can be or nothing better turns up for as long again as the search has taken; then the
 * largest rest gets a short fixed time. All of this is counted in work, so only a time limit that
 * strikes can change the layout. `timeUsed` says how much of the limit is gone, from 0 to 1.
 */
export function* planSearch(
  problem: CuttingProblem,
  wanted: readonly Stages[],
  timeUsed: () => number,
): SearchPlan {
  const area = problem.kinds.reduce((sum, kind) => sum + kind.count * kind.width * kind.height, 0);
  const pieces = problem.kinds.reduce((sum, kind) => sum + kind.count, 0);
  const restTime = Math.min(150, 20 + 2 * pieces);
  const searches = wanted.map(
    (stages): Search => ({
      stages,
      layouts: Array.from({ length: streamCount / wanted.length }, () => undefined),
      best: undefined,
      pool: new Map(),
      size: Number.POSITIVE_INFINITY,
      improved: 0,
      turned: undefined,
    }),
  );
  let fewest = Math.ceil(area / (problem.width * problem.height));
  // On few boards it is quicker to go on from the best layout than to mix boards of several.
  const mixes = fewest >= 8;
  let bounded = false;
  let spent = 0; // milliseconds of work in each stream

  const isDone = ({ turned }: Search) => turned !== undefined && spent - turned >= restTime;

  for (let round = 0; timeUsed() < 1 && !searches.every(isDone); round++) {
    const ms = spent < (mixes ? 100 : 300) ? Math.min(25, 5 * 2 ** round) : 100;
    const open = searches.filter((search) => !isDone(search));
    const tasks: SearchTask[] = open.flatMap(({ stages, layouts, best, turned, pool }) =>
      layouts.map((start, stream) => ({
        type: "improve",
        stages,
        seed: round * streamCount + stream,
        fewest: turned === undefined ? fewest : best!.length,
        start,
        pool:
          mixes && spent > 100 && turned === undefined && round % 4 === stream % 4
            ? [...pool.values()]
            : undefined,
        work: ms * workPerMs,
      })),
    );
    // Proving a bound takes a while, so it waits until the area alone has not ended the search.
    const bounding = !bounded && spent > 50 && open.some(({ turned }) => turned === undefined);
    if (bounding) {
      const enough = Math.min(...searches.map(({ best }) => best!.length));
      tasks.unshift({ type: "bound", enough, work: 150 * workPerMs });
    }

    const results = [...(yield tasks)];
    spent += ms;
    if (bounding) {
      bounded = true;
      fewest = Math.max(fewest, results.shift() as number);
    }
    for (const search of open) {
      const found = results.splice(0, search.layouts.length) as RepackedLayout[];
      search.layouts = found.map(({ layout }) => layout);
      for (const board of found.flatMap(({ layout, seen }) => [...layout, ...seen])) {
        for (const { stages, pool } of open) {
          if (stages >= search.stages) pool.set(piecesOn(board), board);
        }
      }
    }
    for (const search of open) {
      // What can be cut in two stages can also be cut in three.
      const usable = searches.filter(({ stages }) => stages <= search.stages);
      judge(
        search,
        round,
        usable.flatMap(({ layouts }) => layouts as (readonly Board[])[]),
      );
    }
  }
  return Object.fromEntries(searches.map(({ stages, best }) => [stages, best]));

  function judge(search: Search, round: number, layouts: readonly (readonly Board[])[]): void {
    for (const layout of layouts) {
      if (!search.best || isBetter(problem, layout, search.best)) search.best = layout;
    }
    const best = search.best!;
    if (search.turned !== undefined) {
      search.layouts[0] = best;
      return;
    }
    const sizes = layouts.map((layout) => layoutSize(problem, layout, fewest));
    const smallest = sizes.indexOf(Math.min(...sizes));
    if (sizes[smallest]! < search.size) {
      search.size = sizes[smallest]!;
      search.improved = spent;
    }
    // Once the fewest boards are reached with three stages, two get a last chance: more saws cut them.
    const reached = searches.some((other) => other.best && other.best.length <= fewest);
    const patience = reached ? 250 : search.improved + 400;
    const hopeless = spent > search.improved + patience || timeUsed() > 0.8;
    if (best.length <= fewest || hopeless) {
      search.turned = spent;
      search.layouts = search.layouts.map((own) => (own!.length > best.length ? best : own));
      return;
    }
    // The stream that is furthest behind goes on from the smallest layout.
    if (mixes && (round % 4 !== 0 || spent > 100)) return;
    const own = search.layouts.map((layout) => layoutSize(problem, layout!, fewest));
    search.layouts[own.indexOf(Math.max(...own))] = layouts[smallest];
  }
}

const piecesOn = (board: Board): string =>
  board
    .flat(2)
    .map((piece) => piece.kind)
    .sort((a, b) => a - b)
    .join();

/** Fewer boards, then the larger rest. */
function isBetter(problem: CuttingProblem, a: readonly Board[], b: readonly Board[]): boolean {
  if (a.length !== b.length) return a.length < b.length;
  return largestRest(problem, a) > largestRest(problem, b);
}

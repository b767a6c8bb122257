import { type Board, type CuttingProblem, largestRest, type Stages } from "./cuttingProblem";
import type { LeastBoards } from "./leastBoards";
import { layoutSize, type RepackedLayout } from "./repackBoards";
import type { SearchTask, TaskResult } from "./runSearchTask";

export type Layouts = Partial<Record<Stages, readonly Board[]>>;

/** Yields tasks for the threads, takes their results in the same order, returns the layouts. */
export type SearchPlan = Generator<readonly SearchTask[], Layouts, readonly TaskResult[]>;

/** About the work that one thread does in a millisecond. */
const workPerMs = 30_000;
/** Layouts that are improved side by side, however many threads share them. */
const streamCount = 8;

/**
 * Boards are saved first. On many boards the waste is then gathered on one of them, and at last this
 * one is packed low, so that a large rest stays.
 */
type Phase = "saving" | "gathering" | "resting" | "done";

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
  /** When the search gave up saving boards. */
  turned: number | undefined;
}

/**
 * Decides what is searched: yields rounds of tasks, takes their results in the same order and returns
 * the best layout for each number of stages. First boards are saved, until a bound proves that none
 * can be or nothing better turns up for as long again as the search has taken; then the largest rest
 * gets a short fixed time. All of this is counted in work, so only a time limit that strikes can
 * change the layout. `timeUsed` returns the elapsed share of the limit, from 0 to 1.
 */
export function* planSearch(
  problem: CuttingProblem,
  wanted: readonly Stages[],
  timeUsed: () => number,
): SearchPlan {
  const area = problem.kinds.reduce((sum, kind) => sum + kind.count * kind.width * kind.height, 0);
  const pieces = problem.kinds.reduce((sum, kind) => sum + kind.count, 0);
  let fewest = Math.ceil(area / (problem.width * problem.height));
  // On few boards it is quicker to go on from the best layout than to mix boards of several.
  const mixes = fewest >= 8;
  const gatherTime = mixes ? Math.min(500, pieces) : 0;
  const restTime = Math.min(220, 20 + 2 * pieces);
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
  let bound: LeastBoards | undefined;
  let matched = false;
  let spent = 0; // milliseconds of work in each stream

  const phaseOf = ({ turned }: Search): Phase => {
    if (turned === undefined) return "saving";
    // The end of a short time limit belongs to the rest.
    if (spent < turned + gatherTime && timeUsed() < 0.4) return "gathering";
    return spent < turned + gatherTime + restTime ? "resting" : "done";
  };
  const isDone = (search: Search) => phaseOf(search) === "done";
  const isSaving = (search: Search) => phaseOf(search) === "saving";
  const matches = (search: Search) => search.stages === 3 && isSaving(search);

  // The first round always runs: a computer that stalled must still get a layout.
  for (let round = 0; round === 0 || (timeUsed() < 1 && !searches.every(isDone)); round++) {
    const open = searches.filter((search) => !isDone(search));
    const prices: readonly number[] | undefined = matched ? undefined : bound?.prices;
    const matching: boolean = prices !== undefined && open.some(matches);
    const ms = matching ? 250 : spent < (mixes ? 100 : 300) ? Math.min(25, 5 * 2 ** round) : 100;
    const tasks = open.flatMap((search) => streamTasks(search, round, ms * workPerMs, prices));
    // Proving a bound takes a while, so it waits until the area alone has not ended the search.
    const bounding = !bound && spent > 50 && open.some(isSaving);
    if (bounding) {
      const enough = Math.min(...searches.map(({ best }) => best!.length));
      tasks.unshift({ type: "bound", enough, work: 150 * workPerMs });
    }

    const results = [...(yield tasks)];
    spent += ms;
    matched ||= matching;
    if (bounding) {
      bound = results.shift() as LeastBoards;
      fewest = Math.max(fewest, bound.boards);
    }
    for (const search of open) {
      const found = results.splice(0, search.layouts.length) as RepackedLayout[];
      search.layouts = found.map(({ layout }) => layout);
      if (!mixes) continue;
      for (const board of found.flatMap(({ layout, seen }) => [...layout, ...seen])) {
        for (const { stages, pool } of open) {
          if (stages >= search.stages) pool.set(piecesOn(board), board);
        }
      }
    }
    for (const search of open) {
      // A layout that can be cut in two stages can also be cut in three.
      const usable = searches.filter(({ stages }) => stages <= search.stages);
      judge(
        search,
        round,
        usable.flatMap(({ layouts }) => layouts as (readonly Board[])[]),
      );
    }
  }
  return Object.fromEntries(searches.map(({ stages, best }) => [stages, best]));

  function streamTasks(
    search: Search,
    round: number,
    work: number,
    prices?: readonly number[],
  ): SearchTask[] {
    const { stages, layouts, best, pool } = search;
    return layouts.map((start, stream) => {
      const seed = round * streamCount + stream;
      if (prices && matches(search)) {
        return { type: "match", stages, seed, fewest, prices, start: start!, work };
      }
      const phase = phaseOf(search);
      const mixing = mixes && phase !== "resting" && spent > 100 && round % 4 === stream % 4;
      return {
        type: "improve",
        stages,
        seed,
        // The search that empties a board to save it also gathers the waste on one.
        fewest: phase === "saving" ? fewest : best!.length - (phase === "gathering" ? 1 : 0),
        start,
        pool: mixing ? [...pool.values()] : undefined,
        work,
      };
    });
  }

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
    // Where no boards match, the search piece by piece does not save one either.
    const reached = searches.some((other) => other.best && other.best.length <= fewest);
    const patience = reached || matched ? 250 : search.improved + 400;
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

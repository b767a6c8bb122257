import { beamSearch } from "./beamSearch";
import { type Board, type CuttingProblem, largestRest, type Stages } from "./cuttingProblem";
import { fillBoard } from "./fillBoard";
import { guides, layoutSize, repackBoards } from "./repackBoards";

/** A piece of work for one thread; its result depends on nothing else. */
export type SearchTask = FillTask | ImproveTask;

interface FillTask {
  readonly type: "fill";
  readonly stages: Stages;
}

interface ImproveTask {
  readonly type: "improve";
  readonly stages: Stages;
  readonly seed: number;
  readonly fewest: number;
  /** The layout to improve; without one the task builds its own. */
  readonly start?: readonly Board[];
  readonly work: number;
}

export type Layouts = Partial<Record<Stages, readonly Board[]>>;

/** About the work that one thread does in a millisecond. */
const workPerMs = 30_000;

export function runSearchTask(
  problem: CuttingProblem,
  task: SearchTask,
  late: () => boolean,
): readonly Board[] {
  if (task.type === "fill") return [fillBoard(problem, task.stages)];
  const { stages, seed, fewest } = task;
  const start = task.start ?? buildLayout(problem, stages, seed);
  return repackBoards(problem, start, { stages, seed, fewest, budget: { left: task.work, late } });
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

/**
 * Decides what is searched: yields rounds of tasks, takes their layouts in the same order and
 * returns the best layout for each number of stages. The rounds are the same however many threads
 * share them, so only a time limit that strikes can change the layout.
 */
export function* planSearch(
  problem: CuttingProblem,
  wanted: readonly Stages[],
  late: () => boolean,
): Generator<readonly SearchTask[], Layouts, readonly (readonly Board[])[]> {
  const area = problem.kinds.reduce((sum, kind) => sum + kind.count * kind.width * kind.height, 0);
  const pieces = problem.kinds.reduce((sum, kind) => sum + kind.count, 0);
  const fewest = Math.ceil(area / (problem.width * problem.height));
  const streams = Array.from({ length: 8 }, (_, i) => wanted[i % wanted.length]!);
  let layouts: (readonly Board[] | undefined)[] = streams.map(() => undefined);
  const best: Layouts = {};
  const rank = (layout: readonly Board[]) => layoutSize(problem, layout, fewest);

  let idle = 0;
  let spent = 0;
  for (let round = 0; ; round++) {
    const work = workPerMs * Math.min(100, 5 * 2 ** round);
    const found = yield streams.map((stages, i) => ({
      type: "improve",
      stages,
      seed: round * streams.length + i,
      fewest,
      start: layouts[i],
      work,
    }));
    spent += work;
    idle += work;
    layouts = [...found];
    found.forEach((layout, i) => {
      for (const stages of wanted) {
        if (streams[i]! > stages) continue; // two stages are good for three as well
        const known = best[stages];
        if (known && !isBetter(problem, layout, known)) continue;
        best[stages] = layout;
        idle = 0;
      }
    });
    // The stream that is furthest behind goes on from the best layout.
    for (const stages of wanted) {
      const mine = streams.flatMap((s, i) => (s === stages ? [i] : []));
      const worst = mine.reduce((a, b) => (rank(layouts[b]!) > rank(layouts[a]!) ? b : a));
      layouts[worst] = best[stages];
    }
    const proven = wanted.every((stages) => best[stages]!.length === fewest);
    const patience = proven ? Math.min(150, 2 * pieces) : 1000;
    if (late() || idle > workPerMs * patience || (proven && spent > 2 * workPerMs * patience))
      return best;
  }
}

/** Fewer boards, then the larger rest. */
function isBetter(problem: CuttingProblem, a: readonly Board[], b: readonly Board[]): boolean {
  if (a.length !== b.length) return a.length < b.length;
  return largestRest(problem, a) > largestRest(problem, b);
}

import { beamSearch, guides } from "./beamSearch";
import type { Board, CuttingProblem, Stages } from "./cuttingProblem";
import { fillBoard } from "./fillBoard";
import { type LeastBoards, leastBoards } from "./leastBoards";
import { matchBoards } from "./matchBoards";
import { mixBoards } from "./mixBoards";
import { type RepackedLayout, repackBoards } from "./repackBoards";
import { seededRandom } from "./seededRandom";

/** A piece of work for one thread; its result depends on nothing else. */
export type SearchTask = FillTask | ImproveTask | MatchTask | BoundTask;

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

/** Looks for a layout on `fewest` boards that may hardly waste anything; else `start` stays. */
interface MatchTask {
  readonly type: "match";
  readonly stages: Stages;
  readonly seed: number;
  readonly fewest: number;
  readonly prices: readonly number[];
  readonly start: readonly Board[];
  readonly work: number;
}

/** Proves a lower bound for the number of boards; it stops at `enough`. */
interface BoundTask {
  readonly type: "bound";
  readonly enough: number;
  readonly work: number;
}

export type TaskResult = RepackedLayout | LeastBoards;

export function runSearchTask(
  problem: CuttingProblem,
  task: SearchTask,
  late: () => boolean,
): TaskResult {
  switch (task.type) {
    case "fill":
      return { layout: [fillBoard(problem, task.stages)], seen: [] };
    case "bound":
      return leastBoards(problem, task.enough, { left: task.work, late });
    case "match": {
      const options = {
        ...task,
        random: seededRandom(task.seed),
        budget: { left: task.work, late },
      };
      return { layout: matchBoards(problem, options) ?? task.start, seen: [] };
    }
    case "improve": {
      const { stages, seed, fewest } = task;
      const budget = { left: task.work, late };
      const options = { stages, random: seededRandom(seed), budget };
      const mixed = task.pool && mixBoards(problem, task.pool, options);
      const start = mixed?.layout ?? task.start ?? buildLayout(problem, stages, seed);
      const { layout, seen } = repackBoards(problem, start, { stages, seed, fewest, budget });
      return { layout, seen: [...(mixed?.seen ?? []), ...seen] };
    }
  }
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
      budget: { left: Number.POSITIVE_INFINITY, late: () => false },
    },
  );
  if (!layout) throw new Error("Krojenje nije uspjelo: komad ne stane na ploču.");
  return layout;
}

import { type Budget, beamSearch, guides } from "./beamSearch";
import { type Board, type CuttingProblem, patternOf, type Stages } from "./cuttingProblem";
import { createBoardPricer } from "./valuableBoards";

interface MatchOptions {
  readonly stages: Stages;
  /** The number of boards to reach. */
  readonly fewest: number;
  /** The pieces' values, as shares of a board. */
  readonly prices: readonly number[];
  readonly random: () => number;
  readonly budget: Budget;
}

interface Drawn {
  readonly board: Board;
  readonly pattern: readonly number[];
}

/** More of them make a match likelier and each attempt slower. */
const mostDrawn = 3000;

/**
 * Looks for a layout with hardly any waste, which a search piece by piece does not find. It draws
 * many boards worth nearly the most, picks some whose pieces are all needed, and packs what is left
 * on the last one.
 */
export function matchBoards(problem: CuttingProblem, options: MatchOptions): Board[] | null {
  const { stages, fewest, prices, random, budget } = options;
  const counts = problem.kinds.map((kind) => kind.count);
  const worthOf = (pattern: readonly number[]) =>
    pattern.reduce((sum, count, k) => sum + count * prices[k]!, 0);
  const spare = fewest - worthOf(counts);

  const pricer = createBoardPricer(problem, Math.max(problem.width, problem.height));
  const { draw } = pricer.price(prices);
  const drawn = new Map<string, Drawn>();
  const kept = 0.5 * budget.left; // for the matches
  while (drawn.size < mostDrawn && budget.left > kept && !budget.late()) {
    budget.left -= 500;
    const board = draw({ random, looseness: 0.0003, left: [...counts] });
    const pattern = patternOf(problem, board);
    // The last board comes out the worst, so most of the waste is left to it.
    if (1 - worthOf(pattern) < 0.3 * spare) drawn.set(pattern.join(), { board, pattern });
  }
  const all = [...drawn.values()];
  while (budget.left > 0 && !budget.late()) {
    const found = match(all, counts, fewest - 1);
    if (found) return found;
  }
  return null;

  function match(from: readonly Drawn[], left: readonly number[], missing: number): Board[] | null {
    budget.left -= 100 + from.length;
    if (missing === 0) return packLast(left);
    const fitting = from.filter(({ pattern }) => pattern.every((count, k) => count <= left[k]!));
    // Three tries on each level share the work of filtering.
    for (let tries = 0; tries < 3 && fitting.length > 0 && budget.left > 0; tries++) {
      const { board, pattern } = fitting[Math.floor(random() * fitting.length)]!;
      const rest = left.map((count, k) => count - pattern[k]!);
      const others = match(fitting, rest, missing - 1);
      if (others) return [board, ...others];
    }
    return null;
  }

  function packLast(left: readonly number[]): Board[] | null {
    const areas = problem.kinds.map((kind, k) => left[k]! * kind.width * kind.height);
    if (areas.reduce((sum, area) => sum + area, 0) > problem.width * problem.height) return null;
    const guide = guides[Math.floor(random() * guides.length)]!;
    return beamSearch(problem, left, { stages, guide, width: 20, fullBoards: 0, budget });
  }
}

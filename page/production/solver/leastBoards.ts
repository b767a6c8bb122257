import type { Budget } from "./beamSearch";
import { type CuttingProblem, patternOf } from "./cuttingProblem";
import { createPatternMix } from "./patternMix";
import { createBoardPricer } from "./valuableBoards";

export interface LeastBoards {
  /** No layout with three stages or fewer takes fewer boards. */
  readonly boards: number;
  /** The prices that prove it, as shares of a board; none when sizes had to be rounded. */
  readonly prices?: readonly number[];
}

/** With more steps exact sizes take too long, and this many cells along the board must do. */
const mostSteps = 3_000_000;
const coarseCells = 300;

/**
 * The kinds get prices so that no board can hold pieces worth more than one; what all pieces cost is
 * then a bound. The prices are improved until the bound reaches `enough` or can't rise any more.
 */
export function leastBoards(problem: CuttingProblem, enough: number, budget: Budget): LeastBoards {
  const exact = createBoardPricer(problem, Math.max(problem.width, problem.height));
  const isExact = exact.steps <= mostSteps;
  const pricer = isExact ? exact : createBoardPricer(problem, coarseCells);
  const counts = problem.kinds.map((kind) => kind.count);
  const mix = createPatternMix(counts);
  let most = 0;
  let proof: readonly number[] = [];
  while (budget.left > 0 && !budget.late()) {
    const prices = mix.prices();
    const { value, draw } = pricer.price(prices);
    budget.left -= pricer.steps / 30; // far simpler steps than those of a layout search
    const cost = prices.reduce((sum, price, k) => sum + price * counts[k]!, 0) / value;
    if (cost > most) {
      most = cost;
      proof = prices.map((price) => price / value);
    }
    if (value < 1 + 1e-6 || most > enough - 1 + 1e-6) break;
    mix.add(patternOf(problem, draw()));
  }
  return { boards: Math.ceil(most - 1e-6), ...(isExact && { prices: proof }) };
}

import type { Budget } from "./beamSearch";
import type { CuttingProblem } from "./cuttingProblem";
import { createPatternMix } from "./patternMix";

/** Cells along the longer side of the board. Sizes are rounded down to them, so the bound holds. */
const cells = 300;

/**
 * A number of boards below which no layout with three stages or fewer exists. The kinds get prices
 * so that no board can hold pieces worth more than one; what all pieces cost is then a bound. The
 * prices are mended until the bound reaches `enough` or can't rise any more.
 */
export function leastBoards(problem: CuttingProblem, enough: number, budget: Budget): number {
  const counts = problem.kinds.map((kind) => kind.count);
  const mix = createPatternMix(counts);
  const bestPattern = patternFinder(problem);
  let bound = 0;
  while (budget.left > 0 && !budget.late()) {
    const prices = mix.prices();
    const { value, pattern, work } = bestPattern(prices);
    budget.left -= work / 10; // far simpler steps than those of a layout search
    const cost = prices.reduce((sum, price, k) => sum + price * counts[k]!, 0);
    bound = Math.max(bound, Math.ceil(cost / value - 1e-6));
    if (bound >= enough || value < 1 + 1e-6) break;
    mix.add(pattern);
  }
  return bound;
}

/**
 * Finds the most valuable board for given prices when every kind is there without end: the best
 * stack for each column width and height, the best row of columns for each strip height, the best
 * stack of strips.
 */
function patternFinder(problem: CuttingProblem) {
  // Multiplied first: the quotient is then exact where sizes add up to the board.
  const longer = Math.max(problem.width, problem.height);
  const inCells = (length: number) => Math.floor((length * cells) / longer);
  const W = inCells(problem.width);
  const H = inCells(problem.height);
  const shapes = problem.kinds.flatMap((kind, index) => {
    const w = Math.max(1, inCells(kind.width));
    const h = Math.max(1, inCells(kind.height));
    return [{ index, w, h }, ...(kind.turns && w !== h ? [{ index, w: h, h: w }] : [])];
  });
  const fitting = shapes.filter(({ w, h }) => w <= W && h <= H).sort((a, b) => a.w - b.w);
  const widths = [...new Set(fitting.map((shape) => shape.w))];

  return (prices: readonly number[]) => {
    // stacks[i][y]: the best stack of height y in a column as wide as widths[i].
    const stack = new Float64Array(H + 1);
    const top = new Int32Array(H + 1).fill(-1);
    const tops: Int32Array[] = [];
    const stacks = widths.map((width) => {
      fitting.forEach(({ index, w, h }, s) => {
        if (w !== width || prices[index]! <= 0) return;
        for (let y = h; y <= H; y++) {
          const value = stack[y - h]! + prices[index]!;
          if (value <= stack[y]! + 1e-12) continue;
          stack[y] = value;
          top[y] = s;
        }
      });
      tops.push(top.slice());
      return stack.slice();
    });

    const row = new Float64Array(W + 1);
    const last = new Int32Array(W + 1);
    const fillStrip = (y: number) => {
      const useful = widths.flatMap((_, i) =>
        stacks[i]![y]! > (i > 0 ? stacks[i - 1]![y]! : 0) + 1e-12 ? [i] : [],
      );
      for (let x = 1; x <= W; x++) {
        row[x] = row[x - 1]!;
        last[x] = -1;
        for (const i of useful) {
          const rest = x - widths[i]!;
          if (rest < 0) break;
          const value = row[rest]! + stacks[i]![y]!;
          if (value <= row[x]! + 1e-12) continue;
          row[x] = value;
          last[x] = i;
        }
      }
      return row[W]!;
    };
    const strips = Float64Array.from({ length: H + 1 }, (_, y) => (y === 0 ? 0 : fillStrip(y)));

    const board = new Float64Array(H + 1);
    const strip = new Int32Array(H + 1);
    for (let y = 1; y <= H; y++) {
      board[y] = board[y - 1]!;
      for (let high = 1; high <= y; high++) {
        const value = board[y - high]! + strips[high]!;
        if (value <= board[y]! + 1e-12) continue;
        board[y] = value;
        strip[y] = high;
      }
    }

    // Walk back through the tables to see which pieces the best board holds.
    const pattern = problem.kinds.map(() => 0);
    for (let y = H; y > 0; y -= strip[y] || 1) {
      if (strip[y] === 0) continue;
      fillStrip(strip[y]!);
      for (let x = W; x > 0; ) {
        const i = last[x]!;
        if (i < 0) {
          x--;
          continue;
        }
        const stackTop = tops[i]!;
        for (let high = strip[y]!; stackTop[high]! >= 0; ) {
          const piece = fitting[stackTop[high]!]!;
          pattern[piece.index]!++;
          high -= piece.h;
        }
        x -= widths[i]!;
      }
    }
    return { value: board[H]!, pattern, work: widths.length * H * W };
  };
}

import { type Budget, beamSearch } from "./beamSearch";
import { type Board, type CuttingProblem, patternOf, type Stages } from "./cuttingProblem";
import { createPatternMix } from "./patternMix";
import type { RepackedLayout } from "./repackBoards";

interface MixOptions {
  readonly stages: Stages;
  readonly random: () => number;
  readonly budget: Budget;
}

/**
 * Puts a new layout together from boards of many earlier ones. It finds the cheapest mix of them as
 * if boards could be bought in fractions, and the prices of that mix show which further boards would
 * make it cheaper still. Then it takes the whole boards, as many of the others as still fit, and
 * packs what is left. Chance decides between the fractions, so every call gives another layout.
 */
export function mixBoards(
  problem: CuttingProblem,
  pool: readonly Board[],
  { stages, random, budget }: MixOptions,
): RepackedLayout | null {
  const left = problem.kinds.map((kind) => kind.count);
  const patterns = pool.map((board) => patternOf(problem, board));
  const boardOf = new Map(patterns.map((pattern, b) => [pattern, pool[b]!]));
  const mix = createPatternMix(left);
  const seen: Board[] = [];
  const kept = 0.3 * budget.left; // for the layout itself

  let prices = mix.prices();
  cheapenMix();
  while (budget.left > kept && !budget.late()) {
    const found = valuableBoard();
    if (!found) continue;
    const pattern = patternOf(problem, found);
    if (costOf(pattern) < 1.0001) continue;
    seen.push(found);
    patterns.push(pattern);
    boardOf.set(pattern, found);
    cheapenMix();
  }

  const boards: Board[] = [];
  const take = (pattern: readonly number[]) => {
    const board = boardOf.get(pattern);
    if (!board || pattern.some((count, k) => count > left[k]!)) return;
    pattern.forEach((count, k) => {
      left[k]! -= count;
    });
    boards.push(board);
  };
  const used = mix.patterns().map((entry) => {
    const whole = Math.floor(entry.boards + 1e-6);
    return { ...entry, whole, chance: entry.boards - whole + 0.7 * random() };
  });
  for (const { pattern, whole } of used) for (let i = 0; i < whole; i++) take(pattern);
  for (const { pattern } of used.sort((a, b) => b.chance - a.chance)) take(pattern);
  if (left.every((count) => count === 0)) return { layout: boards, seen };

  const others = beamSearch(problem, left, {
    stages,
    guide: { patience: 0.1, size: 1 },
    width: 50,
    budget,
  });
  return others && { layout: [...boards, ...others], seen };

  function costOf(pattern: readonly number[]): number {
    let value = 0;
    for (let k = 0; k < pattern.length; k++) value += prices[k]! * pattern[k]!;
    return value;
  }

  /** Takes patterns into the mix until none of the known ones makes it cheaper. */
  function cheapenMix(): void {
    for (let turn = 0; turn < 10 * left.length && !budget.late(); turn++) {
      budget.left -= (patterns.length * left.length) / 20; // far simpler than steps of a layout search
      let best = -1;
      let most = 1 + 1e-6;
      for (let p = 0; p < patterns.length; p++) {
        const value = costOf(patterns[p]!);
        if (value <= most) continue;
        most = value;
        best = p;
      }
      if (best < 0) break;
      mix.add(patterns[best]!);
      prices = mix.prices();
    }
  }

  /** A board with pieces worth as much as possible; the prices are varied a little to get others. */
  function valuableBoard(): Board | undefined {
    const area = problem.width * problem.height;
    const found = beamSearch(
      problem,
      problem.kinds.map((kind) => kind.count),
      {
        stages,
        guide: "worth",
        width: 20,
        worth: prices.map((price) => price * area * (0.985 + 0.03 * random())),
        fullBoards: 0,
        partial: true,
        budget,
      },
    );
    return found?.[0];
  }
}

import { type Budget, beamSearch } from "./beamSearch";
import type { Board, CuttingProblem, Stages } from "./cuttingProblem";
import { createPatternMix } from "./patternMix";

/**
 * Puts a new layout together from boards of many earlier ones: finds the cheapest mix of them as if
 * boards could be bought in fractions, takes the whole ones and as many of the others as still fit,
 * and packs what is left. Chance decides between the fractions, so every call gives another layout.
 */
export function mixBoards(
  problem: CuttingProblem,
  pool: readonly Board[],
  stages: Stages,
  random: () => number,
  budget: Budget,
): readonly Board[] | null {
  const size = problem.kinds.length;
  const left = problem.kinds.map((kind) => kind.count);
  const counts = new Uint16Array(pool.length * size);
  pool.forEach((board, b) => {
    for (const piece of board.flat(2)) counts[b * size + piece.kind]!++;
  });
  const patternOf = (b: number) => Array.from(counts.subarray(b * size, b * size + size));

  const mix = createPatternMix(left);
  const entered = new Map<string, Board>();
  for (let turn = 0; turn < 10 * size && !budget.late(); turn++) {
    budget.left -= (pool.length * size) / 20; // far simpler steps than those of a layout search
    const prices = mix.prices();
    let best = -1;
    let most = 1 + 1e-6;
    for (let b = 0; b < pool.length; b++) {
      let value = 0;
      for (let k = 0; k < size; k++) value += prices[k]! * counts[b * size + k]!;
      if (value <= most) continue;
      most = value;
      best = b;
    }
    if (best < 0) break;
    const pattern = patternOf(best);
    entered.set(pattern.join(), pool[best]!);
    mix.add(pattern);
  }

  const boards: Board[] = [];
  const take = (pattern: readonly number[]) => {
    const board = entered.get(pattern.join());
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
  if (left.every((count) => count === 0)) return boards;

  const others = beamSearch(problem, left, {
    stages,
    guide: { patience: 0.1, size: 1 },
    width: 50,
    fullBoards: Number.POSITIVE_INFINITY,
    maxWaste: Number.POSITIVE_INFINITY,
    maxHeight: problem.height,
    lastBoard: "area",
    budget,
  });
  return others && [...boards, ...others];
}

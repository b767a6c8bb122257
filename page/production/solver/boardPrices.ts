/**
 * The cheapest mix of cutting patterns when boards could be bought in fractions. Each pattern says
 * how many pieces of each kind one board yields. `prices` says what a piece of each kind costs as a
 * share of a board; a pattern worth more than one board makes the mix cheaper.
 */
export interface PatternMix {
  prices(): number[];
  add(pattern: readonly number[]): void;
  /** The patterns in use and how many boards of each. */
  patterns(): { readonly pattern: readonly number[]; readonly boards: number }[];
}

/** Starts with one board for each piece. A simplex method that keeps the inverse of its basis. */
export function createPatternMix(counts: readonly number[]): PatternMix {
  const size = counts.length;
  const rows = counts.map((_, r) => Float64Array.from(counts, (_, k) => (k === r ? 1 : 0)));
  const amounts = Float64Array.from(counts);
  const basis: (readonly number[])[] = rows.map((row) => [...row]);

  return {
    prices() {
      const prices = counts.map(() => 0);
      for (const row of rows) for (let k = 0; k < size; k++) prices[k]! += row[k]!;
      return prices.map((price) => Math.max(0, price));
    },
    add(pattern) {
      const share = rows.map((row) => pattern.reduce((sum, count, k) => sum + count * row[k]!, 0));
      let leaving = -1;
      let step = Number.POSITIVE_INFINITY;
      for (let r = 0; r < size; r++) {
        if (share[r]! < 1e-9 || amounts[r]! / share[r]! >= step) continue;
        leaving = r;
        step = amounts[r]! / share[r]!;
      }
      if (leaving < 0) return;
      const pivot = rows[leaving]!.map((value) => value / share[leaving]!);
      for (let r = 0; r < size; r++) {
        if (r === leaving || share[r] === 0) continue;
        amounts[r] = Math.max(0, amounts[r]! - step * share[r]!);
        const row = rows[r]!;
        for (let k = 0; k < size; k++) row[k]! -= share[r]! * pivot[k]!;
      }
      rows[leaving] = pivot;
      amounts[leaving] = step;
      basis[leaving] = pattern;
    },
    patterns: () => basis.map((pattern, r) => ({ pattern, boards: amounts[r]! })),
  };
}

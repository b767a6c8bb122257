/**
 * The cheapest mix of cutting patterns when boards could be bought in fractions. A pattern is the
 * number of pieces of each kind that one board yields.
 */
interface PatternMix {
  /**
   * The cost of a piece of each kind in this mix, as a share of a board. A pattern whose pieces cost
   * more than one board makes the mix cheaper.
   */
  prices(): readonly number[];
  add(pattern: readonly number[]): void;
  /** The patterns in use and how many boards of each. */
  patterns(): { readonly pattern: readonly number[]; readonly boards: number }[];
}

/**
 * Starts with a board for each piece. This is the simplex method on the inverse of its basis, which
 * for less than a hundred kinds needs no more than a few plain loops.
 */
export function createPatternMix(counts: readonly number[]): PatternMix {
  const size = counts.length;
  const unit = (kind: number, value: number) => counts.map((_, k) => (k === kind ? value : 0));
  const basis = counts.map((_, kind): { pattern: readonly number[]; cost: number } => ({
    pattern: unit(kind, 1),
    cost: 1,
  }));
  const inverse = counts.map((_, kind) => Float64Array.from(unit(kind, 1)));
  const amounts = Float64Array.from(counts);

  const currentPrices = () => {
    const prices = counts.map(() => 0);
    for (let r = 0; r < size; r++) {
      if (basis[r]!.cost === 0) continue;
      for (let k = 0; k < size; k++) prices[k]! += inverse[r]![k]!;
    }
    return prices;
  };

  const enter = (pattern: readonly number[], cost: number) => {
    const share = inverse.map((row) => pattern.reduce((sum, n, k) => sum + n * row[k]!, 0));
    let leaving = -1;
    let step = Number.POSITIVE_INFINITY;
    for (let r = 0; r < size; r++) {
      if (share[r]! < 1e-9 || amounts[r]! / share[r]! >= step) continue;
      leaving = r;
      step = amounts[r]! / share[r]!;
    }
    if (leaving < 0) return false;
    const pivot = inverse[leaving]!.map((value) => value / share[leaving]!);
    for (let r = 0; r < size; r++) {
      if (r === leaving || share[r] === 0) continue;
      amounts[r] = Math.max(0, amounts[r]! - step * share[r]!);
      for (let k = 0; k < size; k++) inverse[r]![k]! -= share[r]! * pivot[k]!;
    }
    inverse[leaving] = pivot;
    amounts[leaving] = step;
    basis[leaving] = { pattern, cost };
    return true;
  };

  return {
    prices() {
      // A piece that costs less than nothing is one too many: cutting more than needed is allowed.
      for (let tries = 0; tries < 4 * size; tries++) {
        const prices = currentPrices();
        const cheapest = prices.indexOf(Math.min(...prices));
        if (prices[cheapest]! > -1e-9 || !enter(unit(cheapest, -1), 0)) break;
      }
      return currentPrices().map((price) => Math.max(0, price));
    },
    add: (pattern) => void enter(pattern, 1),
    patterns: () =>
      basis.flatMap(({ pattern, cost }, r) => (cost > 0 ? [{ pattern, boards: amounts[r]! }] : [])),
  };
}

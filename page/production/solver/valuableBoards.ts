import type { Board, Column, CuttingProblem, Piece, Strip } from "./cuttingProblem";

/** The possible values of boards at certain prices of the kinds, with pieces of each kind without end. */
interface ValuableBoards {
  /** No board with three stages or fewer is worth more. */
  readonly value: number;
  /** The best board. With `chance` one that is nearly as good, from the pieces that are `left`. */
  draw(chance?: Chance): Board;
}

interface Chance {
  readonly random: () => number;
  /** How much worth a choice may lose before it becomes unlikely. */
  readonly looseness: number;
  /** Pieces of each kind; those taken are counted down. */
  readonly left: number[];
}

interface BoardPricer {
  /** Steps that one pricing takes. */
  readonly steps: number;
  price(prices: readonly number[]): ValuableBoards;
}

/**
 * Finds valuable boards from the inside out: the best stack for each column width and height, the
 * best row of columns for each strip height, the best stack of strips. Sizes are rounded down to
 * `cells` along the longer side of the board, so that the value can only be too high. A board that
 * is drawn can be cut when `cells` is the longer side itself.
 */
export function createBoardPricer(problem: CuttingProblem, cells: number): BoardPricer {
  const longer = Math.max(problem.width, problem.height);
  // Multiplied first: the quotient is then exact where sizes add up to the board.
  const inCells = (length: number) => Math.floor((length * cells) / longer);
  const W = inCells(problem.width);
  const H = inCells(problem.height);
  const shapes = problem.kinds
    .flatMap(({ width, height, turns }, kind): Piece[] => [
      { kind, width, height },
      ...(turns && width !== height ? [{ kind, width: height, height: width }] : []),
    ])
    .map((piece) => ({
      piece,
      w: Math.max(1, inCells(piece.width)),
      h: Math.max(1, inCells(piece.height)),
    }))
    .filter(({ w, h }) => w <= W && h <= H)
    .sort((a, b) => a.w - b.w);
  const widths = [...new Set(shapes.map(({ w }) => w))];
  const heights = usefulLengths(H, [...new Set(shapes.map(({ h }) => h))]).slice(1);

  // A strip is filled from its end: a column leads from one useful length to the next shorter one.
  const lengths = usefulLengths(W, widths);
  const longest = lengths.length - 1;
  const beside = widths.map((width) => {
    let rest = -1;
    return Int32Array.from(lengths, (length) => {
      while (lengths[rest + 1]! <= length - width) rest++;
      return rest;
    });
  });

  function price(prices: readonly number[]): ValuableBoards {
    const stack = new Float64Array(H + 1);
    const stacks = widths.map((width) => {
      for (const { piece, w, h } of shapes) {
        if (w !== width) continue;
        const worth = prices[piece.kind]!;
        for (let y = h; y <= H; y++) stack[y] = Math.max(stack[y]!, stack[y - h]! + worth);
      }
      return stack.slice();
    });

    const rows = heights.map((height) => {
      const row = new Float64Array(lengths.length);
      let narrower = 0;
      for (let i = 0; i < widths.length; i++) {
        const worth = stacks[i]![height]!;
        if (worth <= narrower) continue; // a narrower column holds as much
        narrower = worth;
        const rest = beside[i]!;
        for (let l = 0; l <= longest; l++) {
          if (rest[l]! >= 0) row[l] = Math.max(row[l]!, row[rest[l]!]! + worth);
        }
      }
      return row;
    });

    const board = new Float64Array(H + 1);
    for (let y = 1; y <= H; y++) {
      for (let i = 0; i < heights.length && heights[i]! <= y; i++) {
        board[y] = Math.max(board[y]!, board[y - heights[i]!]! + rows[i]![longest]!);
      }
    }

    function draw(chance?: Chance): Board {
      const strips: Strip[] = [];
      for (let y = H; board[y]! > 0; ) {
        const i = choose(heights.length, chance, (i) =>
          heights[i]! <= y ? board[y]! - board[y - heights[i]!]! - rows[i]![longest]! : unfit,
        );
        y -= heights[i]!;
        const strip = drawStrip(rows[i]!, heights[i]!);
        if (strip.length > 0) strips.push(strip);
      }
      return strips;

      function drawStrip(row: Float64Array, height: number): Strip {
        const columns: Column[] = [];
        for (let l = longest; row[l]! > 0; ) {
          const i = choose(widths.length, chance, (i) =>
            beside[i]![l]! >= 0 ? row[l]! - row[beside[i]![l]!]! - stacks[i]![height]! : unfit,
          );
          l = beside[i]![l]!;
          const column = drawColumn(stacks[i]!, widths[i]!, height);
          if (column.length > 0) columns.push(column);
        }
        return columns;
      }

      function drawColumn(best: Float64Array, width: number, height: number): Column {
        const pieces: Piece[] = [];
        for (let y = height; best[y]! > 0; ) {
          const i = choose(shapes.length, chance, (i) => {
            const { piece, w, h } = shapes[i]!;
            const fits = w <= width && h <= y && chance?.left[piece.kind] !== 0;
            return fits ? best[y]! - best[y - h]! - prices[piece.kind]! : unfit;
          });
          if (i < 0) break; // no such piece is left
          const { piece, h } = shapes[i]!;
          if (chance) chance.left[piece.kind]!--;
          pieces.push(piece);
          y -= h;
        }
        return pieces;
      }
    }

    return { value: board[H]!, draw };
  }
  return { steps: heights.length * (widths.length * lengths.length + H), price };
}

/** The loss of an option that can't be taken. */
const unfit = Number.POSITIVE_INFINITY;

/** The option that loses least, or by chance one that loses little more; -1 when there is none. */
function choose(
  options: number,
  chance: Chance | undefined,
  lossOf: (option: number) => number,
): number {
  let best = -1;
  let least = unfit;
  for (let option = 0; option < options; option++) {
    let loss = lossOf(option);
    // With this noise the chances fall by the same factor for each `looseness` lost.
    if (chance && loss < 20 * chance.looseness) {
      loss += chance.looseness * Math.log(-Math.log(chance.random()));
    }
    if (loss >= least) continue;
    least = loss;
    best = option;
  }
  return best;
}

/**
 * The lengths that a search over sums of `parts` has to look at: what can be filled to the end
 * beside some other sum. A layout that uses another length can be pushed together until it fits.
 */
function usefulLengths(length: number, parts: readonly number[]): number[] {
  const filled = new Int32Array(length + 1); // the longest sum that fits
  for (let x = 1; x <= length; x++) {
    const isSum = parts.some((part) => part <= x && filled[x - part] === x - part);
    filled[x] = isSum ? x : filled[x - 1]!;
  }
  const useful = new Set<number>();
  for (let x = 0; x <= length; x++) if (filled[x] === x) useful.add(filled[length - x]!);
  return [...useful].sort((a, b) => a - b);
}

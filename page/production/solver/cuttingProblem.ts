import type { ItemType, SolverInstance } from "./solverContract";

/**
 * The job in the form in which it is searched: equal pieces merged into kinds, and the kerf added to
 * every piece and once to the board. Pieces may then touch, so the search can ignore the kerf.
 */
export interface CuttingProblem {
  /** Usable board with one kerf added; strips run along the width and are stacked along the height. */
  readonly width: number;
  readonly height: number;
  readonly kerf: number;
  /** Shortest side of a rest that is worth keeping. */
  readonly usefulRest: number;
  readonly kinds: readonly Kind[];
}

export interface Kind {
  /** Sizes with one kerf added. */
  readonly width: number;
  readonly height: number;
  readonly turns: boolean;
  readonly count: number;
}

export type Stages = 2 | 3;

/** A piece as it lies on the board, sizes with kerf. */
export interface Piece {
  readonly kind: number;
  readonly width: number;
  readonly height: number;
}

/** Pieces stacked on each other; with two stages just one. The widest makes the column's width. */
export type Column = readonly Piece[];
/** Columns side by side; the highest makes the strip's height. */
export type Strip = readonly Column[];
/** Strips stacked on each other, each over the full width of the board. */
export type Board = readonly Strip[];

// These measures are on the search's hot path, hence the plain loops.

export function columnWidth(column: Column): number {
  let widest = 0;
  for (const { width } of column) if (width > widest) widest = width;
  return widest;
}

function columnHeight(column: Column): number {
  let sum = 0;
  for (const { height } of column) sum += height;
  return sum;
}

export function stripWidth(strip: Strip): number {
  let sum = 0;
  for (const column of strip) sum += columnWidth(column);
  return sum;
}

export function stripHeight(strip: Strip): number {
  let highest = 0;
  for (const column of strip) highest = Math.max(highest, columnHeight(column));
  return highest;
}

export function boardHeight(board: Board): number {
  let sum = 0;
  for (const strip of board) sum += stripHeight(strip);
  return sum;
}

export function placedArea(board: Board): number {
  let sum = 0;
  for (const strip of board) {
    for (const column of strip) for (const { width, height } of column) sum += width * height;
  }
  return sum;
}

/** How many pieces of each kind lie on a board. */
export function patternOf(problem: CuttingProblem, board: Board): readonly number[] {
  const pattern = problem.kinds.map(() => 0);
  for (const piece of board.flat(2)) pattern[piece.kind]!++;
  return pattern;
}

/** The search always cuts strips along the width: a job with first cuts across is searched turned. */
export const isTurned = (instance: SolverInstance): boolean =>
  instance.first_stage_orientation === "vertical";

/** No board is ten metres long, so longer ones are given in tenths of a millimetre. */
const unitsPerMm = (instance: SolverInstance): number =>
  Math.max(instance.bin_types[0].width, instance.bin_types[0].height) > 10_000 ? 10 : 1;

export function cuttingProblem(instance: SolverInstance): CuttingProblem {
  const bin = instance.bin_types[0];
  const kerf = instance.cut_thickness;
  const turned = isTurned(instance);
  const width = bin.width - bin.left_trim - bin.right_trim + kerf;
  const height = bin.height - bin.bottom_trim - bin.top_trim + kerf;
  const kinds = new Map<string, Kind>();
  for (const item of instance.item_types) {
    const key = kindKey(item);
    const known = kinds.get(key);
    const along = item.width + kerf;
    const across = item.height + kerf;
    kinds.set(key, {
      width: turned ? across : along,
      height: turned ? along : across,
      turns: !item.oriented,
      count: (known?.count ?? 0) + item.copies,
    });
  }
  return {
    width: turned ? height : width,
    height: turned ? width : height,
    kerf,
    usefulRest: 200 * unitsPerMm(instance),
    kinds: [...kinds.values()],
  };
}

/** Item types with the same key are one kind; kinds are in the order of their first item type. */
export const kindKey = (item: ItemType): string => `${item.width} ${item.height} ${item.oriented}`;

/** Area of the largest useful rectangle that stays of one board. */
export function largestRest(problem: CuttingProblem, boards: readonly Board[]): number {
  const { width, height, kerf, usefulRest } = problem;
  let largest = 0;
  const rest = (w: number, h: number) => {
    if (Math.min(w, h) - kerf >= usefulRest) largest = Math.max(largest, (w - kerf) * (h - kerf));
  };
  for (const board of boards) {
    let top = height;
    for (const strip of board) {
      const high = stripHeight(strip);
      top -= high;
      rest(width - stripWidth(strip), high);
      for (const column of strip) rest(columnWidth(column), high - columnHeight(column));
    }
    rest(width, top);
  }
  return largest;
}

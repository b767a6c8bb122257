import {
  borrowCandidates,
  borrowShapes,
  borrowStates,
  borrowTrace,
  type Candidates,
  type Shapes,
  type States,
  type Trace,
} from "./beamBuffers";
import type { Board, CuttingProblem, Piece, Stages } from "./cuttingProblem";

/**
 * The measure that ranks partial layouts with equally many pieces. "worth": the worth of
 * its pieces for the board used so far. Else the lowest (waste share + `patience`) / (worth of the
 * pieces) ^ `size` wins: a high `size` places big pieces first and keeps the small ones for the gaps.
 */
type Guide = "worth" | { readonly patience: number; readonly size: 0.5 | 1 | 2 };

/** Measures that proved good on joinery jobs; none is best on all of them, so they take turns. */
export const guides: readonly Guide[] = [
  { patience: 0.1, size: 1 },
  { patience: 0.1, size: 0.5 },
  { patience: 0.02, size: 1 },
  { patience: 0.1, size: 2 },
];

/** Work is counted, not timed, so that the same job gets the same layout on every machine. */
export interface Budget {
  /** Work still allowed; a search takes its part off. */
  left: number;
  /** True when the answer is due: the only thing that depends on the clock. */
  readonly late: () => boolean;
}

interface BeamOptions {
  readonly stages: Stages;
  readonly guide: Guide;
  /** How many partial layouts survive each step. */
  readonly width: number;
  /**
   * The layout may take one board more than `fullBoards`, and these may waste no more than
   * `maxWaste`. Without them it takes as many boards as it needs.
   */
  readonly fullBoards?: number;
  readonly maxWaste?: number;
  /** The goal on the last board: little area in it (when missing), or a low stack of strips. */
  readonly lastBoard?: "area" | "height";
  /** Highest stack of strips on the last board. */
  readonly maxHeight?: number;
  /** Return the layout with the most worth placed when not all pieces find room. */
  readonly partial?: boolean;
  /** Worth of each kind; its area when missing. */
  readonly worth?: readonly number[];
  readonly budget: Budget;
}

// How a piece joins a partial layout; the codes are packed into the lower two bits of a move.
const onStack = 0;
const newColumn = 1;
const newStrip = 2;
const newBoard = 3;

/**
 * Builds whole layouts piece by piece and keeps the most promising partial ones of each step.
 * Two rules keep the search small without losing a best layout: the first column of a strip is its
 * highest, and nothing is closed while a remaining piece still fits into it.
 */
export function beamSearch(
  problem: CuttingProblem,
  counts: readonly number[],
  options: BeamOptions,
): Board[] | null {
  const { width: W, height: H } = problem;
  const { stages, width: beam, lastBoard = "area", maxHeight = H, budget } = options;
  const { fullBoards = Number.POSITIVE_INFINITY, maxWaste = Number.POSITIVE_INFINITY } = options;
  const byWorth = options.guide === "worth";
  const { patience, size } = options.guide === "worth" ? { patience: 0, size: 1 } : options.guide;
  const area = W * H;
  const flat = stages === 2; // what lies above a piece in its strip is lost at once
  const maxFront = fullBoards * area + maxHeight * W;

  const kinds: number[] = [];
  for (let k = 0; k < counts.length; k++) if (counts[k]! > 0) kinds.push(k);
  const { list, shapes } = listShapes(problem, kinds, options.worth);
  const { kindOf, wide, high, areaOf, worthOf } = list;
  let total = 0;
  for (const kind of kinds) total += counts[kind]!;
  const n = kinds.length;
  budget.left -= 1000; // setting up costs as much as a few steps

  let [from, to] = borrowStates(beam, n);
  const trace = borrowTrace(total * beam + 1);
  const { parentOf, moveOf } = trace;
  let traced = 1;

  // Candidates of one step; when the room is used up, the worse half goes.
  const keep = beam * 3;
  const candidates = borrowCandidates(keep * 2 + 4 * shapes);
  const { score, key, node, move, place } = candidates;

  setEmptyLayout(from, problem);
  for (let k = 0; k < n; k++) from.left[k] = counts[kinds[k]!]!;
  let alive = 1;
  let fullest = 0;
  let mostWorth = 0;

  for (let step = 0; step < total; step++) {
    budget.left -= alive * (shapes + 10);
    if (budget.left < 0 || budget.late()) return null;
    const { left } = from;
    let found = 0;
    let limit = Number.POSITIVE_INFINITY;

    for (let i = 0; i < alive; i++) {
      const base = i * n;
      const board = from.board[i]!;
      const y0 = from.y0[i]!;
      const y1 = from.y1[i]!;
      const x0 = from.x0[i]!;
      const x1 = from.x1[i]!;
      const y2 = from.y2[i]!;
      const placedBefore = from.placed[i]!;
      const worthBefore = from.worth[i]!;

      for (let how = stages === 3 ? onStack : newColumn; how <= newBoard; how++) {
        // Room for the piece, and the board area that is used up before it.
        let roomW = W;
        let roomH = H;
        let used = board * area;
        if (how === onStack) {
          roomW = x1 - x0;
          roomH = (x0 === 0 ? H : y1) - y2;
          used += W * y0 + x0 * (y1 - y0) + roomW * (y2 - y0);
        } else if (how === newColumn) {
          roomW = W - x1;
          roomH = y1 - y0;
          used += W * y0 + x1 * roomH;
        } else if (how === newStrip) {
          roomH = H - y1;
          used += W * y1;
        } else {
          used += area;
          if (board >= fullBoards || used - placedBefore > maxWaste) break;
        }
        const full = how === newBoard ? board + 1 < fullBoards : board < fullBoards;
        const most = full ? maxWaste + placedBefore : maxFront;
        let fits = false;
        for (let s = 0; s < shapes; s++) {
          const h = high[s]!;
          if (h > roomH || wide[s]! > roomW || left[base + kindOf[s]!] === 0) continue;
          fits = true;
          const own = areaOf[s]!;
          const taken =
            how === onStack ? roomW * h : how === newColumn && flat ? wide[s]! * roomH : own;
          const front = used + taken;
          if (front > (full ? most + own : most)) continue;
          const worth = worthBefore + worthOf[s]!;
          const weight = size === 1 ? worth : size === 2 ? worth * worth : Math.sqrt(worth);
          const waste = front - placedBefore - own;
          const rating = byWorth ? -worth / front : (waste / front + patience) / weight;
          if (rating >= limit) continue;
          const top = how === newColumn ? y1 : how === onStack ? (x0 === 0 ? y2 + h : y1) : h - y1;
          score[found] = rating;
          key[found] = from.hash[i]! + kindKey(kindOf[s]!) + Math.imul(top, 7919);
          node[found] = i;
          move[found] = s * 4 + how;
          found++;
        }
        // The first column decides on the strip's height, so the next may begin although more fits.
        if (fits && !(how === onStack && x0 === 0)) break;
      }
      if (found > keep * 2) {
        limit = pruneCandidates(candidates, found, keep);
        found = keep;
      }
    }
    if (found === 0) return options.partial ? layoutOf(fullest, trace, list, kinds) : null;

    const different = selectDistinct(candidates, found);
    if (different > beam) keepBest(score, place, different, beam);
    alive = Math.min(different, beam);

    for (let next = 0; next < alive; next++) {
      const c = place[next]!;
      const parent = node[c]!;
      const s = move[c]! >> 2;
      placePiece(from, parent, to, next, move[c]! & 3, wide[s]!, high[s]!);
      to.placed[next] = from.placed[parent]! + areaOf[s]!;
      to.worth[next] = from.worth[parent]! + worthOf[s]!;
      to.hash[next] = from.hash[parent]! + kindKey(kindOf[s]!);
      for (let k = 0, a = parent * n, b = next * n; k < n; k++) to.left[b++] = left[a++]!;
      to.left[next * n + kindOf[s]!]!--;
      to.trace[next] = traced;
      parentOf[traced] = from.trace[parent]!;
      moveOf[traced++] = move[c]!;
      if (to.worth[next]! > mostWorth) {
        mostWorth = to.worth[next]!;
        fullest = to.trace[next]!;
      }
    }
    [from, to] = [to, from];
  }

  // Of the whole layouts the one whose last board is used least.
  let best = 0;
  let least = Number.POSITIVE_INFINITY;
  for (let i = 0; i < alive; i++) {
    const last = lastBoard === "area" ? from.placed[i]! - from.closed[i]! : from.y1[i]! * W;
    const used = from.board[i]! * area + last;
    if (used >= least) continue;
    least = used;
    best = i;
  }
  return layoutOf(from.trace[best]!, trace, list, kinds);
}

const straight = [false];
const both = [false, true];

/** Fills the shared list with every orientation of these kinds; `shapes` is their number. */
function listShapes(problem: CuttingProblem, kinds: readonly number[], worth?: readonly number[]) {
  const list = borrowShapes(2 * kinds.length);
  let shapes = 0;
  for (let index = 0; index < kinds.length; index++) {
    const { width: w, height: h, turns } = problem.kinds[kinds[index]!]!;
    for (const turned of turns && w !== h ? both : straight) {
      list.kindOf[shapes] = index;
      list.wide[shapes] = turned ? h : w;
      list.high[shapes] = turned ? w : h;
      list.areaOf[shapes] = w * h;
      list.worthOf[shapes++] = worth?.[kinds[index]!] ?? w * h;
    }
  }
  return { list, shapes };
}

/** The empty layout is a full board before the first, so that the first piece opens a new one. */
function setEmptyLayout(states: States, { width, height }: CuttingProblem): void {
  states.board[0] = -1;
  states.y0[0] = height;
  states.y1[0] = height;
  states.x0[0] = width;
  states.x1[0] = width;
  states.y2[0] = height;
  states.placed[0] = 0;
  states.closed[0] = 0;
  states.worth[0] = 0;
  states.hash[0] = 0;
  states.trace[0] = 0;
}

/** Keeps the `keep` best candidates in their order, and returns the worst score among them. */
function pruneCandidates(
  { score, key, node, move, place }: Candidates,
  count: number,
  keep: number,
): number {
  for (let c = 0; c < count; c++) place[c] = c;
  keepBest(score, place, count, keep);
  place.subarray(0, keep).sort();
  let worst = Number.NEGATIVE_INFINITY;
  for (let c = 0; c < keep; c++) {
    const kept = place[c]!;
    score[c] = score[kept]!;
    key[c] = key[kept]!;
    node[c] = node[kept]!;
    move[c] = move[kept]!;
    if (score[c]! > worst) worst = score[c]!;
  }
  return worst;
}

/**
 * Of layouts with the same pieces and an equally high strip, only the best is kept. Writes their indices
 * into `place` and returns their number.
 */
function selectDistinct({ score, key, place, table }: Candidates, count: number): number {
  const mask = table.length - 1;
  let distinct = 0;
  table.fill(-1);
  for (let c = 0; c < count; c++) {
    let slot = (key[c]! ^ (key[c]! >>> 15)) & mask;
    while (table[slot]! >= 0 && key[place[table[slot]!]!] !== key[c]) slot = (slot + 1) & mask;
    const rival = table[slot]!;
    if (rival < 0) {
      table[slot] = distinct;
      place[distinct++] = c;
    } else if (score[c]! < score[place[rival]!]!) place[rival] = c;
  }
  return distinct;
}

/**
 * Writes the open board, strip and column of layout `parent`, with one more piece, into layout `next`.
 * The arguments are positional because an options record would be allocated in the innermost loop.
 */
function placePiece(
  from: States,
  parent: number,
  to: States,
  next: number,
  how: number,
  w: number,
  h: number,
): void {
  const y1 = from.y1[parent]!;
  const x0 = from.x0[parent]!;
  const x1 = from.x1[parent]!;
  to.board[next] = from.board[parent]!;
  to.closed[next] = from.closed[parent]!;
  if (how === onStack) {
    const top = from.y2[parent]! + h;
    to.y0[next] = from.y0[parent]!;
    to.y1[next] = x0 === 0 ? top : y1;
    to.x0[next] = x0;
    to.x1[next] = x1;
    to.y2[next] = top;
  } else if (how === newColumn) {
    to.y0[next] = from.y0[parent]!;
    to.y1[next] = y1;
    to.x0[next] = x1;
    to.x1[next] = x1 + w;
    to.y2[next] = from.y0[parent]! + h;
  } else {
    const y0 = how === newBoard ? 0 : y1;
    if (how === newBoard) {
      to.board[next]!++;
      to.closed[next] = from.placed[parent]!;
    }
    to.y0[next] = y0;
    to.y1[next] = y0 + h;
    to.x0[next] = 0;
    to.x1[next] = w;
    to.y2[next] = y0 + h;
  }
}

/** Follows the moves that led to a layout. */
function layoutOf(last: number, trace: Trace, shapes: Shapes, kinds: readonly number[]): Board[] {
  const moves: number[] = [];
  for (let t = last; t > 0; t = trace.parentOf[t]!) moves.push(trace.moveOf[t]!);
  const boards: Piece[][][][] = [];
  for (const code of moves.reverse()) {
    const s = code >> 2;
    const how = code & 3;
    if (how === newBoard) boards.push([]);
    const board = boards.at(-1)!;
    if (how >= newStrip) board.push([]);
    const strip = board.at(-1)!;
    if (how !== onStack) strip.push([]);
    const kind = kinds[shapes.kindOf[s]!]!;
    strip.at(-1)!.push({ kind, width: shapes.wide[s]!, height: shapes.high[s]! });
  }
  return boards;
}

/** Sums of these keys identify a set of pieces, regardless of the order in which they were placed. */
const kindKey = (kind: number): number => Math.imul(kind + 1, 0x9e3779b1) ^ ((kind + 7) * 822_313);

/** Moves the places of the `keep` lowest scores to the front. */
function keepBest(score: Float64Array, place: Int32Array, count: number, keep: number): void {
  let low = 0;
  let high = count - 1;
  while (low < high) {
    const pivot = score[place[(low + high) >> 1]!]!;
    let i = low;
    let j = high;
    while (i <= j) {
      while (score[place[i]!]! < pivot) i++;
      while (score[place[j]!]! > pivot) j--;
      if (i > j) break;
      const swapped = place[i]!;
      place[i++] = place[j]!;
      place[j--] = swapped;
    }
    if (keep - 1 <= j) high = j;
    else if (keep - 1 >= i) low = i;
    else break;
  }
}

import type { Board, CuttingProblem, Piece, Stages } from "./cuttingProblem";

/**
 * What makes a partial layout promising. Layouts with equally many pieces compete, and the lowest
 * (waste share + `patience`) / (area of the placed pieces) ^ `size` wins: a high `size` places
 * big pieces first and keeps the small ones for the gaps.
 */
export interface Guide {
  readonly patience: number;
  readonly size: number;
}

/** Work is counted, not timed, so that the same job gets the same layout on every machine. */
export interface Budget {
  /** Work still allowed; a search takes its part off. */
  left: number;
  /** True when the answer is due: the only thing that depends on the clock. */
  readonly late: () => boolean;
}

export interface BeamOptions {
  readonly stages: Stages;
  readonly guide: Guide;
  /** How many partial layouts survive each step. */
  readonly width: number;
  /** The layout may take one board more than `fullBoards`, and these may waste no more than `maxWaste`. */
  readonly fullBoards: number;
  readonly maxWaste: number;
  /** What counts on the last board: little area in it, or a low stack of strips. */
  readonly lastBoard: "area" | "height";
  /** Highest stack of strips on the last board. */
  readonly maxHeight: number;
  /** Return the layout with the most area placed when not all pieces find room. */
  readonly partial?: boolean;
  /** Worth of each kind for the size term; its area when missing. */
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
  const { width: W, height: H, kinds } = problem;
  const { width: beam, maxWaste, fullBoards, maxHeight, budget } = options;
  const area = problem.width * problem.height;
  const maxFront = fullBoards * area + maxHeight * problem.width;
  const { patience, size } = options.guide;
  const stacks = options.stages === 3;
  const n = kinds.length;

  // Every way in which a kind may lie is a shape.
  const shapeKind: number[] = [];
  const shapeW: number[] = [];
  const shapeH: number[] = [];
  kinds.forEach((kind, k) => {
    if (!counts[k]) return;
    const add = (w: number, h: number) => {
      if (w > W || h > H) return;
      shapeKind.push(k);
      shapeW.push(w);
      shapeH.push(h);
    };
    add(kind.width, kind.height);
    if (kind.turns && kind.width !== kind.height) add(kind.height, kind.width);
  });
  const shapes = shapeKind.length;
  budget.left -= 2000; // setting up costs as much as a few steps
  const sk = Int32Array.from(shapeKind);
  const sw = Float64Array.from(shapeW);
  const sh = Float64Array.from(shapeH);
  const sa = sw.map((w, s) => w * sh[s]!);
  const worth = Float64Array.from(sk, (k, s) => options.worth?.[k] ?? sa[s]!);
  const key = Int32Array.from(
    kinds,
    (_, k) => Math.imul(k + 1, 0x9e3779b1) ^ ((k + 7) * 7919 * 104729),
  );

  const total = counts.reduce((sum, count) => sum + count, 0);
  const states = () => ({
    board: new Int32Array(beam),
    y0: new Float64Array(beam), // lower edge of the open strip
    y1: new Float64Array(beam), // its upper edge
    x0: new Float64Array(beam), // left edge of the open column
    x1: new Float64Array(beam), // its right edge
    y2: new Float64Array(beam), // top of its stack
    placed: new Float64Array(beam),
    worth: new Float64Array(beam),
    closed: new Float64Array(beam), // area of the pieces on the boards before the open one
    hash: new Int32Array(beam),
    trace: new Int32Array(beam),
    left: new Uint16Array(beam * n),
  });
  let from = states();
  let to = states();

  const traceParent: number[] = [-1];
  const traceMove: number[] = [0];

  const layoutOf = (last: number): Board[] => {
    const moves: number[] = [];
    for (let t = last; t > 0; t = traceParent[t]!) moves.push(traceMove[t]!);
    const boards: Piece[][][][] = [];
    for (const code of moves.reverse()) {
      const s = code >> 2;
      const how = code & 3;
      const piece = { kind: sk[s]!, width: sw[s]!, height: sh[s]! };
      if (how === newBoard) boards.push([]);
      const board = boards.at(-1)!;
      if (how >= newStrip) board.push([]);
      const strip = board.at(-1)!;
      if (how !== onStack) strip.push([]);
      strip.at(-1)!.push(piece);
    }
    return boards;
  };

  // Candidates of one step; when the room is used up, the worse half goes.
  const keep = beam * 3;
  const room = keep * 2 + 4 * shapes;
  const score = new Float64Array(room);
  const node = new Int32Array(room);
  const move = new Int32Array(room);
  const order = new Int32Array(room);
  const tableSize = 1 << Math.ceil(Math.log2(beam * 4 + 16));
  const table = new Int32Array(tableSize);

  // The empty layout is a full board 0: the first piece opens the next one.
  from.board[0] = -1;
  from.y0[0] = H;
  from.y1[0] = H;
  from.x0[0] = W;
  from.x1[0] = W;
  from.y2[0] = H;
  for (let k = 0; k < n; k++) from.left[k] = counts[k]!;
  let alive = 1;
  let fullest = 0;
  let mostPlaced = 0;

  for (let step = 0; step < total; step++) {
    budget.left -= alive * (shapes + 10);
    if (budget.left < 0 || budget.late()) return null;
    let found = 0;
    let limit = Number.POSITIVE_INFINITY;

    const offer = (parent: number, s: number, how: number, front: number) => {
      const placed = from.placed[parent]! + sa[s]!;
      const waste = front - placed;
      if (from.board[parent]! + (how === newBoard ? 1 : 0) < fullBoards) {
        if (waste > maxWaste) return;
      } else if (front > maxFront) return;
      const value = from.worth[parent]! + worth[s]!;
      const sized =
        size === 1 ? value : size === 0 ? 1 : size === 2 ? value * value : value ** size;
      const rating = (waste / front + patience) / sized;
      if (rating >= limit) return;
      score[found] = rating;
      node[found] = parent;
      move[found] = s * 4 + how;
      found++;
    };

    for (let i = 0; i < alive; i++) {
      const base = i * n;
      const left = from.left;
      const before = from.board[i]! * area;
      const y0 = from.y0[i]!;
      const y1 = from.y1[i]!;
      const x0 = from.x0[i]!;
      const x1 = from.x1[i]!;
      const y2 = from.y2[i]!;
      const firstColumn = x0 === 0;
      let fits = false;

      if (stacks) {
        const columnW = x1 - x0;
        const top = firstColumn ? H : y1;
        const closed = before + W * y0 + x0 * (y1 - y0);
        for (let s = 0; s < shapes; s++) {
          if (left[base + sk[s]!] === 0 || sw[s]! > columnW || y2 + sh[s]! > top) continue;
          offer(i, s, onStack, closed + columnW * (y2 + sh[s]! - y0));
          if (!firstColumn) fits = true;
        }
      }
      if (!fits) {
        const restW = W - x1;
        const height = y1 - y0;
        const closed = before + W * y0 + x1 * height;
        for (let s = 0; s < shapes; s++) {
          if (left[base + sk[s]!] === 0 || sw[s]! > restW || sh[s]! > height) continue;
          offer(i, s, newColumn, closed + sa[s]!);
          fits = true;
        }
      }
      if (!fits) {
        const restH = H - y1;
        const closed = before + W * y1;
        for (let s = 0; s < shapes; s++) {
          if (left[base + sk[s]!] === 0 || sh[s]! > restH) continue;
          offer(i, s, newStrip, closed + sa[s]!);
          fits = true;
        }
      }
      if (!fits) {
        const closed = before + area;
        if (from.board[i]! === fullBoards || closed - from.placed[i]! > maxWaste) continue;
        for (let s = 0; s < shapes; s++) {
          if (left[base + sk[s]!] === 0) continue;
          offer(i, s, newBoard, closed + sa[s]!);
        }
      }
      if (found > keep * 2) {
        limit = keepBest(score, node, move, found, keep);
        found = keep;
      }
    }
    if (found === 0) return options.partial ? layoutOf(fullest) : null;

    for (let c = 0; c < found; c++) order[c] = c;
    const ranked = order
      .subarray(0, found)
      .sort((a, b) => score[a]! - score[b]! || node[a]! - node[b]! || move[a]! - move[b]!);
    table.fill(-1);
    let next = 0;
    for (let r = 0; r < found && next < beam; r++) {
      const c = ranked[r]!;
      const parent = node[c]!;
      const s = move[c]! >> 2;
      const how = move[c]! & 3;
      const k = sk[s]!;
      const hash = (from.hash[parent]! + key[k]!) | 0;
      // The same pieces placed: the layout with the smaller front came first and stands for both.
      let slot = (hash ^ (hash >>> 15)) & (tableSize - 1);
      let known = false;
      while (table[slot]! >= 0) {
        if (to.hash[table[slot]!] === hash) {
          known = true;
          break;
        }
        slot = (slot + 1) & (tableSize - 1);
      }
      if (known && step < total - 1) continue;
      table[slot] = next;

      const w = sw[s]!;
      const h = sh[s]!;
      let board = from.board[parent]!;
      let y0 = from.y0[parent]!;
      let y1 = from.y1[parent]!;
      let x0 = from.x0[parent]!;
      let x1 = from.x1[parent]!;
      let y2 = from.y2[parent]!;
      if (how === onStack) {
        y2 += h;
        if (x0 === 0) y1 = y2;
      } else if (how === newColumn) {
        x0 = x1;
        x1 += w;
        y2 = y0 + h;
      } else {
        if (how === newBoard) {
          board++;
          y0 = 0;
        } else y0 = y1;
        y1 = y0 + h;
        y2 = y1;
        x0 = 0;
        x1 = w;
      }
      to.board[next] = board;
      to.y0[next] = y0;
      to.y1[next] = y1;
      to.x0[next] = x0;
      to.x1[next] = x1;
      to.y2[next] = y2;
      to.placed[next] = from.placed[parent]! + sa[s]!;
      to.closed[next] = how === newBoard ? from.placed[parent]! : from.closed[parent]!;
      to.worth[next] = from.worth[parent]! + worth[s]!;
      to.hash[next] = hash;
      to.left.set(from.left.subarray(parent * n, parent * n + n), next * n);
      to.left[next * n + k]!--;
      to.trace[next] = traceMove.length;
      traceParent.push(from.trace[parent]!);
      traceMove.push(move[c]!);
      if (to.placed[next]! > mostPlaced) {
        mostPlaced = to.placed[next]!;
        fullest = to.trace[next]!;
      }
      next++;
    }
    [from, to] = [to, from];
    alive = next;
  }

  // Of the whole layouts the one whose last board is used least.
  let best = 0;
  const used = (i: number) =>
    from.board[i]! * area +
    (options.lastBoard === "area" ? from.placed[i]! - from.closed[i]! : from.y1[i]! * W);
  for (let i = 1; i < alive; i++) if (used(i) < used(best)) best = i;

  return layoutOf(from.trace[best]!);
}

/** Moves the `keep` best candidates to the front and returns the score of the worst of them. */
function keepBest(
  score: Float64Array,
  node: Int32Array,
  move: Int32Array,
  count: number,
  keep: number,
): number {
  const swap = (a: number, b: number) => {
    const s = score[a]!;
    score[a] = score[b]!;
    score[b] = s;
    const i = node[a]!;
    node[a] = node[b]!;
    node[b] = i;
    const m = move[a]!;
    move[a] = move[b]!;
    move[b] = m;
  };
  let low = 0;
  let high = count - 1;
  while (low < high) {
    const pivot = score[(low + high) >> 1]!;
    let i = low;
    let j = high;
    while (i <= j) {
      while (score[i]! < pivot) i++;
      while (score[j]! > pivot) j--;
      if (i <= j) swap(i++, j--);
    }
    if (keep - 1 <= j) high = j;
    else if (keep - 1 >= i) low = i;
    else break;
  }
  let worst = 0;
  for (let i = 0; i < keep; i++) if (score[i]! > worst) worst = score[i]!;
  return worst;
}

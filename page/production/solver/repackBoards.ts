import { type Budget, beamSearch, guides } from "./beamSearch";
import {
  type Board,
  boardHeight,
  type CuttingProblem,
  largestRest,
  placedArea,
  type Stages,
} from "./cuttingProblem";
import { seededRandom } from "./seededRandom";

/**
 * How much board a layout takes. While a board may still be saved, the area on the emptiest one
 * counts, as it has to find room elsewhere. On the fewest boards the largest rest counts, and a
 * little also what remains above the strips, from which it may grow.
 */
export function layoutSize(
  problem: CuttingProblem,
  boards: readonly Board[],
  fewest: number,
): number {
  const area = problem.width * problem.height;
  if (boards.length > fewest) return boards.length - 1 + Math.min(...boards.map(placedArea)) / area;
  const above = 1 - Math.min(...boards.map(boardHeight)) / problem.height;
  return boards.length - largestRest(problem, boards) / area - above / 1000;
}

/** Keeps the messages between the threads small. */
const mostSeen = 60;

interface RepackOptions {
  readonly stages: Stages;
  readonly seed: number;
  /** No layout can take fewer boards. */
  readonly fewest: number;
  readonly budget: Budget;
}

export interface RepackedLayout {
  readonly layout: readonly Board[];
  /** Well filled boards that came up on the way; another layout may use them. */
  readonly seen: readonly Board[];
}

/** Packs the emptiest board and a few others anew, again and again, and returns the best layout. */
export function repackBoards(
  problem: CuttingProblem,
  start: readonly Board[],
  { stages, seed, fewest, budget }: RepackOptions,
): RepackedLayout {
  const random = seededRandom(seed);
  const area = problem.width * problem.height;
  let boards = start;
  let best = start;
  let bestSize = layoutSize(problem, best, fewest);
  let inVain = 0;
  const seen: Board[] = [];
  while (budget.left > 0 && !budget.late()) {
    const saving = boards.length > fewest;
    const fill = new Map(boards.map((b) => [b, saving ? placedArea(b) : boardHeight(b)]));
    const [last, ...rest] = [...boards].sort((a, b) => fill.get(a)! - fill.get(b)!);
    const part = [last!];
    const others = Math.min(rest.length, 1 + Math.floor(random() * 3));
    while (part.length <= others) {
      // Emptier boards have more to give.
      part.push(...rest.splice(Math.floor(random() ** 1.5 * rest.length), 1));
    }

    const counts = problem.kinds.map(() => 0);
    for (const piece of part.flat(3)) counts[piece.kind]!++;
    const placed = part.reduce((sum, board) => sum + placedArea(board), 0);
    const height = boardHeight(last!);
    // The longer nothing better turns up, the more the worth of the kinds is varied.
    inVain += 1 / part.length;
    const variety = Math.min(1, 0.3 + 0.01 * inVain);
    const found = beamSearch(problem, counts, {
      stages,
      guide: guides[Math.floor(random() * guides.length)]!,
      width: 20,
      worth: problem.kinds.map(
        (kind) => kind.width * kind.height * (1 + variety * (random() - 0.5)),
      ),
      fullBoards: others,
      maxWaste: others * area - placed + (saving ? placedArea(last!) : problem.width * height),
      maxHeight: saving ? problem.height : height,
      lastBoard: saving ? "area" : "height",
      budget,
    });
    if (!found) continue;
    boards = [...rest, ...found];
    if (saving) seen.push(...found.slice(0, others));
    if (seen.length > 2 * mostSeen) seen.splice(0, mostSeen);
    const size = layoutSize(problem, boards, fewest);
    if (size < bestSize) {
      best = boards;
      bestSize = size;
      inVain = 0;
    }
  }
  return { layout: best, seen: seen.slice(-mostSeen) };
}

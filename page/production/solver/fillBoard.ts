import { beamSearch, guides } from "./beamSearch";
import { type Board, type CuttingProblem, placedArea, type Stages } from "./cuttingProblem";

/** Fills one board as full as possible, within milliseconds: it is called for sheet after sheet. */
export function fillBoard(problem: CuttingProblem, stages: Stages): Board {
  let fullest: Board = [];
  for (const guide of [...guides, "worth"] as const) {
    const [board = []] =
      beamSearch(
        problem,
        problem.kinds.map((kind) => kind.count),
        {
          stages,
          guide,
          width: 20,
          fullBoards: 0,
          partial: true,
          budget: { left: Number.POSITIVE_INFINITY, late: () => false },
        },
      ) ?? [];
    if (placedArea(board) > placedArea(fullest)) fullest = board;
  }
  return fullest;
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { OverrideFields } from "../../parts/partOverrideRecords";
import { baseFront, baseSize, boardThickness, frontCentreZ } from "../../units/baseUnit";
import { blindDoorWidth, type CornerFiller, cornerFillerGeometry } from "../../units/cornerUnits";

/** The changes of single parts that would keep the filler from following a new width. */
export const fillerFollowsWidth: OverrideFields = {
  "corner-filler-front": ["d", "z", "anchorZ"],
  "corner-filler-corpus": ["z", "anchorZ"],
};

/** Fronts of a blind corner unit: a fixed one, the door beside it, and the filler that closes the corner. */
interface BlindCornerFronts {
  filler: CornerFiller;
  fixed: Board;
  /** Closed. */
  door: Board;
  fillerFront: Board;
  fillerCorpus: Board;
}

export function blindCornerFronts(item: CabinetItem): BlindCornerFronts {
  const { width, depth } = baseSize(item);
  const { height, baseY } = baseFront(item);
  const fixedWidth = item.fixedFrontWidth || 520;
  const doorWidth = blindDoorWidth(width, fixedWidth);
  const filler = cornerFillerGeometry({ ...item, fixedFrontWidth: fixedWidth });
  const { side, joinX, frontPiece, corpusPiece } = filler;
  const upright = (w: number, d: number, x: number, z: number) =>
    board(w, height, d, x, baseY + height / 2, z);
  const z = frontCentreZ(depth);
  return {
    filler,
    fixed: upright(fixedWidth, boardThickness, joinX + (side * fixedWidth) / 2, z),
    door: upright(doorWidth, boardThickness, joinX - (side * doorWidth) / 2, z),
    fillerFront: upright(frontPiece.w, frontPiece.d, frontPiece.x, frontPiece.z),
    fillerCorpus: upright(corpusPiece.w, corpusPiece.d, corpusPiece.x, corpusPiece.z),
  };
}

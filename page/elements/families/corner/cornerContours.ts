import { plainNumber } from "../../../shell/numbers";
import type { PartLine } from "../../partListRecords";
import type { CornerShape } from "./roomCorner";

/** Bottom, top or shelf of a 90° corner unit: the blank without its inner corner. */
export function cornerNotch({ blank, openings }: CornerShape, recess = 0): PartLine["cncContour"] {
  return {
    type: "L_NOTCH",
    blankWidth: blank.width,
    blankDepth: blank.depth,
    notchWidth: openings.left + recess,
    notchDepth: openings.right + recess,
  };
}

/** The depths of both arms, for a line's note: "540 i 540 mm". */
export const armsText = ({ arms }: CornerShape): string =>
  `${plainNumber(arms.left)} i ${plainNumber(arms.right)} mm`;

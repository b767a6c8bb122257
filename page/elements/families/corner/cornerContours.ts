import type { PartLine } from "../../partListRecords";
import type { RoomCorner } from "./roomCorner";

type Contour = PartLine["cncContour"];

/** Bottom or top of a 90° corner unit: the blank without its inner corner. */
export function cornerNotch({ blank, openings }: RoomCorner, recess = 0): Contour {
  return notch(blank.width, blank.depth, openings.left + recess, openings.right + recess);
}

/** Shelves keep the proportions of the bottom, which they are drawn from. */
export function shelfNotch({ blank, arms }: RoomCorner): Contour {
  const [width, depth] = [blank.width - 1, blank.depth - 1];
  const shelfArm = (arm: number, whole: number) => ((arm - 20) * (whole - 1)) / whole;
  return notch(
    width,
    depth,
    width - shelfArm(arms.right, blank.width),
    depth - shelfArm(arms.left, blank.depth),
  );
}

function notch(
  blankWidth: number,
  blankDepth: number,
  notchWidth: number,
  notchDepth: number,
): Contour {
  return { type: "L_NOTCH", blankWidth, blankDepth, notchWidth, notchDepth };
}

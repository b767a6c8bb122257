import { isCorner90 } from "../../cncItem";
import { isBetween, leastBy } from "../../measures";
import { isNamed, type PartBox } from "../../partBox";
import type { PreviewRun } from "../previewRun";

/** The boards of a 90° or diagonal unit. Its left arm ends at -x, its right arm at +z. */
export interface RoomCornerParts {
  /** Bottom, shelves and top, the lowest first. */
  floors: PartBox[];
  leftSide?: PartBox;
  rightSide?: PartBox;
  /** The board along the wall at +x. */
  fullBack?: PartBox;
  hardboard?: PartBox;
}

export const findHardboard = (boxes: readonly PartBox[]): PartBox | undefined =>
  boxes.find(({ size }) => isBetween(size.z, 2, 5) && size.y > 150 && size.x > 120);

export function roomCornerParts({ item, boxes }: PreviewRun): RoomCornerParts {
  const uprights = (thin: "x" | "z", leastWidth: number) =>
    boxes.filter(
      ({ size, movesWith }) =>
        !movesWith &&
        size.y > 150 &&
        isBetween(size[thin], 12, 26) &&
        size[thin === "x" ? "z" : "x"] > leastWidth,
    );
  const floors = boxes.filter(
    (box) =>
      isBetween(box.size.y, 5, 40) &&
      Math.min(box.size.x, box.size.z) > 150 &&
      (isCorner90(item) || !isNamed(box, /front|vrata|door|leđ|led|back/)),
  );
  const leftSide = leastBy(uprights("x", 120), ({ min }) => min.x);
  const backs = uprights("x", 200).filter((box) => box !== leftSide);
  return {
    floors: floors.sort((a, b) => a.min.y - b.min.y),
    leftSide,
    rightSide: leastBy(uprights("z", 120), ({ max }) => -max.z),
    fullBack: leastBy(backs, ({ max }) => -max.x),
    hardboard: findHardboard(boxes),
  };
}

/** The two floors that are joined to the carcass, each with its face towards the inside. */
export function bottomAndTop({ floors }: RoomCornerParts): { floor: PartBox; inward: -1 | 1 }[] {
  if (floors.length < 2) return [];
  return [
    { floor: floors[0], inward: 1 },
    { floor: floors[floors.length - 1], inward: -1 },
  ];
}

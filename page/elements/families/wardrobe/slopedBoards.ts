import { toDegrees } from "../../../shell/arithmetic";
import type { ListedBoard } from "../../listedBoards";
import { slopedBlankLength } from "../../parts/slopedBlankLength";
import { seenSide } from "../../sides";
import type { WardrobeSlope } from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";

/** Boards of a level wardrobe, changed to follow its slope. */

const endsOf = ({ size, centre }: ListedBoard) => [centre.x - size.x / 2, centre.x + size.x / 2];

/** An upright board whose upper edge is cut to `topAt`. Its blank is as high as its higher end. */
export function cutToSlope(
  item: WardrobeItem,
  board: ListedBoard,
  topAt: (x: number) => number,
): ListedBoard {
  const { size, centre, line } = board;
  const baseY = centre.y - size.y / 2;
  const [from, to] = endsOf(board);
  const [left, right] = [topAt(from) - baseY, topAt(to) - baseY];
  const height = Math.max(left, right);
  const [seenLeft, seenRight] = seenSide(item, -1) === "left" ? [left, right] : [right, left];
  const note = `Lijevo ${seenLeft.toFixed(1)} mm · desno ${seenRight.toFixed(1)} mm`;
  return {
    ...board,
    size: { ...size, y: height },
    centre: { ...centre, y: baseY + height / 2 },
    line: { ...line, note },
    ...(left !== right && {
      outline: [
        [from, baseY],
        [to, baseY],
        [to, baseY + right],
        [from, baseY + left],
      ],
    }),
  };
}

/** A lying board laid along the slope with its lower face at `bottomAt`; its ends stay vertical. */
export function layAlongSlope(
  board: ListedBoard,
  { slope, expansion }: WardrobeSlope,
  bottomAt: (x: number) => number,
): ListedBoard {
  const { size, line } = board;
  const [from, to] = endsOf(board);
  const thickness = size.y * expansion; // measured upright, as the outline is
  const rise = size.x * Math.abs(slope);
  const height = rise + thickness;
  const riseShare = rise / height;
  const angle = toDegrees(Math.atan(Math.abs(slope)));
  return {
    ...board,
    size: { ...size, x: slopedBlankLength(size.x, height, riseShare) },
    line: { ...line, note: `Nagib ${angle.toFixed(2)}° · krajevi okomiti u sklopu`, riseShare },
    ...(slope !== 0 && {
      outline: [
        [from, bottomAt(from)],
        [to, bottomAt(to)],
        [to, bottomAt(to) + thickness],
        [from, bottomAt(from) + thickness],
      ],
    }),
  };
}

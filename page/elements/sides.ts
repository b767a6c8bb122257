import { toRadians } from "../shell/arithmetic";
import type { ItemFields, Side } from "../shell/project/projectRecord";
import type { LineName } from "./partListRecords";
import { isRoomCorner } from "./units/cornerUnits";

/**
 * In every text, left is the left of someone who stands before the element and faces its front. Fronts
 * look along -z, so that is +x. Stored sides and part keys are older and call the end at -x "left";
 * texts and stored values meet only here.
 */

type Seen = Pick<ItemFields, "model" | "flipX" | "flipZ">;

/** "Flip" draws the element's mirror image; upside down it keeps its left. */
const isMirrored = ({ flipX = false, flipZ = false }: Seen) => flipX !== flipZ;

/** A unit that fills a corner of the room is open towards -x and +z, so its boards are seen from behind. */
const isFromBehind = (item: Seen, turn: number) =>
  isRoomCorner(item) && Math.cos(toRadians(turn)) > Math.sin(toRadians(turn));

/** The side on which the element's end at +x or -x is seen. */
export const seenSide = (item: Seen, x: number, turn = 0): Side =>
  x > 0 === (isFromBehind(item, turn) === isMirrored(item)) ? "left" : "right";

/** The ends of a board's own axes, x and z, that are on the left and in front. */
export interface SeenEnds {
  left: "min" | "max";
  front: "min" | "max";
}

/** `turn` is that of the board's own frame within the element's, in degrees. */
export const seenEnds = (item: Seen, turn = 0): SeenEnds => ({
  left: seenSide(item, 1, turn) === "left" ? "max" : "min",
  front: isFromBehind(item, turn) ? "max" : "min",
});

/** The text for a board at this end of the element, with the one that its stored key is formed from. */
export function sideName(item: Seen, x: number, left: string, right: string): LineName {
  const name = seenSide(item, x) === "left" ? left : right;
  const keyName = x < 0 ? left : right;
  return name === keyName ? { name } : { name, keyName };
}

export type SidePair = readonly [left: Side, right: Side];
const asNamed: SidePair = ["left", "right"];
const exchanged: SidePair = ["right", "left"];

/** The values that mean left and right in a setting that calls -x "left". */
export const storedSides = (item: Seen): SidePair =>
  seenSide(item, -1) === "left" ? asNamed : exchanged;

/** The same for hinges and handles: every front has its left at its own +x, in a room's corner too. */
export const storedFrontSides = (item: Seen): SidePair => (isMirrored(item) ? asNamed : exchanged);

/** The same for `dbsSide`, which calls +x "left". */
export const storedPanelSides = (item: Seen): SidePair => (isMirrored(item) ? exchanged : asNamed);

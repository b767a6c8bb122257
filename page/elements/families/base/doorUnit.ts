import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board, boardsOverlap, reachBack } from "../../boards";
import { baseCarcass } from "../../units/baseCarcass";
import { baseFront, baseSize, boardThickness, frontCentreZ } from "../../units/baseUnit";
import { lamaReach } from "../../units/corpusB";
import { shelfLevels } from "../../units/shelfLevels";

/** The interior behind the front of a door or sink unit. */
export interface DoorUnit {
  /** Slides out with its front, and leaves no room for shelves. */
  pullOut: "basket" | "column" | null;
  frontStyle: "solid" | "alu" | "none";
  /** One entry for each front; -1: hinged at -x. */
  hinges: (-1 | 1)[];
  /** Every front has this size; its centre is that of a front that fills the unit. */
  front: Board;
  shelves: Board[];
  /** Defined even without shelves, because the part list still names its size. */
  shelf: Board;
}

export function doorUnit(item: CabinetItem): DoorUnit {
  const { width, height, depth, legHeight } = baseSize(item);
  const { accessory } = item;
  const pullOut = accessory === "basket" || accessory === "column" ? accessory : null;
  const single = pullOut !== null || (item.doorCount ?? 1) === 1;
  const door = baseFront(item);
  const t = boardThickness;

  const shelfCount = pullOut ? 0 : (item.shelfCount ?? 1);
  const shelfAt = (y: number) => board(width - 2 * t - 1, t, depth - 40, 0, y, 0);
  return {
    pullOut,
    frontStyle: item.frontStyle ?? "solid",
    hinges: single ? [item.opening === "right" ? 1 : -1] : [-1, 1],
    front: board(
      single ? width - 4 : Math.floor(width / 2 - 4),
      door.height,
      t,
      0,
      door.baseY + door.height / 2,
      frontCentreZ(depth),
    ),
    shelves: shelfLevels(legHeight, height, shelfCount).map((y) =>
      endBeforeSinkBoards(shelfAt(y), item),
    ),
    shelf: shelfAt(legHeight),
  };
}

/** A shelf at the height of a sink unit's back or upright rail ends 1 mm before it. */
function endBeforeSinkBoards(shelf: Board, item: CabinetItem): Board {
  const { sinkBack, sinkRail } = baseCarcass(item);
  const faces = [sinkBack, sinkRail].flatMap((upright) =>
    upright && boardsOverlap(shelf, upright, ["y"]) ? upright.centre.z - upright.size.z / 2 : [],
  );
  // Model and list deepen every shelf of a unit on LAMA hangers afterwards.
  const rear = shelf.centre.z + shelf.size.z / 2 + lamaReach(item).shelves;
  return reachBack(shelf, Math.min(0, ...faces.map((face) => face - 1 - rear)));
}

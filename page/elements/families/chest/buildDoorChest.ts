/*
 * Turns a chest with doors into drawing nodes and hardware lines. One layout is computed up front
 * and handed to the helpers here and to the shared carcass functions, so that drawing and part
 * list work from the same numbers. Positions count from the middle of the width and depth, y rises
 * from the base of the chest, and the front faces -z.
 */
import { board } from "../../boards";
import { point } from "../../geometry";
import { doorHingeSet } from "../../lines/hingeLines";
import { moving } from "../../lines/moving";
import type { LayoutNode, ListedBoard } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { boardThickness as t } from "../../units/baseUnit";
import {
  carcassBoard,
  carcassMiddle,
  chestCarcass,
  chestLegs,
  chestSupportLines,
  confirmFitting,
  frontBoard,
  openLine,
} from "./chestCarcass";
import type { ChestItem } from "./chestItem";
import { canBuildChest, type DoorChestLayout, doorChestLayout, reveal } from "./chestLayout";

/** A door chest or the Geberit cabinet. Throws when its sizes leave no room. */
export function buildDoorChest(item: ChestItem): { nodes: LayoutNode[]; hardware: HardwareLine[] } {
  // The layout is plain arithmetic and would return zero or negative sizes for an item that is too
  // small, so this test has to come before any board is made.
  if (!canBuildChest(item)) throw new Error("Mjera mora ostaviti prostor za korpus i vrata.");
  const layout = doorChestLayout(item);
  return {
    nodes: [
      ...chestCarcass(item, layout),
      ...shelves(item, layout),
      ...layout.doorSides.map((side) => door(item, layout, side)),
      ...chestLegs(layout),
    ],
    hardware: [...chestSupportLines(item, layout), ...shelfLines(layout), ...hingeLines(layout)],
  };
}

function shelves(item: ChestItem, layout: DoorChestLayout): ListedBoard[] {
  const { shelfCount, shelfWidth, shelfDepth, shelfHeight, bodyBase } = layout;
  return Array.from({ length: shelfCount }, (_, index) => {
    // Shelf centres split the clear height evenly: 600 mm and two shelves give 200 and 400 above
    // the bottom board.
    const y = bodyBase + t + (shelfHeight * (index + 1)) / (shelfCount + 1);
    const shelf = board(shelfWidth, t, shelfDepth, 0, y, carcassMiddle(layout));
    return {
      ...carcassBoard(item, "Pomična polica", shelf, ["x", "z"]),
      marks: { technicalRole: "movableShelf" },
    };
  });
}

/**
 * A door turns about the edge of its outer face, so that it opens before its own cabinet and not into the
 * side panel beside it. A flap turns about the lower edge of its inner face.
 */
function door(item: ChestItem, layout: DoorChestLayout, hingeSide: number): LayoutNode {
  const { flap, width, depth, bodyBase, frontWidth, frontHeight } = layout;
  const side = flap ? 0 : hingeSide;
  const hingeZ = flap ? t : 0;
  // The leaf reaches from the hinge towards the middle: at width 1000 with two doors the hinges
  // sit at x -498 and 498, each leaf is 496.5 wide and 3 mm stay between them. Taking `hingeZ` off
  // here and adding it to the group keeps the closed leaf in the same place whichever face carries
  // the axis.
  const [x, y, z] = [(-side * frontWidth) / 2, frontHeight / 2, t / 2 - hingeZ];
  const leaf = board(frontWidth, frontHeight, t, x, y, z);
  return {
    type: "group",
    at: point(side * (width / 2 - reveal), bodyBase + reveal, hingeZ - depth / 2),
    movement: flap
      ? { kind: "door", openAngleRad: -Math.PI / 2, openAxis: "x" }
      : { kind: "door", openAngleRad: -1.4 * side },
    children: [frontBoard(item, flap ? "Bife vrata" : "Vrata", leaf)],
  };
}

const shelfLines = ({ shelfCount }: DoorChestLayout) =>
  shelfCount > 0 ? [openLine("Nosač police", 4 * shelfCount, { priceUnit: "c" })] : [];

/**
 * A flap gets a fixed set of fittings whatever its size; for doors, the leaf height and the number
 * of leaves are passed on.
 */
function hingeLines({ flap, frontHeight, doorSides }: DoorChestLayout): HardwareLine[] {
  if (!flap) return moving("Vrata", doorHingeSet(frontHeight, doorSides.length));
  return moving("Bife vrata", [
    openLine("Okov HS315C za bife vrata", 2, {
      code: "10003301360",
      status: "Potvrditi montažne mjere",
    }),
    openLine("Ravna spojnica za bife vrata", 2, { status: confirmFitting }),
  ]);
}

/*
 * Stacks drawers upwards from a base height and gives each one its front, bottom, back and metal.
 * A running height passes from one drawer to the next, while depth follows from the runner's
 * length and widths from the carcass' inside less the metal's allowances. A drawer without room is
 * refused before its boards are made. The bought hardware comes from the same list by a separate
 * call.
 */
import { board } from "../../boards";
import { boards } from "../../lines/kitchenBoards";
import { moving } from "../../lines/moving";
import type { LayoutNode } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { requireRoom } from "../../parts/checkPartSizes";
import { type DrawerFrontSpec, drawerFrontGap, drawerLift } from "../../units/drawers/drawerLayout";
import { type Carcass, corpusBoard, drawerFrontBoard, frontZ, ranks } from "./carcassBoards";
import type { DrawerMetal } from "./drawerSystems";

export interface Drawer extends Pick<DrawerFrontSpec, "front" | "headroom"> {
  metal: DrawerMetal;
}

export const drawerFittings = (drawers: readonly Drawer[]): HardwareLine[] =>
  drawers.flatMap(({ metal }, index) => moving(frontName(index), metal.hardware));

/**
 * Board and hardware both take the name from here, so index 0 is "Fronta ladice 1" in each.
 */
const frontName = (index: number) => `Fronta ladice ${index + 1}`;

/** Heights in the element's frame: the lowest front's lower edge, and the floor behind it. */
interface DrawerSpace {
  baseY: number;
  floorY: number;
}

/** For each drawer, lowest first: its front, bottom, back and metal. */
export function drawerStack(
  carcass: Carcass,
  drawers: readonly Drawer[],
  space: DrawerSpace,
): LayoutNode[][] {
  // Moves up by each front and its gap, so the drawers must come lowest first.
  let nextY = space.baseY;
  return drawers.map((drawer, index) => {
    const baseY = nextY;
    nextY += drawer.front + drawerFrontGap;
    // Once a front starts above the floor, its own lower edge is the limit that its back may not
    // pass.
    return drawerNodes(carcass, drawer, index, {
      baseY,
      floorY: Math.max(space.floorY, baseY),
    });
  });
}

const boxBoard = 16;

function drawerNodes(
  carcass: Carcass,
  { front: frontHeight, headroom, metal }: Drawer,
  index: number,
  { baseY, floorY }: DrawerSpace,
): LayoutNode[] {
  const { inner, depth, hasFullBack } = carcass;
  const { system, drawerClass, backHeight, allowance } = metal;
  const number = index + 1;
  const length = metal.length - 24;
  const z = frontZ(carcass) + 9 + length / 2;
  // Half the bottom plus half the 16 mm back, so that the back stands directly behind the bottom.
  const backZ = z + (length + boxBoard) / 2;
  requireRoom(
    inner > allowance.back && backZ + boxBoard / 2 <= depth / 2 - (hasFullBack ? 20 : 3),
    "Mjera mora ostaviti prostor za korpus i vodilice ladice.",
  );
  // The back begins level with the bottom, or lower where a rail or floor is above it.
  const ceilingY = baseY + Math.min(headroom, frontHeight + drawerFrontGap);
  const backY = Math.min(baseY + drawerLift, ceilingY - backHeight);
  // A low front or little headroom lowers the ceiling, and a tall back with it, until the back
  // falls below its limit.
  requireRoom(backY >= floorY, `Fronta ladice ${number} preniska je za odabranu ladicu.`);

  const front = drawerFrontBoard(carcass, frontName(index), frontHeight, baseY);
  const box = { group: "Ladice", material: boards.drawerBox };
  // The mark holds the index from 0, while the names count from 1.
  return [
    { ...front, marks: { ...front.marks, wardrobeDrawerIndex: index } },
    corpusBoard(
      carcass,
      board(inner - allowance.bottom, boxBoard, length, 0, baseY + drawerLift + boxBoard / 2, z),
      { ...box, name: `Dno ${system} ${number}`, edges: "Jedna duža W960 0,4 mm" },
      { rank: ranks.drawers },
    ),
    corpusBoard(
      carcass,
      board(inner - allowance.back, backHeight, boxBoard, 0, backY + backHeight / 2, backZ),
      {
        ...box,
        name: ["Leđa", system, drawerClass, number].filter(Boolean).join(" "),
        edges: "Jedna duža i dvije kraće W960 0,4 mm",
      },
      { rank: ranks.drawers, axes: ["x", "y"] },
    ),
    ...metal.nodes(inner, baseY, z),
  ];
}

/*
 * Builds the pieces that the pedestal and the drawer-door unit have in common, from the item's
 * settings to a drawing and a part list. The item first becomes a Carcass, whose inner width,
 * depth and leg height then place the back and the base. One finished layout feeds both outputs:
 * it is drawn as nodes, and its boards become the part lines, so drawing and list describe the
 * same boards.
 */
import { board } from "../../boards";
import type { ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import {
  boardsOf,
  drawLayout,
  type LayoutGroup,
  type LayoutNode,
  type ListedBoard,
  partLinesOf,
} from "../../listedBoards";
import type { ElementPartList, HardwareLine } from "../../partListRecords";
import { decorativeSidePanelNodes, plainSidePanels } from "../../units/decorativeSidePanels";
import { pedestalBodyHeight } from "../../units/drawers/drawerLayout";
import { legNodes } from "../../units/legNodes";
import {
  type Carcass,
  carcassOf,
  corpusBoard,
  plinthBoard,
  ranks,
  topOverhang,
} from "../wardrobe/carcassBoards";
import { type PedestalItem, storedPedestal } from "./pedestalItem";

/** The carcass of the drawer pedestal and the drawer-door unit. */

export const pedestalTraits = {
  type: "cabinet",
  ...cabinetTraits,
  heightIncludesLegs: true,
  depthIncludesFronts: true,
  stored: storedPedestal,
  sideFrontZ: ({ depth }) => -depth / 2 + 20,
  // item.height replaces the height that plainSidePanels gives, so these panels are as high as the
  // whole item, legs included.
  sidePanels: (item) =>
    plainSidePanels(item).map((panel) => ({
      ...panel,
      height: item.height,
      clearance: topOverhang,
    })),
} satisfies Partial<ElementFamily<PedestalItem>>;

/**
 * The height handed over is the body's, counted from the top of the legs; positions measured from
 * the floor add legHeight.
 */
export function pedestalCarcass(item: PedestalItem): Carcass {
  return carcassOf(item, {
    height: pedestalBodyHeight(item),
    onPlinth: item.pedestalBase === "plinth",
    hasFullBack: item.pedestalFullBack === true,
  });
}

/** A back of carcass board that stands on the bottom. The list names its height first. */
export function fullBack(carcass: Carcass, name: string, height: number): ListedBoard {
  // The 18 mm bottom lies below, hence legHeight + 18. At a depth of 500 the centre is z 239, so
  // the board reaches from 230 to 248.
  const { inner, depth, legHeight } = carcass;
  return corpusBoard(
    carcass,
    board(inner, height, 18, 0, legHeight + 18 + height / 2, depth / 2 - 11),
    { name, edges: "Bez kantiranja" },
    { rank: ranks.pedestalBack, axes: ["y", "x"], marks: { technicalRole: "pedestal-full-back" } },
  );
}

export function legsOrPlinth(carcass: Carcass, plinthName: string): LayoutNode[] {
  const { width, depth, legHeight, onPlinth } = carcass;
  // A plinth of height 0 would be no board, so that case takes the legs branch too.
  if (!onPlinth || legHeight === 0) return legNodes(width, depth, legHeight, 50);
  return [plinthBoard(carcass, { name: plinthName, edges: "Jedna duža ABS 0,5 mm" })];
}

/**
 * The parameter order suits Array.map, which supplies the index as drawerIndex. The group sits at
 * the origin, so its children keep the coordinates of the carcass.
 */
export function drawerGroup(children: LayoutNode[], drawerIndex: number): LayoutGroup {
  return { type: "group", at: point(0, 0, 0), movement: { kind: "drawer", drawerIndex }, children };
}

export function drawingOf(
  item: PedestalItem,
  layout: readonly LayoutNode[],
  context: ElementContext,
): ElementDrawing {
  return { nodes: [...drawLayout(layout), ...decorativeSidePanelNodes(item, context)] };
}

export function partListOf(
  item: PedestalItem,
  layout: readonly LayoutNode[],
  hardware: HardwareLine[],
): ElementPartList {
  // The listed height is the body's, with legHeight beside it; item.height already contains the
  // legs.
  const { width, depth, legHeight } = item;
  const parts = partLinesOf(boardsOf(layout));
  return {
    code: "Ormar donji",
    width,
    height: pedestalBodyHeight(item),
    depth,
    legHeight,
    parts,
    hardware,
  };
}

/*
 * Turns a pedestal item into its ordered list of boards, supports and drawer groups. The carcass
 * comes first and fixes the sizes, the drawer fronts are laid out separately, and each front is
 * then paired with a metal drawer system. The form and the part list call the same drawer
 * functions as the layout, so the lengths shown, listed and drawn come from one calculation.
 * Options leave out the TOP board when a desk covers the pedestal.
 */
import type { LayoutNode, ListedBoard } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { pedestalCasterNodes } from "../../units/casters";
import {
  type DrawerFrontSpec,
  drawerFrontLayout,
  lockStripHeight,
  pedestalTopThicknessOf,
} from "../../units/drawers/drawerLayout";
import {
  bottomBoard,
  type Carcass,
  ceilingBoard,
  corpusBoard,
  drawerFrontBoard,
  frontEdge,
  hardboardBack,
  ranks,
  sideBoards,
  topBoard,
  topRails,
} from "../wardrobe/carcassBoards";
import { type Drawer, drawerStack } from "../wardrobe/drawerStack";
import type { BuiltDrawer } from "../wardrobe/drawerStackFields";
import { metaboxDrawer, slimDrawer } from "../wardrobe/drawerSystems";
import { drawerGroup, fullBack, legsOrPlinth, pedestalCarcass } from "./pedestalCarcass";
import { hasCentralLock, type PedestalItem } from "./pedestalItem";

export interface PedestalOptions {
  /** Under a desk, whose top covers it. */
  withoutTop?: boolean;
}

/** Only METABOX drawers take a central lock. */
const metalOf = (item: PedestalItem, spec: DrawerFrontSpec) =>
  hasCentralLock(item) ? metaboxDrawer(item, spec) : slimDrawer(item, spec);

/**
 * Keeps the whole metal system for building and for fittings.
 */
export const pedestalDrawers = (item: PedestalItem): Drawer[] =>
  drawerFrontLayout(item).map((spec) => ({ ...spec, metal: metalOf(item, spec) }));

/**
 * The form needs only the length of the metal, so the rest of the system is left out.
 */
export const builtPedestalDrawers = (item: PedestalItem): BuiltDrawer[] =>
  drawerFrontLayout(item).map((spec) => ({ ...spec, length: metalOf(item, spec).length }));

/** A drawer pedestal, in the order of its part slots. */
export function pedestalLayout(
  item: PedestalItem,
  { withoutTop }: PedestalOptions = {},
): LayoutNode[] {
  const carcass = pedestalCarcass(item);
  const { width, height, depth, legHeight, hasCaps, hasFullBack } = carcass;
  // With legs of 100 this gives baseY 102 and floorY 118, the upper face of the 18 mm bottom.
  const space = { baseY: legHeight + 2, floorY: legHeight + 18 };
  const onCasters = item.pedestalBase === "casters" && legHeight > 0;
  // The full back fits between bottom and ceiling, or stands on the bottom up to the carcass top
  // when there are rails: a height of 700 gives 664 or 682. Drawer groups get their index from
  // map, so the stack's order is the drawers' numbering.
  return [
    ...sideBoards(carcass),
    bottomBoard(carcass),
    ...(hasCaps ? [ceilingBoard(carcass)] : rails(carcass)),
    hasFullBack
      ? fullBack(carcass, "Puna leđa ladičara", height - (hasCaps ? 36 : 18))
      : hardboardBack(carcass),
    ...(onCasters
      ? pedestalCasterNodes(item, width, depth, legHeight)
      : legsOrPlinth(carcass, "Cokl ladičara")),
    ...(withoutTop ? [] : [topBoard(carcass, "TOP ladičara", pedestalTopThicknessOf(item), 0)]),
    ...drawerStack(carcass, pedestalDrawers(item), space).map(drawerGroup),
    ...(hasCentralLock(item) ? [lockStrip(carcass)] : []),
  ];
}

function rails(carcass: Carcass): ListedBoard[] {
  // A full back has its front face 20 mm from the rear edge, so the rear rail must stop there; at
  // a depth of 500 rearZ is 230, and 247 with the hardboard back.
  const rearZ = carcass.depth / 2 - (carcass.hasFullBack ? 20 : 3);
  return topRails(carcass, 100, rearZ).map((rail, index) => {
    const partName = `${index === 0 ? "Prednji" : "Stražnji"} veznik ladičara`;
    return corpusBoard(
      carcass,
      rail,
      { name: "Gornji veznik ladičara", edges: frontEdge },
      { rank: ranks.pedestalRails, marks: { partName } },
    );
  });
}

function lockStrip(carcass: Carcass): ListedBoard {
  // The room is checked before the strip is placed, since a lower carcass would put its base below
  // the body.
  requireRoom(carcass.height >= lockStripHeight);
  const name = `Fiksna fronta centralne bravice ${lockStripHeight} mm`;
  // The upper edge of the strip ends level with the top of the body.
  const baseY = carcass.legHeight + carcass.height - lockStripHeight;
  // rank and marks come after the spread and replace those of an ordinary drawer front, so the
  // strip is told apart from the drawers.
  return {
    ...drawerFrontBoard(carcass, name, lockStripHeight, baseY),
    rank: ranks.lockStrip,
    marks: { role: "fixedFront", partName: name },
  };
}

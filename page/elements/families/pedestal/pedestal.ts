/*
 * Ties the layout of a drawer pedestal to its drawing, part list, form and stored keys. Drawing
 * and part list both start from the item alone. The key names come from a second part list, built
 * with a different default for the base.
 */
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { chosenDrawerCount, drawerFrontLayout } from "../../units/drawers/drawerLayout";
import { keyNamesOf } from "../wardrobe/keyNamesOf";
import { drawingOf, pedestalTraits } from "./pedestalCarcass";
import { pedestalFields } from "./pedestalFields";
import type { PedestalItem } from "./pedestalItem";
import { pedestalLayout } from "./pedestalLayout";
import { pedestalPartList } from "./pedestalPartList";

/** A stack of drawers under a TOP board, on legs, a plinth or casters. */
export const pedestal = {
  ...pedestalTraits,
  models: ["WARDROBE_PEDESTAL"],
  isAssembly: true,
  hasOuterSizes: true,
  panels: (item, context) => drawingOf(item, pedestalLayout(item), context),
  parts: (item) => pedestalPartList(item),
  keyNames,
  fields: pedestalFields,
  // The two differ when the chosen drawers do not all fit: a unit 240 high still has three chosen,
  // but none is built.
  drawerCounts: (item) => ({
    built: drawerFrontLayout(item).length,
    chosen: chosenDrawerCount(item),
  }),
  kinds: {
    drawerPedestal: {
      model: "WARDROBE_PEDESTAL",
      name: "Ladičar",
      width: 450,
      height: 620,
      depth: 500,
      legHeight: 80,
      doorCount: 1,
      opening: "left",
      frontStyle: "none",
      shelfCount: 0,
      drawerCount: 3,
      wardrobeDrawerFronts: [170, 170, 170],
      wardrobeDrawerDepths: [450, 450, 450],
      drawerSystem: "fds-slim",
      pedestalBase: "legs",
      pedestalLock: "none",
      pedestalCustomFronts: false,
      pedestalTopThickness: 25,
      pedestalFullBack: false,
    },
  },
} satisfies ElementFamily<PedestalItem>;

/** Stored keys count a plinth on a pedestal without a `pedestalBase`, though it stands on legs. */
function keyNames(item: PedestalItem, context: ElementContext): string[] {
  // The default stands before the spread, so a stored base wins. The changed copy serves the keys
  // only; the real part list still puts such an item on legs.
  const { parts } = pedestalPartList({ pedestalBase: "plinth", ...item });
  return keyNamesOf(parts, item, context);
}

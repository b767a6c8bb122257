import { defaultDecor } from "../../../shell/project/projectRecord";
import { pedestalTopThicknessOf } from "../../units/drawers/drawerLayout";
import type { PedestalItem } from "../pedestal/pedestalItem";
import type { ChipboardTableGeometry } from "./chipboardTableGeometry";
import type { DeskItem } from "./desk";

/** The least room for the knees, together with the other leg. */
const kneeRoom = 180;

/** The pedestal under a desk, as the record of one that stands alone. The desk's top replaces its own. */
export function deskPedestalItem(item: DeskItem, table: ChipboardTableGeometry): PedestalItem {
  const pedestalTopThickness = pedestalTopThicknessOf({ pedestalTopThickness: table.topThickness });
  return {
    ...item,
    ...{ type: "cabinet", model: "WARDROBE_PEDESTAL", x: 0, z: 0 },
    width: Math.max(300, Math.min(table.legSpan - kneeRoom, item.deskPedestalWidth || 450)),
    depth: Math.max(350, Math.min(table.depth, item.deskPedestalDepth || 500)),
    height: table.legHeight + pedestalTopThickness,
    pedestalTopThickness,
    legHeight: item.legHeight || 80,
    pedestalBase: item.pedestalBase === "plinth" ? "plinth" : "legs",
    frontMaterial: item.frontMaterial || defaultDecor,
    // Runners are found in the catalogue by their colour.
    drawerColor: item.drawerColor || "white",
    ...{ frontStyle: "none", shelfCount: 0, drawerFrontRoundDown: true },
  };
}
